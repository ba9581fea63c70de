import { orderStatus } from '../../src/api/order-codes'
import { allow, closeOrder } from './order'
import type { Order, OrderLine } from './order'
import { endCases } from './refund-case'
import { isWeighed } from '../goods/goods'
import { exact } from '../goods/stock'
import { changePurse } from '../member/ledger'
import { cents, money } from '../random'
import { number, refuse } from '../routes'
import type { Shop } from '../shop'
import { stage } from '../sortation/lines'

declare module './order' {
  interface Order {
    /** all that was given back, in cents */
    refunded?: number
    refunded_freight?: number
    /** of an order that was paid by other means too: what came from the buyer's balance and is still spent, in cents */
    balance_paid?: number
  }
  interface OrderLine {
    /** units that were refunded */
    refund_count?: number
    /** given back for the line, in cents */
    refunded?: number
    /** what it costs less since weight was missing, in cents */
    less?: number
    /** units that were refunded before they were sent */
    unsent?: number
    /** units that the buyer has sent back, and those that were sent in their place */
    returned?: number
    replaced?: number
  }
}

/** What is left of an order's price, in cents. */
const costOf = ({ pay_price, refunded = 0 }: Order) => cents(pay_price) - refunded
/** What the shop has earned with an order, in cents: nothing before it was paid. */
export const keptCents = (order: Order) => (order.pay_time ? costOf(order) : 0)
export const kept = (order: Order) => money(keptCents(order) / 100)

/** An order counts in the figures once it is paid, until it is closed or refunded and nothing of its money is left. */
export const counts = (order: Order) => !!order.pay_time && (keptCents(order) > 0 || !isUndone(order))

/** Nothing more will come of it: what it has brought can be paid on. */
export const hasEnded = ({ status }: Order) => status === orderStatus.finished || status === orderStatus.closed

/** What came with an order can't be used any more. */
export const isUndone = (order: Order) =>
  order.status === orderStatus.closed || (!!order.refunded && costOf(order) <= 0)

/** What a line has cost its buyer, in cents, and what of it was not given back yet. */
export const linePaid = ({ paid = 0, less = 0 }: OrderLine) => paid - less
const restOf = (line: OrderLine) => Math.max(0, linePaid(line) - (line.refunded ?? 0))

/** What can still be given back for a line, in cents. */
export const lineLeft = (order: Order, line: OrderLine) => Math.max(0, Math.min(restOf(line), costOf(order)))

/** What was paid for one of the units that wait, in yuan: for all of them never more than is left of the line. */
export function unitPaid(line: OrderLine): string {
  const cents = Math.min((line.paid ?? 0) / line.total, restOf(line) / (line.can_send_count || 1))
  // three units for 10.00 come to 10.00 again
  return String(Number((cents / 100).toFixed(6)))
}

/** Notes what goes back for a line by a way of its own, in cents: no refund gives it back once more. */
export function noteBack(order: Order, line: OrderLine, amount: number) {
  const left = lineLeft(order, line)
  if (amount > left) refuse(`该订单最多可退 ${money(left / 100)} 元`)
  line.refunded = (line.refunded ?? 0) + amount
  order.refunded = (order.refunded ?? 0) + amount
}

export const unitsLeft = ({ total, refund_count = 0 }: OrderLine) => total - refund_count

export const freightLeft = (order: Order) =>
  Math.max(0, Math.min(cents(order.dispatch_price) - (order.refunded_freight ?? 0), costOf(order)))

export interface LineRefund {
  line: OrderLine
  units: number
  /** in cents */
  amount: number
  /** the buyer has sent back what had reached them */
  returned?: boolean
}

/** What was refunded is no longer laid ready, and what is left of weighed goods has to be weighed again. */
function takeOut({ sortation_in_progress }: Order, line: OrderLine) {
  if (line.sortation_count == null) return
  const unweighed = isWeighed(line) && sortation_in_progress === stage.begun
  line.sortation_count = unweighed ? 0 : Math.min(line.sortation_count, line.can_send_count)
  line.sortation_weight_count = null
}

/**
 * What was paid from the buyer's balance goes back into it; an amount below zero is paid once more. In cents. It comes
 * before all that changes with it, since it may be refused.
 */
function repay(shop: Shop, order: Order, amount: number) {
  // the past is told to the purses in one go, when all orders are there
  if (!shop.movements) return
  const part = order.pay_type === '2' ? amount : Math.min(Math.max(0, amount), order.balance_paid ?? 0)
  if (!part) return
  const buyer = shop.members.find(member => member.id === order.member_id)
  if (!buyer) return refuse(`买家已被删除，余额无法${part > 0 ? '退回' : '补扣'}`)
  const kind = part > 0 ? 'refund' : 'pay'
  changePurse(shop, buyer, 'balance', part / 100, { kind, remark: `订单 ${order.order_no}` })
  if (order.balance_paid) order.balance_paid -= part
}

/** The shift in which a counter sale is taken back tells of it; points and coupons return with the last of the money. */
function takeBack(shop: Shop, order: Order, lines: LineRefund[], amount: number) {
  const sale = shop.counterSales.find(one => one.order === order)
  if (!sale) return
  const units = lines.reduce((sum, line) => sum + line.units, 0)
  sale.refunds = [...(sale.refunds ?? []), { time: Date.now(), amount, units }]
  const buyer = shop.members.find(member => member.id === order.member_id)
  if (!buyer || keptCents(order)) return
  const remark = `订单 ${order.order_no}`
  if (sale.credit) changePurse(shop, buyer, 'credit', sale.credit, { kind: 'refund', remark })
  for (const coupon of sale.coupons) coupon.used_time = ''
  Object.assign(sale, { credit: 0, coupons: [] })
}

/** What is still to be paid at the door costs less in place of a refund, in cents. */
function forgo(shop: Shop, order: Order, lines: LineRefund[], freight: number) {
  payLess(shop, order, Object.fromEntries(lines.map(({ line, amount }) => [line.id, amount])))
  for (const sum of ['pay_price', 'dispatch_price'] as const) order[sum] = money((cents(order[sum]) - freight) / 100)
}

/** Gives money back. What was refunded no longer waits to be sent, and an order without any goods left closes. */
export function giveBack(shop: Shop, order: Order, lines: LineRefund[], freight = 0): void {
  const amount = lines.reduce((sum, line) => sum + line.amount, freight)
  if (amount > costOf(order)) refuse(`该订单最多可退 ${money(costOf(order) / 100)} 元`)
  if (amount && !order.pay_time) {
    forgo(shop, order, lines, freight)
    return giveBack(
      shop,
      order,
      lines.map(one => ({ ...one, amount: 0 })),
    )
  }
  repay(shop, order, amount)
  for (const { line, units, amount, returned } of lines) {
    const unsent = Math.min(units, line.can_send_count)
    line.refund_count = (line.refund_count ?? 0) + units
    line.refunded = (line.refunded ?? 0) + amount
    line.can_send_count -= unsent
    line.unsent = (line.unsent ?? 0) + unsent
    if (unsent) takeOut(order, line)
    if (returned) line.returned = (line.returned ?? 0) + units - unsent
  }
  order.refunded_freight = (order.refunded_freight ?? 0) + freight
  order.refunded = (order.refunded ?? 0) + amount
  takeBack(shop, order, lines, amount)
  if (order.status === orderStatus.finished) return allow(order)
  if (order.order_goods.every(line => !unitsLeft(line))) return closeOrder(order)
  if (
    order.status === orderStatus.paid &&
    order.packages.length &&
    order.order_goods.every(line => !line.can_send_count)
  )
    order.status = '2'
  allow(order)
}

/** Ends an order, and gives back what is left of its money or a part of it, in cents. */
export function refundAndClose(shop: Shop, order: Order, amount = keptCents(order)) {
  repay(shop, order, amount)
  order.refund_price = money(amount / 100)
  order.refunded = (order.refunded ?? 0) + amount
  endCases(shop, order, amount)
  closeOrder(order)
}

/** What comes back, in cents, when units of a line weigh less than was paid for. */
export function lessFor(shop: Shop, line: OrderLine, units: number, real: number): number {
  const due = exact(units * number(line.weight))
  if (!shop.refund_or_supplement || real >= due) return 0
  const missing = units * Number(unitPaid(line)) * 100 * exact(due - real)
  return Math.round(Number(missing.toFixed(7)) / due)
}

/** Lines cost less by the weight that was missing; with a parcel that comes back (-1) it is paid once more. */
export function payLess(shop: Shop, order: Order, less: Record<number, number>, sign: 1 | -1 = 1) {
  const amount = sign * Object.values(less).reduce((sum, one) => sum + one, 0)
  repay(shop, order, amount)
  for (const sum of ['pay_price', 'change_price'] as const) order[sum] = money((cents(order[sum]) - amount) / 100)
  for (const line of order.order_goods) line.less = (line.less ?? 0) + sign * (less[line.id] ?? 0)
}
