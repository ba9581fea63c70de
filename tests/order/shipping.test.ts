/*
 * Covers sending: parcels in parts, refused and lost requests, changes made by somebody else
 * meanwhile, couriers, virtual goods and a late answer. Tests pick an order that can be sent from
 * the demo shop, fill in the page and tap the send button. They then check the notice, the order
 * object and the requests that reached the shop. The shop's next answer is set just before the tap
 * it is meant for, so those two lines belong together.
 */
import { pack } from '../../demo/order/order'
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'
import type { App } from '../app'

const post = 'POST /shop/manage/order/op/send'

/**
 * Orders that fail to synchronise are left out because they bring up an extra question. The one
 * test that wants the question sets the flag itself.
 */
const waiting = (shop: Platform, find: (one: Order) => unknown) =>
  shop.shops[0]!.orders.find(one => one.send_able && one.order_type === '0' && !one.wxapp_sync_fails && find(one))!

async function open(app: App, order: Order, page = 'send') {
  await app.open(`/pages/order/${page}?id=${order.id}&order_no=${order.order_no}&type=${order.type}`)
  await app.sees('发货商品')
}

async function choose(app: App, cell: string, ...choices: string[]) {
  await app.screen.getByRole('button', { name: cell }).click()
  const sheet = app.page.getByRole('dialog')
  // Several choices are ticked in the same sheet and confirmed once at the end.
  for (const choice of choices) await sheet.getByText(choice).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
}

/**
 * Holds only what was posted to the send route, in order, so an empty list proves that the page
 * stopped a shipment before it left.
 */
const sent = (shop: Platform) => shop.calls.filter(call => call.route === post).map(call => call.query)

test('an order leaves in two packages, and its card in the list shows how far it is', async ({ app, shop }) => {
  const order = waiting(shop, one => one.packages.length && one.dispatch_type === 1)
  const line = order.order_goods[0]!
  // A date far ahead, followed by sorting with the newest first, puts the order at the top of the
  // list. Dates written this way sort as text in the order of time.
  order.create_time = '2099-01-01 00:00:00'
  shop.shops[0]!.orders.sort((a, b) => b.create_time.localeCompare(a.create_time))
  await app.open('/pages/order/list?type=express')
  const card = app.screen.getByRole('article', { name: order.order_no })

  await card.getByRole('button', { name: '确认发货' }).click()
  await app.isOn('pages/order/send')
  const count = app.screen.getByLabel('发货数量：')
  await app.type(count, '9')
  await app.tap('确定发货')
  // Three units can still be sent, so 9 is refused, and the missing courier is only reported once
  // the count is right.
  await expect(app.notice).toHaveText('最多填写3')
  await app.type(count, '2')
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('请选择物流公司')
  await choose(app, '物流公司：', '白鹭物流')
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('请填写物流单号')
  await app.screen.getByRole('button', { name: '扫描物流单号' }).click()
  await app.scan('BL20260001')
  await expect(app.screen.getByLabel('物流单号：')).toHaveValue('BL20260001')
  // The double click must lead to one parcel, which the number of requests below confirms.
  await app.screen.getByRole('button', { name: '确定发货' }).dblclick()
  await app.isOn('pages/order/list')
  expect(sent(shop)).toHaveLength(1)
  expect(sent(shop)[0]).toMatchObject({
    order_goods_id: { [line.id]: 2 },
    order_goods_weight: {},
    express_sn: 'BL20260001',
    subpackage: 1,
    contains_gift: 2,
  })
  // 3 - 2 = 1 unit is left, so the order still waits for shipping and its card stays in the list.
  expect([order.status, line.can_send_count]).toEqual(['1', 1])

  // No count is typed this time: the page offers the remaining unit by itself, and sending it
  // completes the order.
  await card.getByRole('button', { name: '确认发货' }).click()
  await choose(app, '配送方式：', '无需物流')
  await app.tap('确定发货')
  await app.isOn('pages/order/list')
  expect(order.status).toBe('2')
  await expect(card).toBeHidden()
})

test('a shipment whose answer is lost counts once; one that was refused keeps what was typed', async ({
  app,
  shop,
}) => {
  // The first line needs more than one unit, so that something is still left after a single one
  // was sent.
  const order = waiting(shop, one => one.dispatch_type === 1 && one.order_goods[0]!.can_send_count > 1)
  await open(app, order)
  await app.type(app.screen.getByLabel('发货数量：').first(), '1')
  await choose(app, '物流公司：', '云雀快递')
  await app.screen.getByLabel('物流单号：').fill('YQ1')
  shop.next(post, { body: { error: 1, message: '系统繁忙，请稍后再试' } })
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('系统繁忙，请稍后再试')
  // A refusal leaves the form as it was, so the next attempt needs no new typing.
  await expect(app.screen.getByLabel('物流单号：')).toHaveValue('YQ1')

  // Here the request itself is lost and the shop does nothing, so the app has to say that it
  // failed.
  shop.next(post, 'drop')
  await app.tap('确定发货')
  await app.later(soon => soon(app.page.getByRole('alertdialog')).toContainText('没有成功'))
  await app.answer('确定')
  const before = order.packages.length
  shop.next(post, 'lose')
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('操作成功')
  // With lose the shop does the work and only its answer is missing. The app reports success, and
  // there is one more parcel, not two.
  expect(order.packages).toHaveLength(before + 1)
})

test('what has left meanwhile, and where the rest goes now, is seen before a parcel leaves', async ({ app, shop }) => {
  const order = waiting(shop, one => one.dispatch_type === 1 && one.address_info && one.order_goods.length === 2)
  // Both lines get the same known count, so the numbers below don't depend on the demo data.
  order.order_goods.forEach(line => Object.assign(line, { total: 3, can_send_count: 3 }))
  const [first, second] = order.order_goods.map(line => line.id) as [number, number]
  await open(app, order)
  await choose(app, '配送方式：', '无需物流')
  const count = app.screen.getByLabel('发货数量：').first()
  await app.type(count, '2')

  // Stands for a colleague's parcel packed while the page is open. It leaves 3 - 1 = 2 of the
  // first goods and none of the second.
  pack(order, { [first]: 1, [second]: 3 })
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('发货商品已变更，请核对后再提交')
  await app.sees('已发货 1', '已发货 3')
  // The 2 typed before still fits what is left, so it is kept. The tap only brought the new state
  // on screen and sent nothing.
  await expect(count).toHaveValue('2')
  // A second kind of change comes after the first was seen, and it has to stop the shipment again.
  order.address_info!.detail = '文二西路 716 号'
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('收货信息已变更，请核对后再提交')
  await app.sees('文二西路 716 号')
  expect(sent(shop)).toEqual([])

  // one's own parcel never arrives: the colleague's is not taken for it
  shop.next(post, 'drop')
  await app.tap('确定发货')
  await app.later(soon => soon(app.page.getByRole('alertdialog')).toContainText(`${order.order_no} 的“发货”没有成功`))
  await app.answer('确定')
  await app.tap('确定发货')
  await expect.poll(() => order.status).toBe('2')
  // The last parcel holds 2 of the first goods alone, because the colleague's parcel had taken the
  // second goods completely.
  expect(order.packages.at(-1)!.order_goods_ids).toEqual({ [first]: 2 })
})

test('nothing ticked is not sent, and a shipment that can’t be synchronised asks first', async ({ app, shop }) => {
  const order = waiting(shop, one => one.dispatch_type === 1 && one.order_goods.length === 1)
  // Set after the order was chosen, because waiting passes over orders with this flag.
  order.wxapp_sync_fails = true
  await open(app, order)
  await choose(app, '配送方式：', '无需物流')
  const tick = app.screen.getByRole('checkbox')
  await tick.click()
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('请选择要发货的商品')
  expect(sent(shop)).toEqual([])
  await tick.click()
  await app.tap('确定发货')
  await app.answer('取消')
  await app.tap('确定发货')
  await app.answer('继续发货')
  await expect.poll(() => order.status).toBe('2')
  // The first two requests leave with 0 and each brings up the question. Only agreeing sends the
  // third with 1, and that one ships the order.
  expect(sent(shop).map(query => query.not_synchronize_wxapp)).toEqual([0, 0, 1])
})

test('the delivery platform calls the couriers that were chosen', async ({ app, shop }) => {
  const order = waiting(shop, one => one.dispatch_type === 3 && !one.city_distribution_status)
  await open(app, order)
  await choose(app, '配送方式：', '聚合配送')
  // The range runs from the cheapest to the dearest of the three couriers listed further down.
  await app.sees('¥6.50~¥11.80')
  await choose(app, '发单模式：', '指派')
  // In this mode couriers have to be named, so sending without one is stopped.
  await app.tap('确定发货')
  await expect(app.notice).toHaveText('请选择发单快递')
  await choose(app, '发单快递：', '全部')
  await app.sees('青鸟跑腿(￥6.50)/白鹭闪送(￥8.00)/飞鱼同城(￥11.80)')
  await app.tap('确定发货')
  await expect.poll(() => order.packages.at(-1)?.city_distribution_type).toBe('8')
  expect(sent(shop)[0]).toMatchObject({ dispatch_mode: '3', logistic: ['qingniao', 'bailu', 'feiyu'] })
})

test('virtual goods are delivered as typed, one text for each unit', async ({ app, shop }) => {
  const order = waiting(shop, one => one.type === '2')
  // Two units give two text fields, which makes it possible to fill one and leave the other blank.
  Object.assign(order.order_goods[0]!, { total: 2, can_send_count: 2 })
  await open(app, order, 'send-virtual')
  await app.tap('确定发货')
  await expect(app.page.getByRole('alertdialog')).toContainText('未填写任何发货内容，是否继续发货？')
  await app.answer('取消')
  await app.screen.getByLabel('发货内容2').fill('KX7P-2Q9M')
  await app.tap('确定发货')
  await expect.poll(() => order.status).toBe('2')
  // Only the filled field is stored, under its own label, so the second text doesn't move up into
  // the first place.
  expect(order.auto_delivery_content).toEqual([{ title: '发货内容2', content: 'KX7P-2Q9M' }])
})

test('a late answer finds the page that waits for it, and leads back once', async ({ app, page, shop }) => {
  const order = waiting(shop, one => one.dispatch_type === 1 && !one.is_carrier_order)
  await app.open('/pages/order/list?type=express')
  // The list is narrowed to this order, so its card is found wherever it would stand otherwise.
  await app.screen.getByRole('textbox').fill(order.order_no)
  await app.screen.getByRole('textbox').press('Enter')
  const card = app.screen.getByRole('article', { name: order.order_no })
  await card.getByRole('link').click()
  await app.isOn('pages/order/detail')
  await app.tap('确认发货')
  await choose(app, '配送方式：', '无需物流')
  // Does nothing until the request is held, when it becomes the function that lets the request go
  // on.
  let answer = () => {}
  await page.route('**/order/op/send', async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  // The wait starts before the tap, because a request sent earlier would be missed.
  const asked = page.waitForRequest('**/order/op/send')
  await app.tap('确定发货')
  await asked
  await page.goBack()
  // Going back while the answer is pending must not leave the page.
  await app.isOn('pages/order/send')
  answer()
  await expect(app.notice).toHaveText('操作成功')
  await app.isOn('pages/order/detail')
  // One step back from the detail page reaches the list, so the send page is no longer in between
  // and the late answer has led back only once.
  await page.goBack()
  await expect(card).toBeHidden()
})
