import { adds, get } from './endpoint'
import type { Filters, Rows, Scalar, Search, Span } from './endpoint'

/** Whose part of the split payments it is: the shop's, or a merchant's. */
export const SplitAccountBalanceType = { shop: '2', merchant: '1' } as const

export const splitAccounts = {
  [SplitAccountBalanceType.shop]: '电商收付通',
  [SplitAccountBalanceType.merchant]: '二级商户',
}

/** The bank account that withdrawals go to. */
export interface SplitPayoutAccount {
  account_bank?: string
  account_number?: string
  account_name?: string
}

export interface SplitAccountBalances {
  basic_data?: { available_amount?: Scalar } | null
  merch_data?: { available_amount?: Scalar; pending_amount?: Scalar } | null
  apply?: SplitPayoutAccount | null
}

export interface SplitWithdrawal {
  id: Scalar
  apply_no: string
  amount: Scalar
  remark?: string
  status_text?: string
  create_time?: string
  /** when the status changed last */
  update_time?: string
  /** who made it */
  operation_text?: string
}

const withdraw = '/shop/apps/merch/manage/withdraw'

export const withdrawWechatBalance = get<SplitAccountBalances>(`${withdraw}/wechat-balance-manage`)
export const withdrawWechatRemit = adds<
  { id: Scalar },
  { amount: string; remark: string; bank_memo: string; type: string }
>(`${withdraw}/wechat-remit`)

export const withdrawList = get<{ data: Rows<SplitWithdrawal> }, Search & Filters<'type' | Span<'time'>>>(
  `${withdraw}/wechat-balance`,
  { lists: ['data.list'] },
)
export const withdrawDetail = get<{ sharing?: SplitWithdrawal | null }, { id: Scalar }>(
  `${withdraw}/wechat-balance-detail`,
)
