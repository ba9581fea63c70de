/*
 * Turns the reply for a settlement into labelled rows and figures for display. readSettlement
 * comes first: it settles the status, the kind and the prices once, and settlementFigures,
 * hasBreakdown and payeeRows take the Settlement it returns. breakdownRows works from bare prices
 * instead, so it needs no filed settlement. It walks a table of lines in which the kind picks how
 * a sum is written and the variant picks the name or drops the row. Dropped rows stay in the lists
 * as false, so whoever reads a RowList has to skip them.
 */
import {
  card_type,
  cardType,
  payee,
  SettlementPayeeType,
  withdraw_order_type,
  withdrawStatus,
} from '@/api/merch-settlement'
import type { PricePackage, SettlementRecord, SettlementReply } from '@/api/merch-settlement'
import type { RowList } from '@/components/base/InfoRows.vue'
import type { Stat } from '@/components/base/StatGrid.vue'
import { labelOf } from '@/utils/codes'
import { is } from '@/utils/flags'

/** Who reads it: the shop that reviews it, the merchant that has filed it, or the merchant before it files it. */
export type BreakdownVariant = 'review' | 'merchant' | 'application'
/**
 * 'timing' has no table of its own: breakdownRows would use the lines of the points mall for it,
 * and hasBreakdown answers false.
 */
export type SettlementKind = 'goods' | 'credit' | 'timing'

type Value = PricePackage[string]

/** "0.00" counts as a value, the number 0 doesn't. */
const holds = (value: Value) => value !== undefined && value !== null && value !== '' && value !== 0
/**
 * Without a sign the value stands alone, with no space before it.
 */
const signed = (sign: string, value: Value) => (sign ? `${sign} ${value}` : String(value))
/**
 * The sign comes from the number and the digits from the text, whose own minus is cut off. With
 * '+' for what is below zero, "-3.00" becomes "+ 3.00"; zero gets neither sign.
 */
const bySign = (above: string, below: string) => (value: Value) => {
  const number = Number(value)
  return signed(number > 0 ? above : number < 0 ? below : '', String(value).replace(/^-/, ''))
}

/** How a sum is written; without a text its row is left out. */
const kinds = {
  // Keeps its row without a sum: a missing value reads "0", while "0.00" stays as it is.
  fixed: value => String(holds(value) ? value : 0),
  plain: value => (holds(value) ? String(value) : undefined),
  // "0.00" passes `holds` but is zero as a number, so it is written without the sign.
  minus: value => (holds(value) ? signed(Number(value) ? '-' : '', value) : undefined),
  plus: value => (holds(value) ? signed(Number(value) ? '+' : '', value) : undefined),
  // The sign stays even before zero: "0.00" gives "- 0.00".
  alwaysMinus: value => (holds(value) ? `- ${value}` : undefined),
  inverse: value => (holds(value) ? bySign('-', '+')(value) : undefined),
  change: value => (holds(value) ? bySign('+', '-')(value) : undefined),
  header: () => '',
} satisfies Record<string, (value: Value) => string | undefined>

/** A row for those who read it under this name; false leaves it out for one of them, another text names it otherwise. */
type Line = [
  key: string,
  kind: keyof typeof kinds,
  label: string,
  others?: Partial<Record<BreakdownVariant, string | false>>,
]

/**
 * Only false drops a row. A variant that isn't named here falls back to the label of the line.
 */
const notMerchant = { merchant: false } as const
const onlyApplication = { review: false, merchant: false } as const

/**
 * The rows appear in this order. A key or a label may stand twice as long as the variants differ:
 * dispatch_price is an addition for the merchant and a fixed total for the other two, and no
 * variant shows both credit and orginal_credit_reduct. The sum for activities is calculated in
 * breakdownRows.
 */
const goodsLines: Line[] = [
  ['goods_price', 'fixed', '抽成商品总计', { merchant: '商品总计' }],
  ['booking_cancel', 'minus', '预约过期未使用', notMerchant],
  ['member_price', 'inverse', '会员价'],
  ['member_discount', 'minus', '会员折扣'],
  ['member_card_price', 'minus', '会员卡'],
  ['commission_self_money', 'minus', '自购优惠', onlyApplication],
  ['activities', 'minus', '活动优惠'],
  ['coupon', 'minus', '优惠券'],
  ['credit', 'minus', '积分抵扣', { application: false }],
  ['orginal_credit_reduct', 'minus', '积分抵扣', onlyApplication],
  ['change_price', 'change', '改价'],
  ['dispatch_price', 'plus', '运费', { review: false, application: false }],
  ['pay_price', 'fixed', '抽成商品订单金额', { merchant: '商品订单金额' }],
  ['confirm_pay', 'minus', '卖家手动确认付款'],
  ['cash_pay', 'minus', '货到付款'],
  ['refund_price', 'minus', '售后退款'],
  ['commission', 'minus', '分销佣金'],
  ['commissionpush', 'minus', '推N反1', { application: '推N返1佣金' }],
  ['allpeopleextend', 'minus', '全民推广', { application: '全民推广奖励金' }],
  ['videocommerce', 'minus', '短视频带货奖金', onlyApplication],
  ['teambonus', 'minus', '团队分红'],
  ['shareholder', 'minus', '股东分红'],
  ['regionalagency', 'minus', '区域代理分红'],
  ['credit_reduct', 'plus', '积分抵扣'],
  ['balance_pay', 'alwaysMinus', '余额支付'],
  ['balance_qsbl_pay', 'alwaysMinus', 'Quessa余额', onlyApplication],
  ['sharing', 'alwaysMinus', '微信分账', { application: '分账金额' }],
  ['sub_pay', 'alwaysMinus', '子商户收款'],
  ['booking_refund_price', 'alwaysMinus', '预约已退款', notMerchant],
  ['agent_shop', 'alwaysMinus', '代理小店收款', onlyApplication],
  ['commissionlink', 'alwaysMinus', '销售激励助手代理奖励', onlyApplication],
  ['cal_can_withdraw', 'fixed', '抽成商品可结算金额', notMerchant],
  ['single_money', 'fixed', '自定义结算价商品结算金额', notMerchant],
  ['dispatch_price', 'fixed', '可结算运费总金额', notMerchant],
  ['expected_withdraw', 'fixed', '可结算总金额', { merchant: '商品可结算金额' }],
]

/**
 * order_amount is calculated in breakdownRows, the other sums are taken from the prices as they
 * are.
 */
const creditLines: Line[] = [
  ['', 'header', '积分商城'],
  ['pay_credit', 'plain', '兑换积分'],
  ['pay_price', 'plain', '支付金额'],
  ['order_amount', 'fixed', '商品订单金额'],
  ['credit_exchange_price', 'alwaysMinus', '积分兑换金额'],
  ['balance_pay', 'alwaysMinus', '余额支付'],
  ['balance_qsbl_pay', 'alwaysMinus', 'Quessa余额', onlyApplication],
  ['sharing', 'alwaysMinus', '微信分账', { application: '分账金额' }],
  ['sub_pay', 'alwaysMinus', '子商户收款'],
  ['expected_withdraw', 'fixed', '积分商城可结算金额'],
]

/** Several sums as one; what adding leaves behind the second decimal is rounded away. */
function total(of: PricePackage, ...keys: string[]) {
  // A missing or unreadable sum counts as 0, so that one gap doesn't turn the total into NaN.
  const sum = keys.reduce((all, key) => all + (Number(of[key]) || 0), 0)
  // 0.1 + 0.2 gives 0.30000000000000004 and becomes the text "0.30", while 1 + 0.5 stays the
  // number 1.5. With nothing to add the result is the number 0, which `holds` rejects, so the row
  // for activities disappears.
  return (String(sum).split('.')[1]?.length ?? 0) > 2 ? sum.toFixed(2) : sum
}

/** How the sum of a settlement comes about, row by row. */
export function breakdownRows(prices: PricePackage, kind: SettlementKind, variant: BreakdownVariant): RowList {
  // The totals come after the spread, so they win over prices of the same name.
  const all: PricePackage = {
    ...prices,
    activities: total(prices, 'active', 'full', 'discount'),
    order_amount: total(prices, 'pay_price', 'credit_exchange_price', 'credit_reduct'),
  }
  return (kind === 'goods' ? goodsLines : creditLines).map(([key, how, label, others]) => {
    // With || instead of ?? a false would fall back to the label, and the row would show after
    // all.
    const name = others?.[variant] ?? label
    const value = name !== false && kinds[how](all[key])
    // Asking for a text rather than for something truthy keeps a row whose text is empty, as a
    // header needs.
    return typeof value === 'string' && { label: name as string, value, empty: '' }
  })
}

/**
 * `status` is the number of the code in `record`; readSettlement derives one from the other, so
 * they agree.
 */
export interface Settlement {
  record: SettlementRecord
  status: number
  kind: SettlementKind
  /** nothing when the platform sends none */
  prices?: PricePackage
}

/**
 * A code that is neither goods nor timing ends up as 'credit'.
 */
const kindOf = ({ withdraw_order_type: type }: SettlementRecord): SettlementKind => {
  if (is(type, withdraw_order_type.goods)) return 'goods'
  return is(type, withdraw_order_type.timing) ? 'timing' : 'credit'
}

/**
 * Several codes mean passed and are replaced by the one, so "-3" is read as 1. The info is copied
 * for this, and the reply keeps its own code.
 */
export function readSettlement({ info, order }: SettlementReply): Settlement {
  const record = is(info.withdraw_status, withdrawStatus.alsoPassed)
    ? { ...info, withdraw_status: withdrawStatus.passed }
    : info
  // An empty array is truthy and stays; reading a price from it gives undefined, like a price that
  // wasn't sent.
  const prices = (order?.price_package || undefined) as PricePackage | undefined
  // The code may arrive as a text. As a number it can be compared with === by the functions below.
  return { record, status: Number(record.withdraw_status), kind: kindOf(record), prices }
}

/** The sums by status, as the shop or its merchant reads them. */
export function settlementFigures({ record, status, prices }: Settlement, variant: BreakdownVariant): Stat[] {
  // Only null and undefined turn into 0; a "0.00" keeps its decimals.
  const shown = (value: Value) => value ?? 0
  const orders = (count: Value) => `订单数：${shown(count)}`
  const rate = `抽成比例：${shown(record.withdraw_rate)}%`
  const asked = { label: '结算申请金额', value: shown(record.withdraw_price), note: orders(record.order_count) }
  const agreed = { label: '审核通过金额', value: shown(record.agree_price), note: orders(record.agree_count) }
  // One field serves two labels: the sum still to be paid after the approval, and the sum paid out
  // once the status is paid.
  const due = shown(record.wait_withdraw_price)
  // uses of cards come without their prices
  const expected = { label: '预计打款', value: prices?.can_withdraw ?? shown(record.withdraw_price), note: rate }

  if (status === withdrawStatus.refused) return [asked]
  if (status === withdrawStatus.waiting) return [asked, expected]
  // The merchant goes on reading the figures of a waiting settlement; the approved sum appears for
  // it once the status is paid.
  if (status === withdrawStatus.passed)
    return variant === 'merchant' ? [asked, expected] : [agreed, asked, { label: '待打款金额', value: due, note: rate }]
  // A status outside the four known ones has no figures. What follows is the same for both
  // readers.
  if (status !== withdrawStatus.paid) return []
  return [
    agreed,
    asked,
    { label: '打款金额', value: due, note: `应打款：${due}` },
    { label: '抽成金额', value: shown(record.cate_price), note: rate },
  ]
}

/** The shop sees how a sum comes about while it judges it, the merchant once it was refused. */
export const hasBreakdown = ({ status, kind }: Settlement, variant: BreakdownVariant) =>
  kind !== 'timing' &&
  (status === withdrawStatus.refused || (variant === 'review' && status === withdrawStatus.waiting))

/** Who is paid, and how. `named` also asks for the legal name behind a WeChat wallet. */
export function payeeRows({ record, status }: Settlement, variant: BreakdownVariant, named: boolean): RowList {
  const { withdraw_type: way, card_type: card } = record
  // The way decides which account rows appear. If it matches none of the known ones, a name row
  // from the record remains and no account is shown.
  const [byBank, byWechat] = [is(way, payee.bank), is(way, payee.wechat)]
  const ofCompany = is(card, cardType.company)
  const reviews = variant === 'review'
  // 收款账号 stands twice, once from card_no and once from alipay, but a settlement has one way of
  // payment, so at most one of them is shown.
  return [
    { label: '结算单号：', value: record.withdraw_no, copy: true },
    reviews && { label: '申请时间：', value: record.create_time },
    reviews && status !== withdrawStatus.waiting && { label: '审核时间：', value: record.agree_time },
    { label: '结算状态：', value: record.withdraw_status_text },
    { label: '结算方式：', value: labelOf(SettlementPayeeType, way), empty: '' },
    byBank && { label: '银行卡类型：', value: labelOf(card_type, card), empty: '' },
    byWechat
      ? { label: '收款人：', value: record.member?.nickname, empty: '-' }
      : { label: ofCompany ? '开户名称：' : '收款人：', value: record.name, empty: '' },
    named && byWechat && { label: '姓名：', value: record.realname, empty: '-' },
    byBank && { label: '收款银行：', value: record.bank_name, empty: '' },
    byBank && ofCompany && { label: '收款银行全称：', value: record.bank_address, empty: '' },
    byBank && { label: '收款账号：', value: record.card_no, copy: true, empty: '' },
    is(way, payee.alipay) && { label: '收款账号：', value: record.alipay, copy: true, empty: '' },
  ]
}
