/*
 * Groups orders by pickup point into notes and moves each note through waiting, under way and
 * delivered. A note points to live orders and lines but keeps the units of the moment it was
 * written, so its load is worked out again on each read. Both the routes here and the path routes
 * go through notesOf for what a call may see, loadOf for the sums and moveOn for a change of
 * status. The notes live in shop.deliveryNotes, which the seed has to create before a note is
 * written or read.
 */
import {
  cancelDelivery,
  completeDelivery,
  deliveryDetail,
  deliveryList,
  deliveryNoteRemarkAdd,
  deliveryNoteRemarkList,
  startDelivery,
} from '../../src/api/delivery'
import type { DeliveryNote, DeliveryNoteDetail, DeliveryNoteGoods, DeliveryNoteRemark } from '../../src/api/delivery'
import { dispatchType, orderStatus } from '../../src/api/order-codes'
import { isWeighed } from '../goods/goods'
import { exact } from '../goods/stock'
import type { Order, OrderLine } from '../order/order'
import { day, moment } from '../random'
import { answers, find, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { goodsKey, groupBy, pointOf } from './lines'

/** What goes to one pickup point in one piece. */
export interface Note {
  id: number
  gen_num: string
  name: string
  /** 0 waits, 1 is under way, 2 is delivered */
  status: 0 | 1 | 2
  point: number
  create_time: string
  /**
   * Empty unless the status is 2; moveOn keeps the two in step.
   */
  delivered_time: string
  /**
   * The order and line are the shop's own objects, so later refunds and closings show through
   * them. The units stay as they were when the note was written.
   */
  load: { order: Order; line: OrderLine; units: number }[]
  /** newest first */
  remarks: DeliveryNoteRemark[]
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    deliveryNotes: Note[]
  }
}

/** Where each pickup point is; the shop's own ones are 1 and 2. */
const places: Record<number, { address: string; mobile: string; lng: number; lat: number }> = {
  1: { address: '滨江区江汉路 1515 号社区服务中心一楼', mobile: '13800010001', lng: 120.2018, lat: 30.2011 },
  2: { address: '钱塘区学源街 100 号北门岗亭旁', mobile: '13800010002', lng: 120.3409, lat: 30.3098 },
  1001: { address: '滨江区江南大道 228 号', mobile: '13800001001', lng: 120.2103, lat: 30.2087 },
  1002: { address: '西湖区文二西路 716 号', mobile: '13800001002', lng: 120.0921, lat: 30.2859 },
  1003: { address: '钱塘区学源街 68 号', mobile: '13800001003', lng: 120.3437, lat: 30.3119 },
}
/**
 * A point without an entry gets empty texts and zeros, so callers can take the fields apart
 * without a check.
 */
export const placeOf = (id: number) => places[id] ?? { address: '', mobile: '', lng: 0, lat: 0 }

/** Finished orders of one pickup point leave together. */
export function writeNotes(shop: Shop, orders: Order[], time = Date.now()): Note[] {
  // Orders without a pickup point are left out here, which is what lets the code below rely on
  // pointOf giving a result.
  const atPoints = groupBy(
    orders.filter(order => pointOf(shop, order)),
    order => pointOf(shop, order)!.id,
  )
  return [...atPoints].map(([point, same]) => {
    for (const order of same) order.delivery_note = 1
    // The number is the count of notes so far plus one, so each note has to be in the list before
    // the next is made, and none may be taken out. For shop 101 the third note gets the id 101003.
    const number = String(shop.deliveryNotes.length + 1).padStart(3, '0')
    const note: Note = {
      id: Number(`${shop.id}${number}`),
      gen_num: `PH${day(time).replaceAll('-', '')}${number}`,
      name: `${day(time).slice(5)} ${pointOf(shop, same[0]!)!.name}`,
      status: 0,
      point,
      create_time: moment(time),
      delivered_time: '',
      load: same.flatMap(order =>
        order.order_goods
          .map(line => ({
            order,
            line,
            units: order.status === orderStatus.finished ? line.total : line.can_send_count,
          }))
          .filter(({ units }) => units),
      ),
      remarks: [],
    }
    shop.deliveryNotes.unshift(note)
    return note
  })
}

/** What was given back since stays in the shop. */
function carried({ status, load }: Note) {
  // Once the note has left, or when the order is finished, the written units stand. While it
  // waits, a closed order counts 0, and another counts the smaller of the two amounts: 5 written
  // with 3 still sendable gives 3.
  const left = ({ order, line, units }: Note['load'][0]) =>
    status || order.status === orderStatus.finished
      ? units
      : order.status === orderStatus.closed
        ? 0
        : Math.min(units, line.can_send_count)
  // Works on copies, so note.load keeps the written units, and a cancelled departure is measured
  // against them again. Entries that come to 0 drop out.
  return load.map(one => ({ ...one, units: left(one) })).filter(({ units }) => units)
}

/**
 * Goods that aren't weighed add nothing. For the others the weight recorded in sorting goes first;
 * without one, 3 units of 0.5 count as 1.5.
 */
const weightOf = ({ line, units }: Note['load'][0]) =>
  !isWeighed(line) ? 0 : Number(line.sortation_weight_count || units * Number(line.weight ?? 0))

const total = (amounts: number[]) => exact(amounts.reduce((sum, one) => sum + one, 0))

/** Pieces, kinds and kilograms. */
export function loadOf(notes: Note[]) {
  // The notes are pooled before counting, so goods that lie in two of them add to goods_total
  // twice but to goods_num once. No notes give zeros.
  const load = notes.flatMap(carried)
  return {
    goods_total: total(load.map(({ units }) => units)),
    goods_num: groupBy(load, ({ line }) => goodsKey(line)).size,
    has_weight_goods: load.some(({ line }) => isWeighed(line)) ? 1 : 0,
    goods_weight: total(load.map(weightOf)),
  }
}

/** A store sees what goes to its own customers. */
export function notesOf({ shop, orders }: Call): Note[] {
  // Orders are compared as objects, not by id, and one visible order is enough to show the whole
  // note. A note with an empty load is never shown.
  const seen = new Set(orders)
  return shop.deliveryNotes.filter(({ load }) => load.some(({ order }) => seen.has(order)))
}

/**
 * Searches among the visible notes, so another store's note is treated like an id that doesn't
 * exist.
 */
const noteIn = (call: Call) => find(notesOf(call), call.query.id, '配货单不存在')

export function mayDeliver({ shop }: Call) {
  if (!shop.apps.mttuan_deliver) refuse('店铺未开通团购配送')
}

/**
 * A note goes from 0 to 1 to 2, and cancel takes it from 1 back to 0. No move starts from 2, so a
 * delivered note stays delivered.
 */
const moves = {
  start: { from: 0, to: 1, refusal: '该配货单不是待配送状态' },
  cancel: { from: 1, to: 0, refusal: '该配货单不在配送中' },
  send: { from: 1, to: 2, refusal: '该配货单不在配送中' },
} as const
export type Move = keyof typeof moves
/**
 * Asks for an own key, because a plain lookup would also accept inherited names such as toString.
 */
export const isMove = (name: string): name is Move => Object.hasOwn(moves, name)
export const canMove = ({ status }: Note, move: Move) => status === moves[move].from

/**
 * Refuses before anything is changed. Reaching 2 stamps the time, and the other moves empty it.
 */
export function moveOn(note: Note, move: Move) {
  if (!canMove(note, move)) refuse(moves[move].refusal)
  note.status = moves[move].to
  note.delivered_time = note.status === 2 ? moment() : ''
}

/**
 * Takes the pickup point from the first order of the load, so the load must not be empty. Notes
 * that come from notesOf meet this.
 */
function record(shop: Shop, note: Note): DeliveryNote {
  const { address, mobile, lat, lng } = placeOf(note.point)
  const name = pointOf(shop, note.load[0]!.order)!.name
  return {
    id: note.id,
    gen_num: note.gen_num,
    status: note.status,
    name: note.name,
    storeInfo: { name, address, address_lat: String(lat), address_lng: String(lng), contact_phone: mobile },
    goods_count: loadOf([note]).goods_total,
  }
}

/**
 * One row for each goods key: 2 units in one order and 3 in another become a row with total 5. The
 * title, picture and unit come from the first line of the group.
 */
const goodsOf = (note: Note): DeliveryNoteGoods[] =>
  [...groupBy(carried(note), ({ line }) => goodsKey(line)).values()].map(same => {
    const { id, thumb, title, option_title, type, diy_unit } = same[0]!.line
    return {
      id,
      thumb,
      title: [title, option_title].filter(Boolean).join(' '),
      total: total(same.map(({ units }) => units)),
      unit: diy_unit || '件',
      type,
      distribution_weight_total: total(same.map(weightOf)),
    }
  })

const change = (move: Move) => (call: Call) => {
  mayDeliver(call)
  moveOn(noteIn(call), move)
}

/** Some of the orders that were picked up lately came by these notes, and some wait for the driver. */
function seedNotes(shop: Shop) {
  const pickups = shop.orders.filter(
    ({ dispatch_type, type, merch_id, sortation_in_progress: sorting }) =>
      dispatch_type === dispatchType.pickup && ['1', '18'].includes(type) && !merch_id && sorting === undefined,
  )
  // Each new note goes to the front of the list, so the days are written in reverse, and the day
  // met first among the orders ends up on top.
  const past = pickups.filter(({ status }) => status === '3').slice(0, 60)
  for (const [date, same] of [...groupBy(past, ({ finish_time }) => finish_time.slice(0, 10))].toReversed())
    for (const note of writeNotes(shop, same, new Date(`${date}T07:10:00`).getTime()))
      Object.assign(note, { status: 2, delivered_time: `${date} 09:40:00` })

  const open = pickups.filter(({ status }) => status === '1.5').slice(0, 14)
  for (const order of open) {
    // Marks these orders as fully sorted before their notes are written: each line's sorted count
    // is set to what it can still send.
    order.sortation_in_progress = 2
    for (const line of order.order_goods) line.sortation_count = line.can_send_count
  }
  // The first note is sent on its way and the others keep waiting, so both states occur. Without
  // open orders there is no first note.
  const [first] = writeNotes(shop, open)
  if (first) moveOn(first, 'start')
}

export const deliveryNotes: Area = {
  seed(shop, size) {
    // Set for every shop, whatever its size or apps, because notesOf filters the list without
    // checking that it exists.
    shop.deliveryNotes = []
    if (size === 'large' && shop.apps.mttuan) seedNotes(shop)
  },

  routes: [
    answers(deliveryList, call => {
      // An empty text is contained in every name, so a call without keywords keeps all notes of
      // the wanted status. A missing status means 0, the waiting ones.
      const wanted = text(call.query.keywords).trim()
      const list = notesOf(call)
        .filter(({ status }) => text(status) === (text(call.query.status) || '0'))
        .map(note => record(call.shop, note))
        .filter(({ name, gen_num, storeInfo }) => [name, gen_num, storeInfo!.name!].some(one => one.includes(wanted)))
      return { list }
    }),

    answers(deliveryDetail, call => {
      const note = noteIn(call)
      const { goods_num, has_weight_goods, goods_weight } = loadOf([note])
      const info: DeliveryNoteDetail = {
        ...record(call.shop, note),
        create_time: note.create_time,
        noteMap: goodsOf(note),
        goods_style_count: goods_num,
        has_weight_goods,
        distribution_weight_total: goods_weight,
        remark_count: note.remarks.length,
      }
      return { info }
    }),

    answers(startDelivery, change('start')),
    answers(completeDelivery, change('send')),
    answers(cancelDelivery, change('cancel')),

    answers(deliveryNoteRemarkList, call => ({ list: noteIn(call).remarks })),

    answers(deliveryNoteRemarkAdd, call => {
      mayDeliver(call)
      const note = noteIn(call)
      const remark = text(call.query.remark)
      // Only blanks count as no remark; otherwise the text is stored as it was sent, spaces
      // included.
      if (!remark.trim()) refuse('请填写备注内容')
      const { username: manager_name } = call.account
      note.remarks.unshift({ id: call.shop.nextId(), manager_name, create_time: moment(), remark })
    }),
  ],
}
