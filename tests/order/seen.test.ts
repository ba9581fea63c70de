/*
 * Covers the order pages that compare what is shown with the shop's state before a change is sent.
 * One test makes replies differ each time in a field of no importance and expects each page to
 * send its change all the same. The other loses the answer to a change and expects the app neither
 * to repeat it nor to take it for somebody else's. The second test takes its orders through the
 * first two rows of the table by position, so those rows must keep their places.
 */
import type { Order } from '../../demo/order/order'
import { expect, test } from '../app'

const isOpen = ({ order_type, type, merch }: Order) => order_type === '0' && type === '1' && !merch

/** The page, its order, and what is tapped there before a change leaves. */
const confirmed: [page: string, fits: (order: Order) => unknown, ...taps: string[]][] = [
  ['change-price', one => isOpen(one) && one.status === '0' && one.pay_type === '0', '确认改价'],
  ['edit-address', one => isOpen(one) && one.status === '1' && one.dispatch_type === 1, '确定修改'],
  ['refund-single', one => one.can_refund_once, '全退', '确定'],
  ['selfetch', one => one.has_weight_goods && one.selffetch_able && !one.wxapp_sync_fails, '确定自提'],
  ['send', one => isOpen(one) && one.send_able && one.dispatch_type === 3 && !one.city_distribution_status, '确定发货'],
]

test('what comes anew in each reply keeps nobody from confirming what is shown', async ({ app, shop }) => {
  // The original is bound because it is called without its object below, and it is kept because
  // the property is about to be replaced.
  const handle = shop.handle.bind(shop)
  let time = 0
  shop.handle = async (...call) => {
    const reply = await handle(...call)
    // Replies on order routes carry 1, 2, 3 and so on, so no two of them are equal as a whole. A
    // page that compared entire replies would see a change each time and never send.
    return call[0].includes('/order/') ? { ...(reply as object), server_time: ++time } : reply
  }
  const changes = () => shop.calls.filter(({ route }) => route.startsWith('POST /shop/manage/order/')).length
  for (const [page, fits, ...taps] of confirmed) {
    const order = shop.shops[0]!.orders.find(fits)!
    await app.open(`/pages/order/${page}?id=${order.id}&dispatch_type=${order.dispatch_type}`)
    for (const text of taps) await app.screen.getByRole('button', { name: text, exact: true }).first().click()
    // The page's name is the message of the check, so a failure inside the loop tells which page
    // it was.
    await expect.poll(changes, page).toBe(1)
  }
})

test('one’s own change without an answer is no colleague’s: it is not sent again, and can be corrected', async ({
  app,
  shop,
}) => {
  const { orders } = shop.shops[0]!
  const unpaid = orders.find(confirmed[0]![1])!
  const price = app.screen.getByLabel('定价(元)：').first()
  await app.open(`/pages/order/change-price?id=${unpaid.id}`)
  await app.type(price, '21.5')
  shop.next('POST /shop/manage/order/op/change-price', 'lose')
  await app.tap('确认改价')
  await expect(app.notice).toContainText('网络异常')
  await app.tap('确认改价')
  await expect(app.notice).toHaveText('操作成功')
  // The button was tapped twice and the shop has one price change: the first request had arrived,
  // and only its answer was lost.
  expect(unpaid.price_changes).toHaveLength(1)

  const waiting = orders.find(confirmed[1]![1])!
  const street = app.screen.getByLabel('详细地址：')
  await app.open(`/pages/order/edit-address?id=${waiting.id}&dispatch_type=1`)
  await app.type(street, '，门铃坏了')
  shop.next('POST /shop/manage/order/op/edit-address', 'lose')
  await app.tap('确定修改')
  await expect(app.notice).toContainText('网络异常')
  await app.type(street, '请打电话')
  await app.tap('确定修改')
  await expect(app.notice).toHaveText('操作成功')
  // The address ends with both pieces in the order they were typed, so the correction gets through
  // although the first change was already stored.
  expect(waiting.address_info!.detail).toMatch(/，门铃坏了请打电话$/)
})
