/*
 * Refunds single lines and freight of an order, hands over weighed goods, and compares the
 * overview with the orders behind it. Amounts typed in the form are decimal, while the order's
 * refunded field counts hundredths and is missing until a first refund. Several tests lose an
 * answer or let a colleague refund in between, then check that no money leaves twice or unseen.
 * The overview figures are computed from the same orders before a step and expected to have moved
 * by exactly that step afterwards.
 */
import { figures, paidOrders, today } from '../../demo/workbench/figures'
import { price } from '../../demo/order/order'
import { expect, test } from '../app'

/**
 * One route for queueing faults, counting calls and making a colleague's refund.
 */
const single = 'POST /shop/manage/order/op/single-refund'

test('lines and freight are refunded in part, within their bounds, and the overview follows', async ({
  app,
  page,
  shop,
}) => {
  const store = shop.shops[0]!
  const order = store.orders.find(one => one.can_refund_once && one.order_goods.length > 1)!
  // A freight of its own is needed for the freight part of the refund; price then runs on the
  // changed order before the page reads it.
  order.dispatch_price = '8.00'
  price(order)
  // Replaces the part before the first blank, so the date becomes today and the time of day stays.
  order.pay_time = order.pay_time.replace(/^\S+/, today())
  // Taken before the refund: with 500.00 paid today, the overview must show 496.70 at the end.
  const paid = Number(figures(paidOrders(store.orders, today())).amount)
  await app.open(`/pages/order/refund-single?id=${order.id}`)
  const confirm = app.screen.getByRole('button', { name: '确定' })
  await confirm.click()
  await expect(app.notice).toHaveText('请选择退款商品')

  await app.screen.getByRole('button', { name: '全退' }).first().click()
  const amount = app.screen.getByLabel('本次退款金额：')
  // Filling in everything reveals the upper bound of the line, which the next step goes beyond.
  const left = await amount.first().inputValue()
  await app.type(amount.first(), '99999')
  await confirm.click()
  await expect(app.notice).toHaveText(`最多填写${left}`)
  // The excess is cut down to the bound, written without trailing zeros: '50.00' comes back as
  // '50'.
  await expect(amount.first()).toHaveValue(String(Number(left)))
  await app.type(amount.first(), '1.1')
  await app.screen.getByRole('checkbox', { name: '运费' }).click()
  await app.type(app.screen.getByLabel('运费：'), '2.2')
  // In floating point 1.1 + 2.2 is slightly more than 3.3, so the shown sum and the 330 stored
  // below also check the rounding.
  await app.sees('￥3.30')

  shop.next(single, 'lose')
  // Two clicks and a lost answer together must still leave one refund call.
  await confirm.dblclick()
  await expect(page.getByRole('alertdialog')).toContainText('操作成功！')
  expect(shop.calls.filter(call => call.route === single)).toHaveLength(1)
  expect(order.refunded).toBe(330)

  await app.open(`/pages/order/refund-list?id=${order.id}`)
  await app.sees('共1条退款明细', '￥3.30', order.order_goods[0]!.title)
  await app.open('/pages/order/index')
  await app.sees((paid - 3.3).toFixed(2))
})

test('who takes goods back without their money is asked first', async ({ app, page, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.can_refund_once && one.order_goods.length === 1)!
  await app.open(`/pages/order/refund-single?id=${order.id}`)
  const confirm = app.screen.getByRole('button', { name: '确定' })
  // A quantity without an amount is what brings up the question below.
  await app.type(app.screen.getByLabel('本次退款数量：'), '1')
  await app.screen.getByRole('checkbox', { name: order.order_goods[0]!.title }).click()
  await confirm.click()
  await expect(page.getByRole('alertdialog')).toContainText('只退数量，不退金额，确定继续吗？')
  await app.answer('取消')
  // The field does not exist before a first refund, so undefined means that nothing was sent
  // through.
  expect(order.refunded).toBeUndefined()
  await app.tap('全退')
  await confirm.click()
  await expect(page.getByRole('alertdialog')).toContainText('操作成功！')
  expect((order.refunded! / 100).toFixed(2)).toBe(order.pay_price)
})

test('a refund that nobody waited for is told, and does not go with the next one', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.can_refund_once && one.order_goods.length > 1)!
  await app.open(`/pages/order/refund-single?id=${order.id}`)
  await app.type(app.screen.getByLabel('本次退款金额：').first(), '1.1')
  await app.screen.getByRole('checkbox', { name: order.order_goods[0]!.title }).click()
  await app.sees('￥1.10')
  shop.next(single, 'lose')
  // Three reads of the refundable lines get these in turn, so the page cannot confirm the refund
  // at once and offers to leave it for later.
  for (const fault of ['answer', 'drop', 'drop'] as const) shop.next('GET /shop/manage/order/op/single-list', fault)
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.answer('稍后')
  await expect(app.notice).toContainText('“退款 ￥1.10”已经成功')
  // The form is empty again: the 1.10 already paid must not be part of the next refund.
  await app.sees('￥0.00')
  expect(order.refunded).toBe(110)
})

test('what a colleague has refunded meanwhile is seen before more money leaves', async ({ app, page, shop }) => {
  // More than one piece is needed, so that something is left to refund after the colleague has
  // taken one.
  const order = shop.shops[0]!.orders.find(one => one.can_refund_once && one.order_goods[0]!.total > 1)!
  const [line] = order.order_goods
  await app.open(`/pages/order/refund-single?id=${order.id}`)
  await app.type(app.screen.getByLabel('本次退款数量：').first(), '1')
  await app.type(app.screen.getByLabel('本次退款金额：').first(), '2')
  await app.screen.getByRole('checkbox', { name: line!.title }).click()
  // Refunds 3.00 and one piece of the same line while the form holds 2.00 typed but not sent.
  await shop.handle(single, {
    query: { id: order.id, refund: [{ order_goods_id: line!.id, total: 1, refund_price: 3 }], dispatch_price: 0 },
    headers: { 'session-id': [...shop.sessions.keys()].at(-1)! },
  })
  const confirm = app.screen.getByRole('button', { name: '确定' })
  await confirm.click()
  await expect(app.notice).toContainText('已变更')
  // The page now counts the colleague's piece and has kept the typed amount.
  await app.sees(`1/${line!.total}`, '￥2.00')
  // Still 300, so the first click sent no money; the second brings it to 300 + 200 = 500.
  expect(order.refunded).toBe(300)
  await confirm.click()
  await expect(page.getByRole('alertdialog')).toContainText('操作成功！')
  expect(order.refunded).toBe(500)
})

test('weighed goods are handed over with their weight, and the list shows it', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(one => one.has_weight_goods && one.selffetch_able && one.status === '1.5')!
  // Set before the hand-over, which then includes answering 继续发货 to go on.
  order.wxapp_sync_fails = true
  const line = order.order_goods.find(one => one.type === 18)!
  await app.open('/pages/order/list')
  await app.screen.getByRole('textbox').fill(order.order_no)
  await app.screen.getByRole('textbox').press('Enter')
  const card = app.screen.getByRole('article', { name: order.order_no })
  await card.getByRole('button', { name: '确认自提' }).click()
  await app.answer('确定')
  const weight = app.screen.getByLabel('自提重量：').first()
  // Weighing less than was sold makes the page announce a difference to give back.
  await app.type(weight, '0.5')
  await app.sees('预计应退差价：')
  await app.tap('确定自提')
  await app.answer('继续发货')
  await expect(card).toContainText('已完成')
  expect(line.weight_send).toBe(0.5)
})

test('the overview counts what its lists hold, and comes back with new figures', async ({ app, page, shop }) => {
  await app.open('/pages/order/index')
  // Counts orders, not lines: one with several lines in dispute counts once.
  const open = shop.shops[0]!.orders.filter(one => one.order_goods.some(line => line.refund_status === 1))
  await expect(app.screen.getByRole('button', { name: /售后中/ })).toContainText(String(open.length))
  await expect(app.screen.locator('#orderMoney')).toHaveAccessibleName(/^订单金额：/)
  await app.tap('待发货')
  await app.sees('订单状态：')
  await expect(app.screen.getByText('订单状态：').locator('..').first()).toContainText('待发货')
  // Every line has to be cleared, because a single one left at 1 would keep the order in the
  // count.
  open[0]!.order_goods.forEach(line => (line.refund_status = 0))
  await page.goBack()
  await expect(app.screen.getByRole('button', { name: /售后中/ })).toContainText(String(open.length - 1))
})
