/*
 * Works through the parts of the order detail page that depend on the kind of order: booking
 * codes, services with staff, cards with a number of uses, and gifts. Each test picks a fitting
 * order from the first demo shop, opens its page and acts there. Results are checked on the screen
 * and in places also on the demo objects themselves, which change as the shop handles the
 * requests. A test may therefore alter such an object first to bring about the state it needs.
 */
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

async function openDetail(app: App, { shops }: Platform, fits: (order: Order) => unknown) {
  // The first order that fits is taken. If the demo data had none, the test would stop at order.id
  // in the next line.
  const order = shops[0]!.orders.find(fits)!
  await app.open(`/pages/order/detail?id=${order.id}`)
  await app.sees('下单时间')
  return order
}

async function confirm(app: App, title: string, button: string) {
  const sheet = app.page.getByRole('dialog', { name: title })
  await sheet.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await sheet.getByRole('button', { name: button }).click()
  // The notice is checked before the sheet's closing, so a sheet that merely closes doesn't pass
  // for a success.
  await expect(app.notice).toHaveText('操作成功')
  await expect(sheet).toBeHidden()
}

/** An entry of the action sheet. */
const entry = (app: App, name: string) => app.page.getByRole('dialog').getByRole('button', { name, exact: true })

test('the codes of a booking are used one by one', async ({ app, shop }) => {
  const order = await openDetail(app, shop, one => one.type === '9' && one.status === '2' && !one.booking_end_time)
  const second = order.booking_codes![1]!
  // The row is the parent of the code's text, which keeps the clicks below on the second code and
  // away from the same buttons of the others.
  const row = app.screen.getByText(second.verify_code).locator('..')
  await row.getByRole('button', { name: '操作' }).click()
  await entry(app, '确认使用').click()
  await confirm(app, '手动确认使用', '确认使用')
  await expect(row).toContainText('已使用')
  await expect(app.screen.getByText('未使用')).toHaveCount(2)
  // Using one of three codes leaves two, so the order keeps status 2 instead of being finished.
  expect([order.status, order.booking_info!.code_count]).toEqual(['2', 2])

  await row.getByRole('button', { name: '操作' }).click()
  await expect(entry(app, '确认使用')).toHaveCount(0)
  await entry(app, '查看预约信息').click()
  await app.isOn('pages/order/booking-info')
})

test('a service gets its staff, begins, costs more and ends', async ({ app, page, shop }) => {
  const order = await openDetail(app, shop, one => one.bookease_specific && one.status === '2')
  const act = async (title: string) => {
    await app.screen.getByRole('button', { name: '操作', exact: true }).click()
    await entry(app, title).click()
  }
  await app.tap('服务人员：')
  const staff = page.getByRole('dialog', { name: '选择人员' })
  await staff.getByRole('radio', { name: '陈阿姨' }).click()
  await staff.getByRole('button', { name: '确定' }).click()
  await app.sees('陈阿姨')
  // what comes next is known before it is offered
  await app.readsLate(1000)
  await act('服务开始')
  await confirm(app, '确认服务开始', '确认开始')
  await act('增收费用')
  await app.sees('服务中', '服务开始：')
  const sheet = page.getByRole('dialog', { name: '增收费用' })
  await sheet.getByPlaceholder('请填写增收费用名称').fill('加氟')
  // JavaScript reads 1e2 as the number 100, so a check by Number alone would let it through. The
  // form has to refuse it as an amount.
  await app.type(sheet.getByLabel('费用金额'), '1e2')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请填写正确费用金额')
  await app.type(sheet.getByLabel('费用金额'), '80')
  await app.type(sheet.getByLabel('延长服务'), '30')
  shop.next('POST /shop/apps/bookease/manage/order/inc-service', 'lose')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
  // The answer to the request was lost, yet the sheet has closed and there is exactly one extra
  // order: neither none nor a second one from a repeated request. The count covers the whole shop,
  // so the demo data must start without orders of this type.
  expect(shop.shops[0]!.orders.filter(one => one.order_type === '25')).toHaveLength(1)

  // The fee and the added time appear together on the service's page and lead to the extra order,
  // which names the order it belongs to. Going back returns to the service, so that it can be
  // ended.
  await app.tap('¥80.00 加钟30 分钟')
  await app.sees('总订单编号：', order.order_no)
  await page.goBack()
  await act('服务完成')
  await confirm(app, '确认服务完成', '确认完成')
  await app.sees('服务结束：')
  expect(order.status).toBe('3')
})

// The second value serves twice: as a truth value it words the test's title, and as a number it is
// how many cancel buttons are expected.
for (const [store, allowed] of [
  [1001, 1],
  [1002, 0],
])
  test(`store ${store} may ${allowed ? '' : 'not '}cancel a service`, async ({ app, shop }) => {
    const order = shop.shops[0]!.orders.find(one => one.bookease_specific && one.status === '2')!
    // The order is handed to the store that opens it, so both runs look at an order of their own
    // and differ only by the store.
    order.store_id = store!
    await app.open(`/pages/order/detail?id=${order.id}`, { store })
    await app.screen.getByRole('button', { name: '操作', exact: true }).click()
    // This has to come first: a sheet that isn't open yet has no cancel button either, and a count
    // of 0 would hold at once.
    await expect(entry(app, '更换人员')).toBeVisible()
    await expect(entry(app, '取消并退款')).toHaveCount(allowed!)
  })

test('a card gives no more uses than are left, and a corrected count is seen first', async ({ app, page, shop }) => {
  // The later numbers rest on a card with exactly 3 uses left.
  const card = shop.shops[0]!.timeCards.find(one => one.times === 3 && one.is_limit_times)!
  await app.open(`/pages/order/detail?id=${card.order.id}`)
  await app.sees('剩3次/共10次')
  await app.screen.getByRole('button', { name: '核销' }).click()
  const sheet = page.getByRole('dialog', { name: '计次时商品核销' })
  const uses = sheet.getByLabel('本次可核销数量')
  const ok = sheet.getByRole('button', { name: '确定' })
  await app.type(uses, '5')
  await ok.click()
  await expect(app.notice).toHaveText('超过核销次数')
  // Asking for 5 sends nothing and puts the field back to the 3 that are left.
  await expect(uses).toHaveValue('3')
  // A request sent by mistake needs time to reach the shop. Without the pause the next check could
  // pass before it got there.
  await page.waitForTimeout(400)
  expect(card.times).toBe(3)

  await sheet.getByRole('button', { name: '减少' }).click()
  // The button took the count from 3 to 2, so 3 - 2 = 1 use is left afterwards. Three quick clicks
  // must still lead to one request, or more uses would be taken.
  await ok.click({ clickCount: 3 })
  await expect(app.notice).toHaveText('核销成功')
  await app.sees('剩1次/共10次')
  expect(shop.calls.filter(call => call.route.endsWith('manage-writeoff'))).toHaveLength(1)

  // The count is changed in the shop behind the page's back, and the reload fetches it.
  card.times = 5
  await app.page.reload()
  const use = app.screen.getByRole('button', { name: '核销' })
  await app.sees('剩5次/共10次')
  await app.readsLate(1000)
  await use.click()
  await ok.click()
  await expect(app.notice).toHaveText('核销成功')
  await use.click()
  // One use was taken from 5, so the sheet, opened again, must offer 4 and not the number it
  // showed before.
  await expect(sheet).toContainText('剩余可核销数量4次')
  await app.type(uses, '4')
  await sheet.getByRole('button', { name: '取消' }).click()
  await use.click()
  // The 4 typed before cancelling is dropped, and the sheet starts again from 1.
  await expect(uses).toHaveValue('1')
})

test('gifts lead to where they are written off, unless their time has not come', async ({ app, shop }) => {
  const { gifts } = shop.shops[0]!
  const ready = gifts[0]!.order
  await app.open(`/pages/order/detail?id=${ready.id}`)
  const buttons = app.screen.getByRole('button', { name: '确认使用' })
  // Buttons of the same name lead to different pages: the first gift to one, the third to another.
  await buttons.first().click()
  await app.isOn('pages/verify/confirm-giftpackage')
  await app.page.goBack()
  await buttons.nth(2).click()
  await app.isOn('pages/verify/confirm-giftpackage-info')

  // The start is compared with the creation time of the ready order, not with the clock, so the
  // choice doesn't depend on when the test runs.
  const early = gifts.find(
    one => one.order.giftpackage_order!.start_effective_time! > ready.create_time && one.order !== ready,
  )!
  await app.open(`/pages/order/detail?id=${early.order.id}`)
  await buttons.first().click()
  await expect(app.notice).toHaveText('该礼品没有到核销时间')
})
