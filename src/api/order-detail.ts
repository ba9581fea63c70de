import type { MerchantOrderSwitches, OrderGoodsLine, OrderRecord } from './order'

/** The order of its own page: what the lists don't get. */
export interface DetailOrder extends OrderRecord {
  member_id: number
  /** the whole address as one text */
  address_full: string
  address_info?: OrderPlace | null
  /** 2 is carried by the shop's delivery application */
  city_distribution_type?: number
  city_distribution_type_text?: string
  finish_time: string
  /** the live room in which it was placed */
  stream_info?: { stream_name: string } | null
  /** the proof of a transfer outside the shop */
  offline_transfer?: { transfer_voucher_thumb: string; remark: string } | null
  /** where it was placed */
  store?: { is_store: number; store?: { store_name: string } | null } | null
  /** who handed it over at the counter */
  self_mention_info?: { name: string } | null
  /** given to another member */
  is_present?: number
  present_info?: { present_send_receive?: OrderMember | null } | null
  groups?: { groups_success?: number } | null
  goods_waits?: OrderGoodsLine[]
  /** what virtual goods delivered */
  auto_delivery_content?: { content: string }[]
  /** deposits */
  cash_pledge?: { name: string; payPrice: string }[]
  scrm_price_name?: string
  gift_data?: { id: number; gift_data?: { goods?: { goods_info: OrderGoodsLine; send_count: number }[] } }[]
}

export interface OrderPlace {
  lng?: number | string
  lat?: number | string
  detail?: string
  overseas_postcode?: string
}

export interface OrderMember {
  id: number
  nickname: string
}

/** What left the shop in one piece. */
export interface OrderPackage {
  id: number
  order_id: number
  /** the JSON text of a record from line id to units, or line ids with commas between them */
  order_goods_ids: string
  order_goods: (OrderGoodsLine & { send_total: number })[]
  /** 1 went without a carrier */
  no_express: number
  express_name?: string
  express_sn?: string
  edit_able?: number
  cancel_able?: number
  city_distribution_type?: string
  status_text?: string
  send_time?: string
}

/** What the shop's delivery application has noted. */
export interface DispatchLog {
  express?: { create_time: string }[]
  order_number?: string
  gen_num?: string | number
}

export interface Promoter {
  nickname?: string
  mobile?: string
  commission?: string
}

/** Who earns from the order. */
export interface OrderCommission {
  /** 0 to be credited, 1 credited, -1 none */
  commission_status: number
  commission_type?: number
  commission?: (Promoter & { name: string })[]
  agent_level1?: Promoter | null
  agent_level2?: Promoter | null
  agent_level3?: Promoter | null
}

/** An order that is sold on behalf of another shop, or supplied to one. */
export interface CarrierNotice {
  type?: string
  shop_name?: string
  contacts_name?: string
  contacts_mobile?: string
  settlement_price?: string
  supplier_price?: string
  supplier_dispatch_price?: string
  /** "goods" tells no prices */
  source?: string
}

export interface BookingCode {
  id: number
  verify_code: string
  /** 0 is still to be used */
  status: number
  status_text: string
}

/** What the customer filled in with a booking: each entry is the JSON text of a list of titles and values. */
export type BookingInfo = string[]

export interface ServiceFee {
  id: number
  /** its own order */
  order_id: number
  status_text: string
  pay_price: string
  hour: number
  /** 0 minutes, 1 hours, else days */
  unit: string
}

export interface BookedService {
  id: number
  base_code: string
  /** 0 and 1 wait, 2 is being served, 3 has ended */
  status: number
  status_text: string
  start_time: string
  avatar?: string
  name?: string
  job_start_time?: string
  job_end_time?: string
  bookease_service?: ServiceFee[]
}

/** A gift of a package. */
export interface GiftpackageItem {
  id: number
  order_id: number
  name: string
  title: string
  thumb: string
  price: string
  /** 0 unused, 1 used, 2 partly used, else expired */
  status: number
  cancelCount: number
  totalCount: number
  time_type: 0 | 1 | 2
  start_effective_time: string
  used_write_off_code: string
}

export interface TimeGoodsCard {
  id: number
  image: string
  name: string
  /** 1 has a number of uses */
  writeoff_times_type: number
  used_times: number
  original_times: number
  /** of `time_space`: 0 hours, else days */
  cycle_time_type: number
  time_space: number
  effective_time: string
  can_check: number
  is_limit_times: number
  times: number
}

/** An answer in a form that belongs to the goods. */
export interface FormAnswer {
  title: string
  type: string
  value?: string | string[] | null
}

export interface OrderDetailReply extends MerchantOrderSwitches {
  order: DetailOrder
  merch?: { name: string } | null
  goods_waits?: OrderGoodsLine[]
  package_send?: OrderPackage[]
  scrm_price_name?: string
  bookease?: { bookOrder?: BookedService[]; is_same_form?: number | string; bookease_data?: BookingInfo } | null
  bookease_parent_order?: { id: number; order_no: string } | null
  intake_data?: {
    total: number
    user: string[]
    mobile: string
    start_date: string
    end_date: string
    night: number
  } | null
  commission?: OrderCommission | null
  booking?: BookingCode[]
  booking_message_type?: number
  booking_data?: BookingInfo
  order_form_data?: { form: { name: string }; content: unknown } | null
  order_goods_form_data?: Record<string, { content: FormAnswer[] }>
  friends_pay_member?: (OrderMember & { avatar: string }) | null
  is_carrier_order?: number
  supplier_data?: CarrierNotice | null
  settlement_data?: CarrierNotice | null
  time_goods_card?: {
    list: TimeGoodsCard[]
    statistics?: { infinite: number; surplus: number; original: number }
  } | null
}

/** Uses of a count or time card that an order holds. */
export interface CardUse {
  order: string
  id: number | string
  times: number
  remark: string
}
