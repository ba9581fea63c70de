import { test as base, expect } from '@playwright/test'
import type { Locator, Page, Request } from '@playwright/test'
import { createPlatform, demoPassword } from '../demo/platform'
import type { Platform } from '../demo/platform'
import { serveDemo } from '../demo/server'
import type { DemoServer } from '../demo/server'

export interface Place {
  /** the account's name; nobody is signed in when empty */
  as?: string
  shop?: number
  store?: number
  /** the workbench's advertisement was not seen before */
  ad?: boolean
}

const soon = expect.configure({ timeout: 100 })

/** The app on a phone-sized screen, and what a person does with it. */
export class App {
  private readonly unanswered = new Set<Request>()

  constructor(
    readonly page: Page,
    private readonly platform: Platform,
    readonly url: string,
  ) {
    page.on('request', call => this.unanswered.add(call))
    page.on('requestfinished', call => this.unanswered.delete(call))
    page.on('requestfailed', call => this.unanswered.delete(call))
  }

  /** How long the app looks for what a lost call has done. */
  readonly search = { timeout: 15000 }

  /** The page on screen: the ones below it stay in the document. */
  get screen(): Locator {
    return this.page.locator('.page:visible')
  }

  /** The toast or the loading indicator. */
  get notice(): Locator {
    return this.page.getByRole('status')
  }

  /** Opens an address as a person who has signed in and chosen a shop before. */
  async open(path = '/pages/dashboard/index', place: Place = {}) {
    // what is open may still write
    if (this.page.url() !== 'about:blank') await this.page.goto(`${this.url}/icon.svg`)
    const storage = await this.enter({ as: 'owner', shop: 101, ...place })
    const setup = await this.page.addInitScript(entries => {
      if (window !== top) return
      localStorage.clear()
      entries.forEach(([key, value]) => localStorage.setItem(key, value))
    }, storage)
    await this.page.goto(`${this.url}/#${path}`)
    await setup.dispose()
  }

  private async enter({ as, shop, store, ad }: Place): Promise<[string, string][]> {
    const account = this.platform.accounts.find(one => one.account === as)
    if (!account) return []
    const session = this.platform.openSession(account.uid, shop, store)
    const ask = async (route: string) =>
      (await this.platform.handle(route, { query: {}, headers: { 'session-id': session.id } })) as Record<
        string,
        object
      >
    const underscored = (perms: object = {}) =>
      Object.fromEntries(Object.entries(perms).map(([key, flag]) => [key.replaceAll('.', '_'), flag]))
    const record = { uid: account.uid, is_merch: account.is_merch }
    const entries: Record<string, unknown> = {
      sessionId: session.id,
      isLogin: true,
      loginInfo: record,
      isMerch: account.is_merch,
    }
    const place = this.platform.shops.find(one => one.id === shop)
    if (place && !ad) entries[`open_adv_${place.notices[1]?.id}`] = true
    if (place) {
      const perms = await ask('GET /shop/manage/perm/get')
      Object.assign(entries, {
        shopId: shop,
        isVerification: place.staff.find(right => right.uid === account.uid)?.is_verification ?? 0,
        app_perms: (await ask('POST /shop/apps/manage/perm/has')).list,
        user_perms: underscored(store ? perms.store_perms : perms.prems),
      })
    }
    const storeInfo = place?.stores.find(one => one.id === store)
    if (storeInfo)
      Object.assign(entries, {
        isMultistore: 1,
        storeId: store,
        storeInfo,
        storeName: storeInfo.store_name,
        store_perms: underscored((await ask('GET /shop/apps/store/store/index/power')).power),
      })
    this.platform.calls.length = 0
    return Object.entries(entries).map(([key, value]) => [key, JSON.stringify(value)])
  }

  async signIn(account = 'owner', password = demoPassword) {
    await this.page.getByPlaceholder('请输入登录帐号').fill(account)
    await this.page.getByPlaceholder('请输入登录密码').fill(password)
    await this.page.getByRole('checkbox').check()
    await this.page.getByRole('button', { name: '立即登录' }).click()
  }

  /** Taps what bears this text on the page on screen. */
  async tap(text: string | RegExp) {
    await this.screen
      .getByText(text, { exact: typeof text === 'string' })
      .first()
      .click()
  }

  /** Taps as somebody who knows the place, and doesn't look whether something else has come there. */
  async finger(button: Locator) {
    await button.click({ trial: true })
    const { x, y, width, height } = (await button.boundingBox())!
    return () => this.page.touchscreen.tap(x + width / 2, y + height / 2)
  }

  async sees(...texts: (string | RegExp)[]) {
    for (const text of texts) await expect(this.screen.getByText(text).first()).toBeVisible()
  }

  async isOn(route: string) {
    await expect(this.screen).toHaveAttribute('data-route', route)
  }

  /** Answers the dialog in front with one of its buttons. */
  async answer(button: string) {
    await this.page.getByRole('alertdialog').getByRole('button', { name: button, exact: true }).click()
  }

  /** Types as a person does who comes to the field: a finger's tap, then keys. An empty text is the delete key. */
  async type(field: Locator, text: string | number) {
    await field.blur()
    await field.tap()
    if (text === '') await this.page.keyboard.press('Backspace')
    else await this.page.keyboard.type(String(text))
  }

  /** Scans a code on a device without a camera, where the open scanner takes a typed one. */
  async scan(code: string) {
    await this.page.getByPlaceholder('请输入编码').fill(code)
    await this.page.getByPlaceholder('请输入编码').press('Enter')
  }

  /** Lets the app's clock run ahead until this holds: a person would wait for it. */
  async later(holds: (soon: typeof expect) => Promise<unknown>) {
    await this.page.clock.install()
    await expect(async () => {
      // on a busy machine the app would give up what is about to be answered
      for (let tries = 0; this.unanswered.size && tries < 20; tries++) await this.page.waitForTimeout(50)
      await this.page.clock.runFor(500)
      await holds(soon)
    }).toPass({ intervals: [50], timeout: this.search.timeout })
  }

  /** Lets time pass in the app, to see that nothing comes. `page.clock.install()` stands first in such a test. */
  async pass(ms: number) {
    await this.page.clock.runFor(ms)
    // what is on its way arrives in real time
    await this.page.waitForTimeout(300)
  }

  /** A slow line: what is read comes `ms` late, as it stood when it was asked for. Changes are answered at once. */
  async readsLate(ms = 2500) {
    await this.page.route(/\/(api|shop|utility)\//, async route => {
      if (route.request().method() !== 'GET') return route.fallback()
      try {
        const response = await route.fetch()
        await new Promise(resolve => setTimeout(resolve, ms))
        await route.fulfill({ response })
      } catch {
        // its page has gone meanwhile
      }
    })
  }

  /** A picture of the screen under test-results/pictures, to be looked at. */
  async picture(name: string) {
    await this.page.screenshot({ path: `test-results/pictures/${name}.png` })
  }
}

/** People look before they tap: what has just appeared takes no tap yet. */
function lookFirst(page: Page) {
  const locator = Object.getPrototypeOf(page.locator('body')) as Locator & { looks?: true }
  if (locator.looks) return
  locator.looks = true
  for (const name of ['click', 'dblclick', 'tap', 'check', 'uncheck'] as const) {
    const act = locator[name]
    locator[name] = async function (this: Locator, options?: object) {
      // what is there at the first look may be a dialog that goes, before one that comes
      for (let look = 0; look < 2; look++) {
        await this.waitFor()
        await this.page().waitForFunction(() => !document.querySelector('[data-surface=new]'))
      }
      await act.call(this, options)
    }
  }
}

/** A clock that is installed while the app runs would leave it the timers of before, and no way to end them. */
function keepOldTimersEndable() {
  for (const name of ['clearTimeout', 'clearInterval'] as const) {
    const end = window[name].bind(window)
    let current = end
    Object.defineProperty(window, name, {
      get: () => current,
      set: (installed: typeof end) => {
        current = id => {
          end(id)
          installed(id)
        }
      },
    })
  }
}

/** `shop` is the platform behind the app, fresh for each test: its records, its log of calls, its faults. */
export const test = base.extend<{ shop: Platform; app: App; server: DemoServer }>({
  shop: async ({}, use) => {
    await use(createPlatform())
  },
  server: async ({ shop }, use) => {
    const server = await serveDemo('dist/demo', shop)
    await use(server)
    await server.close()
  },
  app: async ({ page, shop, server }, use) => {
    lookFirst(page)
    await page.addInitScript(keepOldTimersEndable)
    const errors: unknown[] = []
    page.on('pageerror', error => errors.push(error))
    page.on('console', message => {
      const text = message.text()
      // the sanitiser's own copy of a text names the handlers that it takes out, and the trace reads the page's pictures
      const known = /inline event handler|^Connecting to 'blob:/.test(text)
      if (text.includes('Content Security Policy') && !known) errors.push(text)
      // a tap that leads to no page does nothing else
      if (/page ".*" is not found/.test(text)) errors.push(text)
      // what a page throws while it is drawn or answers a tap; the app's own messages begin with a word of theirs
      if (message.type() === 'error' && /^\w*Error\b(?!: Failed to fetch)/.test(text)) errors.push(text)
    })
    page.on('response', reply => {
      if (reply.status() === 404 && reply.url().includes('/attachment/demo/')) errors.push(`missing: ${reply.url()}`)
    })
    await use(new App(page, shop, server.url))
    expect(errors).toEqual([])
  },
})

export { expect }
