/*
 * Shapes grouped sorting replies into what a page shows: a head for whose orders are picked
 * together, and bundles of lines below it. A loader wrapped by `bundled` passes each row through
 * the mapper it was given, `goodsBundle` or `orderBundle`, so both views end in the same `Bundle`
 * shape. `ordersIn` then needs nothing but the lines to tell which orders are concerned.
 */
import type { Reply, Rows, Scalar, Success } from '@/api/endpoint'
import type { CustomerSort, GroupPage, PickupSort, SortedGoods, SortedOrder, SortLine } from '@/api/sortation'
import { is } from '@/utils/flags'

/** Whose orders are picked together, and in which basket their goods are gathered. */
export interface GroupHead {
  picture?: string
  name: string
  /** a pickup point, which has a logo and no face */
  place?: boolean
  tags: string[]
  basket: string
}

/**
 * Without a number there is no label at all: '客户' with '12' gives '客户筐号：12', with undefined it
 * gives ''.
 */
const basketOf = (whose: string, number?: string) => (number ? `${whose}筐号：${number}` : '')

export const customerHead = ({ member, member_level_name }: CustomerSort): GroupHead => ({
  picture: member?.avatar,
  name: member?.nickname,
  tags: member_level_name ? [member_level_name] : [],
  basket: basketOf('客户', member?.basket_no),
})

export function pickupHead({ self_pickup_store_info: point, merch, store_id }: PickupSort): GroupHead {
  // A `store_id` of 0 or '' means that no store is behind the point; this decides both the tag and
  // the word before the basket number.
  const isStore = !is(store_id, 0, '')
  return {
    picture: point?.logo,
    name: point?.name,
    place: true,
    tags: [merch ? '多商户' : '', isStore ? '门店' : ''].filter(Boolean),
    basket: basketOf(isStore ? '门店' : '自提点', point?.basket_no),
  }
}

/** A goods in several orders, or an order with several goods, and the lines in it. */
export interface Bundle {
  id: Scalar
  goods?: SortedGoods
  order?: SortedOrder
  lines: SortLine[]
}

export const goodsBundle = (goods: SortedGoods): Bundle => {
  const { type, unit, diy_unit } = goods
  // The goods' type and units are copied onto each line, because `isWeighed` and `unitOf` read
  // them there. `Object.values` takes a list as well as a keyed object, and missing `order_info`
  // gives no lines.
  const lines = Object.values(goods.order_info ?? []).map(line => ({ ...line, type, unit, diy_unit }))
  return { id: goods.id, goods, lines }
}

/**
 * Here the order's own `order_id` is put on each line, since `ordersIn` and `pickOf` look for it
 * there; the bundle itself goes by `order.id`.
 */
export const orderBundle = (order: SortedOrder): Bundle => ({
  id: order.id,
  order,
  lines: Object.values(order.order_goods ?? []).map(line => ({ ...line, order_id: order.order_id })),
})

type Load<T> = (params: GroupPage) => Promise<Reply<T>>

/** Rows of either view as bundles. */
export const bundled =
  <Row>(load: Load<Rows<Row>>, bundle: (row: Row) => Bundle): Load<Rows<Bundle>> =>
  async params => {
    const reply = await load(params)
    // A refused reply is handed on untouched, since only a successful one is sure to have a `list`
    // to map.
    return reply.error === 0 ? ({ ...reply, list: reply.list.map(bundle) } as Success<Rows<Bundle>>) : reply
  }

/**
 * Each order once, in the order of first appearance. The set compares strictly, so 1 and '1' would
 * stay two entries.
 */
export const ordersIn = (bundles: Bundle[]) => [
  ...new Set(bundles.flatMap(({ lines }) => lines.map(line => line.order_id))),
]

export const figuresOf = (of: { order_count: Scalar; all_sortation_count: Scalar }, goods: Scalar) => [
  { label: '订单量', value: of.order_count },
  { label: '商品款数', value: goods },
  { label: '商品件数', value: of.all_sortation_count },
]
