import { extract } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import { orderDetail } from '@/api/order'
import { sorting } from '@/api/order-codes'
import { manageOrderFinish } from '@/api/sortation'
import { is } from '@/utils/flags'
import { withKnownOutcome } from '@/utils/outcome'

interface SortingState {
  state?: Scalar
}

/** How far the sorting of these orders is: they are finished together or not at all. */
export const stateOf = ([id = '']: Scalar[]) =>
  extract(orderDetail({ id }), ({ order }): SortingState => ({ state: order.sortation_in_progress }))

export const isFinished = ({ state }: SortingState) =>
  state === undefined ? undefined : !is(state, ...sorting.unfinished)

/** Finishes the sorting of some orders. Where the answer was lost, they tell themselves whether it has counted. */
export function finishing() {
  let sent: Scalar[] = []
  const finish = withKnownOutcome((order_ids: Scalar[]) => manageOrderFinish({ order_ids }), {
    lookup: () => stateOf(sent),
    made: isFinished,
    name: '完成分拣',
  })
  return (orders: Scalar[]) => {
    sent = orders
    return finish(orders)
  }
}
