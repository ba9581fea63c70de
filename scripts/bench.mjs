/*
 * Measures load times, transferred code, frame times and memory of the built app in Chromium, and
 * exits with 1 if a limit is missed. It runs from top to bottom: install, build both versions,
 * serve them, then one block for each part of the app. The blocks open a slowed `phone`, drive its
 * pages and report through `line`, which counts the misses. Their order matters, since `signedIn`
 * hands the login and later the chosen shop from one block to the next.
 */
import { gzipSync } from 'node:zlib'
import { installBrowser, installPackages, root } from './setup.mjs'

/**
 * What a person waits for, on a slowed phone: a mid-range processor and a mobile network. Prints one line a figure
 * with its limit where there is one.
 */
installPackages()
// The packages are imported dynamically from here on, because static imports would be resolved
// before the installation has run.
await installBrowser()
const { chromium } = await import('@playwright/test')
const { build, createServer } = await import('vite')
const { findBrowser } = await import('./browser.mjs')

/** `work` is how long the phone's processor takes for the work of `timeWork`, in ms. */
const slow = { work: 240, latency: 100, down: (4 * 1024 * 1024) / 8, up: (1024 * 1024) / 8 }
/**
 * How many figures were over their limit; it decides the exit code.
 */
let missed = 0

/**
 * A value equal to its limit passes, and one without a limit is only reported. The comparison uses
 * the unrounded value: 100.04 is over 100 though it prints as 100.
 */
function line(name, value, unit, most) {
  const over = most !== undefined && value > most
  if (over) missed++
  const limit = most === undefined ? '' : `  (at most ${most})`
  console.log(
    `${over ? '✗' : ' '} ${name.padEnd(58)} ${String(Math.round(value * 10) / 10).padStart(8)} ${unit}${limit}`,
  )
}

console.log('building ...')
// Each of the two servers below needs its build: `dist/app` for the app, `dist/demo` for the
// examples.
await build({ root, logLevel: 'error' })
await build({ root, mode: 'demo', logLevel: 'error' })
/**
 * Serves no pages: it is there to load TypeScript modules into Node, the demo server now and the
 * table of pages at the end, so it must stay open until then.
 */
const vite = await createServer({
  root,
  mode: 'production',
  server: { middlewareMode: true, ws: false },
  logLevel: 'error',
})
const { serveDemo } = await vite.ssrLoadModule('/demo/server.ts')
const { createPlatform, demoPassword } = await vite.ssrLoadModule('/demo/platform.ts')
/**
 * Kept in a variable because a later block changes goods in it, which the running server then
 * hands out.
 */
const shops = createPlatform('large')
const app = await serveDemo(`${root}dist/app`, shops)
const examples = await serveDemo(`${root}dist/demo`, createPlatform('small'))
const browser = await chromium.launch({ executablePath: findBrowser() })

/** How long this machine takes for a piece of work, in ms: usually, since others may work on it too. */
async function timeWork() {
  // This page is not slowed, so the times are those of the machine itself.
  const page = await browser.newPage()
  const times = await page.evaluate(() => {
    const rows = Array.from({ length: 3000 }, (_, id) => ({ id, title: `第 ${id} 行`, price: String(id / 100) }))
    return Array.from({ length: 21 }, () => {
      const started = performance.now()
      const list = document.createElement('ul')
      for (const { id, title, price } of JSON.parse(JSON.stringify(rows))) {
        const row = list.appendChild(document.createElement('li'))
        row.className = `row-${id % 7}`
        row.textContent = `${title}：${Number(price).toFixed(2)}`
      }
      document.body.replaceChildren(list)
      // Asking for the size forces the layout now; otherwise the browser could put it off until
      // after the clock is read.
      list.getBoundingClientRect()
      return performance.now() - started
    })
  })
  await page.close()
  // The median: of 21 sorted times, index 10 has ten on either side, so single outliers don't
  // count.
  return times.sort((one, other) => one - other)[10]
}

/**
 * Opens a fresh context, with an empty cache, as a slowed phone. A machine that needs 40 ms for
 * the work is braked by 240 / 40 = 6; one that needs 300 ms would get 0.8 and is held at 1, since
 * a brake can't make it faster. The returned `loaded` keeps growing as files arrive, so read it at
 * the moment that is meant.
 */
async function phone(storageState) {
  // a slow machine needs less of a brake: the limits mean the same everywhere
  const brake = Math.max(1, slow.work / (await timeWork()))
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    // with all code on the phone nothing is left to measure
    serviceWorkers: 'block',
    storageState,
  })
  const page = await context.newPage()
  /** Tells how long after a step its result is on screen. */
  await page.addInitScript(() => {
    // Looks once a frame whether the result is there, then waits for one more frame so that it can
    // be painted. It has no time limit of its own: `done` has to come true.
    window.since = async (step, done) => {
      const started = performance.now()
      step()
      while (!done()) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
      return performance.now() - started
    }
  })
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  // `heap` reads its figure from this domain, so it has to be enabled for the page.
  await devtools.send('Performance.enable')
  // Throughput is given in bytes per second, hence the division by 8 in `slow`: 4 Mbit/s are
  // 524,288 bytes.
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: slow.latency,
    downloadThroughput: slow.down,
    uploadThroughput: slow.up,
  })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: brake })

  // The event that tells the size has only the request's id, so the address is remembered from the
  // response before it.
  const urls = new Map()
  const loaded = { js: 0, css: 0 }
  devtools.on('Network.responseReceived', ({ requestId, response }) => urls.set(requestId, response.url))
  devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    // The length is what came over the network, compressed where the server compresses. Only
    // addresses that end in `.js` or `.css` count.
    const kind = /\.(js|css)$/.exec(urls.get(requestId) ?? '')?.[1]
    if (kind) loaded[kind] += encodedDataLength / 1024
  })
  return { context, page, devtools, loaded }
}

/** What has just appeared takes no tap yet. */
async function tap(target) {
  await target.waitFor()
  await target.page().waitForFunction(() => !document.querySelector('[data-surface=new]'))
  await target.click()
}

/** Runs a step and tells how long it took until the text was on the page on screen. */
async function until(page, text, step) {
  // The clock starts before the step and the step is awaited, so a navigation counts in full.
  const started = performance.now()
  await step()
  await page.locator('.page:visible').getByText(text).first().waitFor()
  return performance.now() - started
}

/** Scrolls a page for a while and tells the longest pause between two frames. */
const scroll = (page, steps, by) =>
  page
    .locator('.page:visible [data-scroller]')
    .last()
    .evaluate(
      async (element, { steps, by }) => {
        let longest = 0
        let last = performance.now()
        // One scroll for each frame, so 600 steps of 400 move up to 240,000 pixels, and the work a
        // scroll causes shows in the gap that follows it.
        for (let i = 0; i < steps; i++) {
          element.scrollBy(0, by)
          await new Promise(requestAnimationFrame)
          const now = performance.now()
          longest = Math.max(longest, now - last)
          last = now
        }
        return longest
      },
      { steps, by },
    )

/**
 * Scrolls a list of cards until so many have been loaded, or for two minutes: a busy machine may not come so far. Tells
 * how many there are, and what 99 of 100 frames took at most.
 */
async function scrollThrough(page, orders, step) {
  const { pages, frame } = await page
    .locator('.page:visible [data-scroller]')
    .last()
    .evaluate(
      async (element, { wanted, step }) => {
        const frames = []
        const started = performance.now()
        const loaded = () => element.querySelectorAll('[data-page]').length
        let last = started
        // A loaded page of the list stands for five orders: 1,000 orders are 200 elements with
        // `data-page`.
        while (loaded() < wanted && last - started < 120000) {
          element.scrollBy(0, step)
          await new Promise(requestAnimationFrame)
          const now = performance.now()
          frames.push(now - last)
          last = now
        }
        // The numeric sort puts the longest frames last; of 200 frames index 198 is taken, which
        // leaves one slower frame out of account.
        return { pages: loaded(), frame: frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.99)] }
      },
      { wanted: orders / 5, step },
    )
  return { orders: pages * 5, frame }
}

async function heap(devtools) {
  // Garbage goes first, so that the figure holds only what the page still refers to.
  await devtools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devtools.send('Performance.getMetrics')
  return metrics.find(metric => metric.name === 'JSHeapUsedSize').value / 1024 / 1024
}

/**
 * Cookies and storage of the last context that was saved; a new phone starts from them.
 */
let signedIn
{
  const { context, page, loaded } = await phone()
  line(
    'sign-in page usable after',
    await until(page, '商家登录', () => page.goto(`${app.url}/#/pages/account/login`)),
    'ms',
  )
  // Read before anything is typed or tapped, since later steps may load more code.
  line('JavaScript before the sign-in page', loaded.js, 'KB', 60)
  line('CSS before the sign-in page', loaded.css, 'KB', 10)

  await page.getByPlaceholder('请输入登录帐号').fill('owner')
  await page.getByPlaceholder('请输入登录密码').fill(demoPassword)
  await tap(page.getByRole('checkbox'))
  await tap(page.getByRole('button', { name: '立即登录' }))
  await tap(page.getByText('拾光烘焙'))
  await page.locator('.page:visible').getByText('常用功能').waitFor()
  // Saved only once the workbench shows, so that the login and the chosen shop are both in it.
  signedIn = await context.storageState()
  await context.close()

  // A new context has the login but no cached files, which makes this start a cold one.
  const cold = await phone(signedIn)
  const opened = await until(cold.page, '成交额(元)', () => cold.page.goto(app.url))
  line('workbench with its first figures, cold start', opened, 'ms')
  line('JavaScript up to the workbench', cold.loaded.js, 'KB', 110)
  const trips = await cold.page.evaluate(() => {
    const entries = performance.getEntriesByType('resource')
    const figures = entries.find(entry => entry.name.includes('get-realtimes-data'))
    // its own file comes together with the ones that all pages need
    const code = entries.filter(({ name, responseEnd }) => /\.js$/.test(name) && responseEnd < figures.startTime)
    // From the end of the last script that was there before the request to the end of the reply.
    // At a latency of 100 ms, a gap of 250 ms is 2.5 round trips; the processor's time in between
    // counts too.
    return figures.responseEnd - Math.max(...code.map(entry => entry.responseEnd))
  })
  line('round trips from its code to its first figures', trips / slow.latency, '', 3)
  line(
    'workbench with its first figures, next start',
    await until(cold.page, '成交额(元)', () => cold.page.reload()),
    'ms',
  )

  // The page is opened once and left again, so that its code is loaded and the second opening
  // measures the drawing.
  await tap(cold.page.locator('.page:visible').getByText('全部会员'))
  await cold.page.locator('[data-route="pages/member/list"]:visible').waitFor()
  await cold.page.goBack()
  await cold.page.locator('.page:visible').getByText('全部会员').waitFor()
  await cold.page.waitForLoadState('networkidle')
  // Click and clock both run inside the page, so the time Playwright needs to talk to the browser
  // stays out of the figure.
  const again = await cold.page.evaluate(async () => {
    const button = [...document.querySelectorAll('.page nav.menu button')].find(one =>
      one.textContent.includes('全部会员'),
    )
    return window.since(
      () => button.click(),
      () => document.querySelector('[data-route="pages/member/list"]'),
    )
  })
  line('a page that was open before draws after', again, 'ms', 100)
  await cold.context.close()
}

{
  const { context, page, devtools } = await phone(signedIn)
  await page.goto(`${app.url}/#/pages/shop/list`)
  await tap(page.getByText('禾木生活超市'))
  await tap(page.getByText('进入店铺'))
  await tap(page.getByRole('dialog', { name: '活动' }).getByLabel('关闭'))
  // the workbench's chart is there: what is measured is the list alone
  await page.waitForLoadState('networkidle')
  // Handed to `until` as its step, so the wait for a tappable button is part of the time.
  const open = () => tap(page.locator('.page:visible').getByText('订单管理', { exact: true }))
  line('order list with its first orders', await until(page, '更多操作', open), 'ms')
  const trips = await page.evaluate(() => {
    const entries = performance.getEntriesByType('resource')
    // The last script asked for by now is taken as the list's own code; the gap from its end to
    // the end of the reply is counted in latencies, as for the workbench.
    const code = entries.filter(entry => /\/assets\/.*\.js/.test(entry.name)).at(-1)
    const orders = entries.find(entry => entry.name.includes('/order/list/all'))
    return orders.responseEnd - code.responseEnd
  })
  line('round trips from its code to its first orders', trips / slow.latency, '', 3)

  const { orders, frame } = await scrollThrough(page, 1000, 300)
  line(`99 of 100 frames through ${orders} orders within`, frame, 'ms', 100)
  // At most 60 articles may be in the document after about a thousand orders were loaded, so the
  // limit fails if the list keeps all its cards drawn.
  line('orders that the page holds then', await page.locator('.page:visible article').count(), '', 60)
  line('memory then', await heap(devtools), 'MB')
  // Only memory is measured from here on, so both brakes come off to get through 5,000 orders
  // sooner; -1 means no limit on throughput.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 0,
    downloadThroughput: -1,
    uploadThroughput: -1,
  })
  const all = await scrollThrough(page, 5000, 5000)
  line(`memory with ${all.orders} orders`, await heap(devtools), 'MB', 100)
  // Saved again because the shop has changed: the next block looks for its goods in the one
  // entered here.
  signedIn = await context.storageState()
  await context.close()
}

{
  const { context, page } = await phone(signedIn)
  // Changes the goods in the server's own memory, before the page asks for it: one specification
  // with 200 items, and for each item a copy of the first option that names the item's id. That
  // gives a form of the size to be measured.
  const goods = shops.shops.find(shop => shop.name === '禾木生活超市').goods.find(one => one.options.length)
  const [option] = goods.options
  const items = Array.from({ length: 200 }, (_, index) => ({ id: index + 1, title: `第 ${index + 1} 种` }))
  goods.specs = [{ id: 1, title: '种类', items }]
  goods.options = items.map(({ id, title }) => ({ ...option, id, title, specs: String(id) }))

  await page.goto(`${app.url}/#/pages/goods/list`)
  await page.getByRole('textbox').first().fill(goods.title)
  await page.getByRole('textbox').first().press('Enter')
  await page.locator('.page:visible article').getByText(goods.title).waitFor()
  await page.waitForLoadState('networkidle')
  const form = await page.evaluate(async title => {
    // Also serves as the test for the form being there: a count of 0 is falsy and keeps `since`
    // waiting.
    const rows = () => document.querySelectorAll('[data-route="pages/goods/edit"] .kx-cell').length
    // Finds the innermost element with the title; its click bubbles up to the card around it.
    const line = [...document.querySelectorAll('.page article *')].find(
      one => !one.children.length && one.textContent.includes(title),
    )
    await window.since(() => line.click(), rows)
    const reply = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('/goods/edit?'))
    // Counted from the end of the reply, not from the click, so the network is left out.
    return { rows: rows(), drawn: performance.now() - reply.responseEnd }
  }, goods.title)
  line(`the form of a goods, ${form.rows} rows, draws after its reply within`, form.drawn, 'ms', 300)

  /** The slowest of ten letters, each until it is on screen with all that hangs on it. */
  const typing = field =>
    field.evaluate(async input => {
      let slowest = 0
      for (let typed = 1; typed <= 10; typed++) {
        const type = () => {
          // Setting the value by script fires no event, so the form learns of the letter only
          // through the one dispatched here.
          input.value = String(typed)
          input.dispatchEvent(new Event('input', { bubbles: true }))
        }
        // True at once, so `since` waits for just one animation frame after the event.
        const shown = () => true
        slowest = Math.max(slowest, await window.since(type, shown))
      }
      return slowest
    })
  line(
    'a letter typed in it is there after',
    await typing(page.getByRole('textbox', { name: '商品名称', exact: true })),
    'ms',
    100,
  )
  await tap(page.locator('.page:visible').getByText('子规格详情'))
  const price = page.locator('.page:visible').getByPlaceholder('请填写售卖价')
  // With the last price field there, all options are drawn before the typing is timed.
  await price.last().waitFor()
  line(`and in the prices of its ${items.length} options`, await typing(price.first()), 'ms', 100)
  await context.close()
}

{
  // The examples come from the other server, so no login is handed over.
  const { context, page, devtools } = await phone()
  await until(page, '第 1 行', () => page.goto(`${examples.url}/#/pages/examples?name=lists`))
  line('longest frame while scrolling through 5,000 rows', await scroll(page, 600, 400), 'ms', 100)
  line('rows that the page holds then', await page.locator('.page:visible .kx-cell').count(), '', 300)
  line('memory then', await heap(devtools), 'MB')
  await context.close()
}

{
  const { context, page } = await phone()
  await until(page, '三千家门店', () => page.goto(`${examples.url}/#/pages/examples?name=pickers`))
  const { opened, found } = await page.evaluate(async () => {
    const sheet = () => document.querySelector('[role=dialog]')
    const button = [...document.querySelectorAll('.kx-cell')].find(one => one.textContent.includes('三千家门店'))
    // The dialog doesn't exist before the click, hence the `?.`; the entry numbered 2000 tells
    // that the list has been filled.
    const opened = await window.since(
      () => button.click(),
      () => sheet()?.textContent.includes('第 2000 号门店'),
    )
    const field = sheet().querySelector('input')
    field.value = '2999'
    // The search text is entered before the clock starts; only submitting it and drawing the match
    // are timed.
    field.dispatchEvent(new Event('input'))
    const found = await window.since(
      () => field.form.requestSubmit(),
      () => sheet().textContent.includes('第 2999 号门店'),
    )
    return { opened, found }
  })
  line('a picker with 3,000 entries opens after', opened, 'ms', 200)
  line('and has searched them after', found, 'ms', 100)
  await context.close()
}

{
  /** The share of one page of the table in the first load: a build without the table against the real one. */
  const main = async plugins => {
    // Nothing is written, so the builds being served stay as they are; the chunks are taken from
    // memory.
    const { output } = await build({
      root,
      logLevel: 'error',
      build: { write: false, rolldownOptions: { output: { codeSplitting: true } } },
      plugins,
    })
    // The chunk is found by the module it contains, since its file name may differ between the
    // builds. Assets have no `moduleIds`, hence the `?.`.
    const table = output.find(chunk => chunk.moduleIds?.some(id => id.endsWith('/src/pages.ts')))
    return gzipSync(table.code).length
  }
  const small = {
    name: 'one-page',
    enforce: 'pre',
    // Runs before other transforms, so that the patterns meet the source as written. One cuts the
    // table down to the index page, the other the glob to that page's file. A pattern that no
    // longer matches changes nothing and raises no error, so keep both in step with
    // `src/pages.ts`.
    transform(code, id) {
      if (!id.endsWith('/src/pages.ts')) return undefined
      return code
        .replace(/(const directories[^=]*= \[)[\s\S]*?\n\]\n/, "$1['index', { index: ['', { isEntry: true }] }]]\n")
        .replace(
          /import\.meta\.glob<[\s\S]*?\]\)/,
          "import.meta.glob<{ default: Component }>(['./pages/index/index.vue'])",
        )
    },
  }
  const rows = (await vite.ssrLoadModule('/src/pages.ts')).routeTable.length
  // The difference in compressed size is spread over all routes: 3,000 bytes over 60 routes would
  // be 50 each, within the limit of 60.
  line('one page of the table in the first load', ((await main([])) - (await main([small]))) / rows, 'bytes', 60)
}

await browser.close()
await Promise.all([app.close(), examples.close(), vite.close()])
console.log(missed ? `\n${missed} over the limit` : '\nall within their limits')
// Tells a calling script whether a limit was missed, and ends the process even if something still
// holds it open.
process.exit(missed ? 1 : 0)
