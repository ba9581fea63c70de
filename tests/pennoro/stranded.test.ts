/*
 * Takes goods that a buyer sent back through the page for stranded stock, with the demo shop
 * living in the same process. The test prepares a finished, refunded order with the demo
 * functions, then works the page and checks each step twice: in what the page shows and in the
 * shop's own objects. Because both sides share those objects, a colleague's work is played by
 * changing the order directly. The quantities run on from step to step, so the order of the steps
 * matters.
 */
import { expect, test } from '../app'
import { finishOrder } from '../../demo/order/order'
import { openCase, refund } from '../../demo/order/refund-case'
import { strandedOf } from '../../demo/pennoro/stranded'
import { card, named, soldOrder, stockOf } from './steps'

test('what a buyer sent back is put on the shelf or thrown away, once', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const coffee = named(shop, '云南小粒咖啡豆')
  const order = soldOrder(shop, coffee, 5)
  finishOrder(order)
  refund(place, openCase(place, order, { type: '2' }))
  // Read after the refund, so the later differences hold just what the page itself books into the
  // two stocks.
  const [real, sale] = stockOf(shop, coffee)

  await app.open('/pages/pennoro/index')
  await page.getByRole('button', { name: '滞留库存' }).click()
  await app.screen.getByPlaceholder('搜索订单号/商品名称').fill(order.order_no)
  await page.keyboard.press('Enter')
  const row = card(app, order.order_no)
  await expect(row).toContainText('滞留库存5')
  await row.getByRole('button', { name: '入库' }).click()
  const sheet = page.getByRole('dialog', { name: '滞留入库' })
  // a colleague has taken one of them
  order.order_goods[0]!.returned! -= 1
  // The sheet was opened with 5, but 4 are left in the shop by now. The refusal keeps the sheet
  // open and corrects its figure.
  await app.type(sheet.getByLabel('入库数量'), 5)
  await sheet.getByRole('button', { name: '确定入库' }).click()
  await expect(app.notice).toHaveText('滞留库存只有 4')
  await expect(sheet).toContainText('滞留库存4')
  await app.type(sheet.getByLabel('入库数量'), 2)
  shop.next('POST /shop/apps/pennoro/manage/await/enter', 'lose')
  await sheet.getByRole('button', { name: '确定入库' }).click()
  await expect(sheet).toBeHidden(app.search)
  await expect(row).toContainText('滞留库存2')
  // Though the answer was lost, the entry counts one time: 4 − 2 leaves 2 stranded, and both
  // stocks rise by 2, not by 4.
  expect(stockOf(shop, coffee)).toEqual([real + 2, sale + 2])

  // the list may take its time to show what is left
  await app.readsLate(600)
  await row.getByRole('button', { name: '入库' }).click()
  await app.type(sheet.getByLabel('入库数量'), 1)
  await sheet.getByRole('button', { name: '确定入库' }).click()
  await expect(sheet).toBeHidden()
  await row.getByRole('button', { name: '废弃' }).click()
  const waste = page.getByRole('dialog', { name: '滞留废弃' })
  // One of the last two has just been shelved, so the waste sheet has to start from 1 even while
  // reads are slow.
  await expect(waste.getByLabel('废弃数量')).toHaveValue('1')
  await app.type(waste.getByLabel('备注'), '受潮')
  await waste.getByRole('button', { name: '确定废弃' }).click()
  await expect(row).toBeHidden()
  // Of the five, one went to the colleague, 2 + 1 were shelved and one is thrown away. The wasted
  // one adds nothing to either stock.
  expect(stockOf(shop, coffee)).toEqual([real + 3, sale + 3])
  expect(strandedOf(place, 0).some(one => one.order === order)).toBe(false)

  await app.screen.getByRole('button', { name: '清空' }).click()
  await app.tap('已处理')
  await expect(card(app, '滞留入库').last()).toContainText('+2')
  await card(app, '滞留报废').getByRole('link').click()
  await app.sees('受潮', order.order_no, '滞留废弃数量')
  await app.tap(order.order_no)
  await app.isOn('pages/order/detail')
})
