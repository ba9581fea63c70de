/*
 * Ships the goods of an order and takes shipments back, and also serves the shipping form,
 * corrections to a parcel's courier details and the tracking of a package. A shipment is checked
 * line by line, its missing weight is turned into money given back, and the result is stored as a
 * package on the order. Cancelling reads units, weights and amounts from that package to undo the
 * same steps. Both directions work on the counters of the order's lines, so a change to one needs
 * its counterpart in the other.
 */
import {
  maiyatianGet,
  opCancelSendDistribution,
  orderChangeExpressGet,
  orderChangeExpressPost,
  orderPackageExpress,
  orderSendCancel,
  orderSendSubmit,
  selectExpress,
  sendGet,
} from '../../src/api/order'
import { dispatchType, orderStatus } from '../../src/api/order-codes'
import type { ExpressForm, ShipLine, TrackingRecord, VirtualDeliveryContent } from '../../src/api/order-shipping'
import { isWeighed } from '../goods/goods'
import { exact } from '../goods/stock'
import { addressOf, allow, expressCompanies, pack, sendOrder } from './order'
import type { Order, OrderLine, Package } from './order'
import { checkSync, orderOf, orderThatMay } from './op'
import { moment } from '../random'
import { wentBack } from './refund-case'
import { lessFor, payLess, unitPaid, unitsLeft } from './refund-money'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'

declare module '../shop' {
  interface Shop {
    /** 1: shipments belong into the shop's ERP */
    erp321: number
  }
}

const own = 0
const platform = 8
/**
 * Types are numbers here but are compared as text, because a form or a package may hold them as
 * strings.
 */
export const cityMethods = [
  { type: own, name: '商家配送' },
  { type: 2, name: '跑腿配送' },
  { type: platform, name: '聚合配送' },
]

/**
 * Keep these sorted by amount: the quote takes the first as its lowest price and the last as its
 * highest.
 */
const couriers = [
  { logistic: 'qingniao', name: '青鸟跑腿', amount: '6.50' },
  { logistic: 'bailu', name: '白鹭闪送', amount: '8.00' },
  { logistic: 'feiyu', name: '飞鱼同城', amount: '11.80' },
]

const isCity = (order: Order) => order.dispatch_type === dispatchType.city

/**
 * Cancelled packages are removed from the order, so their units no longer count as sent.
 */
const sentCount = ({ packages }: Order, { id }: OrderLine) =>
  packages.reduce((sum, one) => sum + (one.order_goods_ids[id] ?? 0), 0)

/**
 * A line counts as waiting while even one unit can still be sent: with 2 of 5 gone, send_count is
 * 2 and the status is still 待发货. A refund_status of 1 takes precedence over both other states.
 */
const shipLine = (order: Order, line: OrderLine): ShipLine => ({
  ...line,
  send_count: sentCount(order, line),
  can_send: line.can_send_count > 0 ? 1 : 0,
  sortation_count: line.sortation_count ?? null,
  sortation_weight_count: line.sortation_weight_count ?? null,
  pay_price_unit: unitPaid(line),
  package_status: line.refund_status === 1 ? '售后中' : line.can_send_count ? '待发货' : '已发货',
})

/** The company and the number of a parcel, or neither. */
function expressOf({ no_express, express_id, express_sn, remark }: Params) {
  // A parcel sent without a courier skips both checks. For the others refuse ends the call, which
  // is why company can be asserted below.
  const alone = number(no_express) === 1
  const company = expressCompanies.find(one => text(one.id) === text(express_id))
  if (!alone && !company) refuse('请选择物流公司')
  if (!alone && !text(express_sn).trim()) refuse('请填写物流单号')
  return {
    no_express: alone ? 1 : 0,
    express_id: company?.id ?? '',
    express_name: alone ? '' : company!.name,
    express_sn: text(express_sn).trim(),
    remark: text(remark),
  }
}

/** Who carries the goods through the city. */
function cityDelivery({ city_distribution_type, dispatch_mode, logistic, remark }: Params) {
  const method = cityMethods.find(one => text(one.type) === text(city_distribution_type)) ?? refuse('请选择配送方式')
  const chosen = Array.isArray(logistic) ? logistic : []
  // The length has to be tested too, since every() is true for an empty list. One unknown courier
  // makes the whole choice invalid.
  const known = chosen.length && chosen.every(id => couriers.some(courier => courier.logistic === id))
  if (method.type === platform && number(dispatch_mode) === 3 && !known) refuse('请选择发单快递')
  return { city_distribution_type: text(method.type), remark: text(remark) }
}

/** The units of each line that leave the shop now. */
function unitsOf(order: Order, wanted: Record<string, unknown>): Record<number, number> {
  const units = Object.entries(wanted).map(([id, count]) => {
    const line = find(order.order_goods, id, '订单中没有该商品')
    // Where sorting has laid goods ready, no more than those may leave: with 5 units waiting and 3
    // ready the limit is 3, and with 0 ready nothing can go. A null count sets no limit.
    const most = Math.min(line.can_send_count, line.sortation_count ?? Infinity)
    if (!Number.isInteger(number(count, NaN)) || number(count) < 1) refuse('发货数量不正确')
    if (number(count) > most) refuse(`${line.title}最多可发 ${most} 件`)
    return [line.id, number(count)] as const
  })
  return Object.fromEntries(units)
}

/**
 * The form is checked completely, including the way of delivery, before payLess and pack change
 * the order, so a refusal here leaves no half-made shipment.
 */
function ship({ shop, query }: Call, order: Order) {
  const units = unitsOf(order, (query.order_goods_id ?? {}) as Record<string, unknown>)
  // A gift may travel by itself, so a form without any units is accepted for it. The flag is
  // cleared after packing, and a second shipment cannot claim the gift again.
  const gift = number(query.contains_gift) === 1 && order.is_visul_gift
  if (!Object.keys(units).length && !gift) refuse('请选择要发货的商品')
  // The restriction concerns courier parcels alone: city orders and shipments without a courier
  // pass.
  if (!isCity(order) && order.limit_distribution?.create_order_switch && !number(query.no_express))
    refuse('该地址属于限制配送区域，无法进行物流发货')

  const weights: Record<number, number> = {}
  const less: Record<number, number> = {}
  for (const line of order.order_goods.filter(one => isWeighed(one) && units[one.id])) {
    const count = units[line.id]!
    const given = (query.order_goods_weight ?? {}) as Record<string, unknown>
    // Without a weight on the form the units count at their nominal weight, 2 × 0.5 = 1 for
    // example, so nothing is missing.
    const weight = number(given[line.id], count * number(line.weight))
    if (weight < 0) refuse('发货重量不能小于 0')
    weights[line.id] = weight
    less[line.id] = lessFor(shop, line, count, weight)
  }
  const way = isCity(order) ? cityDelivery(query) : expressOf(query)
  payLess(shop, order, less)
  // Weights and the amounts given back are stored with the package, because cancelPackage needs
  // exactly these figures to reverse them.
  pack(order, units, { ...way, order_goods_weight: weights, less })
  if (gift) order.is_visul_gift = 0
  if (isCity(order)) order.city_distribution_type = number(query.city_distribution_type)
  for (const line of order.order_goods) {
    const { id, sortation_count: ready, sortation_weight_count: weighed } = line
    if (!ready || !units[id]) continue
    line.sortation_count = ready - units[id]
    // With 3 units ready at 1.52, sending 1 at 0.5 leaves 2 at 1.02. Sending those 2 at 1 leaves
    // no unit, so the remaining 0.02 is dropped for null.
    const left = exact(Number(weighed) - (weights[id] ?? 0))
    // where nothing was weighed of what still lies ready there is no weight, not 0
    line.sortation_weight_count = line.sortation_count && left > 0 ? left : null
  }
}

/** Virtual goods arrive as what is typed for each unit. */
function deliver(order: Order, content: unknown) {
  // Text that is not valid JSON throws before the order is touched. Entries without content are
  // dropped, and then the whole order is sent at once.
  order.auto_delivery_content = (JSON.parse(text(content)) as VirtualDeliveryContent[]).filter(one => one.content)
  sendOrder(order)
}

/** A package that has not reached the buyer yet. */
function packageUnderway(call: Call, id = call.query.package_id): { order: Order; one: Package } {
  // The id is a parameter because a correction can name several packages of one order, each with
  // its own id.
  const order = orderOf(call, call.query.order_id)
  const one = find(order.packages, id, '包裹不存在或已取消发货')
  // An order sent in parts is still paid while units wait, so both states are allowed.
  if (order.status !== orderStatus.paid && order.status !== orderStatus.sent)
    refuse(`订单${order.status_text}，不能执行此操作，请刷新后查看`)
  return { order, one }
}

/** The goods of a package wait again, but for those refunded since, and what their weight gave back is paid again. */
function cancelPackage(call: Call, byCity: boolean) {
  const { order, one } = packageUnderway(call)
  // Two routes share this method, and each may cancel only its own kind of delivery.
  if (isCity(order) !== byCity) refuse(byCity ? '该包裹不是同城配送' : '同城配送的包裹请取消配送单')
  const lines = order.order_goods.flatMap(line => {
    const units = one.order_goods_ids[line.id] ?? 0
    // Units refunded since do not wait again. For a package of 3, if unitsLeft gives 4 and 2
    // already wait, min(3, 4 - 2) = 2 come back. Lines that are not in the package are skipped,
    // which also keeps units from being 0 in the division below.
    return units ? [{ line, units, back: Math.min(units, unitsLeft(line) - line.can_send_count) }] : []
  })
  if (lines.some(({ line }) => wentBack(call.shop, line))) refuse('包裹中的商品已由买家退回，不能取消发货')
  // Only the share of the returning units is charged again: of 400 given back for 2 units, 200
  // when 1 returns. The factor -1 makes payLess work in reverse.
  const less = lines.map(({ line: { id }, units, back }) => [id, Math.round(((one.less[id] ?? 0) * back) / units)])
  payLess(call.shop, order, Object.fromEntries(less) as Package['less'], -1)
  order.packages = order.packages.filter(other => other !== one)
  for (const { line, units, back } of lines) {
    const weight = one.order_goods_weight[line.id] ?? 0
    const { sortation_count: ready, sortation_weight_count: weighed } = line
    line.can_send_count += back
    // What does not wait again is counted here, so back and this remainder together make up the
    // units of the package.
    line.unsent = (line.unsent ?? 0) + units - back
    // Zero has to pass this test: a line whose ready goods have all left gets them back, while
    // null means that it has no count to restore.
    if (ready != null) line.sortation_count = ready + back
    // what still lay ready without a weight has to be weighed with it
    if (weight && (weighed != null || ready === 0)) line.sortation_weight_count = exact(Number(weighed ?? 0) + weight)
    if (weight) line.weight_send = exact((line.weight_send ?? 0) - weight)
  }
  // The status follows from the counters, so it is set after them. If all returned units were
  // refunded, nothing waits and the order stays at '2'.
  order.status = order.order_goods.some(line => line.can_send_count) ? '1' : '2'
  allow(order)
}

/** Minutes after the shipment, and what happens then. */
const way: [minutes: number, step: string][] = [
  [0, '快件已揽收'],
  [90, '快件离开【杭州转运中心】'],
  [600, '快件到达【目的地营业部】'],
  [780, '快递员正在派送，请保持电话畅通'],
]
const cityWay: [minutes: number, step: string][] = [
  [0, '骑手已接单'],
  [8, '骑手已到店取货'],
  [15, '配送中'],
]

/** What has happened to a package until now, newest first. */
function steps(order: Order, one: Package, plan: [number, string][]): [time: string, step: string][] {
  // With a T in place of the space, Date reads the text as local time.
  const sent = new Date(one.send_time.replace(' ', 'T')).getTime()
  const past = plan.map(([minutes, step]): [string, string] => [moment(sent + minutes * 60000), step])
  if (order.finish_time) past.push([order.finish_time, '已签收'])
  // Times are compared as text. Of a package sent at 08:00, the steps at 0 and 90 minutes show at
  // 10:00, but if the order was finished at 09:00 the 09:30 step is left out. Reversing gives
  // newest first only because the plans list their minutes in ascending order.
  return past.filter(([time]) => time <= moment() && (!order.finish_time || time <= order.finish_time)).reverse()
}

/**
 * Unlike packageUnderway this does not look at the status, so a finished order can still be
 * tracked.
 */
function tracked(call: Call) {
  const order = orderOf(call, call.query.order_id)
  return { order, one: find(order.packages, call.query.package_id, '包裹不存在或已取消发货') }
}

export const orderPackage: Area = {
  seed(shop: Shop) {
    shop.erp321 = shop.id === 104 ? 1 : 0
  },

  routes: [
    answers(sendGet, call => {
      const { shop } = call
      // The same permission is asked for again on submission, as the order may have changed since
      // the form was opened.
      const order = orderThatMay(call, 'send_able')
      return {
        order_goods: order.order_goods.map(line => shipLine(order, line)),
        ...(isCity(order)
          ? { is_city_distribution: 1 as const, express: cityMethods }
          : { is_city_distribution: 0 as const, express: expressCompanies }),
        buyer_name: order.buyer_name,
        buyer_mobile: order.buyer_mobile,
        address: addressOf(shop, order),
        dispatch_type: order.dispatch_type,
        refund_or_supplement: shop.refund_or_supplement,
        limit_distribution: order.limit_distribution ?? null,
        erp321: shop.erp321,
      }
    }),

    answers(orderSendSubmit, call => {
      const { query } = call
      const order = orderThatMay(call, 'send_able')
      // An order without a group has no value here or 0 and passes, as does 1. Any other value is
      // refused.
      if (order.groups_success && order.groups_success !== 1) refuse('订单未成团，不能发货')
      checkSync(call, order)
      // The shape of the form picks the way: content, even if empty, means virtual goods, a list
      // of lines sends the whole order, and an object of line ids with counts sends just those
      // units.
      if ('content' in query) deliver(order, query.content)
      else if (Array.isArray(query.order_goods_id)) sendOrder(order)
      else ship(call, order)
    }),

    answers(orderSendCancel, call => cancelPackage(call, false)),
    answers(opCancelSendDistribution, call => cancelPackage(call, true)),

    answers(orderChangeExpressGet, call => {
      const { order, one } = packageUnderway(call)
      const { id, no_express, express_id, express_sn, remark } = one
      const form: ExpressForm = { no_express: text(no_express), express_id, express_sn }
      return { express: expressCompanies, packages: [{ id, order_id: order.id, ...form, remark }] }
    }),

    answers(orderChangeExpressPost, call => {
      const changes = call.query.package_data as Params[]
      // Only the courier fields and the remark are overwritten. Goods, weights and the time of
      // sending stay, so the package can still be cancelled correctly.
      for (const change of changes) Object.assign(packageUnderway(call, change.package_id).one, expressOf(change))
    }),

    answers(orderPackageExpress, call => {
      const { order, one } = tracked(call)
      // A parcel without a courier has no journey to show, so its list stays empty.
      const data = one.no_express ? [] : steps(order, one, way)
      const records: TrackingRecord[] = data.map(([date_time, step]) => ({ date_time, step }))
      return { express_name: one.express_name, express_sn: one.express_sn, express: { data: records } }
    }),

    answers(selectExpress, call => {
      const { order, one } = tracked(call)
      const express: TrackingRecord[] = steps(order, one, cityWay).map(([create_time, status_text]) => ({
        create_time,
        status_text,
      }))
      const method = cityMethods.find(({ type }) => text(type) === one.city_distribution_type)
      return { express_name: method?.name, express_sn: `PS${one.id}`, express }
    }),

    answers(maiyatianGet, call => {
      // Called for its check alone: the quotes do not depend on the order.
      orderOf(call, call.query.order_id)
      const amounts = couriers.map(({ amount }) => amount)
      return { data: { min_price: amounts[0]!, max_price: amounts.at(-1)!, detail: couriers } }
    }),
  ],
}
