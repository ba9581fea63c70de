/*
 * Connects a client that answers from memory, then calls one `get` endpoint to check how its named
 * lists are normalised.
 */
import { expect, test } from 'vitest'
import { connect, get } from './endpoint'

test('a list with gaps in its numbering is one, also inside the reply, and a missing one is empty', async () => {
  const reply = { error: 0, data: { order: { lines: { 0: 'milk', 2: 'eggs' } } }, empty: {} }
  // `readList` rewrites the reply in place, so each request gets its own copy.
  connect({ request: () => Promise.resolve(structuredClone(reply)), isQuiet: () => true, say: () => {} })
  const read = get<{ data: { order: { lines: string[]; coupons: string[] } }; empty: object; rest: object }>('/order', {
    lists: ['data.order.lines', 'data.order.coupons', 'empty.list', 'rest.list'],
  })
  // `rest` stays absent: a missing list becomes empty only where its parent record exists.
  expect(await read()).toEqual({
    error: 0,
    data: { order: { lines: ['milk', 'eggs'], coupons: [] } },
    empty: { list: [] },
  })
})
