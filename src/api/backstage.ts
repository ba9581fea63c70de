import type { AttachGroup, ChoiceOption, ChoiceSpec, DispatchModes } from './goods'
import type { CategoryNode, Named } from './goods-form'
import { adds, get, listed, post } from './endpoint'
import type { Filters, Paging, Rows, Scalar } from './endpoint'

/** Orders that staff place for a member. The orders that pay for a Douyin coupon have the same records. */

/** A goods that can be ordered. */
export interface GoodsPickRow {
  id: Scalar
  title: string
  thumb: string
  /** goods type code, as a text */
  type: Scalar
  /** "0" has no options */
  has_option: Scalar
  is_carrier_goods?: boolean | Scalar
  price: string
  sales: Scalar
  stock: Scalar
  merch?: { name?: string } | null
  dispatch_mode: DispatchModes
  additional_specs?: AttachGroup[] | null
}

export interface GoodsPickReply extends Rows<GoodsPickRow> {
  group_list?: Named[]
  category_list?: CategoryNode[]
}

export interface GoodsPickOption extends ChoiceOption {
  goods_id: Scalar
  title: string
  price: Scalar
  thumb?: string
}

/** The options of a goods; `default_options` are the ids of the items that are chosen in advance. */
export interface GoodsOptionReply {
  specs?: ChoiceSpec[]
  option?: GoodsPickOption[]
  default_options?: string
}

/** A chosen add-on of a goods in the order. */
export interface AttachChoice {
  attach_id: Scalar
  attach_item_id: Scalar
  name: string
  price: string
  /** for each unit of the goods, or in all */
  total: number
  /** what is charged */
  buy_total: number
  increase_type?: Scalar
  multi?: Scalar
  quantity_type?: Scalar
}

/** A chosen goods. */
export interface SelectedGoodsEntry {
  goods_id: Scalar
  /** the option's, 0 without options */
  id: Scalar
  /** the goods', where the option has a title of its own */
  name?: string
  title: string
  price: Scalar
  quantity: number
  /** of the whole line: the deal price, once the order has been priced */
  total: Scalar
  /** the same as the clerk has agreed it for this quantity: it holds whenever the goods are priced anew */
  agreed?: number
  stock: Scalar
  thumb?: string
  type?: Scalar
  has_option: Scalar
  dispatch_mode: DispatchModes
  attach: AttachChoice[]
}

/** A line as it is built from a chosen goods, and as the priced order has it. */
export interface BackstageGoodsLine {
  goods_id: Scalar
  option_id?: Scalar
  total?: number
  price_unit?: Scalar
  name?: string
  /** of the whole line, by the order */
  price?: Scalar
  title?: string
  option_title?: string
  attach?: string | AttachChoice[]
  auto_delivery?: Scalar
}

/** Province, city and district, by name and by code. */
export interface Regions {
  province: string
  city: string
  area: string
  province_code: Scalar
  city_code: Scalar
  area_code: Scalar
}

export interface AddressInfo extends Regions {
  address: string
  card: Scalar
}

export interface BackstageOrderParams {
  /** see `dispatchType`, and 0 for goods that go nowhere */
  dispatch_type: Scalar
  goods_info: BackstageGoodsLine[]
  source: 'backstage'
  member_id: Scalar
  /** 1 prices by what the member is entitled to */
  member_discount_type: 0 | 1
  /** the chosen pickup point's */
  address_id?: Scalar
  address_info?: AddressInfo
  buyer_name?: string
  buyer_mobile?: string
  dispatch_price?: Scalar
  calculate_dispatch?: 0 | 1
  refresh_dispatch_price?: 1
}

/** An order as the server has priced it. Some fields arrive by shop. */
export interface BackstageOrder {
  shop_ids: Scalar[]
  type: Scalar
  member_id: Scalar
  goods_info: BackstageGoodsLine[]
  card?: Scalar
  goods_price: Scalar
  goods_attach_price: Scalar
  dispatch_price: Scalar
  pay_price: Scalar
  cash_pledge?: { name: string; payPrice: Scalar }[] | null
  dispatch_message?: string
  dispatch_mode?: DispatchModes | ''
  [field: string]: unknown
}

export interface BackstageCalculateResult {
  order: BackstageOrder
  address?: { province_code: Scalar; city_code: Scalar; area_code: Scalar; address: string } | null
}

export interface SubmitReply {
  order: { id: Scalar }
}

export interface MemberAddress extends Regions {
  id: Scalar
  name: string
  mobile: string
  address: string
  is_default: Scalar
}

/** What was read from a pasted address. */
export interface SmartAddressResult extends Regions {
  name: string
  mobile: string
  street: string
}

export interface PickupPoint {
  id: Scalar
  name: string
  logo?: string
  address?: string
}

export type GoodsPickQuery = Paging &
  Filters<'title' | 'status' | 'type' | 'group_ids' | 'category_ids' | 'shop_id' | 'has_carrier_goods'>

const manage = '/shop/apps/backstage/manage/index'

export const backstageGetGoods = get<GoodsPickReply, GoodsPickQuery>(`${manage}/get-goods`, {
  lists: ['list', 'group_list', 'category_list'],
})
export const backstageGetGoodsOption = get<GoodsOptionReply, { goods_id: Scalar }>('/shop/manage/goods/get-option')
export const backstagePostCalculate = post<BackstageCalculateResult, BackstageOrderParams>(`${manage}/calculate`, {
  about: 'order',
})
export const backstageGetManageAddress = get<{ data: { list: MemberAddress[] } }, { member_id: Scalar; type: 0 | 1 }>(
  `${manage}/get-member-address`,
  { lists: ['data.list'] },
)
export const backstagePostSubmit = adds<SubmitReply, BackstageOrderParams>(`${manage}/submit`)
export const backstagePostAddressSmart = post<{ result: SmartAddressResult }, { address: string }>(
  `${manage}/address-smart`,
  { about: 'result' },
)
export const backstageGetStore = get<{ list: PickupPoint[] }, { member_id: Scalar }>(`${manage}/get-store`, listed)
