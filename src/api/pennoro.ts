import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Paging, Rows, Scalar, Search } from './endpoint'

/** Whose stock is meant: the main shop's, one of its stores' or a merchant's. */
export const holderKey = { shop: '0', store: 'store_id', merchant: 'merch_id' } as const

export interface Holder {
  search_key: (typeof holderKey)[keyof typeof holderKey]
  /** empty for the main shop, else the store's id or the merchant's shop id */
  search_id: Scalar
}

export interface InventoryScope extends Holder {
  search_name: string
}

/** All that hold stock, and whom to ask there. */
export interface StockHolders {
  shop: { contact_name: string; contact_phone: string }
  store_list: StockStore[]
  merch_list: StockMerchant[]
}

export interface StockStore {
  id: Scalar
  store_name: string
  name?: string
  logo: string
  contact_name: string
  contact_phone: string
}

export interface StockMerchant {
  shop_id: Scalar
  name: string
  logo: string
  contact_name: string
  contact_tel: string
}

/** What a holder has of everything together. */
export interface StockTotals {
  /** kinds of goods */
  count: Scalar
  real_stock: Scalar
  /** of these, what no order has claimed */
  sale_stock: Scalar
  /** claimed, and not sent yet */
  deliver_stock: Scalar
  /** came back from a buyer, and nobody has put it away yet */
  retention_stock: Scalar
  cost_price: Scalar
}

/** What has moved the stock. The server names each; the app knows which document it opens. */
export const movementType = {
  inbound: 1,
  purchaseIn: 2,
  surplus: 3,
  orderReturn: 4,
  orderRecall: 5,
  strandedIn: 6,
  transferIn: 7,
  transferBack: 8,
  purchaseBack: 9,
  orderExchange: 10,
  sold: 20,
  outbound: 21,
  purchaseOut: 22,
  shortage: 23,
  breakage: 24,
  transferOut: 25,
  discarded: 26,
} as const

/** A change of one goods' stock. */
export interface StockMovement {
  id: Scalar
  /** of the document that moved it */
  stock_no: string
  type_text: string
  /** 1 took something away, anything else added it */
  act_type?: Scalar
  change_stock: Scalar
  old_stock: Scalar
  new_stock: Scalar
  /** who did it */
  manage_name: string
  create_time: string
}

/** A document that moved stock, as the lists show it: kinds, pieces and weight of its goods, and what they cost. */
export interface StockDocument {
  id: Scalar
  stock_no: string
  type: Scalar
  type_text: string
  goods_count: Scalar
  goods_num: Scalar
  goods_weight?: Scalar
  cost_price?: Scalar
  /** paid for what came in */
  buyer_price?: Scalar
  name: string
  create_time: string
  /** where an order moved it */
  order_id?: Scalar
}

export interface StockDocuments extends Rows<StockDocument> {
  type_list?: Record<string, string>
}

/** The second currency that an amount was posted in, if any. */
export interface Converted {
  /** "1": the amount is in the second currency */
  exchangerate_pennoro_type?: Scalar
  exchangerate_coins?: string
  exchangerate_price?: Scalar
}

/** A document with a page of its lines. */
export interface StockDocumentDetail extends Rows<StockDocumentLine> {
  info: Omit<StockDocument, 'goods_weight' | 'order_id'> & Converted & { warehouse: string; remark: string }
}

/** Of what a posted line says of its goods. */
export interface PostedGoods extends Omit<
  StockGoods,
  'goods_id' | 'option_id' | 'title' | 'type' | 'real_stock' | 'sale_stock' | 'diy_unit'
> {
  /** one of the two is there */
  title?: string
  goods_title?: string
  remark: string
}

export interface StockDocumentLine extends PostedGoods, Converted {
  change_stock: Scalar
  /** paid for a piece that came in */
  price?: Scalar
  order_no?: string
  order_id?: Scalar
}

/** Which way a count has moved the stock; the figures beside it have no sign. */
export const countDifference = { none: 0, gain: 1, loss: 2 } as const

/** A count of the shelves: the pieces before and after it. */
export interface CountDocument {
  id: Scalar
  stock_no: string
  warehouse: string
  /** kinds of goods */
  goods_num: Scalar
  old_new: Scalar
  new_num: Scalar
  /** a `countDifference` of the pieces, and one of what they cost */
  type: Scalar
  check_num: Scalar
  price_type: Scalar
  check_price: Scalar
  /** who counted, and who posted it */
  name: string
  mobile: string
  user_name: string
  create_time: string
  remark: string
}

export interface CountDocuments extends Rows<CountDocument> {
  user_list?: { uid: Scalar; name: string }[]
}

export interface CountDetail extends Rows<CountLine> {
  info: CountDocument
}

export interface CountLine extends PostedGoods {
  old_stock: Scalar
  new_stock: Scalar
  /** a `countDifference` of both figures */
  type: Scalar
  check_num: Scalar
  check_price: Scalar
}

/** A list of goods to count, made in the back office. */
export interface CountSheet {
  id: Scalar
  name: string
  create_time: string
}

/** How far a transfer between stores, or a store's purchase from the main shop, has come. */
export const allotStatus = { asked: 0, approved: 1, sent: 2, received: 3, refused: 4 } as const

/** A transfer or a purchase, as the lists show it. */
export interface AllotDocument {
  id: Scalar
  stock_no: string
  act_type?: Scalar
  goods_num: Scalar
  change_stock: Scalar
  /** pieces that left, and that arrived */
  out_num: Scalar
  enter_num: Scalar
  /** the stores' names */
  out_name: string
  enter_name: string
  store_out_id: Scalar
  store_enter_id: Scalar
  create_time: string
  finish_time: string
}

export interface AllotDocuments extends Rows<AllotDocument> {
  /** new ones may be made here */
  store_open?: Scalar | boolean
  store_list: { id: Scalar; store_name: string }[]
}

/** The same with its goods and its way. Here `out_name` and `enter_name` are people. */
export interface AllotDetail {
  allot: {
    id: Scalar
    status: Scalar
    store_out_id: Scalar
    store_out_name: string
    store_enter_id: Scalar
    store_enter_name: string
    out_name: string
    out_mobile: string
    enter_name: string
    enter_mobile: string
    remark: string
  }
  allot_goods: AllotGoods[]
  allot_step: { step_text: string; name: string; create_time: string; remark: string }[]
  /** whom to ask at the main shop */
  shop: StockHolders['shop']
}

export interface AllotGoods extends Omit<StockGoods, 'title' | 'sale_stock' | 'diy_unit'> {
  kx_id: Scalar
  title?: string
  goods_title?: string
  /** asked for, and really sent */
  allot_stock: Scalar
  allot_real_stock: Scalar
  buy_price: Scalar
  /** what is typed as sent, and its unit */
  stock?: Scalar
  diy_unit?: string
}

/** What a buyer has sent back, until somebody puts it away. */
export interface StrandedGoods extends Omit<PostedGoods, 'title' | 'remark' | 'goods_price'> {
  type: Scalar
  order_no: string
  order_id: Scalar
  stock: Scalar
  diy_unit?: string
}

/** A goods, or one of its options, as one holder has it in stock. */
export interface StockGoods {
  id: Scalar
  goods_id: Scalar
  option_id: Scalar
  title: string
  thumb: string
  option_title: string
  type: Scalar
  type_text: string
  goods_price: Scalar
  cost_price: Scalar
  goods_code: string
  /** the barcode */
  product_sn: string
  real_stock: Scalar
  sale_stock: Scalar
  /** 1 is a large size (大码), which documents don't take */
  size_type?: Scalar
  diy_unit: string
}

/** A page of the goods of a holder, and the names of their kinds. */
export interface StockGoodsList extends Rows<StockGoods> {
  type_list?: Record<string, string>
}

/** Where one goods stands: in `list` is what has changed its stock. */
export interface StockGoodsLog extends Rows<StockMovement> {
  goods_info: Pick<
    StockGoods,
    'type_text' | 'goods_code' | 'product_sn' | 'option_title' | 'cost_price' | 'real_stock' | 'sale_stock'
  > & { goods_title: string; warehouse: string; deliver_stock: Scalar; retention_stock: Scalar }
}

/** A line of a document that is being written: the goods, and what was typed. */
export interface DraftLine extends StockGoods {
  /** the quantity, in `diy_unit` where the goods is weighed */
  stock: Scalar
  /** a piece, on its way in */
  price: Scalar
  /** a piece, between stores */
  buy_price: Scalar
  remark: string
}

/** A package whose content is checked against its order. */
export interface PackageRecord {
  id: Scalar
  order_no: string
  express_sn: string
  /** the express company's */
  name: string
  buyer_name: string
  buyer_mobile: string
  address_full: string
  order_goods: { thumb: string }[]
  /** an after-sale case is open */
  refund_type?: Scalar
  /** 2 has been checked */
  pennoro_inspector?: Scalar
}

/** A package and what has to be in it. */
export interface PackageContent {
  package: { express_sn: string; express_type_text: string; store_id: Scalar; shop_id: Scalar }
  goods_list: (Pick<StockGoods, 'id' | 'thumb' | 'title' | 'option_title' | 'goods_code' | 'product_sn'> & {
    total: Scalar
  })[]
}

type GoodsQuery = Search & Partial<Holder>
/** Goods that go from one store to another, or lie in a package. */
type GoodsFilters = Filters<'type' | 'store_out_id' | 'store_enter_id' | 'create_time' | 'package_id'> & {
  is_store?: boolean
}
export type DocumentQuery = Paging & Partial<Holder> & Filters<'stock_no' | 'create_time'>

/** Whose stock is changed. */
interface Owner {
  store_id?: Scalar
  shop_id?: Scalar
}

/** Documents as they are written, each with its lines. */
interface StockPaper extends Owner {
  sub?: boolean
  remark: string
  stock_list?: object[]
}
/** Who has counted what. */
interface CountPaper extends Owner {
  name?: string
  mobile?: string
  remark: string
  goods_list?: object[]
}
/** Who sends what to whom. */
interface AllotPaper extends Partial<Record<`${'out' | 'enter'}_${'name' | 'mobile'}`, string>> {
  store_out_id?: Scalar
  store_enter_id?: Scalar
  /** of a purchase from the main shop */
  type?: 1
  remark: string
  stock_list?: object[]
}
export type PaperBody = StockPaper & CountPaper & AllotPaper

/** The next step of a transfer or a purchase. */
export interface AllotStep extends Pick<AllotPaper, 'type' | 'out_name' | 'out_mobile' | 'remark'> {
  /** several from the list */
  id: Scalar | Scalar[]
  status: number
  goods_list?: object[]
}

const pennoro = '/shop/apps/pennoro/manage'

export const inventoryHomeInfo = get<{ total: StockTotals }, Partial<Holder>>(`${pennoro}/goods/get-total`)
export const stockList = get<StockHolders>(`${pennoro}/stock/warehouse`, { lists: ['store_list', 'merch_list'] })
export const getGoodsList = get<StockGoodsList, GoodsQuery & GoodsFilters>(`${pennoro}/goods/list`, listed)
export const getRecycleGoodsList = get<StockGoodsList, GoodsQuery>(`${pennoro}/goods/recycle`, listed)
export const getDelGoodsList = get<StockGoodsList, GoodsQuery>(`${pennoro}/goods/del-list`, listed)
export const getGoodsLog = get<StockGoodsLog, Paging & Of & { stock_no: string }>(`${pennoro}/goods/get-log`, {
  ...listed,
  about: 'goods_info',
})

export const getStockList = get<StockDocuments, DocumentQuery & Filters<'type'>>(`${pennoro}/stock/list`, listed)
export const setStockAdd = adds<object, StockPaper>(`${pennoro}/stock/add`)
export const getStockDetail = get<StockDocumentDetail, Search & Of>(`${pennoro}/stock/detail`, {
  ...listed,
  about: 'info',
})
export const getDeliveryList = get<StockDocuments, DocumentQuery & Filters<'type'>>(
  `${pennoro}/stock/delivery-list`,
  listed,
)
export const setStockDelivery = adds<object, StockPaper>(`${pennoro}/stock/delivery`)
export const setStockBreakage = adds<object, StockPaper>(`${pennoro}/stock/breakage`)

export const getAwaitList = get<Rows<StrandedGoods>, GoodsQuery>(`${pennoro}/await/list`, listed)
export const getAwaitDisposeList = get<Rows<StockDocument>, DocumentQuery>(`${pennoro}/await/dispose`, listed)
export const postawaitEnter = adds<
  object,
  { type: 0 | 1; is_bath: boolean; remark: string; max_stock: Scalar; list: object[] } & Owner
>(`${pennoro}/await/enter`)

export const getTransferList = get<
  AllotDocuments,
  Paging & Filters<'stock_no' | 'status' | 'store_out_id' | 'store_enter_id' | 'create_time' | 'type'>
>(`${pennoro}/allot/list`, { lists: ['list', 'store_list'] })
/** The server refuses a step that the document has behind it. */
export const setAllotAudit = post<object, AllotStep>(`${pennoro}/allot/audit`)
export const allotCreate = adds<object, AllotPaper>(`${pennoro}/allot/create`)
export const getAllotOne = get<AllotDetail, Of & { keywords: string; type?: 1 }>(`${pennoro}/allot/get-one`, {
  lists: ['allot_goods', 'allot_step'],
  about: 'allot',
})

export const getCheckList = get<CountDocuments, DocumentQuery & Filters<'uid'>>(`${pennoro}/check/list`, {
  lists: ['list', 'user_list'],
})
export const getCheckDetail = get<CountDetail, Search & Of>(`${pennoro}/check/get-one`, { ...listed, about: 'info' })
/** It sets the stock, but repeated it undoes what was sold since. */
export const setCheckAdd = adds<object, CountPaper>(`${pennoro}/check/add`)
export const getAheadList = get<Rows<CountSheet>, Paging & Partial<Holder> & { name?: string }>(
  `${pennoro}/check/ahead-list`,
  listed,
)
export const getAheadDetails = get<{ data: { goods_list?: Omit<DraftLine, 'price' | 'buy_price'>[] } }, Of>(
  `${pennoro}/check/edit-ahead`,
  { lists: ['data.goods_list'] },
)

export const getInspectorList = get<{ list: PackageRecord[] }, Paging & Filters<'express_sn' | 'express_sn_exact'>>(
  `${pennoro}/inspector/manage-list`,
  listed,
)
export const beginInspector = get<PackageContent, Of>(`${pennoro}/inspector/begin-inspector`, {
  lists: ['goods_list'],
  about: 'package',
})
/** Counts a piece as checked each time; `beginInspector` takes all of them back. */
export const inspector = get<{ id: Scalar }, Of & { goods_id: Scalar }>(`${pennoro}/inspector/inspector`)
/** The package says afterwards that it was checked. */
export const inspectorFinish = post<object, Of>(`${pennoro}/inspector/finish`)
