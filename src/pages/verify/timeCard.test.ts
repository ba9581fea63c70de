/*
 * Checks the count card: how typed text becomes a number of uses, when that number is refused, and
 * which rows describe the card. The cases start from a limited card with three of ten uses left
 * and no interval.
 */
import { expect, test } from 'vitest'
import type { TimeGoodsWriteOffInfo } from '@/api/verify'
import { cardRows, usesFault, usesOf } from './timeCard'

const card = (change: object = {}) =>
  ({
    is_limit_times: 1,
    original_times: 10,
    times: 3,
    used_times: 7,
    last_time: '2027-01-01 10:00:00',
    effective_time: '2027-12-31',
    writeoff_times_type: 0,
    time_space: 0,
    cycle_time_type: 0,
    ...change,
  }) as TimeGoodsWriteOffInfo

// Rounding down comes before the checks: 2.9 passes as 2, while 0.5 becomes 0 and is refused as
// too few.
test.each([
  ['3', undefined],
  [' 2.9 ', undefined],
  ['4', '核销次数需小于剩余次数'],
  ['', '请输入核销次数'],
  ['两次', '请输入核销次数'],
  ['0.5', '核销次数需大于0'],
  ['-1', '核销次数需大于0'],
])('of three uses left, "%s" may be written off: %s', (typed, fault) => {
  expect(usesFault(card(), usesOf(card(), typed))).toBe(fault)
})

test('a card without limit takes any count, one with an interval takes a single use', () => {
  expect(usesFault(card({ is_limit_times: 0 }), usesOf(card(), '50'))).toBeUndefined()
  // The typed 5 is ignored once time_space is set.
  expect(usesOf(card({ time_space: 24 }), '5')).toBe(1)
})

test.each([
  [{}, '有效期至：2027-12-31 可使用：10 已使用：7次 上次使用时间：2027-01-01 10:00:00 剩余次数：3'],
  [{ is_limit_times: 0, writeoff_times_type: 1 }, '有效期至：2027-12-31 可使用：不限次数'],
  [{ writeoff_times_type: 1, time_space: 24 }, '有效期至：2027-12-31 可使用：10 核销间隔：24小时 剩余次数：3'],
  [{ writeoff_times_type: 1, time_space: 2, cycle_time_type: 1 }, /核销间隔：2天/],
])('a card %o reads %s', (change, text) => {
  // Rows that are false vanish here. A text is matched as a part of the whole, so a case may leave
  // out rows before or after it.
  const rows = cardRows(card(change)).flatMap(row => (row ? `${row.label}${row.value}` : []))
  expect(rows.join(' ')).toMatch(text)
})
