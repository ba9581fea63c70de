/*
 * Covers packages after they were sent: changing the carrier, calling one back, tracking, and
 * writing off the codes of gift packages. Packages and codes are taken from the platform before
 * the page opens and stay linked to it, so they show what a submission changed. Faults are queued
 * with shop.next just before the step that should meet them. Some tests also change the data
 * behind an open page, to see that it is refused or refreshed.
 */
import { expect, test } from '../app'

test('a package on its way gets another carrier, and is tracked', async ({ app, shop }) => {
  const order = shop.shops[0]!.orders.find(
    one => one.status === '2' && one.dispatch_type === 1 && one.packages.length && !one.merch && !one.is_carrier_order,
  )!
  // Kept as a reference, so that the check after the change sees the carrier and number the
  // platform stored.
  const [parcel] = order.packages
  await app.open(`/pages/order/detail?id=${order.id}`)
  await app.tap('修改物流')
  // A single blank must count as no number at all.
  await app.screen.getByLabel('物流单号：').fill(' ')
  await app.tap('确定修改')
  await expect(app.notice).toHaveText('请填写物流单号')
  await app.screen.getByLabel('物流单号：').fill('SH2026')
  await app.tap('物流公司：')
  const sheet = app.page.getByRole('dialog', { name: '请选择' })
  await sheet.getByRole('textbox').fill('山海')
  await sheet.getByRole('textbox').press('Enter')
  await sheet.getByText('山海邮政').click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.tap('确定修改')
  await app.isOn('pages/order/detail')
  await app.sees('山海邮政', 'SH2026')
  expect(parcel).toMatchObject({ express_id: 4, express_sn: 'SH2026' })

  await app.tap('查看物流')
  await app.sees('山海邮政', '快件已揽收', parcel!.send_time)
})

test('a package is named before it is called back, and keeps a tap from the next one', async ({ app, page, shop }) => {
  const order = shop.shops[0]!.orders.find(
    one => one.status === '2' && one.dispatch_type === 1 && one.packages.length && !one.merch && !one.is_carrier_order,
  )!
  const [parcel] = order.packages
  // Makes three packages out of one, with consecutive ids and numbers of their own, so that a
  // mix-up between neighbours would show.
  order.packages = ['QN1', 'QN2', 'QN3'].map((express_sn, at) => ({ ...parcel!, id: parcel!.id + at, express_sn }))
  await app.open(`/pages/order/detail?id=${order.id}`)
  const buttons = app.screen.getByRole('button', { name: '取消发货' })
  await buttons.nth(1).click()
  await expect(page.getByRole('alertdialog')).toContainText('是否要取消发货？ 包裹信息 #2 快递单号：QN2')
  await app.readsLate(1000)
  await app.answer('确定')
  // The tap is prepared first and carried out as soon as two buttons are left. QN3 then stands
  // second, where QN2 was, and must not be asked about.
  const tap = await app.finger(buttons.nth(1))
  await expect(buttons).toHaveCount(2)
  await tap()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect(order.packages.map(one => one.express_sn)).toEqual(['QN1', 'QN3'])
})

test('city deliveries are tracked by their own call, and one that failed can be asked for again', async ({
  app,
  shop,
}) => {
  const order = shop.shops[0]!.orders.find(one => one.dispatch_type === 3 && one.packages.length)!
  const address = `/pages/order/package-express?id=${order.id}&package_id=${order.packages[0]!.id}&dispatch_type=3`
  await app.open(address)
  await app.sees('骑手已接单')
  // Queued after the first load, so that the reload meets the error; the retry then gets the
  // ordinary answer again.
  shop.next('GET /shop/manage/order/detail/select-express', { body: { error: 1, message: '查询过于频繁' } })
  await app.page.reload()
  await expect(app.notice).toHaveText('查询过于频繁')
  await app.tap('重新加载')
  await app.sees('骑手已接单')
})

test('gifts are written off together, each at one of its stores, or not at all', async ({ app, shop }) => {
  const item = shop.shops[0]!.gifts.find(one => one.codes.length > 1 && !one.blocked)!
  const gifts = shop.shops[0]!.gifts.filter(one => one.order === item.order)
  // All codes of the order in one row, in the order of their gifts. Checkboxes and codes are
  // matched by position below.
  const codes = gifts.flatMap(one => one.codes)
  await app.open(`/pages/order/giftpackage-writeoff?id=${item.order.id}`)
  const rows = app.screen.getByRole('checkbox')
  await app.screen.getByRole('button', { name: '确认使用' }).click()
  await expect(app.notice).toHaveText('请选择至少一个需要核销的礼包商品')
  await rows.nth(0).click()
  await rows.nth(1).click()
  await app.screen.getByRole('button', { name: '确认使用' }).click()
  // Two rows are ticked, and a missing store stops the submission before any code is used.
  await expect(app.notice).toHaveText('请选择核销门店')
  const sheet = app.page.getByRole('dialog', { name: '请选择' })
  // Stores are picked for the second and third rows. The first gets none here, yet goes out with
  // store 1001 below.
  for (const at of [1, 2]) {
    await app.screen.getByRole('button', { name: '使用门店：' }).nth(at).click()
    await sheet.getByText('禾木生活·城西店').click()
    await sheet.getByRole('button', { name: '确定' }).click()
  }
  await rows.nth(2).click()
  // Uses up the third code behind the page. The submission is then refused as a whole: the first
  // two codes are still to be sent afterwards.
  codes[2]!.status = 1
  await app.screen.getByRole('button', { name: '确认使用' }).click()
  await expect(app.notice).toHaveText('该核销码已经核销')
  await expect(rows).toHaveCount(3)
  // Forgets the refused submission, so that the calls compared at the end belong to the last
  // attempt.
  shop.calls.length = 0
  const route = 'POST /shop/apps/giftpackage/manage/order/manage-write-off'
  shop.next(route, 'lose')
  await app.screen.getByRole('button', { name: '确认使用' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // The fourth code was not ticked and stays unused; the third was used by the step above.
  expect(codes.map(code => code.status)).toEqual([1, 1, 1, 0])
  expect(shop.calls.filter(call => call.route === route).map(call => call.query)).toEqual([
    {
      write_off_data: [
        { id: codes[0]!.id, store_id: 1001 },
        { id: codes[1]!.id, store_id: 1002 },
      ],
    },
  ])
})

test('a gift package that does not count yet leads back', async ({ app, shop }) => {
  const { order } = shop.shops[0]!.gifts[0]!
  order.giftpackage_order!.start_effective_time = '2099-01-01 00:00:00'
  // Gives the app a page to return to; the hash change below then moves on inside the running app
  // instead of loading it anew.
  await app.open('/pages/order/list')
  await app.sees('更多操作')
  await app.page.evaluate(id => (location.hash = `#/pages/order/giftpackage-writeoff?id=${id}`), order.id)
  await expect(app.notice).toHaveText('该礼品没有到核销时间')
  await app.isOn('pages/order/list')
})
