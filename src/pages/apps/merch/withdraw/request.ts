/*
 * Checks a withdrawal amount against what is available.
 */
import { isAmount } from '@/utils'
import { firstBroken } from '@/utils/codes'

/**
 * Number() matters: as strings, "9" would exceed "10". The full available amount passes.
 */
export const splitFault = (amount: string, available: string | number) =>
  firstBroken([
    [!isAmount(amount) || Number(amount) <= 0, '请输入有效的提现金额'],
    [Number(amount) > Number(available), '不可大于可提现金额'],
  ])
