/*
 * Turns an after-sale case into what its page shows: a state with the actions open to staff, a
 * timeline, parcels and rows of details. Two tables hold the rules: states, looked up by type and
 * then status, and progress, looked up by type with a separate plan for refused returns. The step
 * that a case has reached is computed in one place and drives both the active step and the
 * parcels. The functions read the case without changing it, and an unknown type gives an empty
 * state and timeline instead of an error.
 */
import type { OrderRefund, PresellInfo } from '@/api/order-refund'
import { goodsKind, orderType, refundStatus, refundStep, refundType } from '@/api/order-codes'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import type { Step } from '@/components/base/StepList.vue'
import { is, isOn } from '@/utils/flags'

/** What agreeing means: to refund, to send the buyer the return address, or to ship the replacement. */
export const allowMode = { refund: 1, address: 2, ship: 3 } as const
/**
 * The union 1 | 2 | 3, derived from allowMode so that a mode added there widens it.
 */
export type RefundAllowMode = (typeof allowMode)[keyof typeof allowMode]

export interface CaseAction {
  title: string
  mode: RefundAllowMode
}

interface CaseState {
  /** "{type}" stands for the kind of case */
  text: string
  /**
   * Left out, it becomes 'primary' in caseState.
   */
  tone?: 'danger' | 'success'
  /** plain and highlighted parts in turn */
  hint: string | ((refund: OrderRefund) => string[])
  /** the state counts only at this step */
  step?: number
  agree?: CaseAction
  refuse?: string
  /** in an order that is sold for another shop it is not this shop that moves */
  own?: boolean
}

/**
 * Amounts are strings, so '0.00' is truthy and has to be excluded by its text.
 */
const filled = (amount?: string) => !!amount && amount !== '0.00'

/** What was given back, and how much of it is freight. The freight is part of a whole order's amount. */
function refunded({ real_price = '', dispatch_price, all_goods_info }: OrderRefund): string[] {
  // The amounts sit at odd indexes, where the highlighted parts go.
  if (!filled(dispatch_price)) return ['实际退款金额：', real_price, '元']
  const freight = `元 (${dispatch_price}为运费退款)`
  // With 30.00 and a freight of 5.00, a case with all_goods_info reads 30.00 and any other reads
  // 30.00+5.00; both name the 5.00 in brackets.
  if (all_goods_info?.length) return ['实际退款金额：', real_price, freight]
  return ['实际退款金额：', real_price, '+', dispatch_price!, freight]
}

/** By type and status of a case: what staff read, and what they can do. */
const states: Record<string, Record<string, CaseState>> = {
  [refundType.refund]: {
    [refundStatus.open]: {
      text: '等待商家处理',
      hint: '收到买家仅退款申请，请尽快处理',
      agree: { title: '同意退款', mode: allowMode.refund },
      refuse: '拒绝售后申请',
    },
    [refundStatus.refused]: { text: '商家拒绝{type}申请', hint: '商家拒绝{type}申请' },
    [refundStatus.withdrawn]: { text: '撤销退款', tone: 'danger', hint: '本次退款已被撤销' },
    [refundStatus.done]: { text: '退款完成', tone: 'success', hint: refunded },
    [refundStatus.agreed]: { text: '同意退款', hint: '你已同意退款，等待退款完成。' },
  },
  [refundType.return]: {
    [refundStatus.open]: {
      text: '等待商家处理',
      hint: '收到买家退款退货申请，请尽快处理',
      agree: { title: '同意退货，发送退货地址', mode: allowMode.address },
      refuse: '拒绝售后申请',
    },
    [refundStatus.refused]: { text: '商家拒绝退货申请', hint: '商家拒绝{type}申请' },
    [refundStatus.withdrawn]: { text: '撤销退货', tone: 'danger', hint: '本次退款退货已被撤销。' },
    [refundStatus.done]: {
      text: '退货完成',
      tone: 'success',
      hint: ({ real_price = '' }) => ['退款退货已完成，退款金额：', real_price, '元'],
    },
    [refundStatus.agreed]: {
      step: refundStep.handled,
      text: '已同意退货申请，等待买家处理。',
      hint: '你已同意退款退货申请，请等待买家处理。',
      agree: { title: '已收到退货，同意退款', mode: allowMode.refund },
      own: true,
    },
    [refundStatus.returned]: {
      step: refundStep.returned,
      text: '买家已退货',
      hint: '买家已退货',
      agree: { title: '确认收货并退款', mode: allowMode.refund },
      refuse: '拒绝确认收货',
    },
  },
  [refundType.exchange]: {
    [refundStatus.open]: {
      text: '等待商家处理',
      hint: '收到买家换货申请，请尽快处理',
      agree: { title: '同意换货，发送退货地址', mode: allowMode.address },
      refuse: '拒绝售后申请',
    },
    [refundStatus.refused]: { text: '已拒绝换货申请', hint: '商家拒绝{type}申请' },
    [refundStatus.withdrawn]: { text: '换货申请已被撤销', tone: 'danger', hint: '本次换货申请已被撤销' },
    [refundStatus.done]: { text: '换货完成', tone: 'success', hint: '本次换货已经完成。' },
    [refundStatus.agreed]: {
      step: refundStep.handled,
      text: '已同意换货申请，等待买家处理。',
      hint: '你已同意换货申请，请等待买家处理。',
      agree: { title: '已收到退货，立即发货', mode: allowMode.ship },
      own: true,
    },
    [refundStatus.returned]: {
      step: refundStep.returned,
      text: '买家已退货',
      hint: '买家已退货',
      agree: { title: '确认收货并重新发货', mode: allowMode.ship },
      refuse: '拒绝确认收货',
      own: true,
    },
    [refundStatus.replaced]: { step: refundStep.replaced, text: '已重新发货', hint: '你已重新发货' },
  },
}

/**
 * Finds the entry for the case and fills in the name of its type. A combination that the table
 * lacks, or a state met at another step than its own, gives an empty text and no actions.
 */
export function caseState(refund: OrderRefund) {
  const { type, status, step, type_name } = refund
  const state = states[type]?.[status]
  // Status 4 of an exchange ends here while the case is at step 2, because that state is bound to
  // step 3.
  if (!state || (state.step && !is(step, state.step))) return { text: '', hint: [] }
  // Replaces the first placeholder only, so a text in the table may hold just one.
  const named = (text: string) => text.replace('{type}', type_name)
  // Both actions go when the state is marked own and the order is a carrier order. A returned
  // exchange then loses its two buttons, while the same status of a return keeps them, since that
  // state is not marked.
  const moves = !(state.own && isOn(refund.is_carrier_order))
  return {
    text: named(state.text),
    tone: state.tone ?? ('primary' as const),
    hint: typeof state.hint === 'string' ? [named(state.hint)] : state.hint(refund),
    agree: moves ? state.agree : undefined,
    refuse: moves ? state.refuse : undefined,
  }
}

/**
 * A time of zeros such as '0000-00-00 00:00:00' is a non-empty string, so it needs its own check
 * to count as empty like a missing one.
 */
const known = (time?: string) => (time && !time.startsWith('0000') ? time : '')

/**
 * Limits the plans below to time fields, which caseSteps then reads from the case by name.
 */
type Times = 'step1_time' | 'step2_time' | 'step3_time' | 'step3_saler_time' | 'step4_time' | 'finish_time'

/** The steps of each type: title, time and the step from which it counts as done. */
const progress: Record<string, [title: string, time: Times, from: number][]> = {
  [refundType.refund]: [
    ['售后申请', 'step1_time', refundStep.applied],
    ['处理售后申请', 'step2_time', refundStep.handled],
    ['售后完成', 'step2_time', refundStep.handled],
  ],
  [refundType.return]: [
    ['售后申请', 'step1_time', refundStep.applied],
    ['处理售后申请', 'step2_time', refundStep.handled],
    ['客户退回物品', 'step3_time', refundStep.returned],
    ['售后完成', 'finish_time', refundStep.replaced],
  ],
  refusedReturn: [
    ['售后申请', 'step1_time', refundStep.applied],
    ['处理售后申请', 'step2_time', refundStep.handled],
    ['售后完成', 'step3_saler_time', refundStep.handled],
  ],
  [refundType.exchange]: [
    ['售后申请', 'step1_time', refundStep.applied],
    ['处理售后申请', 'step2_time', refundStep.handled],
    ['客户退回物品', 'step3_time', refundStep.returned],
    ['商家换新发货', 'step4_time', refundStep.replaced],
    ['售后完成', 'finish_time', refundStep.finished],
  ],
}

/**
 * Shared by caseSteps and reached, so that the three-step plan and the extra step apply to the
 * same cases.
 */
const isRefusedReturn = ({ type, status }: OrderRefund) =>
  is(type, refundType.return) && is(status, refundStatus.refused)

/** The step that the case has reached: handling a plain refund, or refusing a return, completes it. */
function reached(refund: OrderRefund): number {
  // The step may arrive as a string such as '2'; without the conversion, adding 1 below would give
  // '21'.
  const step = Number(refund.step)
  // Step 2 becomes 3, so the active index is 2, the last of the plan's three steps.
  if (is(refund.type, refundType.refund) && step === refundStep.handled) return refundStep.returned
  // A return refused at step 1 gives 2, and one refused at step 3 gives 4.
  return isRefusedReturn(refund) ? step + 1 : step
}

/**
 * Builds the timeline from the plan for the case. The active index counts from 0, so step 1 gives
 * 0; an unknown type has no steps.
 */
export function caseSteps(refund: OrderRefund): { steps: Step[]; active: number } {
  const plan = progress[isRefusedReturn(refund) ? 'refusedReturn' : refund.type] ?? []
  // A time appears only once the stored step has come as far as the plan asks, even if the field
  // is already set: an exchange at step 4 hides its finish_time. The first space becomes a line
  // break, so '2026-03-01 10:00:00' shows the date above the time.
  const steps = plan.map(([title, time, from]) => ({
    title,
    content: Number(refund.step) >= from ? known(refund[time]).replace(' ', '\n') : '',
  }))
  return { steps, active: reached(refund) - 1 }
}

/** The buyer's reason, where the application names one besides its explanation. */
const reasonOf = ({ record_list = [] }: OrderRefund) => record_list.map(one => one.detail?.售后原因).find(Boolean)

/**
 * Lists the details of the case in display order. A row whose condition fails stays in the list as
 * false, so callers have to skip it.
 */
export function caseRows(refund: OrderRefund): (InfoRow | false)[] {
  // goods_info and order_info are read without a guard, so both have to be present, if only as
  // empty objects.
  const isGift = is(refund.goods_info.goods_type, goodsKind.giftpackage)
  const { text, tone } = caseState(refund)
  return [
    { label: '售后状态', value: text, tone },
    { label: '售后类型：', value: refund.type_name, empty: '-' },
    { label: '售后申请金额：', value: refund.apply_price, empty: '-' },
    isGift && { label: '服务费：', value: refund.service_price, empty: '-' },
    isGift && { label: '到账金额：', value: refund.real_price, empty: '-' },
    { label: '售后原因：', value: reasonOf(refund), empty: '-' },
    { label: '售后说明：', value: refund.content, empty: '-' },
    { label: '售后编号：', value: refund.refund_no, empty: '-', copy: true },
    is(refund.order_info.order_type, orderType.videoShop) && {
      label: '视频号售后编号：',
      value: refund.vs_aftersale_order_id,
      empty: '-',
    },
  ]
}

/**
 * Serves both directions of shipping, and known keeps a time of zeros from being shown.
 */
const parcel = (company?: string, number?: string, time?: string): InfoRow[] => [
  { label: '快递公司', value: company, empty: '-' },
  { label: '快递单号', value: number, empty: '-' },
  { label: '发货时间', value: known(time), empty: '-' },
]

/** What came back, and what went out for it. */
export function caseParcels(refund: OrderRefund): { title: string; rows: InfoRow[] }[] {
  // Takes the reached step and not the stored one: a return refused at step 3 counts as 4 and
  // still lists what the buyer sent back.
  const step = reached(refund)
  // The type has to be tested as well as the step, because a handled plain refund also reaches
  // step 3 although no goods were sent.
  if (is(refund.type, refundType.refund) || !is(step, refundStep.returned, refundStep.replaced)) return []
  const back = parcel(refund.express_name, refund.express_sn, refund.step3_time)
  const out = parcel(refund.saler_express_name, refund.saler_express_sn, refund.step4_time)
  // An exchange at step 3 lists the returned goods alone; at step 4 the replacement is added,
  // which makes two parcels.
  return [
    { title: '客户退回信息', rows: back },
    ...(is(refund.type, refundType.exchange) && step === refundStep.replaced
      ? [{ title: '商家发货信息', rows: out }]
      : []),
  ]
}

/**
 * Describes the order behind the case. A presale is paid in a deposit and a balance, so it lists
 * two trade numbers in place of the single one and adds the payment method of each part. Rows that
 * do not apply are false.
 */
export function caseOrderRows({ order_info: order, presell_info }: OrderRefund): (InfoRow | false)[] {
  const presale = is(order.order_type, orderType.presale)
  // Without presell_info the presale values become undefined, where reading them directly would
  // throw.
  const paid: PresellInfo = presell_info ?? {}
  return [
    { label: '订单编号', value: order.order_no, empty: '-', copy: true },
    !presale && { label: '交易单号', value: order.trade_no, empty: '-' },
    presale && { label: '定金交易单号', value: paid.deposit_out_trade_no, empty: '-' },
    presale && { label: '尾款交易单号', value: paid.balance_payment_out_trade_no, empty: '-' },
    { label: '订单类型', value: order.type_text, empty: '-' },
    { label: '订单来源', value: order.create_from_text, empty: '-', slot: 'source' },
    { label: '支付方式', value: order.pay_type_text, empty: '-', slot: 'payment' },
    presale && { label: '定金支付方式', value: paid.deposit_pay_type_text, empty: '-' },
    presale && { label: '尾款支付方式', value: paid.balance_payment_pay_type_text, empty: '-' },
  ]
}
