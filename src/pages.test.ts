/*
 * Holds the route table against the page files on disk and against the addresses written in the
 * sources, so that a missing row, a missing file or a mistyped address fails here.
 */
import { expect, test } from 'vitest'
import { routeTable } from './pages'

const paths = routeTable.map(({ path }) => path)

test('each page has its file, and each file its line in the table', () => {
  const files = Object.keys(import.meta.glob(['./pages/**/*.vue', '!**/components/**']))
  const pages = files.map(file => file.slice(1, -'.vue'.length))
  // The examples row has no file under pages, so it is added here.
  expect([...pages, '/pages/examples'].sort()).toEqual([...paths].sort())
})

test('addresses in the code lead to a page', () => {
  const sources = import.meta.glob<string>(['./**/*.{ts,vue}', '!**/*.test.ts'], {
    eager: true,
    query: '?raw',
    import: 'default',
  })
  const astray = Object.entries(sources).flatMap(([file, source]) =>
    [...source.matchAll(/(?<!folder: )['"`](\/pages\/[^'"`?$]*)['"`?]/g)]
      .filter(([, path]) => !paths.includes(path!))
      .map(([, path]) => `${file}: ${path}`),
  )
  expect(astray).toEqual([])
})
