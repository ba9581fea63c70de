import type { Page } from '@playwright/test'
import { expect, test } from '../app'

/** What the app remembers of the open shop. */
const context = (page: Page) =>
  page.evaluate(() =>
    ['shopId', 'storeId', 'isMultistore', 'storeName', 'isVerification', 'app_perms', 'user_perms', 'store_perms'].map(
      key => localStorage.getItem(key),
    ),
  )

test('whoever works in one shop only need not choose', async ({ app }) => {
  await app.open('/pages/shop/list', { as: 'cashier', shop: 0 })
  await app.isOn('pages/dashboard/index')
  await app.sees('拾光烘焙')
})

test('the workbench follows the way through shop and store', async ({ app, page }) => {
  await app.open('/pages/shop/list', { shop: 102 })
  await app.tap('禾木生活超市')
  await app.tap('禾木生活·滨江店')
  await app.isOn('pages/dashboard/index')
  await app.sees('禾木生活·滨江店')
  await expect(app.screen.getByText('代客下单')).toHaveCount(0)

  await app.tap('禾木生活·滨江店')
  await app.isOn('pages/shop/store-list')
  await app.tap('进入店铺')
  await app.sees('禾木生活超市', '代客下单')
  await page.reload()
  await app.sees('禾木生活超市', '代客下单')
})

test('a shop without rights leaves the open one whole, on the server too', async ({ app, page, shop }) => {
  await app.open('/pages/dashboard/index', { store: 1001 })
  await app.sees('禾木生活·滨江店')
  const before = await context(page)
  await app.open('/pages/shop/list', { store: 1001 })
  await app.tap('云栖书店')
  await expect(app.notice).toHaveText('暂无权限访问')
  expect(await context(page)).toEqual(before)
  expect([...shop.sessions.values()].at(-1)).toMatchObject({ shopId: 101, storeId: 1001 })
})

test('a store without rights leaves the open one whole', async ({ app, page, shop }) => {
  await app.open('/pages/shop/store-list?id=101', { store: 1001 })
  await app.sees('禾木生活·大学城店')
  const before = await context(page)
  await app.tap('禾木生活·大学城店')
  await expect(app.notice).toHaveText('暂无权限访问')
  expect(await context(page)).toEqual(before)
  expect([...shop.sessions.values()].at(-1)).toMatchObject({ shopId: 101, storeId: 1001 })
})

test('when the way back to the open shop fails, no shop stays open', async ({ app, page, shop }) => {
  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.tap('拾光烘焙')
  await app.sees('云栖书店')
  shop.next('GET /shop/manage/perm/get', { status: 502, body: '<h1>Bad Gateway</h1>' })
  shop.next('GET /api/site/account/shops/switch', { body: { error: 0, is_verification: 0 } })
  shop.next('GET /api/site/account/shops/switch', { status: 502, body: '<h1>Bad Gateway</h1>' })
  await app.tap('云栖书店')
  await expect(app.notice).toHaveText('服务端异常，请稍后')
  await app.isOn('pages/shop/list')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('shopId'))).toBeNull()
  await expect(app.screen.getByRole('button', { name: '回到工作台' })).toHaveCount(0)
  await app.tap('拾光烘焙')
  await app.isOn('pages/dashboard/index')
})
