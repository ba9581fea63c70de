import type { OrderGoodsLine, OrderRecord } from './order'
import type { CarrierNotice } from './order-detail'
import type { ExpressCompany } from './order-shipping'
import type { Sorted } from './sortation'

/** 1 refund only, 2 return and refund, 3 exchange. */
export type OrderRefundType = '1' | '2' | '3'

/**
 * 0 applied, -1 refused, -2 withdrawn, 1 finished, 3 agreed, 4 the buyer has sent the goods back, 5 the shop has sent
 * new ones.
 */
export type OrderRefundStatus = '0' | '-1' | '-2' | '1' | '3' | '4' | '5'

/** Something that was done in a case. */
export interface OrderRefundRecord {
  role_text: string
  create_time: string
  step_name: string
  /** label to value */
  detail?: Record<string, string>
  images?: string[]
}

/** The payments of a presale. */
export interface PresellInfo {
  deposit_out_trade_no?: string
  balance_payment_out_trade_no?: string
  deposit_pay_type_text?: string
  balance_payment_pay_type_text?: string
}

/** An after-sale case. A time of zeros is unset. */
export interface OrderRefund {
  id: number
  type: OrderRefundType
  type_name: string
  status: OrderRefundStatus
  /** 1 to 5 */
  step: string
  step1_time?: string
  step2_time?: string
  step3_time?: string
  /** when the shop refused what came back */
  step3_saler_time?: string
  step4_time?: string
  finish_time?: string
  apply_price: string
  /** kept back for gift packages */
  service_price?: string
  real_price?: string
  /** freight that is given back too */
  dispatch_price?: string
  content?: string
  refund_no: string
  vs_aftersale_order_id?: string
  /** how the goods came back */
  express_name?: string
  express_sn?: string
  /** how the new ones went out */
  saler_express_name?: string
  saler_express_sn?: string
  goods_info: OrderGoodsLine & { goods_type?: number | string }
  /** the lines of a case that covers the whole order */
  all_goods_info?: OrderGoodsLine[]
  order_info: OrderRecord & { trade_no?: string }
  presell_info?: PresellInfo | null
  is_carrier_order?: number
  old_have_freight?: number
  record_list?: OrderRefundRecord[]
}

export interface RefundDetailReply {
  refund: OrderRefund
  supplier_data?: CarrierNotice | null
}

/** A case as the sheet that refuses it gets it. */
export type DeniedRefund = Pick<OrderRefund, 'id' | 'type_name' | 'apply_price'>

/** A case as the sheet that agrees to it gets it. */
export interface AllowedRefund extends DeniedRefund {
  service_price?: string
  /** 0 for the whole order */
  order_goods_id: number
  /** the amount stands */
  is_videoshop_aftersale?: number
  order_address_full?: string
  step: string
}

export interface RefundAddress {
  id: number | string
  address_full: string
}

export interface RefundAllowReply {
  refund: AllowedRefund
  express: ExpressCompany[]
  refund_address: RefundAddress[]
  refund_address_default_id?: number | string
}

/** What the shop agrees to: it pays back, says where the goods go first, or sends new ones. */
export interface RefundAgreement {
  id: number
  refund_price: number | string
  address_id?: string
  new_refund_address?: object
  express_id?: number | string
  express_sn?: string
  /** 1 although the goods don't exist any more */
  still: number
}

/** A refund of single lines. */
export interface PartialRefund {
  id: number
  refund_info: { title: string; option_title?: string; total: number }[]
  refund_price: string
  /** who made it */
  name: string
  create_time: string
}

/** A line of an order that can still be refunded in part. */
export interface RefundableLine {
  id: number
  goods_id: number
  option_id: number
  title: string
  option_title?: string
  thumb: string
  type: number | string
  total: number | string
  /** units that were refunded before */
  refund_count: number | string
  /** paid for the whole line */
  price: string
  can_refund_count: number | string
  can_refund_price: number | string
  /** above 0: the line has an after-sale case */
  refund_status: number
}

export interface SingleRefundReply {
  order_goods: RefundableLine[]
  can_refund_dispatch: boolean
  can_refund_dispatch_price: number | string
}

/** What is refunded of a line. */
export interface RefundItem {
  order_goods_id: number
  option_id: number
  total: number
  goods_id: number
  all_total: number
  price: number
  pay_price: string
  refund_all: 0 | 1
  title: string
  option_title?: string
  refund_price: number
}

/** A line that waits to be picked up. */
export interface PickupLine extends Sorted {
  id: number
  title: string
  thumb: string
  option_title?: string
  total: number
  refund_status?: number
  /** goods type; 18 is sold by weight */
  type: number
  can_send_count: number
  /** of one unit */
  weight?: number | string
  unit?: string
  pay_price_unit?: string
  real_weight?: number | string
}
