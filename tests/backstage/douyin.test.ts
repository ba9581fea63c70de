/*
 * Redeems coupons at the desk and checks both the screen and the platform's records. enter brings
 * a code to the redeeming page, pick adds a goods with its preset choice, and redeem presses the
 * button whose dialog is then answered. The tests hold on to the coupon record from couponOf, so
 * they can read what is left on it after the app has acted.
 */
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'
import { chooseMember, stocked } from './steps'

/**
 * Gives the platform's own record, so a later read of count or members shows what the redemption
 * changed. The title must exist in the first shop.
 */
const couponOf = (shop: Platform, title: string) => shop.shops[0]!.dyCoupons.find(one => one.title === title)!

/** From the desk, as a customer shows the code. */
async function enter(app: App, code: string) {
  await app.open('/pages/verify/index')
  await app.tap('抖音核销')
  await app.screen.getByPlaceholder('请输入核销码').fill(code)
  await app.screen.getByPlaceholder('请输入核销码').press('Enter')
  await app.isOn('pages/verify/douyinwriteoff/index')
}

const redeem = (app: App) => app.screen.getByRole('button', { name: '核销', exact: true }).click()

async function pick(app: App, title: string) {
  await app.screen.getByRole('button', { name: new RegExp(`选择${title}`) }).click()
  const sheet = app.page.getByRole('dialog', { name: '选择规格' })
  await sheet.getByRole('button', { name: '确定' }).click()
}

test('a coupon is redeemed for a service, another for goods, and both stand in the history', async ({ app, shop }) => {
  const [place] = shop.shops
  const massage = couponOf(shop, '肩颈放松 60 分钟')
  await enter(app, massage.code)
  await app.sees('团购券', massage.title)
  await app.picture('d1-service')
  await redeem(app)
  await app.answer('确定')
  await expect(app.notice).toHaveText('核销成功')
  await app.isOn('pages/verify/index')

  const tea = couponOf(shop, '烘焙双人下午茶')
  for (const title of ['海盐芝士蛋糕', '手工全麦吐司']) stocked(shop, title)
  await enter(app, tea.code)
  await app.picture('d2-goods')
  // Two portions are redeemed from here on, which the two goods of one piece each have to fill.
  await app.screen.getByRole('button', { name: '增加' }).click()
  await chooseMember(app, place!.members[0]!.mobile)
  // A member alone is not enough for this coupon: the button stays off while no goods are chosen.
  await expect(app.screen.getByRole('button', { name: '核销', exact: true })).toBeDisabled()
  await app.tap('选择核销商品')
  await pick(app, '海盐芝士蛋糕')
  await pick(app, '手工全麦吐司')
  await app.tap('确认选择(2)')
  await app.sees('可核销2份商品，已选2份')
  await app.screen.getByPlaceholder('联系人姓名').fill('王五')
  await app.screen.getByPlaceholder('手机号').fill('13700137000')
  await app.tap('自提点:')
  await app.tap('禾木生活·滨江店')
  await app.tap('确定')
  await app.picture('d3-order')
  await redeem(app)
  await app.answer('确定')
  await app.isOn('pages/order/detail')
  const order = place!.orders[0]!
  expect(order).toMatchObject({ buyer_name: '王五', store_id: 1001, order_goods: [{ total: 1 }, { total: 1 }] })
  await app.sees(order.order_no)
  expect(tea.count).toBe(1)

  // Back from the new order leads to the desk, not to the form of the coupon just used.
  await app.page.goBack()
  await app.isOn('pages/verify/index')
  await app.tap('查看历史核销记录')
  await app.sees(massage.title, tea.title)
  await app.picture('d4-history')
  await app.tap(tea.title)
  await app.sees(order.order_no, '176.00')
  await app.picture('d5-record')
})

test('a member redeems no more than there is, and a lost answer nothing twice', async ({ app, shop }) => {
  const coupon = couponOf(shop, '下午茶好友套餐')
  await enter(app, coupon.code)
  await expect(app.screen.getByRole('button', { name: '核销', exact: true })).toBeDisabled()
  const [first, second] = [0, 1].map(at => app.screen.getByRole('radio').nth(at))
  const count = app.screen.locator('.kx-footer').getByLabel('数量')
  const more = app.screen.locator('.kx-footer').getByRole('button', { name: '增加' })
  await first!.click()
  await more.click()
  await more.click()
  // The first member has 2 left, so the count stops there. The second has 1, and choosing them
  // brings the count down with it.
  await expect(count).toHaveValue('2')
  await second!.click()
  await expect(count).toHaveValue('1')

  // With 'lose' the server redeems and only the answer goes missing. It applies to the next call
  // of this route, so it has to be set before the button is pressed.
  shop.next('POST /shop/apps/dycoupon/manage/order/dy-coupon-send', 'lose')
  await redeem(app)
  await app.answer('确定')
  await expect(app.notice).toHaveText('核销成功')
  await app.isOn('pages/verify/index')
  expect(coupon.count).toBe(2)
  // Only the second member's one is gone. The total of 2 is what the first still has.
  expect([...coupon.members!.values()]).toEqual([2, 0])
})

test('a price that was agreed on with one member is no other’s', async ({ app, shop }) => {
  stocked(shop, '海盐芝士蛋糕')
  await enter(app, couponOf(shop, '下午茶好友套餐').code)
  const member = app.screen.getByRole('radio')
  await member.first().click()
  await app.tap('选择核销商品')
  await pick(app, '海盐芝士蛋糕')
  await app.tap('确认选择(1)')
  const price = app.screen.getByPlaceholder('成交价')
  const before = await price.inputValue()
  await app.type(price, '1')
  await price.blur()
  await expect(price).toHaveValue('1')
  await member.nth(1).click()
  // it may come as 128 and as 128.00
  await expect.poll(async () => Number(await price.inputValue())).toBe(Number(before))
  // the tap that ends the typing counts
  await app.type(price, '2')
  // The price field still has the focus, so this one click both ends the typing and submits. The
  // notice about the missing name proves that it reached the form's check.
  await redeem(app)
  await expect(app.notice).toHaveText('请填写收货人姓名')
})

test('a code that is a link is looked up whole', async ({ app, shop }) => {
  const coupon = couponOf(shop, '洗车一次')
  // Makes sure that the sample still has an & before a #, the signs that would cut the code short
  // if it went into an address unescaped.
  expect(coupon.code).toMatch(/&.*#/)
  await enter(app, coupon.code)
  await app.sees(coupon.title)
})
