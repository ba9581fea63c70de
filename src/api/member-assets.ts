import { adds, get, listed } from './endpoint'
import type { Paging, Rows, Scalar, Search } from './endpoint'
import type { VerifyLog } from './verify'

/** A coupon in a member's hands. */
export interface MemberCoupon {
  title: string
  /** how the member got it */
  from_text: string
  /** 0 takes `amount` off, any other is a rate */
  type: Scalar
  amount: Scalar
  /** the order amount from which it applies */
  enough: Scalar
  create_time: string
  /** 3 has expired */
  status: Scalar
}

/** A gift card that the shop has to give away. */
export interface SendableGiftcard {
  id: Scalar
  thumb: string
  title: string
  price: Scalar
  stock: Scalar
  merch?: { name: string }
}

/** A gift card that a member has bought or was given. */
export interface GiftcardSaleRecord {
  gift_card_title?: string
  price?: Scalar
  member_id?: Scalar
  avatar?: string
  nickname?: string
  realname?: string
  /** 0 can be used, -2 has ended */
  status?: Scalar
  status_text?: string
  /** what it is exchanged with */
  code?: string
  create_time?: string
}

/** A count or time card that a member can still use. */
export interface MemberTimeCard {
  image: string
  name: string
  /** until when it is good */
  effective_time: string
  /** 1 when its uses are counted */
  is_limit_times: Scalar
  /** uses left */
  times: Scalar
  write_off_code: string
}

const giftCards = '/shop/apps/exchange/manage/exchange-gift-card'

export const memberGetCouponList = get<Rows<MemberCoupon>, Search & { member_id: Scalar; status: Scalar }>(
  '/shop/manage/member/coupon/record',
  listed,
)
export const memberGiftcardList = get<Rows<SendableGiftcard>, Search & { status: Scalar }>(`${giftCards}/list`, listed)
export const memberSendGiftcard = adds<object, { member_id: Scalar; data: { id: Scalar; num: number }[] }>(
  `${giftCards}/send-to-member`,
)
export const giftcardSalesRecord = get<Rows<GiftcardSaleRecord>, Search & { member_id: Scalar }>(
  `${giftCards}/sales-record`,
  listed,
)
export const timeGoodMemberCardList = get<VerifyLog<MemberTimeCard>, Paging & { member_id: Scalar; status: Scalar }>(
  '/shop/apps/timegoods/manage/check/member-card-list',
  listed,
)
