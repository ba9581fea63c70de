/*
 * Covers pages whose answers hang or break off, and fields that must take keys without being
 * tapped first. A failure is lined up with `shop.next` for one route before the step that sends
 * that request; the other way round the request would already be gone. Results are read from the
 * screen and, where money moves, from the demo shop.
 */
import { atTill } from '../cashier/till'
import { expect, test } from '../app'

test('a page whose record does not come can be left at once', async ({ app, shop }) => {
  await app.open('/pages/member/list')
  shop.next('GET /shop/manage/member/get', 'hang')
  const member = shop.shops[0]!.members.at(-1)!
  await app.screen.getByText(member.mobile).first().click()
  await app.isOn('pages/member/detail')
  await app.sees('会员详情')
  await expect(app.notice).toBeVisible()
  await app.screen.getByRole('button', { name: '返回' }).click()
  await app.isOn('pages/member/list')
  // The notice belongs to the page that was left. The filter is tapped next to show that the list
  // reacts again.
  await expect(app.notice).toBeHidden()
  await app.tap('筛选')
  await app.sees('重置')
})

test('figures that could not be loaded are not told as none, and are asked for again', async ({ app, shop }) => {
  shop.next('GET /shop/manage/member/analyze/real-time-data', 'drop')
  await app.open('/pages/member/index')
  await app.tap('重新加载')
  await app.sees('实时概况', /更新时间：\d/)

  shop.next('GET /shop/manage/statistics/index', 'drop')
  await app.open('/pages/statistic/index')
  await app.sees('部分数据加载失败')
  const first = app.screen.locator('.days').first()
  // A figure that is not known shows as a dash, because a 0 would claim that there was none. After
  // the reload a digit must stand in the same place.
  await expect(first).toContainText(/-\s*今日/)
  await app.tap('重新加载')
  await expect(first).toContainText(/\d\s*今日/)
  await expect(app.screen.getByText('部分数据加载失败')).toBeHidden()
})

test('a sheet with one field takes what is typed at once, and Enter confirms it', async ({ app, page, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.pay_able && one.order_type === '0' && one.create_from !== 6)!
  await app.open(`/pages/order/detail?id=${order.id}`)
  await app.tap('确认付款')
  const sheet = page.getByRole('dialog', { name: '手动确认付款' })
  await expect(sheet.getByRole('textbox')).toBeFocused()
  const box = (await sheet.boundingBox())!
  // The sheet's lower edge must lie within 2 px of the window's: at a height of 800 the sum has to
  // exceed 798, even with the field focused.
  expect(box.y + box.height).toBeGreaterThan(page.viewportSize()!.height - 2)
  await page.keyboard.type('demo123')
  await page.keyboard.press('Enter')
  await expect(sheet).toBeHidden()
  await expect.poll(() => order.status).not.toBe('0')
})

test('a payment code from a hand scanner needs no tap, and takes the money once', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  await till.collect('12.30')
  await app.open('/pages/cashier/settlement')
  await app.screen.getByRole('button', { name: '输入付款码' }).click()
  await expect(page.getByRole('dialog', { name: '输入付款码' }).getByRole('textbox')).toBeFocused()
  await page.keyboard.type('134567890123456781')
  await page.keyboard.press('Enter')
  // `till.taken` is handed over uncalled so that each poll reads it afresh. The sum shows that the
  // money came, the single sale below that it came once.
  await expect.poll(till.taken).toBe(12.3)
  expect(till.sold()).toHaveLength(1)
})
