import type { Sorted } from './sortation'

/** A company that carries parcels. */
export interface ExpressCompany {
  id: number | string
  name: string
}

/** A way in which the shop delivers in its city; 8 is a platform that calls couriers. */
export interface CityMethod {
  type: number | string
  name: string
}

/** A line of an order that waits to be shipped. */
export interface ShipLine extends Sorted {
  id: number
  title: string
  thumb: string
  option_title?: string
  total: number
  /** units that have left the shop */
  send_count?: number
  /** 1 while there is something to ship */
  can_send: number
  can_send_count: number
  /** goods type; 18 is sold by weight */
  type: number
  /** of one unit */
  weight?: number | string
  unit?: string
  pay_price_unit?: string
  /** above 0: an after-sale case is open */
  refund_status?: number
  package_status?: string
}

/** 1: nothing can be carried to the address; else it takes longer. */
export interface DistributionLimit {
  create_order_switch: number | string
}

interface ShipForm {
  order_goods: ShipLine[]
  buyer_name: string
  buyer_mobile: string
  address: string
  /** 1: the price of missing weight is given back */
  refund_or_supplement?: number
  limit_distribution?: DistributionLimit | null
  /** the shop ships through its ERP */
  erp321?: number
}

export type ShipFormReply = ShipForm &
  ({ is_city_distribution: 0; express: ExpressCompany[] } | { is_city_distribution: 1; express: CityMethod[] })

/** How a parcel travels. */
export interface ExpressForm {
  /** "0" with a carrier, "1" without */
  no_express: number | string
  express_id: number | string
  express_sn: string
}

/** What is typed and chosen on the shipping page. */
export interface SendForm extends ExpressForm {
  remark: string
  city_distribution_type: string
  dispatch_mode: number | string
  logistic: (number | string)[]
}

export interface ShippingRequest extends SendForm {
  id: number | string
  /** line id to units */
  order_goods_id: Record<string, number>
  /** line id to weight */
  order_goods_weight: Record<string, number>
  is_retry: string
  subpackage: 1
  /** 2 is no */
  contains_gift: 1 | 2
  not_synchronize_wxapp: number
}

/** What leaves the shop: some of the goods, or what virtual goods deliver, as one text. */
export type ShipmentBody = ShippingRequest | { id: number | string; content: string }

/** What virtual goods deliver for one unit. */
export interface VirtualDeliveryContent {
  title: string
  content: string
}

/** What the couriers of the platform ask. */
export interface AggregatorQuote {
  min_price: number | string
  max_price: number | string
  detail: { logistic: number | string; name: string; amount: number | string }[]
}

export interface TrackingRecord {
  step?: string
  status_text?: string
  date_time?: string
  create_time?: string
}

export interface TrackingReply {
  express_name?: string
  express_sn?: string
  /** newest first */
  express?: TrackingRecord[] | { data?: TrackingRecord[] } | null
}

/** A package whose way can still be changed. */
export interface ChangeSendPackage extends ExpressForm {
  id: number
  order_id: number
  remark: string
}

/** A gift of a package, as its order lists it for the counter. */
export interface GiftWriteOffLine {
  id: number
  title: string
  thumb: string
  write_off_code: string
  /** the merchant */
  name: string
  /** 0 is open */
  status: number | string
  /** where it may be written off */
  write_off_stores: { id: number | string; name: string }[]
}

export interface GiftWriteOffForm {
  setting?: { time_type: number; start_effective_time?: string }
  list: GiftWriteOffLine[]
}
