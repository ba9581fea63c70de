import { dispatchType } from '../../src/api/order-codes'
import type { SortLine, SortPicture } from '../../src/api/sortation'
import { isWeighed } from '../goods/goods'
import { exact, goodsEver } from '../goods/stock'
import type { Order, OrderLine } from '../order/order'
import { refuse, text } from '../routes'
import type { Call, Params } from '../routes'
import type { Shop } from '../shop'

declare module '../order/order' {
  interface Order {
    /** the shop's own pickup point; a store is one by its `store_id` */
    self_pickup_id?: number
    /** asked for when its sorting was finished */
    delivery_note?: 1
  }
  interface OrderLine {
    /** 1: its supplier sends it */
    supply_goods?: number
  }
}

export type Line = SortLine & { id: number; goods_id: number; option_id: number }

/** How far an order's sorting is. */
export const stage = { waiting: 0, begun: 1, finished: 2 } as const

/** An order that is laid ready, or waits for it. */
export const isSorted = ({ status, sortation_in_progress: at }: Order) =>
  ['1', '1.5'].includes(status) && (at === stage.waiting || at === stage.begun)

/** What there is to pick of a line: what still waits to be sent. */
export const dueOf = (line: OrderLine) => line.can_send_count
const weightOf = (line: OrderLine) => exact(dueOf(line) * Number(line.weight ?? 0))

const codesOf = (shop: Shop, { goods_id, option_id }: OrderLine) => {
  const goods = goodsEver(shop, goods_id)
  const { goods_code = '', product_sn = '' } = goods?.options.find(one => one.id === option_id) ?? goods ?? {}
  return { goods_code, product_sn, shelf_number: goods ? `A-${String(goods.id % 40).padStart(2, '0')}` : '' }
}

export const lineOf =
  (shop: Shop, order: Order) =>
  (line: OrderLine): Line => ({
    id: line.id,
    order_goods_id: line.id,
    order_id: order.id,
    order_no: order.order_no,
    goods_id: line.goods_id,
    option_id: line.option_id,
    type: line.type,
    unit: line.unit ?? '',
    diy_unit: line.diy_unit || '件',
    title: line.title,
    goods_title: line.title,
    option_title: line.option_title,
    thumb: line.thumb,
    ...codesOf(shop, line),
    // what was refunded since is no longer laid ready
    sortation_count: Math.min(line.sortation_count ?? 0, dueOf(line)),
    all_sortation_count: dueOf(line),
    sortation_weight_count: line.sortation_weight_count ?? 0,
    all_sortation_weight_count: weightOf(line),
    refund_status: line.refund_status,
    supply_goods: line.supply_goods ?? 0,
  })

/** The lines of an order that wait to be sent. */
export const linesOf = (shop: Shop, order: Order) =>
  order.order_goods.filter(line => line.can_send_count).map(lineOf(shop, order))

export const isDone = (line: Line) =>
  !!line.supply_goods ||
  (isWeighed(line) ? Number(line.sortation_weight_count) > 0 : line.sortation_count === line.all_sortation_count)

const total = (lines: Line[], read: (line: Line) => unknown) =>
  exact(lines.reduce((sum, line) => sum + Number(read(line)), 0))

/** A weighed line counts as whole once it has a weight; what its supplier sends counts in none. */
export function progressOf(lines: Line[]) {
  const own = lines.filter(line => !line.supply_goods)
  const pickedOf = (line: Line) => (isWeighed(line) && isDone(line) ? line.all_sortation_count : line.sortation_count)
  return {
    sortation_count: total(own, pickedOf),
    all_sortation_count: total(own, line => line.all_sortation_count),
  }
}

export const goodsKey = ({ goods_id, option_id }: Pick<Line, 'goods_id' | 'option_id'>) => `${goods_id}-${option_id}`

/** What has the same key, in the order in which it is met. */
export function groupBy<T, K>(list: T[], keyOf: (one: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>()
  for (const one of list) groups.set(keyOf(one), [...(groups.get(keyOf(one)) ?? []), one])
  return groups
}

export const byGoods = (lines: Line[]) => [...groupBy(lines, goodsKey).values()]

export const pictures = (lines: Line[]): SortPicture[] =>
  byGoods(lines).map(same => ({
    id: same[0]!.id,
    thumb: same[0]!.thumb,
    type: same[0]!.type,
    all_sortation_count: total(same, line => line.all_sortation_count),
    all_sortation_weight_count: total(same, line => line.all_sortation_weight_count),
  }))

/** What is still to be picked. */
export const leftOf = (lines: Line[]) => ({
  can_sortation_count: total(lines, line => Number(line.all_sortation_count) - Number(line.sortation_count)),
  can_sortation_weight_count: total(
    lines.filter(line => !isDone(line)),
    line => line.all_sortation_weight_count,
  ),
})

/** Where pickup orders wait: points of the shop's own, and its stores. */
const ownPoints = [
  { id: 1, name: '滨江社区服务中心' },
  { id: 2, name: '学源街北门岗亭' },
]
export function pointOf(shop: Shop, { dispatch_type, store_id, self_pickup_id = 1 }: Order) {
  if (dispatch_type !== dispatchType.pickup) return undefined
  const store = shop.stores.find(one => one.id === store_id)
  if (store) return { id: store.id, store_id: store.id, name: store.store_name, logo: store.first_image }
  return { store_id: 0, logo: '', ...ownPoints.find(one => one.id === self_pickup_id)! }
}
export const pointsOf = ({ stores }: Shop) => [
  ...ownPoints,
  ...stores.map(({ id, store_name }) => ({ id, name: store_name })),
]

const timeKinds = ['create_time', 'expect_send_time', 'selffetch_expect_send_time']

/** The orders in sorting that a query asks for. */
export function sortedOrders({ orders, shop }: Call, query: Params): Order[] {
  const { time_type, time1, time2, store_id, shop_id, dispatch_type, self_pickup_id } = query
  if (text(time_type) && !timeKinds.includes(text(time_type))) refuse('时间类型不正确')
  const time = (order: Order) =>
    !text(time_type) || time_type === 'create_time' ? order.create_time : order.expect_send_time
  const wanted: [asked: unknown, has: (order: Order) => unknown][] = [
    [store_id, order => order.store_id],
    [shop_id, order => order.merch_id || shop.id],
    [dispatch_type, order => order.dispatch_type],
    [self_pickup_id, order => pointOf(shop, order)?.id],
  ]
  return orders.filter(
    order =>
      isSorted(order) &&
      wanted.every(([asked, has]) => !text(asked) || text(asked) === text(has(order))) &&
      (!text(time1) || (time(order) ?? '') >= text(time1)) &&
      (!text(time2) || (!!time(order) && time(order)! <= text(time2))),
  )
}
