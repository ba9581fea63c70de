/*
 * Checks the date helpers on fixed local times, passed in as `now` where today matters, so the day
 * of the run changes nothing.
 */
import { expect, test } from 'vitest'
import { dayLabel, format, monthDay, quickDateRange } from './dates'

test('a time is written as the server writes it, or by a pattern', () => {
  const time = new Date(2024, 2, 5, 7, 8, 9)
  expect(format(time)).toBe('2024-03-05 07:08:09')
  expect(format(time, 'yy/M/d hh:mm')).toBe('24/3/5 07:08')
})

test.each([
  [0, '2023-03-05', '2023-03-05'],
  [1, '2023-03-04', '2023-03-04'],
  [7, '2023-02-27', '2023-03-05'],
  [30, '2023-02-04', '2023-03-05'],
] as const)('the quick range %i steps back over the end of a month', (days, start, end) => {
  // For 7 the start is six days back: day 5 - 6 = -1 of March, which Date rolls over to 27
  // February, since day 0 is the 28th.
  expect(quickDateRange(days, new Date(2023, 2, 5, 15))).toEqual([`${start} 00:00:00`, `${end} 23:59:59`])
})

test('month and day of a date do not depend on the time zone', () => {
  expect(monthDay('2024-12-30')).toBe('12月30日')
  expect(monthDay('2025-1-2 00:00:00')).toBe('01月02日')
})

test('a day of another year keeps its year in the chart', () => {
  const now = new Date(2027, 0, 3)
  expect(['2026-12-31', '2027-01-02'].map(date => dayLabel(date, now))).toEqual(['2026-12-31', '1-2'])
})
