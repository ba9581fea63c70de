/*
 * Follows the app's page stack through the browser's history: steps back and forward, reloads, tab
 * switches, dialogs, typed addresses and pages that are left while they load. A test moves by
 * taps, history steps or a new hash and then names the route that must be on top. Where loading
 * matters, a route handler holds a file or reply back or aborts it, and the test checks that
 * nothing of the abandoned page turns up later.
 */
import { expect, test } from '../app'

test('the browser keys walk the page stack, and a reload rebuilds it', async ({ app, page }) => {
  await app.open()
  await app.tap('订单概况')
  await app.isOn('pages/order/index')
  await page.goBack()
  await app.isOn('pages/dashboard/index')
  await page.goForward()
  await app.isOn('pages/order/index')

  await page.reload()
  await app.isOn('pages/order/index')
  await app.screen.getByLabel('返回').click()
  await app.isOn('pages/dashboard/index')
  await app.sees('待办事项')
})

test('tab pages stay alive, a page above them ends with a tab switch', async ({ app, page }) => {
  await app.open()
  await app.sees('林晓（店主）')
  const scroller = app.screen.locator('[data-scroller]')
  await scroller.evaluate(element => element.scrollTo(0, 300))
  await app.screen.getByRole('navigation', { name: '主导航' }).getByText('店铺').click()
  await app.isOn('pages/mine/index')
  await app.screen.getByRole('navigation', { name: '主导航' }).getByText('工作台').click()
  await app.isOn('pages/dashboard/index')
  // The offset is the witness that the workbench was kept, since a page built anew would start at
  // 0. The count below is one page for each of the two tabs visited.
  expect(await scroller.evaluate(element => element.scrollTop)).toBe(300)
  expect(await page.locator('.page').count()).toBe(2)
})

test('the back key closes a dialog before it leaves the page', async ({ app, page }) => {
  await app.open('/pages/mine/index')
  await app.tap('退出登录')
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toBeVisible()
  await page.goBack()
  await expect(dialog).toBeHidden()
  await app.isOn('pages/mine/index')
  // The question must open again after a history step has closed it once.
  await app.tap('退出登录')
  await expect(dialog).toBeVisible()
})

test('an address opens its page alone, with a way to the workbench', async ({ app }) => {
  await app.open('/pages/order/index?onclick=alert(1)')
  await app.isOn('pages/order/index')
  await app.screen.getByLabel('回到工作台').click()
  await app.isOn('pages/dashboard/index')

  // A new hash inside the running app puts the page above the workbench, so the ordinary way back
  // is offered here instead of the button used before.
  await app.page.evaluate(() => (location.hash = '#/pages/shop/store-list?id=101'))
  await app.sees('禾木生活·滨江店')
  await app.screen.getByLabel('返回').click()
  await app.isOn('pages/dashboard/index')
})

test('more pages than a browser remembers end as few do', async ({ app, page }) => {
  await app.open()
  await app.sees('待办事项')
  await page.evaluate(async () => {
    const count = () => (history.state as { pages: object[] } | null)?.pages.length
    // The workbench is page 1, so the loop opens 55 more and ends with 56. Each round waits until
    // the history state lists the new page, or the next hash could overtake it. The changing n
    // makes each address a page of its own.
    for (let pages = 2; pages < 57; pages++) {
      location.hash = `/pages/apps/sortation/unit?n=${pages}`
      while (count() !== pages) await new Promise(requestAnimationFrame)
    }
    location.hash = '/pages/dashboard/index'
  })
  await app.isOn('pages/dashboard/index')
  await app.tap('订单概况')
  await app.isOn('pages/order/index')
  await page.goBack()
  await app.isOn('pages/dashboard/index')
  // none of them lies below the first page
  expect(await page.evaluate(() => history.length)).toBe(3)
})

test('an unknown address opens the entry page', async ({ app }) => {
  await app.open('/pages/nowhere')
  await app.isOn('pages/dashboard/index')
})

test('the back key gives up a page that is still loading', async ({ app, page }) => {
  await app.open('/pages/mine/index')
  // The handler neither answers nor aborts, so the request stays open and the page goes on loading
  // until the test steps back.
  await page.route(/assets\/profile-.*\.js/, () => {})
  await app.tap('用户信息')
  await page.goBack()
  await page.unroute(/assets\/profile-.*\.js/)
  await app.tap('修改密码')
  await app.isOn('pages/account/change-password')
  // One step has to be enough. An entry left behind by the page that was given up would show
  // itself here.
  await page.goBack()
  await app.isOn('pages/mine/index')
})

test('a page that was left while it loaded takes nothing along', async ({ app, page }) => {
  await app.open('/pages/message/index')
  const call = page.waitForEvent('request', request => request.url().includes('/message/detail'))
  // Does nothing until the route handler has run. The handler keeps the request open and stores
  // here the function that aborts it, so the test decides when the reply fails.
  let fail = () => {}
  await page.route('**/message/detail?*', route => new Promise<void>(done => (fail = () => done(route.abort()))))
  // two taps open one page
  await app.screen.getByText('新订单提醒').first().dblclick()
  await call
  await expect(app.notice).toHaveText('请稍后...')
  await page.goBack()
  await app.isOn('pages/message/index')
  await expect(app.notice).toHaveCount(0)

  // The clock is taken over before the reply fails, so that timers set from then on run under the
  // test. Five seconds then pass at once, and a late step away from the page would show.
  await page.clock.install()
  fail()
  await expect(app.notice).toHaveText('网络异常，请检查您的网络环境')
  await page.clock.runFor(5000)
  await app.isOn('pages/message/index')
})

test('the app starts anew when its first page could not load', async ({ app, page }) => {
  // Set before the app is opened, because this file belongs to the very first page.
  await page.route(/assets\/agreement-.*\.js/, route => route.abort())
  await app.open('/pages/account/agreement', { as: '' })
  await expect(app.notice).toContainText('页面加载失败')
  await page.unroute(/assets\/agreement-.*\.js/)
  await page.getByRole('button', { name: '重新加载' }).click()
  await app.isOn('pages/account/agreement')
  await app.screen.getByLabel('返回').click()
  await app.isOn('pages/index/index')
})
