import { adds, get, listed, post } from './endpoint'
import type { Of, Paging, Rows, Scalar } from './endpoint'
import type { OrderGoodsLine, OrderRecord, OrderStaff } from './order'
import type { Sorted } from './sortation'

/** What the desk writes off, as the histories tell it apart. */
export type VerifyRecordKind =
  'selffetch' | 'timegoods' | 'bookingGoods' | 'coupon' | 'hotel' | 'giftpackage' | 'bookease' | 'deliverwater'

export interface VerifyAddOn {
  id: number
  name: string
  /** "0.00" is free */
  price: string
}

export interface VerifyLine extends OrderGoodsLine, Sorted {
  option_name?: string
  /** what was paid for one unit */
  pay_price_unit?: string
  can_send_count: number
  /** of one unit */
  weight?: number
  attach?: (VerifyAddOn & { buy_total: number })[]
  /** what the customer takes along: set by the desk, changed on the confirm page */
  real_weight?: number | string
}

export interface FormRow {
  title: string
  value: string
}

export interface BookedService {
  id: number
  status_text: string
  start_time: string
  account?: Omit<OrderStaff, 'mobile'> | null
  /** the buyer's answers, a JSON text of `FormRow`s */
  data_form?: string
}

/** An order as the desk's lookup answers it. */
export interface VerifyOrder extends OrderRecord {
  order_id: number
  order_goods: VerifyLine[]
  scrm_price_name?: string
  /** the price difference of weighed goods is refunded */
  refund_or_supplement?: number
  address_info?: Partial<
    Record<'province' | 'city' | 'area' | 'detail' | 'name' | 'opening_day_text', string> & {
      lat: number | string
      lng: number | string
    }
  >
  address_province?: string
  address_city?: string
  address_area?: string
  address_detail?: string
  /** `data_form` is encoded twice: the JSON text of a JSON text of `FormRow`s */
  booking_info?: { code_type?: number; code_count?: number; data_form?: string }
  booking_message_type?: number
  bookease_specific?: BookedService | null
  intake_info?: { user: string[]; mobile: string }
  room_price_detail?: {
    date: { date: string; price: string; total: number }[]
    subtotal: string
    total: string
  }
}

export interface VerifyCoupon {
  title: string
  /** 0 takes `amount` off, any other is a rate */
  type: number
  amount: string
  /** the order amount from which it applies */
  enough: string
}

export interface VerifyTicket {
  title: string
  thumb: string
}

/** A count or time card. */
export interface TimeGoodsWriteOffInfo {
  id: number
  shop_id: number
  store_id: number
  image: string
  name: string
  option_name: string
  attach: (VerifyAddOn & { total: number })[]
  order_no: string
  order_status_text: string
  order_type_text: string
  create_from: number
  create_from_text: string
  pay_type: string
  pay_type_text: string
  store_name: string
  shop_name: string
  effective_time: string
  is_limit_times: number
  original_times: number
  /** uses left */
  times: number
  used_times: number
  last_time: string
  writeoff_times_type: number
  /** the least time between two uses, in days or else in hours */
  time_space: number
  cycle_time_type: number
  can_write_off: number
}

export interface GiftpackageWriteOffDetail {
  id: number
  title: string
  thumb: string
  /** 0 without limit, 1 from start to end, 2 until the end */
  time_type: number
  start_effective_time: string
  end_effective_time: string
  buyer_name: string
  buyer_mobile: string
  write_off_stores: { id: number; name: string }[]
  /** `status` 1: the code can't be written off now, and why */
  verification_msg: { status: number; msg: string }
}

export interface GiftpackageWriteOffCode {
  id: number
  used_write_off_code: string
  /** 1 when it is written off */
  status: number
}

interface LookupParams {
  /** 1 repeats a lookup that the server has asked to be confirmed */
  other: number
}

const shop = '/shop/manage'
const apps = '/shop/apps'

// lookups of the desk; the server may ask for a confirmed repeat with `other` 1
export const getSelfVerifyInfo = get<VerifyOrder, LookupParams & { finish_code: string }>(
  `${shop}/order/verify/finish`,
  { lists: ['order_goods'] },
)
export const getCouponVerifyInfo = get<{ coupon: VerifyCoupon }, LookupParams & { code: string }>(
  `${shop}/member/coupon/get-verify-info`,
  { about: 'coupon' },
)
export const getTimeGoodsSelfVerifyInfo = get<{ data: TimeGoodsWriteOffInfo }, LookupParams & { code: string }>(
  `${apps}/timegoods/manage/check/writeoff-info`,
  { about: 'data' },
)
export const getDeliverwaterVerifyInfo = get<
  { data: { ticket: VerifyTicket } },
  LookupParams & { finish_code: string; code: string }
>(`${apps}/deliverwater/manage/tickets/get-verify-info`, { about: 'data' })
export const writeOffDetailByCod = get<{ data: GiftpackageWriteOffDetail }, { code: string; other?: number }>(
  `${apps}/giftpackage/manage/order/write-off-detail-by-code`,
  { about: 'data', lists: ['data.write_off_stores'] },
)

// write-offs
export const postSelfVerifyInfoElse = post<
  object,
  {
    finish_code: string
    order_id: number
    not_synchronize_wxapp: number
    /** line id to weight */
    order_goods_weight: Record<string, number>
  }
>(`${shop}/order/verify/finish`, { toast: false })
export const bookingUse = adds<object, { finish_code: string; order_id: number; times: number }>(
  `${apps}/booking/manage/index/finish-mobile`,
)
export const couponConfirmVerify = post<object, { code: string }>(`${shop}/member/coupon/confirm-verify`)
export const deliverwaterTicketsConfirmVerify = post<object, { code: string }>(
  `${apps}/deliverwater/manage/tickets/confirm-verify`,
)
export type TimeCardUse = Pick<TimeGoodsWriteOffInfo, 'id' | 'shop_id' | 'store_id'> & {
  times: number | string
  remark: string
}
export const postTimeGoodsSelfVerifyInfo = adds<object, TimeCardUse>(`${apps}/timegoods/manage/check/wxapp-writeoff`)
export const oneWriteOff = post<object, { id: number; store_id: number | string; remark: string }>(
  `${apps}/giftpackage/manage/order/write-off`,
)
export const getWriteOffDetail = get<
  {
    data: { merch_name: string; thumb: string; title: string }
    gift_package_list: GiftpackageWriteOffCode[]
  },
  Of & { order_id: Scalar }
>(`${apps}/giftpackage/manage/order/write-off-detail-son`, { about: 'data', lists: ['gift_package_list'] })

export interface BucketReturn {
  id: number | string
  retrieve_bucket_count: number | string
  /** 1 the shortfall was settled offline, 0 none is to be settled */
  retrieve_bucket_operate: number
  retrieve_bucket_describe: string
  not_synchronize_wxapp?: number
}

export const orderFetchElse = post<object, BucketReturn>(`${shop}/order/op/fetch`)
export const orderFinish = post<object, BucketReturn & { password?: string }>(`${shop}/order/op/finish`)

/** The rows of a history with counters come in pages that the server counts. */
export interface VerifyLog<Row> {
  list: Row[]
  page: number
  pageCount: number
}

/** Write-offs of today and of the last days; each application has names of its own for them. */
export interface VerifyStatistics {
  today?: number
  seven?: number
  day_7?: number
  fourteen?: number
  day_14?: number
  thirty?: number
  day_30?: number
}

export interface UsedBy {
  nickname: string
  realname: string
  mobile: string
  store_name: string
  verify_user: string
  used_time: string
}

export type CouponVerifyRecord = VerifyCoupon & UsedBy
export type TicketVerifyRecord = { ticket: VerifyTicket } & UsedBy

export interface GiftpackageVerifyRecord {
  id: number
  goods_thumb: string
  goods_title: string
  used_write_off_code: string
  /** the gift within the package */
  title: string
  written_off_store_name: string
  write_off_time: string
  nickname: string
  buyer_name: string
  buyer_mobile: string
  order_no: string
  remark: string
}

export interface TimeGoodsVerifyRecord {
  order_id: number
  order_no: string
  create_time: string
  image: string
  name: string
  option_name: string
  /** 1 used up, 2 expired */
  status: number
  is_limit_times: number
  surplus_times: number
  original_times: number
  /** uses taken by this write-off */
  times: number
  write_off_time: string
  effective_time: string
  remark: string
}

export interface BookingVerifyRecord {
  order_id: number
  order_no: string
  create_time: string
  thumb: string
  title: string
  verify_code: string
  booking_option_title: string
  day_time_info: string
  hour_time_info: string
  /** 2 expired */
  status: number
  writeoff_time: string
}

export interface BookeaseVerifyRecord {
  order_id: number
  order_no: string
  create_time: string
  goods_thumb: string
  goods_title: string
  base_code: string
  start_time: string
  verify_time: string
  /** who served */
  avatar: string
  name: string
  /** who wrote it off */
  user_name: string
}

export interface VerifiedLine {
  goods_id: number
  thumb: string
  title: string
  option_title: string
  total: number
  /** goods type; 18 is sold by weight */
  type: number
  weight_send?: number
  unit?: string
  price_unit?: string
}

/** A picked-up order, or a hotel stay (`type` 10) with its lines under another name. */
export interface OrderVerifyRecord {
  id: number
  order_no: string
  create_time: string
  type: string
  goods_info?: VerifiedLine[]
  order_goods?: VerifiedLine[]
  writeoff_time?: string
  intake_start_date?: string
  intake_end_date?: string
  buyer_name: string
  buyer_mobile: string
  goods_num: number
  pay_price: string
  pay_type: string
  NZD_price?: number | string
}

export const couponVerifyLog = get<Rows<CouponVerifyRecord>, Paging>(`${shop}/member/coupon/get-verify-logs`, listed)
export const deliverwaterVerifyLog = get<Rows<TicketVerifyRecord>, Paging>(
  `${apps}/deliverwater/manage/tickets/get-verify-logs`,
  listed,
)
export const writeOffLog = get<Rows<GiftpackageVerifyRecord>, Paging & { status: 1 }>(
  '/shop/apps/giftpackage/manage/index/write-off-log',
  listed,
)
/** The keywords go out under both names. */
export interface LogQuery extends Paging {
  search?: string
  keyword?: string
}
export const selfVerifyLog = get<VerifyLog<OrderVerifyRecord>, LogQuery>(`${shop}/order/verify/verify-log`, listed)
export const timeGoodsselfVerifyLog = get<
  VerifyLog<TimeGoodsVerifyRecord>,
  LogQuery & { member_id?: Scalar; status?: Scalar }
>(`${apps}/timegoods/manage/check/list`, listed)
export const bookingGoodsselfVerifyLog = get<VerifyLog<BookingVerifyRecord>, LogQuery>(
  `${apps}/booking/manage/index/listbookingmobile`,
  listed,
)
export const hotelVerifyLog = get<VerifyLog<OrderVerifyRecord>, LogQuery>(
  `${apps}/hotel/manage/order/verify-records`,
  listed,
)
export const bookeasefVerifyLog = get<VerifyLog<BookeaseVerifyRecord>, LogQuery>(
  `${apps}/bookease/manage/order/verify-list`,
  listed,
)

export const verifyCount = get<VerifyStatistics>(`${shop}/order/verify/verify-count`)
export const timeGoodsverifyCount = get<VerifyStatistics>(`${apps}/timegoods/manage/check/statistics`)
export const bookingGoodsverifyCount = get<VerifyStatistics>('/shop/apps/booking/manage/index/liststatistic')
export const hotelVerifyCount = get<VerifyStatistics>('/shop/apps/hotel/manage/order/verify-count')
export const bookeaseVerifyCount = get<VerifyStatistics>(`${apps}/bookease/manage/order/verify-count`)
