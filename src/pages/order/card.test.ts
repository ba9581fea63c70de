/*
 * Checks the texts on an order's card and on its goods lines: tags, delivery, totals, prices,
 * counts, weights, times and charges. Small builders supply a default order and line, and each
 * case overrides a few fields. The casts hide that most records are partial, so code that starts
 * to read another field will find undefined here.
 */
import { expect, test } from 'vitest'
import type { OrderGoodsLine, OrderRecord } from '@/api/order'
import { cardRows, cardTags, cardTotal, hasForeignPrice } from './card'
import { lineCase, lineCount, lineOption, linePrice, lineWeight, waterCharges } from './lines'

const order = (change: object = {}) =>
  ({ status: '1', type: '1', order_type: '0', pay_type: '10', dispatch_type: 1, ...change }) as OrderRecord
const line = (change: object = {}) =>
  ({ id: 1, title: '苹果', total: 3, price_unit: '9.90', type: 1, ...change }) as OrderGoodsLine
/**
 * The two weights differ, so an expected text shows which of them was read.
 */
const apple = line({ type: 18, unit: 'kg', weight_total: 3, weight_send: 2.8 })
const water = { sale_type: 'online', bucket: { title: '18.9L 水桶', price: '30.00' } }

// Tags keep a fixed order whatever the order of the fields. A knowledge order shows its activity
// unless the list was opened for knowledge, and order type 16 with a null merch gets no tag at
// all.
test.each([
  ['', order({ order_type: '2', merch: { name: '果园' }, is_carrier_order: 1 }), '多商户 拼团 带货'],
  ['', order({ order_type: '19', is_thirdmedicine: 1 }), '知识付费 含处方药'],
  ['knowledge', order({ order_type: '19', commission: { level: 1 } }), '分销订单'],
  ['', order({ order_type: '16', merch: null }), ''],
])('tags %#', (source, one, texts) => {
  expect(
    cardTags(one, source)
      .map(tag => tag.text)
      .join(' '),
  ).toBe(texts)
})

/**
 * Gives undefined both for a row that is left out and for one without a value.
 */
const rowOf = (one: OrderRecord, label: string) => {
  const row = cardRows(one).find(row => row && row.label === label)
  return row ? row.value : undefined
}

test('virtual goods tell how they are delivered, a booked service tells nothing', () => {
  const way = (change: object) => rowOf(order({ dispatch_type_text: '快递', ...change }), '配送方式：')
  // Goods of type 2 without auto_delivery match no delivery mode and fall back to redemption in
  // the shop. Type 19 leaves the row out.
  expect([way({}), way({ type: '2', auto_delivery: '1' }), way({ type: '2' }), way({ type: '19' })]).toEqual([
    '快递',
    '自动发货',
    '到店核销使用',
    undefined,
  ])
})

test('totals: payable or paid, coins, and what of it is freight', () => {
  expect(cardTotal(order({ status: '0', pay_price: '12.00', dispatch_price: '0.00' }))).toEqual({
    label: '应付',
    amount: '￥12.00',
    freight: '',
  })
  // Pay type 280 counts in coins and drops the currency sign, and order type 24 calls the freight
  // 上门费.
  expect(cardTotal(order({ pay_type: '280', pay_price: '12', order_type: '24', dispatch_price: '20.00' }))).toEqual({
    label: '实付',
    amount: '12兑换币',
    freight: '(含上门费:￥20.00)',
  })
  // Zero is a price here; -1, as number or string, and a missing field are not.
  expect([0, '13.80', -1, '-1', undefined].map(NZD_price => hasForeignPrice(order({ NZD_price })))).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})

// A package's total replaces the line's 3 unless it is 0, and status 1.5 takes can_send_count. The
// weight joins the count for dispatch type 2 or inside a package, and is then weight_send, 2.8.
// Water sold online shows a price, the other two sale types a word in its place.
test.each([
  [line({ diy_unit: '箱' }), order(), {}, '￥9.90/箱', 'x3'],
  [line(), order({ pay_type: '280' }), {}, '9.90兑换币', 'x3'],
  [line(), order({ type: '19' }), {}, '￥9.90', ''],
  [line(), order(), { isPackage: true, total: 2 }, '￥9.90', 'x2'],
  [line(), order(), { isPackage: true, total: 0 }, '￥9.90', 'x3'],
  [line({ can_send_count: 2 }), order({ status: '1.5' }), {}, '￥9.90', 'x2'],
  [apple, order(), {}, '￥9.90', 'x3'],
  [apple, order({ dispatch_type: 2 }), {}, '￥9.90', 'x3/2.8kg'],
  [apple, order(), { isPackage: true, total: 1 }, '￥9.90', 'x1/2.8kg'],
  [line(), order({ type: '21', deliver_water: water }), {}, '¥9.90', 'x3'],
  [line(), order({ type: '21', deliver_water: { ...water, sale_type: 'ticket' } }), {}, '电子水票', 'x3'],
  [line(), order({ type: '21', deliver_water: { ...water, sale_type: '' } }), {}, '实体水票', 'x3'],
])('price and units of a line %#', (one, of, place, price, count) => {
  expect([linePrice(one, of), lineCount(one, of, place)]).toEqual([price, count])
})

// The detail shows weight_total, 3, and not the 2.8 that stands beside the count.
test('the weight of a line stands in the detail alone', () => {
  expect([{}, { fromList: true }, { isPackage: true }].map(place => lineWeight(apple, place))).toEqual([
    '(3kg)',
    '',
    '',
  ])
})

test('bookings and gift packages tell their time', () => {
  // Both dates are set for every time type: 0 ignores them, 1 joins them to a range, and 2 shows
  // the end alone.
  const gift = (time_type: number) =>
    lineOption(
      line(),
      order({
        type: '13',
        giftpackage_order: { time_type, start_effective_time: '2025-01-01', end_effective_time: '2025-02-01' },
      }),
    ).time
  expect([gift(0), gift(1), gift(2)]).toEqual(['长期有效', '2025-01-01 ~ 2025-02-01', '2025-02-01'])
  const slot = line({ booking_option_title: '2 号场', option_title: '18:00-19:00' })
  expect(lineOption(slot, order({ type: '9' }))).toEqual({ text: '2 号场', time: '18:00-19:00' })
})

test('a case without an id has nothing to open', () => {
  // A refund_status by itself is not enough; the refund_id of 0 makes the result undefined.
  expect(lineCase(line({ refund_status: 1, refund_id: 0 }))).toBeUndefined()
  expect(lineCase(line({ refund_status: 2, refund_id: 7 }))).toEqual({ state: '售后完成', id: 7 })
})

test('a delivery of water charges only what applies', () => {
  const charges = (change: object) => waterCharges(order({ type: '21', deliver_water: { ...water, ...change } }))
  expect(charges({ member_need_bucket: 0, need_layer: 0, bucket_count: 0 })).toEqual([])
  // The string '2' becomes the count x2, with the name and price of the shared bucket. The fee for
  // carrying upstairs names the floor in its label and has no count.
  expect(
    charges({ member_need_bucket: '2', need_layer: 1, layer_floor: 6, deliver_water_layer_price: '3.00' }),
  ).toEqual([
    { label: '桶押金：', name: '18.9L 水桶', price: '¥30.00', count: 'x2' },
    { label: '上楼费：需要搬运至6楼', price: '¥3.00' },
  ])
})
