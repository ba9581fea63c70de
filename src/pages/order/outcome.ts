import type { Reply, Success } from '@/api/endpoint'
import { orderDetail, orderRefundDetail } from '@/api/order'
import type { OrderRecord } from '@/api/order'
import type { OrderRefund } from '@/api/order-refund'
import { orderStatus, refundStatus } from '@/api/order-codes'
import { is } from '@/utils/flags'
import { withKnownOutcome } from '@/utils/outcome'

interface Change<T, L> {
  record: () => T
  lookup: (record: T) => Promise<Reply<L>>
  read: (reply: Success<L>) => T
  progress: (record: T) => string
  /** whether the record stands as such a change leaves it: one that ends it, or one that moves it on */
  fits: (record: T, ending: boolean) => boolean
}

/** The same where someone else may have changed the record too: only what fits the change shows that it has counted. */
function changeRecord<T, L>({ record, lookup, read, progress, fits }: Change<T, L>) {
  let before = ''
  let ends = false
  const change = withKnownOutcome((send: () => Promise<Reply<object>>) => send(), {
    lookup: () => lookup(record()),
    made: reply => fits(read(reply), ends) && progress(read(reply)) !== before,
  })
  return (send: () => Promise<Reply<object>>, ending = false) => {
    before = progress(record())
    ends = ending
    return change(send)
  }
}

/** Payments and hand-overs move an order on, refunds and closings end it. */
export const changeOrder = (order: () => OrderRecord) =>
  changeRecord({
    record: order,
    lookup: ({ id }) => orderDetail({ id }, false),
    read: reply => reply.order,
    progress: ({ status, deposit_is_pay, balance_payment_is_pay }) =>
      [status, deposit_is_pay, balance_payment_is_pay].join(),
    fits: ({ status }, closing) => is(status, orderStatus.closed) === closing,
  })

/** An after-sale case ends when the shop refuses it; the buyer can withdraw it. */
export const changeCase = (refund: () => OrderRefund) =>
  changeRecord({
    record: refund,
    lookup: ({ id }) => orderRefundDetail({ id }, false),
    read: reply => reply.refund,
    progress: ({ status, step }) => [status, step].join(),
    fits: ({ status }, refusing) => (refusing ? is(status, refundStatus.refused) : Number(status) > 0),
  })
