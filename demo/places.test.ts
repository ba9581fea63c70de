/*
 * Checks that what an account sees, sells and refunds depends on its place: the whole mall, one
 * store or one merchant. Most steps go through `ask`, which signs an account in at a place and
 * sends one call to the platform; the rest reach straight into `shop`, the same object that the
 * platform works on, to set a scene or read the outcome. Each test starts from a new platform, so
 * it may sell, delete or overwrite what it likes.
 */
import { beforeEach, expect, test } from 'vitest'
import { inStore } from './goods/store'
import { giveCoupon } from './member/coupons'
import { enterOrder } from './order/books'
import { createLine, payOrder, placeOrder } from './order/order'
import type { Order } from './order/order'
import { counts } from './order/refund-money'
import { askFor, moveOn } from './pennoro/allots'
import { createPlatform } from './platform'
import type { Params } from './routes'
import type { Shop } from './shop'

let shop: Shop
let ask: (as: string, store: number | undefined, route: string, query?: Params) => Promise<Record<string, unknown>>

beforeEach(() => {
  const platform = createPlatform()
  shop = platform.shops[0]!
  // Each call opens a session of its own, so whatever lasts from one call to the next is kept by
  // the shop and not by the session. A refusal comes back as a reply with `error` and `message`
  // instead of being thrown, which is why the tests read those fields.
  ask = async (as, store, route, query = {}) => {
    const { id } = platform.openSession(platform.accounts.find(one => one.account === as)!.uid, shop.id, store)
    const reply = await platform.handle(route, { query, headers: { 'session-id': id } })
    return reply as Record<string, unknown>
  }
})

const missing = expect.stringContaining('不存在') as string

// The last column says which orders belong to the place, and the expected figures are worked out
// with it from the shop's own data. So the test holds no fixed counts that a change of the demo
// data would break.
test.each<[string, number | undefined, (order: Order) => boolean]>([
  ['owner', undefined, () => true],
  ['owner', 1001, order => order.store_id === 1001],
  ['clerk', 1001, order => order.store_id === 1001],
  ['merchant', undefined, order => order.merch_id === 90000],
])('%s in place %s has the orders and figures of that place', async (as, store, own) => {
  const orders = shop.orders.filter(own)
  // The owner without a store has every order, so there is no other one, and the two checks that
  // need one are left out.
  const other = shop.orders.find(order => !own(order))
  const paid = orders.filter(counts)
  expect(await ask(as, store, 'GET /shop/manage/order/list/all')).toMatchObject({ count: orders.length })
  const total = await ask(as, store, 'GET /shop/apps/store/store/store-statistic/detail')
  expect(total.pay_order_count).toBe(paid.length)
  const members = await ask(as, store, 'GET /shop/manage/member/list')
  if (other) expect(members.count).toBeLessThan(shop.members.length)
  const detail = (order: Order) => ask(as, store, 'GET /shop/manage/order/detail/one', { id: order.id })
  expect((await detail(orders[0]!)).error).toBe(0)
  // An order of another place is answered as if it didn't exist.
  if (other) expect(await detail(other)).toMatchObject({ message: missing })
})

test('a store hands over what another has sold after a question, a merchant only its own', async () => {
  const order = shop.orders.find(one => one.status === '1.5' && one.store_id === 1002 && one.type === '1')!
  const query = { finish_code: order.finish_code }
  const look = 'GET /shop/manage/order/verify/finish'
  // The first look at another store's order ends in -9999, the question; the same call with
  // `other` set is the clerk's yes and goes through. The merchant gets a plain refusal.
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
  // Only the counter of store 1001 holds the line: neither the mall's own counter nor that of
  // store 1002 shows it.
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

test('what the mall’s people sell of a merchant’s goods is the merchant’s order', async () => {
  // The stock has to exceed 1 because the test asks for one piece twice, first in the mixed order
  // and then alone.
  const goods = shop.goods.find(one => one.merch?.shop_id === 90000 && one.merch.audit_status === 1 && one.stock > 1)!
  // Goods without options, because `line` sends option 0.
  const own = shop.goods.find(one => !one.merch && one.type === 1 && one.stock && !one.options.length)!
  const line = ({ id }: typeof goods) => ({ goods_id: id, option_id: 0, total: 1 })
  const order = (...sold: (typeof goods)[]) =>
    ask('owner', undefined, 'POST /shop/apps/backstage/manage/index/submit', {
      ...{ member_id: shop.members[0]!.id, goods_info: sold.map(line), dispatch_type: 2 },
      ...{ address_id: 1001, buyer_name: '林晓', buyer_mobile: '13800000001' },
    })
  // The mixed order has to fail for its mixture alone, so both goods are picked to be in stock.
  expect(await order(goods, own)).toMatchObject({ message: '不同商户的商品请分开下单' })
  const { id } = (await order(goods)).order as { id: number }
  expect(await ask('merchant', undefined, 'GET /shop/manage/order/detail/one', { id })).toMatchObject({ error: 0 })

  const counter = 'POST /shop/apps/checkstand/assistant/statements/add-goods'
  // The counter of a store doesn't take the merchant's goods either, though the mall's order form
  // does.
  expect(await ask('owner', 1001, counter, { goodsId: goods.id, num: 1 })).toMatchObject({ error: 1 })
})

test('a merchant takes and gives no coupons of the mall, and reads none of its chats', async () => {
  // Taken from the mall's coupons, so the merchant may neither verify this one nor send another of
  // its kind.
  const coupon = giveCoupon(shop, shop.members[0]!.id, shop.couponStock[0]!)
  const verify = 'POST /shop/manage/member/coupon/confirm-verify'
  expect((await ask('merchant', undefined, verify, { code: coupon.code })).message).toContain('不属于当前店铺')
  const sent = { member_id: shop.members[0]!.id, coupon_id: shop.couponStock[0]!.id, coupon_count: 1 }
  const send = 'POST /shop/manage/member/coupon/send'
  expect((await ask('merchant', undefined, send, sent)).message).toContain('不属于当前店铺')
  const talk = { session_id: shop.chats[0]!.id }
  expect((await ask('merchant', undefined, 'GET /shop/apps/customer/customer/get-messages', talk)).error).toBe(1)
})

test('what has come to a store is sold from its own shelf', async () => {
  const goods = shop.goods.find(one => one.title === '玻璃饭盒三件套')!
  const store = shop.stores[0]!
  // Looks the store's goods up anew each time, so that it tells the stock after the latest step.
  const stockIn = () => inStore(store, goods).goods.stock
  const before = goods.stockRows.find(row => row.holder === store.id)!.sale_stock
  const allot = askFor(shop, [{ goods_id: goods.id, stock: 2 }], { purchase: true, out: 0, enter: store.id })
  const goods_list = allot.lines.map(({ id }) => ({ id, allot_stock: 2 }))
  // The allotment has to be moved on twice, first with the amounts granted for each line, then by
  // the store that it enters; the store's stock is checked after both.
  moveOn(shop, allot, 1, ['head'], { goods_list })
  moveOn(shop, allot, 3, ['enter'])
  expect(stockIn()).toBe(before + 2)

  // Keeps the mall's number from before the sale. Two pieces came in and one is sold, so the store
  // ends at `before + 1` while this number must stay.
  const { stock } = goods
  const order = placeOrder(shop, [createLine(shop, goods, 1)], { dispatch_type: 2, store_id: store.id })
  payOrder(enterOrder(shop, order))
  expect([stockIn(), goods.stock]).toEqual([before + 1, stock])
})

test('a store sells what it has booked in, and nobody promises one more', async () => {
  const coffee = shop.goods.find(one => one.title.startsWith('云南小粒咖啡豆'))!
  const { id: at } = shop.stores[1]!
  const row = coffee.stockRows.find(one => one.holder === at)!
  await ask('owner', at, 'POST /shop/apps/pennoro/manage/stock/add', { stock_list: [{ id: row.id, stock: 12 }] })
  // A plentiful stock in the mall: it must still read 500 at the end, which shows that the store's
  // own row was drawn on.
  coffee.stock = 500
  const order = (total: number) =>
    ask('owner', undefined, 'POST /shop/apps/backstage/manage/index/submit', {
      ...{ member_id: shop.members[0]!.id, goods_info: [{ goods_id: coffee.id, option_id: 0, total }] },
      ...{ dispatch_type: 2, address_id: at, buyer_name: '林晓', buyer_mobile: '13800000001' },
    })
  const stock = row.sale_stock
  // One piece too many is tried first. The refusal may take nothing, or the next order for the
  // full stock would fail.
  expect(await order(stock + 1)).toMatchObject({ message: expect.stringContaining('库存不足') as string })
  expect(await order(stock)).toMatchObject({ error: 0 })
  expect([row.sale_stock, coffee.stock]).toEqual([0, 500])
})

test('nothing is paid to a member who has been deleted, and nothing changes with it', async () => {
  const order = shop.orders.find(
    one => one.pay_type === '2' && one.status === '1' && one.order_goods.every(line => !line.refund_status),
  )!
  const gone = shop.members.find(one => one.id === order.member_id)!
  // The member moves from one list to the other while the order stays, still naming a buyer who is
  // no longer among the members.
  shop.members.splice(shop.members.indexOf(gone), 1)
  shop.deletedMembers.push(gone)
  // Copies of the numbers before the refunds, to compare with afterwards.
  const [{ balance }, { pay_price }] = [gone, order]
  const told = { message: '买家已被删除，余额无法退回' }
  const { id, order_goods } = order
  const refund = [{ order_goods_id: order_goods[0]!.id, total: 1, refund_price: 1 }]
  expect(await ask('owner', undefined, 'POST /shop/manage/order/op/close-and-refund', { id })).toMatchObject(told)
  expect(
    await ask('owner', undefined, 'POST /shop/manage/order/op/single-refund', { id, refund, dispatch_price: 0 }),
  ).toMatchObject(told)
  // Both the full and the partial refund were refused, so status, price and balance must be
  // untouched: a refund has to find its receiver before it changes anything.
  expect([order.status, order.refunded, order.pay_price, gone.balance]).toEqual(['1', undefined, pay_price, balance])
})
