import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Paging, Rows, Scalar, Search, Span } from './endpoint'

/** How far a settlement has come. */
export const withdrawStatus = { waiting: 0, passed: 1, alsoPassed: -3, paid: 2, refused: -1 } as const

export const withdraw_status = { 0: '审核中', 1: '待打款', 2: '已打款', '-1': '拒绝' }

/** Where the money of a settlement goes. */
export const payee = { bank: 1, wechat: 2, alipay: 3, balance: 4 } as const

export const SettlementPayeeType = { 1: '银行卡', 2: '微信钱包', 3: '支付宝', 4: '余额流转' }

/** Of the platform's setting: a large payout to a WeChat wallet needs the legal name. */
export const advanceType = { named: 2 } as const

/** What is settled: goods orders, orders of the points mall, or the uses of count and time cards. */
export const withdraw_order_type = { goods: 1, credit: 2, timing: 3 } as const

/** The latest transfer of a payout: still running, or failed. */
export const log_status = { running: 1, failed: 2 } as const

export const cardType = { personal: 1, company: 2 } as const

export const card_type = { 1: '个人', 2: '对公账户' }

/** Sums by name, over all orders of a settlement. */
export type PricePackage = Record<string, Scalar | null | undefined>

/** Who gets the money of a settlement, and by which way. */
export interface SettlementApplyPayee {
  withdraw_type: Scalar
  /** of the Alipay account or the bank card, or the company that holds the account */
  name: string
  /** of the person behind a WeChat wallet */
  realname: string
  bank_name: string
  card_no: string
  /** whose WeChat wallet it is */
  member_id: Scalar
  alipay: string
  card_type: Scalar
  /** the full name of the bank's branch */
  bank_address: string
}

/** What a merchant asks the shop to pay out of what its orders have earned. */
export interface SettlementRecord extends Partial<Omit<SettlementApplyPayee, 'member_id'>> {
  id: Scalar
  withdraw_no: string
  merch_info?: { logo?: string; name?: string; contact_name?: string; contact_tel?: string } | null
  merch_name?: string
  withdraw_price?: Scalar
  order_count?: Scalar
  /** what the shop keeps, in percent and as a sum */
  withdraw_rate?: Scalar
  cate_price?: Scalar
  agree_price?: Scalar
  agree_count?: Scalar
  wait_withdraw_price?: Scalar
  create_time?: string
  agree_time?: string
  withdraw_status: Scalar
  withdraw_status_text?: string
  member?: { nickname?: string } | null
  log_status?: Scalar
  log_error_info?: string
  /** the member account that gets what flows as balance */
  credit_member_id?: Scalar
  withdraw_order_type?: Scalar
  /** why it was refused */
  reason?: string
}

export interface SettlementReply {
  info: SettlementRecord
  order?: { price_package?: PricePackage | never[] | null } | null
}

type Figures<Key extends string> = Partial<Record<Key, Scalar>>

/** What a merchant may settle, has asked for and has got. */
export interface MerchSettlementOverview {
  calculate_time?: string
  sharing?: Figures<'available_amount' | 'pending_amount'>
  order?: Figures<'can_withdraw' | 'order_count' | 'time_goods_price' | 'time_goods_times'>
  credit_order?: Figures<'can_withdraw' | 'order_count'>
  check?: Figures<'withdraw_price' | 'order_count' | 'can_withdraw' | 'cate_price' | 'withdraw_rate'>
  wait?: Figures<
    | 'withdraw_price'
    | 'order_count'
    | 'agree_price'
    | 'agree_order_count'
    | 'wait_withdraw_price'
    | 'cate_price'
    | 'not_withdraw_price'
    | 'not_order_count'
  >
}

/** What can be settled now. The ids and sums are those of all orders that fit, whatever page of rows comes with them. */
export interface SettleableOrdersInfo {
  data: {
    total?: Scalar
    count?: Scalar
    order_type_list?: { key: Scalar; name: string }[] | null
    /** an empty list when there is nothing to settle */
    price_package?: PricePackage | never[]
    order_ids?: Scalar[]
  }
  info?: {
    withdraw_info?: Figures<'withdraw_wechat' | 'withdraw_bank' | 'withdraw_alipay'> & {
      bank_list?: { name: string }[] | null
    }
  }
  /** of the uses of cards */
  money_all?: Scalar
  times_all?: Scalar
  id_all?: Scalar[]
  id_all_send?: Scalar[]
}

export interface SettlementApplyRequest {
  apply_type: SettlementApplyPayee
  /** joined with commas */
  ids: string
  withdraw_order_type: number
  expected_withdraw: Scalar
  withdraw_rate: Scalar
  can_withdraw: Scalar
  pay_price: Scalar
  cate_price: Scalar
  goods_price?: Scalar
  money_all?: Scalar
  times_all?: Scalar
  id_all_send?: string
}

const withdraw = '/shop/apps/merch/manage/withdraw'

/** Orders are asked for as a whole, and uses of goods that are sold by time (`time_goods` 1). */
export type SettleableQuery = Paging &
  Filters<'type' | 'time_goods' | 'time_search' | 'order_type' | 'settle_type' | 'time1' | 'time2' | Span<'time'>>
/** 1 only notes that it was paid by hand. */
type Remittance = Of & { manual: 0 | 1 }

export const merchSettlementReviewList = get<
  Rows<SettlementRecord>,
  Search & Filters<'status' | 'type' | 'merch_keywords' | Span<'time'>>
>(`${withdraw}/withdraw-list`, listed)
export const merchSettlementReviewDetail = get<SettlementReply, Of>(`${withdraw}/detail`, { about: 'info' })
/** Asks the payment service what has become of a transfer. */
export const merchHandlePay = post<object, { apply_id: Scalar }>(`${withdraw}/check-chat-remit`)
export const merchSettlementRecheck = post<object, Of>(`${withdraw}/reload-agree`)
/** `batch` 1 passes all of its orders, 2 refuses them. */
export const merchSettlementAgree = post<
  object,
  Of & { save: 1 } & ({ batch: 1 } | { batch: 2; submit_again: 0; reason: string })
>(`${withdraw}/agree`)
export const merchSettlementRemit = adds<object, Remittance>(`${withdraw}/remit`)
/** Pays by flowing balance. */
export const merchSettlementRemitManual = adds<object, Remittance>(`${withdraw}/remit-manual`)

/** A merchant asks for its own by the same address. */
export const merchWithdrawList = merchSettlementReviewList
export const merchSettlementDetail = merchSettlementReviewDetail

export const merchSettlementData = get<{ settings: MerchSettlementOverview }, { type: 'data' }>(
  '/shop/apps/merch/manage/settings/get',
)
/** Has the platform count anew. */
export const merchSettlementDataRefresh = get(`${withdraw}/set`)
export const merchApplySettlementInfo = get<SettleableOrdersInfo, SettleableQuery>(`${withdraw}/order-info`, {
  lists: ['data.order_type_list', 'data.order_ids', 'id_all', 'id_all_send'],
})
export const merchApplySettlement = adds<Of, SettlementApplyRequest>(`${withdraw}/apply`)
