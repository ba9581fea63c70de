import { computed } from 'vue'
import type { Reply } from '@/api/endpoint'
import { businessStatus, settingCommonBaseGet, settingCommonMerchBaseGet } from '@/api/setting'
import type { BusinessStatus } from '@/api/setting'
import { useLatest } from '@/composables/useLatest'

/** Whether the mall is open. A merchant's own state lies in another area of the server, one level deeper. */
export function useBusinessStatus(merchant: boolean) {
  async function read(): Promise<Reply<BusinessStatus>> {
    if (!merchant) return settingCommonBaseGet()
    const reply = await settingCommonMerchBaseGet()
    return reply.error === 0 ? { ...reply.base, error: 0 } : reply
  }

  const { reply, load: loadBusiness } = useLatest(read)
  const business = computed(() => {
    const fields = Object.entries(businessStatus()).map(([key, none]) => [
      key,
      reply.value?.[key as keyof BusinessStatus] ?? none,
    ])
    return Object.fromEntries(fields) as BusinessStatus
  })

  return { business, loadBusiness }
}
