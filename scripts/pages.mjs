import { existsSync } from 'node:fs'
import { createServer } from 'vite'
import { root } from './setup.mjs'

/** How many of the page table's pages are built: a page's file is its route. */
const server = await createServer({
  root,
  mode: 'production',
  server: { middlewareMode: true, ws: false },
  logLevel: 'error',
})
const { routeTable } = await server.ssrLoadModule('/src/pages.ts')
const built = routeTable.filter(({ route }) => existsSync(`${root}src/${route}.vue`))
console.log(
  `${built.length} of ${routeTable.length} pages are built (${Math.round((built.length / routeTable.length) * 100)}%)`,
)
await server.close()
