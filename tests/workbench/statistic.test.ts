/*
 * Compares the figures on the statistics pages with one another, with the simulated shop's answers
 * and with the queries it recorded. Ranges are set by tapping the date filter or through
 * chooseDays, which goes to the filter by its address. Records are changed before the page that
 * should show them is opened.
 */
import { expect, test } from '../app'
import type { App } from '../app'
import { daysAgo } from '../../demo/random'

const trade = 'GET /shop/manage/statistics/trade'

/** Answers the page on screen with a range of its own, as from the date filter. */
async function chooseDays(app: App, start: string, end: string) {
  const address = `#/pages/statistic/select-date?current=custom&start=${start}&end=${end}`
  // Setting the hash does not load the document again, so the running app and the page that waits
  // for the range are kept.
  await app.page.evaluate(hash => (location.hash = hash), address)
  await app.sees('开始日期', start)
  await app.tap('确定')
}

test('workbench, overview and single days tell the same figures', async ({ app, shop }) => {
  await app.open()
  const realtime = app.screen.getByRole('region', { name: '实时数据' })
  await expect(realtime).toContainText('成交额(元)')
  const amount = /\d+\.\d\d/.exec((await realtime.textContent())!)![0]
  await app.tap('数据统计')
  await app.sees('累计总成交额', amount)
  await app.tap('成交额 (元)')
  await app.sees('所选日期总成交额', amount)

  await app.tap('筛选日期')
  await app.tap('近7日')
  await app.tap('确定')
  await expect(app.screen.locator('.kx-cell', { hasText: /^\d{4}-/ })).toHaveCount(7)
  // The shop is asked directly for the same seven days, as a figure to compare with. A Map keeps
  // the order of insertion, so the last key is the session added last.
  const week = await shop.handle('GET /shop/manage/dashboard/index-new/get-trade-data', {
    query: { days: 7, type: 'orderPrice' },
    headers: { 'session-id': [...shop.sessions.keys()].at(-1) },
  })
  await app.sees((week as { total: string }).total)
})

test('days chosen the wrong way round count the right way, and a failed load can be repeated', async ({
  app,
  shop,
}) => {
  await app.open('/pages/statistic/detail?type=order&store=0')
  await app.sees('所选日期总付款订单数')
  // The failure is prepared after the page has loaded, so it hits the call for the new range and
  // not the first one.
  shop.next(trade, 'drop')
  await chooseDays(app, '2026-05-03', '2026-05-01')
  await app.sees('2026-05-01 ~ 2026-05-03')
  await app.tap('重新加载')
  // The day in the middle proves that the range was filled after its ends were swapped.
  await app.sees(/^2026-05-02$/)
  expect(shop.calls.findLast(call => call.route === trade)!.query).toMatchObject({
    start: '2026-05-01',
    end: '2026-05-03',
  })
})

test('a store’s own range spans 90 days at most', async ({ app }) => {
  await app.open('/pages/statistic/detail?type=price&store=1', { store: 1001 })
  await app.sees('近7日')
  // January to March 2026 have 31 + 28 + 31 = 90 days. From 01-01, 04-02 is therefore 91 days away
  // and refused, while 04-01 is exactly 90 and accepted.
  await chooseDays(app, '2026-01-01', '2026-04-02')
  await expect(app.notice).toHaveText('查询日期间隔最大90天')
  await app.sees('近7日')
  await chooseDays(app, '2026-01-01', '2026-04-01')
  await app.sees('2026-01-01 ~ 2026-04-01')
})

test('verifiers are ranked, searched and sorted; a ranking leads on', async ({ app, shop }) => {
  const handed = shop.shops[0]!.writeOffs.find(one => 'pay_price' in one.of && one.user.startsWith('小周'))!
  Object.assign(handed, { store_id: 1001, time: `${daysAgo(1)} 10:00:00` })
  await app.open('/pages/statistic/index', { store: 1001 })
  await app.tap('核销员业绩')
  await app.sees('小周（核销员）', '13800000002')
  await app.tap('筛选日期')
  await app.tap('排序方式')
  await app.page.getByRole('dialog', { name: '排序方式' }).getByText('核销订单数').click()
  await app.page.getByRole('dialog', { name: '排序方式' }).getByText('确定').click()
  await app.tap('确定')
  await app.isOn('pages/statistic/achievement')
  const ranked = () => shop.calls.findLast(call => call.route.endsWith('/verify-rank'))?.query
  await expect.poll(ranked).toMatchObject({ sort: 'order_count', by: 'desc', page: '1' })
  await app.screen.getByRole('textbox').fill('林晓')
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('暂无核销业绩')

  const paid = shop.shops[0]!.orders.find(one => one.status === '3')!
  // Midnight today is never in the future, whatever the hour at which the test runs.
  Object.assign(paid, { pay_time: `${daysAgo(0)} 00:00:00`, pay_price: '88.00' })
  await app.open('/pages/statistic/toper?type=vip')
  await app.sees('付款金额(元)')
  await app.screen.getByRole('row').filter({ hasText: '.00' }).first().click()
  await app.isOn('pages/member/detail')
})
