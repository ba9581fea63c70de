import { computed } from 'vue'
import { getMemberInfo } from '@/api/cashier'
import type { CashierMember } from '@/api/cashier'
import { useLatest } from '@/composables/useLatest'

/**
 * The member bound to what the operator has open at the counter, or nobody. The server knows it, and it is the same
 * on all pages of the counter. A failed read keeps the member that was shown.
 */
export function useBoundMember() {
  const { reply, load } = useLatest(() => getMemberInfo())
  const member = computed<CashierMember | undefined>(() => {
    const found = reply.value?.data
    return found?.id ? found : undefined
  })
  return { member, read: () => load() }
}
