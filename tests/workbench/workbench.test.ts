/*
 * Checks the workbench under different rights, on a failing or slow network, and when the shop is
 * changed or the app comes back to the front. Failures are prepared with shop.next for the next
 * call of a route, or with page.route for as long as the route is set. Many tests first wait until
 * the page is filled or the network is quiet, because a leftover call could use up a prepared
 * answer and an empty page would pass a check for absence.
 */
import { expect, test } from '../app'

const figures = 'GET /shop/manage/dashboard/index-new/get-realtimes-data'

test('the workbench follows the rights: shop, store, verifier', async ({ app, page }) => {
  await app.open()
  await app.sees('禾木生活超市', '待办事项', '近7天排行榜', '门店排行', '代客下单')

  await app.open('/pages/dashboard/index', { shop: 101, store: 1001 })
  await app.sees('禾木生活·滨江店', '数据概况', '付款订单数', '全部会员')
  await expect(app.screen.getByText(/代客下单|订单概况|待办事项|门店排行/)).toHaveCount(0)

  await app.open('/pages/dashboard/index', { as: 'clerk', shop: 101 })
  await app.sees('核销', '订单管理')
  await expect(app.screen.getByText(/近7天排行榜|待办事项|商品管理/)).toHaveCount(0)
  await app.tap('核销')
  await app.isOn('pages/verify/index')
  await expect(page).toHaveTitle('核销台')
})

test('a block whose call fails keeps its last figures', async ({ app, page, shop }) => {
  await app.open()
  const card = app.screen.getByRole('region', { name: '实时数据' })
  await expect(card).toContainText('成交额(元)')
  const before = await card.textContent()
  // The first figures are already on screen, so this error meets the call made on the return from
  // the orders.
  shop.next(figures, { body: { error: 7, message: '统计服务繁忙' } })
  await app.tap('订单概况')
  await app.isOn('pages/order/index')
  await page.goBack()
  await expect(app.notice).toHaveText('统计服务繁忙')
  expect(await card.textContent()).toBe(before)
})

test('the menu stays where it is while the blocks around it fill', async ({ app, page }) => {
  const held: (() => Promise<void>)[] = []
  for (const name of ['get-realtimes-data', 'get-backlogs-data'])
    await page.route(`**/${name}*`, route => void held.push(() => route.continue()))
  await app.open()
  const entry = app.screen.getByRole('button', { name: '会员概况' })
  await expect(entry).toBeVisible()
  await expect(app.screen.getByText('待发货订单')).toHaveCount(0)
  // The position is measured while the blocks are still empty, since a later measurement would
  // miss the jump it should find.
  const before = await entry.boundingBox()
  await Promise.all(held.map(answer => answer()))
  await app.sees('成交额(元)', '待发货订单')
  expect(await entry.boundingBox()).toEqual(before)
})

test('the workbench fills itself when the network is back', async ({ app, page }) => {
  await page.route('**/shop/manage/**', route => route.abort())
  await app.open()
  await expect(app.notice).toHaveText('网络异常，请检查您的网络环境')
  await expect(app.screen.getByText('待发货订单')).toHaveCount(0)
  await page.unroute('**/shop/manage/**')
  // The route is lifted first, or the retry would fail again. Going offline and back makes the
  // browser fire its online event, and nothing is tapped or reloaded.
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  await app.sees('禾木生活超市', '待发货订单')
})

test('a lost answer costs the workbench seconds, and no purchase the currency of the shop that was entered', async ({
  app,
  page,
  shop,
}) => {
  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.sees('收银')
  // Calls for the first shop must be over before the failures are set, or they would meet them in
  // place of the shop entered next.
  await page.waitForLoadState('networkidle')
  const lost = '**/api/site/settings/get*'
  // This failure lasts until unroute, so repeated attempts fail too, while the drop below hits a
  // single call.
  await page.route(lost, route => route.fulfill({ status: 502 }))
  shop.next('GET /shop/manage/dashboard/index-new/get-shop-data', 'drop')
  await app.tap('拾光烘焙')
  await app.tap('驰诚汽车服务')
  await app.tap('进入店铺')
  await app.sees('部分数据加载失败', '收银')

  const goods = shop.shops
    .find(({ id }) => id === 104)!
    .goods.find(({ type, options }) => type === 1 && !options.length)!
  for (const entry of ['进销存', '入库管理', '创建入库单', '+扫条码添加商品']) await app.tap(entry)
  await app.scan(goods.product_sn)
  // As long as the currency is unknown, the amount cannot be typed and the purchase cannot be
  // confirmed.
  await expect(app.screen.getByLabel('单件采购金额')).not.toBeEditable()
  await app.tap('确认入库')
  await expect(app.notice).toHaveText('正在读取币种，请稍候')
  await page.unroute(lost)
  // The currency appears without a reload or a tap once the route is lifted, so the settings must
  // have been asked for again.
  await app.sees('美元')
  await expect(app.screen.getByLabel('单件采购金额')).toBeEditable()
})

test('an advertisement comes back until it was opened', async ({ app, page }) => {
  await app.open('/pages/dashboard/index', { ad: true })
  const ad = page.getByRole('dialog', { name: '活动' })
  // Closing does not count as opening, so the advertisement is back after the visit to the orders.
  // After 查看详情 it stays away.
  await ad.getByLabel('关闭').click()
  await app.tap('订单概况')
  await app.isOn('pages/order/index')
  await page.goBack()
  await ad.getByText('查看详情').click()
  await app.isOn('pages/notice/detail')
  await page.goBack()
  // The workbench must be on screen again before the absence of the advertisement means anything.
  await app.sees('待办事项')
  await expect(ad).toHaveCount(0)
})

test('figures are renewed when the app comes back from the background', async ({ app, page, shop }) => {
  await app.open()
  const card = app.screen.getByRole('region', { name: '实时数据' })
  await expect(card).toContainText('成交额(元)')
  await page.waitForLoadState('networkidle')
  shop.next(figures, { body: { error: 0, data: [{ title: '今日成交额', unit: '元', today: '778.90', yday: '1.00' }] } })
  // The document is in fact visible the whole time, so the event looks like the moment of coming
  // back.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(card).toContainText('778.90')
})

test('what answers late changes neither the ranking nor the edition of the shop that was left', async ({
  app,
  page,
  shop,
}) => {
  const held: (() => void)[] = []
  const hold = (path: string) =>
    page.route(
      `**${path}*`,
      async route => {
        // The request is answered by the server at once and the answer is kept, so it holds the
        // state of that moment however late it is delivered.
        const response = await route.fetch()
        await new Promise<void>(resolve => held.push(resolve))
        // The page may have given up the request by now, and the error from answering it must not
        // end the test.
        await route.fulfill({ response }).catch(() => {})
      },
      { times: 1 },
    )
  const release = async (count: number) => {
    await expect.poll(() => held.length).toBe(count)
    // splice empties the list as it hands the answers out, so the next count starts at zero again.
    held.splice(0).forEach(answer => answer())
  }

  await app.open('/pages/dashboard/index', { shop: 102 })
  await app.sees('拾光烘焙')
  await page.waitForLoadState('networkidle')
  await hold('/get-goods-rank')
  await app.screen.getByRole('button', { name: '销量' }).click()
  await expect.poll(() => held.length).toBe(1)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const rank = 'GET /shop/manage/dashboard/index-new/get-goods-rank'
  // The tap asked for the order by total, and that answer is held. The renewal asks by amount and
  // is the newer call, so the late answer must leave 销售额 as the sorted column.
  await expect.poll(() => shop.calls.findLast(call => call.route === rank)?.query.sort).toBe('amount')
  await release(1)
  await expect(app.screen.getByRole('columnheader', { name: '销售额' })).toHaveAttribute('aria-sort', 'descending')

  // the settings of the edition with the plate scanner come after another shop was entered
  await app.open('/pages/dashboard/index', { shop: 104 })
  await app.sees('扫车牌号')
  await page.waitForLoadState('networkidle')
  await hold('/api/site/settings/get')
  // The reload asks for the settings of shop 104 anew, and they are held while another shop is
  // entered.
  await page.reload()
  await app.tap('驰诚汽车服务')
  await app.tap('拾光烘焙')
  await app.sees('收银')
  await release(1)
  await page.waitForLoadState('networkidle')
  await expect(app.screen.getByText('扫车牌号')).toHaveCount(0)
})

test('the goods ranking sorts by the tapped heading', async ({ app, shop }) => {
  await app.open()
  await app.screen.getByRole('button', { name: '销量' }).click()
  await expect(app.screen.getByRole('columnheader', { name: '销量' })).toHaveAttribute('aria-sort', 'descending')
  const asked = shop.calls.filter(call => call.route.endsWith('/get-goods-rank'))
  // Query values arrive as text, hence '7' and not 7.
  expect(asked.at(-1)?.query).toMatchObject({ days: '7', sort: 'total' })
})

test('the trade chart follows the chosen kind, and keeps the last one when its call fails', async ({ app, shop }) => {
  const trade = 'GET /shop/manage/dashboard/index-new/get-trade-data'
  await app.open()
  const card = app.screen.locator('.kx-card', { hasText: '交易概况' })
  await expect(card.locator('#newTradeData')).toHaveAccessibleName(/^付款订单：/)
  await card.scrollIntoViewIfNeeded()

  const choose = async (title: string) => {
    await card.getByRole('button').click()
    const sheet = app.page.getByRole('dialog', { name: '交易概况类型' })
    await sheet.getByText(title, { exact: true }).click()
    await sheet.getByRole('button', { name: '确定' }).click()
  }
  await choose('成交额')
  await expect(card.locator('#newTradeData')).toHaveAccessibleName(/^成交额：/)
  // The expected total is taken from the reply the shop recorded, so the test does not depend on
  // the demo's figures.
  await expect(card).toContainText(`总计： ${shop.calls.findLast(call => call.route === trade)!.reply!.total} 元`)

  shop.next(trade, { body: { error: 7, message: '统计服务繁忙' } })
  await choose('付款会员')
  await expect(app.notice).toHaveText('统计服务繁忙')
  await expect(card.locator('#newTradeData')).toHaveAccessibleName(/^成交额：/)
  // The button must go back with the chart, or it would name 付款会员 above the figures of 成交额.
  await expect(card.getByRole('button')).toHaveText('成交额')
})
