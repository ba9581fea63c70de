import type { Scalar } from './goods-form'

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
