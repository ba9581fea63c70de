import { useAction } from '@/composables/useAction'
import type { Scalar } from '@/api/endpoint'
import { merchGetSpecialAccountPop } from '@/api/merch'

/** Has the platform ask the payment provider for a merchant's largest split ratio, and reads the record anew. */
export const useRatio = (id: Scalar, reload: () => unknown) =>
  useAction(() => merchGetSpecialAccountPop({ id }), {
    success: '操作成功',
    then: () => void reload(),
    refused: () => void reload(),
  })
