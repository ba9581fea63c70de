import { adds, get, post } from './endpoint'
import type { Scalar } from './endpoint'
import type { Named } from './goods-form'
import type { MemberRecord } from './member'

/** The filled fields of a form that the shop has made, as a list or under their numbers. */
export type FormAnswers = { type: string }[] | Record<string, { type: string }>

/** One member with all that staff can see of it. */
export interface MemberDetailRecord extends MemberRecord {
  mobile_verified: Scalar
  is_black: Scalar
  balance_freeze: Scalar
  coupon_count: Scalar
  gift_card_num: Scalar
  timegoods_num: Scalar
  /** the shop's applications: gift cards, time cards, merchants, captains */
  has_exchange?: Scalar
  has_timegoods?: Scalar
  has_merch?: Scalar
  has_teambonus?: Scalar
  member_card_plugin?: Scalar
  member_card_power?: Scalar
  member_card_info?: HeldCard
  tags?: Named[]
  /** the groups that the platform counts the member among */
  portrait?: { name: string }[]
  /** 1 a man, 2 a woman */
  sex: Scalar
  birthday?: string
  remark?: string
  openid?: string
  create_time: string
  default_address?: string
  inviter?: string
  invitee_num?: Scalar
  commission?: AgentRecord
  form_data?: { content: FormAnswers }
  store_member_basic?: VehicleRecord
}

export interface HeldCard {
  name: string
  price: Scalar
  is_forever: Scalar
  card_days: Scalar
  end_time: string
  /** a trial, in whose place a card can be given */
  is_try: Scalar
}

/** A member's car, in shops that serve cars. */
export interface VehicleRecord {
  license_number?: string
  frame_number?: string
  frame_detail?: FrameDetail
  /** how many frame numbers the shop may still look up */
  frame_search?: Scalar
}

/** What the platform knows of a frame number. */
export interface FrameDetail {
  data?: Record<string, unknown> | null
  /** how many frame numbers the shop may still look up; only a new look-up tells it */
  frame_search?: Scalar
}

/** A member as one who sells for the shop. */
export interface AgentRecord {
  /** 1 approved, the text "0" applied, -1 refused; the number 0 and none are no distributor */
  status?: number | string
  agent_id?: Scalar
  agent_nickname?: string
  level_id?: Scalar
  level_name?: string
  commission_total?: Scalar
  commission_pay?: Scalar
  wait_recorded?: Scalar
  commission_order?: Scalar
  become_time?: string
  apply_time?: string
  /** 0 rises by itself */
  not_auto_update?: Scalar
  commission_child?: Scalar
  /** how many levels of members below count, 1 to 3 */
  open_level?: Scalar
  level1_num?: Scalar
  level1_agent_num?: Scalar
  level2_num?: Scalar
  level2_agent_num?: Scalar
  level3_num?: Scalar
  level3_agent_num?: Scalar
  is_poster_apply?: Scalar
  poster_apply_data?: FormAnswers
  apply_from?: FormAnswers
  from?: FormAnswers
}

/** A member as one who brings merchants. */
export interface PromoterRecord {
  /** 1 approved, 0 applied, below 0 none */
  status: Scalar
  disable?: Scalar
  invite_merch_count?: Scalar
  settle_money?: Scalar
  divide_money?: Scalar
  wait_withdraw_money?: Scalar
  withdraw_money?: Scalar
  become_time?: string
  invite_code?: string
  /** in percent */
  achievement_prize_propo?: Scalar
  prize_package_fixed?: Scalar
}

export interface TradeReply {
  statistics: { order_money: Scalar; order_count: Scalar; refund_count: Scalar; refund_money: Scalar }
  last_order_time?: string
  last_view_time?: string
}

const member = '/shop/manage/member'
const card = '/shop/apps/membercard/manage'
const agent = '/shop/apps/commission/manage/agent'
const promoter = '/shop/apps/merch/manage/promoter'

type OfMember = { member_id: Scalar }
/** Each password counts where its switch is 1. */
type PasswordChange = Record<'change_login_password' | 'change_pay_password', number> &
  Record<`${'' | 'confirm_'}${'login' | 'pay'}_password`, string>
type Confirmed = OfMember & { password: string }

export const memberDetail = get<{ data: MemberDetailRecord }, { id: Scalar }>(`${member}/get`, { about: 'data' })
export const memberGetTrade = get<TradeReply, OfMember>(`${member}/get-trade`)

/** The value stands under `value` and under the field's own name; a mobile number only there. */
export const memberEdit = post<object, { id: Scalar; field: string; value: unknown; [field: string]: unknown }>(
  `${member}/edit`,
)
export const memberFormEdit = post<object, OfMember & { id: Scalar; value: unknown; [field: string]: unknown }>(
  `${member}/form-edit`,
)
export const memberDelete = adds<object, Confirmed>(`${member}/index/real-delete`)
/** Ends what binds the member to the store that the operator works in. */
export const memberStoreDelete = post<object, OfMember>('/shop/apps/store/manage/store-member/delete-bind')
export const memberChangeBlack = post<object, { id: Scalar; black: 0 | 1 }>(`${member}/change-black`)
export const memberChangeFreeze = post<object, OfMember & { freeze: 0 | 1 }>(`${member}/change-freeze`)
export const memberChangePassword = post<object, OfMember & PasswordChange>(`${member}/change-password`)
export const memberChangeLevel = post<object, { member_id: Scalar[]; level_id: Scalar }>(`${member}/change-level`)
/** With `reset` the tags replace those that the members have. */
export const memberChangeTag = post<object, { member_id: Scalar[]; tag_id: Scalar[]; reset: 1 }>(
  `${member}/index/change-tag`,
)

export interface Recharge extends OfMember {
  /** below 0 takes away */
  sum: number
  remark: string
  /** 1 may be paid out */
  withdraw: 0 | 1
}
export const memberRechargeBalance = adds<object, Recharge>(`${member}/recharge/balance`)
export const memberRechargeCredit = adds<object, Recharge>(`${member}/recharge/credit`)

export const memberCardBind = adds<object, Confirmed & { option_id: Scalar }>(`${card}/bind-card`)
export const memberCardRelieve = post<object, Confirmed>(`${card}/relieve-card`)

export const memberSetCommission = post<object, OfMember>(`${agent}/manual-commission`)
export const memberAgentDelete = post<object, OfMember>(`${agent}/delete`)
/** 1 approves an application, -1 refuses it, 0 takes an approval back. */
export const memberAgentChangeStatus = post<object, OfMember & { status: 0 | 1 | -1 }>(`${agent}/change-status`)
export const memberCommissionChangeLevel = post<object, OfMember & { level_id: Scalar }>(`${agent}/change-level`)
export const memberCommissionChangeUpgrade = post<object, OfMember & { not_auto_update: Scalar }>(
  `${agent}/change-auto-update`,
)

export const promoterInfo = get<{ data: PromoterRecord }, { id: Scalar }>(`${promoter}/promoter-detail`)
export const promoterManual = post<object, OfMember>(`${promoter}/manual-promoter`)
export const promoterChangeEnable = post<object, OfMember & { disable: '0' | '1' }>(`${promoter}/change-enable`)
/** 1 passes an application, -1 refuses it with its reason. */
export const promoterChangeStatus = post<object, OfMember & { status: '1' | -1; refuse_cause?: string }>(
  `${promoter}/change-status`,
)
export const relievePromoter = post<object, Confirmed & { relieve_cause: string }>(`${promoter}/relieve-promoter`)

/** A licence plate or a frame number; the platform looks a frame number up and answers what it knows. */
export const setFrameDetailSave = adds<
  { data?: FrameDetail; frame_search?: Scalar },
  { id: Scalar; license_number?: string; frame_number?: string }
>(`${member}/set-frame-detail-save`)
