/*
 * Shows the notes along fixed tours and lets a driver move all notes of one stop at once. Nothing
 * is stored here: each call reads the notes it may see through notesOf, sorts the open ones to
 * their stops and adds up their loads, so refunds show at once. Changes go through canMove and
 * moveOn, which hold the rules for the status. The overview sets delivered amounts of one period
 * against the period before.
 */
import { pathManageDetail, pathManageList, pathManageOp, pathManageOverview } from '../../src/api/delivery'
import type {
  DeliveryOverview,
  DeliveryRoute,
  DeliveryRouteDetail,
  DeliveryStatistic,
  RoutePickupPoint,
} from '../../src/api/delivery'
import { day, daysAgo } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { canMove, isMove, loadOf, mayDeliver, moveOn, notesOf, placeOf } from './delivery-notes'
import type { Note } from './delivery-notes'
import { pointsOf } from './lines'

/** The driver's tours, with their pickup points in the order of the stops. */
const paths = [
  { id: 1, name: '滨江上午线', points: [1, 1001] },
  { id: 2, name: '钱塘大学城线（经沿江大道，限高 2.8 米）', points: [1003, 2] },
  { id: 3, name: '城西环线', points: [1002] },
]

/** Still to be delivered; where everything was given back nothing is. */
const open = (note: Note) => note.status !== 2 && loadOf([note]).goods_total > 0
const pathIn = (id: unknown) => find(paths, id, '路线不存在')

/** The points of a path, each with what is still to be brought there. */
function stopsOf(call: Call, { points }: (typeof paths)[0]) {
  const notes = notesOf(call).filter(open)
  const known = pointsOf(call.shop)
  // Keeps the order of the tour and leaves out points that this shop doesn't have. A known point
  // without open notes stays, with an empty list.
  return points.flatMap(id => {
    const point = known.find(one => one.id === id)
    return point ? { ...point, notes: notes.filter(one => one.point === id) } : []
  })
}

/**
 * The status is 1 as soon as one note is under way, 0 when all of them wait and -1 when nothing is
 * left to bring.
 */
function stopRow({ id, name, notes }: ReturnType<typeof stopsOf>[0]): RoutePickupPoint {
  const { address, mobile, lat, lng } = placeOf(id)
  return {
    id,
    name,
    status: notes.length ? (notes.some(({ status }) => status === 1) ? 1 : 0) : -1,
    info: { address, mobile, lat: String(lat), lng: String(lng), title: name },
    ...loadOf(notes),
    delivery_note_id: notes.map(note => note.id),
  }
}

/**
 * The keys become those of the statistics in the overview. Points are counted once each, so three
 * notes for two points give a store of 2.
 */
function sumsOf(notes: Note[]): Record<string, number> {
  const { goods_total, goods_num, goods_weight } = loadOf(notes)
  return {
    store: new Set(notes.map(({ point }) => point)).size,
    total: goods_total,
    num: goods_num,
    weight: goods_weight,
  }
}

/** The first day of this period and of the one before, and the last of each. */
function periods(type: number): [from: string, until: string][] {
  const today = new Date()
  if (type === 0) return [1, 2].map(days => [daysAgo(days), daysAgo(days)])
  // Counts the days since the period began. getDay gives 0 for Sunday, so the shift makes Monday 0
  // and Sunday 6: a week starts on Monday, and on a Wednesday 2 days have passed.
  const passed = type === 1 ? (today.getDay() + 6) % 7 : today.getDate() - 1
  // Day 0 of this month is the last day of the month before, so its date is that month's length.
  // On 10 March after a February of 28 days, 9 days have passed, and the earlier period runs from
  // 37 to 10 days ago, 1 to 28 February.
  const length = type === 1 ? 7 : new Date(today.getFullYear(), today.getMonth(), 0).getDate()
  return [
    [daysAgo(passed), day()],
    [daysAgo(passed + length), daysAgo(passed + 1)],
  ]
}

/**
 * Gives the change in percent with one decimal: from 80 to 120 is 50, from 3 to 10 is 233.3. With
 * nothing before there is no ratio, and a dash avoids dividing by zero.
 */
function ratioOf(now: number, before: number) {
  if (!before) return '-'
  return String(Math.round(((now - before) / before) * 1000) / 10)
}

export const delivery: Area = {
  routes: [
    answers(pathManageList, call => {
      const list = paths
        .filter(({ name }) => name.includes(text(call.query.name).trim()))
        .map((path): DeliveryRoute => {
          const stops = stopsOf(call, path)
          const load = loadOf(stops.flatMap(({ notes }) => notes))
          return { id: path.id, name: path.name, delivery: load.goods_total ? 1 : 0, store_num: stops.length, ...load }
        })
      return { list }
    }),

    answers(pathManageDetail, call => {
      const path = pathIn(call.query.id)
      const stops = stopsOf(call, path)
      const load = loadOf(stops.flatMap(({ notes }) => notes))
      const info: DeliveryRouteDetail = {
        name: path.name,
        delivery: load.goods_total ? 1 : 0,
        store_count: stops.length,
        ...load,
      }
      // Narrows the stores alone; the sums in info still cover the whole path.
      const status = text(call.query.status)
      return { info, stores: stops.map(stopRow).filter(one => !status || text(one.status) === status) }
    }),

    answers(pathManageOp, call => {
      mayDeliver(call)
      const { path_id, id, op } = call.query
      const move = text(op)
      if (!isMove(move)) return refuse('操作类型不正确')
      // The stops carry open notes only, so delivered notes are out of reach here, as are those
      // with nothing left to bring.
      const stop = find(stopsOf(call, pathIn(path_id)), id, '该路线没有这个自提点')
      // A stop can hold notes in different states. With one waiting and one under way, start moves
      // the first and leaves the second. As each note has passed canMove, the loop below isn't cut
      // short by a refusal.
      const notes = stop.notes.filter(note => canMove(note, move))
      if (!notes.length) refuse(move === 'start' ? '该自提点没有待配送的货物' : '该自提点没有配送中的货物')
      for (const note of notes) moveOn(note, move)
    }),

    answers(pathManageOverview, (call): DeliveryOverview => {
      const notes = notesOf(call)
      // Both sides are dates written year first, so comparing them as text gives their order in
      // time. Notes not yet delivered have an empty time and fall out.
      const [now, before] = periods(number(call.query.type)).map(([from, until]) =>
        sumsOf(notes.filter(({ delivered_time: at }) => at && at.slice(0, 10) >= from && at.slice(0, 10) <= until)),
      ) as [Record<string, number>, Record<string, number>]
      const statistics = Object.entries(now).map(([key, value]): DeliveryStatistic => ({
        key,
        value,
        ratio: ratioOf(value, before[key]!),
      }))
      // The sums for day cover what is still open and don't depend on the chosen period.
      return { day: sumsOf(notes.filter(open)), statistics }
    }),
  ],
}
