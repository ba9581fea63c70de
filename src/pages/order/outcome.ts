import type { Reply } from '@/api/endpoint'
import { orderDetail } from '@/api/order'
import type { OrderRecord } from '@/api/order'
import { withKnownOutcome } from '@/utils/outcome'

/** What payments, hand-overs, refunds and closings change in an order. */
const stateOf = ({ status, pay_price, deposit_is_pay, balance_payment_is_pay }: OrderRecord) =>
  [status, pay_price, deposit_is_pay, balance_payment_is_pay].join()

/**
 * Such a change must not be made twice: when its answer is lost, the order is looked up, and if it has moved on since
 * the change was sent, the change has counted.
 */
export function changeOrder<A extends unknown[], T>(
  order: () => OrderRecord,
  change: (...args: A) => Promise<Reply<T>>,
) {
  let before = ''
  return withKnownOutcome(
    (...args: A) => {
      before = stateOf(order())
      return change(...args)
    },
    {
      lookup: () => orderDetail({ id: order().id }, false),
      made: now => stateOf(now.order) !== before,
    },
  )
}
