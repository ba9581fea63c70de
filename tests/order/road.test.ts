/*
 * Takes one new order through the app's screens and checks that the shop's figures move with it.
 * The order and its exchange case are put straight into the demo data, while the operator's steps
 * go through the interface, and the buyer's steps are made by buyerMoves in between. The overview
 * is read once before payment and once while the exchange is still open, so the difference is what
 * this order alone has added. Later steps rely on the state left by earlier ones, so their order
 * can't be changed.
 */
import type { Page } from '@playwright/test'
import { createLine, placeOrder } from '../../demo/order/order'
import { buyerMoves, openCase } from '../../demo/order/refund-case'
import type { App } from '../app'
import { expect, test } from '../app'

const password = 'demo123'

/** Chooses a row of a list that a cell opens. */
async function choose(page: Page, cell: string, title: string, row: string) {
  // Playwright refuses a click when a locator fits several elements, so hidden buttons of the same
  // name are left out.
  await page.getByRole('button', { name: cell }).filter({ visible: true }).click()
  const sheet = page.getByRole('dialog', { name: title })
  await sheet.getByText(row).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  // Waiting until the sheet is gone keeps it from covering whatever is clicked next.
  await expect(sheet).toBeHidden()
}

/** Confirms an action of the order on screen with the operator's password. */
async function confirm(page: Page, action: string) {
  const sheet = page.getByRole('dialog', { name: `手动${action}` })
  await sheet.getByPlaceholder('请输入系统登录密码').fill(password)
  await sheet.getByRole('button', { name: action }).click()
}

/** Today's sales and the number of orders with an after-sale case, as the overview shows them. */
async function overview(app: App) {
  await app.open('/pages/order/index')
  const figure = async (label: string) => {
    const text = app.screen.getByText(label).locator('..').locator('strong')
    // innerText reads once and doesn't wait for a value, so a digit has to be on screen before the
    // text becomes a number.
    await expect(text).toHaveText(/\d/)
    return Number(await text.innerText())
  }
  return [await figure('今日成交金额'), await figure('售后中')] as const
}

/**
 * Names match by substring unless exact is set, and a plain 确定 would then also find 确定发货.
 */
const act = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()

test('an order goes from its price to its end and through an exchange, and the overview follows', async ({
  app,
  page,
  shop,
}) => {
  test.slow()
  const store = shop.shops[0]!
  const goods = store.goods.find(one => one.type === 1)!
  // Four units are enough for the whole way: 2 leave in the first parcel, 1 is refunded and 1 is
  // left for the second parcel.
  const order = placeOrder(store, [createLine(store, goods, 4)], { create_from: 2 })
  store.orders.unshift(order)
  // Kept as a number of its own, because the sums below start from the price before it was
  // changed.
  const worth = Number(order.pay_price)
  const card = app.screen.getByRole('article', { name: order.order_no })
  const [sales, cases] = await overview(app)

  await app.open('/pages/order/list?type=pay')
  await card.getByRole('button', { name: '改价' }).click()
  // The new total is the goods price plus 6 for freight. An order worth 100 gets 89.90 + 6 =
  // 95.90, which is worth - 4.1.
  await app.type(app.screen.getByLabel('定价(元)：'), (worth - 10.1).toFixed(2))
  await app.type(app.screen.getByLabel('运费：'), '6')
  await act(app, '确认改价')
  await expect(card).toContainText(`￥${(worth - 4.1).toFixed(2)}`)
  await card.getByRole('button', { name: '确认付款' }).click()
  await confirm(page, '确认付款')
  await expect(card).toBeHidden()

  await app.tap('待发货')
  await card.getByRole('link').click()
  await app.isOn('pages/order/detail')
  await act(app, '确认发货')
  await app.type(app.screen.getByLabel('发货数量：'), '2')
  await choose(page, '物流公司：', '请选择物流公司', '云雀快递')
  await app.screen.getByLabel('物流单号：').fill('YQ2027')
  await act(app, '确定发货')
  await app.sees('包裹信息 #1', 'YQ2027', '商品信息')

  await app.tap('更多操作')
  await page.getByText('逐一退款').click()
  await app.type(app.screen.getByLabel('本次退款数量：'), '1')
  await app.type(app.screen.getByLabel('本次退款金额：'), '12.3')
  await app.screen.getByRole('checkbox', { name: goods.title }).click()
  await app.sees('￥12.30')
  await act(app, '确定')
  await app.answer('确定')
  await app.isOn('pages/order/detail')

  await act(app, '确认发货')
  // The field comes filled with what is still to be sent: 4 - 2 sent - 1 refunded = 1.
  await expect(app.screen.getByLabel('发货数量：')).toHaveValue('1')
  await choose(page, '配送方式：', '请选择', '无需物流')
  await act(app, '确定发货')
  await app.sees('包裹信息 #2', '待收货')
  await act(app, '确认收货')
  await confirm(page, '确认收货')
  await app.sees('已完成')

  const exchange = openCase(store, order, { type: '3' })
  await app.open('/pages/order/refund')
  await card.getByRole('button', { name: '售后详情' }).click()
  await act(app, '同意换货，发送退货地址')
  await page.getByRole('button', { name: '发送退货地址', exact: true }).click()
  await app.sees('已同意换货申请，等待买家处理。')
  await page.goBack()
  // The shop can't confirm a return before the buyer has acted, so the buyer's step comes between
  // the two visits to the case.
  buyerMoves(store, exchange)
  await card.getByRole('button', { name: '售后详情' }).click()
  await act(app, '确认收货并重新发货')
  await choose(page, '物流公司：', '请选择物流公司', '白鹭物流')
  await page.getByPlaceholder('请填写物流单号').fill('BL2027')
  await page.getByRole('button', { name: '确认发货', exact: true }).click()
  await app.sees('已重新发货', 'BL2027')

  const [salesNow, casesNow] = await overview(app)
  // The sum rises by the changed price less the refund, for example 100 - 4.1 - 12.3 = 83.6.
  // Adding decimals leaves tiny remainders, so the comparison is an approximate one.
  expect(salesNow).toBeCloseTo(sales + worth - 4.1 - 12.3)
  expect(casesNow).toBe(cases + 1)
  // This ends the case. It has to come after the overview was read, which still counts the case as
  // open, and before the list is filtered by finished cases.
  buyerMoves(store, exchange)

  await app.open('/pages/order/list')
  await expect(card).toBeVisible()
  await app.tap('筛选')
  await choose(page, '订单类型', '请选择', '普通订单')
  await choose(page, '订单来源', '请选择', 'H5/WAP')
  await choose(page, '售后状态', '请选择', '售后完成')
  await page.getByRole('button', { name: '今日' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByRole('article')).toHaveCount(1)
  await expect(card).toContainText('售后完成')
})
