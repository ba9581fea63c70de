/*
 * Serves sorting order by order, from the counts and lists to the picks and the finishing. Counts
 * and list share wantedOrders, while the detail and each pick go through orderInSorting, which
 * refuses orders that can no longer be changed. A pick is split into a check and a later write, so
 * that a batch can be refused before anything has changed. Finishing likewise checks all orders
 * first, then marks them and writes delivery notes if asked.
 */
import { dispatchType } from '../../src/api/order-codes'
import {
  manageOrderBatchExecute,
  manageOrderExecute,
  manageOrderFinishWithNotes,
  orderSortCount,
  orderSortDetail,
  orderSortList,
} from '../../src/api/sortation'
import type { OrderSort, OrderSortRow, SortDelivery } from '../../src/api/sortation'
import { isWeighed } from '../goods/goods'
import { allow } from '../order/order'
import type { Order } from '../order/order'
import { sellersOf } from '../merch/merchants'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { writeNotes } from './delivery-notes'
import { dueOf, isDone, isSorted, linesOf, pictures, pointOf, pointsOf, progressOf, sortedOrders, stage } from './lines'
import { noteSort } from './records'

/**
 * Address fields stay undefined for an order without address_info, and self_pickup_name is blank
 * for one that is not pickup.
 */
const deliveryOf = (shop: Shop, order: Order): SortDelivery => ({
  dispatch_type: order.dispatch_type,
  buyer_name: order.buyer_name,
  buyer_mobile: order.buyer_mobile,
  address_country: '',
  address_province: order.address_info?.province,
  address_city: order.address_info?.city,
  address_area: order.address_info?.area,
  address_detail: order.address_info?.detail,
  expect_send_time: order.expect_send_time ?? '',
  gen_num: order.gen_num,
  self_pickup_name: pointOf(shop, order)?.name ?? '',
})

function orderRow(shop: Shop, order: Order): OrderSortRow {
  // goods_style_count counts lines, whereas pictures merges lines of the same goods and option, so
  // there can be fewer pictures than the count says.
  const lines = linesOf(shop, order)
  return {
    id: order.id,
    order_no: order.order_no,
    merch: order.merch,
    ...deliveryOf(shop, order),
    ...progressOf(lines),
    goods_style_count: lines.length,
    has_weight_goods: lines.some(isWeighed) ? 1 : 0,
    order_goods: pictures(lines),
  }
}

/**
 * The keys are the values keywords_type may take; a further kind of search needs only an entry
 * here.
 */
const searched: Record<string, (order: Order) => string> = {
  order_no: order => order.order_no,
  member_nickname: order => order.member_nickname,
  buyer_name: order => order.buyer_name,
  buyer_mobile: order => order.buyer_mobile,
}

function wantedOrders(call: Call) {
  const { query, shop } = call
  const read = searched[text(query.keywords_type) || 'order_no'] ?? refuse('搜索类型不正确')
  // Kept as text because '0' is a filter of its own, for orders without weighed goods; as a number
  // it would look like no filter.
  const weighed = text(query.has_weight_goods)
  return sortedOrders(call, query).filter(
    order =>
      read(order).includes(text(query.keywords).trim()) &&
      (!weighed || text(linesOf(shop, order).some(isWeighed) ? 1 : 0) === weighed),
  )
}

/** An order that can still be picked; it may have been closed or refunded meanwhile. */
function orderInSorting({ orders }: Call, id: unknown) {
  const order = find(orders, id, '订单不存在')
  // isSorted would refuse a finished order too; asking first gives it a message of its own.
  if (order.sortation_in_progress === stage.finished) refuse('订单已完成分拣，不能再修改')
  if (!isSorted(order)) refuse(`订单${order.status_text}，不能分拣，请刷新后查看`)
  return order
}

/** Checks what was picked of a line; the answer writes it down. */
function pickOf(call: Call, pick: Params) {
  const order = orderInSorting(call, pick.order_id)
  const line = find(order.order_goods, pick.order_goods_id, '订单中没有该商品')
  const due = dueOf(line)
  // Supplier lines are accepted without effect, so a batch that includes one still goes through.
  // This stands before the check of the amount due, which would refuse one with nothing to send.
  if (line.supply_goods) return () => {}
  if (!due) refuse(`${line.title}已退款，不能分拣，请刷新后查看`)
  const weighed = isWeighed(line)
  // NaN stands in for a missing figure. The next check is written as !(value >= 0) because NaN
  // fails every comparison and would slip past value < 0.
  const value = number(weighed ? pick.weight_total : pick.total, NaN)
  if (!(value >= 0) || (!weighed && !Number.isInteger(value))) refuse('拣货数量不正确')
  // Only pieces have an upper limit; a weight may come out above the expected one.
  if (!weighed && value > due) refuse('已超出应分拣数量！')

  return () => {
    // Read when writing, not when checking, so a second pick of the same line in one batch is
    // compared with the first.
    const before = weighed ? line.sortation_weight_count : line.sortation_count
    // shipping sends only what is laid ready, from the first pick on
    for (const one of order.order_goods) if (!one.supply_goods) one.sortation_count ??= 0
    if (weighed) line.sortation_weight_count = text(pick.weight_total)
    // A weighed line is picked as a whole: with 2 due, a weight of 1.035 sets the count to 2, and
    // a weight of 0 sets it back to 0.
    line.sortation_count = weighed ? (value > 0 ? due : 0) : value
    order.sortation_in_progress = stage.begun
    allow(order)
    // Only a changed figure is recorded: going from 3 to 5 is noted as a change, sending 5 again
    // is not noted.
    if (number(before) !== value) noteSort(call, order, line, value, !!number(before))
  }
}

export const sortByOrder: Area = {
  routes: [
    answers(orderSortCount, call => {
      // sortation_status is not applied here, so both numbers come from the same search whichever
      // of the two lists is open.
      const orders = wantedOrders(call)
      const count = (at: number) => orders.filter(order => order.sortation_in_progress === at).length
      return { data: { wait: count(stage.waiting), progress: count(stage.begun) } }
    }),

    answers(orderSortList, call => {
      const { shop, query } = call
      const orders = wantedOrders(call).filter(
        order => text(order.sortation_in_progress) === text(query.sortation_status),
      )
      const page = rows(orders, query)
      return {
        ...page,
        list: page.list.map(order => orderRow(shop, order)),
        merch_list: sellersOf(shop),
        self_pickup_list: pointsOf(shop),
      }
    }),

    answers(orderSortDetail, call => {
      const { shop, query } = call
      const order = orderInSorting(call, query.id)
      const member = shop.members.find(one => one.id === order.member_id)
      const point = pointOf(shop, order)
      // order_goods must stay below the spread of orderRow, whose merged pictures it replaces with
      // the full lines. At most one of the two pickup baskets is filled: a point of the shop's own
      // has store_id 0, a store its id, so store 1002 gets B002.
      const detail: OrderSort = {
        ...orderRow(shop, order),
        type: order.type,
        member_avatar: member?.avatar,
        member_nickname: order.member_nickname,
        member_level_name: shop.memberLevels.find(level => level.id === member?.level_id)?.name ?? '',
        remark_buyer: order.remark_buyer,
        member_basket_no: basketOf(member?.id),
        self_pickup_basket_no: point && !point.store_id ? basketOf(point.id) : '',
        store_basket_no: point?.store_id ? basketOf(point.store_id) : '',
        immediate_delivery: order.dispatch_type === dispatchType.pickup ? 0 : 1,
        city_distribution_is_sent: order.city_distribution_is_sent,
        is_visul_gift: order.is_visul_gift,
        order_goods: linesOf(shop, order),
      }
      return detail
    }),

    answers(manageOrderExecute, call => {
      // The trailing call writes the pick as soon as its check has passed.
      pickOf(call, (call.query.data ?? refuse('缺少参数')) as Params)()
    }),

    /** All are checked before the first one counts. */
    answers(manageOrderBatchExecute, call => {
      const { data } = call.query
      if (!Array.isArray(data) || !data.length) refuse('没有可分拣的商品')
      // Each pick is checked against the full amount due, not against the others, and for the same
      // line the later one overwrites the earlier.
      const picks = (data as Params[]).map(pick => pickOf(call, pick))
      picks.forEach(count => count())
    }),

    answers(manageOrderFinishWithNotes, call => {
      const { orders, query, shop } = call
      if (!Array.isArray(query.order_ids) || !query.order_ids.length) refuse('请选择订单')
      const notes = number(query.creat_delivery_note)
      const finished = (query.order_ids as unknown[]).map(id => {
        const order = find(orders, id, '订单不存在')
        // Without notes, finishing an order again is accepted. With notes it goes on to
        // orderInSorting, which refuses a finished order and with it the whole request.
        if (order.sortation_in_progress === stage.finished && !notes) return order
        orderInSorting(call, id)
        if (!linesOf(shop, order).every(isDone)) refuse(`订单${order.order_no}未分拣完成`)
        return order
      })
      // Runs only after every id has passed, so one unfinished order leaves the others as they
      // were.
      for (const order of finished) {
        order.sortation_in_progress = stage.finished
        allow(order)
      }
      if (notes) writeNotes(shop, finished)
    }),
  ],
}

/** Customers, pickup points and stores have a basket each. */
export const basketOf = (id = 0) => `B${String(id % 1000).padStart(3, '0')}`
