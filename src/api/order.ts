/**
 * The order as the server sends it, to the order pages and to the verification desk alike. `status`, `type`,
 * `order_type` and `pay_type` are decimal texts; money is a text with two decimals; labels are the server's own.
 */
export type OrderStatus = '0' | '1' | '1.5' | '2' | '3' | '-1'

/** What the server allows to be done with the order. */
export interface OrderActionFlags {
  pay_able: number
  send_able: number
  receive_able: number
  selffetch_able: number
  close_able: number
  change_price_able: number
  can_refund_once: number
  can_pay_balance: number
}

export interface OrderGoodsLine {
  id: number
  title: string
  thumb: string
  option_title?: string
  /** the booked slot of a booking */
  booking_option_title?: string
  total: number
  price_unit: string
  /** goods type; 18 is sold by weight */
  type: number
  unit?: string
  weight_total?: number
  weight_send?: number
  diy_unit?: string
  /** 1 a case is open, 2 it is settled */
  refund_status?: number
  refund_id?: number
  attach_order_info?: { id: number; attach_item_info: { name: string; price: string }; buy_count: number }[]
  goodsForm?: { content: unknown }
  is_gift?: number
  goods_count?: number
}

export interface DeliverWater {
  sale_type: 'online' | 'ticket' | 'paper'
  bucket: { title: string; price: string; thumb: string }
  member_need_bucket: number
  deliver_water_bucket_price: string
  need_layer: number
  layer_floor: number
  deliver_water_layer_price: string
  /** empty buckets that the buyer must hand back */
  bucket_count: number
  retrieve_bucket_count?: number
  retrieve_bucket_operate?: number
  retrieve_bucket_describe?: string
}

export interface GiftpackageOrder {
  /** 0 without limit, 1 from start to end, 2 until the end */
  time_type: 0 | 1 | 2
  start_effective_time?: string
  end_effective_time?: string
  list: unknown[]
}

export interface OrderRecord extends OrderActionFlags {
  id: number
  order_no: string
  status: OrderStatus
  status_text: string
  /** kind of the goods */
  type: string
  type_text: string
  /** sales activity or channel kind */
  order_type: string
  pay_type: string
  pay_type_text: string
  /** 1 express, 2 self-pickup, 3 city delivery */
  dispatch_type: number
  dispatch_type_text: string
  create_from: number
  create_from_text: string
  create_time: string
  pay_time: string
  pay_price: string
  dispatch_price: string
  price_original: string
  change_price: string
  extra_price_package: Record<string, string>
  member_nickname: string
  buyer_name: string
  buyer_mobile: string
  remark_buyer: string
  expect_send_time?: string
  gen_num?: string
  quick_channel_name?: string
  merch?: { name: string } | null
  is_carrier_order?: number
  is_supplier_order?: number
  NZD_price?: number | string
  goods_count?: number
  order_goods?: OrderGoodsLine[]
  intake_start_date?: string
  intake_end_date?: string
  deliver_water?: DeliverWater
  giftpackage_order?: GiftpackageOrder
  remark_num: number
  groups_success?: number
  sortation_in_progress?: number
  has_weight_goods?: number
  is_visul_gift?: number
  city_distribution_status?: number
  city_distribution_is_sent?: number
  deposit_is_pay?: number
  balance_payment_is_pay?: number
}

/** Shop switches beside the orders of a reply; a missing one is on. */
export interface MerchantOrderSwitches {
  confirm_pay?: number
  refund?: number
  single_refund?: number
}
