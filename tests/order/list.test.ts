/*
 * Checks the order list: its tabs, filters and search, and actions carried out on a card without
 * leaving the list. The platform's recorded calls tell which lists were asked for, and its order
 * objects tell what an action changed. Timing matters in several tests: an answer is held back or
 * left hanging first, then the user moves on, and then the late answer may arrive. Card locators
 * are looked up afresh at each use, so the same locator can stand for another card after a reload.
 */
import type { Order } from '../../demo/order/order'
import { expect, test } from '../app'

/**
 * Reduces calls to the last part of their route: 'GET /shop/manage/order/list/all' becomes 'all'.
 * Calls without '/order/' are dropped.
 */
const lists = (calls: { route: string }[]) =>
  calls.filter(call => call.route.includes('/order/')).map(call => call.route.split('/').at(-1))

test('the list is there after one call, and a new tab replaces a load that is under way', async ({ app, shop }) => {
  // Has to be queued before the page opens, since opening it makes the call that is to hang.
  shop.next('GET /shop/manage/order/list/all', 'hang')
  await app.open('/pages/order/list')
  await app.sees('正在搜索订单')
  await app.tap('待付款')
  await app.sees('确认付款')
  // Just the first two calls are compared, so later ones do not matter here.
  expect(lists(shop.calls).slice(0, 2)).toEqual(['all', 'pay'])
  await expect(app.screen.getByText('订单状态：').locator('..').first()).toContainText('待付款')
})

test('type, source and date find an order among the others', async ({ app, page, shop }) => {
  const wanted = shop.shops[0]!.orders.find(one => one.order_type === '1' && one.status === '3')!
  // Set before the list is read, so that the chosen type and source together leave this one order.
  wanted.create_from = 9
  await app.open('/pages/order/list')
  await app.sees('更多操作')
  await app.tap('筛选')
  const drawer = page.getByRole('dialog', { name: '筛选' })
  // The choice is confirmed in its own sheet on top of the drawer; the drawer's confirm button
  // comes after both choices and the period.
  const choose = async (cell: string, choice: string) => {
    await drawer.getByRole('button', { name: cell }).click()
    const sheet = page.getByRole('dialog', { name: '请选择' })
    await sheet.getByRole('radio', { name: choice }).click()
    await sheet.getByRole('button', { name: '确定' }).click()
  }
  await choose('订单类型', '秒杀')
  await choose('订单来源', '抖音小程序')
  await drawer.getByRole('button', { name: '30天' }).click()
  await drawer.getByRole('button', { name: '确定' }).click()
  await app.sees(wanted.order_no, '已经到底了')
  // The end-of-list text was seen before, so a count of one is not merely a first portion.
  await expect(app.screen.getByRole('article')).toHaveCount(1)

  await app.tap('订单编号')
  await page.getByRole('button', { name: '收货人手机号' }).click()
  await app.screen.getByRole('textbox').fill('00000')
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('抱歉，搜索不到符合条件的订单')
})

test('an order that was dealt with in place shows its new state where it stood', async ({ app, page, shop }) => {
  await app.open('/pages/order/list')
  const payable = (one: Order) =>
    one.pay_able && one.order_type === '0' && one.create_from !== 6 && !one.is_supplier_order
  const order = shop.shops[0]!.orders.filter(payable)[1]!
  const card = app.screen.getByRole('article', { name: order.order_no })
  const scroller = app.screen.locator('[data-scroller]').last()
  await expect(async () => {
    await scroller.evaluate(element => element.scrollBy(0, 1500))
    await expect(card).toBeVisible({ timeout: 200 })
  }).toPass()
  // Visible does not mean inside the viewport. The card is brought there now, so the later
  // viewport check speaks of the same place.
  await card.scrollIntoViewIfNeeded()
  await card.getByRole('button', { name: '确认付款' }).click()

  const sheet = page.getByRole('dialog', { name: '手动确认付款' })
  await sheet.getByPlaceholder('请输入系统登录密码').fill('wrong')
  await sheet.getByRole('button', { name: '确认付款' }).click()
  await expect(app.notice).toHaveText('登录密码错误')
  // A wrong password leaves the sheet open and the order unpaid, and the second try goes on in the
  // same sheet.
  expect(order.status).toBe('0')
  await sheet.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await sheet.getByRole('button', { name: '确认付款' }).click()
  await expect(sheet).toBeHidden()
  await expect(card).toContainText(order.status_text)
  await expect(card).toBeInViewport()
  expect(order.pay_time).not.toBe('')
})

test('a sheet keeps what was typed while a new order moves its card to the next page of the list', async ({
  app,
  page,
  shop,
}) => {
  const { orders } = shop.shops[0]!
  await app.open('/pages/order/list')
  await app.tap('待付款')
  const card = app.screen.getByRole('article').filter({ has: page.getByRole('button', { name: '确认付款' }) })
  await card.first().getByRole('link').click()
  await app.isOn('pages/order/detail')
  // Starts as a no-op and is replaced once the list request is caught; calling it then lets that
  // one request go on.
  let answer = () => {}
  await page.route('**/order/list/*', route => void (answer = () => void route.continue()), { times: 1 })
  await page.goBack()
  // Read while the new list is still held back, so this is a card of the list as it was before.
  const fifth = (await app.screen.getByRole('article').nth(4).getAttribute('aria-label'))!
  await app.screen
    .getByRole('article', { name: fifth })
    .getByRole('button', { name: /^(确认付款|支付)/ })
    .click()
  // A name matches by part, so this finds the sheet whichever of the two buttons was clicked.
  const sheet = page.getByRole('dialog', { name: '手动' })
  await expect(sheet).toContainText(`订单 ${fifth}：`)
  const password = sheet.getByPlaceholder('请输入系统登录密码')
  await password.fill('demo')
  // Goes in at the top before the held request is released: its answer then starts with SN1, and
  // the fifth order becomes the sixth.
  orders.unshift({ ...orders.find(one => one.status === '0')!, id: 1, order_no: 'SN1' })
  answer()
  // Proves that the new list has arrived; checking the password earlier would prove nothing.
  await expect(card.first()).toContainText('SN1')
  await expect(password).toHaveValue('demo')
})
