/*
 * Changes the address of a paid order that has not been sent, first to a foreign country and then
 * to a point for city delivery. The edits go through the form, and the tests then wait for the
 * shop's order object to change, because saving finishes some time after the tap.
 */
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import { expect, test } from '../app'

const waiting = (shop: Platform, way: number) =>
  shop.shops[0]!.orders.find((one: Order) => one.status === '1' && one.dispatch_type === way && one.type === '1')!

const address = (order: Order) => `/pages/order/edit-address?id=${order.id}&dispatch_type=${order.dispatch_type}`

test('an order goes abroad, or to another district', async ({ app, shop }) => {
  const order = waiting(shop, 1)
  await app.open(address(order))
  await app.sees('省市区：', `${order.address_info!.province}/`)
  await app.tap('区域：')
  const sheet = app.page.getByRole('dialog', { name: '请选择' })
  await sheet.getByText('海外').click()
  await sheet.getByRole('button', { name: '确定' }).click()
  // Saving without a country has to be refused before the picker is opened.
  await app.tap('确定修改')
  await expect(app.notice).toHaveText('请选择国家')
  await app.tap('请选择')
  await expect(app.page.getByText('新西兰')).toBeVisible()
  await app.page.getByText('新西兰').click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.sees('新西兰')
  await app.screen.getByLabel('详细地址：').fill('12 Queen Street')
  await app.tap('确定修改')
  await expect.poll(() => order.address_country).toBe('NZ')
  // toEqual allows no leftovers: the province shown at the start must be gone once the order goes
  // abroad.
  expect(order.address_info).toEqual({ detail: '12 Queen Street' })
})

test('the point of a city delivery brings its district and street; a refused change keeps the form', async ({
  app,
  page,
  shop,
}) => {
  const order = waiting(shop, 3)
  // A member's address in the same district supplies the district and street that the chosen point
  // should bring.
  const home = shop.shops[0]!.members.find(one => one.address.area === '钱塘区')!.address
  await app.open(address(order))
  const save = await app.finger(app.screen.getByRole('button', { name: '确定修改' }))
  await app.readsLate(1500)
  await app.tap('搜索地区')
  const sheet = page.getByRole('dialog', { name: '选择位置' })
  await sheet.getByPlaceholder('请输入地点名称').fill('2 号大街')
  await sheet.getByText('2 号大街 501 号', { exact: true }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toBeHidden()
  // Pressed as soon as the sheet has closed, while the point's address is still being read, so the
  // form asks to wait.
  await save()
  await expect(app.notice).toHaveText('请稍后...')
  await app.sees('浙江省/杭州市/钱塘区')
  await expect(app.screen.getByLabel('详细地址：')).toHaveValue(home.detail)

  await app.tap('确定修改')
  await expect(app.notice).toHaveText('请填写门牌号')
  await app.screen.getByLabel('门牌号：').fill('9 幢 1103')
  // Applies to one request, so the second press with the unchanged form goes through.
  shop.next('POST /shop/manage/order/op/edit-address', { body: { error: 1, message: '订单正在配送，不能修改地址' } })
  await app.tap('确定修改')
  await expect(app.notice).toHaveText('订单正在配送，不能修改地址')
  await expect(app.screen.getByLabel('门牌号：')).toHaveValue('9 幢 1103')
  await app.tap('确定修改')
  await expect.poll(() => order.house).toBe('9 幢 1103')
  expect(order.address_info).toEqual(home)
})
