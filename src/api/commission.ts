import { adds, get, listed, post } from './endpoint'
import type { Filters, Of, Rows, Scalar, Search, Span } from './endpoint'

/** What a member is to the shop as one who sells for it. */
export const CommissionAgentStatus = { approved: 1, waiting: 0, refused: -1 } as const

/** Where a commission goes. */
export const CommissionPayoutType = { 0: '余额', 1: '微信', 2: '支付宝', 3: '银行卡' }

/** What distributors have earned, and what of it waits for the shop. */
export interface CommissionOverview {
  commission_wait_check?: Scalar
  commission_wait_pay?: Scalar
  commission_total?: Scalar
  commission_withdraw?: Scalar
  agent_total?: Scalar
  agent_wait_check?: Scalar
  member_total?: Scalar
  /** of all members, in percent */
  agent_proportion?: Scalar
}

/** A distributor, an applicant, or one whom a member can be given as parent. */
export interface CommissionAgentRecord {
  id?: Scalar
  /** 0 stands for no parent */
  member_id?: Scalar
  avatar?: string
  nickname?: string
  realname?: string
  mobile?: string
  /** the member's source channel */
  come_from?: string
  level_name?: string
  status?: Scalar
  order_num?: Scalar
  order_money?: Scalar
  create_time?: string
  apply_time?: string
  commission_total?: Scalar
  commission_pay?: Scalar
  agent_nickname?: string
  child_total?: Scalar
  child_agent_count?: Scalar
  become_time?: string
}

/** A commission on its way to the distributor. */
export interface CommissionApplyRecord {
  id: Scalar
  apply_no?: string
  member_id?: Scalar
  avatar?: string
  nickname?: string
  realname?: string
  mobile?: string
  come_from?: string
  level_name?: string
  status?: Scalar
  status_text?: string
  type?: Scalar
  type_text?: string
  apply_commission?: Scalar
  final_commission?: Scalar
  charge_deduction?: Scalar
  apply_time?: string
  check_time?: string
  pay_time?: string
  refuse_time?: string
  alipay?: string
  bank_name?: string
  bank_card?: string
}

/** By the level below the distributor: 1, 2 and 3. */
type ByLevel = Record<number, Scalar | undefined>

/** A withdrawal with what tells whether it is right: the distributor, their customers, and what they got before. */
export interface CommissionApplication {
  apply: CommissionApplyRecord
  member?: { avatar?: string; realname?: string; nickname?: string; mobile?: string } | null
  agent?: {
    become_time?: string
    commission_total?: Scalar
    /** not credited yet */
    wait_recorded?: Scalar
    level_name?: string
    child_count?: Scalar
    child_level_count?: ByLevel | null
    /** in percent */
    commission_level?: { commission_1?: Scalar; commission_2?: Scalar; commission_3?: Scalar } | null
  } | null
  shop_statistics?: {
    last_withdraw_money?: Scalar
    last_withdraw_time?: string
    withdraw_commission?: Scalar
    withdraw_num?: Scalar
    withdraw_check_commission?: Scalar
    withdraw_check_num?: Scalar
  } | null
  /** the merchant whose affair it is, in place of the shop's */
  merch?: object | null
}

const commission = '/shop/apps/commission/manage'

type Agents = Rows<CommissionAgentRecord>
type AgentQuery = Search &
  Filters<'status' | 'level_id' | 'is_black' | 'commission_order' | 'order_num' | Span<'create_time' | 'apply_time'>>
type Payouts = Rows<CommissionApplyRecord>
type PayoutQuery = Search & Filters<'level_id' | 'type' | Span<'apply_time'>>

export const commissionOverview = get<{ list: CommissionOverview }>(`${commission}/index/overview`)
export const commissionList = get<Agents, AgentQuery & Filters<'member_id' | 'modify'>>(
  `${commission}/agent/list`,
  listed,
)
export const commissionListCheck = get<Agents, AgentQuery>(`${commission}/agent/check-list`, listed)
export const commissionChangeParent = post<object, { agent_id: Scalar | undefined; member_id: Scalar }>(
  `${commission}/agent/change-agent`,
)
export { memberAgentChangeStatus, memberAgentDelete } from './member-detail'
export {
  memberCommissionLevelList as commissionLevelList,
  memberCommissionLevelList as commissionLevelSimpleList,
} from './member'

export const commissionApplyListCheck = get<Payouts, PayoutQuery>(`${commission}/apply/list-check`, listed)
export const commissionApplyListRemit = get<Payouts, PayoutQuery>(`${commission}/apply/list-remit`, listed)
export const commissionApplyListFinish = get<Payouts, PayoutQuery>(`${commission}/apply/list-finish`, listed)
export const commissionApplyListInvalid = get<Payouts, PayoutQuery>(`${commission}/apply/list-invalid`, listed)
export const commissionApplyDetail = get<CommissionApplication, Of>(`${commission}/apply/detail`, { about: 'apply' })
export const commissionApplyRefuse = post<object, Of>(`${commission}/apply/refuse`)
export const commissionApplyCheck = post<object, Of>(`${commission}/apply/check`)
export const commissionApplyCancelCheck = post<object, Of>(`${commission}/apply/cancel-check`)
/** `manual` 1 only notes that it was paid by hand. */
export const commissionApplyRemit = adds<object, Of & { manual: 0 | 1 }>(`${commission}/apply/remit`)
