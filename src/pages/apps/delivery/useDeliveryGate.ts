import { computed } from 'vue'
import { dashboardGetShopData } from '@/api/dashboard'
import { useLatest } from '@/composables/useLatest'
import { onPageShow } from '@/platform/pages'
import { isOn } from '@/utils/flags'

/** Whether the shop delivers by this app; until that is known nothing is offered. */
export function useDeliveryGate() {
  const { reply, load } = useLatest(dashboardGetShopData)
  onPageShow(() => void load())
  return computed(() => isOn(reply.value?.data?.apps?.mttuan_deliver))
}
