/*
 * Follows money and state through refunds, bookings and called-back deliveries, then checks the
 * figures drawn from paid orders. The helpers pick an order or case from the first shop, open its
 * page and press buttons by exact name; the tests then compare the platform's own objects.
 * Refunded sums are kept there in hundredths while prices are decimal strings, so a sum is divided
 * by 100 and fixed to two places before it is compared. Where a test alters demo data, it does so
 * before opening the page that reads it.
 */
import { today } from '../../demo/workbench/figures'
import type { Order } from '../../demo/order/order'
import type { AfterSale } from '../../demo/order/refund-case'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

const orderOf = ({ shops }: Platform, fits: (order: Order) => unknown) => shops[0]!.orders.find(fits)!

async function openOrder(app: App, order: Order) {
  await app.open(`/pages/order/detail?id=${order.id}`)
  await app.sees('下单时间')
}

/**
 * Without exact, a name also matches longer ones: '同意退款' would be found inside any label that
 * contains it.
 */
const action = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true })

/** Agrees to the refund of a case, and answers what its order has given back. */
async function refundCase(app: App, shop: Platform, button: string, fits: (one: AfterSale) => unknown) {
  const found = shop.shops[0]!.afterSales.find(fits)!
  await app.open(`/pages/order/refund-detail?id=${found.id}`)
  await action(app, button).click()
  const sheet = app.page.getByRole('dialog', { name: '售后处理' })
  const agree = sheet.getByRole('button', { name: '同意退款' })
  // Orders sold for another shop need an extra tick first; until then agreeing is disabled.
  if (found.order.is_carrier_order) {
    await expect(agree).toBeDisabled()
    await sheet.getByRole('checkbox').click()
  }
  await agree.click()
  await expect(app.notice).toHaveText('操作成功')
  // The amount in the sheet was left as offered, so what is paid must equal what was asked for.
  expect([found.status, found.real_price]).toEqual(['1', found.apply_price])
  return found
}

test('a case that covers the whole order gives everything back, freight included', async ({ app, shop }) => {
  const { order } = await refundCase(app, shop, '同意退款', one => one.whole && one.type === '1' && one.status === '0')
  // A refunded value of 330 reads '3.30' here, the form in which pay_price is written.
  expect((order.refunded! / 100).toFixed(2)).toBe(order.pay_price)
})

test('an order sold for another shop is refunded once that shop has its goods', async ({ app, shop }) => {
  const { order, real_price } = await refundCase(
    app,
    shop,
    '确认收货并退款',
    one => one.order.is_carrier_order && one.type === '2' && one.status === '4',
  )
  // Measured against the sum of the case, because this case need not cover the whole order.
  expect((order.refunded! / 100).toFixed(2)).toBe(real_price)
})

test('a cancelled service gives its money back', async ({ app, shop }) => {
  const order = orderOf(shop, one => one.bookease_specific && one.status === '2')
  await openOrder(app, order)
  await action(app, '操作').click()
  await app.page.getByRole('dialog').getByRole('button', { name: '取消并退款' }).click()
  await app.answer('确定取消')
  await expect(app.notice).toHaveText('操作成功')
  expect([order.status, order.refund_price]).toEqual(['-1', order.pay_price])
})

// The page's button is named alike for both kinds, but the confirming button differs, so each row
// brings its own. The const assertion keeps order_type a literal type that can be compared with
// the order's.
for (const [what, order_type, button] of [
  ['service', '24', '确定接单'],
  ['room', '16', '确认接单'],
] as const)
  test(`a booked ${what} is accepted`, async ({ app, shop }) => {
    const order = orderOf(shop, one => one.order_type === order_type && one.status === '1')
    await openOrder(app, order)
    await action(app, '确认接单').click()
    await app.answer(button)
    await expect(app.notice).toHaveText('操作成功')
    expect(order.status).toBe('2')
  })

test('all codes of a booking are used at once', async ({ app, shop }) => {
  const order = orderOf(shop, one => one.type === '9' && one.status === '2' && !one.booking_end_time)
  await openOrder(app, order)
  // Limited to the footer, so that a button of the same name elsewhere on the page cannot make the
  // click ambiguous.
  await app.screen.locator('.kx-footer').getByRole('button', { name: '确认使用' }).click()
  const sheet = app.page.getByRole('dialog', { name: '手动确认使用' })
  await sheet.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await sheet.getByRole('button', { name: '确认使用' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // No unused code may be left, which is what shows that one confirmation covered them all.
  await expect(app.screen.getByText('未使用')).toHaveCount(0)
  expect(order.status).toBe('3')
})

test('a city delivery is called back', async ({ app, shop }) => {
  const order = orderOf(
    shop,
    one => one.dispatch_type === 3 && one.status === '2' && one.type === '1' && !one.is_carrier_order,
  )
  await openOrder(app, order)
  await app.tap('取消发货')
  await app.answer('确定')
  await app.sees('待发货')
  expect([order.status, order.packages.length]).toEqual(['1', 0])
})

test('an amount typed at the counter is refunded by its own button only', async ({ app, shop }) => {
  // With one line and no freight, refunding that line has to give back the full price paid.
  const order = orderOf(
    shop,
    one => one.can_refund_once && one.order_goods.length === 1 && one.dispatch_price === '0.00',
  )
  // Turns an ordinary line into an amount typed at the counter, before the page loads it.
  Object.assign(order.order_goods[0]!, { type: 'collection', title: '直接收款' })
  await app.open(`/pages/order/refund-single?id=${order.id}`)
  await expect(app.screen.getByRole('checkbox', { name: '全选' })).toBeDisabled()
  await action(app, '全退').click()
  await action(app, '确定').click()
  await expect(app.page.getByRole('alertdialog')).toContainText('操作成功！')
  expect((order.refunded! / 100).toFixed(2)).toBe(order.pay_price)
})

test('each tab of the order list shows its own state', async ({ app }) => {
  await app.open('/pages/order/list')
  const states = app.screen.getByText('订单状态：').locator('..')
  // Each pattern lists states that must not appear under the tab. '待' alone covers every state
  // that begins with it, such as 待付款 and 待发货.
  for (const [tab, others] of [
    ['待收货', /待付款|待发货|已完成|已关闭/],
    ['已完成', /待|已关闭/],
    ['已关闭', /待|已完成/],
  ] as const) {
    await app.screen.getByRole('tab', { name: tab }).click()
    // Waits until cards of the former tab are gone. An empty list would pass too, so the next
    // check asks for at least one card.
    await expect(states.filter({ hasText: others })).toHaveCount(0)
    await expect(states.first()).toBeVisible()
  }
})

test('each figure stands under its own name, and the days in their order', async ({ app, shop }) => {
  const store = shop.shops[0]!
  const sold = store.orders.filter(one => one.status === '3' && !one.refunded).slice(0, 3)
  // Clears every payment time first, so that just the three orders stamped below count as paid.
  store.orders.forEach(one => (one.pay_time = ''))
  sold.forEach((one, index) => {
    // index && 1 gives 0, 1, 1: the first order belongs to one member and the other two share a
    // second, hence two paying members.
    Object.assign(one, { pay_time: `${today()} 00:00:00`, store_id: 1001, member_id: store.members[index && 1]!.id })
    // The totals become 2, 3 and 4, which add up to the 9 goods expected below.
    one.order_goods = [{ ...one.order_goods[0]!, total: index + 2 }]
  })
  await app.open('/pages/dashboard/index', { store: 1001 })
  // Cutting off the last digit leaves the label, which finds the tile; the full string then checks
  // label and number together.
  for (const figure of ['付款订单数3', '付款商品数9', '付款会员数2'])
    await expect(app.screen.locator('.stat', { hasText: figure.slice(0, -1) })).toHaveText(figure)
  await app.open()
  const realtime = app.screen.getByRole('region', { name: '实时数据' })
  await expect(realtime).toContainText(/付款订单3.*付款会员2/)
  // The name must end with a 0 followed by a 3: the day before has no payments left, and today,
  // with its three, comes last.
  await expect(app.screen.locator('#newTradeData')).toHaveAccessibleName(/ 0，[^，]+ 3$/)
})
