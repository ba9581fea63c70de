import type {
  BackstageCalculateResult,
  BackstageOrderParams,
  GoodsPickQuery,
  GoodsPickReply,
  PickupPoint,
  SubmitReply,
} from './backstage'
import { adds, get, listed, post } from './endpoint'
import type { Filters, Paging, Scalar } from './endpoint'
import type { MemberRecord } from './member'

/** "3" is a voucher, "4" a group-buy coupon for goods; any other is a group-buy coupon without goods. */
export const dyCouponType = { voucher: '3', goods: '4' } as const

/** A coupon that was bought on Douyin. */
export interface DyCoupon {
  id: Scalar
  code: string
  type: Scalar
  title: string
  price: Scalar
  /** units on the coupon */
  count: Scalar
  start_time: string
  end_time: string
  /** of a voucher: the most units at once, 0 without limit */
  limit_count?: Scalar
  /** who may redeem it, where not everybody may */
  member_list?: DyCouponMember[] | null
}

export interface DyCouponMember extends MemberRecord {
  /** units that this member has */
  count?: Scalar
}

/** What an order that a coupon pays for has besides. */
export interface DyOrderParams extends BackstageOrderParams {
  dycoupon_id?: Scalar
  code?: string
  count?: number
}

export interface DyWriteOffRecord {
  id: Scalar
  type?: Scalar
  coupon_title: string
  writeoff_time: string
  writeoff_count: Scalar
  price: Scalar
}

export interface DyWriteOffDetail extends DyWriteOffRecord {
  nickname?: string
  order_no?: string
  shop_name?: string
  verify?: string
}

export interface DyWriteOffReply {
  page: Scalar
  pageCount: Scalar
  data: { list: DyWriteOffRecord[] }
  /** who has redeemed coupons */
  manage_list?: { id: Scalar; name: string }[]
}

const manage = '/shop/apps/dycoupon/manage/order'

/** `type` 0 is a scanned code, 1 a typed one */
export const dyExchange = post<{ data: DyCoupon }, { code: string; type: Scalar }>(`${manage}/coupon-get-exchange`)
export const dyCouponSend = adds<object, { code: string; id: Scalar; count: number; member_id: Scalar }>(
  `${manage}/dy-coupon-send`,
)
export const dyCalculate = post<BackstageCalculateResult, DyOrderParams>(`${manage}/calculate`, { about: 'order' })
export const dyPostSubmit = adds<SubmitReply, DyOrderParams>(`${manage}/submit`)
export const getDyGoodsList = get<GoodsPickReply, GoodsPickQuery & { id?: Scalar }>(`${manage}/get-goods`, {
  lists: ['list', 'group_list', 'category_list'],
})
export { backstageGetGoodsOption as dyGetGoodsOption } from './backstage'
export const getStore = get<{ list: PickupPoint[] }, { member_id: Scalar }>(`${manage}/get-store`, listed)
export const dyWriteOffList = post<DyWriteOffReply, Paging & Filters<'uid' | 'writeoff_time' | 'coupon_title'>>(
  `${manage}/record-list`,
  { lists: ['data.list', 'manage_list'] },
)
export const dyWriteOffDetail = get<{ data: DyWriteOffDetail }, { id: Scalar }>(`${manage}/record-detail`)
