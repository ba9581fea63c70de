/*
 * Turns the orders to be sorted into a view by goods, in which the lines of one goods and option
 * from many orders form one row. All three routes start from waitingLines, so they work on the
 * same kind of lines. The list groups and filters them, while the two detail routes pick the lines
 * of a single goods and option, one for the header and one for the pages of lines. Nothing is
 * changed here.
 */
import { goodSortDetail, goodSortDetailTop, goodSortList } from '../../src/api/sortation'
import type { GoodsSortHeader, GoodsSortRow } from '../../src/api/sortation'
import { goodsEver } from '../goods/stock'
import { sellersOf } from '../merch/merchants'
import { goodsKinds } from '../order/order'
import { answers, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { byGoods, isDone, leftOf, linesOf, sortedOrders } from './lines'
import type { Line } from './lines'

/**
 * Leaves out lines marked with supply_goods, and keeps the lines of an order next to each other.
 */
const waitingLines = (call: Call, query = call.query) =>
  sortedOrders(call, query).flatMap(order => linesOf(call.shop, order).filter(line => !line.supply_goods))

/**
 * Refuses when the goods can't be found, so callers may use the record without a check. The option
 * stays undefined when no option has the line's option_id.
 */
const recordsOf = (shop: Shop, { goods_id, option_id }: Line) => {
  const goods = goodsEver(shop, goods_id) ?? refuse('商品不存在')
  return { goods, option: goods.options.find(one => one.id === option_id) }
}

/**
 * Expects at least one line, all of the same goods and option, since the first speaks for the
 * whole row. Two lines of one order count as one in order_count.
 */
function goodsRow(shop: Shop, lines: Line[]): GoodsSortRow {
  const [line] = lines as [Line]
  const { goods, option } = recordsOf(shop, line)
  const { title, thumb, type, goods_code, product_sn } = goods
  return {
    goods_id: line.goods_id,
    option_id: line.option_id,
    type,
    merch: goods.merch,
    goods: { title, thumb, type, goods_code, product_sn, has_option: option ? 1 : 0, store_id: 0 },
    option: option ?? null,
    shelf_number: line.shelf_number,
    ...leftOf(lines),
    unit: line.unit,
    diy_unit: line.diy_unit,
    order_count: new Set(lines.map(one => one.order_id)).size,
  }
}

function goodsRows(call: Call): GoodsSortRow[] {
  const { shop, query } = call
  const [keywords, code, kind] = [query.keywords, query.product_sn, query.goods_type].map(value => text(value).trim())
  // The text 3,5 becomes two ids, and an empty text becomes an empty list, which sets no limit.
  const categories = text(query.category_ids).split(',').filter(Boolean)
  const group = text(query.group_ids)
  // A group disappears once all its lines are done. While one is open the whole group stays, so
  // the finished lines still count in the row.
  return byGoods(waitingLines(call))
    .filter(lines => !lines.every(isDone))
    .filter(([line]) => {
      // The filters look at the first line only, which is enough because a group shares its goods
      // and option.
      const { goods } = recordsOf(shop, line!)
      return (
        [goods.title, line!.goods_code, line!.product_sn].some(value => value?.includes(keywords!)) &&
        (!code || line!.product_sn === code) &&
        (!kind || text(goods.type) === kind) &&
        (!categories.length || goods.category_ids.some(id => categories.includes(text(id)))) &&
        (!group || goods.group_ids.some(id => text(id) === group))
      )
    })
    .map(lines => goodsRow(shop, lines))
}

/** The lines of one goods or option in all orders. */
function linesOfGoods(call: Call) {
  // Ids are compared as text, as a query may carry them as text or numbers. A missing option means
  // 0. Finished lines are kept here, unlike groups that are fully done in the list.
  const { goods_id, option_id } = call.query
  return waitingLines(call).filter(
    line => text(line.goods_id) === text(goods_id) && text(line.option_id) === (text(option_id) || '0'),
  )
}

export const sortByGoods: Area = {
  routes: [
    answers(goodSortList, call => ({
      ...rows(goodsRows(call), call.query),
      type: { 1: goodsKinds[1]!, 18: '称重商品', 8: goodsKinds[8]! },
      group_list: call.shop.goodsGroups,
      category_list: call.shop.categories,
      merch_list: sellersOf(call.shop),
    })),

    answers(goodSortDetailTop, call => {
      const lines = linesOfGoods(call)
      // Has to come before goodsRow, which reads the first line without checking that there is
      // one.
      if (!lines.length) refuse('该商品没有需要分拣的订单')
      const { goods, option, ...row } = goodsRow(call.shop, lines)
      // Lays the goods fields flat over the row, so a goods field wins where both have the same
      // name. The option and merch come last and therefore stand.
      const header: GoodsSortHeader = { ...row, ...goods, option, merch: recordsOf(call.shop, lines[0]!).goods.merch }
      return { goods: header }
    }),

    answers(goodSortDetail, call => {
      // The lines don't bring the dispatch type of their order, so it is looked up by id. The map
      // has the order ids as they are, and the line's order_id is turned into a number to match.
      const ways = new Map(call.orders.map(order => [order.id, order.dispatch_type]))
      const page = rows(linesOfGoods(call), call.query)
      return { ...page, list: page.list.map(line => ({ ...line, dispatch_type: ways.get(Number(line.order_id))! })) }
    }),
  ],
}
