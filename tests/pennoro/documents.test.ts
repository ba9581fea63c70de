/*
 * Drives the stock pages in a browser and compares what they show with the demo platform behind
 * them. As a rule a test reads the stock first, fills a draft by scan or by hand, posts it, then
 * checks notice, lists and stock against the starting figures. On the way `shop.next`, a held
 * route or a direct change to the demo data plays a bad line or a colleague. Such a fault has to
 * be set before the tap that sends the request, or it comes too late.
 */
import { expect, test } from '../app'
import { moved, rowOf } from '../../demo/goods/stock'
import { postDocument } from '../../demo/pennoro/documents'
import { card, named, post, scan, stockOf, typeInto } from './steps'

const pennoro = '/shop/apps/pennoro/manage'

test('goods arrive by scan and by hand, one breaks, one is missing, and every list tells the same', async ({
  app,
  page,
  shop,
}) => {
  test.slow()
  const coffee = named(shop, '云南小粒咖啡豆')
  const apples = named(shop, '红富士苹果')
  // The pair is real stock, then sale stock, so `sold` is what can still be sold. Both are the
  // base of the sums below.
  const [beans, sold] = stockOf(shop, coffee)
  const [kilos] = stockOf(shop, apples)

  await app.open('/pages/pennoro/index')
  const total = async () => Number(await app.screen.getByText('实际总库存').locator('..').locator('strong').innerText())
  await expect.poll(total).toBeGreaterThan(0)
  const before = await total()

  await app.tap('入库管理')
  await app.tap('创建入库单')
  await scan(app, coffee.product_sn)
  await typeInto(app, '咖啡豆', '单件采购金额', '40.5')
  await scan(app, coffee.product_sn)
  await expect(card(app, '咖啡豆').getByLabel('入库数量')).toHaveValue('2')
  await app.tap('+手动添加商品')
  // taken out and put back, it is the line that was begun
  for (const ticked of ['false', 'true']) {
    await page.getByRole('checkbox', { name: '咖啡豆' }).click()
    await expect(page.getByRole('checkbox', { name: '咖啡豆' })).toHaveAttribute('aria-checked', ticked)
  }
  await app.screen.getByPlaceholder('搜索商品名称').fill('苹果')
  await app.screen.getByPlaceholder('搜索商品名称').press('Enter')
  await page.getByRole('checkbox', { name: '红富士苹果' }).click()
  await app.tap('添加至入库单')
  await app.tap('确认入库')
  // A goods picked by hand starts without a quantity, unlike a scanned one, so the document is
  // refused until 3 is typed.
  await expect(app.notice).toHaveText('请填写入库数量')
  await typeInto(app, '红富士苹果', '入库数量', '3')
  await card(app, '红富士苹果').getByRole('button', { name: '/千克' }).click()
  await page.getByRole('radio', { name: '斤', exact: true }).click()
  // what was typed before the way to the goods is still there
  await expect(card(app, '咖啡豆').getByLabel('单件采购金额')).toHaveValue('40.5')
  // Pieces are added as typed, whatever their unit: 2 + 3 = 5. The coffee makes 2 × 40.5 = 81,
  // which leaves 29.7 for the 3 斤 of apples, or 9.9 a 斤.
  await app.sees('入库商品列表（5件）', '110.7')
  await post(app, '入库')
  await app.isOn('pages/pennoro/warehousing/list')
  await expect(card(app, '手动入库').first()).toContainText('+2')
  await card(app, '手动入库').first().getByRole('link').click()
  await expect(card(app, '咖啡豆')).toContainText('40.5元')
  expect(stockOf(shop, coffee)).toEqual([beans + 2, sold + 2])
  // The stock is kept in 千克, so 3 斤 arrive as 1.5.
  expect(stockOf(shop, apples)[0]).toBe(kilos + 1.5)

  await app.open('/pages/pennoro/breakage/list')
  await app.tap('快捷扫条码报损')
  await app.scan(coffee.product_sn)
  await page.getByRole('radio', { name: '咖啡豆' }).click()
  await app.tap('下一步')
  const sheet = page.getByRole('dialog', { name: '填写报损信息' })
  // The answer to the breakage is lost, yet the page has to come to 报损成功. That one piece was taken
  // and not two is proved further down, where the count starts from `beans + 1`.
  shop.next(`POST ${pennoro}/stock/breakage`, 'lose')
  await sheet.getByRole('button', { name: '确认报损' }).click()
  await expect(app.notice).toHaveText('请填写报损数量')
  await app.type(sheet.getByLabel('报损数量'), 1)
  await sheet.getByRole('button', { name: '确认报损' }).click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('报损成功')
  await expect(card(app, '库存报损').first()).toContainText('-1')

  await app.open('/pages/pennoro/stocktaking/list')
  await app.tap('创建盘点单')
  await scan(app, coffee.product_sn)
  await typeInto(app, '咖啡豆', '盘点数量', beans)
  await post(app, '盘点')
  await expect(card(app, '盈亏总数').first()).toContainText('-1')
  await card(app, '盈亏总数').first().getByRole('link').click()
  await expect(card(app, '咖啡豆')).toContainText(`盘前数量${beans + 1}盘后数量${beans}盈亏数量-1`)

  await app.open('/pages/pennoro/statistics/list')
  await app.screen.getByRole('button', { name: '扫码' }).click()
  await app.scan(coffee.product_sn)
  await card(app, '咖啡豆').click()
  const entries = app.screen.locator('article')
  // The newest entry comes first, so the list is the reverse of what the test did; `at` is the
  // position from 0.
  for (const [at, text] of ['-1业务类型：盘亏出库', '-1业务类型：库存报损', '+2业务类型：手动入库'].entries())
    await expect(entries.nth(at)).toContainText(text)

  await app.open('/pages/pennoro/index')
  // Coffee nets 2 - 1 - 1 = 0, so the 1.5 千克 of apples are the whole difference.
  await expect.poll(total).toBe(before + 1.5)
})

test('a document counts once when its answer is lost, and stays as typed when somebody was faster', async ({
  app,
  shop,
}) => {
  const coffee = named(shop, '云南小粒咖啡豆')
  const [real, sale] = stockOf(shop, coffee)
  await app.open('/pages/pennoro/outbound/list')
  await app.tap('创建出库单')
  await scan(app, coffee.product_sn)
  await typeInto(app, '咖啡豆', '出库数量', sale)
  // This has to be the live row, as the next line takes a piece from the shop behind the page's
  // back. The draft asks for `sale`, one more than is left: with 10 it wants 10 of 9.
  const row = rowOf(shop.shops[0]!, coffee)!
  row.sale_stock -= 1
  await app.tap('确认出库')
  await app.answer('确定')
  await expect(app.notice).toContainText('库存不足')
  await expect(card(app, '咖啡豆').getByLabel('出库数量')).toHaveValue(String(sale))
  await expect(card(app, '咖啡豆')).toContainText(`当前销售库存：${sale - 1}`)

  // whoever knows better needn't wait for the stock
  shop.next(`GET ${pennoro}/goods/list`, 'hang')
  await app.tap('确认出库')
  await app.answer('确定')
  await expect(app.notice).toContainText('库存不足')
  await typeInto(app, '咖啡豆', '出库数量', 2)
  shop.next(`POST ${pennoro}/stock/delivery`, 'lose')
  await app.tap('确认出库')
  await app.answer('确定')
  await expect(app.notice).toHaveText('出库成功', app.search)
  await app.isOn('pages/pennoro/outbound/list')
  // The sale stock loses 1 by hand above and 2 by the document, the real stock the 2 alone. From
  // [10, 10] that gives [8, 7].
  expect(stockOf(shop, coffee)).toEqual([real - 2, sale - 3])
  // Two refusals and the one with the lost answer. A fourth call would mean that the page had
  // posted again instead of finding out what became of the third.
  expect(shop.calls.filter(call => call.route.endsWith('/stock/delivery'))).toHaveLength(3)
})

test('a colleague’s document of the same size is not taken for one that never arrived', async ({ app, shop }) => {
  const [coffee, masks] = ['云南小粒咖啡豆', '一次性医用口罩'].map(title => named(shop, title))
  const before = stockOf(shop, coffee!)
  await app.open('/pages/pennoro/outbound/list')
  await app.tap('创建出库单')
  await scan(app, coffee!.product_sn)
  // The colleague's document is posted while this one is under way, then the request is aborted
  // before the shop sees it. The records now hold a new outbound document of 1 piece, but of other
  // goods, so going by size alone would mislead the page.
  await app.page.route(`**${pennoro}/stock/delivery`, call => {
    const [place] = shop.shops
    postDocument(place!, 0, moved.outbound, [{ id: rowOf(place!, masks!)!.id, stock: 1 }])
    return call.abort()
  })
  await app.tap('确认出库')
  await app.answer('确定')
  // The page can't tell success from failure here, so it warns and keeps the draft rather than
  // claim either.
  await expect(app.page.getByRole('alertdialog')).toContainText('可能已经成功，请先查看记录')
  await app.answer('确定')
  await expect(card(app, '咖啡豆').getByLabel('出库数量')).toHaveValue('1')
  expect(stockOf(shop, coffee!)).toEqual(before)
})

test('what came in while somebody counted is told before the count is posted', async ({ app, shop }) => {
  const coffee = named(shop, '云南小粒咖啡豆')
  const [real] = stockOf(shop, coffee)
  await app.open('/pages/pennoro/stocktaking/list')
  await app.tap('创建盘点单')
  await scan(app, coffee.product_sn)
  // The line remembers the stock it was counted against, `real`. The 12 pieces that come in next
  // are unknown to it.
  await typeInto(app, '咖啡豆', '盘点数量', real)
  const [place] = shop.shops
  postDocument(place!, 0, moved.inbound, [{ id: rowOf(place!, coffee)!.id, stock: 12 }])
  // the way to the goods and back is no new count
  await app.tap('+手动添加商品')
  await app.tap('添加至盘点单')
  await app.tap('确认盘点')
  await app.answer('确定')
  // Had the trip to the goods refreshed the remembered stock, the difference would go unnoticed
  // and the count would wipe out the 12: with 50 before, 62 would become 50.
  await expect(app.notice).toContainText(`的库存已由${real}变为${real + 12}，请核对后再盘点`)
  expect(stockOf(shop, coffee)[0]).toBe(real + 12)
  await expect(card(app, '咖啡豆').getByLabel('盘点数量')).toHaveValue(String(real))
  await typeInto(app, '咖啡豆', '盘点数量', real + 11)
  shop.next(`POST ${pennoro}/check/add`, 'lose')
  await app.tap('确认盘点')
  await app.answer('确定')
  await expect(app.notice).toHaveText('盘点成功', app.search)
  expect(stockOf(shop, coffee)[0]).toBe(real + 11)
})

test('what was posted without an answer leaves the draft, and the line that came since stays', async ({
  app,
  shop,
}) => {
  const [coffee, apples] = ['云南小粒咖啡豆', '红富士苹果'].map(title => named(shop, title))
  const [, before] = stockOf(shop, coffee!)
  await app.open('/pages/pennoro/warehousing/list')
  await app.tap('创建入库单')
  await scan(app, coffee!.product_sn)
  await typeInto(app, '咖啡豆', '入库数量', 5)
  shop.next(`POST ${pennoro}/stock/add`, 'lose')
  // The faults are queued for the record list in this order. With the post's own answer lost as
  // well, the page can't settle the outcome now, and 稍后 puts the question off while the draft
  // stays.
  for (const fault of ['answer', 'drop', 'drop'] as const) shop.next(`GET ${pennoro}/stock/list`, fault)
  await app.tap('确认入库')
  await app.answer('确定')
  await app.answer('稍后')
  await scan(app, apples!.product_sn)
  await app.tap('确认入库')
  await app.answer('确定')
  // The earlier document is recognised by its 5 pieces although the draft has grown by a line. Its
  // goods leave the draft, so the apples alone are posted next and the coffee comes in once.
  await expect(app.page.getByRole('alertdialog')).toContainText('“入库 1 款 5 件”已经成功。这次的')
  await app.answer('确定')
  await expect(card(app, '咖啡豆')).toBeHidden()
  await post(app, '入库')
  expect(stockOf(shop, coffee!)[1]).toBe(before + 5)
})

test('a quick document that is refused has its sheet again, with what was typed', async ({ app, page, shop }) => {
  const coffee = named(shop, '云南小粒咖啡豆')
  await app.open('/pages/pennoro/outbound/list')
  await app.tap('快捷扫条码出库')
  await app.scan(coffee.product_sn)
  await page.getByRole('radio').first().click()
  await app.tap('下一步')
  const sheet = page.getByRole('dialog', { name: '填写出库信息' })
  // More than the sale stock, so the shop refuses. The sheet has to come back with 9999 in it, not
  // closed or emptied.
  await app.type(sheet.getByLabel('出库数量'), 9999)
  await sheet.getByRole('button', { name: '确认出库' }).click()
  await app.answer('确定')
  await expect(app.notice).toContainText('库存不足')
  await expect(sheet.getByLabel('出库数量')).toHaveValue('9999')
  await app.type(sheet.getByLabel('出库数量'), 1)
  await sheet.getByRole('button', { name: '确认出库' }).click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('出库成功')
  await expect(sheet).toBeHidden()
})

test('the next code needn’t wait for the one before, and each is told what became of it', async ({
  app,
  page,
  shop,
}) => {
  const [coffee, bread, melon] = ['云南小粒咖啡豆', '手工全麦吐司', '麒麟西瓜'].map(title => named(shop, title))
  await app.open('/pages/pennoro/warehousing/list')
  await app.tap('创建入库单')
  // The first lookup, for the apples, is left hanging. The coffee scanned after it has to appear
  // regardless, while 确认入库 is held back as long as a code is still being looked up.
  shop.next(`GET ${pennoro}/goods/list`, 'hang')
  await scan(app, named(shop, '红富士苹果').product_sn)
  await scan(app, coffee!.product_sn)
  await expect(card(app, '咖啡豆')).toBeVisible()
  await app.tap('确认入库')
  await expect(app.notice).toHaveText('扫描的商品正在查询，请稍候')
  // a merchant's goods is none of the main shop's
  await scan(app, melon!.goods_code)
  await expect(app.notice).toHaveText('没有找到该商品')

  // Leaving with 离开 drops the draft, so the next document starts empty; the last line of the test
  // checks that no coffee came along.
  await app.screen.getByRole('button', { name: '返回' }).click()
  await app.answer('离开')
  await app.tap('创建入库单')
  await scan(app, bread!.product_sn)
  await page.getByRole('radio', { name: '家庭装' }).click()
  await app.tap('下一步')
  const sheet = page.getByRole('dialog', { name: '填写入库信息' })
  await app.type(sheet.getByLabel('入库数量'), 6)
  await sheet.getByRole('button', { name: '加入入库单' }).click()
  await expect(card(app, '吐司')).toContainText('家庭装')
  await expect(card(app, '吐司').getByLabel('入库数量')).toHaveValue('6')
  await typeInto(app, '吐司', '单件采购金额', '34.20')
  await scan(app, bread!.product_sn)
  await page.getByRole('radio', { name: '家庭装' }).click()
  await app.tap('下一步')
  await expect(sheet.getByLabel('单件采购金额')).toHaveValue('34.20')
  await app.type(sheet.getByLabel('单件采购金额'), 30)
  await app.type(sheet.getByLabel('入库数量'), 4)
  await sheet.getByRole('button', { name: '加入入库单' }).click()
  // Quantities of the same option add up, 6 + 4 = 10, while the later price replaces the earlier,
  // 30 for 34.20.
  await expect(card(app, '吐司').getByLabel('入库数量')).toHaveValue('10')
  await expect(card(app, '吐司').getByLabel('单件采购金额')).toHaveValue('30')
  await expect(card(app, '咖啡豆')).toBeHidden()
})

test('what is typed while a scan is looked up stays, and a quick second tap on a bin spares the next line', async ({
  app,
  page,
  shop,
}) => {
  const [coffee, masks] = ['云南小粒咖啡豆', '一次性医用口罩'].map(title => named(shop, title))
  await app.open('/pages/pennoro/warehousing/list')
  await app.tap('创建入库单')
  for (const goods of [coffee!, masks!]) {
    await scan(app, goods.product_sn)
    await expect(card(app, goods.title)).toBeVisible()
  }
  const quantity = card(app, '咖啡豆').getByLabel('入库数量')
  const price = card(app, '咖啡豆').getByLabel('单件采购金额')
  /** Types before and after the answer to a scan of the same goods. */
  async function typeAround(field: typeof price, before: string, after: string) {
    let answer = () => {}
    await page.route(/goods\/list/, route => void (answer = () => void route.continue()))
    // The waiter is set up before the scan, or a quick request could slip by unseen.
    const asked = page.waitForRequest(/goods\/list/)
    await scan(app, coffee!.product_sn)
    await asked
    await app.type(field, before)
    const answered = page.waitForResponse(/goods\/list/)
    answer()
    await answered
    await page.unroute(/goods\/list/)
    // Gives the page time to apply the answer. The rest is sent to whatever has the focus, so it
    // lands in the field if the answer took neither focus nor caret away.
    await page.waitForTimeout(200)
    await page.keyboard.type(after)
  }
  // the same digit as before is typed too
  await typeAround(quantity, '1', '2')
  // Had the scan been added, 1 would have become 2 and the next digit would have made it 22. The
  // typed quantity wins, so 12 comes out.
  await expect(app.notice).toHaveText(`“${coffee!.title}”以填写的入库数量为准，扫描的没有另加`)
  await expect(quantity).toHaveValue('12')
  await typeAround(price, '40', '.5')
  await expect(price).toHaveValue('40.5')
  // Typing in the price doesn't touch the quantity, so this scan counts: 12 + 1.
  await expect(quantity).toHaveValue('13')

  // two packs have this code: their sheet waits for the one that is open
  await app.readsLate(500)
  await scan(app, named(shop, '手工全麦吐司').product_sn)
  await card(app, '咖啡豆').getByRole('button', { name: '备注' }).click()
  const choices = page.getByRole('dialog', { name: '共找到2款商品' })
  await page.getByPlaceholder('请填写备注内容').fill('临期')
  // Longer than the 500 given to `readsLate`, because `toBeHidden` passes at once and would prove
  // nothing before the answer is in.
  await page.waitForTimeout(900)
  await expect(choices).toBeHidden()
  await page.getByRole('dialog', { name: '添加备注' }).getByRole('button', { name: '确定' }).click()
  await choices.getByRole('button', { name: '取消' }).click()
  await expect(card(app, '咖啡豆')).toContainText('临期')

  // The second tap follows 120 ms after the first, when the next line may already have moved under
  // the finger. The pause of 500 ms lets a wrong second deletion show before the lines are
  // counted.
  const tap = await app.finger(app.screen.getByRole('button', { name: /^删除/ }).first())
  await tap()
  await page.waitForTimeout(120)
  await tap()
  await page.waitForTimeout(500)
  await expect(app.screen.locator('article')).toHaveCount(1)
})

test('whoever leaves with lines is asked once; another holder’s stock is another draft', async ({
  app,
  page,
  shop,
}) => {
  const coffee = named(shop, '云南小粒咖啡豆')
  await app.open('/pages/pennoro/outbound/list')
  await app.tap('创建出库单')
  await scan(app, coffee.product_sn)
  await page.goBack()
  await app.answer('继续填写')
  await app.tap('出库单备注')
  await page.getByPlaceholder('请填写备注内容').fill('早班')
  await page.getByRole('dialog', { name: '添加备注' }).getByRole('button', { name: '确定' }).click()

  // The question about leaving is answered on the way to the stores. Choosing 城西店 afterwards
  // brings no second one, so that tap is followed by no answer.
  const openStores = async () => {
    await app.tap('商品库')
    await app.answer('继续')
    await page.getByRole('radio', { name: '多门店' }).click()
    await app.isOn('pages/pennoro/shoplist')
  }
  await openStores()
  await page.goBack()
  await expect(card(app, '咖啡豆')).toBeVisible()
  await openStores()
  await app.tap(/城西店/)
  await app.sees(/多门店-.*城西店/, '请添加商品', '早班')
  await scan(app, coffee.product_sn)
  const store = stockOf(shop, coffee, 1002)
  // it is looked for where it was posted
  shop.next(`POST ${pennoro}/stock/delivery`, 'lose')
  await post(app, '出库')
  expect(stockOf(shop, coffee, 1002)).toEqual(store.map(units => units - 1))
  expect(shop.calls.findLast(call => call.route.endsWith('/stock/delivery'))?.query).toMatchObject({
    store_id: 1002,
    remark: '早班',
  })
})

test('a count of many goods waits for a shelf that takes its time', async ({ app, page, shop }) => {
  shop.shops[0]!.countSheets[0]!.words = ['']
  // Has to come before the page is opened, so that its timers run on the clock the test can move.
  await page.clock.install()
  // with gaps in its numbering a list comes as a record
  await page.route(/edit-ahead/, async route => {
    const { data } = (await (await route.fetch()).json()) as { data: { goods_list: { real_stock: number }[] } }
    // Keys run from 1, so `Object.fromEntries` makes a record of what the shop sends as an array.
    // `stock` gets the real stock, so at most six lines arrive, already counted and without a
    // difference.
    const lines = data.goods_list.slice(0, 6).map((line, at) => [at + 1, { ...line, stock: line.real_stock }])
    await route.fulfill({ json: { error: 0, data: { goods_list: Object.fromEntries(lines) as object } } })
  })
  await app.open('/pages/pennoro/stocktaking/list')
  await app.tap('创建盘点单')
  await app.tap('+预设盘点单')
  await page.getByRole('radio').first().click()
  await app.tap('确定')
  await app.sees('盘点款数：')
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  // Set after the preset is loaded, so what is held is the lookup that the confirmation makes. It
  // is let go after `app.pass(20000)`, and the page must not have given up by then.
  await page.route(/goods\/list/, async route => {
    await held
    await route.continue()
  })
  const asked = page.waitForRequest(/goods\/list/)
  await app.tap('确认盘点')
  await app.answer('确定')
  await asked
  await app.pass(20000)
  answer()
  await expect(app.notice).toHaveText('盘点成功')
})

test('a list that the back office wants counted takes the place of the draft', async ({ app, page, shop }) => {
  await app.open('/pages/pennoro/stocktaking/list')
  await app.tap('创建盘点单')
  await scan(app, named(shop, '云南小粒咖啡豆').product_sn)
  await app.tap('+预设盘点单')
  await app.tap('确定')
  await expect(app.notice).toHaveText('请选择盘点单')
  const choice = page.getByRole('radio', { name: '生鲜称重盘点' })
  const search = app.screen.getByPlaceholder('搜索盘点单名称')
  await choice.click()
  await search.fill('烘焙')
  await search.press('Enter')
  await expect(choice).toBeHidden()
  // A choice that the search has hidden doesn't count, so it is clicked anew below.
  await app.tap('确定')
  await expect(app.notice).toHaveText('请选择盘点单')
  await search.fill('')
  await search.press('Enter')
  await choice.click()
  await app.tap('确定')
  await app.answer('确定')
  await app.sees('盘点款数：', '阳光玫瑰葡萄')
  await expect(card(app, '咖啡豆')).toBeHidden()
  await app.tap('确认盘点')
  await expect(app.notice).toHaveText('请填写盘点数量')
})

test('a goods that was deleted while somebody counted is named, and stands on top', async ({ app, shop }) => {
  const [coffee, apples] = ['云南小粒咖啡豆', '红富士苹果'].map(title => named(shop, title))
  await app.open('/pages/pennoro/stocktaking/list')
  await app.tap('创建盘点单')
  await scan(app, coffee!.product_sn)
  await scan(app, apples!.product_sn)
  await expect(app.screen.locator('article').first()).toContainText('红富士苹果')
  const [place] = shop.shops
  place!.goods = place!.goods.filter(goods => goods !== coffee)
  place!.deletedGoods.push(coffee!)
  for (const title of ['咖啡豆', '苹果']) await typeInto(app, title, '盘点数量', 500)
  await app.tap('确认盘点')
  await app.answer('确定')
  await expect(app.notice).toContainText(/所选商品不在当前商品库。“云南小粒咖啡豆.*”已不在商品列表中/)
  // The goods scanned last stood on top until now; the refusal lifts the one at fault above it.
  await expect(app.screen.locator('article').first()).toContainText('咖啡豆')

  // an outbound document is corrected meanwhile: no line moves under the fingers
  const masks = named(shop, '一次性医用口罩')
  await app.open('/pages/pennoro/outbound/list')
  await app.tap('创建出库单')
  await scan(app, masks.product_sn)
  await scan(app, apples!.product_sn)
  await expect(app.screen.locator('article').first()).toContainText('红富士苹果')
  place!.goods = place!.goods.filter(goods => goods !== masks)
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  await app.page.route(/goods\/list/, async route => {
    await held
    await route.continue()
  })
  await app.tap('确认出库')
  await app.answer('确定')
  await expect(app.notice).toHaveText('所选商品不在当前商品库')
  // The lookup that can name the missing goods is held until a quantity has been typed, which
  // makes the difference to the count above: the notice changes, the order of the lines doesn't.
  await typeInto(app, '红富士苹果', '出库数量', 2)
  answer()
  await expect(app.notice).toContainText('“一次性医用口罩')
  await expect(app.screen.locator('article').first()).toContainText('红富士苹果')
})
