/*
 * Follows one goods through two stores and checks the sums at the end. Stock is read at both
 * before anything moves; then come receipt at riverside, transfer to west, sale, count and
 * breakage. Their order matters, since the later figures build on the earlier ones. Riverside ends
 * at 12 - 8 = +4, west at 8 - 3 - 2 - 1 = +2.
 */
import { expect, test } from '../app'
import { finishOrder } from '../../demo/order/order'
import { card, chooseStore, post, scan, sharedGoods, soldOrder, step, stockOf, typeInto } from './steps'

const [riverside, west] = [1001, 1002]

test('goods arrive, move to a store that misses one, are sold, counted and written off, and all figures agree', async ({
  app,
  shop,
}) => {
  test.slow()
  const goods = sharedGoods(shop)
  const { title, product_sn } = goods
  const [from] = stockOf(shop, goods, riverside)
  const [to] = stockOf(shop, goods, west)
  const total = async () => {
    await app.open('/pages/pennoro/index', { store: west })
    const figure = app.screen.getByText('实际总库存').locator('..').locator('strong')
    // Waits for a digit, so that the figure isn't read before it has loaded.
    await expect(figure).toHaveText(/\d/)
    return Number(await figure.innerText())
  }
  const before = await total()

  await app.open('/pages/pennoro/warehousing/list', { store: riverside })
  await app.tap('创建入库单')
  await scan(app, product_sn)
  await typeInto(app, title, '入库数量', 12)
  await post(app, '入库')

  await app.open('/pages/pennoro/transfer/list', { store: riverside })
  await app.tap('创建调拨单')
  await chooseStore(app, '调入门店', /城西店/)
  await scan(app, product_sn)
  await expect(card(app, title)).toContainText(`调出门店实际库存：${from + 12}`)
  await typeInto(app, title, '预计调拨数量', 10)
  await app.tap('发起调拨')
  await app.answer('确定')
  await expect(app.notice).toHaveText('调拨成功')
  // Takes the first entry for the new transfer, so the shop must put it at the head. The object is
  // live: its `status` goes to 1, 2 and 3 as the steps below are taken.
  const [paper] = shop.shops[0]!.allots

  await app.open(`/pages/pennoro/transfer/log?id=${paper!.id}`)
  await step(app, '审核通过')
  await expect.poll(() => paper!.status).toBe(1)
  await app.open(`/pages/pennoro/transfer/log?id=${paper!.id}`, { store: riverside })
  // 8 leave though 10 were planned, and 8 is what moves the stock of both stores.
  await typeInto(app, title, '实际调出数量', 8)
  await step(app, '确认调出')
  await expect.poll(() => paper!.status).toBe(2)

  // what is missing is told with the receipt, and taken off the stock by the count
  await app.open(`/pages/pennoro/transfer/log?id=${paper!.id}`, { store: west })
  await step(app, '确认入库', '少一件')
  await expect.poll(() => paper!.status).toBe(3)
  finishOrder(soldOrder(shop, goods, 3, { dispatch_type: 2, store_id: west }))

  await app.open('/pages/pennoro/stocktaking/list', { store: west })
  await app.tap('创建盘点单')
  await scan(app, product_sn)
  // The books say `to + 5` after 8 in and 3 sold; counting 2 fewer makes the entry of -2.
  await typeInto(app, title, '盘点数量', to + 8 - 3 - 2)
  await post(app, '盘点')
  await app.open('/pages/pennoro/breakage/list', { store: west })
  await app.tap('创建报损单')
  await scan(app, product_sn)
  await post(app, '报损')

  await app.open('/pages/pennoro/statistics/list', { store: west })
  await expect(card(app, title)).toContainText(`实际库存：${to + 2}`)
  await card(app, title).click()
  const entries = app.screen.locator('article')
  for (const [at, text] of [
    '-1业务类型：库存报损',
    '-2业务类型：盘亏出库',
    '-3业务类型：销售出库',
    '+8业务类型：调拨入库',
  ].entries())
    await expect(entries.nth(at)).toContainText(text)
  expect(await total()).toBe(before + 2)
  expect(stockOf(shop, goods, riverside)[0]).toBe(from + 12 - 8)
})
