import { orderStatus } from '../../src/api/order-codes'
import { goodsEver, rowOf } from '../goods/stock'
import { shelfOf } from '../order/books'
import type { Order, OrderLine, Package } from '../order/order'
import { refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import type { Shelved } from './stock'

export interface Parcel {
  order: Order
  one: Package
}

/** What has a waybill, the newest first. */
export const parcelsOf = (orders: Order[]): Parcel[] =>
  orders
    .flatMap(order => order.packages.filter(one => one.express_sn).map(one => ({ order, one })))
    .toSorted((a, b) => b.one.send_time.localeCompare(a.one.send_time))

export const parcelOf = ({ orders }: Pick<Call, 'orders'>, id: unknown): Parcel =>
  parcelsOf(orders).find(({ one }) => text(one.id) === text(id)) ?? refuse('包裹不存在或已取消发货')

/** The order's lines that are in it, each with its units. */
export const contentOf = ({ order, one }: Parcel): [line: OrderLine, units: number][] =>
  order.order_goods.flatMap(line => {
    const units = one.order_goods_ids[line.id] ?? 0
    return units ? [[line, units] as [OrderLine, number]] : []
  })

/** The shelves that its goods come from, each with the line that it is in the package for. */
export const parcelShelves = (shop: Shop, parcel: Parcel): (Shelved & { line: OrderLine; units: number })[] =>
  contentOf(parcel).flatMap(([line, units]) => {
    const goods = goodsEver(shop, line.goods_id)
    const row = goods && rowOf(shop, goods, line.option_id, shelfOf(shop, parcel.order, line, goods))
    const option = goods?.options.find(({ id }) => id === line.option_id)
    return row ? [{ row, goods, option, line, units }] : []
  })

export const hasOpenCase = (parcel: Parcel) => contentOf(parcel).some(([line]) => line.refund_status === 1)

/** The latest parcels still lie in the house; all before them were checked and have left. */
export const parcels: Area = {
  seed(shop) {
    const underway = parcelsOf(shop.orders).filter(({ order }) => order.status === orderStatus.sent)
    const latest = new Set(underway.slice(0, 8).map(({ one }) => one))
    for (const { one } of parcelsOf(shop.orders)) one.checked = !latest.has(one)
  },
}
