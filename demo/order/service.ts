/*
 * Takes a booked service from its start to its finish or refund, adds fees to it, and builds its
 * part of the order page. How far it has come is not stored as such: `statusOf` works it out from
 * the order's status and `job`, and `serviceAt` lets an action through if the service stands at a
 * step the action names. An added fee is an order of its own, tied to the service's order by
 * `added.to`, and `serviceRow` gathers those fees again for the page.
 */
import {
  orderBookeaseFinish,
  orderBookeaseIncService,
  orderBookeaseRefund,
  orderBookeaseService,
} from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import type { BookedService } from '../../src/api/order-detail'
import { goodsEver } from '../goods/stock'
import { enterOrder } from './books'
import { createLine, placeOrder } from './order'
import type { Order } from './order'
import { checkPassword } from './op'
import { money, moment } from '../random'
import { refundAndClose } from './refund-money'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { handOver } from '../verify/verify'

declare module './order' {
  interface Order {
    /** how far a booked service has come */
    job?: { start: string; end: string }
    /** for an added fee: the id of the service's order, and the time that it adds */
    added?: { to: number; id: number; hour: number; unit: string }
  }
}

const statusTexts: Record<number, string> = { 0: '待接单', 1: '待服务', 2: '服务中', 3: '已完成' }

/**
 * Status '3' is finished and '1' still waits to be accepted. What remains is told apart by `job`:
 * without it the service waits to start (1), with it the service is running (2). Unpaid and closed
 * orders would land there too, so `servicesOf` leaves them out first.
 */
function statusOf({ status, job }: Order) {
  if (status === '3') return 3
  return status === '1' ? 0 : job ? 2 : 1
}

/** An order has one service, which is known once the order is paid. */
const serviceOf = (shop: Shop, order: Order) =>
  (order.bookease_specific ??= {
    id: shop.nextId(),
    status_text: '',
    start_time: `${order.create_time.slice(0, 10)} 18:00`,
    account: null,
  })

function serviceRow(shop: Shop, order: Order): BookedService {
  // Building the row can write to the order: the first call gives the service its id, and later
  // calls find the same one.
  const { id, start_time, account } = serviceOf(shop, order)
  const status = statusOf(order)
  return {
    id,
    base_code: order.finish_code,
    status,
    status_text: statusTexts[status]!,
    start_time,
    name: account?.name,
    avatar: account?.avatar,
    job_start_time: order.job?.start,
    job_end_time: order.job?.end || order.finish_time,
    bookease_service: shop.orders
      .filter(one => one.added?.to === order.id)
      .map(one => ({
        ...one.added!,
        order_id: one.id,
        status_text: one.status === '0' ? '待付款' : '已付款',
        pay_price: one.pay_price,
      })),
  }
}

/** The parts of an order's page that only services have. */
export function servicesOf(shop: Shop, order: Order) {
  // The page of a fee's order just points to the order of the service, so it returns before any
  // service row is made.
  const parent = order.added && find(shop.orders, order.added.to)
  if (parent) return { bookease_parent_order: { id: parent.id, order_no: parent.order_no } }
  const form = order.bookease_specific?.data_form
  const known = order.status !== orderStatus.unpaid && order.status !== orderStatus.closed
  return {
    bookease: {
      bookOrder: known ? [serviceRow(shop, order)] : [],
      is_same_form: form ? 2 : 1,
      bookease_data: form ? [form] : [],
    },
  }
}

/** The order of a service that stands where the action begins. */
function serviceAt({ orders, query }: Call, ...statuses: number[]) {
  // The id asked for is that of the service, not of the order, and both sides are compared as
  // text.
  const found = orders.find(one => text(one.bookease_specific?.id) === text(query.id)) ?? refuse('预约服务不存在')
  const status = statusOf(found)
  return statuses.includes(status) ? found : refuse(`该服务${statusTexts[status]}，不能执行此操作，请刷新后查看`)
}

export const service: Area = {
  routes: [
    answers(orderBookeaseService, call => {
      const order = serviceAt(call, 1)
      checkPassword(call)
      // Setting `job` is what turns the service from 1 to 2; the empty `end` lets the row fall
      // back on the order's finish time.
      order.job = { start: moment(), end: '' }
    }),

    answers(orderBookeaseFinish, call => {
      const order = serviceAt(call, 2)
      checkPassword(call)
      // `job` is there for certain, as `statusOf` gives 2 just where it is set.
      order.job!.end = moment()
      handOver(call, order)
    }),

    answers(orderBookeaseRefund, call => {
      const order = serviceAt(call, 1)
      refundAndClose(call.shop, order)
    }),

    answers(orderBookeaseIncService, call => {
      const { shop, query } = call
      const to = serviceAt(call, 2)
      // The fallback of -1 makes an hour that can't be read fail the check below, while a typed 0
      // passes: a fee may add no time, but it must cost something.
      const [price, hour] = [number(query.price), number(query.hour, -1)]
      if (!text(query.name).trim() || price <= 0 || hour < 0) refuse('增收费用不正确')
      const goods = goodsEver(shop, to.order_goods[0]!.goods_id) ?? refuse('商品不存在或已被删除')
      // The fee borrows the goods of the service's first line; the fields after the spread then
      // replace its title, unit price and option, so their order matters.
      const line = {
        ...createLine(shop, goods, 1),
        title: text(query.name),
        price_unit: money(price),
        option_title: '',
      }
      const { member_id, member_nickname, buyer_name, buyer_mobile, store_id, dispatch_type, dispatch_type_text } = to
      const buyer = { member_id, member_nickname, buyer_name, buyer_mobile, store_id }
      const order = placeOrder(shop, [line], {
        type: '19',
        order_type: '25',
        dispatch_type,
        dispatch_type_text,
        ...buyer,
      })
      // `to` is the service's order and `id` the fee's own number. The link is set before the
      // order is entered, and from it the service's row lists the fee, as unpaid while the new
      // order has status '0'.
      order.added = { to: to.id, id: shop.nextId(), hour, unit: text(query.unit) }
      enterOrder(shop, order)
    }),
  ],
}
