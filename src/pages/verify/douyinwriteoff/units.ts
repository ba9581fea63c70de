import { dyCouponType } from '@/api/douyin'
import type { DyCoupon } from '@/api/douyin'
import { is } from '@/utils/flags'

/** What has been chosen on the page of a coupon. */
export interface Redemption {
  type: DyCoupon['type']
  /** only some members may redeem it */
  hasMembers: boolean
  hasMember: boolean
  /** units to redeem, or of a chosen member all that there are */
  units: number
  /** units of the chosen goods */
  quantity: number
}

/** The most units at once; 0 is without limit. */
export const mostUnits = ({ type, limit_count, count }: DyCoupon) =>
  Number((is(type, dyCouponType.voucher) ? limit_count : count) ?? 0)

/** A coupon for goods is redeemed for as many as it has units, or as it is, without any. */
export function canRedeem({ type, hasMembers, hasMember, units, quantity }: Redemption) {
  if (!is(type, dyCouponType.goods)) return true
  if (units < 1) return false
  if (hasMembers) return hasMember && quantity <= units
  return hasMember ? quantity === units : !quantity
}
