import { computed } from 'vue'
import type { Reply } from '@/api/endpoint'
import { businessStatus, settingCommonBaseGet, settingCommonMerchBaseGet } from '@/api/setting'
import type { BusinessStatus } from '@/api/setting'
import { onReconnect } from '@/composables/onReconnect'
import { useDetail } from '@/composables/useDetail'

/** Whether the mall is open. A merchant's own state lies in another area of the server, one level deeper. */
export async function readBusiness(merchant: boolean): Promise<Reply<BusinessStatus>> {
  if (!merchant) return settingCommonBaseGet()
  const reply = await settingCommonMerchBaseGet()
  return reply.error === 0 ? { ...reply.base, error: 0 } : reply
}

/** The fields of the state alone, each with a value. */
export function businessOf(reply?: Partial<BusinessStatus>): BusinessStatus {
  const fields = Object.entries(businessStatus()).map(([key, none]) => [
    key,
    reply?.[key as keyof BusinessStatus] ?? none,
  ])
  return Object.fromEntries(fields) as BusinessStatus
}

export function useBusinessStatus(merchant: boolean) {
  const { detail, failed, settled, reload } = useDetail(() => readBusiness(merchant), {
    stay: true,
    quiet: true,
    everyShow: true,
  })
  onReconnect(reload)
  /** absent until it is known: nobody may read that the shop is closed */
  const business = computed(() => detail.value && businessOf(detail.value))

  /** Whether the state is here as it stands now. Where there is none yet, it is asked for once more. */
  async function isReady() {
    if (failed.value) void reload()
    return (await settled()) && !!business.value
  }

  return { business, reload, isReady }
}
