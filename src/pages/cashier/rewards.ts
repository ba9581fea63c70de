import type { RechargeRewardRule } from '@/api/cashier'
import type { Scalar } from '@/api/endpoint'
import { isOne, sameId } from '@/utils/flags'

/** The rule that an amount has reached: the last one of the list whose threshold is not above it. */
export function reachedRule(list: RechargeRewardRule[], typed: string) {
  const amount = parseFloat(typed)
  return Object.values(list).findLast(({ single_rechage }) => Number(single_rechage) <= amount)
}

/** What a recharge brings beside its amount. */
export const rewardTexts = ({ rules: { credit, balance, coupon = [] } }: RechargeRewardRule) => [
  ...(Number(credit) > 0 ? [`${credit}积分`] : []),
  ...(Number(balance) > 0 ? [`${balance}余额`] : []),
  ...coupon.map(({ type, amount }) => (sameId(type, '0') ? `￥${amount}优惠券` : `${amount}折优惠券`)),
]

/** The first card of a member may cost less. */
export const duePrice = ({ price, first_price }: { price: string; first_price?: string }) => first_price || price

export const cardTerm = ({ is_forever, days }: { is_forever: Scalar; days: Scalar }) =>
  isOne(is_forever) ? '永久' : `${days}天`
