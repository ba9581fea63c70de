import type { Ref } from 'vue'
import type { BackstageOrderParams, SubmitReply } from '@/api/backstage'
import { extract } from '@/api/endpoint'
import type { Adds } from '@/api/endpoint'
import { orderListAll } from '@/api/order'
import { useOnce } from '@/composables/useOnce'
import { newRows } from '@/utils/readings'
import type { PricedOrder } from './order'

type Line = { title?: string; total?: number | string }

/** What an order holds, whatever stands first. */
export const contentsOf = (lines: Line[]) =>
  lines
    .map(({ title, total }) => `${title}×${Number(total)}`)
    .sort()
    .join()

/** Places the order on the page once. When the answer is lost, the member's newest ones tell whether it has arrived. */
export function usePlacing<P extends BackstageOrderParams>(
  submit: Adds<SubmitReply, P>,
  order: Ref<PricedOrder | undefined>,
  create_from?: number,
) {
  return useOnce(submit, {
    // told as soon as the page opens again, whoever is served there by then
    name: ({ member_id, goods_info }) =>
      `会员 ${member_id} 的订单（${goods_info.length}种商品，￥${order.value!.pay_price}）`,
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
