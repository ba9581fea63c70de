import { goodsKind } from '@/api/order-codes'
import type { Sorted } from '@/api/sortation'
import type { Scalar } from '@/api/endpoint'
import { multiplyDecimals, sumDecimals } from './money'
import { is, sameId } from './flags'
import { isCode } from '.'

/** A line of goods sold by weight, on its way to the customer. */
export interface WeighedLine extends Sorted {
  id: number
  /** goods type; 18 is sold by weight */
  type: number | string
  can_send_count: number | string
  /** of one unit */
  weight?: number | string
  /** what was paid for one unit */
  pay_price_unit?: number | string
  real_weight?: number | string
}

export const isWeighed = ({ type }: Pick<WeighedLine, 'type'>) => is(type, goodsKind.weighed)

/** The units to hand over: those that were refunded stay in the shop. */
export const unitsDue = ({ total, can_send_count }: { total: Scalar; can_send_count?: Scalar | null }) =>
  can_send_count ?? total

/** What the customer has paid for. */
export const dueWeight = (line: WeighedLine) => multiplyDecimals(line.can_send_count, line.weight ?? 0)

/** The weight to start from: what sorting has weighed, unless units were refunded since, else what is due. */
export function startWeight(line: WeighedLine) {
  const isWhole = Number(line.sortation_count ?? 0) <= Number(line.can_send_count)
  return (isWhole && Number(line.sortation_weight_count)) || dueWeight(line)
}

/** A line with its weight: the one that was typed, while as many units are to be handed over, or the one to start from. */
export function weighLine<T extends WeighedLine>(line: T, shown: T[] = []): T {
  if (!isWeighed(line)) return line
  const typed = shown.find(({ id }) => sameId(id, line.id))
  const holds = typed && typed.real_weight !== startWeight(typed) && sameId(typed.can_send_count, line.can_send_count)
  return { ...line, real_weight: holds ? typed.real_weight : startWeight(line) }
}

/**
 * A typed weight. An empty one leaves the last one, since 0 would refund the full price; one that is no number is NaN,
 * which `weightFault` refuses.
 */
export function takeWeight(typed: number | string, last: number): { weight: number; fault?: string } {
  const text = String(typed).trim()
  if (!text || text === String(last)) return { weight: last }
  const weight = /^-?[\d.]+$/.test(text) && !isCode(text) ? Number(text) : NaN
  return weight < 0 ? { weight: 0, fault: '最少填写0' } : { weight }
}

export const weightFault = (lines: WeighedLine[]) =>
  lines.some(line => isWeighed(line) && Number.isNaN(Number(line.real_weight ?? 0))) && '请填写正确的重量'

/** What the shop owes for the weight that is not taken, or nothing when all of it is. */
export function weightRefund(line: WeighedLine): string | undefined {
  const due = dueWeight(line)
  const real = Number(line.real_weight)
  if (!(real < due)) return undefined
  const paid = multiplyDecimals(line.can_send_count, line.pay_price_unit ?? 0)
  const cents = multiplyDecimals(multiplyDecimals(paid, 100), sumDecimals(due, -real)) / due
  return (Math.round(cents) / 100).toFixed(2)
}

/** What a line's weight, and what comes back for it, are counted from. */
export const weighedParts = (line: WeighedLine) => [
  line.can_send_count,
  line.weight,
  line.pay_price_unit,
  line.sortation_weight_count,
]

/** What a pickup sends: the weight of each weighed line. */
export const weightsOf = (lines: WeighedLine[]): Record<string, number> =>
  Object.fromEntries(lines.filter(isWeighed).map(line => [line.id, Number(line.real_weight)]))
