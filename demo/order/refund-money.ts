import { orderStatus } from '../../src/api/order-codes'
import { allow, closeOrder } from './order'
import type { Order, OrderLine } from './order'
import { isWeighed } from '../goods/goods'
import { changePurse } from '../member/ledger'
import type { Member } from '../member/member'
import { cents, money } from '../random'
import type { Shop } from '../shop'
import { stage } from '../sortation/lines'

declare module './order' {
  interface Order {
    /** given back in parts, in cents */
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
    /** units that were refunded before they were sent */
    unsent?: number
    /** units that the buyer has sent back, and those that were sent in their place */
    returned?: number
    replaced?: number
  }
}

/** What the shop has earned with an order, in cents. */
export const keptCents = (order: Order) => cents(order.pay_price) - (order.refunded ?? 0)
export const kept = (order: Order) => money(keptCents(order) / 100)

/** What was paid for a line, in cents: discounts and changed prices are spread over the lines by their worth. */
export function linePaid(order: Order, line: OrderLine): number {
  const deposit = cents(order.deliver_water?.deliver_water_bucket_price ?? '0')
  let paid = Math.max(0, cents(order.pay_price) - cents(order.dispatch_price) - deposit)
  let worth = order.order_goods.reduce((sum, one) => sum + cents(one.price_unit) * one.total, 0)
  for (const one of order.order_goods) {
    const own = cents(one.price_unit) * one.total
    const share = worth ? Math.round((paid * own) / worth) : 0
    if (one === line) return share
    paid -= share
    worth -= own
  }
  return 0
}

export const lineLeft = (order: Order, line: OrderLine) =>
  Math.max(0, Math.min(linePaid(order, line) - (line.refunded ?? 0), keptCents(order)))

export const unitsLeft = ({ total, refund_count = 0 }: OrderLine) => total - refund_count

export const freightLeft = (order: Order) =>
  Math.max(0, Math.min(cents(order.dispatch_price) - (order.refunded_freight ?? 0), keptCents(order)))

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

/** Gives money back. What was refunded no longer waits to be sent, and an order without any goods left closes. */
export function giveBack(order: Order, lines: LineRefund[], freight = 0) {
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
  order.refunded = lines.reduce((sum, { amount }) => sum + amount, (order.refunded ?? 0) + freight)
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

/** The shift in which a counter sale is taken back tells of it; points and coupons return with the last of the money. */
function takeBack(shop: Shop, order: Order, amount: number, buyer?: Member) {
  const sale = shop.counterSales.find(one => one.order === order)
  if (!sale) return
  const { refunds = [] } = sale
  const told = refunds.reduce((sum, { units }) => sum + units, 0)
  const units = order.order_goods.reduce((sum, { refund_count = 0 }) => sum + refund_count, -told)
  sale.refunds = [...refunds, { time: Date.now(), amount, units }]
  if (!buyer || keptCents(order)) return
  const remark = `订单 ${order.order_no}`
  if (sale.credit) changePurse(shop, buyer, 'credit', sale.credit, { kind: 'refund', remark })
  for (const coupon of sale.coupons) coupon.used_time = ''
  Object.assign(sale, { credit: 0, coupons: [] })
}

/** What was paid from the buyer's balance goes back into it; an amount below zero is paid once more. In cents. */
export function repay(shop: Shop, order: Order, amount: number) {
  const buyer = shop.members.find(member => member.id === order.member_id)
  takeBack(shop, order, amount, buyer)
  const kind = amount < 0 ? 'pay' : 'refund'
  const part = order.pay_type === '2' ? amount : Math.min(Math.max(0, amount), order.balance_paid ?? 0)
  if (!buyer || !part) return
  if (order.balance_paid) order.balance_paid -= part
  changePurse(shop, buyer, 'balance', part / 100, { kind, remark: `订单 ${order.order_no}` })
}
