/*
 * Taps notifications through window.phone and checks on which shop, store and page the app ends. A
 * payload names all three, and the app has to change shop and store before it opens the address.
 * What the person sees is read from the screen and what the server believes from shop.sessions, so
 * a test notices when the two come apart.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { PushPayload } from '../../src/utils/methods/notifications'

async function tap(page: Page, payload: PushPayload) {
  // The function may not be there yet right after a page has opened, and calling it too early
  // would throw.
  await page.waitForFunction(() => window.phone.tapNotification)
  await page.evaluate(sent => window.phone.tapNotification!(sent), payload)
}
const url = '/pages/order/detail?id=7'

test('a tapped notification leads through its shop and store to its page', async ({ app, page, shop }) => {
  await app.open('/pages/mine/index', { shop: 102 })
  await page.evaluate(() => (window.phone.badge = 3))
  // This payload has no id, and the next one names the same target with an id. After both, one
  // step back must already reach the workbench, so the order page may lie on the stack just once.
  await tap(page, { shop_id: 101, store_id: 0, url })
  await tap(page, { id: 1, shop_id: 101, store_id: 0, url })
  await app.isOn('pages/dashboard/index')
  await app.sees('禾木生活超市')
  await app.isOn('pages/order/detail')
  expect(await page.evaluate(() => window.phone.badge)).toBe(0)
  await page.goBack()
  await app.isOn('pages/dashboard/index')

  await app.open('/pages/mine/index', { store: 1001 })
  await tap(page, { id: 2, shop_id: 101, store_id: 1002, url })
  await app.sees('禾木生活·城西店')
  await app.isOn('pages/order/detail')
  // The values come in the order in which they were added, so the last one is the newest session.
  const session = [...shop.sessions.values()].at(-1)
  expect(session).toMatchObject({ shopId: 101, storeId: 1002 })
})

test('a notification that starts the app leads to its page', async ({ app, page }) => {
  // the phone tells it once, as soon as the app takes messages
  await page.addInitScript(
    payload => {
      // This function runs in the page before the app's own scripts and cannot see the variables
      // of the test, so the payload is handed in as an argument. The variable holds the listener
      // that the app registers.
      let tapped: ((payload: unknown) => void) | undefined
      window.shell = {
        push: {
          id: 'phone',
          // The timeout lets a listener still count that is registered right after enable in the
          // same turn. One that comes later misses the payload, since it is sent once for each
          // call.
          enable: () => void setTimeout(() => tapped?.(payload)),
          clientInfo: async () => ({ id: 'phone', clientid: 'device-1' }),
          onClick: listener => (tapped = listener),
          onReceive() {},
          createLocal() {},
        },
      }
    },
    { id: 1, shop_id: 101, store_id: 0, url } satisfies PushPayload,
  )
  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.isOn('pages/order/detail')
  await page.goBack()
  await app.sees('禾木生活超市')
})

test('a notification leads nobody where the shop list would not, but into the store where they work', async ({
  app,
  page,
  shop,
}) => {
  await app.open('/pages/mine/index')
  await tap(page, { id: 1, shop_id: 103, store_id: 0, url })
  await expect(app.notice).toHaveText('暂无权限访问')
  await app.sees('禾木生活超市')

  const perms = ['apps.index.view', 'order.view']
  // The entry gives no rights in the shop itself and keeps them for store 1001 alone, so the way
  // in has to lead through the store.
  shop.shops[0]!.staff.push({ uid: 3, perms: [], manager: false, stores: { 1001: perms } })
  await app.open('/pages/mine/index', { as: 'cashier', shop: 102 })
  await tap(page, { id: 2, shop_id: 101, store_id: 1001, url })
  await app.sees('禾木生活·滨江店')
  await app.isOn('pages/order/detail')
})

test('a notification moves shop, store and pages together, or nothing', async ({ app, page, shop }) => {
  const stands = () => [...shop.sessions.values()].at(-1)
  await app.open('/pages/member/create', { shop: 104, store: 1041 })
  // Only the step to the store fails, so the shop may have been changed by then. The poll below
  // gives the session time to return to shop 104 and store 1041.
  shop.next('GET /api/site/account/shops/switch-store', 'lose')
  await tap(page, { id: 1, shop_id: 101, store_id: 1002, url })
  await expect(app.notice).toHaveText('网络异常，请检查您的网络环境')
  await expect.poll(stands).toMatchObject({ shopId: 104, storeId: 1041 })
  await app.isOn('pages/member/create')

  await app.open('/pages/member/create', { shop: 102 })
  shop.next('GET /api/site/account/shops/switch', 'hang')
  await tap(page, { id: 2, shop_id: 101, store_id: 1002, url })
  await page.getByRole('button', { name: '不再等待' }).click()
  // Nothing is supposed to happen, so there is no event to wait for. The second gives a late move
  // the time to show itself.
  await page.waitForTimeout(1000)
  await app.isOn('pages/member/create')
  expect(stands()).toMatchObject({ shopId: 102 })
})

test('the latest of two notifications wins, and takes the questions of the page left with it', async ({
  app,
  page,
  shop,
}) => {
  await app.open('/pages/message/index')
  await app.tap('清空')
  await expect(page.getByRole('alertdialog')).toContainText('是否清空消息')
  await tap(page, { id: 1, shop_id: 102, store_id: 0, url: '/pages/notice/index' })
  // Sent without waiting for the first to arrive, so the app may still be on its way to shop 102
  // when it is told to go to 101.
  await tap(page, { id: 2, shop_id: 101, store_id: 0, url: '/pages/member/list' })
  await app.isOn('pages/member/list')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect([...shop.sessions.values()].at(-1)).toMatchObject({ shopId: 101 })
})

test('a phone gets the notifications of whoever signed in last', async ({ app, shop }) => {
  // Lists the accounts that have at least one device. The list has to change from owner to cashier
  // and not grow to both, so the owner must have lost the phone by then.
  const reached = () => shop.accounts.filter(({ devices }) => devices?.length).map(({ account }) => account)
  await app.open('/pages/mine/index')
  await expect.poll(reached).toEqual(['owner'])
  await app.tap('退出登录')
  await app.answer('确定')
  await app.signIn('cashier')
  await app.isOn('pages/dashboard/index')
  await expect.poll(reached).toEqual(['cashier'])
})
