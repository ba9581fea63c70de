/*
 * Exercises the sorting routes through sessions and platform.handle, then reads the order objects
 * directly to see what was written. Each test starts with a new platform and order, so it may
 * change lines freely. A refused request shows as error 1, an accepted one as error 0.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Order } from '../order/order'
import { giveBack } from '../order/refund-money'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import { placeMorning } from './morning'

let platform: Platform
let order: Order

beforeEach(() => {
  platform = createPlatform()
  // Four orders get the dispatch types 2, 1, 3 and 2 in turn, so this finds the second one, which
  // has 2 + 1 % 3 = 3 lines.
  order = placeMorning(platform.shops[0]!, 4).find(one => one.dispatch_type === 1)!
})

async function call(route: string, query: object, account = 1, store?: number) {
  const { id } = platform.openSession(account, 101, store)
  const path = `POST /shop/apps/sortation/manage/index/${route}`
  return (await platform.handle(path, { query: { ...query }, headers: { 'session-id': id } })) as { error: number }
}
/**
 * Picks the whole line unless told otherwise; a line of type 18 sends the same figure as its
 * weight.
 */
const pick = (line: Order['order_goods'][0], total: number | string = line.total) => ({
  order_id: order.id,
  order_goods_id: line.id,
  total,
  weight_total: line.type === 18 ? total : '',
})

test('a batch counts as a whole or not at all', async () => {
  const [first, second] = order.order_goods as [Order['order_goods'][0], Order['order_goods'][0]]
  // With nothing left to send, the second pick is refused after the first has passed its check, so
  // the first must stay unwritten.
  second.can_send_count = 0
  expect(await call('batch-execute', { data: [pick(first), pick(second)], type: 1 })).toMatchObject({ error: 1 })
  expect([first.sortation_count, order.sortation_in_progress]).toEqual([undefined, 0])
})

test('an order is finished when all is picked, and from then on as it is', async () => {
  const [first] = order.order_goods
  expect(await call('finish', { order_ids: [order.id] })).toMatchObject({ error: 1 })
  await call('batch-execute', { data: order.order_goods.map(line => pick(line)), type: 1 })
  expect(await call('finish', { order_ids: [order.id] })).toMatchObject({ error: 0 })
  expect(order.sortation_in_progress).toBe(2)
  expect(await call('execute', { data: pick(first!, 0), type: 1 })).toMatchObject({ error: 1 })
})

test('what is refunded while it is picked is no longer laid ready, and the rest is weighed again', async () => {
  const [milk, apples] = order.order_goods as [Order['order_goods'][0], Order['order_goods'][0]]
  // The lines are placed by chance, so type and amount are fixed here to get one counted and one
  // weighed line.
  Object.assign(milk, { type: 1, total: 5, can_send_count: 5 })
  Object.assign(apples, { type: 18, total: 2, can_send_count: 2 })
  await call('batch-execute', { data: [pick(milk), pick(apples, '1.035')], type: 1 })
  const refund = () =>
    giveBack(
      platform.shops[0]!,
      order,
      [milk, apples].map(line => ({ line, units: 1, amount: 0 })),
    )
  refund()
  // One unit of each is given back: 5 picked pieces become 4, while the weighed line loses both
  // its weight and its count.
  expect([milk, apples].map(line => [line.sortation_count, line.sortation_weight_count])).toEqual([
    [4, null],
    [0, null],
  ])
  expect(await call('finish', { order_ids: [order.id] })).toMatchObject({ error: 1 })
})

test('who has no right to sort, or works in another store, changes nothing', async () => {
  const [line] = order.order_goods
  expect(await call('execute', { data: pick(line!), type: 1 }, 6)).toMatchObject({ error: 1 })
  // Only pickup orders are placed at a store, so this order has store_id 0 and does not belong to
  // store 1002.
  expect(await call('execute', { data: pick(line!), type: 1 }, 1, 1002)).toMatchObject({ error: 1 })
  expect(line!.sortation_count).toBeUndefined()
})
