import { get, listed } from './endpoint'
import type { Rows, Scalar, Search } from './endpoint'

interface LedgerPerson {
  member_id: Scalar
  avatar?: string
  /** where the member came from */
  come_from?: string
  nickname?: string
  realname?: string
  level_name?: string
  create_time: string
}

/** A change of a member's balance or points. */
export interface LedgerEntry extends LedgerPerson {
  /** the kind of change as the server words it */
  type_text: string
  /** signed */
  change_value: Scalar
}

/** Money that a member has paid in. */
export interface RechargeRecord extends LedgerPerson {
  recharge_type_text: string
  amount: Scalar
}

type OfMember = Search & { member_id: Scalar }
export type BalanceQuery = OfMember & { search_member_id?: Scalar }

export const financeBalanceWater = get<Rows<LedgerEntry>, BalanceQuery>(
  '/shop/manage/newfinance/log-record/balance',
  listed,
)
export const financeCreditWater = get<Rows<LedgerEntry>, OfMember>('/shop/manage/newfinance/log-record/credit', listed)
export const financeRechargeList = get<Rows<RechargeRecord>, BalanceQuery>(
  '/shop/manage/finance/log/recharge/list',
  listed,
)
