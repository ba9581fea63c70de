import type { Scalar } from './endpoint'

// codes of a goods that the form acts on

/** How its parameters are given. */
export const paramsType = { fixed: 0, picture: 1, template: 2, own: 3, none: 4 } as const
/** What it costs to send it. */
export const freightType = { template: 0, amount: 1 } as const
/** How many of it one person may buy. */
export const buyLimit = { none: 0, ever: 1, period: 2, own: 3 } as const
/** How long a time card counts after it was paid. */
export const cardValidity = { date: 0, days: 1, always: 2 } as const
/** Between two uses of a card. */
export const pauseUnit = { hour: 0, day: 1 } as const
/** How long the gifts of a package can be taken. */
export const giftValidity = { always: 0, range: 1, days: 2 } as const
/** What is kept of a refunded package: a share, or one that counts some days after the purchase. */
export const refundFee = { none: 0, share: 1, later: 2 } as const

export interface Named {
  id: Scalar
  name: string
}

/** A category with those under it, three levels at most. */
export interface CategoryNode {
  id: Scalar
  title: string
  parent_id?: Scalar
  children?: CategoryNode[]
}

/** One value of a spec. Its picture shows under two of the three styles, for the first spec alone. */
export interface GoodsSpecItem {
  id: Scalar
  title: string
  thumb?: string
  spec_id?: Scalar
  shop_id?: Scalar
  goods_id?: Scalar
  display_order?: Scalar
}

export interface GoodsSpec {
  /** the server's, or "new_spec_" and a time */
  id: Scalar
  title: string
  items: GoodsSpecItem[]
  shop_id?: Scalar
  goods_id?: Scalar
  display_order?: Scalar
}

/** Uses of a count/time card, where each option gives its own. */
export interface WriteOffInfo {
  writeoff_times_type: Scalar
  writeoff_times: Scalar
  cycle_time_type: Scalar
  time_space: Scalar
}

/** One combination of spec values that can be bought; `specs` holds the ids of its values, joined by ",". */
export interface GoodsOption {
  id: Scalar
  shop_id?: Scalar
  goods_id?: Scalar
  specs: string
  title: string
  option_title: string[] | string
  price: Scalar
  original_price: Scalar
  cost_price: Scalar
  stock: Scalar
  stock_warning: Scalar
  sales: Scalar
  goods_code: string
  product_sn: string
  weight: Scalar
  volume: Scalar
  thumb: string
  virtual_card_id: Scalar
  diy_unit_id?: Scalar
  writeoff_info?: WriteOffInfo
  supplier_price?: Scalar
  suggest_price_start?: Scalar
  suggest_price_end?: Scalar
  /** how the server finds the wholesale prices of an option that it doesn't know yet */
  primary_key?: Scalar
  [field: string]: unknown
}

export interface WholesalerLevel {
  id: Scalar
  title: string
}

/** Unit prices under "starting_number_1" to "starting_number_3"; the quantities they start at are the stairs. */
export type StairPrices = Record<string, Scalar>

/** Prices of one option within one level. */
export type WholesaleOptionPrice = {
  option_id: Scalar
  option_price: Scalar
  option_title: string
} & StairPrices

/** A level's prices: one record for a goods without options, else one row an option. */
export interface WholesaleLevelRule extends WholesalerLevel {
  rule: StairPrices | WholesaleOptionPrice[]
}

export interface WholesalerGoods {
  rule: WholesaleLevelRule[]
  not_wholesaler_view: Scalar
  /** starting quantities, three at most, rising */
  stair_set: Scalar[]
  wholesaler_buy_perm_levelids: Scalar[]
  wholesaler_browse_perm_levelids: Scalar[]
}

export interface GiftPackageItem {
  /** of a gift that the platform knows */
  key?: string
  thumb: { path: string }[]
  title: string
  price: Scalar
  merch_id?: Scalar
  merch_shop_id: Scalar
  /** the merchant's */
  name?: string
  write_off_stores: Scalar[]
  settlement_price: Scalar
  verification_num: Scalar
  verification_interval_num: Scalar
  /** 1 days, 2 months */
  verification_interval: Scalar
}

export interface GiftPackageSetting {
  buy_type: Scalar
  buy_type_num: Scalar
  time_type: Scalar
  start_effective_time: string
  end_effective_time: string
  day_effective_time: Scalar
  write_off_restrictions: Scalar
  daily_write_off_quantity: Scalar
  purchase_instructions: string
  refund_status: Scalar
  refund_num: Scalar
  refund_info: { service_type: Scalar; service: Scalar; num: Scalar; num_service: Scalar }
}

/** What the back office has set for a booking; the app shows it. */
export interface BookingRuleData {
  booking_day_type?: Scalar
  booking_start_day?: string
  booking_end_day?: string
  booking_week?: Scalar | number[]
  selectDay?: string[]
  booking_time?: { booking_time: string }[] | string
  booking_type?: Scalar
  booking_price_type?: Scalar
  booking_time_range?: Scalar
  [field: string]: unknown
}

/** A booked service as the back office has set it. */
export interface BookeaseData extends BookingRuleData {
  category_text?: string
  duration_num?: Scalar
  duration_type?: Scalar
  service_door?: Scalar
  service_store?: Scalar
  template_name?: string
  address_type?: Scalar
  address_info?: string
  store_type?: Scalar
  store_list?: { name: string }[]
  account_list?: { name: string }[]
}

export interface FreightRule {
  text?: string
  first_num: Scalar
  first_price: Scalar
  second_num: Scalar
  second_price: Scalar
}

/** What the supplier of a carried goods takes for the way: type "1" by weight, else by piece. */
export interface CarrierFreight {
  type?: Scalar
  uniform?: FreightRule
  areas?: FreightRule[]
  country?: FreightRule[]
}

export interface GoodsParamRow {
  param_name: string
  param_value: string
  /** "0" is a text that can be typed */
  type: Scalar
  key?: Scalar
}

/** What the supplier of a carried goods says of it. */
export interface SupplierGoods {
  type?: Scalar
  has_option?: Scalar
  supplier_price?: Scalar
  suggest_price_start?: Scalar
  suggest_price_end?: Scalar
  freight_template_id?: Scalar | null
  select_category?: { id: Scalar }[]
  select_category_id?: Scalar[] | Scalar
  options?: ({ options?: { stock: Scalar }; option_title?: unknown } & Record<string, unknown>)[]
  specs?: unknown
  dispatch?: unknown
  [field: string]: unknown
}

export interface OwningMerchant {
  shop_id: Scalar
  name: string
  audit_time?: string
  [field: string]: unknown
}

/** Everything that a goods' form is filled from. A flag that is missing is off, a list that is missing is empty. */
export interface GoodsEditReply {
  /** the goods as the back office keeps it; of a new one a few defaults */
  goods?: Record<string, unknown>
  specs?: GoodsSpec[]
  options?: GoodsOption[]
  wholesaler_goods?: Partial<WholesalerGoods>
  giftpackage_goods?: {
    list?: (Omit<GiftPackageItem, 'thumb'> & { thumb: string })[]
    setting?: Partial<GiftPackageSetting>
  }
  supplier_goods?: SupplierGoods
  supplier_data?: Record<string, unknown>
  merch?: OwningMerchant | null
  merch_goods_audit?: { audit_time?: string; refuse_reason?: string } | null
  check_goods?: Scalar
  is_carrier_goods?: Scalar | boolean
  is_supply_goods?: Scalar | boolean

  video_signal_switch?: Scalar
  video_signal_id?: Scalar
  video_id?: Scalar
  video_live_signal_switch?: Scalar
  video_live_signal_id?: Scalar

  entrust_merch_id?: Scalar
  entrust_merch_list?: Named[]
  entrust_settlement_price?: Scalar
  is_entrust_goods?: Scalar

  cate_list?: CategoryNode[]
  parent_cate_list?: CategoryNode[]
  merch_cate_list?: CategoryNode[]
  group_list?: Named[]
  merch_group_list?: Named[]
  label_list?: Named[]
  merch_label_list?: Named[]
  dispatch_list?: Named[]
  merch_dispatch_list?: Named[]
  diy_unit_list?: (Named & { unit: string })[]
  params_template?: (Named & { type: Scalar })[]
  merch_params_template?: (Named & { type: Scalar })[]
  virtual_list?: Named[]
  member_level?: Named[]
  member_card_list?: Named[]
  member_portrait_list?: Named[]
  member_label_list?: Named[]
  commission_level_list?: Named[]
  poster_list?: Named[]
  form_list?: Named[]
  cash_pledge_list?: { list?: Named[] }
  merch_list?: { shop_id: Scalar; name: string }[]
  school_list?: { id: Scalar }[]

  has_form?: Scalar
  has_giftpackage?: Scalar
  has_cash?: Scalar
  has_wholesaler?: Scalar
  has_timegoods?: Scalar
  has_store?: Scalar
  has_teambonus_range_bonus?: Scalar
  is_support_virtual?: Scalar
  is_free_dispatch?: Scalar
  is_invoice_support?: Scalar
  base_delivery_pay?: Scalar
  default_dispatch_id?: Scalar
  dispatch_mode_info?: { dispatch_mode?: Record<'express' | 'store' | 'selffetch', Scalar> }
}
