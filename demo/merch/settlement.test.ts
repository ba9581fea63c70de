/*
 * Exercises the settlement routes through the platform's request handler, as the shop's owner and
 * as a merchant. The first test checks that a breakdown's parts add up to its totals; the other
 * two walk a settlement from application to refusal or payout. Requests go through `call`, while
 * orders, members and settlements are also read or changed directly in the `shop` that the handler
 * works on. The steps inside a test depend on each other, since each request moves the state that
 * the next one expects.
 */
import { beforeEach, expect, test } from 'vitest'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import { allow } from '../order/order'
import { giveBack } from '../order/refund-money'
import { cents } from '../random'
import type { Shop } from '../shop'
import { settleable } from './settlement'

let platform: Platform
let shop: Shop

// The tests change orders, members and merchants in place, so each one starts from a newly built
// platform.
beforeEach(() => {
  platform = createPlatform()
  shop = platform.shops[0]!
})

interface Prices {
  [name: string]: string
}

/**
 * Opens a new session in shop 101 for every request and splits a route such as 'GET detail' into
 * method and path. The parameters travel in the query even for a POST. The answer is only cast to
 * this shape: a refused request comes back with a non-zero `error` and a `message`, and its other
 * fields can't be relied on.
 */
async function call(as: 'owner' | 'merchant', route: string, query: object = {}) {
  const { id } = platform.openSession(platform.accounts.find(one => one.account === as)!.uid, 101)
  const [method, path] = route.split(' ')
  const answer = await platform.handle(`${method} /shop/apps/merch/manage/withdraw/${path}`, {
    query: { ...query },
    headers: { 'session-id': id },
  })
  return answer as {
    error: number
    message: string
    id: number
    info: { withdraw_price: string; wait_withdraw_price: string; order_count: number; withdraw_status: number }
    data: { price_package: Prices; order_ids: number[] }
    order: { price_package: Prices | [] }
  }
}

/**
 * With `withdraw_type` 1 the shop has to pay by hand: a remit with `manual` 0 is refused for it.
 */
const bank = { withdraw_type: 1, card_type: 1, name: '程立新', bank_name: '江南银行', card_no: '6222021202011234567' }
const asked = () => call('merchant', 'GET order-info', { type: 1 })
const apply = (ids: number[]) =>
  call('merchant', 'POST apply', { apply_type: bank, ids: ids.join(','), withdraw_order_type: 1, expected_withdraw: 1 })

/**
 * Names taken off before `pay_price` is reached; those in `after` come off between `pay_price` and
 * `expected_withdraw`.
 */
const before = ['coupon', 'credit', 'active', 'member_price']
const after = ['confirm_pay', 'cash_pay', 'refund_price', 'commission', 'balance_pay', 'sharing', 'sub_pay']
/**
 * Recomputes both totals in cents, counting a missing name as 0. Freight enters once: before
 * `pay_price` if `freightFirst`, otherwise after it. Goods of 50.00 with 8.00 freight and nothing
 * taken off give a `pay_price` of 58.00 or 50.00, but 58.00 expected either way.
 */
function addUp(prices: Prices, freightFirst = false) {
  const of = (...names: string[]) => names.reduce((sum, name) => sum + cents(prices[name] ?? '0'), 0)
  const freight = of('dispatch_price')
  const paid = of('goods_price', 'change_price') - of(...before) + (freightFirst ? freight : 0)
  expect(paid).toBe(of('pay_price'))
  expect(paid - of(...after) + of('credit_reduct') + (freightFirst ? 0 : freight)).toBe(of('expected_withdraw'))
}

test('each breakdown adds up, whoever reads it', async () => {
  for (const { id, kind, merchant } of shop.settlements) {
    if (kind !== 1) continue
    addUp((await call('owner', 'GET detail', { id })).order.price_package as Prices)
    const own = await call('merchant', 'GET detail', { id })
    // A merchant's own detail has the freight added to `pay_price`, hence the `true`. A merchant
    // without a uid can't be the one signed in, so its settlement must look as if it didn't exist.
    if (merchant.uid) addUp(own.order.price_package as Prices, true)
    else expect(own.message).toBe('结算单不存在')
  }
  // The sums must hold under either `settle_type`, so the merchant is switched before each
  // request.
  for (const settle_type of [1, 2]) {
    Object.assign(shop.merchants[0]!, { settle_type })
    addUp((await asked()).data.price_package)
  }
})

test('an application locks its orders, a refund changes its sum, and a refusal frees them', async () => {
  const { order_ids, price_package } = (await asked()).data
  const { id } = await apply(order_ids)
  const detail = () => call('owner', 'GET detail', { id })
  expect((await detail()).info).toMatchObject({
    withdraw_price: price_package.expected_withdraw,
    order_count: order_ids.length,
  })
  // The orders bear the first application's id by now, so the same ids no longer match what can be
  // settled.
  expect((await apply(order_ids)).message).toContain('请重新计算')
  // With no orders left the breakdown is an empty array, not an object.
  expect((await asked()).data).toMatchObject({ order_ids: [], price_package: [] })

  const order = shop.orders.find(one => one.id === order_ids[0])!
  // Cleared before the first reading, so that both sums are taken with the same `agent_id`.
  order.agent_id = 0
  const sum = cents((await detail()).info.withdraw_price)
  giveBack(shop, order, [{ line: order.order_goods[0]!, units: 1, amount: 200 }])
  // An open settlement has no `final` sums and is priced from its orders at each reading, so 200
  // cents given back lower it by exactly 200.
  expect(cents((await detail()).info.withdraw_price)).toBe(sum - 200)

  await call('owner', 'POST agree', { id, batch: 2, reason: '卡号有误' })
  // Refusing removes the settlement's id from its orders, which makes them due again, the partly
  // refunded one included.
  expect((await asked()).data.order_ids).toEqual(order_ids)
  // A line with `refund_status` 1 is an open complaint, which keeps the whole order out of what
  // can be settled.
  order.order_goods[0]!.refund_status = 1
  allow(order)
  expect(settleable(shop, shop.merchants[0]!, 1)).not.toContain(order)
})

test('money leaves once, and only by the hand of the shop', async () => {
  const { order_ids } = (await asked()).data
  const order = shop.orders.find(one => one.id === order_ids[0])!
  order.agent_id = 0
  const { id } = await apply(order_ids)
  const steps = ['POST agree', 'POST remit', 'POST reload-agree', 'POST check-chat-remit']
  // Both `id` and `apply_id` are sent because `check-chat-remit` reads the latter.
  for (const step of steps) expect((await call('merchant', step, { id, apply_id: id, batch: 1 })).error).not.toBe(0)
  expect((await call('owner', 'POST apply', {})).error).not.toBe(0)
  // Still at status 0, while a remit demands status 1; after the payout below it is 2 and fails
  // the same check.
  expect((await call('owner', 'POST remit', { id, manual: 1 })).message).toContain('状态已变更')
  await call('owner', 'POST agree', { id, batch: 1 })
  // This refusal must leave the status at 1, or the manual payout after it would fail.
  expect((await call('owner', 'POST remit', { id, manual: 0 })).message).toContain('手动处理')
  expect((await call('owner', 'POST remit', { id, manual: 1 })).error).toBe(0)
  expect((await call('owner', 'POST remit', { id, manual: 1 })).message).toContain('状态已变更')

  // what comes back to a buyer from now on is taken off the next one, which can't leave it out
  expect((await asked()).data.order_ids).toEqual([])
  // The refund now differs from the one noted when the order was settled, which makes the order
  // due again. Its goods are already paid for, so only the 200 cents remain, as '-2.00'.
  giveBack(shop, order, [{ line: order.order_goods[0]!, units: 0, amount: 200 }])
  const { data } = await asked()
  expect([data.order_ids, data.price_package.expected_withdraw]).toEqual([[order.id], '-2.00'])
  expect((await apply(data.order_ids)).message).toBe('没有可结算的金额')

  const flowing = shop.settlements.find(one => one.payee.withdraw_type === 4)!
  const [member] = shop.members
  // A payout of type 4 goes to the balance of the merchant's bound member and is refused without
  // one.
  flowing.merchant.credit_member_id = member!.id
  const [balance, { info }] = [cents(member!.balance), await call('owner', 'GET detail', { id: flowing.id })]
  // The second request finds status 2 and is refused, so the balance may rise only once.
  for (const manual of [0, 0]) await call('owner', 'POST remit-manual', { id: flowing.id, manual })
  expect(cents(member!.balance)).toBe(balance + cents(info.wait_withdraw_price))

  // Starting the transfer sets `log_status` to 1 but leaves the status at 1. A second start is
  // therefore refused as running, and only `check-chat-remit` ends it and marks the settlement
  // paid.
  const wallet = shop.settlements.find(one => one.payee.withdraw_type === 2 && !one.log_status)!
  expect((await call('owner', 'POST remit', { id: wallet.id, manual: 0 })).error).toBe(0)
  expect((await call('owner', 'POST remit', { id: wallet.id, manual: 0 })).message).toContain('转账处理中')
  await call('owner', 'POST check-chat-remit', { apply_id: wallet.id })
  expect(wallet.status).toBe(2)
})
