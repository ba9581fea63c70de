import { shelfOf } from '../order/books'
import { goodsEver, rowOf } from '../goods/stock'
import type { Shop } from '../shop'

/** What buyers have sent back and nobody has put away yet: units by the stock row that they would go to. */
export function strandedUnits(shop: Shop, holder: number): Map<number, number> {
  const units = new Map<number, number>()
  for (const order of shop.orders)
    for (const line of order.order_goods) {
      if (!line.returned) continue
      const goods = goodsEver(shop, line.goods_id)
      if (!goods || shelfOf(shop, order, goods) !== holder) continue
      const row = rowOf(shop, goods, line.option_id, holder)
      if (row) units.set(row.id, (units.get(row.id) ?? 0) + line.returned)
    }
  return units
}
