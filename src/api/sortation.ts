import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Paging, Rows, Scalar, Search, Span } from './endpoint'

/** In which view of the orders their goods are picked. */
export const sortMode = { order: 1, goods: 2, customer: 3, pickup: 4 } as const
export type SortMode = (typeof sortMode)[keyof typeof sortMode]

/** What sorting has laid ready for an order's line: units, or a weight in the line's `unit`. Null before it has begun. */
export interface Sorted {
  sortation_count?: Scalar | null
  sortation_weight_count?: Scalar | null
}

/** An order's line that is being picked. */
export interface SortLine extends Sorted {
  order_goods_id: Scalar
  order_id: Scalar
  order_no?: string
  /** goods type; 18 is sold by weight */
  type: Scalar
  /** of the weights */
  unit?: string
  /** of the units */
  diy_unit?: string
  /** what there is to pick */
  all_sortation_count: Scalar
  all_sortation_weight_count: Scalar
  /** 1: an after-sale case is open */
  refund_status?: Scalar
  /** sent by a supplier: nothing to pick */
  supply_goods?: Scalar
  title?: string
  goods_title?: string
  option_title?: string
  thumb: string
  shelf_number?: string
  goods_code?: string
  /** the barcode */
  product_sn?: string
}

/** How much of something has been picked, of all that there is to pick. */
export interface SortProgress {
  sortation_count: Scalar
  all_sortation_count: Scalar
}

/** A goods among the pictures of a card. */
export interface SortPicture {
  id: Scalar
  thumb: string
  type: Scalar
  all_sortation_count: Scalar
  all_sortation_weight_count: Scalar
}

/** Where an order goes. */
export interface SortDelivery {
  /** 1 express, 2 self-pickup, 3 city delivery */
  dispatch_type: Scalar
  buyer_name?: string
  buyer_mobile?: string
  address_country?: string
  address_province?: string
  address_city?: string
  address_area?: string
  address_detail?: string
  expect_send_time?: string
  gen_num?: Scalar
  self_pickup_name?: string
}

export interface OrderSortRow extends SortProgress, SortDelivery {
  id: Scalar
  order_no: string
  merch?: unknown
  goods_style_count: Scalar
  has_weight_goods?: Scalar
  order_goods: SortPicture[]
}

/** An order that is being picked. */
export interface OrderSort extends SortProgress, SortDelivery {
  id: Scalar
  type: Scalar
  order_no: string
  merch?: unknown
  goods_style_count: Scalar
  has_weight_goods?: Scalar
  member_avatar?: string
  member_nickname?: string
  member_level_name?: string
  remark_buyer?: string
  member_basket_no?: string
  self_pickup_basket_no?: string
  store_basket_no?: string
  /** it can be sent right after it was picked */
  immediate_delivery?: Scalar
  city_distribution_is_sent?: Scalar
  is_visul_gift?: Scalar
  /** lines have their own `id` here */
  order_goods: (Omit<SortLine, 'order_goods_id'> & { id: Scalar })[]
}

interface Codes {
  goods_code?: string
  product_sn?: string
}

/** A goods, or one of its options, that orders wait for. */
export interface GoodsSortRow {
  goods_id: Scalar
  option_id: Scalar
  type: Scalar
  merch?: unknown
  goods: Codes & { title: string; thumb: string; type: Scalar; has_option?: Scalar; store_id?: Scalar }
  option?: (Codes & { title: string }) | null
  shelf_number?: string
  can_sortation_count: Scalar
  can_sortation_weight_count: Scalar
  unit?: string
  diy_unit?: string
  order_count: Scalar
}

export interface GoodsSortHeader extends Codes {
  type: Scalar
  merch?: { name: string } | null
  store_id?: Scalar
  store_name?: string
  shelf_number?: string
  thumb: string
  title: string
  has_option?: Scalar
  option?: (Codes & { title: string }) | null
  can_sortation_count: Scalar
  can_sortation_weight_count: Scalar
  unit?: string
  diy_unit?: string
}

export type GoodsSortLine = SortLine & { id: Scalar; dispatch_type: Scalar }

/** A customer, or a pickup point, whose orders are picked together. */
export interface GroupSortRow extends SortProgress {
  order_count: Scalar
  goods_count: Scalar
  goods_info: SortPicture[]
}

interface Basket {
  /** number of the basket that the goods are gathered in */
  basket_no?: string
}

export interface CustomerSort {
  member: Basket & { avatar?: string; nickname: string }
  member_level_name?: string
}

export interface PickupSort {
  /** 0: a pickup point of the shop itself */
  store_id: Scalar
  merch?: unknown
  self_pickup_store_info: Basket & { logo?: string; name: string }
}

export type MemberSortRow = GroupSortRow & CustomerSort & { member_id: Scalar }
export type SelfSortRow = GroupSortRow & PickupSort & { self_pickup_id: Scalar }

export interface GroupSortHeader extends SortProgress {
  order_count: Scalar
  goods_types_count: Scalar
}

export type MemberSortHeader = GroupSortHeader & CustomerSort
export type SelfSortHeader = GroupSortHeader &
  PickupSort & {
    /** start and end of the pickup */
    time?: string[]
    /** 1: delivery notes can be made when the sorting is finished */
    creat_delivery_note?: Scalar
  }

/** A goods in the orders of a customer or a pickup point; its lines take type and units from it. */
export interface SortedGoods {
  id: Scalar
  type: Scalar
  thumb: string
  title: string
  option_title?: string
  shelf_number?: string
  goods_code?: string
  product_sn?: string
  unit?: string
  diy_unit?: string
  all_sortation_count: Scalar
  all_sortation_weight_count: Scalar
  refund_status?: Scalar
  order_info: SortLine[]
}

/** An order of a customer or a pickup point; its lines take its id. */
export interface SortedOrder {
  id: Scalar
  order_id: Scalar
  order_no: string
  all_sortation_count: Scalar
  order_goods: SortLine[]
}

/** Who picked what, and how. */
export interface SortRecordRow {
  id: Scalar
  order_no: string
  thumb: string
  goods_title: string
  option_title?: string
  goods_type: Scalar
  operation_type_text: string
  total: Scalar
  diy_unit?: string
  weight_total: Scalar
  unit?: string
  type_text: string
  name: string
  create_time: string
}

/** What is laid ready of a line from now on: units, or a weight in the line's `unit`; the other one is empty. */
export interface SortPick {
  order_id: Scalar
  order_goods_id: Scalar
  total: Scalar
  weight_total: Scalar
}

interface Merchants {
  merch_list: { shop_id: Scalar; name: string }[]
}
export interface OrderSortReply extends Rows<OrderSortRow>, Merchants {
  self_pickup_list: { id: Scalar; name: string }[]
}
export interface GoodsSortReply extends Rows<GoodsSortRow>, Merchants {
  type: Record<string, string>
  group_list: { id: Scalar; name: string }[]
  category_list: object[]
}
export interface SortRecordReply extends Rows<SortRecordRow> {
  type: Record<string, string>
  operation_type: Record<string, string>
}

/** The server has two names for each end of the span. */
type Times = 'time_type' | 'time1' | 'time2' | Span<'time'>
type OrderSortQuery = Filters<
  | 'keywords_type'
  | 'keywords'
  | 'store_id'
  | 'shop_id'
  | 'dispatch_type'
  | 'self_pickup_id'
  | 'has_weight_goods'
  | Times
>
type OfGoods = { goods_id: Scalar; option_id: Scalar } & Filters<Times>
type OfCustomer = { member_id: Scalar } & Filters<'shop_id' | 'store_id' | 'dispatch_type' | Times>
type OfPickupPoint = { self_pickup_id: Scalar } & Filters<'store_id' | Times>
/** 1 begins with what isn't finished. */
export type GroupPage = Paging & { sort_incomplete: number }

const sortation = '/shop/apps/sortation/manage'

export const orderSortCount = get<{ data: { wait: Scalar; progress: Scalar } }, OrderSortQuery>(
  `${sortation}/index/order-count`,
)
export const orderSortList = get<OrderSortReply, Paging & OrderSortQuery & { sortation_status: Scalar }>(
  `${sortation}/index/order`,
  { lists: ['list', 'merch_list', 'self_pickup_list'] },
)
export const orderSortDetail = get<OrderSort, Of>(`${sortation}/index/order-detail`, { lists: ['order_goods'] })
export const manageOrderExecute = post<object, { data: SortPick; type: SortMode }>(`${sortation}/index/execute`)
export const manageOrderBatchExecute = post<object, { data: SortPick[]; type: SortMode }>(
  `${sortation}/index/batch-execute`,
)
export const manageOrderFinish = post<object, { order_ids: Scalar[] }>(`${sortation}/index/finish`)
/** Also makes delivery notes, which a repetition would make again. */
export const manageOrderFinishWithNotes = adds<object, { order_ids: Scalar[]; creat_delivery_note: 1 }>(
  `${sortation}/index/finish`,
)

export const goodSortList = get<
  GoodsSortReply,
  Search & Filters<'goods_type' | 'category_ids' | 'group_ids' | 'shop_id' | 'product_sn' | Times>
>(`${sortation}/goods/index`, {
  lists: ['list', 'group_list', 'category_list', 'merch_list'],
})
export const goodSortDetail = get<Rows<GoodsSortLine>, Paging & OfGoods>(`${sortation}/goods/detail`, listed)
export const goodSortDetailTop = get<{ goods: GoodsSortHeader }, Paging & OfGoods>(`${sortation}/goods/detail-top`, {
  about: 'goods',
})

export const memberSortList = get<
  Rows<MemberSortRow> & Merchants,
  Search & Filters<'dispatch_type' | 'level_id' | 'tag_id' | 'shop_id' | 'store_id' | Times>
>(`${sortation}/member/index`, {
  lists: ['list', 'merch_list'],
})
export const memberSortDetail = get<{ data: MemberSortHeader }, OfCustomer>(`${sortation}/member/detail`, {
  about: 'data',
})
export const memberSortDetailByGood = get<Rows<SortedGoods>, OfCustomer & GroupPage>(
  `${sortation}/member/detail-goods`,
  listed,
)
export const memberSortDetailByOrder = get<Rows<SortedOrder>, OfCustomer & GroupPage>(
  `${sortation}/member/detail-order`,
  listed,
)

export const selfSortList = get<Rows<SelfSortRow> & Merchants, Paging & Filters<'name' | 'shop_id' | Times>>(
  `${sortation}/self-pickup/index`,
  { lists: ['list', 'merch_list'] },
)
export const selfSortDetail = get<{ data: SelfSortHeader }, OfPickupPoint>(`${sortation}/self-pickup/detail`, {
  about: 'data',
})
export const selfSortDetailByGood = get<Rows<SortedGoods>, OfPickupPoint & GroupPage>(
  `${sortation}/self-pickup/detail-goods`,
  listed,
)
export const selfSortDetailByOrder = get<Rows<SortedOrder>, OfPickupPoint & GroupPage>(
  `${sortation}/self-pickup/detail-order`,
  listed,
)

export const recordList = get<
  SortRecordReply,
  Paging &
    Filters<
      | 'order_no'
      | 'goods_title'
      | 'manager_name'
      | 'type'
      | 'operation_type'
      | 'create_time1'
      | 'create_time2'
      | Span<'create_time'>
    >
>(`${sortation}/log/list`, listed)
