/*
 * Answers the requests for refunds that the shop makes from an order itself, without an after-sale
 * case, and for the lines of an order to be picked up. The form shows what is left to give back,
 * and the post checks each line and the freight against the same limits before giveBack changes
 * the order. Amounts arrive and leave in yuan but are cents in between. What was given back is
 * then noted in the order's own list.
 */
import {
  orderRefundSingleList,
  orderSingleRefundGet,
  orderSingleRefundPost,
  supplementFetch,
} from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import type { PartialRefund, PickupLine, RefundableLine } from '../../src/api/order-refund'
import type { Order, OrderLine } from './order'
import { orderOf, orderThatMay } from './op'
import { moment, money } from '../random'
import { freightLeft, giveBack, linePaid, lineLeft, unitPaid, unitsLeft } from './refund-money'
import type { LineRefund } from './refund-money'
import { answers, find, number, refuse } from '../routes'
import type { Area, Params } from '../routes'

declare module './order' {
  interface Order {
    /** newest first */
    partialRefunds?: PartialRefund[]
  }
}

/**
 * can_refund_price is also capped by what is left of the whole order, so the lines together may
 * show more than the order can still give back.
 */
const refundableLine = (order: Order, line: OrderLine): RefundableLine => ({
  id: line.id,
  goods_id: line.goods_id,
  option_id: line.option_id,
  title: line.title,
  option_title: line.option_title,
  thumb: line.thumb,
  type: line.type,
  total: line.total,
  refund_count: line.refund_count ?? 0,
  price: money(linePaid(line) / 100),
  can_refund_count: unitsLeft(line),
  can_refund_price: money(lineLeft(order, line) / 100),
  refund_status: line.refund_status ?? 0,
})

const pickupLine = (line: OrderLine): PickupLine => ({
  id: line.id,
  title: line.title,
  thumb: line.thumb,
  option_title: line.option_title,
  total: line.total,
  refund_status: line.refund_status,
  type: line.type,
  can_send_count: line.can_send_count,
  weight: line.weight,
  unit: line.unit,
  sortation_weight_count: line.sortation_weight_count ?? null,
  pay_price_unit: unitPaid(line),
})

/** An amount in cents, within its bounds. */
function centsUpTo(value: unknown, most: number, name: string): number {
  const amount = number(value, NaN) * 100
  // The negated comparison also catches NaN. The tolerance lets 0.29 pass, which times 100 is
  // 28.999999999999996, while 1.005 is half a cent off and is refused.
  if (!(amount >= 0) || Math.abs(amount - Math.round(amount)) > 1e-6) refuse(`${name}退款金额不正确`)
  return Math.round(amount) <= most ? Math.round(amount) : refuse(`${name}最多可退 ${money(most / 100)} 元`)
}

function refundOf(order: Order, { order_goods_id, total, refund_price }: Params): LineRefund {
  const line = find(order.order_goods, order_goods_id, '订单中没有该商品')
  const units = number(total, NaN)
  // Both an open case (1) and a settled one (2) block the line here.
  if (line.refund_status) refuse(`${line.title}正在售后，不能退款`)
  if (!Number.isInteger(units) || units < 0) refuse(`${line.title}退款数量不正确`)
  if (units > unitsLeft(line)) refuse(`${line.title}最多可退 ${unitsLeft(line)} 件`)
  const amount = centsUpTo(refund_price, lineLeft(order, line), line.title)
  // Only for a finished order do the units that had been sent count as returned by the buyer.
  const returned = order.status === orderStatus.finished
  // Units without money and money without units are both fine; only a line with neither is
  // refused.
  return units || amount ? { line, units, amount, returned } : refuse(`请填写${line.title}的退款数量或金额`)
}

export const singleRefund: Area = {
  routes: [
    answers(orderRefundSingleList, call => ({ list: orderOf(call).partialRefunds ?? [] })),

    answers(orderSingleRefundGet, call => {
      const order = orderThatMay(call, 'can_refund_once')
      const freight = freightLeft(order)
      return {
        order_goods: order.order_goods.map(line => refundableLine(order, line)),
        can_refund_dispatch: freight > 0,
        can_refund_dispatch_price: money(freight / 100),
      }
    }),

    answers(orderSingleRefundPost, call => {
      const { shop, account, query } = call
      const order = orderThatMay(call, 'can_refund_once')
      const lines = ((query.refund ?? []) as Params[]).map(item => refundOf(order, item))
      const freight = centsUpTo(query.dispatch_price, freightLeft(order), '运费')
      if (!lines.length && !freight) refuse('请选择退款商品')
      // Each item was checked alone against what is left of its line, so two items for one line
      // could together exceed it: 2 and 2 of 3 units, for example.
      if (new Set(lines.map(({ line }) => line)).size < lines.length) refuse('同一商品不能重复退款')

      const amount = lines.reduce((sum, line) => sum + line.amount, freight)
      // This can still refuse, as when the lines together exceed what is left of the order, so the
      // note below is written only once it has gone through.
      giveBack(shop, order, lines, freight)
      const refund_info = lines.map(({ line, units }) => ({
        title: line.title,
        option_title: line.option_title,
        total: units,
      }))
      order.partialRefunds = [
        {
          id: shop.nextId(),
          refund_info,
          refund_price: money(amount / 100),
          name: account.username,
          create_time: moment(),
        },
        ...(order.partialRefunds ?? []),
      ]
    }),

    answers(supplementFetch, call => ({
      order_goods: orderThatMay(call, 'selffetch_able').order_goods.map(pickupLine),
    })),
  ],
}
