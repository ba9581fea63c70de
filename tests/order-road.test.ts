/*
 * Takes one new order through its life on the staff's pages: price change, payment, two shipments
 * and receipt. The order is put straight into the demo shop and everything after that goes through
 * the screen, so each step needs the one before it. Cards are found by order number in whichever
 * list is open.
 */
import { createLine, placeOrder } from '../demo/order'
import { expect, test } from './app'

const password = 'demo123'

test('an order is priced down, paid, shipped in two packages and finished', async ({ app, page, shop }) => {
  const store = shop.shops[0]!
  const goods = store.goods.find(one => one.type === 1)!
  const order = placeOrder(store, [createLine(store, goods, 3)], { create_from: 2 })
  store.orders.unshift(order)
  const number = order.order_no
  const unit = Number(goods.price)
  const sheet = (name: string) => page.getByRole('dialog', { name })
  const card = app.screen.getByRole('article', { name: number })
  const act = (name: string) => app.screen.getByRole('button', { name, exact: true }).first().click()

  await app.open('/pages/order/list?type=pay')
  await card.getByRole('button', { name: '改价' }).click()
  // Goods price and freight add up to the expected sum: 3 × unit − 10.1 + 6 = 3 × unit − 4.1. With
  // a unit price of 20 that is 49.9 + 6, shown as 55.90.
  await app.screen.getByLabel('定价(元)：').fill(String(unit * 3 - 10.1))
  await app.screen.getByLabel('运费：').fill('6')
  await act('确认改价')
  const price = (unit * 3 - 4.1).toFixed(2)
  await expect(card).toContainText(`￥${price}`)

  await card.getByRole('button', { name: '确认付款' }).click()
  await sheet('手动确认付款').getByPlaceholder('请输入系统登录密码').fill(password)
  await sheet('手动确认付款').getByRole('button', { name: '确认付款' }).click()
  // The open list holds orders waiting for payment, so a paid one leaves it.
  await expect(card).toBeHidden()

  await app.tap('待发货')
  await card.getByRole('link').click()
  await app.isOn('pages/order/detail')
  await act('确认发货')
  // Two of the three units go first, which keeps 确认发货 available for the last one.
  await app.screen.getByLabel('发货数量：').fill('2')
  await app.screen.getByRole('button', { name: '物流公司：' }).click()
  await sheet('请选择物流公司').getByText('云雀快递').click()
  await sheet('请选择物流公司').getByRole('button', { name: '确定' }).click()
  await app.screen.getByLabel('物流单号：').fill('YQ2027')
  await act('确定发货')
  await app.sees('包裹信息 #1', 'YQ2027', '商品信息')

  await act('确认发货')
  await app.screen.getByRole('button', { name: '配送方式：' }).click()
  await sheet('请选择').getByText('无需物流').click()
  await sheet('请选择').getByRole('button', { name: '确定' }).click()
  await act('确定发货')
  await app.sees('包裹信息 #2', '待收货')

  await act('确认收货')
  await sheet('手动确认收货').getByPlaceholder('请输入系统登录密码').fill(password)
  await sheet('手动确认收货').getByRole('button', { name: '确认收货' }).click()
  await app.sees('已完成')
  await page.goBack()
})
