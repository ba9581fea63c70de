/*
 * Sets dates, times, paths and regions on the wheels of one example page and reads the confirmed
 * value back from it. An entry is chosen by tapping it, and 确定 takes over what the wheels then
 * show.
 */
import { expect, test } from '../app'

test('a day that its month does not have becomes the last one', async ({ app, page }) => {
  await app.open('/pages/examples?name=wheels')
  await app.tap('2024-01-31')
  await app.sees('打开')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '02月' }).click()
  // January has a 31st but February 2024, in a leap year, ends on the 29th, so 31 moves to 29.
  await expect(sheet.getByRole('button', { name: '29日' })).toHaveClass(/selected/)
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees('2024-02-29', '关闭')

  await app.tap('2024-02-29')
  await sheet.getByRole('button', { name: '清除' }).click()
  await expect(app.screen.getByText('2024-02-29')).toHaveCount(0)
})

test('wheels that still turn stand still at "确定"', async ({ app, page }) => {
  await app.open('/pages/examples?name=wheels')
  await app.tap('请选择营业时间')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '02时' }).click()
  // No wait stands between the two taps, so the wheel may still be moving, and 02 must count all
  // the same.
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees('02:00:00')
})

test('a path is picked level by level', async ({ app, page }) => {
  await app.open('/pages/examples?name=wheels')
  await app.tap('烘焙/烘焙外送')
  const sheet = page.getByRole('dialog')
  // Without exact, 生鲜 would match 生鲜外带 as well.
  await sheet.getByRole('button', { name: '生鲜', exact: true }).click()
  await sheet.getByRole('button', { name: '生鲜外带' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees('生鲜/生鲜外带')
})

test('the regions are asked for again when their first load failed', async ({ app, page, shop }) => {
  shop.next('GET /shop/manage/address/region/get-all', 'drop')
  await app.open('/pages/examples?name=wheels')
  await expect(app.notice).toContainText('网络')
  await app.tap('请选择地区')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '河北省' }).click()
  await sheet.getByRole('button', { name: '桥西区' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees('河北省/石家庄市/桥西区')
  // One call was dropped at the start, and the second came with the retry.
  expect(shop.calls.filter(call => call.route.endsWith('/region/get-all'))).toHaveLength(2)
})
