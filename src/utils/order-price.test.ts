/*
 * Checks the price rows of the verification desk, the order page and hotel stays as plain texts,
 * label and value joined. The first two tables vary a shared order and compare desk and page side
 * by side, since the two differ in labels, in how a sign is removed and in which rows they list.
 */
import { expect, test } from 'vitest'
import { deskPriceRows, orderPriceRows, roomPriceRows } from './order-price'
import type { PricedOrder, PriceRow } from './order-price'

const order: PricedOrder = {
  type: '1',
  order_type: '0',
  pay_type: '10',
  dispatch_type: 1,
  price_original: '30.00',
  change_price: '0.00',
  dispatch_price: '8.00',
  pay_price: '38.00',
}
const texts = (rows: PriceRow[]) => rows.map(row => row.label + row.value)
/**
 * The rows around the extras stay the same, even the total: amounts are printed as sent, and
 * nothing is added up.
 */
const frame = (rows: string[]) => ['商品总计：￥30.00', ...rows, '运费：￥8.00', '合计：￥38.00']

// The third column is given only where the order page differs: from "-1.50" the desk strips the
// sign as text and keeps 1.50, while the page goes through a number and shows 1.5.
test.each<[PricedOrder['extra_price_package'], string[], string[]?]>([
  [{ coupon: 3, credit: '1.20' }, ['优惠券：-￥3', '积分抵扣：-￥1.20']],
  [{ coupon: '-1.50' }, ['优惠券：+￥1.50'], ['优惠券：+￥1.5']],
  [{ removezero_price: 0.4, checkstand_rate_price: -2 }, ['抹零：+￥0.4', '收银台附加费率：-￥2']],
  [{ coupon: 0, mttuan_activity: 0 }, ['优惠券：-￥0']],
  [{ mttuan_activity: 3 }, ['团购活动优惠：-￥3']],
  [{ scrmwelfareprice: 3 }, ['企微福利价：-￥3']],
  [{ commission_goods_price: 2 }, ['分销商折扣：-￥2'], ['分销商价：-￥2']],
  [{ ndiscount: [{ text: '第二件半价', value: 5 }] }, ['第二件半价：-￥5']],
  [{ unheard_of: 1 }, ['：-￥1']],
  [null, []],
])('%j is listed at the desk and on the order page', (extra_price_package, desk, page = desk) => {
  expect(texts(deskPriceRows({ ...order, extra_price_package }))).toEqual(frame(desk))
  expect(texts(orderPriceRows({ ...order, extra_price_package }))).toEqual(frame(page))
})

// The desk lists neither the upstairs fee, the cash pledge nor the dollars. Dollars of 0 still
// make a row on the page, -1 makes none.
test.each<[string, Partial<PricedOrder>, string[], string[]]>([
  ['a price change', { change_price: '-5.00' }, frame(['改价：-￥5.00']), frame(['改价：-￥5'])],
  [
    'exchange coins',
    { pay_type: '280' },
    ['商品总计：30.00兑换币', '运费：-', '合计：38.00兑换币'],
    ['商品总计：30.00兑换币', '运费：-', '合计：38.00兑换币'],
  ],
  [
    'a water order',
    {
      type: '21',
      extra_price_package: { coupon: 3 },
      deliver_water: { deliver_water_bucket_price: '30.00', need_layer: 1, deliver_water_layer_price: '4.00' },
    },
    ['商品总计：￥30.00', '桶押金：¥30.00', '合计：￥38.00'],
    ['商品总计：￥30.00', '桶押金：￥30.00', '上楼费：￥4.00', '运费：￥8.00', '合计：￥38.00'],
  ],
  [
    'a service at the customer’s',
    { type: '19', order_type: '24' },
    ['商品总计：￥30.00', '合计：￥38.00'],
    ['商品总计：￥30.00', '上门费用：￥8.00', '合计：￥38.00'],
  ],
  [
    'a service at the store',
    { type: '19', order_type: '24', dispatch_type: 2 },
    ['商品总计：￥30.00', '合计：￥38.00'],
    ['商品总计：￥30.00', '合计：￥38.00'],
  ],
  [
    'deposits and dollars',
    { cash_pledge: [{ name: '押金', payPrice: '9.00' }], NZD_price: 0 },
    frame([]),
    ['商品总计：￥30.00', '运费：￥8.00', '押金￥9.00', '合计：￥38.00', 'NZD $0'],
  ],
  ['no dollars', { NZD_price: -1 }, frame([]), frame([])],
])('%s', (_, change, desk, page) => {
  expect(texts(deskPriceRows({ ...order, ...change }))).toEqual(desk)
  expect(texts(orderPriceRows({ ...order, ...change }))).toEqual(page)
})

test('a stay is listed night by night', () => {
  const stay = { ...order, change_price: '-6', extra_price_package: { member_price: '30', removezero_price: 0.4 } }
  // The figures agree with each other: 328 x 2 is 656, and 656 - 6 - 30 + 0.4 is 620.4. The code
  // under test only prints them.
  const prices = { date: [{ date: '2026-05-03', price: 328, total: 2 }], subtotal: '656', total: 620.4 }
  expect(texts(roomPriceRows(stay, prices))).toEqual([
    '2026-05-03￥328.00 x 2',
    '订单改价-￥6.00',
    '房费小计￥656.00',
    '会员价-￥30.00',
    '抹零+￥0.40',
    '合计￥620.40',
  ])
})
