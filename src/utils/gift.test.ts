/*
 * Checks the text of a gift's validity and the moment it begins, by time type.
 */
import { expect, test } from 'vitest'
import { isTooEarly, validityOf } from './gift'

const window = { start_effective_time: '2027-01-05 09:00:00', end_effective_time: '2027-01-06 09:00:00' }

test.each([
  [0, '长期有效', false],
  [1, '2027-01-05 09:00:00-2027-01-06 09:00:00', true],
  [2, '2027-01-06 09:00:00', false],
])('a gift of time type %d counts "%s"', (time_type, text, early) => {
  const gift = { time_type, ...window }
  expect(validityOf(gift).join('')).toBe(text)
  // One second early counts for type 1 alone; at the start both texts are equal, which is no
  // longer early.
  expect(isTooEarly(gift, new Date(2027, 0, 5, 8, 59, 59))).toBe(early)
  expect(isTooEarly(gift, new Date(2027, 0, 5, 9))).toBe(false)
})
