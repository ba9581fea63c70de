/*
 * Drives the order detail page through the app's own screens while a demo platform answers its
 * calls. Tests take an order straight out of the platform's first shop, act on it in the page,
 * then compare the screen with that same object. This works because the platform changes its
 * orders in place, so an order picked at the start tells its present state at the end. Anything
 * read from it must therefore be read after the step that changes it.
 */
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * The last exclamation mark rests on the demo data: without a match the result is undefined, and
 * the test stops at the first property it reads.
 */
const ofShop = ({ shops }: Platform, fits: (order: Order) => unknown) => shops[0]!.orders.find(fits)!

async function openDetail(app: App, shop: Platform, fits: (order: Order) => unknown) {
  const order = ofShop(shop, fits)
  await app.open(`/pages/order/detail?id=${order.id}`)
  // Waiting for this label keeps the test from acting before the order has been drawn.
  await app.sees('下单时间')
  return order
}

/** Someone else at another phone. */
const elsewhere = (shop: Platform, route: string, query: object) =>
  shop.handle(route, { query: { ...query }, headers: { 'session-id': [...shop.sessions.keys()].at(-1)! } })

test('what was done on its page shows in the list, at the same place', async ({ app, page, shop }) => {
  await app.open('/pages/order/list')
  const payable = (one: Order) =>
    one.status === '0' && one.order_type === '0' && one.create_from !== 6 && !one.is_supplier_order
  const order = shop.shops[0]!.orders.filter(payable)[1]!
  const card = app.screen.getByRole('article', { name: order.order_no })
  const scroller = app.screen.locator('[data-scroller]').last()
  // The card may not be drawn until the list has been scrolled far enough, so each try moves 1500
  // pixels on and gives it 200 ms.
  await expect(async () => {
    await scroller.evaluate(element => element.scrollBy(0, 1500))
    await expect(card).toBeVisible({ timeout: 200 })
  }).toPass()
  await card.getByText(order.order_no).click()
  await app.isOn('pages/order/detail')

  await app.screen.getByRole('button', { name: '确认付款' }).click()
  const sheet = page.getByRole('dialog', { name: '手动确认付款' })
  await sheet.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await sheet.getByRole('button', { name: '确认付款' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // The status text is read here, after the success notice, so it is already the new one.
  await expect(app.screen.getByRole('heading', { name: order.status_text })).toBeVisible()
  expect(order.status).not.toBe('0')

  await page.goBack()
  await app.isOn('pages/order/list')
  // Nothing scrolls after going back, so this holds only if the list kept its position.
  await expect(card).toBeInViewport()
  await expect(card).toContainText(order.status_text)
})

test('a package that comes back waits for its shipment again', async ({ app, shop }) => {
  const order = await openDetail(app, shop, one => one.status === '2' && one.dispatch_type === 1 && one.packages.length)
  await app.tap('取消发货')
  // Declining comes first, to show that the question alone leaves the package in place.
  await app.answer('取消')
  expect(order.packages).toHaveLength(1)
  await app.tap('取消发货')
  await app.answer('确定')
  await app.sees('待发货', '商品信息')
  await expect(app.screen.getByText('包裹信息 #1')).toHaveCount(0)
  expect([order.status, order.packages.length]).toEqual(['1', 0])
})

test('of two people the slower one is told, and sees how the order stands now', async ({ app, page, shop }) => {
  const order = await openDetail(app, shop, one => one.status === '2' && one.dispatch_type === 1 && one.packages.length)
  // Finishes the order behind the open page, which still offers the button for status '2'. The
  // call borrows the last session key the platform holds.
  await elsewhere(shop, 'POST /shop/manage/order/op/finish', { id: order.id, password: 'demo123' })
  await app.screen.getByRole('button', { name: '确认收货' }).click()
  const sheet = page.getByRole('dialog', { name: '手动确认收货' })
  await sheet.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await sheet.getByRole('button', { name: '确认收货' }).click()
  await expect(app.notice).toContainText('订单已完成')
  await expect(app.screen.getByRole('heading', { name: '已完成' })).toBeVisible()
  // Looked at again once the heading has changed: the message has to outlast the refresh.
  await expect(app.notice).toContainText('订单已完成')
})

test('a delivered text is shown as it was typed', async ({ app, shop }) => {
  await openDetail(app, shop, one => one.type === '2' && one.status === '3')
  await app.tap('发货内容1')
  await app.isOn('pages/common/content')
  await app.sees('兑换码：KX7P-2Q9M-LT4D')
})

test('a merchant has no members to look at', async ({ app, shop }) => {
  const { id } = ofShop(shop, one => one.merch_id === 90000)
  await app.open(`/pages/order/detail?id=${id}`, { as: 'merchant' })
  await app.tap('买家：')
  await expect(app.notice).toHaveText('暂不支持查看')
  await app.isOn('pages/order/detail')
})

test('an order that is not there leads back', async ({ app }) => {
  await app.open('/pages/order/detail?id=1')
  await expect(app.notice).toHaveText('订单不存在或已被删除')
  await app.isOn('pages/dashboard/index')
})
