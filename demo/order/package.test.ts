/*
 * Exercises shipping through the platform's routes. A test takes a paid order of the first shop,
 * brings it to known amounts, sends requests with a session, and then reads the same order object
 * that the handlers have changed. The platform is built anew before each test, so what one
 * shipment does to an order cannot reach the next.
 */
import { beforeEach, expect, test } from 'vitest'
import { allow, price } from './order'
import type { Order } from './order'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'

let platform: Platform
let orders: Order[]

beforeEach(() => {
  platform = createPlatform()
  orders = platform.shops[0]!.orders
})

/**
 * A refusal comes back as an answer with an error number and a message, so the tests read both
 * from the result instead of catching an exception.
 */
async function call(route: string, query: object) {
  const { id } = platform.openSession(1, 101)
  const answer = await platform.handle(route, { query: { ...query }, headers: { 'session-id': id } })
  return answer as { error: number; message: string } & Record<string, unknown>
}
const send = (order: Order, query: object) => call('POST /shop/manage/order/op/send', { id: order.id, ...query })
const express = { no_express: 0, express_id: 2, express_sn: 'QN1' }

/** A paid order of the wanted kind, with five units of its first line. */
function waiting(dispatch_type: number, goods = 1): Order {
  const order = orders.find(one => one.status === '1' && one.order_type === '0' && one.order_goods[0]!.type === goods)!
  // Clears what the seeded history may have left: without freight, discounts or earlier packages,
  // five units at 10.00 make a pay price of 50.00.
  Object.assign(order, {
    dispatch_type,
    packages: [],
    wxapp_sync_fails: false,
    dispatch_price: '0.00',
    extra_price_package: {},
  })
  const five = { total: 5, can_send_count: 5, sortation_count: null, price_unit: '10.00' }
  // The line is a new object here, so a test has to take it from the order after this call, not
  // before.
  order.order_goods = [{ ...order.order_goods[0]!, ...five }]
  price(order)
  allow(order)
  return order
}

// Of 5 units 2 leave and 3 still wait, so the status stays '1' and asking for 4 is refused. When
// the last 3 leave it becomes '2'. Cancelling the first package brings its 2 units back, and the
// status with them.
test('an order goes in parts, waits until the last one, and waits again when a part comes back', async () => {
  const order = waiting(1)
  const [line] = order.order_goods
  expect((await send(order, { ...express, order_goods_id: { [line!.id]: 2 } })).error).toBe(0)
  expect([order.status, line!.can_send_count, order.packages[0]!.express_name]).toEqual(['1', 3, '青鸟速运'])
  expect((await send(order, { ...express, order_goods_id: { [line!.id]: 4 } })).message).toContain('最多可发 3 件')
  await send(order, { no_express: 1, order_goods_id: { [line!.id]: 3 } })
  expect([order.status, order.packages.length]).toEqual(['2', 2])
  expect((await send(order, { ...express, order_goods_id: { [line!.id]: 1 } })).message).toContain('待收货')

  await call('POST /shop/manage/order/op/cancel-send', { order_id: order.id, package_id: order.packages[0]!.id })
  expect([order.status, line!.can_send_count, order.packages.length]).toEqual(['1', 2, 1])
})

test.each([
  [1, { ...express, order_goods_id: {} }, '请选择要发货的商品'],
  [1, { ...express, express_sn: ' ', order_goods_id: 1 }, '请填写物流单号'],
  [1, { ...express, express_id: 99, order_goods_id: 1 }, '请选择物流公司'],
  [1, { ...express, order_goods_id: 1.5 }, '发货数量不正确'],
  [3, { city_distribution_type: '5', order_goods_id: 1 }, '请选择配送方式'],
  [3, { city_distribution_type: '8', dispatch_mode: '3', logistic: [], order_goods_id: 1 }, '请选择发单快递'],
])('a shipment by way %d of %j is refused', async (way, form, message) => {
  const order = waiting(way)
  const count = form.order_goods_id
  // The table cannot know the id of a line, so a plain number there stands for the count of the
  // order's single line.
  const order_goods_id = typeof count === 'number' ? { [order.order_goods[0]!.id]: count } : count
  expect(await send(order, { ...form, order_goods_id })).toMatchObject({ error: 1, message })
  expect(order.packages).toEqual([])
})

test('missing weight is given back, until its package comes back', async () => {
  const order = waiting(1, 18)
  const [line] = order.order_goods
  // Two units should weigh 2 × 0.5 = 1. Only 0.8 is sent, so a fifth of their 20.00 is given back:
  // 4.00.
  Object.assign(line!, { weight: 0.5, weight_send: 0 })
  const order_goods_id = { [line!.id]: 2 }
  await send(order, { ...express, order_goods_id, order_goods_weight: { [line!.id]: 0.8 } })
  expect([order.pay_price, order.change_price, line!.weight_send]).toEqual(['46.00', '-4.00', 0.8])
  await call('POST /shop/manage/order/op/cancel-send', { order_id: order.id, package_id: order.packages[0]!.id })
  expect([order.pay_price, order.change_price, line!.weight_send]).toEqual(['50.00', '0.00', 0])
})

test('what sorting has laid ready leaves with the shipment, and lies there again when it comes back', async () => {
  const order = waiting(1, 18)
  const [line] = order.order_goods
  Object.assign(line!, { weight: 0.5, weight_send: 0, sortation_count: 3, sortation_weight_count: '1.52' })
  // Number turns both the seeded text '1.52' and a null weight into something comparable, null
  // becoming 0.
  const ready = () => [line!.sortation_count, Number(line!.sortation_weight_count)]
  const ship = (units: number, weight: number) =>
    send(order, { ...express, order_goods_id: { [line!.id]: units }, order_goods_weight: { [line!.id]: weight } })
  await ship(1, 0.5)
  expect(ready()).toEqual([2, 1.02])
  await ship(2, 1)
  expect(ready()).toEqual([0, 0])
  expect((await ship(1, 0.5)).message).toContain('最多可发 0 件')
  await call('POST /shop/manage/order/op/cancel-send', { order_id: order.id, package_id: order.packages[1]!.id })
  expect(ready()).toEqual([2, 1])
  // the whole weight has left with the first: nobody knows that of the rest
  await ship(1, 1)
  // The returned 2 units lay ready with a weight of 1. One unit takes all of it, so the other is
  // left with null.
  expect([line!.sortation_count, line!.sortation_weight_count]).toEqual([1, null])
})
