/*
 * Sets two windows of one browser against each other, which share what the browser stores.
 * `openWindow` gives the second one its own `App`, and that window then changes the shop, the
 * account or the page while the first still holds something unfinished. Where the first window
 * must learn of it only by sending, `hearsNothing` runs before it loads and `hasSettled` before
 * the second one opens. The checks cover what the first window is told and what the demo shop has
 * recorded.
 */
import type { Page } from '@playwright/test'
import { App, expect, test } from '../app'
import type { Platform } from '../../demo/platform'
import { atTill } from '../cashier/till'

/** A second window of the same browser, which starts where the first one stands. */
async function openWindow(app: App, shop: Platform) {
  // The page has to come from the same context: one made by the browser itself would get its own
  // storage and know nothing of the other window.
  const other = new App(await app.page.context().newPage(), shop, app.url)
  await other.page.goto(app.url)
  await other.isOn('pages/dashboard/index')
  return other
}

async function enterOther(app: App) {
  await app.page.goto(`${app.url}/#/pages/shop/list`)
  await app.tap('拾光烘焙')
  await app.isOn('pages/dashboard/index')
  await expect(app.screen.locator('header .name')).toHaveText('拾光烘焙')
}

/** Nothing tells the window what another one has stored; it finds out when it wants to send something. */
const hearsNothing = (page: Page) =>
  page.addInitScript(() => addEventListener('storage', event => event.stopImmediatePropagation(), true))

/** A start asks for a newer version last: from then on nothing leaves the window by itself. */
const hasSettled = (shop: Platform) =>
  expect.poll(() => shop.calls.some(({ route }) => route.endsWith('/check-version'))).toBe(true)

const told = '您在另一个窗口切换了店铺，这里也随之切换，未提交的内容没有保留。'

test('a change that was begun in one shop never lands in the one that another window has opened', async ({
  app,
  page,
  shop,
}) => {
  // An init script runs before the page's own scripts, so its listener is first in line and can
  // stop the event for those added later. Called after `open`, it would miss the page that is
  // already loaded.
  await hearsNothing(page)
  await app.open('/pages/mine/index')
  // A request that the page still sends by itself could discover the other shop too early, before
  // the button is pressed.
  await hasSettled(shop)
  await app.tap('营业')
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  await sheet.getByRole('radio', { name: '休息' }).click()
  const other = await openWindow(app, shop)
  await enterOther(other)

  // Reads every shop, so a change that lands in the wrong one is noticed as well as one in the
  // right one.
  const states = () => shop.shops.map(({ business }) => business.base.shop_opening_status)
  const before = states()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('alertdialog')).toContainText(told)
  await app.answer('知道了')
  await expect(app.screen.locator('header .name')).toHaveText('拾光烘焙')
  expect(states()).toEqual(before)
  // The message is due once; a reload must not bring it back.
  await page.reload()
  await app.sees('常用功能')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('a payment that is open when another window moves on is told with its shop and sum', async ({
  app,
  page,
  shop,
}) => {
  await app.open()
  await app.sees('禾木生活超市')
  await page.goto(`${app.url}/#/pages/apps/checkstand/index`)
  for (const key of ['8', '8']) await app.screen.getByRole('button', { name: key, exact: true }).click()
  await app.screen.getByRole('button', { name: '收款' }).click()
  await app.answer('跳过')
  await app.scan('134567890123456789')
  await app.sees('等待客户付款')

  await enterOther(await openWindow(app, shop))
  await expect(page.getByRole('alertdialog')).toContainText(`${told}\n“禾木生活超市”有一笔 ￥88 的收款还没有结束`)
  await app.answer('知道了')
  await app.isOn('pages/dashboard/index')
})

test('a cash payment under way is not called off by another window that opens the counter', async ({
  app,
  page,
  shop,
}) => {
  const till = await atTill(shop)
  await till.collect('30')
  await app.open('/pages/cashier/settlement')
  const other = await openWindow(app, shop)
  await app.tap(/^现金支付/)
  await app.screen.getByRole('button', { name: '付款' }).click()
  // `arrive` does nothing until the payment request is caught; then it becomes the function that
  // lets the request go on. Until that call the payment stays under way.
  let arrive = () => {}
  await page.route('**/pay/index', route => void (arrive = () => void route.continue()))
  await app.type(page.getByPlaceholder('请输入收款金额'), '29.7')
  await page.getByRole('dialog', { name: '现金支付' }).getByRole('button', { name: '确定' }).click()
  await app.sees('正在处理,请勿重复操作')

  // after 8 s the first window would call it off by itself
  await other.tap('收银')
  const asked = () => shop.calls.filter(({ route }) => route.endsWith('/get-status')).length
  // The second window must have asked for the status more than once while the payment is held, so
  // `arrive` may only be called after this.
  await expect.poll(asked).toBeGreaterThan(1)
  arrive()
  await app.isOn('pages/cashier/reward')
  await expect(other.page.getByRole('alertdialog')).toContainText('刚才的收款已到账：￥29.7')
  expect(till.sold()).toHaveLength(1)
})

test('the next person stays signed in, whatever an older window still tries', async ({ app, page, shop }) => {
  await hearsNothing(page)
  await app.open('/pages/mine/index')
  await hasSettled(shop)
  const other = await openWindow(app, shop)
  await other.page.goto(`${other.url}/#/pages/mine/index`)
  await other.tap('退出登录')
  await other.answer('确定')
  await other.isOn('pages/account/login')
  await other.signIn('cashier')
  await other.isOn('pages/dashboard/index')

  await app.tap('营业')
  await page.getByRole('dialog', { name: '经营设置' }).getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('另一个窗口登录了其他帐号')
  await app.answer('知道了')
  await app.isOn('pages/dashboard/index')
  // Both windows share the stored login, so the reload shows whether the older one has cleared or
  // replaced it.
  await other.page.reload()
  await other.isOn('pages/dashboard/index')
})
