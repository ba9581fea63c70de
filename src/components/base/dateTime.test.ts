/*
 * Sends texts through readDateTime and back through dateTimeText, so a row covers both reading and
 * writing for its mode. A second test counts the days that dateTimeColumns offers for a month.
 */
import { expect, test } from 'vitest'
import { dateTimeColumns, dateTimeText, readDateTime } from './dateTime'
import type { DateTimeMode } from './dateTime'

/**
 * Months count from 0 here, so this is 3 February 2026. It is passed in to keep the rows
 * independent of the clock: an empty birthday goes back 30 years from it to 1996-02-03.
 */
const today = new Date(2026, 1, 3, 15, 20)

test.each<[text: string, mode: DateTimeMode, end: boolean, after: string]>([
  ['2025-01-05 08:30:00', 'second', false, '2025-01-05 08:30:00'],
  ['2025/1/5 8:30', 'minute', false, '2025-01-05 08:30'],
  ['2025-01-05 08:30:00', 'date', false, '2025-01-05'],
  ['2025-01-05', 'second', true, '2025-01-05 23:59:59'],
  ['', 'second', false, '2026-02-03 00:00:00'],
  ['0000-00-00 00:00:00', 'date', false, '2026-02-03'],
  ['2025-02-31', 'date', false, '2025-02-28'],
  ['', 'birthday', false, '1996-02-03'],
  ['2026-12-01', 'birthday', false, '2026-02-03'],
  ['09:05', 'time', false, '09:05:00'],
  ['', 'time', true, '23:59:59'],
])('%s for %s (end: %s) becomes %s', (text, mode, end, after) => {
  expect(dateTimeText(readDateTime(text, mode, end, today), mode)).toBe(after)
})

test('a leap year has its day', () => {
  const days = (values: string[]) => dateTimeColumns(values, 'date')[2]!.length
  expect([days(['2024', '02']), days(['2025', '02']), days(['2025', '04'])]).toEqual([29, 28, 30])
})
