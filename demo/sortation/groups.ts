/*
 * Answers the sorting views that gather waiting orders by customer or by pickup point. The two
 * list routes group what sortedOrders returns, page the groups and build a row from the orders of
 * each. The detail routes first narrow the orders to one customer or one point, then hand them to
 * a view by goods or a view by order that both kinds share. Figures are worked out from the order
 * lines on each call, so a pick or refund shows at the next request.
 */
import {
  memberSortDetail,
  memberSortDetailByGood,
  memberSortDetailByOrder,
  memberSortList,
  selfSortDetail,
  selfSortDetailByGood,
  selfSortDetailByOrder,
  selfSortList,
} from '../../src/api/sortation'
import type {
  CustomerSort,
  GroupSortHeader,
  GroupSortRow,
  PickupSort,
  SortedGoods,
  SortedOrder,
} from '../../src/api/sortation'
import { sellersOf } from '../merch/merchants'
import type { Order } from '../order/order'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { byGoods, groupBy, isDone, linesOf, pictures, pointOf, progressOf, sortedOrders } from './lines'
import type { Line } from './lines'
import { basketOf } from './orders'

const linesOfAll = (shop: Shop, orders: Order[]) => orders.flatMap(order => linesOf(shop, order))

function summary(shop: Shop, orders: Order[]): GroupSortHeader {
  const lines = linesOfAll(shop, orders)
  // The two counts from progressOf leave out what a supplier sends, but goods_types_count includes
  // it, as it is taken from the unfiltered lines.
  return { ...progressOf(lines), order_count: orders.length, goods_types_count: byGoods(lines).length }
}

function row(shop: Shop, orders: Order[]): GroupSortRow {
  // A list row calls the number of goods goods_count, so it is taken out of the sums under its
  // other name first.
  const { goods_types_count, ...sums } = summary(shop, orders)
  return { ...sums, goods_count: goods_types_count, goods_info: pictures(linesOfAll(shop, orders)) }
}

/** Unfinished ones first, where that is asked for. */
const inTurn = <Row>(list: Row[], linesIn: (row: Row) => Line[], { sort_incomplete }: Params) => {
  // Finished rows become 1 and unfinished ones 0, so the ascending sort puts the unfinished in
  // front; toSorted is stable and leaves the given list untouched. A row without lines counts as
  // finished, because every holds for an empty list.
  const isFinished = (row: Row) => Number(linesIn(row).every(isDone))
  return number(sort_incomplete) ? list.toSorted((one, other) => isFinished(one) - isFinished(other)) : list
}

/**
 * Makes one entry per goods and option across the orders: two orders with 2 and 3 of the same
 * option give one entry with a count of 5 and two rows in order_info.
 */
function goodsView({ shop, query }: Call, orders: Order[]) {
  // Sorting comes before paging, so that unfinished goods lead the whole list and not just their
  // own page.
  const page = rows(
    inTurn(byGoods(linesOfAll(shop, orders)), lines => lines, query),
    query,
  )
  const list = page.list.map((lines): SortedGoods => {
    // The first line speaks for the group, which groupBy never leaves empty. Title and thumb come
    // from the order met first if the lines differ in them.
    const [{ id, type, thumb, title = '', option_title, shelf_number, goods_code, product_sn, unit, diy_unit }] =
      lines as [Line]
    // The lines share one goods key, so pictures returns exactly one entry with their sums.
    const [{ all_sortation_count, all_sortation_weight_count }] = pictures(lines) as [ReturnType<typeof pictures>[0]]
    return {
      ...{ id, type, thumb, title, option_title, shelf_number, goods_code, product_sn, unit, diy_unit },
      ...{ all_sortation_count, all_sortation_weight_count },
      refund_status: lines.some(line => line.refund_status === 1) ? 1 : 0,
      // what the goods says itself is not repeated
      order_info: lines.map(line => ({ ...line, type: undefined, unit: undefined, diy_unit: undefined }) as never),
    }
  })
  return { ...page, list }
}

function orderView({ shop, query }: Call, orders: Order[]) {
  const page = rows(
    inTurn(orders, order => linesOf(shop, order), query),
    query,
  )
  const list = page.list.map((order): SortedOrder => {
    // Orders are sorted and paged as such, so the lines are built again here for the orders of
    // this page. The count leaves out supplier lines, though order_goods still lists them.
    const lines = linesOf(shop, order)
    return {
      id: order.id,
      order_id: order.id,
      order_no: order.order_no,
      all_sortation_count: progressOf(lines).all_sortation_count,
      order_goods: lines.map(line => ({ ...line, order_id: undefined }) as never),
    }
  })
  return { ...page, list }
}

function customerOf(shop: Shop, id: unknown): CustomerSort {
  // Ids are compared as text, since the list passes them from the member itself and the detail
  // route from the query.
  const member = shop.members.find(one => text(one.id) === text(id)) ?? refuse('会员不存在')
  const { avatar, nickname, level_id } = member
  return {
    member: { avatar, nickname, basket_no: basketOf(member.id) },
    member_level_name: shop.memberLevels.find(level => level.id === level_id)?.name ?? '',
  }
}

/**
 * The member is matched here because sortedOrders does not look at member_id; its other filters
 * still apply.
 */
const ofMember = (call: Call) =>
  sortedOrders(call, call.query).filter(order => text(order.member_id) === text(call.query.member_id))

/**
 * Needs at least one order, and all of them pickup orders of the same point, because the first one
 * supplies the point and the merch for the whole group.
 */
function pickupOf(shop: Shop, orders: Order[]): PickupSort {
  const { id, store_id, name, logo } = pointOf(shop, orders[0]!)!
  return {
    store_id,
    merch: orders[0]!.merch,
    self_pickup_store_info: { logo, name, basket_no: basketOf(id) },
  }
}

/** `store_id` 0 names no store here. */
const ofPoint = (call: Call) =>
  sortedOrders(call, { ...call.query, dispatch_type: 2, store_id: number(call.query.store_id) || '' })

export const sortByGroup: Area = {
  routes: [
    answers(memberSortList, call => {
      const { shop, query } = call
      const keywords = text(query.keywords).trim()
      // Blank keywords match everyone, since every string includes the empty one. Level and tag
      // narrow the list only when they are given.
      const members = shop.members.filter(
        ({ mobile, nickname, realname, level_id, tag_ids }) =>
          [mobile, nickname, realname].some(value => value.includes(keywords)) &&
          (!text(query.level_id) || text(level_id) === text(query.level_id)) &&
          (!text(query.tag_id) || tag_ids.some(id => text(id) === text(query.tag_id))),
      )
      const orders = groupBy(sortedOrders(call, query), order => order.member_id)
      // Customers without a waiting order drop out before paging, which also makes sure that
      // orders.get finds a group for each row. Rows keep the order of shop.members.
      const page = rows(
        members.filter(({ id }) => orders.has(id)),
        query,
      )
      const list = page.list.map(({ id }) => ({
        member_id: id,
        ...customerOf(shop, id),
        ...row(shop, orders.get(id)!),
      }))
      return { ...page, list, merch_list: sellersOf(shop) }
    }),
    answers(memberSortDetail, call => ({
      data: { ...customerOf(call.shop, call.query.member_id), ...summary(call.shop, ofMember(call)) },
    })),
    answers(memberSortDetailByGood, call => goodsView(call, ofMember(call))),
    answers(memberSortDetailByOrder, call => orderView(call, ofMember(call))),

    answers(selfSortList, call => {
      const { shop, query } = call
      // The spread comes first so that the query cannot override the dispatch type. For an order
      // that is not pickup, pointOf gives undefined and reading its id would fail.
      const orders = sortedOrders(call, { ...query, dispatch_type: 2 })
      const points = [...groupBy(orders, order => pointOf(shop, order)!.id)].filter(([, [order]]) =>
        pointOf(shop, order!)!.name.includes(text(query.name).trim()),
      )
      const page = rows(points, query)
      const list = page.list.map(([self_pickup_id, waiting]) => ({
        self_pickup_id,
        ...pickupOf(shop, waiting),
        ...row(shop, waiting),
      }))
      return { ...page, list, merch_list: sellersOf(shop) }
    }),
    answers(selfSortDetail, call => {
      const { shop, query } = call
      const orders = ofPoint(call)
      // Has to come before pickupOf, which reads the first order. The customer detail needs no
      // such check, as its head comes from the member.
      if (!orders.length) refuse('该自提点没有需要分拣的订单')
      return {
        data: {
          ...pickupOf(shop, orders),
          ...summary(shop, orders),
          time: [text(query.time1), text(query.time2)],
          // community orders are carried to their point on a route
          creat_delivery_note: orders.some(order => order.order_type === '6') ? 1 : 0,
        },
      }
    }),
    answers(selfSortDetailByGood, call => goodsView(call, ofPoint(call))),
    answers(selfSortDetailByOrder, call => orderView(call, ofPoint(call))),
  ],
}
