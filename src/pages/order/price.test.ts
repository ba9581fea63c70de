/*
 * Checks how changed line prices and freight lead to the sum due, to the fault shown for bad input
 * and to the request. The fixtures start from a sum of 100.00 with 10.00 freight, and the expected
 * sums move from there by each difference.
 */
import { expect, test } from 'vitest'
import type { PriceForm, PriceLine } from '@/api/order-price'
import { payable, priceFault, priceLine, priceRequest } from './price'

const line = (id: number, price_original: string, price_change = '0.00') =>
  ({ id, price: price_original, price_original, price_change }) as PriceLine
/**
 * The sum of 100.00 is fixed and isn't added up from the lines given, so only changes count.
 */
const form = (dispatch_price = '10.00', ...order_goods: PriceLine[]): PriceForm => ({
  order: { id: 9, dispatch_price, original_price: '100.00', original_dispatch_price: '10.00' },
  order_goods: order_goods.length ? order_goods : [line(1, '50.00')],
})

test('the payable amount follows lines and freight', () => {
  expect(payable(form())).toBe('100.00')
  expect(payable(form('10.00', priceLine(line(1, '50.00'), '40')))).toBe('90.00')
  expect(payable(form('0', priceLine(line(1, '50.00'), '40')))).toBe('80.00')
  // 100.00 + 0.20 for the line − 9.90 for the freight gives 90.30.
  expect(payable(form('0.1', line(1, '50.00', '0.2')))).toBe('90.30')
  expect(payable(form('x'))).toBeUndefined()
})

// With both inputs wrong the freight is reported first. A price of 0 is allowed.
test.each([
  ['10', '12.', '请输入正确的数字商品价格'],
  ['10', '.5', '请输入正确的数字商品价格'],
  ['10', '-5', '请输入正确的数字商品价格'],
  ['10', '1,000', '请输入正确的数字商品价格'],
  ['', '12.', '请输入正确的数字格式的运费'],
  ['10', '0', undefined],
])('freight %j and price %j: %s', (freight, price, fault) =>
  expect(priceFault(form(freight, priceLine(line(1, '50.00'), price)))).toBe(fault),
)

test('an order never costs less than nothing', () => {
  // Two lines down by 60.00 each and the freight by 10.00 bring 100.00 to −30.00.
  const lines = ['60.00', '60.00'].map((price, index) => priceLine(line(index, price), '0'))
  expect(priceFault(form('0', ...lines))).toBe('应付款不能小于0')
})

test('what is sent adds up to the sum on the screen, also where a discount comes to thousandths', () => {
  const lines = [priceLine(line(1, '59.90'), '50.915'), priceLine(line(2, '13.00'), '12.345')]
  const { dispatch_price, total_price, change_items } = priceRequest(form('3.005', ...lines))
  // 50.915 counts as 50.92, and less 59.90 that is −8.98; 12.345 counts as 12.35, which gives
  // −0.65.
  expect(change_items.map(({ price_change }) => price_change)).toEqual(['-8.98', '-0.65'])
  // The total uses the rounded parts: 100.00 − 8.98 − 0.65 − 6.99 = 83.38.
  expect([dispatch_price, total_price]).toEqual(['3.01', '83.38'])
})

test('every line is sent with its difference to the original price', () => {
  // The third line brings an earlier change of 1.00, which has to be kept: 100 − 10 + 1 − 5 = 86.
  const lines = [priceLine(line(1, '50.00'), '40'), line(2, '30.00'), { ...line(3, '8.00', '1.00'), price: '9.00' }]
  expect(priceRequest(form('5', ...lines))).toEqual({
    id: 9,
    dispatch_price: '5.00',
    total_price: '86.00',
    change_items: [
      { id: 1, price_change: '-10.00' },
      { id: 2, price_change: '0.00' },
      { id: 3, price_change: '1.00' },
    ],
  })
})
