/*
 * Answers the member list request with one page of the members that pass the query, newest first.
 * The handler takes the candidates from membersOf, or from the whole shop when a store looks up a
 * full mobile number, and keeps those that pass the predicates built by testsOf. Purchase figures
 * come from the orders of the call, so they cover the same place that the caller sees. memberRow
 * turns what is left into records.
 */
import { memberList } from '../../src/api/member'
import type { MemberRecord } from '../../src/api/member'
import { day, moment } from '../random'
import { answers, number, rows, text } from '../routes'
import type { Order } from '../order/order'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { nameIn } from './choices'
import type { Member } from './member'

declare module './member' {
  interface Member {
    /** where the member was entered, and the stores that have ended what bound them */
    store_id?: number
    left_stores?: number[]
  }
}

/** Only who came by WeChat has an id there. */
export const openidOf = ({ id, come_from }: Member) =>
  ['wechat', 'wxapp'].includes(come_from) ? `oWx7${(id * 7919).toString(36).padStart(10, 'k')}` : ''

/**
 * Spreading a false has_tamsel adds nothing, so without that setting the two number fields are
 * absent from the record rather than empty.
 */
export const memberRow = (shop: Shop, member: Member): MemberRecord => ({
  id: member.id,
  avatar: member.avatar,
  nickname: member.nickname,
  realname: member.realname,
  mobile: member.mobile,
  level_id: member.level_id,
  level_name: nameIn(shop.memberLevels, member.level_id),
  balance: member.balance,
  credit: member.credit,
  come_from: member.come_from,
  ...(shop.settings.has_tamsel && { license_number: member.license_number, frame_number: member.frame_number }),
})

interface Bought {
  count: number
  last: string
}

/** The members of a place: those of a store or a merchant have bought there, or were entered there. */
export function membersOf({ shop, store, orders }: Pick<Call, 'shop' | 'store' | 'orders'>): Member[] {
  // Compares identity, not content: a call that carries the shop's own order array sees everyone,
  // even those who never bought. The shop's array itself is returned here, so callers must not
  // sort or change it.
  if (orders === shop.orders) return shop.members
  const buyers = new Set(orders.map(order => order.member_id))
  // Having left a store outweighs both having bought there and having been entered there. Without
  // a store only the buyers count.
  return shop.members.filter(
    ({ id, store_id, left_stores }) =>
      (buyers.has(id) || (store && store_id === store.id)) && !(store && left_stores?.includes(store.id)),
  )
}

function boughtBy(orders: Order[]) {
  const by = new Map<number, Bought>()
  for (const { member_id, pay_time } of orders) {
    // Unpaid orders count neither as a purchase nor as the last one.
    if (!pay_time) continue
    const { count, last } = by.get(member_id) ?? { count: 0, last: '' }
    by.set(member_id, { count: count + 1, last: pay_time > last ? pay_time : last })
  }
  return by
}

/** When the member last looked at the shop: some minutes after the last order at least. */
export function lastView(member: Member, lastOrder: string) {
  // Made up from the id, so it stays the same through a day: id 48 gives 18 days ago at 03:28:08.
  const seen = `${day(Date.now() - (member.id % 30) * 86400000)} 0${member.id % 9}:2${member.id % 10}:08`
  const after = lastOrder && moment(Math.min(Date.now(), new Date(lastOrder.replace(' ', 'T')).getTime() + 7 * 60000))
  // Times are compared as text, so all three need the same format. Without an order the empty
  // string sorts first and never wins.
  return [seen, after, member.create_time].sort().at(-1)!
}

/** Tests what the query asks for; an empty parameter asks for nothing. */
function testsOf({ orders, query }: Call): ((member: Member) => boolean)[] {
  const given = (name: string) => text(query[name]).trim()
  const tests: ((member: Member) => boolean)[] = []
  // Level "0" is text and not empty, so it still filters.
  const when = (name: string, test: (member: Member, value: string) => boolean) => {
    const value = given(name)
    if (value) tests.push(member => test(member, value))
  }
  when('keywords', ({ nickname, realname, mobile, license_number }, word) =>
    [nickname, realname, mobile, license_number].some(one => one.includes(word)),
  )
  when('level_id', (member, id) => text(member.level_id) === id)
  when('come_from', (member, code) => member.come_from === code)
  when('tag_id', (member, id) => member.tag_ids.some(tag => text(tag) === id))
  if (number(query.bind_wechat)) tests.push(member => !!openidOf(member))

  let bought: Map<number, Bought> | undefined
  // Orders are counted on first use and at most once per call, so a query without purchase filters
  // skips that work.
  const of = (member: Member) => (bought ??= boughtBy(orders)).get(member.id) ?? { count: 0, last: '' }
  const dates: Record<string, (member: Member) => string> = {
    create_time: member => member.create_time,
    last_pay: member => of(member).last,
    last_login: member => lastView(member, of(member).last),
  }
  for (const [stem, read] of Object.entries(dates)) {
    when(`${stem}[0]`, (member, from) => read(member) >= from)
    // Cutting the time to the length of the bound keeps the whole last day: 2024-05-01 18:00:00
    // becomes 2024-05-01 and passes. Members without a payment have an empty date and drop out.
    when(`${stem}[1]`, (member, until) => !!read(member) && read(member).slice(0, until.length) <= until)
  }
  const counts: Record<string, (member: Member) => number> = {
    buy_count: member => of(member).count,
    balance: member => Number(member.balance),
    credit: member => member.credit,
  }
  for (const [stem, read] of Object.entries(counts)) {
    // A bound that is no number becomes NaN, which no member passes.
    when(`${stem}[0]`, (member, from) => read(member) >= Number(from))
    when(`${stem}[1]`, (member, until) => read(member) <= Number(until))
  }
  return tests
}

export const memberLists: Area = {
  routes: [
    /** The newest first. */
    answers(memberList, call => {
      const { shop, store, query } = call
      const tests = testsOf(call)
      // a store serves whoever tells it a whole number, as its counter does
      const told = store && /^1\d{10}$/.test(text(query.keywords).trim())
      // The filter also makes a new array, so the sort below leaves the shop's order of members
      // alone.
      const found = (told ? shop.members : membersOf(call)).filter(member => tests.every(test => test(member)))
      found.sort((one, other) =>
        one.create_time < other.create_time ? 1 : one.create_time > other.create_time ? -1 : 0,
      )
      const page = rows(found, query)
      return { ...page, list: page.list.map(member => memberRow(shop, member)) }
    }),
  ],
}
