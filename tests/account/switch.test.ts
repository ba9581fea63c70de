/*
 * Walks a switch of shop or store, cuts it off after one chosen call, starts the app again and
 * compares what it shows and stores with the server's session. The roads table yields one test per
 * row. Each round opens the list anew through app.open, lets closeAt end the app at a call, and
 * leaves the comparison to standsInOnePlace.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App, Place } from '../app'
import type { Platform } from '../../demo/platform'

const calls = {
  shop: '/api/site/account/shops/switch',
  store: '/api/site/account/shops/switch-store',
  person: '/shop/manage/perm/get',
  apps: '/shop/apps/manage/perm/has',
  power: '/shop/apps/store/store/index/power',
}

/** Header, figures and rights are those of the place in which the server's session stands. */
async function standsInOnePlace(app: App, shop: Platform) {
  await app.isOn('pages/dashboard/index')
  await app.sees('常用功能', /^¥?[\d.,]+$/)
  // Each app.open opens another session, so the last one belongs to the current round.
  const session = [...shop.sessions.values()].at(-1)!
  const open = shop.shops.find(one => one.id === session.shopId)!
  const store = open.stores.find(one => one.id === session.storeId)
  await expect(app.screen.locator('header .name')).toHaveText(store?.store_name ?? open.name)

  const right = open.staff.find(one => one.uid === session.uid)!
  // Inside a store the rights of that store count, otherwise those of the shop. The app keeps them
  // with underscores, so a.b is compared as a_b.
  const perms = (store ? right.stores[store.id] : right.perms)!.map(id => id.replaceAll('.', '_'))
  const kept = (key: string) => app.page.evaluate(name => JSON.parse(localStorage.getItem(name) ?? 'null'), key)
  expect(Object.keys(await kept('user_perms')).sort()).toEqual(perms.sort())
  expect(await kept('shopId')).toEqual(open.id)

  // Asked with the same session, so an amount left over from the former shop would not match.
  const rank = (await shop.handle('GET /shop/manage/dashboard/index-new/get-goods-rank', {
    query: { days: 7 },
    headers: { 'session-id': session.id },
  })) as { data: { amount: string }[] }
  await app.sees(rank.data[0]!.amount)
}

/** The server carries the call out, and the app is closed before the answer arrives. */
async function closeAt(page: Page, path: string, start: () => Promise<void>) {
  const carriedOut = new Promise<void>(resolve =>
    page.route(
      url => url.pathname === path,
      async route => {
        // The request reaches the server, but the route is never fulfilled, so the page goes on
        // waiting.
        await route.fetch()
        resolve()
      },
    ),
  )
  await start()
  await carriedOut
  await page.goto('about:blank')
  // Without this the restarted app would have the same call held again.
  await page.unrouteAll()
}

/**
 * Moments are keys of calls. Five of them mean five interrupted rounds, then one that runs
 * through.
 */
const roads: [title: string, from: Place, list: string, target: string, moments: (keyof typeof calls)[]][] = [
  ['a shop', { shop: 101 }, '/pages/shop/list', '拾光烘焙', ['shop', 'apps', 'person']],
  ['a store', { store: 1001 }, '/pages/shop/store-list?id=101', '禾木生活·城西店', ['store', 'person', 'power']],
  ['the shop of a store', { store: 1001 }, '/pages/shop/store-list?id=101', '进入店铺', ['shop', 'apps', 'person']],
  [
    'a store of another shop',
    { shop: 102 },
    '/pages/shop/store-list?id=101',
    '禾木生活·城西店',
    ['shop', 'store', 'person', 'apps', 'power'],
  ],
]

for (const [title, from, list, target, moments] of roads)
  test(`closed at any moment of a switch to ${title}, the app starts in one place with its session`, async ({
    app,
    page,
    shop,
  }) => {
    for (const moment of moments) {
      await app.open(list, from)
      await closeAt(page, calls[moment], () => app.tap(target))
      await page.goto(app.url)
      await standsInOnePlace(app, shop)
    }
    await app.open(list, from)
    await app.tap(target)
    await standsInOnePlace(app, shop)
  })
