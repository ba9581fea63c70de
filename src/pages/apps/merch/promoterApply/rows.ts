/*
 * Lays out a promoter's withdrawal for its detail page: the request itself, the person behind it,
 * and totals of earlier requests. The functions are pure and read the same record; the way of
 * payment decides which account rows appear.
 */
import type { PromoterWithdrawalDetail } from '@/api/merch-promoter'
import type { RowList } from '@/components/base/InfoRows.vue'
import type { Stat } from '@/components/base/StatGrid.vue'
import { payoutType } from '@/components/payout/actions'
import { is } from '@/utils/flags'

/**
 * Puts the sign before the amount as it came, without rounding: "12.50" gives "¥12.50", 0 gives
 * "¥0", and a missing amount leaves the bare sign.
 */
export const yuan = (amount?: string | number) => `¥${amount ?? ''}`

/**
 * Account rows follow the payment type: Alipay adds account and name, a bank adds its name and
 * card number, and other types add nothing.
 */
export const withdrawalRows = (one: PromoterWithdrawalDetail): RowList => [
  { label: '提现申请金额：', value: yuan(one.apply_commission), tone: 'price' },
  { label: '提现手续费：', value: yuan(one.charge_deduction) },
  { label: '提现到账金额：', value: yuan(one.final_commission), tone: 'price' },
  { label: '提现方式：', value: one.type_text, empty: '' },
  ...(is(one.type, payoutType.alipay)
    ? [
        { label: '提现账号：', value: one.alipay, copy: true, empty: '' },
        { label: '姓名：', value: one.realname, empty: '' },
      ]
    : []),
  ...(is(one.type, payoutType.bank)
    ? [
        { label: '银行名称：', value: one.bank_name, empty: '' },
        { label: '银行账号：', value: one.bank_card, copy: true, empty: '' },
      ]
    : []),
]

export const promoterRows = (one: PromoterWithdrawalDetail): RowList => [
  { label: '推广员：', value: one.promoter_name, slot: 'promoter', empty: '-' },
  { label: '手机号码：', value: one.promoter_mobile, empty: '' },
  { label: '成为推广员时间：', value: one.promoter_become_time, empty: '' },
  { label: '累计奖励金额：', value: yuan(one.promoter_cumulative_reward) },
  { label: '待入账奖励金额：', value: yuan(one.promoter_wait_record) },
]

/**
 * `??` keeps a total of 0 visible and blanks a missing one. Amounts stand here without the
 * currency sign.
 */
export const withdrawalStats = (one: PromoterWithdrawalDetail): Stat[] => [
  { label: '已提现金额', value: one.already_apply_price ?? '' },
  { label: '累计提现次数', value: one.already_apply_count ?? '' },
  { label: '提现申请中的金额', value: one.wait_apply_price ?? '' },
  { label: '提现申请中单数', value: one.wait_apply_count ?? '' },
]
