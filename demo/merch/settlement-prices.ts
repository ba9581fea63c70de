import { commissionOf } from '../member/agents'
import type { Order } from '../order/order'
import { keptCents } from '../order/refund-money'
import { cents, money } from '../random'
import type { WriteOff } from '../verify/verify'
import type { Merchant } from './merchants'

declare module '../order/order' {
  interface Order {
    /** points that an order of the points mall took beside its money; 100 are worth 1 yuan */
    credit_paid?: number
    /** the settlement that covers it, until it is paid */
    settlement_id?: number
    /** what its merchant was paid for, and what the buyer had got back by then */
    settled?: { sums: Sums; refunded: number }
  }
}

declare module '../verify/verify' {
  interface WriteOff {
    /** the settlement that covers this use of a card */
    settlement_id?: number
  }
}

/** What a settlement is about: goods orders, those of the points mall, or uses of cards. */
export const settles = { goods: 1, credit: 2, timing: 3 }

/** Amounts in cents by the name under which a breakdown shows them. */
type Sums = Record<string, number>

const splitTypes = [1, 4]

/** Under which name a payment is taken off, where its money never came to the shop or the merchant has no share in it. */
function withheld({ pay_type }: Order, my: Merchant): string | undefined {
  if (pay_type === '1') return my.settle_confirm_pay ? 'confirm_pay' : undefined
  if (pay_type === '3') return my.settle_cash_pay ? 'cash_pay' : undefined
  if (pay_type === '2') return my.settle_balance_pay ? undefined : 'balance_pay'
  if (my.settle_type === 2) return 'sub_pay'
  return splitTypes.includes(my.settle_type) && pay_type === '10' ? 'sharing' : undefined
}

/** Who has the buyer's money: 0 the shop, 1 the payment service has split it, 2 the merchant. */
export const collectorOf = (order: Order, my: Merchant) => ({ sharing: 1, sub_pay: 2 })[withheld(order, my) ?? ''] ?? 0

const discountNames = ['coupon', 'credit', 'member_price', 'member_discount', 'member_card_price']

function goodsSums(order: Order, my: Merchant): Sums {
  const sums: Sums = {}
  for (const [name, amount] of Object.entries(order.extra_price_package)) {
    const shown = discountNames.includes(name) ? name : 'active'
    sums[shown] = (sums[shown] ?? 0) + cents(amount)
  }
  const discounts = Object.values(sums).reduce((all, amount) => all + amount, 0)
  const pay_price = cents(order.pay_price) - cents(order.dispatch_price)
  const refund_price = (order.refunded ?? 0) - (order.refunded_freight ?? 0)
  const left = pay_price - refund_price
  const off = withheld(order, my)
  const commission = !off && my.settle_commission ? commissionOf(order) : 0
  const credit_reduct = my.settle_credit_reduct ? (sums.credit ?? 0) : 0
  const dispatch_price = off ? 0 : cents(order.dispatch_price) - (order.refunded_freight ?? 0)
  const cal_can_withdraw = (off ? 0 : left) - commission + credit_reduct
  return {
    ...sums,
    orginal_credit_reduct: sums.credit ?? 0,
    goods_price: pay_price + discounts - cents(order.change_price),
    change_price: cents(order.change_price),
    pay_price,
    refund_price,
    ...(off && { [off]: left }),
    commission,
    credit_reduct,
    cal_can_withdraw,
    dispatch_price,
    expected_withdraw: cal_can_withdraw + dispatch_price,
  }
}

/** What was paid in points counts as money where the merchant's terms say so. */
function creditSums(order: Order, my: Merchant): Sums {
  const paid = keptCents(order)
  const worth = order.credit_paid ?? 0
  const off = withheld(order, my)
  const earned = (off ? 0 : paid) + (my.settle_credit_exchange ? worth : 0)
  return {
    pay_credit: worth,
    pay_price: paid,
    [my.settle_credit_exchange ? 'credit_reduct' : 'credit_exchange_price']: worth,
    ...(off && { [off]: paid }),
    cal_can_withdraw: earned,
    expected_withdraw: earned,
  }
}

const sumsOf = (order: Order, my: Merchant) => (order.credit_paid ? creditSums(order, my) : goodsSums(order, my))

/** Notes that the merchant has got its money: a refund from now on makes the order due once more. */
export function settle(order: Order, my: Merchant) {
  order.settled = { sums: sumsOf(order, my), refunded: order.refunded ?? 0 }
  delete order.settlement_id
}

/** What one use of a card has earned: its share of what the card has cost. */
export const useWorth = ({ of: { order, original_times }, times }: WriteOff<'timegoods'>) =>
  Math.round((keptCents(order) / original_times) * times)

export interface Amounts {
  count: number
  /** in cents: what can be settled, what the shop keeps of it, and what is paid out */
  expected: number
  commission: number
  payout: number
  /** as a breakdown; uses of cards have none */
  prices?: Record<string, string | number>
}

const always = ['goods_price', 'pay_price', 'cal_can_withdraw', 'dispatch_price', 'expected_withdraw']

/** The sums of these orders, which add up row by row: of those settled before only what has changed since. */
export function priceOrders(my: Merchant, orders: Order[], rate: string): Amounts {
  const sums: Sums = {}
  for (const order of orders)
    for (const [name, amount] of Object.entries(sumsOf(order, my)))
      sums[name] = (sums[name] ?? 0) + amount - (order.settled?.sums[name] ?? 0)
  const { expected_withdraw: expected = 0, cal_can_withdraw = 0, pay_credit } = sums
  const commission = Math.round((cal_can_withdraw * Number(rate)) / 100)
  const payout = expected - commission
  const prices = Object.fromEntries(
    Object.entries({ ...sums, can_withdraw: payout, cate_price: commission })
      .filter(([name, amount]) => amount || always.includes(name))
      .map(([name, amount]) => [name, money(amount / 100)]),
  )
  return {
    count: orders.length,
    expected,
    commission,
    payout,
    prices: { ...prices, ...(pay_credit && { pay_credit }), withdraw_rate: rate },
  }
}

export function priceUses(uses: WriteOff<'timegoods'>[]): Amounts {
  const expected = uses.reduce((sum, one) => sum + useWorth(one), 0)
  return { count: uses.reduce((sum, one) => sum + one.times, 0), expected, commission: 0, payout: expected }
}
