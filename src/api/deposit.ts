import { adds, get, listed, post } from './endpoint'
import type { Of, Paging, Rows, Scalar } from './endpoint'

/** How far the refund of a deposit has come; a refused one ends. */
export const DepositRefundStatus = {
  waiting: '0',
  passed: '1',
  collected: '4',
  paid: '2',
  paidByHand: '3',
  refused: '-1',
} as const

/** How a member wants the money back. */
export const DepositRefundWay = { balance: '0', wechat: '1', alipay: '2', bank: '3' } as const

/** A member gives water buckets back and asks for their deposit. */
export interface DepositRefundRecord {
  id: Scalar
  status: Scalar
  type: Scalar
  bucket?: { title?: string; price?: Scalar; thumb?: string } | null
  bucket_count?: Scalar
  apply_price?: Scalar
  member?: { nickname?: string; realName?: string; mobile?: string } | null
  /** whose account it goes to */
  realname?: string
  alipay?: string
  bank_name?: string
  bank_card?: string
  /** where the buckets are collected */
  address_detail?: string
  address_name?: string
  address_mobile?: string
  address_lat?: Scalar
  address_lng?: Scalar
  apply_time?: string
  check_time?: string
  retrieve_bucket_time?: string
  pay_time?: string
  refuse_time?: string
  deny_remark?: string
  /** what really came back, and what is paid for it */
  final_bucket_count?: Scalar
  final_price?: Scalar
  retrieve_bucket_describe?: string
  retrieve_bucket_thumbs?: string[] | null
}

export interface CollectedBuckets {
  id: Scalar
  final_bucket_count: string
  final_price: string
  retrieve_bucket_describe: string
  retrieve_bucket_thumbs: string[]
}

const deposit = '/shop/apps/deliverwater/manage/deposit'

export const deliverwaterRefundList = get<
  Rows<DepositRefundRecord>,
  Paging & { status: Scalar; merch_keywords?: string }
>(`${deposit}/list`, listed)
export const deliverwaterRefundDetail = get<{ data: DepositRefundRecord }, Of>(`${deposit}/detail`, { about: 'data' })

/** Agrees (1) or refuses (-1). */
export const deliverwaterDispose = post<object, { id: Scalar; status: 1 | -1; deny_remark?: string }>(
  `${deposit}/dispose`,
)
/** Pays (2), or notes that somebody has paid by hand (3). */
export const deliverwaterPay = adds<object, { id: Scalar; status: 2 | 3 }>(`${deposit}/dispose`)
export const deliverwaterRetrieveBucket = post<object, CollectedBuckets>(`${deposit}/retrieve-bucket`)
