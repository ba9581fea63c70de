/*
 * Keeps the shop's remarks on an order and answers the calls that list them and add one. They sit
 * on the order itself, newest first, and `remark_num` is set from the list's length after each
 * change.
 */
import { orderRemarkAdd, remarkList } from '../../src/api/order'
import type { OrderRemark } from '../../src/api/order'
import { dispatchType } from '../../src/api/order-codes'
import { orderOf } from './op'
import { moment } from '../random'
import { answers, refuse, text } from '../routes'
import type { Area } from '../routes'

declare module './order' {
  interface Order {
    /** newest first */
    remarks?: OrderRemark[]
  }
}

const longest = 500

export const remark: Area = {
  seed(shop) {
    const order = shop.orders.find(one => one.status === '1' && one.dispatch_type === dispatchType.express)
    if (!order) return
    // Each further remark is half an hour older (30 minutes, then 60), which keeps the seeded list
    // newest first.
    order.remarks = ['已电话确认，周末送货', '买家要求随货附上发票'].map((remark, index) => ({
      id: shop.nextId(),
      name: ['林晓（店主）', '小周（核销员）'][index]!,
      create_time: moment(Date.now() - (index + 1) * 1800000),
      remark,
    }))
    order.remark_num = order.remarks.length
  },

  routes: [
    answers(remarkList, call => ({ list: orderOf(call).remarks ?? [] })),

    answers(orderRemarkAdd, call => {
      const order = orderOf(call)
      const remark = text(call.query.remark)
      if (!remark.trim()) refuse('请填写备注内容')
      // Spaces at the ends count here, since the text is stored as typed; exactly 500 characters
      // still pass.
      if (remark.length > longest) refuse(`备注最多${longest}字`)
      const { username: name } = call.account
      order.remarks = [{ id: call.shop.nextId(), name, create_time: moment(), remark }, ...(order.remarks ?? [])]
      order.remark_num = order.remarks.length
    }),
  ],
}
