/*
 * Posts stock documents through the platform's routes and checks their effect on shelves and
 * movements. The first table sends requests that must be refused and compares the movement count
 * before and after. The second test posts weighed goods and reads the shelf. All cases share one
 * platform, so what a case changes stays for the next.
 */
import { expect, test } from 'vitest'
import { rowOf } from '../goods/stock'
import { createPlatform } from '../platform'

const platform = createPlatform()
const shop = platform.shops[0]!
const named = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))!
/**
 * Each title is matched by its beginning, and the three names follow the order of the array.
 */
const [coffee, apples, melon] = ['云南小粒咖啡豆', '红富士苹果', '麒麟西瓜'].map(named)
const ours = rowOf(shop, coffee!)!
const theirs = rowOf(shop, melon!)!
const loose = rowOf(shop, apples!)!

async function post(path: string, query: object, as = 'owner', store?: number) {
  const { uid } = platform.accounts.find(one => one.account === as)!
  const { id } = platform.openSession(uid, 101, store)
  const headers = { 'session-id': id }
  return platform.handle(`POST /shop/apps/pennoro/manage/${path}`, { query: { ...query }, headers })
}
/**
 * The same lines go under both keys, so that one body fits all paths of the table.
 */
const lines = (...stock_list: object[]) => ({ shop_id: '', stock_list, goods_list: stock_list })

test.each<[string, string, object, as?: string, store?: number]>([
  ['请添加商品', 'stock/add', lines()],
  ['数量需大于0', 'stock/add', lines({ id: ours.id, stock: '0' })],
  ['请填写', 'stock/add', lines({ id: ours.id, stock: '' })],
  ['库存不足', 'stock/delivery', lines({ id: ours.id, stock: ours.sale_stock }, { id: ours.id, stock: 1 })],
  ['库存不足', 'stock/breakage', lines({ id: ours.id, stock: 1 }, { id: loose.id, stock: 9, diy_unit: '吨' })],
  ['不在当前商品库', 'stock/add', lines({ id: theirs.id, stock: 1 })],
  ['已售待发货', 'check/add', lines({ id: ours.id, stock: 0 })],
  ['没有该商品库的权限', 'stock/add', { ...lines({ id: ours.id, stock: 1 }), store_id: 1002 }, 'owner', 1001],
  ['没有该操作的权限', 'stock/add', lines({ id: ours.id, stock: 1 }), 'agent'],
])('%s: nothing is moved by %s', async (message, path, query, as, store) => {
  // two of them are sold and wait to be sent
  ours.sale_stock = Math.min(ours.sale_stock, ours.real_stock - 2)
  // The count is read anew in each case, since the shop is shared.
  const { length } = shop.movements
  expect(await post(path, query, as, store)).toMatchObject({ message: expect.stringContaining(message) })
  expect(shop.movements).toHaveLength(length)
})

test('a weight counts in kilograms, whatever unit it was typed in', async () => {
  const before = loose.real_stock
  await post(
    'stock/add',
    lines({ id: loose.id, stock: '500', diy_unit: '克' }, { id: loose.id, stock: '3', diy_unit: '斤' }),
  )
  // 500 × 0.001 + 3 × 0.5 = 0.5 + 1.5 = 2 kilograms.
  expect(loose.real_stock).toBe(before + 2)
})
