/*
 * Checks a live room's time texts and list trimming on fixed inputs, without a running clock.
 */
import { expect, test } from 'vitest'
import { clock, countdown, formatDuration, keepNewest, timeOf, waitOf } from './room'

// From 60 seconds on the minutes stay even at 00, while zero hours drop out.
test.each([
  [0, '0秒'],
  [5.9, '05秒'],
  [60, '01分00秒'],
  [3600, '01小时00分00秒'],
  [86400, '1天00分00秒'],
  [90061, '1天01小时01分01秒'],
])('%d seconds before the start read %s', (seconds, text) => expect(countdown(seconds)).toBe(text))

// NaN passes through Math.max and only becomes 0 by the `|| 0` after it.
test.each([
  [59, '00:00:59'],
  [3600, '01:00:00'],
  [360000, '100:00:00'],
  [-30, '00:00:00'],
  [NaN, '00:00:00'],
])('%d seconds on air read %s', (seconds, text) => expect(clock(0, seconds * 1000)).toBe(text))

test('a room may begin some minutes before its time', () => {
  const room = { start_time: '2024-05-01 20:00:00', start_early: 10 }
  // 20:00 less 10 minutes is 19:50, 300 seconds away.
  expect(countdown(waitOf(room, timeOf('2024-05-01 19:45:00')))).toBe('05分00秒')
  expect(waitOf(room, timeOf('2024-05-01 19:50:00'))).toBe(0)
  // An empty start gives NaN, which is not above 0.
  expect(waitOf({ ...room, start_time: '' }, 0)).toBe(0)
})

test('the time on air is told only where both ends are known', () => {
  expect(formatDuration('2024-05-01 20:00:00', '2024-05-01 21:02:05')).toBe('1小时2分钟5秒')
  expect(formatDuration('0000-00-00 00:00:00', '2024-05-01 21:02:05')).toBe('')
  expect(formatDuration('2024-05-01 20:00:00')).toBe('')
})

test('a list is cut back only when it is too long', () => {
  const said = (count: number) => Array.from({ length: count }, (_, at) => at)
  expect(keepNewest(said(300), 300, 100)).toHaveLength(300)
  // Past 300 the list falls to its last 100, 250 to 349.
  expect(keepNewest(said(350), 300, 100)).toEqual(said(350).slice(250))
  expect(keepNewest(said(106), 105, 105)[0]).toBe(1)
})
