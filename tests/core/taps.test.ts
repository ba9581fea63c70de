/*
 * Plays input that arrives faster than the page changes: double taps, a scanner's burst of keys,
 * taps on keys that have only just come back. Where it matters, `app.finger` is asked for a tap
 * while its target still shows, and the tap goes out later, when something else may stand there.
 * The outcome is read from the order in the demo shop or from the amount on the screen.
 */
import type { Order } from '../../demo/order/order'
import { expect, test } from '../app'

test('the second of two quick taps answers nothing that the first one opened', async ({ app, page, shop }) => {
  const order = shop.shops[0]!.orders.find(
    (one: Order) => one.status === '1' && one.order_type === '0' && one.pay_type === '10' && !one.merch,
  )!
  await app.open(`/pages/order/detail?id=${order.id}`)
  const refund = page.getByRole('button', { name: '退款', exact: true })
  const tap = await app.finger(refund)
  await page.waitForTimeout(500)
  const sheet = page.getByRole('dialog', { name: '手动退款' })
  await tap()
  await sheet.waitFor()
  await tap()
  await expect(sheet).toBeVisible()
  // The open sheet alone would not prove that no refund went through, so the order must still have
  // the status it was picked by.
  expect(order.status).toBe('1')

  // whoever has read it is answered
  await page.waitForTimeout(500)
  await sheet.getByRole('button', { name: '退款' }).click()
  await expect.poll(() => order.status).toBe('-1')
})

test('a hand scanner presses no button', async ({ app, page }) => {
  await app.open('/pages/apps/checkstand/index')
  const eight = app.screen.getByRole('button', { name: '8', exact: true })
  await eight.click()
  await eight.click()
  // The digits come without pauses and end in Enter. Neither may reach the amount: ￥88 has to stay
  // ￥88.
  await page.keyboard.type('134567890123456789\n')
  await expect(app.notice).toHaveText('这里不能录入条码')
  await app.sees(/^￥88$/)
  // whoever works with keys takes longer
  await page.waitForTimeout(200)
  // The 8 that was clicked last still has the focus, so a lone Enter presses it and 88 becomes
  // 888.
  await page.keyboard.press('Enter')
  await app.sees('￥888')
})

test('who knows where the keys are loses no digit of the next amount', async ({ app }) => {
  await app.open('/pages/apps/checkstand/index')
  // Both taps are prepared on the first visit, since the success page does not show these keys.
  const [one, eight] = [await app.finger(app.screen.getByText(/^1$/)), await app.finger(app.screen.getByText(/^8$/))]
  await app.open('/pages/apps/checkstand/success?price=8')
  await app.tap('继续收款')
  await app.isOn('pages/apps/checkstand/index')
  // No pause is allowed here: if the first tap were lost, the screen would read ￥8 instead of ￥18.
  await one()
  await eight()
  await app.sees('￥18')
})

test('the desk takes the next code though the success before was tapped away twice', async ({ app, page, shop }) => {
  const [coupon, pickup] = ['优惠券', '自提订单'].map(
    kind => shop.shops[0]!.sampleCodes.find(one => one.kind === kind)!.code,
  )
  await app.open('/pages/verify/index')
  await expect(app.screen.getByPlaceholder('请输入核销码')).toBeFocused()
  await page.keyboard.type(`${coupon}\n`)
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(page.getByRole('alertdialog')).toContainText('核销成功！')
  const tap = await app.finger(page.getByRole('button', { name: '确定' }))
  await tap()
  await app.isOn('pages/verify/index')
  // This tap meets the desk instead of the dialog. The code typed next must still land in the
  // input, though nothing focuses it again.
  await tap()
  await page.keyboard.type(`${pickup}\n`)
  await app.isOn('pages/verify/confirm-order')
})
