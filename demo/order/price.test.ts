/*
 * Checks that changes, add-ons and discounts end up on the right order lines, and that the lines
 * and the freight add up to the pay price.
 */
import { expect, test } from 'vitest'
import { createPlatform } from '../platform'
import { createLine, placeOrder } from './order'
import type { OrderLine } from './order'
import { linePaid } from './refund-money'

const shop = createPlatform().shops[0]!
const line = (price_unit: string, total = 1, change: Partial<OrderLine> = {}): OrderLine => ({
  ...createLine(shop, shop.goods[0]!, total),
  price_unit,
  ...change,
})

// Paid amounts are in cents. In the first row 3 × 36.80 - 80.40 = 30.00. In the third, 5 is spread
// over 29.97 and 20 as 3.00 and 2.00. In the last, 98 covers the goods, so the add-on of 12
// remains.
test.each<[string, lines: OrderLine[], discount: string, paid: number[]]>([
  ['a price that staff have changed', [line('78'), line('36.80', 3, { price_change: '-80.40' })], '0', [7800, 3000]],
  ['a deposit', [line('78'), line('99.80', 1, { added_price: '10.00' })], '0', [7800, 10980]],
  ['a discount', [line('9.99', 3), line('20')], '5', [2697, 1800]],
  ['add-ons of goods that a coupon covers', [line('78', 1, { added_price: '12' }), line('20')], '98', [1200, 0]],
])('%s stays with its lines, and these and the freight make up the price', (_, lines, coupon, paid) => {
  const order = placeOrder(shop, lines, { dispatch_price: '8.00', extra_price_package: { coupon } })
  expect(lines.map(linePaid)).toEqual(paid)
  expect(Number(order.pay_price)).toBeCloseTo((paid[0]! + paid[1]!) / 100 + 8, 6)
  const { price_original, change_price } = order
  expect(Number(order.pay_price)).toBeCloseTo(Number(price_original) + Number(change_price) - Number(coupon) + 8, 6)
})
