import type { Reply, Success } from '@/api/endpoint'
import { orderDetail, orderRefundDetail } from '@/api/order'
import type { OrderRecord } from '@/api/order'
import type { OrderRefund } from '@/api/order-refund'
import { orderStatus, refundStatus } from '@/api/order-codes'
import { useOnce } from '@/composables/useOnce'
import { same } from '@/utils/changes'
import { is } from '@/utils/flags'

/** A step that moves an order or an after-sale case on. */
export interface OrderStep {
  /** tells it from the others, so it holds the sum */
  name: string
  send: () => Promise<Reply<object>>
  /** it closes the order, or refuses the case */
  ends?: boolean
}
export type MakeStep = (step: OrderStep) => Promise<Reply<object>>

interface Change<T, L> {
  record: () => T
  about: (record: T) => string
  look: (record: T) => Promise<Reply<L>>
  read: (reply: Success<L>) => T
  progress: (record: T) => unknown[]
  /** whether the record stands as such a change leaves it: one that ends it, or one that moves it on */
  fits: (record: T, ending: boolean) => boolean
  /** reads the page anew, once a change has counted that nobody waits for any more */
  refresh: () => unknown
}

/** Someone else may have changed the record too: only what fits the step shows that it has counted. */
function changeRecord<T, L extends object>({
  record,
  about,
  look,
  read,
  progress,
  fits,
  refresh,
}: Change<T, L>): MakeStep {
  const change = useOnce(({ send }: OrderStep & { of: T; before: unknown[] }) => send(), {
    name: ({ name }) => name,
    about: () => about(record()),
    look: ({ of }) => look(of),
    made: (_, reply, { before, ends = false }) => fits(read(reply), ends) && !same(progress(read(reply)), before),
    refresh,
  })
  return step => change({ ...step, of: record(), before: progress(record()) })
}

/** How far an order is. Deposit and balance are paid one after the other, and may be of the same sum. */
export const progressOf = ({ status, deposit_is_pay, balance_payment_is_pay }: OrderRecord) => [
  status,
  deposit_is_pay,
  balance_payment_is_pay,
]

/** Payments and hand-overs move an order on, refunds and closings end it. */
export const changeOrder = (order: () => OrderRecord, refresh: () => unknown) =>
  changeRecord({
    record: order,
    about: ({ order_no }) => `订单 ${order_no}`,
    look: ({ id }) => orderDetail({ id }),
    read: reply => reply.order,
    progress: progressOf,
    fits: ({ status }, closing) => is(status, orderStatus.closed) === closing,
    refresh,
  })

/** An after-sale case ends when the shop refuses it; the buyer can withdraw it. */
export const changeCase = (refund: () => OrderRefund, refresh: () => unknown) =>
  changeRecord({
    record: refund,
    about: ({ order_info }) => `订单 ${order_info.order_no}`,
    look: ({ id }) => orderRefundDetail({ id }),
    read: reply => reply.refund,
    progress: ({ status, step }) => [status, step],
    fits: ({ status }, refusing) => (refusing ? is(status, refundStatus.refused) : Number(status) > 0),
    refresh,
  })
