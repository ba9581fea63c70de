/*
 * Scrolls long lists in a real browser and checks how pages of rows are loaded, dropped, renewed
 * and tried again. The elements marked data-page are the wrappers of such pages: they stay when
 * their rows are dropped, so counting wrappers shows how much was loaded and counting rows shows
 * how much is kept. Scrolling and touches are sent by script, and several steps repeat or pause
 * because loading goes on in between.
 */
import { expect, test } from '../app'

test('a list of 5,000 rows keeps a bounded number of them in the page', async ({ app, page }) => {
  await app.open('/pages/examples?name=lists')
  await app.sees('第 1 行')
  const scroller = app.screen.locator('[data-scroller]')
  // Goes down by up to 80,000 pixels in all, with a pause after each step in which the next page
  // can load.
  for (let i = 0; i < 40; i++) {
    await scroller.evaluate(element => element.scrollBy(0, 2000))
    await page.waitForTimeout(60)
  }
  expect(await page.locator('[data-page]').count()).toBeGreaterThan(30)
  // More than 30 pages have come by now, so a bound on the rows proves that those far away were
  // removed.
  expect(await app.screen.locator('.kx-cell').count()).toBeLessThan(200)

  await scroller.evaluate(element => element.scrollTo(0, 0))
  await app.sees('第 1 行')

  const search = app.screen.getByRole('textbox')
  await search.fill('第 4999')
  await search.press('Enter')
  await app.sees('第 4999 行', '已经到底了')
})

test('rows that are dropped far from the screen leave their room, the gap above them too', async ({ app }) => {
  await app.open('/pages/order/list')
  const second = app.screen.locator('[data-page="2"]')
  // The function runs in the browser and cannot see the test's variables, so the position is
  // passed in as an argument.
  const scrollTo = (top: number) =>
    app.screen
      .locator('[data-scroller]')
      .last()
      .evaluate((element, top) => element.scrollTo(0, top), top)
  await app.sees('更多操作')
  await scrollTo(1e6)
  await expect(second).toBeAttached()
  const place = () => second.evaluate((element: HTMLElement) => element.offsetTop)
  const before = await place()
  // The end moves down as further pages load, so one jump may not get far enough from page 1. The
  // short inner timeout lets the next jump follow soon.
  await expect(async () => {
    await scrollTo(1e6)
    await expect(app.screen.locator('[data-page="1"] > *')).toHaveCount(0, { timeout: 500 })
  }).toPass()
  // Page 2 would move up if the emptied page 1, or the gap above it, had lost its height.
  expect(await place()).toBe(before)
})

test('a list is renewed when it is pulled down from its top', async ({ app, page }) => {
  await app.open('/pages/examples?name=lists')
  await app.sees('首页加载了 1 次，下拉可刷新')
  const phone = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 200, y }] })
  async function drag(from: number, to: number) {
    await touch('touchStart', from)
    // Eight steps make it a drag and not a jump: from 300 to 380 the finger moves 10 pixels at a
    // time.
    for (let step = 1; step <= 8; step++) await touch('touchMove', from + ((to - from) * step) / 8)
    await touch('touchEnd')
  }
  // None of the next three drags may reload: the first is too short, the second goes upwards, and
  // the third starts while the list is scrolled down.
  await drag(300, 380)
  await drag(500, 300)
  await app.screen.locator('[data-scroller]').evaluate(element => element.scrollTo(0, 600))
  await drag(300, 500)
  await app.screen.locator('[data-scroller]').evaluate(element => element.scrollTo(0, 0))
  // Gives a wrongly started reload time to show, since the old text alone would match at once.
  await page.waitForTimeout(200)
  await app.sees('首页加载了 1 次，下拉可刷新')
  await drag(300, 500)
  await app.sees('首页加载了 2 次，下拉可刷新', '第 1 行')
})

test('a page of rows that failed comes when the end is reached once more, without a storm of calls', async ({
  app,
  page,
}) => {
  let down = true
  let asked = 0
  // The word boundary keeps page=20 and the like from being counted as page 2.
  await page.route(/\/order\/list\/all\?.*page=2\b/, call => {
    asked++
    return down ? call.abort() : call.continue()
  })
  await app.open('/pages/order/list')
  await app.sees('更多操作')
  const scrollTo = (top: number) =>
    app.screen
      .locator('[data-scroller]')
      .last()
      .evaluate((element, top) => element.scrollTo(0, top), top)
  await scrollTo(1e6)
  await app.sees('加载失败，点击重试')
  await page.waitForTimeout(500)
  const before = asked
  // Half a second at the end of the list may cost one or two calls, but not a steady stream of
  // them.
  expect(before).toBeLessThan(3)

  await scrollTo(0)
  await page.waitForTimeout(100)
  await scrollTo(1e6)
  // Leaving the end and coming back must cause exactly one new call.
  await expect.poll(() => asked).toBe(before + 1)
  await app.sees('加载失败，点击重试')

  down = false
  await scrollTo(0)
  await page.waitForTimeout(100)
  await scrollTo(1e6)
  await expect(app.screen.locator('[data-page="2"]')).toBeAttached()
})

test('a list goes on loading on a phone that is too busy to tell each change at once', async ({ app, page }) => {
  // Runs before the page's own scripts, so the observers they create are already the slow ones.
  await page.addInitScript(() => {
    const { IntersectionObserver } = window
    window.IntersectionObserver = class extends IntersectionObserver {
      constructor(tell: IntersectionObserverCallback, options?: IntersectionObserverInit) {
        let held: IntersectionObserverEntry[] = []
        super((changes, observer) => {
          // The first change starts the timer and later ones join it, so the page hears of them
          // together, 200 milliseconds late. Taking them out with splice lets the next change
          // start a new timer.
          if (!held.length) setTimeout(() => tell(held.splice(0), observer), 200)
          held = held.concat(changes)
        }, options)
      }
    }
  })
  await app.open('/pages/examples?name=lists')
  await app.sees('第 1 行')
  const pages = app.screen.locator('[data-page]')
  await expect(async () => {
    await app.screen.locator('[data-scroller]').evaluate(element => element.scrollBy(0, 1500))
    // Scrolling goes on about every 40 milliseconds, well ahead of the delayed reports, and
    // loading must still get past 12 pages.
    expect(await pages.count()).toBeGreaterThan(12)
  }).toPass({ intervals: [40], timeout: 20000 })
})
