import { useAction } from '@/composables/useAction'
import type { Reply, Scalar } from '@/api/endpoint'
import { merchGetSpecialAccountPop } from '@/api/merch'
import type { MerchSettings } from '@/api/merch'
import { readQuietly } from '@/utils/outcome'

/**
 * Has the platform ask the payment provider for a merchant's largest split ratio, and takes it into the record on the
 * page, where all that was typed stays.
 */
export function useRatio(
  id: Scalar,
  read: () => Promise<Reply<{ data: MerchSettings }>>,
  record: () => MerchSettings | undefined,
) {
  async function take() {
    const reply = await readQuietly(read)
    const shown = record()
    if (reply.error === 0 && shown) shown.special_merchant_pro = reply.data.special_merchant_pro
  }
  return useAction(() => merchGetSpecialAccountPop({ id }), {
    success: '操作成功',
    then: take,
    refused: take,
  })
}
