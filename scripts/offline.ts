import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const worker = fileURLToPath(new URL('../src/platform/worker.js', import.meta.url))

/** What an earlier build left at the address of the development server goes, and the page starts anew. */
const removal = `
addEventListener('install', () => skipWaiting())
addEventListener('activate', event => event.waitUntil((async () => {
  await Promise.all((await caches.keys()).map(name => caches.delete(name)))
  await registration.unregister()
  for (const page of await clients.matchAll({ type: 'window' })) page.navigate(page.url)
})()))`

/** Adds the worker that keeps the app on the phone, with the list of the build's files. */
export function offlineFiles(): Plugin {
  let publicDir = ''
  return {
    name: 'offline-files',
    enforce: 'post',
    configResolved(config) {
      publicDir = config.publicDir
    },
    configureServer(server) {
      server.middlewares.use('/worker.js', (_, response) => {
        response.writeHead(200, { 'content-type': 'text/javascript', 'cache-control': 'no-store' }).end(removal)
      })
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const built = Object.values(bundle).filter(file => !/\.(map|md)$/.test(file.fileName))
        const copied = readdirSync(publicDir, { recursive: true, withFileTypes: true })
          .filter(file => file.isFile())
          .map(file => join(file.parentPath, file.name))
        const page = built.find(file => file.fileName === 'index.html')
        const files = [
          ...built.filter(file => file !== page).map(file => file.fileName),
          ...copied.map(path => path.slice(publicDir.length + 1).replaceAll('\\', '/')),
        ]
        // the first page is kept with its headers, which may be why somebody builds the same source anew
        const version = createHash('sha256').update(`${Date.now()} ${files.join()}`)
        if (page?.type === 'asset') version.update(page.source)
        copied.forEach(path => version.update(readFileSync(path)))
        const facts = { version: version.digest('hex').slice(0, 12), files }
        const source = Object.entries(facts).map(([name, value]) => `const ${name} = ${JSON.stringify(value)}\n`)
        this.emitFile({
          type: 'asset',
          fileName: 'worker.js',
          source: source.join('') + readFileSync(worker, 'utf8'),
        })
      },
    },
  }
}
