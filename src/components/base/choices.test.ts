/*
 * Each row gives toggleChoice one tap on the same three offered ids and compares the whole list it
 * returns. Order therefore counts: a newly ticked id goes behind the earlier ones, and the empty
 * id comes last.
 */
import { expect, test } from 'vitest'
import { toggleChoice } from './choices'
import type { Id } from './choices'

const all = [1, 2, 3]

test.each<[what: string, chosen: Id[], tapped: Id, after: Id[]]>([
  ['one more', [1], 2, [1, 2]],
  ['the last one ticks "all"', [1, 3], 2, [1, 3, 2, '']],
  ['unticking one unticks "all"', [1, 2, 3, ''], 2, [1, 3]],
  ['"all" ticks every row', [2], '', [1, 2, 3, '']],
  ['"all" again empties the choice', [1, 2, 3, ''], '', []],
  ['one row in place of an unset "all"', [''], 2, [2]],
  ['a text is not the number', ['1'], 1, ['1', 1]],
  ['a choice that is no longer offered does not count for "all"', [9, 1], 2, [9, 1, 2]],
])('%s', (_, chosen, tapped, after) => {
  expect(toggleChoice(chosen, tapped, all)).toEqual(after)
})
