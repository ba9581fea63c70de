import type { Scalar } from './goods-form'

/** In which view of the orders their goods are picked. */
export const sortMode = { order: 1, goods: 2, customer: 3, pickup: 4 } as const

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
