// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Reply, Rows } from '@/api/endpoint'
import { allRows } from './all'

type Row = { id: number }
/**
 * The empty third page isn't asked for when all goes well: three rows already match the count.
 */
const pages: Row[][] = [[{ id: 1 }, { id: 2 }], [{ id: 3 }], []]
const page = (list: Row[], count = 3): Reply<Rows<Row>> => ({ error: 0, list, count })

// `undefined` stands for a failure. A repeated id 2 leaves two rows against a count of 3, so the
// empty page that follows ends in an error rather than a short list.
test.each([
  ['all pages', pages.map(list => page(list)), [1, 2, 3]],
  ['a page that gets no answer', [page(pages[0]!), { code: 500 }], undefined],
  ['a refused page', [page(pages[0]!), { error: 1 as const }], undefined],
  ['a row that has moved to the page before', [page(pages[0]!), page([{ id: 2 }]), page([])], undefined],
  ['a row that went meanwhile', [page(pages[0]!), page([], 2)], [1, 2]],
])('%s', async (_, replies, ids) => {
  const asked: unknown[] = []
  const reply = await allRows(async params => {
    asked.push(params.page)
    return replies[asked.length - 1]!
  }, {})
  expect(reply.error === 0 ? reply.list.map(row => row.id) : undefined).toEqual(ids)
  // Pages must be asked for in order from 1.
  expect(asked).toEqual(asked.map((_, at) => at + 1))
})
