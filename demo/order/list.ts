/*
 * Answers the order lists: a route takes the orders of one list by their status, narrows them by
 * the query, cuts a page with `rows` and adds the choices for the filters. `testsOf` turns the
 * query into tests that an order must all pass, reading its fields through the tables `exact` and
 * `searched`. The reply holds copies without the buyer's code, so the shared order objects stay as
 * they are. `listOrders` and `casesOpen` also serve the counts of the overview.
 */
import {
  orderListAll,
  orderListClose,
  orderListExpress,
  orderListFinish,
  orderListPay,
  orderListReceive,
  orderListRefund,
  storeAllList,
} from '../../src/api/order'
import { goodsKinds, orderTypes, payTypes } from './order'
import type { Order } from './order'
import { seedPast } from './past'
import { sellersOf } from '../merch/merchants'
import { answers, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'

/** The statuses that each list of orders shows; the overview counts the same. */
export const orderLists = {
  all: ['0', '1', '1.5', '2', '3', '-1'],
  pay: ['0'],
  express: ['1'],
  receive: ['1.5', '2'],
  finish: ['3'],
  close: ['-1'],
} satisfies Record<string, Order['status'][]>

export type OrderListName = keyof typeof orderLists

export function listOrders(orders: Order[], list: OrderListName) {
  // The annotation widens the literal arrays of `orderLists`; without it `includes` would not
  // accept every `order.status` at compile time.
  const statuses: Order['status'][] = orderLists[list]
  return orders.filter(order => statuses.includes(order.status))
}

/** 1 while a line has an open after-sale case, 2 once all are settled. */
function refundState(order: Order) {
  // Lines without a case count as 0. Statuses 2 and 1 give 1, 0 and 2 give 2, and the extra 0 in
  // `Math.max` keeps an order without lines at 0 instead of -Infinity.
  const states = order.order_goods.map(line => line.refund_status ?? 0)
  return states.includes(1) ? 1 : Math.max(0, ...states)
}

export const casesOpen = (order: Order) => refundState(order) === 1

/** What is read from an order for each parameter of the query, and whether a part of it is enough. */
const exact: Record<string, (order: Order) => unknown> = {
  status: order => order.status,
  order_type: order => order.order_type,
  dispatch_type: order => order.dispatch_type,
  pay_type: order => order.pay_type,
  create_from: order => order.create_from,
  is_refund: refundState,
  member_id: order => order.member_id,
  facepay_code_id: order => order.facepay_code_id,
}
const searched: Record<string, (order: Order) => string[]> = {
  order_no: order => [order.order_no],
  // An order may have left in several packages; a part of any one number finds it.
  express_sn: order => order.packages.map(one => one.express_sn),
  member_nickname: order => [order.member_nickname],
  buyer_name: order => [order.buyer_name],
  buyer_mobile: order => [order.buyer_mobile],
  goods_title: order => order.order_goods.map(line => line.title),
}

/** The tests that a query asks for; an empty parameter asks for nothing. */
function testsOf(shop: Shop, query: Params): ((order: Order) => boolean)[] {
  const given = (name: string) => text(query[name])
  // A blank keyword lets each order pass, while a keyword of a kind that `searched` doesn't know
  // matches none. Upper and lower case count.
  const contains = (kind: string, keyword: string) => (order: Order) =>
    !keyword || !!searched[kind]?.(order).some(value => value.includes(keyword))
  const time = (given('time_type') || 'create_time') as 'create_time'
  // Times are compared as text. An open end becomes "9", which sorts after any year that begins
  // with 2; an open start is the empty string, which sorts before everything. Once either is
  // given, orders without that time drop out.
  const [from, until] = [given('time1'), given('time2') || '9']
  const wanted = Object.entries(exact).filter(([name]) => given(name))
  const goods = given('goods_type')
  // The shop's own orders have `merch_id` 0 and are found under the shop's id.
  const merchant = given('shop_id')

  return [
    order => wanted.every(([name, read]) => text(read(order)) === given(name)),
    contains(given('keywords_type'), given('keywords').trim()),
    contains(given('member_keywords_type'), given('member_keywords').trim()),
    contains('goods_title', given('goods_title').trim()),
    order => (!from && until === '9') || (!!order[time] && order[time] >= from && order[time] <= until),
    order => !goods || order.type === goods || order.order_goods.some(line => text(line.type) === goods),
    order => !merchant || text(order.merch_id || shop.id) === merchant,
    order => !['1', '2'].includes(given('property')) || (given('property') === '2') === !!order.is_carrier_order,
  ]
}

/** An order as the app gets it: the buyer's code is for the counter alone. */
export const orderRow = (order: Order) => ({ ...order, finish_code: undefined, wxapp_sync_fails: undefined })

export const switches = { confirm_pay: 1, refund: 1, single_refund: 1 }
/**
 * The empty key of the first choice comes back as an empty parameter, which filters nothing.
 */
const choices = (names: Record<string, string>) => [
  { key: '', name: '全部' },
  ...Object.entries(names).map(([key, name]) => ({ key, name })),
]

function reply({ shop, query }: Call, orders: Order[]) {
  const tests = testsOf(shop, query)
  // Filtering has to come before paging, or a page would be cut from orders that don't match.
  const page = rows(
    orders.filter(order => tests.every(test => test(order))),
    query,
  )
  return {
    ...page,
    list: page.list.map(orderRow),
    ...switches,
    refund_or_supplement: shop.refund_or_supplement,
    goods_type_list: choices(goodsKinds),
    pay_type_list: choices(payTypes),
    order_type_list: choices(orderTypes),
    merch_list: sellersOf(shop),
  }
}

/**
 * The refund route shares the list "all", so only the query, such as `is_refund`, narrows it.
 */
const list = (name: OrderListName) => (call: Call) => reply(call, listOrders(call.orders, name))

export const orderList: Area = {
  seed: seedPast,

  routes: [
    answers(orderListAll, list('all')),
    answers(orderListPay, list('pay')),
    answers(orderListExpress, list('express')),
    answers(orderListReceive, list('receive')),
    answers(orderListFinish, list('finish')),
    answers(orderListClose, list('close')),
    answers(orderListRefund, list('all')),
    answers(storeAllList, ({ shop }) => ({ list: shop.stores })),
  ],
}
