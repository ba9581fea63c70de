import type { Reply } from '@/api/endpoint'
import { orderRefundDetail } from '@/api/order'
import type { OrderRefund } from '@/api/order-refund'
import { withKnownOutcome } from '@/utils/outcome'

const progress = ({ status, step }: OrderRefund) => [status, step].join()

/**
 * A step of an after-sale case is not made twice: when its answer is lost, the case is looked up. While it was lost
 * someone else may have moved the case too: a refusal has counted only if the case is refused now, anything else only
 * if it is neither refused nor withdrawn.
 */
export function changeCase(refund: () => OrderRefund) {
  let before = ''
  let refuses = false
  const change = withKnownOutcome((send: () => Promise<Reply<object>>) => send(), {
    lookup: () => orderRefundDetail({ id: refund().id }, false),
    made: ({ refund: now }) => (refuses ? now.status === '-1' : Number(now.status) > 0) && progress(now) !== before,
  })
  return (send: () => Promise<Reply<object>>, refusing = false) => {
    before = progress(refund())
    refuses = refusing
    return change(send)
  }
}
