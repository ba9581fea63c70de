/*
 * Covers the handover of a shift and the sale of services, with the counter filled through the
 * demo's own functions and the pages driven in the browser. Sales made that way need no page, yet
 * land in the same shop data that the pages read. The first test goes from the printer switches
 * through two failed attempts at a handover to the one that logs the clerk out. The second checks
 * that services have a statement of their own beside the one for goods.
 */
import { counterCodes } from '../../demo/cashier/codes'
import { paySale, placeSale } from '../../demo/cashier/sale'
import { bindMember, tillOf } from '../../demo/cashier/till'
import { sum } from '../../demo/random'
import { expect, test } from '../app'

test('a shift is handed over once, with the orders of the list in its report', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const at = { shop: place, account: shop.accounts[0]!, query: {} } as unknown as Parameters<typeof placeSale>[0]
  const till = tillOf(at)
  const collect = (own_price: string) =>
    till.sale.lines.push({
      goods_id: place.nextId(),
      option_id: 0,
      total: 1,
      own_price,
      add_ons: [],
      collection: { remark: '' },
    })
  for (const [amount, by] of [
    ['12.50', 'cash'],
    ['30.20', 'wechat'],
    ['7.00', 'cash'],
    ['41.00', 'ali'],
  ] as const) {
    // Each round fills the statement, makes an order of it and pays that. Cash adds up to 12.50 +
    // 7.00 = 19.50 in the report, and the three means together to 90.70.
    collect(amount)
    paySale(place, placeSale(at, {}), by)
  }
  // the next customer's statement stays open
  collect('99.00')

  await app.open('/pages/cashier/printer')
  // Keeps the first switch's request waiting until `answer()` is called. One request is caught, so
  // the other switch can fail and succeed in the meantime without disturbing the one that waits.
  let answer = () => {}
  await page.route('**/printer/change-status', route => void (answer = () => void route.continue()), { times: 1 })
  await page.getByRole('switch', { name: '后厨出单机' }).click()
  shop.next('POST /shop/apps/checkstand/assistant/setting/printer/change-status', {
    body: { error: 1, message: '打印机离线' },
  })
  await page.getByRole('switch', { name: '仓库标签机' }).click()
  await expect(app.notice).toHaveText('打印机离线')
  await expect(page.getByRole('switch', { name: '仓库标签机' })).not.toBeChecked()
  // The change takes effect but its answer is lost. The page reports trouble with the network and
  // still has to end up showing the printer as on.
  shop.next('POST /shop/apps/checkstand/assistant/setting/printer/change-status', 'lose')
  await page.getByRole('switch', { name: '仓库标签机' }).click()
  await expect(app.notice).toContainText('网络')
  await expect(page.getByRole('switch', { name: '仓库标签机' })).toBeEnabled()
  await expect(page.getByRole('switch', { name: '仓库标签机' })).toBeChecked()
  answer()
  await expect(page.getByRole('switch', { name: '后厨出单机' })).toBeEnabled()
  await expect(page.getByRole('switch', { name: '后厨出单机' })).toBeChecked()

  await app.open('/pages/cashier/changeShifts')
  // The open 99.00 has no order yet, so it stays out of the total and the count.
  const sold = place.orders.filter(order => place.counterSales.some(sale => sale.order === order))
  const row = (label: string) => app.screen.locator('.kx-cell').filter({ hasText: label })
  await expect(row('总交易额')).toContainText(sum(sold.map(order => order.pay_price)))
  await expect(row('支付订单数')).toContainText('4')
  for (const [means, amount] of Object.entries({ 微信: '30.20', 支付宝: '41.00', 现金: '19.50' }))
    await expect(row(means)).toContainText(amount)
  await app.tap('打印交接小票')

  // a colleague takes money back while the drawer is being counted
  place.counterSales[0]!.refunds = [{ time: Date.now(), amount: 1250, units: 1 }]
  await app.tap('立即交接班')
  await app.answer('确定')
  // The refund came after the report was read, so the handover is turned down and the page shows
  // the new figures. Refunds are kept in cents: 1250 appears as 12.50.
  await expect(app.notice).toHaveText('营业数据有变动，请核对后再交班')
  await expect(row('退款金额')).toContainText('12.50')
  expect(place.shifts.filter(shift => shift.end)).toEqual([])

  // Logging out fails once, which leaves the clerk on the page to try again. However often that
  // takes, one ended shift is the result.
  shop.next('POST /api/site/account/logout', { body: { error: 1, message: '系统繁忙' } })
  await app.tap('立即交接班')
  await app.answer('确定')
  await expect(app.notice).toHaveText('系统繁忙')
  await app.isOn('pages/cashier/changeShifts')
  await app.tap('立即交接班')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  expect(place.shifts.filter(shift => shift.end)).toHaveLength(1)
  // The report came out once on each of the three printers; the three attempts to hand over added
  // no further copy.
  expect(place.receipts.map(one => one.printer_id)).toEqual([1, 2, 3])
  expect(till.sale.lines).toHaveLength(1)
})

test('a service is sold to a member, and an abandoned one does not reach the next', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const till = tillOf({ shop: place, account: shop.accounts[0]! })
  const [member] = place.members
  const service = place.goods.find(goods => goods.type === 7)!
  service.stock = 5
  await app.open('/pages/cashier/serviceGoods?goodsType=7')
  await app.tap(service.title)
  await expect(app.notice).toHaveText('请先选择会员')
  await app.tap('扫码会员')
  await app.scan(counterCodes(place).at(-1)!.code)
  // the page learns later who was chosen
  await app.readsLate(500)
  await app.tap('确定选择')
  await expect(page.getByRole('dialog')).toBeHidden()

  bindMember(till, member!.id)
  // The first round leaves the settlement unpaid, the second chooses the same service again. The
  // abandoned line must not be added to, so the count stays at 1 and doesn't become 2.
  for (let sale = 0; sale < 2; sale++) {
    await app.tap(service.title)
    await page.getByRole('dialog').getByText('确定').click()
    await app.isOn('pages/cashier/settlement')
    await page.goBack()
    await app.isOn('pages/cashier/serviceGoods')
  }
  expect(till.service.lines.map(line => [line.goods_id, line.total])).toEqual([[service.id, 1]])
  expect(till.sale.lines).toEqual([])
})
