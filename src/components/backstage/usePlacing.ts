import type { BackstageOrderParams, SubmitReply } from '@/api/backstage'
import { extract } from '@/api/endpoint'
import type { Adds } from '@/api/endpoint'
import { orderListAll } from '@/api/order'
import { useOnce } from '@/composables/useOnce'
import { newRows } from '@/utils/readings'

type Line = { title?: string; total?: number | string }

/** What an order holds, whatever stands first. */
export const contentsOf = (lines: Line[]) =>
  lines
    .map(({ title, total }) => `${title}×${Number(total)}`)
    .sort()
    .join()

/** Places an order once. When the answer is lost, the member's newest orders tell whether it has arrived. */
export function usePlacing<P extends BackstageOrderParams>(submit: Adds<SubmitReply, P>, create_from?: number) {
  return useOnce(submit, {
    name: ({ goods_info }) => `订单（${goods_info.length}种商品）`,
    keep: ['member_id', 'goods_info'],
    look: ({ member_id }) =>
      extract(orderListAll({ page: 1, pagesize: 20, member_id, create_from }, false), ({ list }) => ({
        list: list.map(({ id, order_goods }) => ({ id, goods: contentsOf(Object.values(order_goods ?? [])) })),
      })),
    made(before, now, { goods_info }) {
      const order = newRows(before, now).find(({ goods }) => goods === contentsOf(goods_info))
      return !!order && { order: { id: order.id } }
    },
  })
}
