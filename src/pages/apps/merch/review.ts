import { useOnce } from '@/composables/useOnce'
import type { Failure, Reply, Scalar, Success } from '@/api/endpoint'
import { manageDelete, manageMerchEditGet, merchApplyDetail, merchApplyProcess } from '@/api/merch'
import type { ReviewStep } from '@/api/merch'
import { is } from '@/utils/flags'
import { isUnanswered } from '@/utils/outcome'

/** Looks for a record that may be gone. */
async function seek<T>(look: Promise<Reply<T>>): Promise<Reply<{ found?: Success<T> }>> {
  const reply = await look
  if (isUnanswered(reply)) return reply as Failure
  return { error: 0, found: reply.error === 0 ? reply : undefined }
}

/**
 * The steps of an application's review, each by its name and the state to which it leads; a deleted one has none.
 * After a lost answer the state tells whether the step was made.
 */
export const useReview = (id: Scalar) => (name: string, state?: number) =>
  useOnce((step: ReviewStep) => merchApplyProcess({ id, ...step }), {
    name: () => name,
    about: `入驻申请 ${id}`,
    look: () => seek(merchApplyDetail({ id }, false)),
    made: (_, { found }) => (state === undefined ? !found : is(found?.data.check_status, state)),
  })

export const useRemoval = (id: Scalar) =>
  useOnce(() => manageDelete({ id }), {
    name: () => '删除商户',
    about: `商户 ${id}`,
    look: () => seek(manageMerchEditGet({ id }, false)),
    made: (_, { found }) => !found,
  })
