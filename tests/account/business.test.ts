/*
 * Opens and closes a shop through the business sheet on the account page and compares three
 * things: what the sheet shows, what the page shows and what the platform stored. Faults queued on
 * `shop` hit the next call of a route, which lets the tests separate a save that never happened
 * from one that happened unheard. Because of that, a fault must be queued right before the step
 * meant to meet it.
 */
import { expect, test } from '../app'

test('the shop closes with a notice and reopens by itself', async ({ app, page, shop }) => {
  await app.open('/pages/mine/index')
  await app.tap('营业')
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  const confirm = sheet.getByRole('button', { name: '确定' })
  await expect(sheet.getByRole('radio', { name: '自定义' })).toBeChecked()
  await expect(sheet).toContainText('08:00:00')

  await sheet.getByRole('radio', { name: '休息' }).click()
  // The exact match is needed because the name 设置 is also part of the neighbouring radio 不设置, and
  // a locator that finds two elements fails in strict mode.
  await expect(sheet.getByRole('radio', { name: '设置', exact: true })).toBeChecked()
  await sheet.getByText('08:00:00').click()
  // Only the hour is picked, so 08:00:00 becomes 09:00:00, the value expected in the stored
  // settings further down.
  await page.getByRole('dialog', { name: '自动营业时间' }).getByRole('button', { name: '09时' }).click()
  await page.getByRole('dialog', { name: '自动营业时间' }).getByRole('button', { name: '确定' }).click()
  await sheet.getByPlaceholder('请填写打烊说明').fill('店休盘点')

  // This save fails without taking effect. The sheet has to stay open with the typed note, so that
  // a second press of the same button is enough to save it.
  shop.next('POST /shop/manage/setting/common/base/assistant-set', 'drop')
  await confirm.click()
  await expect(app.notice).toContainText('网络')
  await expect(sheet.getByPlaceholder('请填写打烊说明')).toHaveValue('店休盘点')
  await confirm.click()
  await app.sees('休息')
  await expect(sheet).toBeHidden()
  expect(shop.shops[0]!.business.base).toMatchObject({
    shop_opening_status: 0,
    shop_opening_type: 1,
    shop_opening_time: '09:00:00',
    closing_instructions: '店休盘点',
  })

  await app.tap('休息')
  await sheet.getByRole('radio', { name: '营业', exact: true }).click()
  await confirm.click()
  await app.sees('营业')
  await expect(sheet).toBeHidden()
  expect(shop.shops[0]!.business.base.shop_opening_status).toBe(1)

  // closed all the same, though nobody has heard of it
  await app.tap('营业')
  await sheet.getByRole('radio', { name: '休息' }).click()
  shop.next('POST /shop/manage/setting/common/base/assistant-set', 'lose')
  await confirm.click()
  await expect(app.notice).toContainText('网络')
  // Leaving the sheet after the network notice must bring the page to the platform's real state,
  // 休息, and not to the one it showed before the save.
  await page.goBack()
  await app.sees('休息')
})

test('whoever looks at once whether the shop is closed finds it closed, on a slow line too', async ({ app, page }) => {
  await app.open('/pages/mine/index')
  await app.sees('营业')
  await app.readsLate()
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  await app.tap('营业')
  await sheet.getByRole('radio', { name: '休息' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // The sheet is reopened straight after the success notice, with no wait for the page to show the
  // new state. A sheet filled from an older read would still have 营业 checked.
  await app.tap('经营状态')
  await expect(sheet.getByRole('radio', { name: '休息' })).toBeChecked()
})

test('nobody closes a shop that only looks closed because its state has not come', async ({ app, page, shop }) => {
  const read = 'GET /shop/manage/setting/common/base/get'
  shop.next(read, 'drop')
  await app.open('/pages/mine/index')
  // Waits until the doomed read has been recorded, so the tap comes after the page has asked for
  // the state and the fault has been used on that request.
  await expect.poll(() => shop.calls.some(({ route }) => route === read)).toBe(true)
  await app.tap('经营状态')
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  // The platform says open, so the sheet must say so too, even though the page's first read
  // failed. Starting from a closed default would misreport the shop.
  await expect(sheet.getByRole('radio', { name: '营业', exact: true })).toBeChecked()
  await sheet.getByRole('radio', { name: '休息' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  expect(shop.shops[0]!.business.base.shop_opening_status).toBe(0)
})

test('hours of its own need both times', async ({ app, page, shop }) => {
  // With no closing time, the custom hours are incomplete. The same gap is refused twice, once for
  // custom hours while open and once for automatic hours while closed, and passes only with 不设置,
  // which needs no times.
  shop.shops[0]!.business.base.shop_closing_time = ''
  await app.open('/pages/mine/index')
  await app.tap('营业')
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  const confirm = sheet.getByRole('button', { name: '确定' })
  await confirm.click()
  await expect(app.notice).toHaveText('请填写自定义营业时间')
  await sheet.getByRole('radio', { name: '休息' }).click()
  await confirm.click()
  await expect(app.notice).toHaveText('请填写自动营业时间')
  await sheet.getByRole('radio', { name: '不设置' }).click()
  await confirm.click()
  await expect(sheet).toBeHidden()
  expect(shop.shops[0]!.business.base.shop_opening_status).toBe(0)
})
