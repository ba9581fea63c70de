import type { RefundableLine, RefundItem, SingleRefundReply } from '@/api/order-refund'
import { isCode } from '@/utils'
import { byId } from '@/utils/changes'
import { sameId } from '@/utils/flags'
import { sumDecimals } from '@/utils/money'

/** A line with what is to be refunded of it, as it is typed. */
export interface LineForm extends RefundableLine {
  ticked: boolean
  counts: number | string
  refund_price: number | string
}

export interface FreightForm {
  ticked: boolean
  amount: number | string
  /** 0 when there is none to refund */
  most: number
}

export interface RefundForm {
  lines: LineForm[]
  freight: FreightForm
}

export function refundForm({ order_goods, ...reply }: SingleRefundReply): RefundForm {
  const most = reply.can_refund_dispatch ? Number(reply.can_refund_dispatch_price) || 0 : 0
  return {
    lines: order_goods.map(line => ({ ...line, ticked: false, counts: 0, refund_price: 0 })),
    freight: { ticked: false, amount: most ? reply.can_refund_dispatch_price : '', most },
  }
}

/** What bounds a refund. */
export const refundParts = (reply: SingleRefundReply) => [
  refundForm(reply).freight,
  byId(reply.order_goods, line => [
    line.total,
    line.price,
    line.refund_count,
    line.can_refund_count,
    line.can_refund_price,
    line.refund_status,
  ]),
]

/** A typed number within 0 and the most that can be refunded; what is no number counts as 0. */
function within(typed: number | string, most: number | string): number {
  const value = Number(typed)
  return value > 0 ? Math.min(value, Number(most)) : 0
}

const inCents = (amount: number) => Number(amount.toFixed(2))

export const countOf = ({ counts, can_refund_count }: LineForm) => Math.floor(within(counts, can_refund_count))
export const amountOf = (line: LineForm) => inCents(within(line.refund_price, line.can_refund_price))
export const freightOf = ({ amount, most }: FreightForm) => inCents(within(amount, most))

/** Neither in an after-sale case nor refunded to the last unit. */
export const canRefund = ({ refund_status, total, refund_count }: RefundableLine) =>
  !Number(refund_status) && Number(total) > Number(refund_count)

/** An amount without goods, typed at the counter, is ticked by its own "全退" only, which refunds it as a whole. */
export const canTick = (line: RefundableLine) => canRefund(line) && line.type !== 'collection'

export const refundAll = (line: LineForm): LineForm =>
  canRefund(line) ? { ...line, ticked: true, counts: line.can_refund_count, refund_price: line.can_refund_price } : line

export const canTickAny = ({ lines, freight }: RefundForm) => lines.some(canTick) || freight.most > 0

export const allTicked = (form: RefundForm) =>
  canTickAny(form) &&
  form.lines.filter(canTick).every(line => line.ticked) &&
  (form.freight.ticked || !form.freight.most)

export const tickAll = ({ lines, freight }: RefundForm, on: boolean): RefundForm => ({
  lines: lines.map(line => ({ ...line, ticked: on && (canTick(line) || line.ticked) })),
  freight: { ...freight, ticked: on && freight.most > 0 },
})

/** The order as it is by now, with what was typed as far as it can still be refunded. */
export function refundAnew(form: RefundForm | undefined, reply: SingleRefundReply): RefundForm {
  const now = refundForm(reply)
  if (!form) return now
  const lines = now.lines.map(line => {
    const typed = form.lines.find(({ id }) => sameId(id, line.id))
    if (!typed || !canRefund(line)) return line
    const { ticked, counts, refund_price } = typed
    const kept = { ...line, ticked, counts, refund_price }
    return { ...kept, counts: countOf(kept), refund_price: amountOf(kept) }
  })
  const freight = now.freight.most ? { ...form.freight, most: now.freight.most } : now.freight
  return { lines, freight: { ...freight, amount: freightOf(freight) || freight.amount } }
}

const ticked = ({ lines }: RefundForm) => lines.filter(line => line.ticked)

export const refundTotal = (form: RefundForm) =>
  sumDecimals(...ticked(form).map(amountOf), form.freight.ticked ? freightOf(form.freight) : 0).toFixed(2)

export function refundFault(form: RefundForm): string | undefined {
  if (!ticked(form).length && !form.freight.ticked) return '请选择退款商品'
  const typed = ticked(form).flatMap(line => [line.counts, line.refund_price])
  if (form.freight.ticked) typed.push(form.freight.amount)
  if (typed.some(text => Number.isNaN(Number(text)) || isCode(text))) return '退款数量和金额请填写数字'
  const empty = ticked(form).find(line => !countOf(line) && !amountOf(line))
  return empty && `请填写${empty.title}的退款数量或金额`
}

/** Asks where units are taken back and the buyer gets nothing for them, although there is something left to refund. */
export function refundQuestion(form: RefundForm): string | undefined {
  const unpaid = ticked(form).filter(line => countOf(line) && !amountOf(line) && Number(line.can_refund_price) > 0)
  if (!unpaid.length) return undefined
  return `${unpaid.map(line => `“${line.title}”`).join('、')}只退数量，不退金额，确定继续吗？`
}

export function refundRequest(id: string, form: RefundForm) {
  const refund = ticked(form).map((line): RefundItem => {
    const units = Number(line.total)
    const count = countOf(line)
    return {
      order_goods_id: line.id,
      option_id: line.option_id,
      total: count,
      goods_id: line.goods_id,
      all_total: units,
      price: (Number(line.price) / units) * count,
      pay_price: line.price,
      refund_all: count + Number(line.refund_count) === units ? 1 : 0,
      title: line.title,
      option_title: line.option_title,
      refund_price: amountOf(line),
    }
  })
  return { id, refund, dispatch_price: form.freight.ticked ? freightOf(form.freight) : 0 }
}
