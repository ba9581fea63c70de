/*
 * Pins how a waiting time is split into units and written, compact or in words, and which rows
 * receive one.
 */
import { expect, test } from 'vitest'
import { customerCcalculateDiffTime, tickWaiting } from './waiting'

// At 3600 the zero minutes drop out and the seconds take an "s": "01:" and "00s".
test.each([
  [0, '00s'],
  [5.9, '05s'],
  [59, '59s'],
  [65, '01:05'],
  [600, '10:00'],
  [3600, '01:00s'],
  [3605, '01:05s'],
  [3665, '01:01:05'],
  [86399, '23:59:59'],
  [86400, '00s'],
])('%s seconds of waiting read %s', (seconds, text) => {
  expect(customerCcalculateDiffTime(1000 + seconds, 1000, true)).toEqual([Math.floor(seconds), text])
})

test('in words every unit is followed by a blank', () => {
  expect(customerCcalculateDiffTime(0, 65)).toEqual([65, '01 分 05 秒 '])
  expect(customerCcalculateDiffTime(0, 3665)).toEqual([3665, '01 时 01 分 05 秒 '])
})

test('only who waits has a waiting time', () => {
  // 104 + 1 - 100 makes 5 seconds.
  const rows = tickWaiting([{ last_time: 100 }, { last_time: '' as const, list_time: '' }], 104)
  expect(rows.map(row => row.list_time)).toEqual(['05s', ''])
})
