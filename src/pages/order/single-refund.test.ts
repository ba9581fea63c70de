/*
 * Checks refunding single lines of an order: how typed counts and amounts are bounded, which lines
 * can be ticked and by which button, and how the total, the faults and the request follow from
 * what is ticked. The two helpers build a form from server lines; the cases then type into it
 * directly.
 */
import { expect, test } from 'vitest'
import type { RefundableLine } from '@/api/order-refund'
import {
  allTicked,
  amountOf,
  canTick,
  countOf,
  refundAll,
  refundFault,
  refundForm,
  refundRequest,
  refundTotal,
  tickAll,
} from './single-refund'

/**
 * Four units at 40.00 in all, one already refunded: three units and 30.00 are left.
 */
const line = (fields: Partial<RefundableLine> = {}): RefundableLine => ({
  id: 1,
  goods_id: 2,
  option_id: 0,
  title: '吐司',
  thumb: '',
  type: 1,
  total: 4,
  refund_count: 1,
  price: '40.00',
  can_refund_count: 3,
  can_refund_price: '30.00',
  refund_status: 0,
  ...fields,
})
const form = (lines: RefundableLine[], freight = '8.00') =>
  refundForm({ order_goods: lines, can_refund_dispatch: true, can_refund_dispatch_price: freight })

// Too much is cut to what is left, a part of a unit is dropped, and negative or unreadable input
// counts as 0.
test.each([
  [5, 31, 3, 30],
  ['1.9', '0.105', 1, 0.1],
  ['-1', '-1', 0, 0],
  ['', 'x', 0, 0],
])('a typed count of %j and amount of %j become %d and %d', (counts, refund_price, count, amount) => {
  const typed = { ...form([line()]).lines[0]!, counts, refund_price }
  expect([countOf(typed), amountOf(typed)]).toEqual([count, amount])
})

test('lines in after-sale or without anything left are ticked by no road', () => {
  const all = form([
    line(),
    line({ refund_status: 1 }),
    line({ refund_count: 4, can_refund_count: 0 }),
    line({ type: 'collection', total: 1, refund_count: 0 }),
  ])
  expect(all.lines.map(canTick)).toEqual([true, false, false, false])
  // The collection line can't be ticked by itself, but refundAll does tick it.
  expect(all.lines.map(refundAll).map(one => one.ticked)).toEqual([true, false, false, true])
  expect(allTicked(all)).toBe(false)
  const whole = tickAll(all, true)
  expect([allTicked(whole), whole.freight.ticked, whole.lines[1]!.ticked]).toEqual([true, true, false])
  whole.freight.ticked = false
  expect(allTicked(whole)).toBe(false)
  // With nothing that could be ticked, the answer is false, not true for an empty list.
  expect(allTicked(form([line({ refund_status: 1 })], '0'))).toBe(false)
})

test('what is ticked is added up as decimals and sent', () => {
  const one = form([line(), line({ id: 2 }), line({ id: 3 })])
  expect(refundFault(one)).toBe('请选择退款商品')
  Object.assign(one.lines[0]!, { ticked: true, counts: 3, refund_price: '0.1' })
  Object.assign(one.lines[1]!, { ticked: true, counts: 2, refund_price: '0.2' })
  Object.assign(one.freight, { ticked: true, amount: '9' })
  // 0.1 + 0.2 + 8: the typed freight of 9 is cut to the 8.00 that can be refunded.
  expect(refundTotal(one)).toBe('8.30')
  expect(refundFault(one)).toBeUndefined()
  // The price is 40 / 4 × 3 = 30. refund_all is 1 because 3 units and the one refunded before make
  // all 4; with 2 it stays 0.
  expect(refundRequest('7', one)).toMatchObject({
    id: '7',
    refund: [
      { order_goods_id: 1, total: 3, price: 30, refund_all: 1, refund_price: 0.1 },
      { order_goods_id: 2, total: 2, price: 20, refund_all: 0 },
    ],
    dispatch_price: 8,
  })
  // This line still has its starting count and amount of 0, so the fault names it.
  one.lines[2]!.ticked = true
  expect(refundFault(one)).toContain('吐司')
})
