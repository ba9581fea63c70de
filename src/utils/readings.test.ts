/*
 * Checks that hasGained tells a full gain from none, and leaves another amount or a missing
 * reading undecided.
 */
import { expect, test } from 'vitest'
import { hasGained } from './readings'

test.each([
  ['199.93', '699.93', 500, true],
  [3, '3', 1, false],
  [3, 5, 1, undefined],
  [undefined, 5, 5, undefined],
])('from %j to %j, %d were sent: %j', (before, now, sent, gained) => {
  expect(hasGained(before, now, sent)).toBe(gained)
})
