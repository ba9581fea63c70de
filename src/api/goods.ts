import type { CategoryNode, GoodsEditReply, GoodsParamRow, Named, WholesalerLevel } from './goods-form'
import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Paging, Rows, Scalar, Span } from './endpoint'

/** 1 on sale, 2 on the shelf but hidden, 3 shelved at a set time, 4 waits for its sale time, 0 warehouse, -1 recycle bin. */
export const goodsStatus = { sale: 1, hidden: 2, timed: 3, waiting: 4, warehouse: 0, deleted: -1 } as const

/** What the list's tabs ask for: another table than the status of a goods, 3 is sold out here. */
export const goodsTab = { sale: 1, waiting: 4, soldOut: 3, warehouse: -2, low: 5, deleted: -1 } as const

/** A row of the goods list. In a store the fields of the last block say what is the store's own. */
export interface GoodsRecord {
  id: number
  title: string
  thumb: string
  type: Scalar
  status: Scalar
  price: string
  has_option: Scalar
  stock: Scalar
  sales_count: Scalar
  unit?: string
  diy_unit?: string
  selling_type?: Scalar
  is_carrier_goods?: Scalar
  merch?: { name: string } | null

  is_supply_goods?: Scalar
  is_self_goods?: Scalar
  show_store_price?: Scalar
  price_type?: Scalar
  stock_type?: Scalar
}

/** How many goods of sub-merchants wait for the main shop, and of the merchant's own how many wait or were refused. */
export interface AuditCounts {
  merch_audit_goods?: { audit_goods: Scalar; audit_refuse_goods: Scalar }
  merch_audit_goods_count?: Scalar
}

/** The list with the choices of its filters: a store names its groups and categories in a way of its own. */
export interface GoodsListReply extends Rows<GoodsRecord>, AuditCounts {
  type: Record<string, string>
  group?: Named[]
  cate?: CategoryNode[]
  label?: Named[]
  group_list?: Named[]
  category_list?: CategoryNode[]
  merch_list?: { shop_id: Scalar; name: string }[]
}

export interface GoodsLinks {
  goods_url: string
  wx_app_qrcode: string
  buy_qrcode: string
  shop_name: string
}

/** A store or a pickup point. */
export interface StorePlace {
  id: Scalar
  name?: string
  store_name?: string
  logo?: string
  address?: string
}

/**
 * An add-on group: a goods' own list names the shop's group in `attach_id`. What follows `attach_item_id` matters
 * where the goods is sold.
 */
export interface AttachGroup {
  id: Scalar
  name: string
  items: AttachItem[]
  must?: Scalar
  attach_id?: Scalar
  /** chosen in advance */
  attach_item_id?: Scalar
  /** 1 in force */
  status?: Scalar
  /** 0 takes one item at most */
  multi?: Scalar
  /** 0 is charged for each unit of the goods */
  increase_type?: Scalar
  /** 1 has a count of its own at each item */
  quantity_type?: Scalar
  checked?: boolean
}

export interface AttachItem {
  id: Scalar
  name: string
  price: string
  attach_id?: Scalar
  stock?: Scalar
  /** 1 never runs out */
  stock_type?: Scalar
  /** begins with a count of its own */
  select?: Scalar
  select_num?: Scalar
  checked?: boolean
}

/** A value of a spec where the goods is sold. */
export interface ChoiceItem {
  id: Scalar
  title: string
  spec_id?: Scalar
  is_hidden?: Scalar
  /** combinations that are not sold: the ids of one item of each spec, joined by "," */
  hidden_option?: Scalar[] | null
  /** ids that are not sold, where the goods has a single spec */
  h_option?: Scalar[] | null
}

export interface ChoiceSpec {
  id: Scalar
  title: string
  items: ChoiceItem[]
}

export interface ChoiceOption {
  id: Scalar
  /** the ids of its items, joined by "," */
  specs: string
  stock: Scalar
}

/** A sub-merchant's goods that waits for the main shop, or was judged by it. */
export interface AuditGoodsRecord {
  id: Scalar
  thumb: string
  title: string
  has_option: Scalar
  price: Scalar
  min_price?: Scalar
  max_price?: Scalar
  type?: Scalar
  /** 0 waits, 2 refused */
  audit_status?: Scalar
  audit_time?: string
  refuse_reason?: string
  /** the merchant's */
  name?: string
}

/** The goods as a store has it: the head office's price and stock, and the store's own beside them. */
export interface StoreGoodsRecord {
  goods_id: Scalar
  goods_type: Scalar
  has_option: Scalar
  price_type: Scalar
  price: Scalar
  self_price: Scalar
  stock_type: Scalar
  stock: Scalar
  self_stock: Scalar
  is_pennoro_open?: Scalar
  status: Scalar
  dispatch_mode?: DispatchModes
  [field: string]: unknown
}

export type DispatchModes = Record<'express' | 'store' | 'selffetch', Scalar>

export interface StoreGoodsOption {
  id: Scalar
  title: string
  price: Scalar
  stock: Scalar
  self_price: Scalar
  self_stock: Scalar
  price_type?: Scalar
  stock_type?: Scalar
}

interface GoodsId {
  goods_id: Scalar
}

interface GoodsIds {
  goods_ids: Scalar
}

type GoodsQuery = Paging &
  Filters<
    | 'title'
    | 'status'
    | 'type'
    | 'group_ids'
    | 'category_ids'
    | 'label_ids'
    | 'shop_id'
    | 'has_carrier_goods'
    | 'is_self_goods'
    | Span<'prices' | 'sales'>
  >

/** The form of a goods. */
interface GoodsBody {
  /** none for a new one */
  goods_id?: Scalar
  is_new_assistant: number
  data: object
}

/** `is_store` 1 asks for stores, 0 for pickup points. */
interface PlaceQuery extends Paging {
  keyword?: string
  need_pager: number
  is_store: number
  shop_id: Scalar
}

type Amounts = Pick<StoreGoodsRecord, 'self_price' | 'self_stock'>
/** The store's own prices and stock, for each option where the goods has some. */
type StoreGoodsAmounts = Pick<StoreGoodsRecord, 'goods_id' | 'has_option' | 'dispatch_mode'> &
  (Amounts | { options: (Amounts & { option_id: Scalar })[] })

/** Where a merchant's goods stands in the shop, or why it doesn't. */
interface AuditVerdict {
  goods_id: Scalar
  group_id: Scalar
  /** joined by "," */
  category_ids: string
  refuse_reason: string
}

export const goodsList = get<GoodsListReply, GoodsQuery>('/shop/manage/goods/list', {
  lists: ['list', 'group', 'cate', 'label', 'merch_list'],
})
export const storeGoodsList = get<GoodsListReply, GoodsQuery>('/shop/apps/store/store/goods/list', {
  lists: ['list', 'group_list', 'category_list', 'merch_list'],
})
export const goodsBatchSet = adds<object, { data: string }>('/shop/manage/goods/batch/set')
export const goodsChangeOnSaleAndStock = post<object, GoodsIds & { status: 0 | 1 }>(
  '/shop/manage/goods/change-on-sale-and-stock',
)
export const goodsDelete = post<object, GoodsIds>('/shop/manage/goods/change-delete')
export const goodsRealDelete = post<object, GoodsIds>('/shop/manage/goods/change-real-delete')
export const goodsRestore = post<object, GoodsIds>('/shop/manage/goods/change-recycle')
export const goodsGeneralize = get<GoodsLinks, Of>('/shop/manage/goods/generalize')
export const goodsStoreGeneralize = get<
  { data: { wap_url: string; wxapp_qrcode_url: string } },
  GoodsId & { id?: Scalar }
>('/shop/apps/store/manage/goods/qrcode')

export const getGoodDetail = get<GoodsEditReply, GoodsId>('/shop/manage/goods/edit', { about: 'goods' })
/** What the form of a new goods begins with. */
export const getNewGoods = get<GoodsEditReply, GoodsId>('/shop/manage/goods/edit')
export const goodsEditPost = post<object, GoodsBody>('/shop/manage/goods/edit')
export const goodsAddPost = adds<object, GoodsBody>('/shop/manage/goods/add')
export const supplierGoodSync = post<object, GoodsId>('/shop/apps/supplier/manage/supplier-goods/sync-goods')
export const wholesalerLevelSimpleList = get<{ data: WholesalerLevel[] }>(
  '/shop/apps/wholesaler/manage/level/get-simple-level',
  { lists: ['data'] },
)
export const getAttachList = get<{ list: AttachGroup[] }, { shop_id: Scalar }>(
  '/shop/manage/goods/option-attach/simple-list',
  { lists: ['list'] },
)
export const editGoodsParams = get<{ data: { text: GoodsParamRow[] } }, Of>('/shop/manage/goods/params/edit', {
  lists: ['data.text'],
})

/** The address is spelt so on the server; `is_store` 1 asks for stores, 0 for pickup points. */
export const editGoodsStoreList = get<Rows<StorePlace>, PlaceQuery>(
  '/shop/manage/setting/dispatch/sellffetch/list-new',
  listed,
)
export const editGoodsSelffetchList = editGoodsStoreList
export const getStoreSelectList = get<Rows<StorePlace>, PlaceQuery>('/shop/apps/store/manage/store/select-list', listed)

export const storeGoodsEditGet = get<
  { data: StoreGoodsRecord; store: { dispatch_mode?: DispatchModes }; sale_switch: Scalar },
  GoodsId
>('/shop/apps/store/store/goods/edit')
export const storeGoodsGetOption = get<{ data: StoreGoodsOption[] }, GoodsId>(
  '/shop/apps/store/store/goods/get-goods-option',
  { lists: ['data'] },
)
export const storeGoodsEditSave = post<object, StoreGoodsRecord>('/shop/apps/store/store/goods/save')
export const storeGoodsEditSet = post<object, StoreGoodsAmounts>('/shop/apps/store/store/goods/edit-goods')

export const auditGoodsList = get<
  Rows<AuditGoodsRecord> & AuditCounts & { cate_list: CategoryNode[]; group: Named[] },
  Paging & { title?: string }
>('/shop/apps/merch/manage/goods/audit-list', { lists: ['list', 'cate_list', 'group'] })
export const merchGoodsList = get<
  Rows<AuditGoodsRecord> & AuditCounts,
  Paging & { title?: string; audit_status: Scalar }
>('/shop/apps/merch/manage/goods/merch-goods-list', listed)
export const merchGoodsAuditPass = post<object, AuditVerdict>('/shop/apps/merch/manage/goods/agree')
export const merchGoodsAuditRefuse = post<object, AuditVerdict>('/shop/apps/merch/manage/goods/refuse')
