import { adds, get, listed, post } from './endpoint'
import type { Filters, Paging, Rows, Scalar, Search, Span } from './endpoint'
import type { Named } from './goods-form'

/** A row of the member list, which pages also hand to each other. */
export interface MemberRecord {
  id: Scalar
  avatar: string
  nickname: string
  realname: string
  mobile: string
  level_id: Scalar
  /** empty for the level that every member begins with */
  level_name: string
  balance: Scalar
  credit: Scalar
  /** where the member came from */
  come_from: string
  license_number?: string
  frame_number?: string
}

/** A card that members buy or are given, for a price and a time. */
export interface MemberCard {
  id: Scalar
  name: string
  option: MemberCardOption[]
}

export interface MemberCardOption {
  id: Scalar
  price: Scalar
  days: Scalar
  is_forever: Scalar
}

/** A level as its sheet shows it. */
export interface Level extends Named {
  /** stands before the name of the member's own level */
  display?: string
}

/** A coupon that the shop has to give away. */
export interface SendableCoupon {
  id: Scalar
  title: string
  /** 0 takes `amount` off, any other is a rate */
  type: number
  amount: string
  /** the order amount from which it applies */
  enough: string
  stock: Scalar
  merch?: { name: string }
}

type MemberQuery = Search &
  Filters<
    | 'level_id'
    | 'come_from'
    | 'tag_id'
    | 'type'
    | 'bind_wechat'
    | 'name'
    | Span<'create_time' | 'last_pay' | 'last_login' | 'buy_count' | 'balance' | 'credit'>
  >

export const memberList = get<Rows<MemberRecord>, MemberQuery>('/shop/manage/member/list', listed)
export const memberLevelSimpleList = get<{ list: Level[] }>('/shop/manage/member/level/simple-list', listed)
export const memberTagSimpleList = get<{ list: Named[] }>('/shop/manage/member/tag/simple-list', listed)
/** The levels of members who sell for the shop. */
export const memberCommissionLevelList = get<{ list: Level[] }, Paging & { no_page?: 1 }>(
  '/shop/apps/commission/manage/level/list',
  listed,
)
export const memberCardList = get<{ card_list: MemberCard[] }>('/shop/apps/membercard/manage/card-list', {
  lists: ['card_list'],
})

export const memberSendCouponList = get<{ list: SendableCoupon[] }, { keywords?: string }>(
  '/shop/manage/member/coupon/list',
  listed,
)
/** Ids and counts stand in the same order; one of each may go as it is. */
export const sendCoupon = adds<
  object,
  { member_id: Scalar | Scalar[]; coupon_id: Scalar | Scalar[]; coupon_count: Scalar | Scalar[] }
>('/shop/manage/member/coupon/send')

/** The licence plate on an uploaded photo. */
export const ocrPlateNumber = post<{ license: string }, { url: string }>('/shop/manage/member/index/ocr-plate-number', {
  toast: false,
})
/** The frame number of a car on an uploaded photo. */
export const ocrVin = post<{ license: string }, { url: string }>('/shop/manage/member/index/ocr-vin', { toast: false })

/** A new member as the form holds it: what is not filled in goes as an empty text. */
export interface MemberCreateForm {
  mobile: string
  password: string
  /** once more */
  password1: string
  mobile_verified: boolean
  level_id: Scalar
  member_card_option_id: Scalar
  tag_ids: Scalar[]
  balance: string
  credit: string
  /** one path at most */
  avatar: string[]
  nickname: string
  realname: string
  remark: string
  birthday: string
}

export const memberAdd = adds<{ member_id: Scalar }, MemberCreateForm>('/shop/manage/member/add-member')
