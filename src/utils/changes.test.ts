/*
 * Checks how edits made here are merged with what has been saved elsewhere since the record was
 * read. The table covers values, records and lists; the tests after it cover the report of a clash
 * and the merging of ticks.
 */
import { expect, test } from 'vitest'
import { mergeChanges, mergeTicks } from './changes'

/**
 * The place in the list serves as id, so the first row has id 0, which must count as an id.
 */
const rows = (...stock: (number | string)[]) => stock.map((of, at) => ({ id: at, title: `${at}`, stock: of }))

// Each case gives a label, then the value as read, as edited here, as it stands now, and as
// merged.
test.each<[string, unknown, unknown, unknown, unknown]>([
  ['what nobody touched', { price: '5' }, { price: '5' }, { price: '5' }, { price: '5' }],
  [
    'what came in meanwhile',
    { name: 'a', stock: 21 },
    { name: 'b', stock: 21 },
    { name: 'a', stock: 71 },
    { name: 'b', stock: 71 },
  ],
  ['a field that both have changed', { price: 5 }, { price: '6' }, { price: 7 }, { price: '6' }],
  [
    'a number that was only written otherwise',
    { price: 5, on: 0 },
    { price: '5.00', on: '' },
    { price: 7, on: 1 },
    { price: 7, on: 1 },
  ],
  [
    'a field within a record',
    { sent: { by: 1, to: 1 } },
    { sent: { by: 1, to: 2 } },
    { sent: { by: 3, to: 1 } },
    { sent: { by: 3, to: 2 } },
  ],
  ['rows by their id, 0 too', rows(1, 2), rows(9, 2), rows(1, 5), rows(9, 5)],
  ['rows that a colleague has added', rows(1), rows(9), rows(1, 5), rows(9, 5)],
  [
    'rows that were added here',
    rows(1),
    [...rows(1), { id: '', stock: 3 }],
    rows(5),
    [...rows(5), { id: '', stock: 3 }],
  ],
  ['rows that were removed here', rows(1, 2), rows(1), rows(5, 2), rows(5)],
  ['a list without ids as a whole', [1, 5], [1, 6], [2, 5], [1, 6]],
])('keeps %s', (_, read, mine, now, merged) => expect(mergeChanges(read, mine, now)).toEqual(merged))

test('tells of a stock that has moved under a typed one, with its option', () => {
  const met: unknown[] = []
  // Only the first stock differs in all three versions; the second was left alone here and simply
  // becomes 5.
  mergeChanges(rows(1, 2), rows(9, 2), rows(3, 5), ({ field, now }) => met.push([field, now.title]))
  expect(met).toEqual([['stock', '0']])
})

test('ticks of two people come together', () => {
  // 2 was removed here and 5 added elsewhere; 4 is new here and goes to the end. Text and number
  // count as the same tick.
  expect(mergeTicks<string | number>([1, 2, 3], ['1', '3', '4'], [1, 2, 5])).toEqual([1, 5, '4'])
  expect(mergeTicks(['a', 'b'], ['c', 'b'], ['a', 'b'])).toEqual(['c', 'b'])
})
