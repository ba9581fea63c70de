/*
 * Runs the counter end to end on a fresh platform for each test: statements, sales, refunds and
 * shift reports. Most steps go through the routes as a client would send them, but sales are
 * placed and paid by calling placeSale and paySale directly. That skips the payment layer, and
 * with it the reward points and coupons that booking a payment would add, so the expected balances
 * hold none.
 */
import { expect, test } from 'vitest'
import type { CashierStatement } from '../../src/api/cashier'
import { createGoods } from '../goods/form'
import type { Goods } from '../goods/goods'
import { giveCoupon } from '../member/coupons'
import { createPlatform } from '../platform'
import { cents } from '../random'
import { scaleLabel } from './goods'
import { memberCode } from './members'
import { paySale, placeSale } from './sale'

const P = '/shop/apps/checkstand/assistant'

function counter() {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  // One object shared by all calls: signing in again swaps the session id in place, and later
  // requests run under the new session.
  const headers = { 'session-id': '' }
  const signIn = () => (headers['session-id'] = platform.openSession(1, shop.id).id)
  signIn()
  const call = async (path: string, query: object = {}) => {
    const method = path === 'setting/shift/detail' ? 'GET' : 'POST'
    // Short paths belong to the checkstand; one with a leading slash is taken whole, as the refund
    // route needs.
    const route = path.startsWith('/') ? path : `${P}/${path}`
    return (await platform.handle(`${method} ${route}`, { query: { ...query }, headers })) as {
      error: number
      message: string
      data: CashierStatement
    }
  }
  const statement = async (options: object = {}) => (await call('statements/confirm', options)).data
  const add = ({ id: goodsId }: Goods, change: object = {}) =>
    call('statements/add-goods', { productSn: '', goodsId, optionId: '', num: 1, isChangeGoods: 0, ...change })
  const named = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))!
  // A hand-made call for placeSale, without session or store. Its account has to be the one that
  // signIn uses, because the shift report matches sales and takings by uid.
  const at = { shop, account: platform.accounts[0]!, query: {} } as unknown as Parameters<typeof placeSale>[0]
  return { shop, signIn, call, statement, add, named, at }
}

test('a sale is counted, paid and taken from stock, balance, points and coupons once', async () => {
  const { shop, call, statement, add, named, at } = counter()
  const coffee = named('云南小粒咖啡豆')
  const grapes = named('阳光玫瑰葡萄')
  coffee.stock = 10
  grapes.stock = 10
  const member = Object.assign(shop.members[0]!, { level_id: 2, credit: 1234, balance: '50.00' })
  const coupon = giveCoupon(shop, member.id, { title: '满百立减券', type: 0, amount: '20.00', enough: '100.00' })
  await call('member/get-member-receive', { memberId: member.id })
  await add(coffee, { num: 2 })
  // The label carries the weight, so this line counts 1.236 kg although num stays 1.
  await add(grapes, { productSn: scaleLabel(grapes, 1.236) })

  const plain = await statement()
  expect(plain.order.goods_info.map(line => [line.price, line.option_title])).toEqual([
    ['156.00', ''],
    ['24.47', '1.236kg'],
  ])
  const more = { goodsId: grapes.id, optionId: 0, type: 'inc' }
  // A weighed quantity comes from its label and can't be stepped up by one.
  expect((await call('statements/update-goods-num', more)).message).toContain('称重标签')
  // 5% off for the member: 74.10 x 2 and 18.81 x 1.236
  expect([plain.order.pay_price, plain.order.all_discounts, plain.has_valid]).toEqual(['171.45', '-9.02', 0])

  const options = {
    ...{ remove_zero: '1', credit: '1', balanceMixPay: '1', coupon_id: [coupon.id] },
    ...{ quickPaymentDiscountType: '', quickPaymentDiscountCount: '', checkstandRate: '' },
  }
  // 171.45 - 20 - 12 - 0.45 makes 139.00, and the balance takes 50 of it. Points go in hundreds
  // here: 1200 of the 1234 are worth 12 yuan.
  const settled = await statement({ ...options, is_settle: '1' })
  // 171.45 - 20 - 12 of points - 0.45, of which the balance pays 50
  expect([settled.order.pay_price, settled.order.balancePay, settled.has_valid]).toEqual(['89.00', '50.00', 1])
  // Spending points and balance takes the member's own code; having picked the member at the till
  // is not enough.
  expect(() => placeSale(at, options)).toThrow('会员码')
  await call('member/get-member-validate', { memberCode: memberCode(member) })
  // Placing the same statement twice closes the first order with status -1. The rest is in cents
  // and leaves out the balance part: 139.00 - 50.00 is 8900.
  const first = placeSale(at, options)
  const sale = placeSale(at, options)
  expect([first.order.status, sale.order.pay_price, sale.rest]).toEqual(['-1', '139.00', 8900])

  // The closed order can't be paid, and the second order can be paid once.
  expect([paySale(shop, first, 'cash'), paySale(shop, sale, 'cash'), paySale(shop, sale, 'wechat')]).toEqual([
    false,
    true,
    false,
  ])
  // 10 - 1.236 leaves 8.764 of the grapes, and 1234 - 1200 leaves 34 points.
  expect([coffee.stock, grapes.stock, member.balance, member.credit, !!coupon.used_time]).toEqual([
    ...[8, 8.764, '0.00', 34, true],
  ])
  expect(shop.orders[0]).toMatchObject({ status: '3', create_from: 6, member_id: member.id })
  const { order, statements_no } = await statement()
  expect([order.goods_info, statements_no === sale.statement]).toEqual([[], false])
  // The shift splits one sale by how it was paid: 89 in cash and 50 from the balance, which
  // together make its 139.
  const shift = { shiftInfo: { all: '139.00', pay_order_count: 1 }, payTypeInfo: { cash: '89.00', balance: '50.00' } }
  expect((await call('setting/shift/detail')).data).toMatchObject(shift)
})

test('what one phone holds, another takes up again, and a number of yesterday is refused', async () => {
  const { shop, call, statement, add, named } = counter()
  const coffee = named('云南小粒咖啡豆')
  coffee.stock = 3
  await call('member/get-member-receive', { memberId: shop.members[1]!.id })
  await add(coffee, { changePrice: '60' })
  const { statements_no } = await statement()
  expect((await call('statements/entry-orders', { statementsNo: statements_no })).error).toBe(0)
  // Holding the statement gave the till a new number, so the old one no longer fits.
  expect((await call('statements/entry-orders', { statementsNo: statements_no })).message).toContain('已变更')
  expect((await statement()).member).toBeNull()

  await call('statements/add-collection-goods', { price: '8.5', collection_remark: '打包费' })
  expect((await call('statements/add-collection-goods', { price: '0' })).error).toBe(1)
  await call('statements/change-statements', { statementsNo: statements_no })
  const resumed = await statement()
  // The changed price and the member were held along with the goods.
  expect([resumed.order.pay_price, resumed.member?.id]).toEqual(['60.00', shop.members[1]!.id])
  // Taking up one statement put the other on hold, with its bag fee.
  expect(shop.tills[0]!.held.map(held => held.lines[0]!.collection)).toEqual([{ remark: '打包费' }])

  const line = { goodsId: coffee.id, optionId: 0, type: 'inc' }
  // The line holds 1 already, so 3 more would make 4 of a stock of 3. The single step after it
  // fits, for 2 x 60.00.
  expect((await add(coffee, { num: 3 })).message).toContain('库存不足')
  await call('statements/update-goods-num', line)
  const changed = await statement()
  expect([changed.order.goods_total, cents(changed.order.pay_price)]).toEqual([2, 12000])
})

test('a goods without a price for members costs them what it costs everybody', async () => {
  const { shop, call, statement, add } = counter()
  const fresh = createGoods(shop, { title: '山核桃', price: '26.80', stock: 9 })
  shop.goods.push(fresh)
  shop.members[0]!.level_id = 2
  await call('member/get-member-receive', { memberId: shop.members[0]!.id })
  await add(fresh)
  // Level 2 took 5% off in the first test; here that would have made 25.46.
  expect((await statement()).order.pay_price).toBe('26.80')
})

test('a goods that is deleted leaves the statements, and an order that was made of it can still be paid', async () => {
  const { shop, call, statement, add, named, at } = counter()
  const [coffee, soap] = ['云南小粒咖啡豆', '植萃洗衣液'].map(named)
  // Moves the goods from one list to the other, so it can still be found as deleted.
  const remove = (goods: Goods) => shop.deletedGoods.push(...shop.goods.splice(shop.goods.indexOf(goods), 1))
  await add(soap!)
  await call('statements/entry-orders', { statementsNo: (await statement()).statements_no })
  await add(coffee!)
  await call('statements/add-collection-goods', { price: '30' })
  // Placed before the coffee goes: 78 + 30 makes the 108.00 that is paid below, though the open
  // statement has dropped to 30.00 by then.
  const sale = placeSale(at, {})
  remove(coffee!)
  expect((await statement()).order.pay_price).toBe('30.00')
  expect(paySale(shop, sale, 'cash')).toBe(true)
  expect(sale.order).toMatchObject({ status: '3', pay_price: '108.00' })
  remove(soap!)
  // The held statement had the soap as its sole line, so nothing of it is left to list.
  expect(await call('statements/entry-orders-list')).toMatchObject({ error: 0, data: { list: [] } })
})

test('what was sold past midnight stands in the shift that began the evening before', async () => {
  const { shop, call, at } = counter()
  await call('statements/add-collection-goods', { price: '88' })
  paySale(shop, placeSale(at, {}), 'cash')
  // Moved back 24 hours before the shift is first looked at. That look creates the shift, starting
  // at midnight of the first taking's day; an earlier look would have fixed the start at today.
  shop.takings[0]!.time -= 86400000
  expect((await call('setting/shift/detail')).data).toMatchObject({ shiftInfo: { all: '88.00' } })
})

test('what is taken after a handover stands in the next shift, whenever that is looked at', async () => {
  const { shop, signIn, call, at } = counter()
  const sell = async (price: string) => {
    await call('statements/add-collection-goods', { price })
    paySale(shop, placeSale(at, {}), 'cash')
  }
  const taken = async () => (await call('setting/shift/detail')).data
  const said = (all: string, pay_order_count: number) => ({ shiftInfo: { all, pay_order_count } })
  await sell('12.00')
  await call('setting/shift/off-duty')
  // Same session and no new money, so the report still shows the shift that was handed over.
  expect(await taken()).toMatchObject(said('12.00', 1))
  // A taking must be later than the shift's start, which is the end of the last one. Within the
  // same millisecond the next sale would be missed.
  await new Promise(resolve => setTimeout(resolve, 5))
  signIn()
  await sell('77.22')
  expect(await taken()).toMatchObject(said('77.22', 1))
})

test('a counter sale is taken back: money, points and coupon to the member, the goods to be put away', async () => {
  const { shop, call, add, named, at } = counter()
  const coffee = named('云南小粒咖啡豆')
  coffee.stock = 10
  const member = Object.assign(shop.members[0]!, { level_id: 0, credit: 1000, balance: '300.00' })
  const coupon = giveCoupon(shop, member.id, shop.couponStock[0]!)
  await call('member/get-member-receive', { memberId: member.id })
  await call('member/get-member-validate', { memberCode: memberCode(member) })
  await add(coffee, { num: 2 })
  const sale = placeSale(at, { credit: '1', coupon_id: [coupon.id] })
  paySale(shop, sale, 'balance')
  const { order } = sale
  const [line] = order.order_goods
  // 156.00 less 20 for the coupon and 10 for 1000 points.
  expect([order.pay_price, order.can_refund_once, member.credit]).toEqual(['126.00', 1, 0])

  const back = (total: number, refund_price: string) =>
    call('/shop/manage/order/op/single-refund', {
      ...{ id: order.id, dispatch_price: 0 },
      refund: [{ order_goods_id: line!.id, total, refund_price }],
    })
  expect((await back(1, '63.00')).error).toBe(0)
  // 300 - 126 + 63 is 237. Points and coupon wait until the last unit is back.
  expect([member.balance, member.credit, !!coupon.used_time]).toEqual(['237.00', 0, true])
  expect((await back(1, '63.00')).error).toBe(0)
  expect([member.balance, member.credit, !!coupon.used_time]).toEqual(['300.00', 1000, false])
  expect([line!.returned, order.can_refund_once]).toEqual([2, 0])
  // Two refunds of one order count as one order but as two goods, and 126 taken less 126 returned
  // leaves 0.
  const told = { refund_price: '126.00', refund_order_count: 1, refund_goods_count: 2, real_money: '0.00' }
  expect((await call('setting/shift/detail')).data).toMatchObject({ shiftInfo: told })
})
