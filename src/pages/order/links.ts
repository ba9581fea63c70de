import type { BookingInfo } from '@/api/order-detail'
import { useHandOff } from '@/composables/useHandOff'
import { getGlobalStore } from '@/store'
import { can } from '@/utils/access'
import { showToast } from '@/utils/feedback'
import { isOn } from '@/utils/flags'
import { useRouter } from '@/utils/router'

export const openOrder = (id: number) => useRouter().push({ path: '/pages/order/detail', query: { id } })

/** The way to a member, for those who manage them. A merchant in a shop of many has no members of its own. */
export function memberWay(id?: number) {
  if (!id) return undefined
  if (isOn(getGlobalStore().isMerch)) return () => showToast('暂不支持查看')
  if (!can('member_list_manage')) return undefined
  return () => void useRouter().push({ path: '/pages/member/detail', query: { id } })
}

/** What the customer filled in with a booking. */
export function openBookingInfo(bookingInfo: BookingInfo = []) {
  useHandOff().give('bookingInfo', { bookingInfo })
  return useRouter().push('/pages/order/booking-info')
}
