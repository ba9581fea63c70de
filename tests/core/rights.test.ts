/*
 * Opens the app as people with different rights and checks which pages and buttons it offers them.
 * The rights are lists of names in the shop's staff entries, and some tests replace such a list
 * before the person comes in or while they are at work. One test has the server refuse the person
 * altogether and checks that they can still sign out.
 */
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * Returns the shop's own entry and no copy, so a new perms list set on it counts for the server at
 * once.
 */
const staffOf = (shop: Platform, uid: number) => shop.shops[0]!.staff.find(one => one.uid === uid)!
const ranked = (app: App) => app.screen.getByRole('table').locator('.entry').first()

for (const [who, place, page] of [
  ['a store', { store: 1001 }, 'pages/goods/edit-store'],
  ['a merchant', { as: 'merchant' }, 'pages/goods/edit'],
  ['the shop', {}, 'pages/goods/edit'],
] as const)
  test(`a goods of the ranking opens for ${who} where ${who} may change it`, async ({ app }) => {
    await app.open('/pages/dashboard/index', place)
    await ranked(app).click()
    await app.isOn(page)
    await expect(app.screen.getByRole('button', { name: '保存' })).toBeVisible()
  })

test('who may only look at goods finds no way to change one', async ({ app, shop }) => {
  await app.open('/pages/dashboard/index', { as: 'agent' })
  // The row must have its text first. A table that is still empty has no button either, and the
  // next check would pass for nothing.
  await expect(ranked(app)).toHaveText(/./)
  await expect(app.screen.getByRole('table').locator('button.entry')).toHaveCount(0)
  await app.open('/pages/message/index', { as: 'agent' })
  await app.tap('库存预警')
  await app.isOn('pages/message/detail')
  await expect(app.screen.getByText('立即处理')).toHaveCount(0)
  // The edit page is opened by its address, as no link leads there for this person. It may show
  // the goods but must not offer to save them.
  await app.open(`/pages/goods/edit?id=${shop.shops[0]!.goods[0]!.id}`, { as: 'agent' })
  await expect(app.screen.getByLabel('商品名称')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '保存' })).toHaveCount(0)
})

test('who may only look at orders pays nothing back and calls no parcel back', async ({ app, shop }) => {
  staffOf(shop, 2).perms = ['apps.index.view', 'order.view', 'order.overview.view']
  const clerk = { as: 'clerk' }
  const { orders, afterSales } = shop.shops[0]!
  // The ! is there for the type checker alone. If no entry fits, the next use of open.id throws
  // and ends the test.
  const open = afterSales.find(one => one.type === '1' && one.status === '0')!
  await app.open(`/pages/order/refund-detail?id=${open.id}`, clerk)
  // Waits for a part of the page that everyone with this view gets, since a footer is also missing
  // while the page is still loading.
  await app.sees('售后状态')
  await expect(app.screen.locator('.kx-footer')).toHaveCount(0)

  const booked = orders.find(one => one.bookease_specific && one.status === '2')!
  await app.open(`/pages/order/detail?id=${booked.id}`, clerk)
  await app.sees('服务信息')
  await expect(app.screen.getByRole('button', { name: '操作', exact: true })).toHaveCount(0)

  const sent = orders.find(one => one.dispatch_type === 3 && one.status === '2' && one.type === '1')!
  await app.open(`/pages/order/detail?id=${sent.id}`, clerk)
  await app.sees('包裹信息 #1')
  await expect(app.screen.getByText('取消发货')).toHaveCount(0)
})

test('a store refunds only where the shop has left that to it', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.store_id === 1002 && one.selffetch_able && one.can_refund_once)!
  for (const [store, offered] of [
    [undefined, 1],
    [1002, 0],
  ]) {
    // The same order is opened twice: without a store one refund button is expected, as store 1002
    // none. The difference can therefore only come from who is looking.
    await app.open(`/pages/order/detail?id=${order.id}`, { store })
    await app.sees('下单时间')
    await expect(app.screen.locator('.kx-footer').getByRole('button', { name: '退款' })).toHaveCount(offered!)
  }
})

test('a right that is given or taken counts from the next look at the workbench', async ({ app, page, shop }) => {
  const clerk = staffOf(shop, 2)
  await app.open('/pages/dashboard/index', { as: 'clerk' })
  await app.sees('订单管理')
  await expect(app.screen.getByText('商品管理')).toHaveCount(0)
  // The list changes on the server alone, while the app still shows the old menu. Leaving the
  // workbench and coming back has to fetch the rights again, so one entry appears and the other
  // goes.
  clerk.perms = ['apps.index.view', 'goods.view']
  await app.tap('店铺')
  await app.isOn('pages/mine/index')
  await app.tap('工作台')
  await app.sees('商品管理')
  await expect(app.screen.getByText('订单管理')).toHaveCount(0)
  // The second change is picked up by a reload instead of a tab switch.
  clerk.perms = ['apps.index.view', 'order.view']
  await page.reload()
  await app.sees('订单管理')
})

test('who was dismissed while signed in makes room for the next person', async ({ app, shop }) => {
  await app.open('/pages/dashboard/index', { as: 'clerk' })
  await app.sees('常用功能')
  for (const route of ['dashboard/index-new/get-shop-data', 'setting/operator/get-login-user'])
    shop.next(`GET /shop/manage/${route}`, { body: { error: 1, message: '您没有该操作的权限' } })
  await app.tap('店铺')
  await app.sees('加载失败')
  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
})
