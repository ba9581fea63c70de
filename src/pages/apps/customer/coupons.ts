import { customerSendCoupon } from '@/api/customer'
import { extract, isLost } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import { memberDetail } from '@/api/member-detail'
import { useOnce } from '@/composables/useOnce'
import { showToast } from '@/utils/feedback'
import { hasGained } from '@/utils/readings'

interface Giving {
  member_id: string
  count: number
  gifts: { id: Scalar; num: number }[]
}

/** Gives a member one coupon at a time, as their own page does, so that either finds out what the other left open. */
export function useCoupons(member_id: string) {
  let wasLost = false
  const give = useOnce(customerSendCoupon, {
    name: ({ count }) => `优惠券 ${count}张`,
    about: `会员 ${member_id}`,
    keep: ['member_id', 'count'],
    request: ({ count, gifts }: Giving) => ({ member_id, coupon_id: gifts[0]!.id, coupon_count: count }),
    look: sent => extract(memberDetail({ id: sent.member_id }), ({ data }) => ({ held: data.coupon_count })),
    made: (before, now, { count }) => hasGained(before.held, now.held, count),
    async via(send) {
      const reply = await send()
      wasLost = isLost(reply)
      return reply
    },
  })

  /** undefined while nobody knows whether the member has it: another try finds out */
  return async (id: Scalar): Promise<boolean | undefined> => {
    wasLost = false
    const { error } = await give({ member_id, count: 1, gifts: [{ id, num: 1 }] })
    // the card tells of it, but nobody would believe that after the text of a lost answer
    if (error === 0 && wasLost) showToast('优惠券赠送成功')
    return error === undefined ? undefined : error === 0
  }
}
