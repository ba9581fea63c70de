import { exact, goodsEver, rowOf } from '../goods/stock'
import { reachedWith, shelfOf } from '../order/books'
import type { Order, OrderLine } from '../order/order'
import type { Shop } from '../shop'
import type { Shelved } from './stock'

/** Something that a buyer has sent back and nobody has put away yet, and the shelf that it would go to. */
export interface Stranded extends Shelved {
  order: Order
  line: OrderLine
  /** as the shelf counts it */
  left: number
}

export const strandedOf = (shop: Shop, holder: number): Stranded[] =>
  shop.orders.flatMap(order =>
    order.order_goods.flatMap(line => {
      const goods = line.returned ? goodsEver(shop, line.goods_id) : undefined
      if (!goods || shelfOf(shop, order, line, goods) !== holder) return []
      const row = rowOf(shop, goods, line.option_id, holder)
      const option = goods.options.find(({ id }) => id === line.option_id)
      const left = reachedWith(line, line.returned!)
      return row && left ? [{ order, line, row, goods, option, left }] : []
    }),
  )

/** The same by the stock row. */
export function strandedUnits(shop: Shop, holder: number): Map<number, number> {
  const units = new Map<number, number>()
  for (const { row, left } of strandedOf(shop, holder)) units.set(row.id, exact((units.get(row.id) ?? 0) + left))
  return units
}
