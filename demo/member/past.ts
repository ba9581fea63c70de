import type { Order } from '../order/order'
import { cents, createRandom, moment } from '../random'
import type { Random } from '../random'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { changePurse } from './ledger'
import type { LedgerKind, Purse } from './ledger'
import type { Member } from './member'

interface Event {
  kind: LedgerKind
  /** signed, in cents or points */
  units: number
  time: string
  remark?: string
}

const hour = 3600000
const at = (time: string) => new Date(time.replace(' ', 'T')).getTime()

/** What an order took out of its buyer's purses, and brought back when it was refunded or closed. */
function eventsOf(shop: Shop, order: Order): Record<Purse, Event[]> {
  const { pay_time: time, refunded = 0 } = order
  const remark = `订单 ${order.order_no}`
  const paid = time && order.pay_type === '2' ? cents(order.pay_price) : 0
  const credit = time ? cents(order.extra_price_package.credit ?? '0') : 0
  const balance: Event[] = [{ kind: 'pay', units: -paid, time, remark }]
  const back = Math.min(paid, refunded)
  if (back) {
    const done = shop.afterSales.find(one => one.order === order && one.status === '1')?.finish_time
    balance.push({ kind: 'refund', units: back, time: done ?? moment(Math.min(Date.now(), at(time) + hour)), remark })
  }
  return { balance: paid ? balance : [], credit: credit ? [{ kind: 'offset', units: -credit, time, remark }] : [] }
}

const sources: Record<Purse, { large: LedgerKind[]; small: LedgerKind; step: number }> = {
  balance: { large: ['wechat', 'alipay', 'manual'], small: 'gift', step: 1000 },
  credit: { large: ['gift'], small: 'signIn', step: 10 },
}

/** Brings in, between joining and the first purchase, what the member has today and has spent since. */
function income(random: Random, purse: Purse, units: number, from: number, to: number): Event[] {
  const { large, small, step } = sources[purse]
  const rest = units % step
  const early = Math.min(units - rest, Math.ceil(units / 2 / step) * step)
  const within = (start: number, end: number) => moment(from + (to - from) * (start + random.next() * (end - start)))
  const events: Event[] = [
    { kind: random.pick(large), units: early, time: within(0, 0.4) },
    { kind: random.pick(large), units: units - rest - early, time: within(0.4, 0.8) },
    { kind: small, units: rest, time: within(0.8, 1) },
  ]
  return events.filter(event => event.units)
}

/**
 * Empties a purse and fills it again, step by step, to what it holds today. What came back from an order after
 * everything was spent is there on top.
 */
function retrace(shop: Shop, random: Random, member: Member, purse: Purse, spent: Event[]) {
  const scale = purse === 'balance' ? 100 : 1
  const today = Math.round(Number(member[purse]) * scale)
  spent.sort((a, b) => a.time.localeCompare(b.time))
  let [sum, lowest] = [0, 0]
  for (const { units } of spent) lowest = Math.min(lowest, (sum += units))
  const first = Math.min(Date.now(), ...spent.map(({ time }) => at(time)))
  const events = [...income(random, purse, Math.max(today - sum, -lowest), at(member.create_time), first), ...spent]
  Object.assign(member, { [purse]: purse === 'balance' ? '0.00' : 0 })
  for (const { units, kind, ...how } of events.sort((a, b) => a.time.localeCompare(b.time)))
    changePurse(shop, member, purse, units / scale, { kind, by: kind === 'manual' ? '林晓（店主）' : '', ...how })
}

/** After the past orders: how members came to what they hold. They joined before they bought. */
export const memberPast: Area = {
  seed(shop) {
    const random = createRandom(shop.id + 31)
    const orders = new Map<number, Order[]>()
    for (const order of shop.orders) orders.set(order.member_id, [...(orders.get(order.member_id) ?? []), order])
    for (const member of shop.members) {
      const own = orders.get(member.id) ?? []
      const latest = Math.min(Date.now(), ...own.map(order => at(order.create_time))) - hour
      if (at(member.create_time) > latest) member.create_time = moment(latest)
      const events = own.map(order => eventsOf(shop, order))
      for (const purse of ['balance', 'credit'] as const)
        retrace(
          shop,
          random,
          member,
          purse,
          events.flatMap(one => one[purse]),
        )
    }
    shop.ledger.sort((a, b) => a.create_time.localeCompare(b.create_time))
  },
}
