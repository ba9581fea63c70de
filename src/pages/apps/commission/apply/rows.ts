/*
 * Turns a commission withdrawal and the distributor behind it into labelled rows for display. The
 * functions only read the record they are given and keep no state. A row that does not apply stays
 * in the list as false, and a missing value is left to the row's `empty` text or written as a
 * dash. The time rows come from one shared set, so the latest step and the full list word them
 * alike.
 */
import type { CommissionApplication, CommissionApplyRecord } from '@/api/commission'
import type { Scalar } from '@/api/endpoint'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { payoutStatus, payoutType } from '@/components/payout/actions'
import { is } from '@/utils/flags'

/**
 * A missing amount leaves the bare sign "¥", while 0 gives "¥0".
 */
const yuan = (amount?: Scalar | null) => `¥${amount ?? ''}`

/**
 * `latestStep` uses these as the text keys of a map, so it turns the status into text first: the
 * number -1 and the text '-1' find the same row. `settled` has no entry there and gives undefined.
 */
const { waiting, passed, paid, invalid } = payoutStatus
/** An older payout, which shows like one that was made. */
const settled = '3'

const steps = {
  applied: (one: CommissionApplyRecord): InfoRow => ({ label: '申请时间：', value: one.apply_time, empty: '-' }),
  checked: (one: CommissionApplyRecord): InfoRow => ({ label: '审核时间：', value: one.check_time, empty: '-' }),
  paid: (one: CommissionApplyRecord): InfoRow => ({ label: '打款时间：', value: one.pay_time, empty: '-' }),
  refused: (one: CommissionApplyRecord): InfoRow => ({ label: '无效时间：', value: one.refuse_time, empty: '-' }),
}

/** When the withdrawal came to where it is. */
export const latestStep = (one: CommissionApplyRecord): InfoRow | undefined =>
  new Map<string, InfoRow>([
    [waiting, steps.applied(one)],
    [passed, steps.checked(one)],
    [paid, steps.paid(one)],
    [invalid, steps.refused(one)],
  ]).get(String(one.status))

/**
 * The steps add up: status 1 shows the check time, 2 and 3 show the check and the payment time,
 * and an invalid one shows only its refusal besides the application. The account rows follow the
 * payout type in the same way, so a bank payout has a name, a bank and an account number.
 */
export function applyRows(one: CommissionApplyRecord): RowList {
  const { alipay, bank, wechat } = payoutType
  return [
    { label: '申请单号：', value: one.apply_no, copy: 'quietly' },
    { label: '申请佣金：', value: yuan(one.apply_commission) },
    { label: '实际佣金：', value: yuan(one.final_commission), tone: 'price' },
    { label: '手续费：', value: yuan(one.charge_deduction) },
    steps.applied(one),
    is(one.status, passed, paid, settled) && steps.checked(one),
    is(one.status, paid, settled) && steps.paid(one),
    is(one.status, invalid) && steps.refused(one),
    { label: '提现方式：', value: one.type_text, empty: '-' },
    is(one.type, alipay) && { label: '提现账号：', value: one.alipay, empty: '-' },
    is(one.type, wechat, alipay, bank) && { label: '姓名：', value: one.realname, empty: '-' },
    is(one.type, bank) && { label: '银行名称：', value: one.bank_name, empty: '-' },
    is(one.type, bank) && { label: '银行账号：', value: one.bank_card, empty: '-' },
  ]
}

/** The distributor as a person, and what they have earned. */
export function distributorRows({ member, agent }: CommissionApplication, open: () => unknown): RowList {
  // `||` lets an empty nickname fall back to the mobile number too.
  return [
    { label: '姓名：', value: member?.realname, empty: '-', slot: 'member', onTap: open },
    { label: '昵称：', value: member?.nickname || member?.mobile, empty: '-' },
    { label: '手机号码：', value: member?.mobile, empty: '-' },
    { label: '成为分销商时间：', value: agent?.become_time, empty: '-' },
    { label: '累计佣金：', value: yuan(agent?.commission_total) },
    { label: '待入账佣金：', value: yuan(agent?.wait_recorded) },
  ]
}

/** Whom the distributor has brought, level by level, and which part of what they buy is the commission. */
export function downlineRows({ agent }: CommissionApplication): RowList {
  const people = agent?.child_level_count
  const rates = agent?.commission_level
  // The whole group decides whether a figure is known. With `people` = { 1: 7 } the first level
  // shows 7 and the second 0; without `people` both show "-". The rates work likewise.
  const level = (label: string, count?: Scalar, rate?: Scalar) => ({
    label: `${label}人数/比例：`,
    value: `${people ? (count ?? 0) : '-'}人 / ${rates ? (rate ?? 0) : '-'}%`,
  })
  return [
    { label: '分销等级：', value: agent?.level_name, empty: '-' },
    { label: '分销下级：', value: `${agent?.child_count ?? '-'}人` },
    level('一级', people?.[1], rates?.commission_1),
    level('二级', people?.[2], rates?.commission_2),
    level('三级', people?.[3], rates?.commission_3),
  ]
}

/**
 * Amounts go through `yuan` and so show "¥" when missing; times and counts show "-".
 */
export const withdrawalRows = ({ shop_statistics: figures }: CommissionApplication): RowList => [
  { label: '最近提现金额：', value: yuan(figures?.last_withdraw_money) },
  { label: '最近提现时间：', value: figures?.last_withdraw_time, empty: '-' },
  { label: '累计提现金额：', value: yuan(figures?.withdraw_commission) },
  { label: '累计提现次数：', value: figures?.withdraw_num, empty: '-' },
  { label: '提现申请中佣金：', value: yuan(figures?.withdraw_check_commission) },
  { label: '提现申请中单数：', value: figures?.withdraw_check_num, empty: '-' },
]
