/*
 * Checks that the counter stays right when the clerk is faster than the page. slowCounter opens
 * the page, then delays what it reads, and returns the codes, taps and counts both tests use. The
 * counts come straight from the till on the platform, so a test can tell what has happened from
 * what the screen still shows.
 */
import type { Page } from '@playwright/test'
import { counterCodes } from '../../demo/cashier/codes'
import { tillOf } from '../../demo/cashier/till'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

/** A counter whose changes are answered at once, while what it reads is a second old. */
async function slowCounter(app: App, page: Page, { shops, accounts }: Platform) {
  const [shop] = shops
  for (const goods of shop!.goods) goods.stock = Math.max(goods.stock, 20)
  const till = tillOf({ shop: shop!, account: accounts[0]! })
  // Depends on the order in which counterCodes lists its codes; the third is skipped.
  const [coffee = '', bread = '', , grapes = ''] = counterCodes(shop!).map(one => one.code)
  await app.open('/pages/cashier/index')
  await app.sees('暂无商品')
  await app.readsLate(1000)
  // The request goes through at once and only its answer is held for a second, so the till is
  // already ahead of the page.
  await page.route(/statements\/(confirm|entry-orders-list)/, async route => {
    const response = await route.fetch()
    await new Promise(resolve => setTimeout(resolve, 1000))
    // By now the page may have dropped the request or be closed, and fulfilling it would throw.
    await route.fulfill({ response }).catch(() => {})
  })
  const sheet = page.getByRole('dialog')
  return {
    ...{ till, coffee, bread, grapes, sheet },
    line: (title: string) => app.screen.getByRole('listitem').filter({ hasText: title }),
    confirm: () => sheet.getByRole('button', { name: '确定' }).click(),
    async scan(code: string) {
      await app.tap('扫码添加商品')
      await app.scan(code)
    },
    // The clerk confirms twice here, so both questions have to be answered before anything is
    // emptied.
    async clear() {
      await app.tap('清空')
      await app.answer('确定')
      await app.answer('清空')
    },
    /** how many of each line */
    counts: () => till.sale.lines.map(one => one.total),
    // One list for each statement put aside, with the amounts of its lines.
    held: () => till.held.map(({ lines }) => lines.map(one => one.total)),
  }
}

test('what was scanned and has to be chosen waits for its turn, and takes nobody’s sheet', async ({
  app,
  page,
  shop,
}) => {
  const { till, coffee, bread, sheet, confirm, scan } = await slowCounter(app, page, shop)
  await scan(coffee)
  await app.sees('结算(1件)')
  for (const code of [coffee, bread, bread]) await scan(code)
  await app.tap(/云南小粒咖啡豆/)
  await app.type(page.getByLabel('改价'), '70')
  // Leaves time for the scans to be answered while the price is being typed; their sheet must not
  // push this one away.
  await page.waitForTimeout(1000)
  await confirm()
  const both = page.getByRole('dialog', { name: '共找到2款商品' })
  // Bread was scanned twice, so the same choice comes twice. The second must start with nothing
  // selected, not with the option picked for the first.
  for (const option of ['标准装', '家庭装']) {
    await both.getByRole('radio', { name: option }).click()
    await confirm()
    await expect(both.getByRole('radio', { checked: true })).toHaveCount(0)
  }
  await app.sees('结算(4件)')
  // The two coffees are one line at the new price; the two kinds of bread are a line each at their
  // usual price.
  expect(till.sale.lines.map(one => [one.total, one.own_price])).toEqual([
    [2, '70.00'],
    [1, ''],
    [1, ''],
  ])
  await expect(sheet).toBeHidden()
})

test('each change of the statement is about what is there by then', async ({ app, page, shop }) => {
  const { coffee, bread, grapes, sheet, line, scan, clear, counts, held } = await slowCounter(app, page, shop)
  await scan(coffee)
  await app.sees('结算(1件)')
  // one more, and back again before the page shows it
  await line('咖啡豆').getByLabel('增加').click()
  // Asks the till and not the page, which still shows the old number when the next tap is made.
  await expect.poll(counts).toEqual([2])
  await line('咖啡豆').getByLabel('减少').click()
  await expect.poll(counts).toEqual([1])

  // the second tap of a hurried finger meets the line that has come there
  await scan(grapes)
  await app.sees('1.236kg')
  const again = await app.finger(line('咖啡豆').getByLabel('减少'))
  await again()
  await page.waitForFunction(() => !document.body.textContent.includes('咖啡豆'))
  await again()
  await page.waitForTimeout(600)
  // The coffee is gone and the grapes remain at 1: the repeated tap did not reduce the line that
  // moved up.
  expect(counts()).toEqual([1])

  // what was put aside isn't emptied
  await app.tap('挂单')
  await expect(app.notice).toHaveText('挂单成功')
  await clear()
  // The page still showed the old statement when 清空 was tapped; the change is noticed and the
  // clearing refused.
  await expect(app.notice).toContainText('结算单已变更')
  expect(held()).toEqual([[1]])

  // what is still being looked up belongs to this customer
  await scan(coffee)
  await clear()
  await app.sees('暂无商品')
  await scan(coffee)
  const fetch = sheet.getByRole('button', { name: '取单', exact: true })
  await app.tap('取单(1)')
  await fetch.click()
  await app.sees('1.236kg')
  // The coffee was still being looked up when the other statement was fetched. It ended up among
  // those put aside, not beside the grapes.
  expect([counts(), held()]).toEqual([[1], [[1]]])
  await scan(bread)
  await app.tap('取单(1)')
  await fetch.click()
  await page.getByRole('dialog', { name: '共找到2款商品' }).getByText('取消').click()

  await app.tap('取单(1)')
  await sheet.getByText('删除').click()
  await expect(page.getByRole('alertdialog')).toContainText('散客 ￥78.00')
})
