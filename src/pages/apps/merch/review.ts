import type { Failure, Reply, Scalar, Success } from '@/api/endpoint'
import { manageDelete, manageMerchEditGet, merchApplyDetail, merchApplyProcess } from '@/api/merch'
import type { ReviewStep } from '@/api/merch'
import { is } from '@/utils/flags'
import { isUnanswered, withKnownOutcome } from '@/utils/outcome'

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
  withKnownOutcome((step: ReviewStep) => merchApplyProcess({ id, ...step }), {
    lookup: () => seek(merchApplyDetail({ id }, false)),
    made: ({ found }) => (state === undefined ? !found : is(found?.data.check_status, state)),
    name,
  })

export const useRemoval = (id: Scalar) =>
  withKnownOutcome(() => manageDelete({ id }), {
    lookup: () => seek(manageMerchEditGet({ id }, false)),
    made: ({ found }) => !found,
    name: '删除商户',
  })
