import type { CashierStatement, PaySetting, StatementCoupon } from '@/api/cashier'
import type { Scalar } from '@/api/endpoint'
import { isAmount } from '@/utils'
import { is, isOne, sameId } from '@/utils/flags'

/** The chosen coupons: their ids, none, or the mark that the last one was tapped off. */
export type CouponChoice = Scalar[] | '-1'

export const couponKind = { amount: '0', rate: '1', stacked: '3' }

export const isChosen = (choice: CouponChoice, { id }: Pick<StatementCoupon, 'id'>) =>
  choice !== '-1' && choice.some(one => sameId(one, id))

const without = (choice: Scalar[], { id }: StatementCoupon): CouponChoice => {
  const left = choice.filter(one => !sameId(one, id))
  return left.length ? left : '-1'
}

/** What a tap on a coupon chooses, or why it chooses nothing. Copies of one kind add up where that is allowed. */
export function checkCoupon(choice: CouponChoice, tapped: StatementCoupon, list: StatementCoupon[]) {
  if (choice === '-1') return { choice: [tapped.id] }
  if (isChosen(choice, tapped)) return { choice: without(choice, tapped) }
  const first = list.find(one => sameId(one.id, choice[0]))
  const adds =
    is(tapped.type, couponKind.amount, couponKind.stacked) &&
    sameId(first?.coupon_id, tapped.coupon_id) &&
    sameId(first?.type, tapped.type)
  if (!adds) return { choice: [tapped.id] }
  const most = Number(tapped.max_use_num)
  const endless = is(tapped.type, couponKind.stacked) && most === 0
  return endless || most > choice.length
    ? { choice: [...choice, tapped.id] }
    : { choice, problem: `该优惠券最多使用${tapped.max_use_num}张` }
}

/** `before` is the amount without the discount. */
export function discountProblem(typed: string, before: Scalar) {
  if (!typed) return '自定义优惠金额不能为空'
  if (!isAmount(typed)) return '优惠金额请填写数字'
  return Number(typed) > Number(before) ? '自定义优惠金额不能大于应付金额' : undefined
}

/** It was sold, put aside or emptied on another phone. */
export const isEmpty = ({ order }: CashierStatement) => is(order.goods_total, 0)

/** What a customer pays for, how much, and whose sale it is. */
const saleOf = ({ member, order }: CashierStatement) => [
  Number(order.pay_price),
  String(member?.id || ''),
  ...order.goods_info.map(line => [line.goods_id, line.option_id || 0, line.total].join()),
]
export const isSameSale = (one: CashierStatement, other: CashierStatement) =>
  saleOf(one).join(';') === saleOf(other).join(';')

const automatic = ['scan', 'pay_code', 'cash', 'other_pay', 'balance'] as const

/** The way of paying that a settlement begins with. The member's own phone is only ever chosen by hand. */
export const firstMethod = (payment: PaySetting) => automatic.find(method => isOne(payment[method]?.type))
