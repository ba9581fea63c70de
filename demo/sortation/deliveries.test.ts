/*
 * Exercises the deposit routes and the delivery routes end to end on a platform that is rebuilt
 * before each test, so balances, notes and orders changed by one test don't reach the next. The
 * starting data comes from direct calls to the modules, and the checks go through route calls. The
 * steps within a test depend on their order, as each one starts from the state the one before has
 * left.
 */
import { beforeEach, expect, test } from 'vitest'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import type { Shop } from '../shop'
import { writeNotes } from './delivery-notes'
import { applyForDeposit } from './deposits'
import { placeMorning } from './morning'

let platform: Platform
let shop: Shop

beforeEach(() => {
  platform = createPlatform()
  shop = platform.shops[0]!
})

/**
 * Opens a new session for each request, so one test can change account or store between calls. The
 * tests read a refusal from error in the reply.
 */
async function call(route: string, query: object, account = 1, store?: number) {
  const { id } = platform.openSession(account, 101, store)
  const reply = await platform.handle(route, { query: { ...query }, headers: { 'session-id': id } })
  return reply as { error: number; list?: object[]; stores?: { id: number; goods_total: number; status: number }[] }
}

test('a deposit is paid once, for at most what was applied for, by who may pay', async () => {
  const api = 'POST /shop/apps/deliverwater/manage/deposit'
  const member = shop.members[20]!
  const before = Number(member.balance)
  const { id } = applyForDeposit(shop, member, 10)
  const dispose = (status: number, account?: number) => call(`${api}/dispose`, { id, status }, account)
  const collect = (final_bucket_count: number, final_price: string) =>
    call(`${api}/retrieve-bucket`, { id, final_bucket_count, final_price })

  // Status 2 can be reached from 4 alone, so a fresh application can't be paid; it has to be
  // approved with 1 first.
  expect(await dispose(2)).toMatchObject({ error: 1 })
  expect(await dispose(1)).toMatchObject({ error: 0 })
  // Ten buckets were applied for at 30 each, so the limits are 10 and 300.00. Both refused calls
  // leave the status at 1, which the valid third call needs.
  expect(await collect(11, '300')).toMatchObject({ error: 1 })
  expect(await collect(10, '300.01')).toMatchObject({ error: 1 })
  expect(await collect(8, '240')).toMatchObject({ error: 0 })
  // The refusal for account 2 must leave the status at 4, or the next call could not pay.
  expect(await dispose(2, 2)).toMatchObject({ error: 1 })
  expect(await dispose(2)).toMatchObject({ error: 0 })
  expect(await dispose(2)).toMatchObject({ error: 1 })
  expect(await dispose(3)).toMatchObject({ error: 1 })
  expect(Number(member.balance)).toBeCloseTo(before + 240)
})

test('what was refunded or closed since is not delivered, and a store sees its own notes only', async () => {
  const orders = placeMorning(shop, 16).filter(one => one.dispatch_type === 2)
  writeNotes(shop, orders)
  const own = shop.deliveryNotes.find(({ point }) => point < 1000)!
  const pieces = own.load.reduce((sum, { units }) => sum + units, 0)
  const path = 'GET /shop/apps/mttuan/manage/path-manage'
  const stop = async () => {
    // The ids 1 to 3 cover every path, so the stop is found whichever path it belongs to.
    const paths = await Promise.all([1, 2, 3].map(id => call(`${path}/detail`, { id })))
    return paths.flatMap(({ stores = [] }) => stores).find(({ id }) => id === own.point)!
  }
  expect(await stop()).toMatchObject({ goods_total: pieces, status: 0 })
  // The note keeps its written units; the total drops because the line can now send one less.
  own.load[0]!.line.can_send_count -= 1
  expect(await stop()).toMatchObject({ goods_total: pieces - 1 })
  for (const { order } of own.load) order.status = '-1'
  expect(await stop()).toMatchObject({ goods_total: 0, status: -1 })

  const mine = shop.deliveryNotes.filter(({ point }) => point === 1001).length
  expect((await call(`${path}/delivery-list`, { status: 0 }, 1, 1001)).list).toHaveLength(mine)
})
