/*
 * Turns a shift report into labelled rows for display. Two tables fix the order and wording of the
 * figures and share one mapper, while times and shop details are listed directly.
 */
import type { ShiftReport } from '@/api/cashier'
import type { InfoRow } from '@/components/base/InfoRows.vue'

type Figures<K extends 'shiftInfo' | 'payTypeInfo'> = keyof NonNullable<ShiftReport[K]>

const business: [Figures<'shiftInfo'>, string][] = [
  ['all', '总交易额'],
  ['pay_order_count', '支付订单数'],
  ['sale_goods_count', '出售商品件数'],
  ['card_price', '会员卡交易额'],
  ['recharge_money_price', '余额充值金额'],
  ['refund_price', '退款金额'],
  ['refund_order_count', '退款订单数'],
  ['refund_goods_count', '退款件数'],
]

const means: [Figures<'payTypeInfo'>, string][] = [
  ['wechat', '微信'],
  ['ali', '支付宝'],
  ['cash', '现金'],
  ['balance', '余额'],
  ['other', '其他线下方式'],
]

/**
 * The labels decide which rows exist, not the figures: a missing figure still gives a row, with an
 * undefined value and '-' as its empty text.
 */
const rowsOf = <K extends string>(labels: [K, string][], figures: Partial<Record<K, string | number>>): InfoRow[] =>
  labels.map(([key, label]) => ({ label, value: figures[key], empty: '-' }))

/**
 * Without this part of the report the result is undefined, not a list of empty rows.
 */
export const businessRows = ({ shiftInfo }: Partial<ShiftReport>) => shiftInfo && rowsOf(business, shiftInfo)
export const meansRows = ({ payTypeInfo }: Partial<ShiftReport>) => payTypeInfo && rowsOf(means, payTypeInfo)

/**
 * Unlike the figures above, these rows are built even from an empty report.
 */
export const timeRows = ({ atWorkTime, offDutyTime, atWorkHours }: Partial<ShiftReport>): InfoRow[] => [
  { label: '开始时间', value: atWorkTime, empty: '-' },
  { label: '结束时间', value: offDutyTime, empty: '-' },
  { label: '工作时长', value: atWorkHours, empty: '-' },
]

export const shopRows = ({ openingInfo, cashierName, atWorkTime, offDutyTime }: Partial<ShiftReport>): InfoRow[] => [
  { label: '营业时间', value: openingInfo, empty: '-' },
  { label: '收银员', value: cashierName, empty: '-' },
  { label: '开始', value: atWorkTime, empty: '-' },
  { label: '结束', value: offDutyTime, empty: '-' },
]
