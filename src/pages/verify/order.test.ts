/*
 * Checks how an order from the server is turned into the button, option lines and buyer rows of
 * the confirm page. Each case builds a small order from a plain pickup that is neither finished
 * nor unsorted, and changes only the fields that matter to it.
 */
import { expect, test } from 'vitest'
import type { VerifyOrder } from '@/api/verify'
import { buyerInfo, footerOf, optionsOf } from './order'

const order = (change: object) => ({ type: '1', status: '1.5', order_goods: [], ...change }) as unknown as VerifyOrder
/**
 * A water order by its type, with the number of buckets still due; status 3 is the finished one.
 */
const water = (bucket_count: number, status = '1.5') => ({ type: '21', status, deliver_water: { bucket_count } })

// A missing sortation_in_progress doesn't hold the order up, while 0 and 1 do. A title without an
// action is a button that does nothing.
test.each([
  [{}, '确认提货', 'verify'],
  [{ type: '9' }, '确认到店', 'verify'],
  [{ type: '10' }, '确认入住', 'verify'],
  [{ type: '19' }, '确认核销', 'verify'],
  [{ sortation_in_progress: 0 }, '订单未分拣完成', undefined],
  [{ sortation_in_progress: 1 }, '订单未分拣完成', undefined],
  [{ sortation_in_progress: 2 }, '确认提货', 'verify'],
  [water(0), '确认提货', 'verify'],
  [water(2), '确认提货', 'buckets'],
  [water(2, '3'), undefined, undefined],
])('%j offers %s', (change, title, action) => {
  const footer = footerOf(order(change))
  expect([footer?.title, footer?.action]).toEqual([title, action])
})

test('a stay shows its days, a booking its slot', () => {
  // The name wins over the option for a stay, so 18:00 is missing there; a booking leaves the name
  // out.
  const line = { option_title: '18:00', booking_option_title: '2 号场', option_name: '含早' } as never
  const stay = order({ type: '10', intake_start_date: '2026-05-03', intake_end_date: '2026-05-05' })
  expect(optionsOf(stay, line)).toEqual(['05月03日  - 05月05日 含早'])
  expect(optionsOf(order({ type: '9' }), line)).toEqual(['2 号场', '18:00 2 号场'])
})

test('the remark follows the time at which the goods are expected', () => {
  // Relies on the remark being the last row for orders that are no stay.
  const remark = (change: object) => buyerInfo(order(change)).at(-1)!.value
  const at = { expect_send_time: '2026-05-03 10:00', remark_buyer: '多给一个袋子' }
  expect(remark({ ...at, dispatch_type: 2 })).toBe('自提时间：2026-05-03 10:00\n多给一个袋子')
  expect(remark({ ...at, dispatch_type: 3, remark_buyer: '' })).toBe('配送时间：2026-05-03 10:00')
})
