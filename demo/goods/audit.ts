/*
 * Lets the admin review goods that merchants hand in: it lists them by audit status and passes or
 * refuses one at a time. The verdict is written into the merch record of the goods, which the
 * lists read again, so judged goods leave status 0 and turn up under 1 or 2.
 */
import { auditGoodsList, merchGoodsAuditPass, merchGoodsAuditRefuse, merchGoodsList } from '../../src/api/goods'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Goods } from './goods'
import { auditCounts, audited } from './manage'

const record = ({ id, title, thumb, type, options, price, merch }: Goods) => {
  // Goods without options show their own price as both bounds.
  const prices = options.map(option => option.price)
  const { name, audit_status, audit_time, refuse_reason } = merch!
  return {
    ...{ id, title, thumb, type, price, name, audit_status, audit_time, refuse_reason },
    has_option: options.length ? 1 : 0,
    min_price: prices[0] ?? price,
    max_price: prices.at(-1) ?? price,
  }
}

const waiting = (call: Call, status: number) =>
  rows(
    audited(call, status)
      .filter(goods => goods.title.includes(text(call.query.title)))
      .map(record),
    call.query,
  )

function judged({ shop, query }: Call): Goods {
  const goods = find(shop.goods, query.goods_id, '商品不存在或已被删除')
  // Accepts status 0 only, so a second verdict is refused, as are goods without a merch record.
  if (goods.merch?.audit_status !== 0) refuse('该商品已审核，请刷新后查看')
  return goods
}

export const goodsAudit: Area = {
  routes: [
    answers(auditGoodsList, call => ({
      ...waiting(call, 0),
      cate_list: call.shop.categories,
      group: call.shop.goodsGroups,
      ...auditCounts(call),
    })),
    answers(merchGoodsList, call => ({
      ...waiting(call, number(call.query.audit_status)),
      ...auditCounts(call),
    })),
    answers(merchGoodsAuditPass, call => {
      const goods = judged(call)
      goods.merch!.audit_status = 1
      goods.group_ids = [number(call.query.group_id)].filter(Boolean)
      // Empty or unreadable parts become 0 or NaN and are dropped: "1,,11" gives [1, 11].
      goods.category_ids = text(call.query.category_ids).split(',').map(Number).filter(Boolean)
    }),
    answers(merchGoodsAuditRefuse, call => {
      // Checked before the goods are looked up, so a blank reason changes nothing.
      if (!text(call.query.refuse_reason).trim()) refuse('请填写拒绝原因')
      Object.assign(judged(call).merch!, { audit_status: 2, refuse_reason: text(call.query.refuse_reason) })
    }),
  ],
}
