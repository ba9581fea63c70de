/*
 * Tests changing the price of an unpaid order, and writing remarks on an order. The form is filled
 * while the order may change on the platform, so the tests look at what is kept, what is refreshed
 * and what is refused. Prices arrive as decimal strings: they are turned into numbers for the sums
 * and back into two places for comparing. The remark test runs from a card in the list to the
 * remarks and back, to see the count follow.
 */
import type { Order } from '../../demo/order/order'
import { expect, test } from '../app'

const priceable = (one: Order) => one.status === '0' && one.order_type === '0' && one.pay_type === '0' && !one.merch

test('an order is priced down, and its page and log tell so', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(priceable)!
  const [line] = order.order_goods
  // Both are read before the price changes, since the order object will carry the new values
  // afterwards.
  const [before, amount] = [Number(order.pay_price), Number(line!.price_unit) * line!.total]
  await app.open(`/pages/order/detail?id=${order.id}`)
  await app.screen.getByRole('button', { name: '改价' }).click()
  await app.isOn('pages/order/change-price')

  const price = app.screen.getByLabel('定价(元)：').first()
  const freight = app.screen.getByLabel('运费：')
  const payable = app.screen.getByText('应付款')
  // A thousands separator is not taken as a number: the payable sum shows a dash and the
  // submission is refused.
  await app.type(price, '1,000')
  await expect(payable).toHaveText('应付款 -')
  await app.tap('确认改价')
  await expect(app.notice).toHaveText('请输入正确的数字商品价格')
  await app.type(price, String(amount - 5))
  await app.type(freight, '3')
  // Takes the old freight out, lowers the goods by 5 and adds the new freight of 3. An order of
  // 100.00 with 8.00 freight would come to 90.00.
  const total = (before - Number(order.dispatch_price) - 5 + 3).toFixed(2)
  await expect(payable).toHaveText(`应付款 ￥${total}`)
  await app.tap('确认改价')

  await app.isOn('pages/order/detail')
  await expect(app.screen.getByText('合计：').locator('..')).toContainText(total)
  await app.sees('改价：')
  expect(order.pay_price).toBe(total)

  await app.screen.getByRole('button', { name: '改价' }).click()
  await app.tap('改价记录')
  await app.sees('共1条修改记录', '林晓（店主）', `￥${total}`)
})

test('a price for an order that was paid meanwhile is refused, and nothing typed is lost', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(priceable)!
  await app.open(`/pages/order/change-price?id=${order.id}`)
  const price = app.screen.getByLabel('定价(元)：').first()
  await app.type(price, '1')
  // The order is paid through the platform while the form stays open with its old state.
  await shop.handle('POST /shop/manage/order/op/pay', {
    query: { password: 'demo123', id: order.id },
    headers: { 'session-id': [...shop.sessions.keys()].at(-1)! },
  })
  // Read after the payment, so that the last check shows the refused price left it alone.
  const paid = order.pay_price
  await app.tap('确认改价')
  await expect(app.notice).toContainText('不能执行此操作')
  await expect(price).toHaveValue('1')
  expect(order.pay_price).toBe(paid)
})

test('a discount that a colleague has just given is shown before a price is changed', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(priceable)!
  const [line] = order.order_goods
  await app.open(`/pages/order/change-price?id=${order.id}`)
  const [price, freight] = [app.screen.getByLabel('定价(元)：').first(), app.screen.getByLabel('运费：')]
  await app.type(freight, '1')
  // Comes after the form has loaded, so the form does not know of it until it submits.
  line!.price_change = '-2.00'
  await app.tap('确认改价')
  await expect(app.notice).toHaveText('订单价格已变更，请核对后再提交')
  // The goods price now includes the discount: 2 pieces at 50.00 would show 98.00.
  await expect(price).toHaveValue((Number(line!.price_unit) * line!.total - 2).toFixed(2))
  // The freight typed before is given up for the order's own value, which is why it is typed again
  // below.
  await expect(freight).toHaveValue(order.dispatch_price)
  await app.type(freight, '1')
  await app.tap('确认改价')
  // No notice is awaited after this submission, so the order itself is polled until the new
  // freight arrives.
  await expect.poll(() => order.dispatch_price).toBe('1.00')
  // The discount must still be 2.00, neither dropped nor applied twice.
  expect(line!.price_change).toBe('-2.00')
})

test('a remark that was refused is there again, and a saved one is counted in the list', async ({
  app,
  page,
  shop,
}) => {
  const order = shop.shops[0]!.orders.find(one => !one.remark_num)
  await app.open('/pages/order/list')
  const card = app.screen.getByRole('article', { name: order!.order_no })
  await card.getByRole('button', { name: '备注' }).click()
  await app.sees('暂时没有任何备注')

  await app.tap('添加备注')
  const sheet = page.getByRole('dialog', { name: '添加备注' })
  const text = sheet.getByPlaceholder('请填写备注内容')
  await text.fill('  ')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('该项为必填或必选项')
  // Answers the next remark with an error; it is queued after the blank attempt, right before the
  // text that should meet it.
  shop.next('POST /shop/manage/order/op/remark', { body: { error: 1, message: '系统繁忙，请稍后再试' } })
  await text.fill('周六上午送\n提前电话')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('系统繁忙，请稍后再试')

  await app.tap('添加备注')
  // The sheet was opened anew after the refusal, and the text is back with its line break.
  await expect(text).toHaveValue('周六上午送\n提前电话')
  // The answer is lost this time, yet success is told and the remarks page counts a single one.
  shop.next('POST /shop/manage/order/op/remark', 'lose')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('添加成功')
  await app.sees('共1条备注', '备注人：林晓（店主）', '提前电话')
  await page.goBack()
  await expect(card.getByRole('button', { name: '备注' })).toHaveText('备注 1')
})
