import type { Scalar } from './goods-form'

/** Whose stock is meant: the main shop's, one of its stores' or a merchant's. */
export const holderKey = { shop: '0', store: 'store_id', merchant: 'merch_id' } as const

export interface InventoryScope {
  search_key: (typeof holderKey)[keyof typeof holderKey]
  /** empty for the main shop, else the store's id or the merchant's shop id */
  search_id: Scalar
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
