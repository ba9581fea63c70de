/*
 * Answers the history lists and counters of the write-off desk, all read from `shop.writeOffs`.
 * Each request goes through `logOf`, which narrows the log to one kind and to what the caller's
 * store or merchant may see; `shown` or `searched` then maps the entries to rows, while `within`
 * counts them for the counters. Nothing here changes the log. An entry holds the record itself, so
 * a row mixes what was fixed at the write-off, such as its time and store, with the record's
 * present state.
 */
import {
  bookeaseVerifyCount,
  bookeasefVerifyLog,
  bookingGoodsselfVerifyLog,
  bookingGoodsverifyCount,
  couponVerifyLog,
  deliverwaterVerifyLog,
  hotelVerifyCount,
  hotelVerifyLog,
  selfVerifyLog,
  timeGoodsselfVerifyLog,
  timeGoodsverifyCount,
  verifyCount,
  writeOffLog,
} from '../../src/api/verify'
import type {
  BookeaseVerifyRecord,
  BookingVerifyRecord,
  CouponVerifyRecord,
  GiftpackageVerifyRecord,
  OrderVerifyRecord,
  TicketVerifyRecord,
  TimeGoodsVerifyRecord,
  VerifiedLine,
  VerifyRecordKind,
} from '../../src/api/verify'
import { memberEver } from '../member/member'
import { merchantOf } from '../merch/merchants'
import type { Order } from '../order/order'
import { daysAgo, moment } from '../random'
import { answers, number, rows, text } from '../routes'
import type { Call, Routes } from '../routes'
import type { Shop } from '../shop'
import type { WriteOff } from './verify'

type Kind = VerifyRecordKind
/**
 * The kinds whose record is the order itself; a card or a gift only leads to one.
 */
type OrderKind = 'selffetch' | 'hotel' | 'bookingGoods' | 'bookease'

/**
 * The type guard ties `of` to the kind, so callers read its fields without a cast. The result is a
 * new array in the order of the log.
 */
export const writeOffsOf = <K extends Kind>(shop: Shop, kind: K) =>
  shop.writeOffs.filter((one): one is WriteOff<K> => one.kind === kind)

/** The order behind what was written off; coupons and water tickets have none. */
function orderOf({ of }: WriteOff): Order | undefined {
  // The records carry no tag, so they are told apart by a field: a gift code has `item`, a card
  // `order`, an order `order_no`.
  if ('item' in of) return of.item.order
  if ('order' in of) return of.order
  return 'order_no' in of ? of : undefined
}

/** What was written off where the person works: in a store its own, for a merchant what it has sold, else everything. */
function logOf<K extends Kind>(call: Call, kind: K) {
  const { shop, store, orders } = call
  const log = writeOffsOf(shop, kind)
  // Coupons and water tickets have no order to look for and so drop out for a merchant.
  if (merchantOf(call)) return log.filter(one => orders.includes(orderOf(one)!))
  // The shop itself has no `store` and sees the entries of all its stores too.
  return store ? log.filter(one => one.store_id === store.id) : log
}

const shown =
  <K extends Kind, Row>(kind: K, show: (one: WriteOff<K>, shop: Shop) => Row) =>
  (call: Call) =>
    rows(
      logOf(call, kind).map(one => show(one, call.shop)),
      call.query,
    )

/** A history with counters: searched by order number and goods, and for one member by their page. */
function searched<K extends OrderKind | 'timegoods', Row>(kind: K, show: (one: WriteOff<K>) => Row) {
  // Keeps an entry if the keyword is part of the order number or of a goods title, and if the
  // member fits when one is given. An empty keyword is part of every name and so filters nothing.
  return (call: Call) => {
    const { keyword, member_id, page } = call.query
    const found = logOf(call, kind).filter(one => {
      // The kinds allowed by `K` all lead to an order, which is why it can't be undefined.
      const order = orderOf(one)!
      const names = [order.order_no, ...order.order_goods.map(line => line.title)]
      return names.some(name => name.includes(text(keyword))) && (!member_id || order.member_id === number(member_id))
    })
    return { ...rows(found.map(show), call.query), page: number(page, 1) }
  }
}

/** Write-offs of the last days with today; a card's uses count one by one. */
function within(call: Call, kind: Kind, days: number) {
  // Today is one of the days: 1 starts today, 7 starts six days back. Both sides are text with the
  // date first, and a time on the starting day sorts after the bare date.
  const since = daysAgo(days - 1)
  const counted = logOf(call, kind).filter(one => one.time >= since)
  // A card entry with 3 uses adds 3; a booking entry with 3 codes adds 1.
  return kind === 'timegoods' ? counted.reduce((sum, one) => sum + one.times, 0) : counted.length
}

/**
 * The spans overlap: a write-off of today is in all four figures.
 */
const counters = (kind: Kind) => (call: Call) => ({
  today: within(call, kind, 1),
  seven: within(call, kind, 7),
  fourteen: within(call, kind, 14),
  thirty: within(call, kind, 30),
})

/** Some applications have other names for the same figures. */
const dayCounters = (kind: Kind) => (call: Call) => {
  const { today, seven, fourteen, thirty } = counters(kind)(call)
  return { today, day_7: seven, day_14: fourteen, day_30: thirty }
}

function usage(one: WriteOff<'coupon' | 'deliverwater'>, shop: Shop) {
  // `memberEver` still finds a member who was deleted; if it finds none, the names stay empty and
  // the row is shown all the same.
  const { nickname = '', realname = '', mobile = '' } = memberEver(shop, one.of.member_id) ?? {}
  return { nickname, realname, mobile, store_name: one.store_name, verify_user: one.user, used_time: one.time }
}

/**
 * Copies just the fields of a history row, so the rest of the order line doesn't get into the
 * answer.
 */
const lineOf = ({
  goods_id,
  thumb,
  title,
  option_title,
  total,
  type,
  weight_send,
  unit,
  price_unit,
}: Order['order_goods'][number]): VerifiedLine => ({
  goods_id,
  thumb,
  title,
  option_title: option_title ?? '',
  total,
  type,
  weight_send,
  unit,
  price_unit,
})

function orderRecord({ of }: WriteOff<OrderKind>) {
  const { id, order_no, create_time, type, buyer_name, buyer_mobile, pay_price, pay_type, order_goods } = of
  // Counts pieces, not lines: lines of 2, 1 and 1 make 4.
  const goods_num = order_goods.reduce((sum, line) => sum + line.total, 0)
  return { id, order_no, create_time, type, buyer_name, buyer_mobile, pay_price, pay_type, goods_num }
}

export const histories: Routes = [
  answers(
    couponVerifyLog,
    shown('coupon', (one, shop): CouponVerifyRecord => {
      const { title, type, amount, enough } = one.of
      return { title, type, amount, enough, ...usage(one, shop) }
    }),
  ),

  answers(
    deliverwaterVerifyLog,
    shown('deliverwater', (one, shop): TicketVerifyRecord => ({
      ticket: { title: one.of.title, thumb: one.of.thumb },
      ...usage(one, shop),
    })),
  ),

  answers(
    writeOffLog,
    shown('giftpackage', ({ id, of, code, time, store_name, remark }): GiftpackageVerifyRecord => {
      const { order, title } = of.item
      // The order's first line is the package that was bought; `title` is the one gift out of it.
      const [package_] = order.order_goods
      return {
        id,
        goods_thumb: package_!.thumb,
        goods_title: package_!.title,
        used_write_off_code: code,
        title,
        written_off_store_name: store_name,
        write_off_time: time,
        nickname: order.member_nickname,
        buyer_name: order.buyer_name,
        buyer_mobile: order.buyer_mobile,
        order_no: order.order_no,
        remark,
      }
    }),
  ),

  answers(
    selfVerifyLog,
    searched('selffetch', (one): OrderVerifyRecord => ({
      ...orderRecord(one),
      // the list shows it as the time of the write-off
      create_time: one.time,
      goods_info: one.of.order_goods.map(lineOf),
    })),
  ),
  answers(verifyCount, counters('selffetch')),

  answers(
    hotelVerifyLog,
    searched('hotel', (one): OrderVerifyRecord => ({
      ...orderRecord(one),
      writeoff_time: one.time,
      order_goods: one.of.order_goods.map(lineOf),
      intake_start_date: one.of.intake_start_date,
      intake_end_date: one.of.intake_end_date,
    })),
  ),
  answers(hotelVerifyCount, counters('hotel')),

  answers(
    timeGoodsselfVerifyLog,
    searched('timegoods', (one): TimeGoodsVerifyRecord => {
      // `status` is 1 for a limited card with no uses left, else 2 for one past its time, else 0;
      // a card that is both shows 1. It and `surplus_times` tell how the card stands now, the same
      // in each of its rows, while the row's `times` is what this one write-off took.
      const { order, image, name, option_name, is_limit_times, original_times, times, effective_time } = one.of
      return {
        order_id: order.id,
        order_no: order.order_no,
        create_time: order.create_time,
        image,
        name,
        option_name,
        status: is_limit_times && !times ? 1 : effective_time < moment() ? 2 : 0,
        is_limit_times,
        surplus_times: times,
        original_times,
        times: one.times,
        write_off_time: one.time,
        effective_time,
        remark: one.remark,
      }
    }),
  ),
  answers(timeGoodsverifyCount, dayCounters('timegoods')),

  answers(
    bookingGoodsselfVerifyLog,
    searched('bookingGoods', (one): BookingVerifyRecord => {
      // The day is cut from the time of the write-off, its first ten characters; the hours come
      // from the option of the booked line.
      const { id, order_no, create_time, order_goods } = one.of
      const [line] = order_goods
      return {
        order_id: id,
        order_no,
        create_time,
        thumb: line!.thumb,
        title: line!.title,
        verify_code: one.code,
        booking_option_title: line!.booking_option_title ?? '',
        day_time_info: one.time.slice(0, 10),
        hour_time_info: line!.option_title ?? '',
        status: 1,
        writeoff_time: one.time,
      }
    }),
  ),
  answers(bookingGoodsverifyCount, dayCounters('bookingGoods')),

  answers(
    bookeasefVerifyLog,
    searched('bookease', (one): BookeaseVerifyRecord => {
      // `account` is null until someone is assigned, which leaves name and avatar empty. `name` is
      // who did the service, `user_name` who wrote it off.
      const { id, order_no, create_time, order_goods, bookease_specific: service } = one.of
      const [line] = order_goods
      return {
        order_id: id,
        order_no,
        create_time,
        goods_thumb: line!.thumb,
        goods_title: line!.title,
        base_code: one.code,
        start_time: service?.start_time ?? '',
        verify_time: one.time,
        avatar: service?.account?.avatar ?? '',
        name: service?.account?.name ?? '',
        user_name: one.user,
      }
    }),
  ),
  answers(bookeaseVerifyCount, counters('bookease')),
]
