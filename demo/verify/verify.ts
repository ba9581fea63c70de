/*
 * Runs the write-off desk: looks up what a customer shows, writes it off and records that in
 * `shop.writeOffs`. A request finds the record by code or id, makes sure that the shop or merchant
 * may handle it, checks its state, changes it and then logs it. `refuse` ends a request at once,
 * so the checks stand before the first change. Lookup and write-off are separate requests, and the
 * second repeats the checks instead of relying on the first. The seed creates the sample records
 * before it builds the log from them.
 */
import {
  bookingUse,
  couponConfirmVerify,
  deliverwaterTicketsConfirmVerify,
  getCouponVerifyInfo,
  getDeliverwaterVerifyInfo,
  getSelfVerifyInfo,
  getTimeGoodsSelfVerifyInfo,
  getWriteOffDetail,
  oneWriteOff,
  postSelfVerifyInfoElse,
  postTimeGoodsSelfVerifyInfo,
  writeOffDetailByCod,
} from '../../src/api/verify'
import { orderGetAccount, orderSetAccount } from '../../src/api/order'
import { dispatchType, orderStatus } from '../../src/api/order-codes'
import type { GiftpackageWriteOffDetail, TimeGoodsWriteOffInfo, VerifyRecordKind } from '../../src/api/verify'
import { isWeighed } from '../goods/goods'
import { exact } from '../goods/stock'
import { counterCodes, unusedCodes } from '../order/booking'
import { mayHandle } from '../member/coupons'
import type { Coupon } from '../member/coupons'
import type { GiftCode, TimeCard, WaterTicket } from './codes'
import { seedCodes } from './codes'
import { histories } from './histories'
import { merchantOf } from '../merch/merchants'
import { finishOrder } from '../order/order'
import type { Order } from '../order/order'
import { isUndone, lessFor, payLess, unitPaid } from '../order/refund-money'
import { moment } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'

/**
 * Everything that is written off stands in one log, `shop.writeOffs`, newest first, each entry with the record itself
 * under `of`. The histories and the counters (histories.ts) read nothing else.
 * Whatever writes something off, at the desk or from an order page, changes the record and then calls
 * `logWriteOff(call, 'coupon', coupon, coupon.code)`; `handOver(call, order)` does both for an order. The records
 * are in codes.ts, with `shop.sampleCodes`: codes of every kind and state to try.
 */
export interface WrittenOff {
  selffetch: Order
  hotel: Order
  bookingGoods: Order
  bookease: Order
  coupon: Coupon
  deliverwater: WaterTicket
  timegoods: TimeCard
  giftpackage: GiftCode
}

export interface WriteOff<K extends VerifyRecordKind = VerifyRecordKind> {
  id: number
  kind: K
  /**
   * The record itself, not a copy: what happens to it later shows in the history as well.
   */
  of: WrittenOff[K]
  code: string
  time: string
  /** who wrote it off, and where; store 0 is the shop itself */
  user: string
  store_id: number
  store_name: string
  /** uses of a card or codes of a booking */
  times: number
  remark: string
}

declare module '../shop' {
  interface Shop {
    writeOffs: WriteOff[]
    /** the price difference of weighed goods is refunded at pickup */
    refund_or_supplement: number
  }
}

/**
 * The part of a call that an entry needs, so that the seed can log without a request.
 */
type Writer = Pick<Call, 'shop' | 'store'> & { account: { username: string } }
type Details = Partial<Pick<WriteOff, 'times' | 'remark' | 'time'>>

export function logWriteOff<K extends VerifyRecordKind>(
  { shop, store, account }: Writer,
  kind: K,
  of: WrittenOff[K],
  code: string,
  { times = 1, remark = '', time = moment() }: Details = {},
) {
  // Put in front, to keep the newest first. An entry with an earlier `time` lands there too, so
  // whoever adds one has to sort afterwards, as the seed does. Nothing looks for duplicates: two
  // calls make two entries.
  shop.writeOffs.unshift({
    id: shop.nextId(),
    kind,
    of,
    code,
    time,
    user: account.username,
    store_id: store?.id ?? 0,
    store_name: store?.store_name ?? '',
    times,
    remark,
  })
}

/**
 * `type` is text, and the number keys match it because property names are text too: '9' finds
 * `bookingGoods`. Every other type counts as `selffetch`.
 */
const orderKind = ({ type }: Order) =>
  (({ 9: 'bookingGoods', 10: 'hotel', 19: 'bookease' }) as const)[type] ?? ('selffetch' as const)

/** The customer has got what the order holds. */
export function handOver(writer: Writer, order: Order, details?: Details) {
  // The status isn't checked here, so the caller must do it first, or a finished order would get a
  // second entry.
  finishOrder(order)
  if (order.bookease_specific) order.bookease_specific.status_text = '已完成'
  logWriteOff(writer, orderKind(order), order, order.finish_code, details)
}

/** Finds by code what belongs to this shop; a code of another shop is refused with a text of its own. */
function byCode<T>({ platform, shop }: Call, code: unknown, name: string, list: (shop: Shop) => [string, T][]): T {
  // Codes are compared as text, and the first match in the list wins.
  const among = (one: Shop) => list(one).find(([key]) => key === text(code))?.[1]
  const found = among(shop)
  if (found) return found
  // Reached only when this shop has no such code, so a hit among all shops is one of another shop.
  return refuse(platform.shops.some(among) ? `该${name}不属于当前店铺` : `${name}不存在，请核对后重试`)
}

/** A store also hands over what another has sold, a merchant only its own. */
const ownOf = <T>(call: Call, found: T, order: Order, name: string): T =>
  merchantOf(call) && !call.orders.includes(order) ? refuse(`该${name}不属于当前店铺`) : found

/**
 * Times are compared as text. A record that is both used and expired is reported as used.
 */
const usable = <T extends { used_time: string; end_time: string }>(record: T, name: string): T => {
  if (record.used_time) refuse(`该${name}已于 ${record.used_time} 使用`)
  return record.end_time < moment() ? refuse(`该${name}已过期`) : record
}

function orderByCode(call: Call) {
  // An order can have several codes, as a booking does; each is paired with the same order.
  const order = byCode(call, call.query.finish_code, '核销码', shop =>
    shop.orders.flatMap(one => counterCodes(one).map((code): [string, Order] => [code, one])),
  )
  return ownOf(call, order, order, '核销码')
}

/**
 * A card names no seller, so its order decides whose it is; the same goes for a gift code.
 */
const cardOf = (call: Call, card: TimeCard) => ownOf(call, card, card.order, '计次时卡')
const giftOf = (call: Call, code: GiftCode) => ownOf(call, code, code.item.order, '礼包核销码')

/** Some of the uses of a booking; the last one ends the order. */
export function useBooking(writer: Writer, order: Order, codes: { status: number }[]) {
  // Must be the booking's own code objects, not copies, because the next line counts what is still
  // unused. Of 3 codes, using 2 leaves 1: the order stays open and gets an entry with `times` 2.
  // Using the last one finishes it with a second entry.
  codes.forEach(code => (code.status = 1))
  const left = unusedCodes(writer.shop, order).length
  order.booking_info = { ...order.booking_info, code_count: left }
  const details = { times: codes.length }
  if (left) logWriteOff(writer, 'bookingGoods', order, order.finish_code, details)
  else handOver(writer, order, details)
}

/**
 * Shared by lookup and handover, so an order finished in between is refused at the second step.
 */
function orderToVerify(call: Call) {
  const order = orderByCode(call)
  if (order.status === orderStatus.finished) refuse(`该订单已于 ${order.finish_time} 核销`)
  if (order.status === orderStatus.closed) refuse('该订单已关闭')
  if (order.status === orderStatus.unpaid) refuse('该订单尚未付款')
  // A package order (type '13') is written off gift by gift, not as a whole.
  if (order.status === orderStatus.paid || order.type === '13') refuse('该订单不能在核销台核销')
  return order
}

/**
 * Orders without a booked service add nothing to the list, so the id is matched against services,
 * not orders.
 */
const serviceOf = (call: Call) =>
  find(
    (merchantOf(call) ? call.orders : call.shop.orders).flatMap(one => one.bookease_specific ?? []),
    call.query.id,
    '预约服务不存在',
  )

/**
 * Serves both the lookup and the confirmation; after the first confirmation `used_time` is set,
 * and a second one is refused.
 */
function couponToVerify(call: Call) {
  const coupon = byCode(call, call.query.code, '优惠券', shop => shop.coupons.map(one => [one.code, one]))
  return usable(mayHandle(call, coupon) ? coupon : refuse('该优惠券不属于当前店铺'), '优惠券')
}

/** Merchants deliver no water. */
function ticketToVerify(call: Call) {
  // The code is looked up first, so an unknown one is reported as such to a merchant too.
  const ticket = byCode(call, call.query.code, '水票', shop => shop.waterTickets.map(one => [one.code, one]))
  return usable(merchantOf(call) ? refuse('该水票不属于当前店铺') : ticket, '水票')
}

const checkPaid = (order: Order) => isUndone(order) && refuse('该订单已退款')

/**
 * Leaves out the rest between two uses: the lookup still shows such a card, with `can_write_off`
 * 0, and only `useCard` refuses it.
 */
function stillGood(card: TimeCard) {
  checkPaid(card.order)
  if (card.effective_time < moment()) refuse('该卡已过期')
  if (card.is_limit_times && !card.times) refuse('该卡次数已用完')
  return card
}

/** The last use lies far enough back. */
export function restedEnough({ last_time, time_space, cycle_time_type }: TimeCard) {
  // 1 with `cycle_time_type` 1 and 24 with 0 both make 24 hours.
  const space = time_space * (cycle_time_type ? 24 : 1) * 3600000
  // A card never used has nothing to wait for. Otherwise the moment one space ago must not lie
  // before the last use: with 24 hours to wait and a use one hour ago, it does.
  return !last_time || moment(Date.now() - space) >= last_time
}

/**
 * Every check comes before the first change, so a refused use leaves the card as it was.
 */
export function useCard(writer: Writer, card: TimeCard, { times, remark }: Params) {
  const count = number(times)
  stillGood(card)
  if (!Number.isInteger(count) || count < 1) refuse('核销次数不正确')
  if (!restedEnough(card)) refuse('距上次使用时间间隔不足')
  if (card.is_limit_times && count > card.times) refuse(`剩余次数不足，还可使用 ${card.times} 次`)
  // From 3 left and 7 used, a count of 2 makes 1 and 9. A card without a limit keeps `times`.
  if (card.is_limit_times) card.times -= count
  card.used_times += count
  // The next wait starts here, so it has to follow the check by `restedEnough`.
  card.last_time = moment()
  logWriteOff(writer, 'timegoods', card, card.code, { times: count, remark: text(remark) })
}

function cardInfo(shop: Shop, card: TimeCard): TimeGoodsWriteOffInfo {
  // Splits the order off, so that the answer has only the few order fields named below.
  const { order, ...own } = card
  return {
    ...own,
    image: `/attachment/${own.image}`,
    shop_id: shop.id,
    attach: [],
    order_no: order.order_no,
    order_status_text: order.status_text,
    order_type_text: order.type_text,
    create_from: order.create_from,
    create_from_text: order.create_from_text,
    pay_type: order.pay_type,
    pay_type_text: order.pay_type_text,
    store_name: shop.stores.find(store => store.id === card.store_id)?.store_name ?? '',
    shop_name: shop.name,
    writeoff_times_type: 0,
    can_write_off: restedEnough(card) ? 1 : 0,
  }
}

/**
 * The code objects themselves, so a status set on one holds for its gift too.
 */
export const giftCodes = (shop: Shop) => shop.gifts.flatMap(item => item.codes)

export function giftInfo(shop: Shop, { id, item }: GiftCode): GiftpackageWriteOffDetail {
  const { order, title, thumb, store_ids, blocked } = item
  const { time_type = 0, start_effective_time = '', end_effective_time = '' } = order.giftpackage_order ?? {}
  // The shop itself stands among the stores under its own id, since a gift may name it as the
  // place.
  const stores = [{ id: shop.id, name: shop.name }, ...shop.stores.map(store => ({ ...store, name: store.store_name }))]
  return {
    id,
    title,
    thumb,
    time_type,
    start_effective_time,
    end_effective_time,
    buyer_name: order.buyer_name,
    buyer_mobile: order.buyer_mobile,
    write_off_stores: stores
      .filter(store => store_ids.includes(store.id))
      .map(store => ({ id: store.id, name: store.name })),
    verification_msg: { status: blocked ? 1 : 0, msg: blocked },
  }
}

export function checkGift({ status, item }: GiftCode, store_id: unknown) {
  // Without an end, '9' stands in: it sorts after any time whose year begins with a lower digit,
  // so the gift doesn't expire.
  const { start_effective_time = '', end_effective_time = '9' } = item.order.giftpackage_order ?? {}
  // The first reason found is the one shown: already used, refunded, blocked, too early, too late,
  // wrong store.
  if (status) refuse('该核销码已经核销')
  checkPaid(item.order)
  if (item.blocked) refuse(item.blocked)
  if (moment() < start_effective_time) refuse('该礼品没有到核销时间')
  if (moment() > end_effective_time) refuse('该礼品已过期')
  if (!item.store_ids.includes(number(store_id))) refuse('该礼品不能在此门店核销')
}

export function useGift(writer: Writer, code: GiftCode, { store_id, remark }: Params) {
  checkGift(code, store_id)
  code.status = 1
  // The store is the one chosen in the request, not the one the person works in. The shop's own id
  // matches no store, and the entry then goes to store 0.
  const store = writer.shop.stores.find(one => one.id === number(store_id))
  logWriteOff({ ...writer, store }, 'giftpackage', code, code.used_write_off_code, { remark: text(remark) })
}

/** Weighed goods: what the customer takes along, and the price of the rest back. */
export function weigh(shop: Shop, order: Order, weights: Record<string, unknown>) {
  // Lines with nothing left to send are skipped, so a second call takes nothing off again. A line
  // without a weight in the request counts as handed over in full: 2 pieces of 0.5 make 1.
  const weighed = order.order_goods
    .filter(line => isWeighed(line) && line.can_send_count)
    .map(line => ({ line, real: number(weights[line.id], line.can_send_count * number(line.weight)) }))
  // Looks at all lines before any is changed, so one negative weight stops the whole handover.
  if (weighed.some(({ real }) => real < 0)) refuse('自提重量不能小于 0')
  // Needs `can_send_count` as it was, so it has to come before the loop that sets it to 0.
  const less = weighed.map(({ line, real }) => [line.id, lessFor(shop, line, line.can_send_count, real)])
  payLess(shop, order, Object.fromEntries(less) as Record<number, number>)
  // Adds to `weight_send`, which may already hold what was sent earlier.
  for (const { line, real } of weighed)
    Object.assign(line, { weight_send: exact((line.weight_send ?? 0) + real), can_send_count: 0 })
}

export const verify: Area = {
  seed(shop) {
    shop.writeOffs = []
    shop.refund_or_supplement = 1
    // Has to come before the loops below, which read the cards, tickets and gifts it creates.
    seedCodes(shop)
    const by = { shop, account: { username: '小周（核销员）' } }
    for (const one of shop.orders)
      if (one.status === '3' && (one.dispatch_type === dispatchType.pickup || orderKind(one) !== 'selffetch')) {
        const store = shop.stores.find(store => store.id === one.store_id)
        logWriteOff({ ...by, store }, orderKind(one), one, one.finish_code, { time: one.finish_time })
      }
    // One entry with a single use for each card, however many `used_times` it has, at the time of
    // its last use.
    for (const one of shop.timeCards) logWriteOff(by, 'timegoods', one, one.code, { time: one.last_time })
    for (const one of shop.coupons) if (one.used_time) logWriteOff(by, 'coupon', one, one.code, { time: one.used_time })
    for (const one of shop.waterTickets)
      if (one.used_time) logWriteOff(by, 'deliverwater', one, one.code, { time: one.used_time })
    // A gift code keeps no time of its use, so its entry gets the present one.
    for (const one of giftCodes(shop)) if (one.status) logWriteOff(by, 'giftpackage', one, one.used_write_off_code)
    // The loops add kind by kind, so only now does the log stand newest first. Times begin with
    // the date and sort correctly as text.
    shop.writeOffs.sort((a, b) => b.time.localeCompare(a.time))
  },

  routes: [
    ...histories,

    answers(getSelfVerifyInfo, call => {
      const { shop, store, query } = call
      const order = orderToVerify(call)
      const place = shop.stores.find(one => one.id === order.store_id)
      // An order for pickup elsewhere is refused with a code of its own until the request says
      // `other`. At the shop's own desk `store` is unset, so any order with a known pickup store
      // asks.
      if (place && place !== store && !number(query.other))
        refuse(`该订单的自提门店是${place.store_name}，确定在当前门店核销吗？`, -9999)
      // Adds the unit price to copies of the lines; the order stays unchanged.
      const order_goods = order.order_goods.map(line => ({ ...line, pay_price_unit: unitPaid(line) }))
      return { ...order, order_goods, order_id: order.id, refund_or_supplement: shop.refund_or_supplement }
    }),

    answers(postSelfVerifyInfoElse, call => {
      const order = orderToVerify(call)
      if (order.id !== number(call.query.order_id)) refuse('核销码与订单不符')
      // An order that isn't sorted at all has no value here and passes as -1; 0 and 1 both hold it
      // back.
      if ([0, 1].includes(order.sortation_in_progress ?? -1)) refuse('订单未分拣完成')
      if (order.wxapp_sync_fails && !number(call.query.not_synchronize_wxapp))
        refuse('微信小程序发货信息同步失败，继续发货将不再同步，是否继续？', 820000)
      // Can still refuse a negative weight, so it comes before the order is finished and logged.
      weigh(call.shop, order, (call.query.order_goods_weight ?? {}) as Record<string, unknown>)
      handOver(call, order)
    }),

    answers(bookingUse, call => {
      const order = orderByCode(call)
      // Returned, not refused, because the answer carries a `status` besides the message.
      const refused = (status: number, message: string) => ({ error: 1, message, status })
      const codes = unusedCodes(call.shop, order)
      const times = number(call.query.times, 1)
      if (order.status !== orderStatus.sent) return refused(2, '预约码已使用')
      if (order.booking_end_time && order.booking_end_time < moment()) return refused(3, '预约码已过期')
      if (!Number.isInteger(times) || times < 1 || times > codes.length) return refused(4, '核销数量不正确')
      // Takes the first unused codes, whichever of them was shown; `times` is at least 1 and at
      // most what is left.
      useBooking(call, order, codes.slice(0, times))
    }),

    answers(orderGetAccount, call => {
      // Called only for its refusal when the service doesn't exist or belongs to another seller.
      serviceOf(call)
      return { list: call.shop.serviceStaff }
    }),

    answers(orderSetAccount, call => {
      serviceOf(call).account = find(call.shop.serviceStaff, call.query.account_id, '该服务人员已离职')
    }),

    answers(getCouponVerifyInfo, call => {
      const { title, type, amount, enough } = couponToVerify(call)
      return { coupon: { title, type, amount, enough } }
    }),

    answers(couponConfirmVerify, call => {
      const coupon = couponToVerify(call)
      // This is what makes `usable` refuse the coupon from now on.
      coupon.used_time = moment()
      logWriteOff(call, 'coupon', coupon, coupon.code)
    }),

    answers(getDeliverwaterVerifyInfo, call => {
      const { title, thumb } = ticketToVerify(call)
      return { data: { ticket: { title, thumb } } }
    }),

    answers(deliverwaterTicketsConfirmVerify, call => {
      const ticket = ticketToVerify(call)
      ticket.used_time = moment()
      logWriteOff(call, 'deliverwater', ticket, ticket.code)
    }),

    answers(getTimeGoodsSelfVerifyInfo, call => {
      const card = byCode(call, call.query.code, '计次时卡', shop => shop.timeCards.map(one => [one.code, one]))
      return { data: cardInfo(call.shop, stillGood(cardOf(call, card))) }
    }),

    answers(postTimeGoodsSelfVerifyInfo, call =>
      useCard(call, cardOf(call, find(call.shop.timeCards, call.query.id)), call.query),
    ),

    answers(writeOffDetailByCod, call => {
      const code = byCode(call, call.query.code, '礼包核销码', shop =>
        giftCodes(shop).map(one => [one.used_write_off_code, one]),
      )
      // Only a used code or a refunded order stops the lookup. A block, the time and the stores
      // are part of the answer and are enforced by `checkGift` at the write-off.
      if (giftOf(call, code).status) refuse('该核销码已经核销')
      checkPaid(code.item.order)
      return { data: giftInfo(call.shop, code) }
    }),

    answers(getWriteOffDetail, ({ shop, query }) => {
      const { order, title, thumb, codes } = find(shop.gifts, query.id)
      // The gift's id alone isn't enough; the order in the request has to be the one it came with.
      if (String(order.id) !== text(query.order_id)) refuse('该订单没有这个礼品')
      return {
        data: { merch_name: shop.name, title, thumb: `/attachment/${thumb}` },
        gift_package_list: codes.map(({ id, used_write_off_code, status }) => ({ id, used_write_off_code, status })),
      }
    }),

    answers(oneWriteOff, call => useGift(call, giftOf(call, find(giftCodes(call.shop), call.query.id)), call.query)),
  ],
}
