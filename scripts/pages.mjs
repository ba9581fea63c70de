import { existsSync } from 'node:fs'
import { installPackages, root } from './setup.mjs'

/** How many of the page table's pages are built, and which are not: a page's file is its route. */
installPackages()
const { createServer } = await import('vite')
const server = await createServer({
  root,
  mode: 'production',
  server: { middlewareMode: true, ws: false },
  logLevel: 'error',
})
const { routeTable } = await server.ssrLoadModule('/src/pages.ts')
const open = routeTable.filter(({ route }) => !existsSync(`${root}src/${route}.vue`))
const built = routeTable.length - open.length
console.log(`${built} of ${routeTable.length} pages are built (${Math.round((built / routeTable.length) * 100)}%)`)
if (open.length)
  console.log(`\nstill to come:\n${open.map(({ route, titleText = '' }) => `  ${route}  ${titleText}`).join('\n')}`)
await server.close()
