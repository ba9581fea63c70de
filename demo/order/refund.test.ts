/*
 * Checks refunds on a platform that is built anew for each test, partly through its routes and
 * partly by direct calls. One order is given known amounts first: of its 52.97, the loaves cost
 * 26.97 and the cake 18.00 after the coupon is shared out, and 8.00 is freight. The expected sums
 * below derive from these. Figures are compared with their value before the step, since the shop
 * has other orders too.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { distributorsOf } from '../marketing/distributors'
import { dueTo, withdrawCommission } from '../marketing/withdrawals'
import { money } from '../random'
import { figures, paidOrders, today } from '../workbench/figures'
import { allow, finishOrder, price } from './order'
import type { Order } from './order'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import { buyerMoves, openCase, refund } from './refund-case'
import { refundAndClose } from './refund-money'
import type { Shop } from '../shop'

let platform: Platform
let shop: Shop
let order: Order

/** An order of today: three loaves for 9.99 each and a cake for 20, 5 off, and 8 for the way. */
beforeEach(() => {
  platform = createPlatform()
  shop = platform.shops[0]!
  order = shop.orders.find(one => one.status === '1' && one.order_type === '0' && !one.packages.length)!
  const [line] = order.order_goods
  // A line that still bore the mark of an after-sale case would be refused by the single refund.
  const fresh = { refund_status: 0, refund_id: 0, type: 1, price_change: '0.00' }
  order.order_goods = [
    { ...line!, ...fresh, id: 1, total: 3, can_send_count: 3, price_unit: '9.99' },
    { ...line!, ...fresh, id: 2, total: 1, can_send_count: 1, price_unit: '20.00' },
  ]
  Object.assign(order, { dispatch_price: '8.00', extra_price_package: { coupon: '5.00' }, dispatch_type: 1 })
  // The lines and amounts have to be in place before the price is worked out, and allow comes
  // last, when the order has its final shape.
  price(order)
  // Only the date is replaced and the time of day stays; the figures below are asked for today.
  order.pay_time = order.pay_time.replace(/^\S+/, today())
  allow(order)
})

/**
 * Each call opens a session of its own and goes through the platform's handler, so refusals come
 * back as error and message instead of being thrown.
 */
async function call(route: string, query: object) {
  const { id } = platform.openSession(1, 101)
  const answer = await platform.handle(route, { query: { ...query }, headers: { 'session-id': id } })
  return answer as { error: number; message: string } & Record<string, unknown>
}
const single = (refund: object[], dispatch_price: number | string = 0) =>
  call('POST /shop/manage/order/op/single-refund', { id: order.id, refund, dispatch_price })
const earned = () => Number(figures(paidOrders(shop.orders, today())).amount)

test('lines are refunded in part until nothing is left, and the figures follow', async () => {
  const form = await call('GET /shop/manage/order/op/single-refund', { id: order.id })
  expect(form.order_goods).toMatchObject([{ price: '26.97' }, { price: '18.00' }])

  const before = earned()
  expect((await single([{ order_goods_id: 1, total: 1, refund_price: 9 }], '3')).error).toBe(0)
  expect(earned()).toBeCloseTo(before - 12, 2)
  expect(order.order_goods[0]!.can_send_count).toBe(2)
  // Each bad item follows a good one for the cake. That the cake's full 18.00 can still be
  // refunded afterwards shows that a refused request changes nothing.
  for (const [item, told] of [
    [{ order_goods_id: 1, total: 3, refund_price: 1 }, '最多可退 2 件'],
    [{ order_goods_id: 1, total: 1, refund_price: 17.98 }, '最多可退 17.97 元'],
    [{ order_goods_id: 1, total: 0, refund_price: 0 }, '请填写'],
    [{ order_goods_id: 1, total: -1, refund_price: 1 }, '数量不正确'],
    [{ order_goods_id: 1, total: 1, refund_price: 1.005 }, '金额不正确'],
  ] as const)
    expect((await single([{ order_goods_id: 2, total: 1, refund_price: 18 }, item])).message).toContain(told)
  expect((await single([], 5.01)).message).toContain('运费最多可退 5.00 元')

  const rest = [
    { order_goods_id: 1, total: 2, refund_price: 17.97 },
    { order_goods_id: 2, total: 1, refund_price: 18 },
  ]
  expect((await single(rest, 5)).error).toBe(0)
  // 12.00 and 40.97 make up the whole 52.97, and with no units left the order closes.
  expect([order.status, order.refunded]).toEqual(['-1', 5297])
  expect((await call('GET /shop/manage/order/op/single-list', { id: order.id })).list).toMatchObject([
    { refund_price: '40.97' },
    { refund_price: '12.00' },
  ])
})

test('what is paid at the door costs less by what was refunded before', async () => {
  Object.assign(order, { pay_type: '3', pay_time: '' })
  const before = earned()
  expect((await single([{ order_goods_id: 1, total: 1, refund_price: 9 }], '3')).error).toBe(0)
  // The 12.00 come off the price to be paid. Only the 9.00 for the loaf show in change_price, as
  // the freight is taken off separately.
  expect([order.pay_price, order.dispatch_price, order.change_price]).toEqual(['40.97', '5.00', '-9.00'])
  const form = await call('GET /shop/manage/order/op/single-refund', { id: order.id })
  expect(form).toMatchObject({ order_goods: [{ can_refund_price: '17.97' }, {}], can_refund_dispatch_price: '5.00' })
  finishOrder(order)
  expect(earned()).toBeCloseTo(before + 40.97, 2)
})

test('an exchange goes its whole way, and no step counts twice', async () => {
  const one = openCase(shop, order, { type: '3' })
  const agree = (fields: object) => call('POST /shop/manage/order/refund/allow', { id: one.id, still: 0, ...fields })
  expect((await single([{ order_goods_id: 1, total: 1, refund_price: 1 }])).message).toContain('正在售后')
  expect((await agree({ address_id: '-1' })).message).toBe('请选择退货地址')
  shop.buyerTakes = 1
  await agree({ address_id: '1' })
  expect([one.status, one.step]).toEqual(['3', '2'])
  await vi.waitFor(() => expect([one.status, one.step]).toEqual(['4', '3']))
  // From here the test makes the buyer's moves itself; otherwise the buyer could receive the new
  // goods before the repeated request below is checked.
  shop.buyerTakes = undefined
  expect((await agree({ express_id: 1, express_sn: '' })).message).toBe('请填写物流单号')
  await agree({ express_id: 1, express_sn: 'YQ1' })
  // Status 5 has no next move for the shop, so the second parcel is refused and YQ1 stays.
  expect((await agree({ express_id: 1, express_sn: 'YQ2' })).message).toContain('已处理')
  buyerMoves(shop, one)
  // The five records are the request, the consent, the return, the new parcel and its arrival.
  expect([one.status, one.step, one.saler_express_sn, one.record_list.length]).toEqual(['1', '5', 'YQ1', 5])
  expect(order.refunded ?? 0).toBe(0)
})

test('a refund stays below what was asked, and asks before it goes on without the goods', async () => {
  const one = openCase(shop, order, { type: '1', whole: true })
  one.goods_gone = true
  const refund = (refund_price: number, still = 0) =>
    call('POST /shop/manage/order/refund/all-allow', { id: one.id, refund_price, still })
  expect(one.apply_price).toBe('52.97')
  expect((await refund(52.97)).error).toBe(910000)
  expect((await refund(52.98, 1)).message).toContain('不能大于 52.97 元')
  // Of the 50.00, 8.00 is freight, 26.97 goes to the loaves and 15.03 to the cake. All units count
  // as refunded, so the order closes although 2.97 is kept.
  expect((await refund(50, 1)).error).toBe(0)
  expect([one.real_price, order.refunded, order.status]).toEqual(['50.00', 5000, '-1'])
})

// The case covers the first line only, so a paid order settles it with 26.97, the smaller of that
// and the 52.97 given back. An unpaid one has nothing to give back, and the case is withdrawn.
test.each([
  ['10', '1', '26.97', 2],
  ['3', '-2', '0.00', 0],
])('an order paid by way %s that is refunded from its card ends its open case as %s', async (pay_type, ...end) => {
  const one = openCase(shop, order, { type: '1' })
  if (pay_type === '3') Object.assign(order, { pay_type, pay_time: '' })
  expect((await call('POST /shop/manage/order/op/close-and-refund', { id: order.id })).error).toBe(0)
  expect([one.status, one.real_price, order.order_goods[0]!.refund_status]).toEqual(end)
})

test('an order that was handed over counts until all of its money has gone back', () => {
  finishOrder(order)
  const paid = () => paidOrders(shop.orders, today()).length
  const before = paid()
  refund(shop, openCase(shop, order, { type: '1' }))
  expect(paid()).toBe(before)
  // A case that is not for the whole order takes the first line, so the cake has to come first
  // now. Its 18.00 and the freight of 8.00 use up the 26.00 that were left.
  order.order_goods.reverse()
  refund(shop, openCase(shop, order, { type: '1', freight: true }))
  expect(paid()).toBe(before - 1)
})

test('of an order that was closed no more comes back than was kept, and its seller gets nothing for the rest', async () => {
  const seller = distributorsOf(shop).find(({ id }) => shop.commissionWithdrawals.every(one => one.member_id !== id))!
  order.agent_id = seller.id
  finishOrder(order)
  // The payout is asked for while the order still counts in full; the refunds that follow lower
  // what the seller is due, so remitting it fails.
  const amount = money(dueTo(shop, seller) / 100)
  const payout = withdrawCommission(shop, seller.id, { type: '1', amount, status: '1' })
  refundAndClose(shop, order, 4000)
  // Each item alone fits the 12.97 that the closed order has kept, but both together come to
  // 25.94. No units are named, only money.
  const items = [1, 2].map(order_goods_id => ({ order_goods_id, total: 0, refund_price: 12.97 }))
  expect((await single(items)).message).toBe('该订单最多可退 12.97 元')
  expect((await single(items.slice(1))).error).toBe(0)
  expect((await call('POST /shop/apps/commission/manage/apply/remit', { id: payout.id, manual: 0 })).message).toContain(
    '可提现佣金不足',
  )
})
