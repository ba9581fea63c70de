import type { Reply } from '@/api/endpoint'
import { orderDetail } from '@/api/order'
import type { OrderRecord } from '@/api/order'
import type { OrderDetailReply } from '@/api/order-detail'
import { withKnownOutcome } from '@/utils/outcome'

/**
 * A change of an order, or of what belongs to it, that must not be made twice: when its answer is lost, the order is
 * looked up, and if the part that the change touches has moved on since, the change has counted.
 */
export function changePart<T extends { order: Pick<OrderRecord, 'id'> }, A extends unknown[], R>(
  detail: () => T,
  part: (detail: T | OrderDetailReply) => unknown,
  change: (...args: A) => Promise<Reply<R>>,
) {
  let before = ''
  return withKnownOutcome(
    (...args: A) => {
      before = JSON.stringify(part(detail()))
      return change(...args)
    },
    {
      lookup: () => orderDetail({ id: detail().order.id }, false),
      made: now => JSON.stringify(part(now)) !== before,
    },
  )
}

const progress = ({ status, deposit_is_pay, balance_payment_is_pay }: OrderRecord) =>
  [status, deposit_is_pay, balance_payment_is_pay].join()

/**
 * The same for payments, hand-overs, refunds and closings. While the answer was lost someone else may have changed the
 * order too: a refund or closing has counted only if the order is closed now, anything else only if it is not.
 */
export function changeOrder(order: () => OrderRecord) {
  let before = ''
  let closes = false
  const change = withKnownOutcome((send: () => Promise<Reply<object>>) => send(), {
    lookup: () => orderDetail({ id: order().id }, false),
    made: ({ order: now }) => (now.status === '-1') === closes && progress(now) !== before,
  })
  return (send: () => Promise<Reply<object>>, closing = false) => {
    before = progress(order())
    closes = closing
    return change(send)
  }
}
