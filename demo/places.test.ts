import { beforeEach, expect, test } from 'vitest'
import type { Order } from './order/order'
import { createPlatform } from './platform'
import type { Params } from './routes'
import type { Shop } from './shop'

let shop: Shop
let ask: (as: string, store: number | undefined, route: string, query?: Params) => Promise<Record<string, unknown>>

beforeEach(() => {
  const platform = createPlatform()
  shop = platform.shops[0]!
  ask = async (as, store, route, query = {}) => {
    const { id } = platform.openSession(platform.accounts.find(one => one.account === as)!.uid, shop.id, store)
    const reply = await platform.handle(route, { query, headers: { 'session-id': id } })
    return reply as Record<string, unknown>
  }
})

const missing = expect.stringContaining('不存在') as string

test.each<[string, number | undefined, (order: Order) => boolean]>([
  ['owner', undefined, () => true],
  ['owner', 1001, order => order.store_id === 1001],
  ['clerk', 1001, order => order.store_id === 1001],
  ['merchant', undefined, order => order.merch_id === 90000],
])('%s in place %s has the orders and figures of that place', async (as, store, own) => {
  const orders = shop.orders.filter(own)
  const other = shop.orders.find(order => !own(order))
  const paid = orders.filter(order => order.pay_time && order.status !== '-1')
  expect(await ask(as, store, 'GET /shop/manage/order/list/all')).toMatchObject({ count: orders.length })
  const total = await ask(as, store, 'GET /shop/apps/store/store/store-statistic/detail')
  expect(total.pay_order_count).toBe(paid.length)
  const members = await ask(as, store, 'GET /shop/manage/member/list')
  if (other) expect(members.count).toBeLessThan(shop.members.length)
  const detail = (order: Order) => ask(as, store, 'GET /shop/manage/order/detail/one', { id: order.id })
  expect((await detail(orders[0]!)).error).toBe(0)
  if (other) expect(await detail(other)).toMatchObject({ message: missing })
})

test('a store hands over what another has sold after a question, a merchant only its own', async () => {
  const order = shop.orders.find(one => one.status === '1.5' && one.store_id === 1002 && one.type === '1')!
  const query = { finish_code: order.finish_code }
  const look = 'GET /shop/manage/order/verify/finish'
  expect((await ask('clerk', 1001, look, query)).error).toBe(-9999)
  expect((await ask('clerk', 1001, look, { ...query, other: 1 })).error).toBe(0)
  expect((await ask('merchant', undefined, look, query)).message).toBe('该核销码不属于当前店铺')
})

test('a counter sells in its own store, and its money stands in that store’s shift', async () => {
  const P = '/shop/apps/checkstand/assistant'
  await ask('owner', 1001, `POST ${P}/statements/add-collection-goods`, { price: '88' })
  const goods = async (store?: number) => {
    const { data } = await ask('owner', store, `POST ${P}/statements/confirm`)
    return (data as { order: { goods_info: unknown[] } }).order.goods_info.length
  }
  expect([await goods(1001), await goods(), await goods(1002)]).toEqual([1, 0, 0])

  const sold = await ask('owner', 1001, `POST ${P}/statements/create`)
  const order_id = (sold.data as { order_id: number }).order_id
  await ask('owner', 1001, `POST ${P}/pay/index`, { order_id, type: 'order', pay_type: 'cash', cash_money: '88' })
  const taken = async (store?: number) => {
    const { data } = await ask('owner', store, `GET ${P}/setting/shift/detail`)
    return (data as { shiftInfo: { all: string } }).shiftInfo.all
  }
  expect(shop.orders.find(order => order.id === order_id)).toMatchObject({ store_id: 1001, status: '3' })
  expect([await taken(1001), await taken(), await taken(1002)]).toEqual(['88.00', '0.00', '0.00'])
})
