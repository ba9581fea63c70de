/*
 * Checks what staff can do to an order from its card when something goes wrong in between: a
 * colleague acts first, a sum changes, a request is dropped or its answer is lost. A test finds a
 * fitting order through search, opens a sheet or question, changes the shop behind it and then
 * confirms. The page has to tell what changed and let staff decide again, without booking anything
 * twice. Outcomes are read from the order object itself and from the number of requests sent.
 */
import type { Page } from '@playwright/test'
import { sendOrder } from '../../demo/order/order'
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import type { App } from '../app'
import { expect, test } from '../app'

const op = '/shop/manage/order/op'
const password = 'demo123'

/** Finds an order of the shop by its number, as staff do, and answers its card. */
async function search(app: App, shop: Platform, fits: (order: Order) => unknown) {
  // This is the shop's own object, so tests can change it to play a colleague and later read from
  // it what was booked. The card is a locator that is looked up again at each use, so it also fits
  // after the list has been redrawn.
  const order = shop.shops[0]!.orders.find(fits)!
  await app.open('/pages/order/list')
  const field = app.screen.getByRole('textbox')
  await field.fill(order.order_no)
  await field.press('Enter')
  const card = app.screen.getByRole('article', { name: order.order_no })
  await expect(card).toBeVisible()
  await expect(app.screen.getByRole('article')).toHaveCount(1)
  return { order, card, tap: (name: string) => card.getByRole('button', { name }).click() }
}

/**
 * Counts requests the page has sent, including those that were dropped or whose answer was lost.
 */
const sent = (shop: Platform, action: string) => shop.calls.filter(call => call.route === `POST ${op}/${action}`).length
const payable = (one: Order) =>
  one.pay_able && one.order_type === '0' && one.create_from !== 6 && !one.is_supplier_order
const refundable = (one: Order) => one.status === '1' && one.order_type === '0' && one.pay_type === '10' && !one.merch

/**
 * Returns the sheet so that the caller can see whether it closed, or press again without typing
 * the password anew when a payment was held back.
 */
async function confirmPayment(page: Page) {
  const sheet = page.getByRole('dialog', { name: '手动确认付款' })
  await sheet.getByPlaceholder('请输入系统登录密码').fill(password)
  await sheet.getByRole('button', { name: '确认付款' }).click()
  return sheet
}

test('an order that someone else has closed is not paid, and shows how it stands', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, payable)
  await tap('确认付款')
  // Plays the colleague by calling the shop directly, past the page, with the session opened last.
  // The page therefore learns nothing of the closing until it confirms the payment.
  await shop.handle(`POST ${op}/close`, {
    query: { id: order.id, remark: '买家不要了' },
    headers: { 'session-id': [...shop.sessions.keys()].at(-1)! },
  })
  const sheet = await confirmPayment(page)
  await expect(app.notice).toContainText('订单已关闭')
  await expect(card).toContainText('已关闭')
  await expect(sheet).toBeHidden()
  expect(order.pay_time).toBe('')
})

test('a sum that changes behind the open sheet is told too; the list comes back with what was done elsewhere', async ({
  app,
  page,
  shop,
}) => {
  const { order, card, tap } = await search(app, shop, payable)
  await card.getByText(order.order_no).click()
  await app.isOn('pages/order/detail')
  let answer = () => {}
  // Holds back one read of the list: the handler stores a function that lets the request go on,
  // and calling answer() later releases it. It has to be in place before goBack, which sets off
  // that read.
  await page.route('**/order/list/*', route => void (answer = () => void route.continue()), { times: 1 })
  await page.clock.install()
  await page.goBack()
  await tap('确认付款')
  order.pay_price = '90.00'
  await app.pass(9000)
  // count() looks once and does not wait, so this checks that no message has come up while the
  // read is still hanging.
  expect(await app.notice.count()).toBe(0)
  answer()
  await expect(card).toContainText('￥90.00')
  // The card already shows the new sum, but the sheet was opened with the old one, so confirming
  // must still be stopped.
  await confirmPayment(page)
  await expect(app.notice).toHaveText('订单金额已变为￥90.00，请核对后再操作')
  expect(sent(shop, 'pay')).toBe(0)
})

test('a deposit that was just paid is not taken for the balance', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, one => one.pay_able && one.deposit_is_pay === 0)
  await app.readsLate()
  // Goes through the same deposit sheet twice. The first round pays; the second starts from a card
  // that still offers the deposit and has to end in a message, not in a payment of the balance.
  for (const told of ['操作成功', '该款项已支付，请核对后再操作']) {
    await tap('支付定金')
    const sheet = page.getByRole('dialog', { name: '手动支付定金' })
    await app.type(sheet.getByPlaceholder('请输入系统登录密码'), password)
    await sheet.getByRole('button', { name: '支付定金' }).click()
    await expect(app.notice).toHaveText(told)
  }
  await expect(card.getByRole('button', { name: '支付尾款' })).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // The order still waits for its balance, and a single pay request was sent, so the second round
  // was stopped before sending.
  expect([order.status, order.balance_payment_is_pay, sent(shop, 'pay')]).toEqual(['0', 0, 1])
})

test('the sum that was changed meanwhile is told before anything is booked', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, payable)
  await tap('确认付款')
  order.pay_price = '90.00'
  const sheet = await confirmPayment(page)
  await expect(app.notice).toHaveText('订单金额已变为￥90.00，请核对后再操作')
  await expect(card).toContainText('￥90.00')
  expect(sent(shop, 'pay')).toBe(0)
  // The sheet stayed open with the password in it, so one more press is enough, now that the new
  // sum has been told.
  await sheet.getByRole('button', { name: '确认付款' }).click()
  await expect(sheet).toBeHidden()
  expect(order.status).not.toBe('0')
  expect(sent(shop, 'pay')).toBe(1)
})

test('a payment whose answer got lost counts once', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, payable)
  shop.next(`POST ${op}/pay`, 'lose')
  await tap('确认付款')
  const sheet = await confirmPayment(page)
  await expect(sheet).toBeHidden()
  // The status text is read from the order after the sheet has closed, so the card is compared
  // with what was really booked.
  await expect(card).toContainText(order.status_text)
  expect(order.status).not.toBe('0')
  expect(sent(shop, 'pay')).toBe(1)
})

test('a refund that never arrived keeps what was typed and can be sent again', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, refundable)
  shop.next(`POST ${op}/close-and-refund`, 'drop')
  await tap('退款')
  const sheet = page.getByRole('dialog', { name: '手动退款' })
  await sheet.getByPlaceholder('请填写关闭原因').fill('缺货')
  // A double click must count as one. If both clicks got through, the two attempts in this test
  // would send four requests and not the two expected at the end, one dropped and one booked.
  await sheet.getByRole('button', { name: '退款' }).dblclick()
  await app.later(soon => soon(page.getByRole('alertdialog')).toContainText('没有成功'))
  await app.answer('确定')
  expect(order.status).toBe('1')
  await expect(sheet.getByPlaceholder('请填写关闭原因')).toHaveValue('缺货')
  await sheet.getByRole('button', { name: '退款' }).dblclick()
  await expect(card).toContainText('已关闭')
  expect(order).toMatchObject({ status: '-1', remark_close_saler: '缺货', refund_price: order.pay_price })
  expect(sent(shop, 'close-and-refund')).toBe(2)
})

test('a reason that could not be saved is there again', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, one => one.close_able)
  const reason = page.getByPlaceholder('请填写备注内容')
  const confirm = page.getByRole('dialog', { name: '关闭原因' }).getByRole('button', { name: '确定' })
  await tap('关闭')
  await confirm.click()
  await expect(app.notice).toHaveText('该项为必填或必选项')
  // Gives the next close request an error as its answer, so the order stays open and the same
  // reason can be sent again.
  shop.next(`POST ${op}/close`, { body: { error: 1, message: '系统繁忙' } })
  await reason.fill('重复下单')
  await confirm.click()
  await expect(app.notice).toHaveText('系统繁忙')
  await tap('关闭')
  await expect(reason).toHaveValue('重复下单')
  await confirm.click()
  await expect(card).toContainText('已关闭')
  expect(order.remark_close_saler).toBe('重复下单')
})

test('a pickup that the mini program cannot be told of goes on after a question', async ({ app, page, shop }) => {
  // Needs an order whose pickup cannot be passed on to the mini program, because that failure
  // brings up the second question. 取消 there must leave the order at 1.5, and 继续发货 completes it.
  const { order, card, tap } = await search(app, shop, one => one.wxapp_sync_fails && one.selffetch_able)
  await tap('确认自提')
  await expect(page.getByRole('alertdialog')).toContainText('是否确认自提?')
  await app.answer('确定')
  await app.answer('取消')
  expect(order.status).toBe('1.5')
  await tap('确认自提')
  await app.answer('确定')
  await app.answer('继续发货')
  await expect(card).toContainText('已完成')
  // The last fetch request is the one sent after 继续发货, and it has to carry the flag that skips the
  // mini program.
  expect(shop.calls.findLast(call => call.route.endsWith('op/fetch'))?.query).toEqual({
    id: order.id,
    not_synchronize_wxapp: 1,
  })
})

/**
 * Leaves out orders whose sync fails, as they would bring up the extra question tested above.
 */
const plain = (one: Order) => one.type === '1' && !one.has_weight_goods && !one.wxapp_sync_fails
// A row holds a name, a condition and the buttons to press in turn: one for a pickup, two for
// water. The pickup needs more than one unit, so that something is left to hand over after the
// refund: x2 becomes x1.
for (const [what, fits, ...taps] of [
  ['a pickup', (one: Order) => plain(one) && one.order_goods[0]!.total > 1, '确认自提'],
  ['water', (one: Order) => one.deliver_water?.bucket_count, '确认还桶并取货', '确认取桶'],
] as const)
  test(`${what} is handed over without what was refunded meanwhile, and only once`, async ({ app, page, shop }) => {
    const { order, card } = await search(app, shop, one => one.selffetch_able && fits(one))
    // Copied before the refund, so total − 1 below starts from the old number.
    const { id, total, title } = order.order_goods[0]!
    const tap = async () => {
      for (const name of taps) await page.getByRole('button', { name }).click()
    }
    const elsewhere = (action: string, query: object) =>
      shop.handle(`POST ${op}/${action}`, {
        query: { id: order.id, ...query },
        headers: { 'session-id': [...shop.sessions.keys()].at(-1)! },
      })
    await tap()
    const refund = [{ order_goods_id: id, total: 1, refund_price: 1 }]
    // The refund arrives while the question is open. Confirming must name what is left to hand
    // over and keep the order at 1.5.
    await elsewhere('single-refund', { refund, dispatch_price: 0 })
    await app.answer('确定')
    await expect(app.notice).toContainText(`商品已变更，请交付：${title} x${total - 1}`)
    await expect(card).toContainText(`x${total - 1}`)
    expect(order.status).toBe('1.5')
    await tap()
    // Now a colleague completes the pickup first, so the open question must end in the message
    // that the order is done.
    await elsewhere('fetch', {})
    await app.answer('确定')
    await expect(app.notice).toContainText('订单已完成')
    await expect(card).toContainText('已完成')
  })

test('a gift package is refunded up to what was paid', async ({ app, page, shop }) => {
  const { order, card, tap } = await search(app, shop, one => one.type === '13' && one.receive_able)
  await tap('退款并关闭')
  const amount = page.getByPlaceholder('请输入退款金额')
  const confirm = page.getByRole('button', { name: '确定退款' })
  // An empty field and a zero both count as no amount, and 268.01 is more than was paid.
  for (const [typed, told] of [
    ['', '请填写退款金额'],
    ['0', '请填写退款金额'],
    ['268.01', '退款金额不能大于实付金额'],
  ] as const) {
    await app.type(amount, typed)
    await confirm.click()
    await expect(app.notice).toHaveText(told)
  }
  await app.type(amount, '100')
  // Marks one code of the package as used while the sheet is open. The first confirmation then
  // shows the new count without sending a refund; the second, with that count in view, refunds the
  // 100 typed before.
  shop.shops[0]!.gifts.find(one => one.order === order)!.codes[0]!.status = 1
  await confirm.click()
  await expect(app.notice).toHaveText('礼包的核销情况已变更，请核对后再退款')
  await expect(page.getByRole('dialog')).toContainText('已核销 1 个')
  expect(sent(shop, 'close-and-refund')).toBe(0)
  await confirm.click()
  await expect(card).toContainText('已关闭')
  expect(order.refund_price).toBe('100.00')
})

test('a refund that got lost is not taken for made because a colleague moved the order on', async ({
  app,
  page,
  shop,
}) => {
  const { order, tap } = await search(app, shop, one => refundable(one) && one.dispatch_type === 1)
  await tap('退款')

  shop.next(`POST ${op}/close-and-refund`, 'drop')
  // The wait is set up before the click, since a request sent earlier than that would be missed.
  // Awaiting it makes sure the order moves on after the refund was sent and not before.
  const dropped = page.waitForRequest(`**${op}/close-and-refund`)
  await page.getByRole('dialog', { name: '手动退款' }).getByRole('button', { name: '退款' }).click()
  await dropped
  // The order's status now differs from what the page knew, though no refund was made. The page
  // must not read that change as success.
  sendOrder(order)
  await app.later(soon => soon(page.getByRole('alertdialog')).toContainText('没有成功'))
})
