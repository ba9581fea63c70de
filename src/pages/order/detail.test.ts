// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { OrderGoodsLine } from '@/api/order'
import type { DetailOrder, OrderDetailReply, OrderPackage } from '@/api/order-detail'
import type { RowList } from '@/components/base/InfoRows.vue'
import { carrierNotice, goodsOf, packageActions, packageCounts, showsGifts } from './detail'
import {
  addressText,
  answerRows,
  bucketRows,
  buyerRows,
  commissionRows,
  noticeRows,
  orderRows,
  timeRows,
} from './detail-rows'

/**
 * A paid goods order by express that is still under way. The cases override just the fields they
 * are about; the empty phone and the zero finish time are there to bring out the '-' fallbacks.
 */
const base = {
  id: 1,
  order_no: 'SN1',
  status: '2',
  type: '1',
  type_text: '实体商品',
  order_type: '0',
  pay_type: '10',
  pay_type_text: '微信支付',
  dispatch_type: 1,
  dispatch_type_text: '快递',
  create_from_text: 'APP',
  member_id: 7,
  member_nickname: '小满',
  buyer_name: '王晓芸',
  buyer_mobile: '',
  address_full: '江南大道 228 号',
  create_time: '2026-05-01 10:00:00',
  pay_time: '2026-05-01 10:01:00',
  finish_time: '0000-00-00 00:00:00',
} as DetailOrder
/**
 * The merge is shallow: a nested record such as `store` or `deliver_water` replaces the whole one
 * and has to be given in full.
 */
const reply = (order: Partial<DetailOrder> = {}, more: Partial<OrderDetailReply> = {}): OrderDetailReply => ({
  order: { ...base, ...order },
  ...more,
})
/**
 * Flattens rows to label plus value, or label plus fallback. Falsy entries vanish, and so do rows
 * with neither a value nor an `empty`; an `empty` of '' still counts, which leaves the bare label.
 */
const texts = (rows: RowList) =>
  rows.flatMap(row => (row && (row.value || row.empty !== undefined) ? `${row.label}${row.value || row.empty}` : []))

const sent = (ids: string, change: Partial<OrderPackage> = {}) =>
  ({
    order_goods_ids: ids,
    order_goods: [
      { id: 101, send_total: 1 },
      { id: 102, send_total: 3 },
    ],
    ...change,
  }) as OrderPackage

// Each input takes its own path. The objects are used as they are, so 101 gets 2 units although
// its line says 1. '101,102' and '' make JSON.parse throw, while '102' parses to a number and is
// turned down for not being an object; all three then go through the comma split, where '' matches
// no line.
test.each([
  ['{"101":1}', { 101: 1 }],
  ['{"101":2,"102":3}', { 101: 2, 102: 3 }],
  ['101,102', { 101: 1, 102: 3 }],
  ['102', { 102: 3 }],
  ['', {}],
])('the units of a package are read from %j', (ids, counts) => expect(packageCounts(sent(ids))).toEqual(counts))

// The right to send is given throughout, so only the package, the order and the shop decide. A
// merchant or another shop's order loses 'change', and the latter 'cancel' as well, but both can
// still track. In city delivery tracking depends on who carries the package, and 'change' is ruled
// out even where the package allows it.
test.each<[string, Partial<OrderPackage>, Partial<DetailOrder>, Partial<OrderDetailReply>, string[]]>([
  ['by express', { edit_able: 1, cancel_able: 1 }, {}, {}, ['track', 'change', 'cancel']],
  ['by express of a merchant', { edit_able: 1 }, {}, { merch: { name: '果园' } }, ['track']],
  ['of another shop', { edit_able: 1, cancel_able: 1 }, {}, { is_carrier_order: 1 }, ['track']],
  ['without a carrier', { no_express: 1, cancel_able: 1 }, {}, {}, ['cancel']],
  ['by the shop’s own riders', { city_distribution_type: '0', edit_able: 1 }, { dispatch_type: 3 }, {}, []],
  ['by a delivery platform', { city_distribution_type: '2' }, { dispatch_type: 3 }, {}, ['track']],
])('what can be done about a package %s', (_, one, order, more, actions) =>
  expect(packageActions(sent('', one), reply(order, more), true)).toEqual(actions),
)

test('gifts stand among the goods with their own count', () => {
  const line = { id: 5, title: '帆布袋' } as OrderGoodsLine
  // The second entry has no goods and must add nothing instead of failing. The reply has no
  // waiting goods either, so the gift stands alone.
  const gift_data = [{ id: 1, gift_data: { goods: [{ goods_info: line, send_count: 2 }] } }, { id: 2 }]
  expect(goodsOf(reply({ gift_data }))).toEqual([{ ...line, is_gift: 1, goods_count: 2 }])
})

test('the notice of a carrier order takes its kind from either record', () => {
  // The assertion holds because `is_carrier_order` is set here; without it there is no notice, as
  // the last check shows.
  const notice = (supplier_data: object, settlement_data = {}) =>
    texts(noticeRows(carrierNotice(reply({}, { is_carrier_order: 1, supplier_data, settlement_data }))!))
  // Neither record names a type, so the default 'carrier' applies.
  expect(notice({ shop_name: '云仓' })[0]).toBe('供货商：云仓')
  // The type comes from the supplier record and the price from the settlement record, and both end
  // up in one notice.
  expect(notice({ type: 'supplier', shop_name: '云仓' }, { supplier_price: '8.00' })).toEqual([
    '带货商：云仓',
    '联系人：-',
    '联系电话：-',
    '结算金额：-',
    '供货价：8.00',
    '供货运费：-',
  ])
  // Counts only the rows that are left, since `texts` drops the `false` entries of the three
  // prices.
  expect(notice({ source: 'goods' })).toHaveLength(3)
  expect(carrierNotice(reply())).toBeUndefined()
})

// The lists name only what follows the buyer and the remark, which the assertion puts in front.
// The stay is also a pickup order, so its number comes after the stay rows, yet no delivery method
// or receiver appears.
test.each<[string, Partial<DetailOrder>, Partial<OrderDetailReply>, string[]]>([
  ['an express order', {}, {}, ['配送方式：快递', '收货人：王晓芸', '收货地址：江南大道 228 号', '手机号码：-']],
  ['a booking', { type: '9', order_goods: [{ option_title: '18:00' } as OrderGoodsLine] }, {}, ['预约时间：18:00']],
  ['a payment face to face', { order_type: '12' }, {}, ['配送方式：快递']],
  [
    'a hotel stay',
    { type: '10', dispatch_type: 2, gen_num: '8' },
    { intake_data: { total: 2, user: ['甲', ''], mobile: '139', start_date: '5-1', end_date: '5-3', night: 2 } },
    ['预订房间数：2间', '入住人1：甲', '入住人2：-', '联系电话：139', '入住时间：5-1 - 5-3 共2晚', '取单号：#8'],
  ],
  ['a service', { type: '19', order_type: '24' }, {}, ['客户姓名：王晓芸', '手机号：-']],
  ['an added service fee', { type: '19', order_type: '25' }, {}, []],
  ['a gift package', { type: '13' }, {}, ['姓名：王晓芸', '手机号：-']],
])('who gets %s, and how', (_, order, more, rows) =>
  expect(texts(buyerRows(reply(order, more)))).toEqual(['买家：小满', '买家备注：-', ...rows]),
)

test('the buyer’s remark begins with the expected time', () => {
  // Dispatch type 3 is city delivery, hence 配送时间 and not 自提时间. The first text is the buyer and is
  // skipped.
  const [, remark] = texts(buyerRows(reply({ dispatch_type: 3, expect_send_time: '明天', remark_buyer: '快点' })))
  expect(remark).toBe('买家备注：配送时间：明天\n快点')
})

test.each<[string, Partial<DetailOrder>, string[]]>([
  ['unpaid', { status: '0' }, []],
  ['under way', {}, ['付款时间：2026-05-01 10:01:00']],
  ['closed', { status: '-1', dispatch_type: 2 }, ['付款时间：2026-05-01 10:01:00', '收货时间：-']],
])('an order that is %s tells its times', (_, order, rows) => {
  // The closed order still has its payment time, and its zero finish time has to read '-'.
  expect(texts(timeRows({ ...base, ...order }))).toEqual(['下单时间：2026-05-01 10:00:00', ...rows])
  // Only the closed case is both ended and a pickup, so the row for who checked it off may appear
  // there and nowhere else.
  expect(texts(orderRows(reply(order), false)).includes('核销员：-')).toBe(order.status === '-1')
})

test('the store of an order is told in the shop, not in the store itself', () => {
  // One reply serves both checks, so the flag alone makes the difference.
  const order = reply({ store: { is_store: 1, store: { store_name: '滨江店' } } })
  expect(texts(orderRows(order, false))).toContain('下单门店：滨江店')
  expect(texts(orderRows(order, true))).not.toContain('下单门店：滨江店')
})

test('the receiver is copied with what is known', () => {
  expect(addressText(base)).toBe('收件人：王晓芸\n收货地址：江南大道 228 号\n手机号：-')
  // A single blank has to count as no address, which a plain check for an empty string would miss.
  expect(addressText({ ...base, address_full: ' ' })).toBe('')
  expect(addressText({ ...base, type: '19' })).toBe('')
})

test('answers of a form read by their kind', () => {
  // The text takes the first of its two answers and the checkbox joins both. The unknown kind has
  // a value on purpose, to show that only its label remains.
  const rows = answerRows([
    { title: '姓名', type: 'text', value: ['甲', '乙'] },
    { title: '留言', type: 'textarea', value: ' ' },
    { title: '日期', type: 'dateRange', value: ['1', '2'] },
    { title: '口味', type: 'checkbox', value: ['甜', '辣'] },
    { title: '城市', type: 'city', value: [] },
    { title: '图片', type: 'image', value: [] },
    { title: '其他', type: 'unknown', value: 'x' },
  ])
  expect(texts(rows)).toEqual([
    '姓名甲',
    '留言未填写',
    '日期1\u00a0\u00a0~\u00a0\u00a02',
    '口味甜,辣',
    '城市未选择',
    '图片未上传',
    '其他',
  ])
})

test('commission is listed person by person', () => {
  // Without a `commission_type` there is no list of named people, and only the second level is
  // present. The missing phone becomes '-'.
  const commission = { commission_status: 1, agent_level2: { nickname: '甲', commission: '3.00' } }
  expect(texts(commissionRows(reply({}, { commission })))).toEqual([
    '佣金状态：已入账',
    '二级分销商：甲 -\n佣金：￥3.00',
  ])
  // Compared directly and not through `texts`, so that a list of falsy entries wouldn't pass for
  // an empty one.
  expect(commissionRows(reply({}, { commission: { commission_status: -1 } }))).toEqual([])
})

test('buckets that were not brought back are charged', () => {
  // 5 due less 3 returned leaves 2, and 2 × 12.50 is 25, written without trailing zeros.
  const water = { bucket_count: 5, bucket: { title: '桶', price: '12.50', thumb: '' }, retrieve_bucket_count: 3 }
  const order = { ...base, status: '3', type: '21', deliver_water: water } as DetailOrder
  expect(texts(bucketRows(order)).slice(0, 3)).toEqual(['实际取桶：3桶', '应补桶数：2桶', '应补金额：¥25'])
  // The same water in an order that isn't finished gives no rows.
  expect(bucketRows({ ...order, status: '2' })).toEqual([])
})

// In a group order the group decides in place of the status: status '2' isn't enough while the
// group is open, and a formed group is enough even at status '0'.
test.each<[Partial<DetailOrder>, boolean]>([
  [{ status: '0' }, false],
  [{ status: '2' }, true],
  [{ status: '2', order_type: '2', groups: { groups_success: 0 } }, false],
  [{ status: '0', order_type: '2', groups: { groups_success: 1 } }, true],
])('the gifts of a package with %j are shown: %s', (order, shown) =>
  expect(showsGifts({ ...base, type: '13', ...order })).toBe(shown),
)
