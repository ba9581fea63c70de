/*
 * Checks which buttons an order offers to a given viewer, by comparing their titles as one line of
 * text. Each case starts from a full set of rights and a typical order in one state, then changes
 * only what the case is about. The table covers the kinds of orders; the tests after it vary the
 * codes, the rights, the shop's switches and the tasks behind the buttons.
 */
import { expect, test } from 'vitest'
import type { OrderRecord } from '@/api/order'
import { moreOrderActions, orderActions } from './actions'
import type { OrderViewer } from './actions'

/**
 * Holds both `order_send` and `order_change-price`, so outside a store no button is lost for want
 * of a right.
 */
const everything = {
  order_close: true,
  order_manage: true,
  order_send: true,
  'order_change-price': true,
  'order_close-and-refund': true,
  sortation_manage: true,
}
/**
 * `change` is spread last, so a case that passes `perms` replaces both maps, and the second
 * argument then has no effect.
 */
const viewer = (change: Partial<OrderViewer> = {}, user_perms: object = everything): OrderViewer => ({
  perms: { user_perms: { ...user_perms }, store_perms: {} },
  inStore: false,
  confirmPay: 1,
  refund: 1,
  singleRefund: 1,
  ...change,
})

/** Orders by their state, with the flags that the server sets there. */
const states = {
  unpaid: { status: '0', pay_able: 1, close_able: 1, change_price_able: 1 },
  paid: { status: '1', pay_type: '10', send_able: 1 },
  pickup: { status: '1.5', pay_type: '10', dispatch_type: 2, selffetch_able: 1 },
  sent: { status: '2', pay_type: '10', receive_able: 1 },
  finished: { status: '3', pay_type: '10' },
} satisfies Record<string, Partial<OrderRecord>>

type State = keyof typeof states
/**
 * Later spreads win: the state overrides the defaults and `change` overrides both. A paid order
 * thus has pay_type '10' instead of '0', and '3' once a case asks for cash on delivery.
 */
const order = (state: State, change: object = {}) =>
  ({
    id: 42,
    order_no: 'SN42',
    type: '1',
    order_type: '0',
    pay_type: '0',
    dispatch_type: 1,
    create_from: 1,
    city_distribution_status: 0,
    ...states[state],
    ...change,
  }) as OrderRecord

/**
 * Brackets mark a disabled button, so '(确认发货) 退款' means that sending is blocked and refunding is
 * not. 备注 is left out because it comes with the manage right in every state and would repeat in
 * each row.
 */
const shown = (one: OrderRecord, who = viewer()) =>
  orderActions(one, who)
    .filter(action => action.title !== '备注')
    .map(action => (action.disabled ? `(${action.title})` : action.title))
    .join(' ')

/**
 * Neither 0 nor 1: the order belongs to a group, but the group isn't complete.
 */
const unformed = { groups_success: 2 }
/**
 * Both codes are needed: the buckets are read by `type`, while the pickup refund is withheld by
 * `order_type`.
 */
const water = (bucket_count: number) => ({ type: '21', order_type: '35', deliver_water: { bucket_count } })

// Each row gives a name, a state, the changed fields and the expected titles in display order.
// Rows that differ in one field show what it decides: a city delivery with courier status 1 keeps
// a disabled 确认发货, with 2 it has none, and without a status it can be sent as usual.
test.each<[string, State, object, string]>([
  ['an unpaid order', 'unpaid', {}, '关闭 改价 确认付款'],
  ['an unpaid order of a merchant', 'unpaid', { merch: { name: '果园' } }, '关闭 确认付款'],
  ['an unpaid order of the cashier', 'unpaid', { create_from: 6 }, '关闭'],
  ['an offline transfer', 'unpaid', { pay_type: '370' }, '关闭 确认付款'],
  ['a presale before its deposit', 'unpaid', { order_type: '5', deposit_is_pay: 0 }, '关闭 支付定金'],
  [
    'a presale before its balance',
    'unpaid',
    { order_type: '5', deposit_is_pay: 1, balance_payment_is_pay: 0, can_pay_balance: 1 },
    '关闭 支付尾款',
  ],
  [
    'a presale whose balance is not due yet',
    'unpaid',
    { order_type: '5', deposit_is_pay: 1, balance_payment_is_pay: 0, can_pay_balance: 0 },
    '关闭',
  ],

  ['a paid order', 'paid', {}, '确认发货 退款'],
  ['one sold for a supplying shop', 'paid', { is_carrier_order: 1 }, '退款'],
  ['one supplied for another shop', 'paid', { is_supplier_order: 1 }, '确认发货'],
  ['cash on delivery', 'paid', { pay_type: '3' }, '确认发货'],
  ['exchange coins', 'paid', { pay_type: '280' }, '确认发货'],
  ['virtual goods', 'paid', { type: '2' }, '确认发货 退款'],
  ['virtual goods of a formed group', 'paid', { type: '2', groups_success: 1 }, '确认发货 退款'],
  ['a formed group', 'paid', { order_type: '2', groups_success: 1 }, '确认发货 退款'],
  ['a group that has not formed', 'paid', { order_type: '2', ...unformed }, '(确认发货) 退款'],
  ['a lucky group that has not formed', 'paid', { order_type: '15', ...unformed }, '(确认发货) (退款)'],
  [
    'a courier platform that has not answered',
    'paid',
    { dispatch_type: 3, city_distribution_status: 1 },
    '(确认发货) 退款',
  ],
  ['a courier under way', 'paid', { dispatch_type: 3, city_distribution_status: 2 }, '退款'],
  ['no courier asked', 'paid', { dispatch_type: 3, city_distribution_status: undefined }, '确认发货 退款'],
  ['a hotel room', 'paid', { type: '10', order_type: '16' }, '确认接单 确认发货 拒绝'],
  ['a service booking', 'paid', { type: '19', order_type: '24' }, '确认接单 退款'],
  ['an order in sorting', 'paid', { sortation_in_progress: 0 }, '去分拣 确认发货 退款'],

  ['a pickup', 'pickup', {}, '确认自提 退款并关闭'],
  ['a pickup in sorting', 'pickup', { selffetch_able: 0, sortation_in_progress: 1 }, '去分拣 退款并关闭'],
  ['a pickup of virtual goods', 'pickup', { type: '2' }, '确认核销 退款并关闭'],
  ['a pickup of a lucky group', 'pickup', { order_type: '15', ...unformed }, '(退款并关闭)'],
  ['a pickup of water with buckets', 'pickup', water(2), '确认还桶并取货 取消订单'],
  ['a pickup of water without', 'pickup', water(0), '确认自提 取消订单'],

  ['a sent order', 'sent', {}, '确认收货'],
  ['a sent order that the buyer pays now', 'sent', { pay_type: '3' }, '确认收款'],
  ['a sent order that the flag holds back', 'sent', { receive_able: 0 }, '确认收货'],
  ['water on its way', 'sent', { ...water(2), dispatch_type: 3 }, '确认还桶并送达 取消订单'],
  ['a booking', 'sent', { type: '9' }, '确认使用'],
  ['a guest on the way', 'sent', { type: '10' }, '确认入住'],
  ['a gift package', 'sent', { type: '13' }, '退款并关闭'],

  ['a finished order', 'finished', {}, ''],
  ['paid content', 'finished', { order_type: '19' }, '退款'],
])('%s', (_, state, change, titles) => {
  expect(shown(order(state, change))).toBe(titles)
})

test('codes count as numbers and as texts, and a missing one allows nothing', () => {
  expect(shown(order('paid', { status: 1, send_able: '1' }))).toBe('确认发货 退款')
  expect(shown(order('paid', { pay_type: 3 }))).toBe('确认发货')
  // Differs from the row with `receive_able: 0`, where a sent order can still be confirmed: only
  // an explicit 0 counts, not an absent flag.
  expect(shown(order('sent', { receive_able: undefined }))).toBe('')
})

test('the rights decide, in a store those of the store', () => {
  const nobody = viewer({}, {})
  // Uses `orderActions` directly, since `shown` would hide a 备注 that was wrongly left in.
  expect(orderActions(order('unpaid'), nobody)).toEqual([])

  const clerk = { order_manage: true }
  const inStore = (store_perms: object) =>
    viewer({ inStore: true, perms: { user_perms: clerk, store_perms: { ...store_perms } } })
  // Outside a store `order_manage` is enough to confirm a payment, but not to close the order or
  // change its price.
  expect(shown(order('unpaid'), viewer({}, clerk))).toBe('确认付款')
  expect(shown(order('unpaid'), inStore({}))).toBe('')
  // In a store the same right also covers prices, once the store's own map agrees; the empty map
  // above allows neither.
  expect(shown(order('unpaid'), inStore({ order_price_change: 1, order_confirm_payment: 1 }))).toBe('改价 确认付款')
  expect(shown(order('paid'), viewer({}, clerk))).toBe('')
  // Sending in a store goes by `order_manage` alone, without a flag of the store; the same clerk
  // outside gets nothing.
  expect(shown(order('paid'), inStore({}))).toBe('确认发货')
})

test('the switches of the shop turn payments and refunds off', () => {
  const off = viewer({ confirmPay: 0, refund: 0 })
  expect(shown(order('unpaid'), off)).toBe('关闭 改价')
  expect(shown(order('paid'), off)).toBe('确认发货')
})

test('a pickup is asked about; weighed goods are then handed over on their own page', () => {
  // Index 1 is the pickup button, because 备注 stands first: a pickup order has no `close_able`.
  const pickup = (change: object) => orderActions(order('pickup', change), viewer({ refundOrSupplement: 1 }))[1]
  expect(pickup({ has_weight_goods: 1 })?.task).toEqual({
    page: '/pages/order/selfetch',
    query: { id: 42, order_no: 'SN42', refundOrSupplement: 1 },
    first: { title: '提示', content: '是否确认自提?' },
  })
  // Without weighed goods the same question leads straight to sending, with no page in between.
  expect(pickup({})?.task).toMatchObject({ ask: { content: '是否确认自提?' }, send: 'fetch' })
})

test('refunds of single lines need the right, the order and the shop', () => {
  const titles = (change: object, who = viewer()) =>
    moreOrderActions(order('paid', { can_refund_once: 1, ...change }), who).map(action => action.title)
  expect(titles({})).toEqual(['退款明细', '逐一退款'])
  expect(titles({}, viewer({}, {}))).toEqual(['退款明细'])
  expect(titles({}, viewer({ singleRefund: 0 }))).toEqual(['退款明细'])
  // Type 30 loses only the refund by lines; type 12 in the next check loses the whole list, refund
  // details included.
  expect(titles({ order_type: '30' })).toEqual(['退款明细'])
  expect(titles({ order_type: '12' })).toEqual([])
})
