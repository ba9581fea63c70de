/*
 * Tests moving between shops and stores, above all what remains when a move fails halfway. The
 * open shop exists twice, in the browser's local storage and in the platform's session, and both
 * have to agree after a refusal. `context` therefore captures the browser's side before an attempt
 * and again after it, while the last entry of `shop.sessions` shows the platform's side.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const switchCall = 'GET /api/site/account/shops/switch'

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

test('whoever goes back before the only shop has come is left where they work', async ({ app, page, shop }) => {
  await app.open('/pages/dashboard/index', { as: 'cashier', shop: 102 })
  // The promise's executor runs at once and puts its resolver into `answer`, so calling `answer()`
  // later releases the held request.
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  await page.route(/shops\/list/, async route => {
    await held
    await route.continue()
  })
  await app.screen.locator('header .name').click()
  await app.isOn('pages/shop/list')
  await page.goBack()
  await app.tap('订单管理')
  await app.isOn('pages/order/list')
  // Starts listening before the request is released, so the response cannot slip by.
  const answered = page.waitForResponse(/shops\/list/)
  answer()
  await answered
  // A late redirect would come only after the response, so the test allows it half a second before
  // checking that the page is still the order list.
  await page.waitForTimeout(500)
  await app.isOn('pages/order/list')
  // Staying on the page is not enough: the late answer must not have switched the shop on the
  // platform either.
  expect(shop.calls.filter(({ route }) => route === switchCall)).toEqual([])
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
  // A reload drops whatever was held in memory, so the shop and its rights have to come back from
  // what was stored.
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
  // Compares eight stored values, with null for a missing key, so a key added or removed by the
  // failed attempt is noticed too.
  expect(await context(page)).toEqual(before)
  // A Map keeps insertion order, so the last entry is the newest session. It must still name shop
  // 101 and store 1001.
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

test('when the open shop lets nobody back, no shop stays open', async ({ app, page, shop }) => {
  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.tap('拾光烘焙')
  await app.sees('云栖书店')
  // Two replies wait in line for the same route. The switch to 云栖书店 succeeds, but that shop grants
  // no rights, and the switch back to the open shop is then refused.
  shop.next(switchCall, { body: { error: 0, is_verification: 0 } })
  shop.next(switchCall, { body: { error: 1, message: '您没有该店铺的权限' } })
  await app.tap('云栖书店')
  await expect(app.notice).toHaveText('您没有该店铺的权限')
  await app.isOn('pages/shop/list')
  // With neither shop usable, the stored id has to go, and with it the button back to the
  // workbench. Choosing a shop afresh must still work.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('shopId'))).toBeNull()
  await expect(app.screen.getByRole('button', { name: '回到工作台' })).toHaveCount(0)
  await app.tap('拾光烘焙')
  await app.isOn('pages/dashboard/index')
})

test('a switch whose rights don’t arrive leaves the open shop as it was, on the server too', async ({
  app,
  page,
  shop,
}) => {
  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.tap('拾光烘焙')
  await app.sees('驰诚汽车服务')
  const before = await context(page)
  // The rights request fails while the shop is being entered, so the switch has to be undone and
  // the person stays on the store list.
  shop.next('GET /shop/manage/perm/get', { body: { error: 1, message: '权限服务繁忙' } })
  await app.tap('驰诚汽车服务')
  await app.tap('进入店铺')
  await expect(app.notice).toHaveText('权限服务繁忙')
  await app.isOn('pages/shop/store-list')

  // neither does the way back: whatever is called next looks for it first
  for (const fault of ['drop', 'drop'] as const) shop.next('GET /shop/manage/perm/get', fault)
  // `slice(4)` cuts off "GET " and leaves the path for the pattern. With `times: 1` only the first
  // matching request is aborted, so a later switch gets through.
  await page.route(`**${switchCall.slice(4)}*`, route => route.abort(), { times: 1 })
  await app.tap('进入店铺')
  await expect(app.notice).toHaveText('网络异常，请检查您的网络环境')
  expect(await context(page)).toEqual(before)
  await page.goBack()
  await app.sees('拾光烘焙')
  // Polls because the platform is put back only by a later call, after the first way back failed.
  // The session must end up on shop 102 with no store.
  await expect.poll(() => [...shop.sessions.values()].at(-1)).toMatchObject({ shopId: 102, storeId: undefined })
})
