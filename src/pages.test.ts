import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { routeTable } from './pages'

test('each page of the table has its file', () => {
  const pages = routeTable.filter(({ route }) => route !== 'pages/examples')
  expect(pages.filter(({ route }) => !existsSync(`src/${route}.vue`))).toEqual([])
})
