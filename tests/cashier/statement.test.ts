/*
 * Checks that the page with the open statement stays in step with the counter while goods, members
 * and statements change. `counter` hands out the live shop data and the log of calls, so a test
 * can compare what the page shows, what the platform holds and what was sent. `holdBack` delays an
 * answer and `shop.next` makes a call fail or lose its answer, which opens up the time between a
 * tap and its result. The last test goes the whole way from a barcode to the paid order.
 */
import type { Page } from '@playwright/test'
import { counterCodes } from '../../demo/cashier/codes'
import { tillOf } from '../../demo/cashier/till'
import type { Platform } from '../../demo/platform'
import type { CashierAddOnGroup } from '../../src/api/cashier'
import { expect, test } from '../app'
import type { App } from '../app'

const P = '/shop/apps/checkstand/assistant'

/** What stands at the owner's counter, and the goods that it sells. */
function counter({ shops, accounts, calls }: Platform) {
  const [shop] = shops
  const till = tillOf({ shop: shop!, account: accounts[0]! })
  const goods = (title: string) => shop!.goods.find(one => one.title.startsWith(title))!
  // Searches the log at the moment of the call, so it has to be called after the taps that it is
  // about. The queries come in the order of the log.
  const sent = (path: string) => calls.filter(call => call.route === `POST ${P}/${path}`).map(call => call.query)
  const lines = () => till.sale.lines.map(line => line.total)
  // Raises low stock to 20 and lowers none. A test that needs an article to run short has to lower
  // it after this call.
  for (const one of shop!.goods) one.stock = Math.max(one.stock, 20)
  return { shop: shop!, till, goods, sent, lines, codes: counterCodes(shop!).map(one => one.code) }
}

const line = (app: App, title: string) => app.screen.getByRole('listitem').filter({ hasText: title })
const sheet = (page: Page) => page.getByRole('dialog')

/** Keeps the answer to one call until the test lets it go. */
async function holdBack(page: Page, url: RegExp) {
  // A promise runs its function at once, so `release` is already the resolving one when it is
  // returned.
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  await page.route(
    url,
    async route => {
      // The platform handles the request right away and just the answer waits. By the time it is
      // released it may be out of date, which is what some tests are after.
      const response = await route.fetch()
      await held
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  return { release }
}

async function scan(app: App, code: string) {
  await app.tap('扫码添加商品')
  await app.scan(code)
}

test('goods come to the statement by barcode, with their option, add-ons or weight', async ({ app, page, shop }) => {
  const { till, codes, goods, sent } = counter(shop)
  const [coffee, bread, latte, label] = codes
  await app.open('/pages/cashier/index')

  // the line stands there as soon as the code is known
  const add = await holdBack(page, /add-goods/)
  await scan(app, coffee!)
  await expect(line(app, '云南小粒咖啡豆')).toContainText('正在添加')
  add.release()
  await expect(app.notice).toHaveText('添加成功')
  await expect(line(app, '云南小粒咖啡豆')).toContainText('￥78.00')
  await scan(app, label!)
  await app.sees('1.236kg')

  await scan(app, bread!)
  // One code fits two articles, so the page asks which. The weighed grapes count as one piece,
  // hence 1 + 1 + 1 = 3 in the button.
  await page.getByRole('dialog', { name: '共找到2款商品' }).getByText('家庭装').click()
  await sheet(page).getByText('确定').click()
  await app.sees('手工全麦吐司', '结算(3件)')

  // another shop's code is nobody's here
  await scan(app, shop.shops[1]!.goods[9]!.product_sn)
  await expect(app.notice).toContainText('没有找到条码')

  await scan(app, latte!)
  await sheet(page).getByText('确定').click()
  await expect(app.notice).toHaveText('请选择必选项')
  await page.getByText('少糖').click()
  const pearls = page.getByRole('group', { name: '加料' }).getByLabel('增加').nth(1)
  // Presses until the stock of 2 is used up and a further press is refused. The short timeout lets
  // a press without that notice be followed quickly by the next.
  await expect(async () => {
    await pearls.click()
    await expect(app.notice).toHaveText('没有库存', { timeout: 500 })
  }).toPass()
  await sheet(page).getByText('确定').click()
  await expect(line(app, '现煮拿铁')).toContainText('椰果')
  expect(till.sale.lines.map(one => [one.goods_id, one.total, one.weights])).toEqual([
    [goods('云南小粒咖啡豆').id, 1, undefined],
    [goods('阳光玫瑰葡萄').id, 1, [1.236]],
    [goods('手工全麦吐司').id, 1, undefined],
    [goods('现煮拿铁').id, 1, undefined],
  ])
  expect(sent('statements/add-goods')[0]).toMatchObject({
    productSn: coffee,
    num: 1,
    isChangeGoods: 0,
    is_checkstand_app: '1',
  })

  // what was chosen can still be counted down after another counter has sold the last one
  const [, toppings] = goods('现煮拿铁').more.additional_specs as CashierAddOnGroup[]
  const [, jelly] = toppings!.items
  jelly!.stock = 0
  await app.tap('现煮拿铁')
  await expect(page.getByRole('group', { name: '加料' }).getByRole('textbox').last()).toHaveValue('2')
  await sheet(page).getByText('取消').click()
  // Back to 2, because the sheet below saves the line with its 2 toppings and would otherwise meet
  // an empty stock.
  jelly!.stock = 2

  // one sheet changes option, price and count of a line together
  await app.tap('现煮拿铁')
  await sheet(page).getByText('冰', { exact: true }).click()
  await page.getByLabel('改价').fill('15')
  // The toppings have counters of their own in this sheet; the last one belongs to the line
  // itself.
  await sheet(page).getByLabel('增加').last().click()
  await sheet(page).getByText('确定').click()
  await expect(line(app, '现煮拿铁')).toContainText('冰 中杯')
  // One save brings the count and the price and leaves the toppings as they were. The line then
  // costs 2 × 15.00 = 30.00, so toppings add nothing to a price set by hand.
  expect(till.sale.lines.at(-1)).toMatchObject({ total: 2, own_price: '15.00', add_ons: [{}, { total: 2 }] })
  await expect(line(app, '现煮拿铁')).toContainText('￥30.00')

  // a line that opens right after a tap on its count knows of it
  await line(app, '云南小粒咖啡豆').getByLabel('增加').click()
  await app.tap(/云南小粒咖啡豆/)
  await page.getByLabel('改价').fill('70')
  await sheet(page).getByText('确定').click()
  // 2 × 70.00: the unit added just before the sheet opened was not overwritten by the sheet.
  await expect(line(app, '云南小粒咖啡豆')).toContainText('￥140.00')
  expect(till.sale.lines.find(one => one.goods_id === goods('云南小粒咖啡豆').id)).toMatchObject({ total: 2 })
})

test('a burst of taps is one unit, and goes before the statement is put aside', async ({ app, page, shop }) => {
  const { till, codes, lines, sent } = counter(shop)
  await app.open('/pages/cashier/index?type=collection')
  await page.getByPlaceholder('请输入收款金额').fill('8.5')
  await sheet(page).getByText('确定').click()
  await app.sees('直接收款')
  await scan(app, codes[0]!)
  await app.sees('结算(2件)')

  const more = line(app, '咖啡豆').getByLabel('增加')
  // Ten clicks without a pause take the coffee from 1 to 2, and the log has a single `inc`.
  for (let tap = 0; tap < 10; tap++) await more.click({ delay: 0 })
  await app.sees('结算(3件)')
  expect([lines(), sent('statements/update-goods-num')]).toEqual([[1, 2], [expect.objectContaining({ type: 'inc' })]])

  await more.click()
  await app.tap('挂单')
  await expect(app.notice).toHaveText('挂单成功')
  // 3 coffees and not 2: the tap right before was sent ahead of putting the statement aside.
  expect(till.held[0]!.lines.map(one => one.total)).toEqual([1, 3])
  await app.tap('挂单')
  await expect(app.notice).toHaveText('结算单无商品')

  await app.tap('取单(1)')
  await sheet(page).getByText('取单', { exact: true }).last().click()
  await app.sees('结算(4件)')
  // The direct amount has a count of 1, so one less removes its line and 4 pieces become 3.
  await line(app, '直接收款').getByLabel('减少').click()
  await app.sees('结算(3件)')
  expect(lines()).toEqual([3])

  // whoever leaves a statement that can't be read holds up nothing that is sold afterwards
  shop.next(`POST ${P}/statements/confirm`, { body: { error: 1, message: '系统繁忙' } })
  await more.click()
  await expect(app.notice).toHaveText('系统繁忙')
  for (const path of ['/pages/dashboard/index', '/pages/cashier/index']) {
    await page.evaluate(to => (location.hash = to), path)
    await app.isOn(path.slice(1))
  }
  // 3 coffees, one more from the tap before the failed confirm and one from this scan make 5. The
  // failure undid nothing on the platform.
  await scan(app, codes[0]!)
  await app.sees('结算(5件)')
})

test('a lost answer adds nothing twice, and another phone’s change is seen before anything follows', async ({
  app,
  page,
  shop,
}) => {
  const { till, codes, lines, shop: place } = counter(shop)
  await app.open('/pages/cashier/index')
  const add = `POST ${P}/statements/add-goods` as const
  // The coffee is added without the answer arriving. Sending it again as a new scan would make 2
  // of it.
  shop.next(add, 'lose')
  await scan(app, codes[0]!)
  await expect(app.notice).toHaveText('添加成功')
  await app.sees('结算(1件)')
  expect(lines()).toEqual([1])

  // the other phone sells the same
  await page.waitForTimeout(3000)
  till.sale.lines[0]!.total = 2
  shop.next(add, 'drop')
  // The waiting has to start before the scan, otherwise the request could be gone before anybody
  // looks for it.
  await Promise.all([page.waitForRequest(/add-goods/), scan(app, codes[0]!)])
  // The count went from 1 to 2, just as a successful scan would have made it, but through the
  // other phone. The page must not take that for its own success.
  await app.later(soon => soon(app.notice).toContainText('没有成功'))
  expect(lines()).toEqual([2])
  await app.sees('结算(2件)')

  // the other phone has sold it and begun anew
  Object.assign(till.sale, { no: 'JS1', lines: [] })
  // The page still has the old statement's number, so nothing may be put aside under it.
  await app.tap('挂单')
  await expect(app.notice).toContainText('已变更')
  await app.sees('暂无商品')

  // an answer that was overtaken does not come back
  const late = await holdBack(page, /statements\/confirm/)
  await app.tap('散客')
  Object.assign(place.members[0]!, { balance: '12.34', credit: 56 })
  await page.getByPlaceholder('请输入会员手机号').fill(place.members[0]!.mobile)
  await app.tap('搜索会员')
  await expect(sheet(page).getByText('12.34').locator('..')).toContainText('余额')
  await app.tap('确定选择')
  await scan(app, codes[0]!)
  await app.sees('结算(1件)')
  // The held answer is older than what the page shows by now. It gets 200 ms to do harm, and the
  // piece and the member must still be there.
  late.release()
  await page.waitForTimeout(200)
  await app.sees('结算(1件)', place.members[0]!.nickname)

  // let go, though nobody hears of it: the page behind knows, and a second tap does no harm
  await app.tap(place.members[0]!.nickname)
  shop.next(`POST ${P}/member/remove-member`, 'lose')
  await app.tap('退出会员')
  await app.sees('散客')
  // The member is already gone on the platform, so this asks for something that has been done, and
  // the sheet has to close all the same.
  await app.tap('退出会员')
  await expect(sheet(page)).toBeHidden()
  expect(till.member_id).toBe(0)
})

test('a sale goes from the barcode to the money, and the page is ready for the next customer', async ({
  app,
  page,
  shop,
}) => {
  const { shop: place, till, codes, goods } = counter(shop)
  const coffee = goods('云南小粒咖啡豆')
  // Read before the sale, because `coffee` is the live object whose stock goes down with it.
  const { stock } = coffee
  await app.open()
  await app.tap('收银')
  await scan(app, codes[0]!)
  await app.sees('结算(1件)')
  await line(app, coffee.title).getByLabel('增加').click()
  await app.tap(/^结算\(/)
  await app.isOn('pages/cashier/settlement')
  await app.tap(/^现金支付/)
  await app.screen.getByRole('button', { name: '付款' }).click()
  await page.getByPlaceholder('请输入收款金额').fill('200')
  await sheet(page).getByText('确定').click()
  await page.getByRole('dialog', { name: '支付成功' }).getByRole('button', { name: '关闭' }).click()
  await app.isOn('pages/cashier/reward')
  // With the next confirm held back, the page shows what it has by itself: 0 pieces, not the 2
  // just sold.
  const late = await holdBack(page, /statements\/confirm/)
  await app.tap(/^继续收款/)
  await app.isOn('pages/cashier/index')
  await app.sees('结算(0件)')
  late.release()
  await app.sees('暂无商品')
  expect(place.counterSales.map(({ order }) => order.order_goods.map(one => one.total))).toEqual([[2]])
  expect([coffee.stock, till.sale.lines]).toEqual([stock - 2, []])
  await app.open('/pages/order/list')
  await app.sees(place.counterSales[0]!.order.order_no)
})
