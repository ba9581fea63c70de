import { extract } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import { orderDetail } from '@/api/order'
import { sorting } from '@/api/order-codes'
import { manageOrderFinish } from '@/api/sortation'
import { useOnce } from '@/composables/useOnce'
import { is } from '@/utils/flags'

interface SortingState {
  state?: Scalar
}

/** How far the sorting of these orders is: they are finished together or not at all. */
export const stateOf = ([id = '']: Scalar[]) =>
  extract(orderDetail({ id }), ({ order }): SortingState => ({ state: order.sortation_in_progress }))

export const isFinished = ({ state }: SortingState) =>
  state === undefined ? undefined : !is(state, ...sorting.unfinished)

/** Finishes the sorting of some orders. Where the answer was lost, they tell themselves whether it has counted. */
export const finishing = () =>
  useOnce((order_ids: Scalar[]) => manageOrderFinish({ order_ids }), {
    name: () => '完成分拣',
    look: stateOf,
    made: (_, now) => isFinished(now),
  })
