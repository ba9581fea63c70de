/*
 * Checks a change to a member's balance or points and turns it into a request. The amount is typed
 * without a sign, and `adds` supplies the sign at the very end.
 */
import type { Recharge } from '@/api/member-detail'
import { isAmount } from '@/utils'
import { firstBroken } from '@/utils/codes'

/** What a member holds: money, or points. */
export type Purse = 'balance' | 'credit'

export const purseNames: Record<Purse, string> = { balance: '余额', credit: '积分' }

export const rechargeForm = () => ({
  /** 1 adds, 0 takes away */
  adds: 1,
  amount: '',
  withdraw: 0 as 0 | 1,
  remark: '',
})

export type RechargeForm = ReturnType<typeof rechargeForm>

export const rechargeFault = (purse: Purse, { amount, remark }: RechargeForm) =>
  firstBroken([
    [!isAmount(amount) || Number(amount) <= 0, '请填写数字调整数量'],
    [purse === 'credit' && amount.includes('.'), '请填写正确填写积分'],
    [!remark || remark === ' ', '请填写说明'],
  ])

/**
 * Expects a form that passed `rechargeFault`; an amount such as "abc" would become NaN here.
 */
export const rechargeRequest = (
  member_id: Recharge['member_id'],
  { adds, amount, withdraw, remark }: RechargeForm,
): Recharge => ({ member_id, sum: adds ? Number(amount) : -Number(amount), remark, withdraw })
