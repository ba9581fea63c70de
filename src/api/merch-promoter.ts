import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Rows, Scalar, Search, Span } from './endpoint'

/** What has become of a member's wish to bring merchants. */
export const promoterStatus = { waiting: 0, accepted: 1, refused: -1 } as const

/** How far the withdrawal of a reward has come, and where the reward goes. */
export const PromoterWithdrawStatus = { 0: '待审核', 1: '待打款', 2: '已打款', '-1': '无效' }
export const PromoterPayoutType = { 0: '余额', 1: '微信', 2: '支付宝', 3: '银行卡' }

/** What waits for the shop: applications, and withdrawals to review and to pay. */
export interface PromoterCounts {
  check_count?: Scalar
  check_apply_count?: Scalar
  check_remit_count?: Scalar
}

/** A member who brings merchants. */
export interface PromoterRow {
  member_id: Scalar
  avatar?: string
  nickname?: string
  all_prize_money?: Scalar
  withdraw_money?: Scalar
  /** 1 may not go on */
  disable?: Scalar
}

/** A member who asks to bring merchants. */
export interface PromoterApplication {
  member_id: Scalar
  avatar?: string
  nickname?: string
  realname?: string
  mobile?: string
  member_level_name?: string
  agent_level_name?: string
  buy_count?: Scalar
  buy_money?: Scalar
  member_create_time?: string
  apply_time?: string
  is_root?: Scalar
  status?: Scalar
  refuse_cause?: string
  /** question to answer */
  apply_data?: Record<string, Scalar> | [] | null
}

/** A promoter's reward on its way to the promoter. */
export interface PromoterWithdrawal {
  id: Scalar
  apply_no: string
  avatar?: string
  nickname?: string
  type_text?: string
  apply_commission?: Scalar
  final_commission?: Scalar
  charge_deduction?: Scalar
  apply_time?: string
  check_time?: string
  pay_time?: string
  refuse_time?: string
}

export interface PromoterWithdrawalDetail {
  status: Scalar
  type: Scalar
  type_text?: string
  apply_commission?: Scalar
  charge_deduction?: Scalar
  final_commission?: Scalar
  alipay?: string
  realname?: string
  bank_name?: string
  bank_card?: string
  promoter_avatar?: string
  promoter_name?: string
  promoter_mobile?: string
  promoter_become_time?: string
  promoter_cumulative_reward?: Scalar
  /** not credited yet */
  promoter_wait_record?: Scalar
  laterly_Time?: string
  laterly_money?: Scalar
  already_apply_price?: Scalar
  already_apply_count?: Scalar
  wait_apply_price?: Scalar
  wait_apply_count?: Scalar
}

const promoter = '/shop/apps/merch/manage/promoter'

type Applied<Name extends string> = Search & Filters<Name | Span<'apply_time'>>

export const promoterCount = get<PromoterCounts>(`${promoter}/count`)
export const promoterList = get<Rows<PromoterRow>, Search & Filters<Span<'become_time'>>>(`${promoter}/list`, listed)
export const checkList = get<Rows<PromoterApplication>, Applied<'status' | 'level_id'>>(
  `${promoter}/check-list`,
  listed,
)
/** 1 passes an application, -1 refuses it with its reason. */
export { promoterChangeStatus as checkStatus } from './member-detail'
export { memberCommissionLevelList as levelList } from './member'

export const withdrawApplyList = get<Rows<PromoterWithdrawal>, Applied<'status' | 'type'>>(
  `${promoter}/withdraw-list`,
  listed,
)
export const withdrawApplyDetail = get<{ data: PromoterWithdrawalDetail }, Of>(`${promoter}/withdraw-detail`, {
  about: 'data',
})
export const withdrawCheck = post<object, Of>(`${promoter}/withdraw-check`)
export const withdrawCancelCheck = post<object, Of>(`${promoter}/withdraw-cancel-check`)
/** `manual` 1 only notes that it was paid by hand. */
export const withdrawRemit = adds<object, Of & { manual: 0 | 1 }>(`${promoter}/withdraw-remit`)
export const withdrawRefuse = post<object, Of>(`${promoter}/withdraw-refuse`)
