import { ref } from 'vue'
import { businessStatus, settingCommonBaseGet, settingCommonMerchBaseGet } from '@/api/setting'
import type { BusinessStatus } from '@/api/setting'

/** Whether the mall is open. A merchant's own state lies in another area of the server, one level deeper. */
export function useBusinessStatus(merchant: boolean) {
  const business = ref(businessStatus())

  async function read(): Promise<BusinessStatus | undefined> {
    if (merchant) {
      const reply = await settingCommonMerchBaseGet()
      return reply.error === 0 ? reply.base : undefined
    }
    const reply = await settingCommonBaseGet()
    return reply.error === 0 ? reply : undefined
  }

  async function loadBusiness() {
    const found = await read()
    if (!found) return
    const keys = Object.keys(business.value) as (keyof BusinessStatus)[]
    business.value = Object.fromEntries(keys.map(key => [key, found[key]])) as unknown as BusinessStatus
  }

  return { business, loadBusiness }
}
