import { beforeEach, expect, test } from 'vitest'
import type { Goods } from '../goods/goods'
import { exact, ownerOf, rowOf } from '../goods/stock'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import type { Shop } from '../shop'
import { enterOrder } from './books'
import { closeOrder, createLine, finishOrder, payOrder, placeOrder } from './order'
import type { Order } from './order'
import { buyerMoves, invite, openCase, refund, reship } from './refund-case'
import { weigh } from '../verify/verify'

let platform: Platform
let shop: Shop
let coffee: Goods

beforeEach(() => {
  platform = createPlatform()
  shop = platform.shops[0]!
  coffee = shop.goods.find(goods => goods.title.startsWith('云南小粒咖啡豆'))!
})

async function call(route: string, query: object, store?: number) {
  const { id } = platform.openSession(1, 101, store)
  return platform.handle(`POST /shop/${route}`, { query: { ...query }, headers: { 'session-id': id } })
}

/** Real and sale stock beyond what there was when it was asked for. */
function watch(goods: Goods, holder = ownerOf(goods)) {
  const row = rowOf(shop, goods, 0, holder)!
  const { real_stock, sale_stock } = row
  return () => [exact(row.real_stock - real_stock), exact(row.sale_stock - sale_stock)]
}

function order(goods: Goods, total: number, change: Partial<Order> = {}) {
  const one = enterOrder(shop, placeOrder(shop, [createLine(shop, goods, total)], change))
  payOrder(one)
  return one
}

test('the books of every shop add up, and nobody has sold what was not there', () => {
  for (const place of platform.shops)
    for (const goods of place.goods.filter(one => one.stockRows.length)) {
      const own = goods.stockRows.filter(row => row.holder === ownerOf(goods))
      expect(exact(own.reduce((sum, row) => sum + row.sale_stock, 0))).toBe(goods.stock)
      for (const row of goods.stockRows) {
        const moved = place.movements.filter(one => one.row_id === row.id)
        expect(exact(moved.reduce((sum, one) => sum + one.change, 0))).toBe(row.real_stock)
        expect(Math.min(row.sale_stock, row.real_stock - row.sale_stock)).toBeGreaterThanOrEqual(0)
      }
    }
})

test('the stock follows an order: claimed when paid, gone when sent, back when recalled or refunded', async () => {
  const moved = watch(coffee)
  const { stock } = coffee
  const one = order(coffee, 5)
  const [line] = one.order_goods
  expect([moved(), coffee.stock]).toEqual([[0, -5], stock - 5])

  const parcel = { no_express: 1, order_goods_id: { [line!.id]: 2 } }
  await call('manage/order/op/send', { id: one.id, ...parcel })
  expect(moved()).toEqual([-2, -5])
  expect(shop.movements.at(-1)).toMatchObject({ type: 20, order_id: one.id, manage_name: '林晓（店主）' })
  await call('manage/order/op/cancel-send', { order_id: one.id, package_id: one.packages[0]!.id })
  expect([moved(), shop.movements.at(-1)!.type]).toEqual([[0, -5], 4])

  const refund = [{ order_goods_id: line!.id, total: 1, refund_price: 1 }]
  await call('manage/order/op/single-refund', { id: one.id, refund, dispatch_price: 0 })
  expect(moved()).toEqual([0, -4])
  await call('manage/order/op/send', { id: one.id, ...parcel })
  closeOrder(one)
  expect([moved(), coffee.stock]).toEqual([[-2, -2], stock - 2])

  const last = order(coffee, 1)
  coffee.status = -1
  await call('manage/goods/change-real-delete', { goods_ids: coffee.id })
  finishOrder(last)
  expect([moved(), shop.goods.includes(coffee)]).toEqual([[-3, -3], false])
})

test('what a buyer sends back lies apart, and what replaces it leaves the shelf', () => {
  const moved = watch(coffee)
  const one = order(coffee, 2)
  finishOrder(one)
  const exchange = openCase(shop, one, { type: '3' })
  invite(exchange, '')
  buyerMoves(shop, exchange)
  reship(exchange, '', '')
  expect([moved(), one.order_goods[0]!.returned]).toEqual([[-4, -4], 2])
  refund(shop, openCase(shop, one, { type: '2' }))
  expect([moved(), one.order_goods[0]!.returned]).toEqual([[-4, -4], 4])
})

test('what is weighed is counted in kilograms, and a store sells from its own shelf or from the shop’s', () => {
  const [store] = shop.stores
  const things = shop.goods.filter(goods => [1, 18].includes(goods.type) && !goods.options.length && !ownerOf(goods))
  const own = things.find(goods => goods.id % 3 === 0)!
  const shared = things.find(goods => goods.id % 3 && goods.type === 18)!
  const sold = [watch(own), watch(own, store!.id), watch(shared), watch(shared, store!.id)]
  order(own, 1, { dispatch_type: 2, store_id: store!.id })
  const bag = order(shared, 2, { dispatch_type: 2, store_id: store!.id })
  weigh(shop, bag, { [bag.order_goods[0]!.id]: 1.85 })
  finishOrder(bag)
  expect(sold.map(moved => moved())).toEqual([
    [0, 0],
    [0, -1],
    [-1.85, -1.85],
    [0, 0],
  ])
})

test('a form, a batch and a store’s own figure leave their entries in the books', async () => {
  const moved = watch(coffee)
  const { id } = coffee
  const data = JSON.stringify({ type: 'update_stock', ids: { update_type: 'minus', stock: '3' }, add_ids: [id] })
  await call('manage/goods/batch/set', { data })
  expect([moved(), shop.movements.at(-1)]).toMatchObject([[-3, -3], { type: 99, change: -3 }])
  const [store] = shop.stores
  const there = watch(coffee, store!.id)
  const { sale_stock } = rowOf(shop, coffee, 0, store!.id)!
  const typed = { goods_id: id, has_option: 0, self_price: '70', self_stock: sale_stock + 4 }
  await call('apps/store/store/goods/edit-goods', typed, store!.id)
  expect([there(), moved()]).toEqual([
    [4, 4],
    [-3, -3],
  ])
})

test.each([
  ['merchant', undefined, 90000],
  ['owner', 1001, 1001],
])('what %s adds in place %s stands on the shelf of %i', async (account, store, holder) => {
  const { uid } = platform.accounts.find(one => one.account === account)!
  const { id } = platform.openSession(uid, 101, store)
  const query = { data: { goods: { title: '手作果酱', type: 1, price: '20', stock: 7 } } }
  await platform.handle('POST /shop/manage/goods/add', { query, headers: { 'session-id': id } })
  const { title, stockRows } = shop.goods.at(-1)!
  expect([title, stockRows]).toMatchObject(['手作果酱', [{ holder, real_stock: 7, sale_stock: 7 }]])
})
