/*
 * Runs the app with its service worker against a copy of the built demo, so that a test can close
 * the server or change its files without touching the build. The server fixture depends on the
 * folder fixture, so the copy exists before the server starts and is removed after it has closed.
 * Both tests wait for the worker before they take anything away. dist/demo has to be built
 * beforehand.
 */
import { cp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { serveDemo } from '../../demo/server'
import { expect, test as base } from '../app'

/** A server whose files a test may change. */
const test = base.extend<{ folder: string }>({
  serviceWorkers: 'allow',
  // Playwright reads the fixtures that are needed from this first parameter and insists on a
  // destructuring pattern, so it stays even though it is empty.
  async folder({}, use, info) {
    const folder = info.outputPath('app')
    await cp('dist/demo', folder, { recursive: true })
    await use(folder)
    await rm(folder, { recursive: true })
  },
  async server({ shop, folder }, use) {
    const server = await serveDemo(folder, shop)
    await use(server)
    await server.close()
  },
})

const ready = (page: Page) => page.evaluate(async () => void (await navigator.serviceWorker.ready))

test('the app starts and opens every page without a connection, and keeps no replies', async ({
  app,
  page,
  server,
}) => {
  await app.open('/pages/mine/index')
  await app.sees('修改密码')
  await ready(page)
  const addresses = await page.evaluate(async () => {
    const stores = await Promise.all((await caches.keys()).map(name => caches.open(name)))
    const requests = await Promise.all(stores.map(store => store.keys()))
    return requests.flat().map(request => new URL(request.url).pathname)
  })
  // Guards the next check, which an empty store would pass as well.
  expect(addresses.length).toBeGreaterThan(100)
  // Lets through the bare / and whatever lies in assets or static or begins with icon or manifest.
  // A stored reply such as /api/site/settings/get would stay in the filtered list and fail the
  // test.
  expect(addresses.filter(address => !/^\/(assets\/.+|static\/.+|icon.*|manifest.*)?$/.test(address))).toEqual([])

  // a closed server is surer than a browser that is told to be offline: what starts at once would still get through
  await server.close()
  await page.context().setOffline(true)
  await page.reload()
  await app.sees('加载失败', '重新加载')
  for (const route of ['pages/order/list', 'pages/account/change-password', 'pages/verify/index']) {
    // A change of the hash requests no new document, so the running app has to open each page from
    // what it has stored.
    await page.evaluate(address => (location.hash = address), `#/${route}`)
    await app.isOn(route)
  }
})

test('a new version counts from the next start', async ({ app, page, folder }) => {
  await app.open('/pages/mine/index')
  await app.sees('修改密码')
  await ready(page)

  // the server changes over: the files of the version before are gone
  const rewrite = async (name: string, from: string | RegExp, to: string) =>
    writeFile(`${folder}/${name}`, (await readFile(`${folder}/${name}`, 'utf8')).replace(from, to))
  const old = (await readdir(`${folder}/assets`)).find(name => /^change-password-.*\.js$/.test(name))!
  await rewrite('index.html', '<html', '<html data-version="next"')
  // The browser installs a new worker only if its script differs. A version of "abc" becomes
  // "nextabc" here.
  await rewrite('worker.js', /version = "/, 'version = "next')
  // The file leaves the worker's list as well as the disk, or the new worker would still name a
  // file that the server no longer has.
  await rewrite('worker.js', `"assets/${old}",`, '')
  await rm(`${folder}/assets/${old}`)
  await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
  const arrived = () =>
    page.evaluate(async () => {
      const { installing, waiting } = await navigator.serviceWorker.ready
      // With neither worker pending, the new one has taken over. Two caches mean that the files of
      // the version before are still kept beside the new ones.
      return !installing && !waiting && (await caches.keys()).length === 2
    })
  await expect.poll(arrived).toBe(true)

  // The server has deleted the file for this page, so the running app can open it only from the
  // older cache.
  await app.tap('修改密码')
  await app.isOn('pages/account/change-password')
  await page.reload()
  await expect(page.locator('html')).toHaveAttribute('data-version', 'next')
})
