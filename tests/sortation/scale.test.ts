/*
 * Drives the sorting pages in a browser against a demo shop that each test can change directly.
 * The first half replaces or steers the phone's Bluetooth through window.shell and window.phone,
 * then checks what the page offers when a scale links, drops out or stays silent. The second half
 * places orders with placeMorning and reads the effects back from the same order objects, so a
 * check on a line sees what the page has saved. Stubs and prepared data have to be in place before
 * the page that uses them is opened or tapped.
 */
import { placeMorning } from '../../demo/sortation/morning'
import { expect, test } from '../app'

const hub = '/pages/apps/sortation/index'

test('a scale is found, linked, and linked again by itself in the next run', async ({ app, page }) => {
  await app.open(hub)
  await app.tap('未连接')
  // Names match by substring unless exact is set, so a longer label containing 连接 would be hit as
  // well.
  await app.screen.getByRole('button', { name: '连接', exact: true }).click()
  await app.sees('已连接设备', '已连接')
  await app.screen.getByRole('button', { name: '断开' }).first().click()
  await expect(app.screen.getByRole('button', { name: '连接' })).toHaveCount(2)
  await app.screen.getByRole('button', { name: '连接' }).first().click()
  await expect(app.screen.getByRole('button', { name: '断开' })).toHaveCount(2)

  // Going to the hub changes only the hash, which keeps the document alive. The reload after it is
  // what starts a new run, with nothing but stored data to find the scale by.
  await page.goto(page.url().replace('bluetooth', 'index'))
  await page.reload()
  await app.sees('按订单分拣', '已连接')
  // one that drops out is not looked for again
  await page.evaluate(() => window.phone.scale.linked({ deviceId: 'scale-1', connected: false }))
  await app.sees('未连接')
  await page.reload()
  await app.sees('按订单分拣', '未连接')
})

test('nobody has to wait for a scale that never answers', async ({ app, page }) => {
  await app.open('/pages/apps/sortation/bluetooth')
  const connect = app.screen.getByRole('button', { name: '连接', exact: true })
  await connect.waitFor()
  await page.evaluate(() => {
    // The stub hangs only once: calling it puts the real connect back on the same object before
    // the promise is left pending. The second click can therefore succeed, provided the page has
    // let go of the first attempt.
    const phone = window.shell!.bluetooth!
    const { connect } = phone
    phone.connect = () => new Promise(() => (phone.connect = connect))
  })
  await connect.click()
  await page.getByRole('button', { name: '不再等待' }).click({ timeout: 12000 })
  await connect.click()
  await app.sees('已连接设备', '已连接')
})

test('a scale of the last run that never answers is waited for once', async ({ app, page }) => {
  await app.open('/pages/apps/sortation/unit')
  await app.sees('统一为【斤】')
  await page.clock.install()
  // The stub and the stored id are set on another sorting page, and the hub is then reached by
  // hash, because a full load would wipe the stub. The handle points at the live array, so
  // jsonValue at the end counts the attempts made up to then. The id is stored as JSON, hence the
  // inner quotes.
  const tries = await page.evaluateHandle(() => {
    const tries: object[] = []
    window.shell!.bluetooth!.connect = device => new Promise(() => tries.push(device))
    localStorage.setItem('historyBluetoothId', '"scale-1"')
    return tries
  })
  await page.evaluate(path => (location.hash = path), hub)
  const enough = page.getByRole('button', { name: '不再等待' })
  await app.later(soon => soon(enough).toBeVisible())
  await enough.click()
  // Leaving the hub and coming back is the moment a second attempt could start; one entry in the
  // array shows that it did not.
  await app.tap('分拣记录')
  await app.isOn('pages/apps/sortation/record')
  await page.goBack()
  await app.sees('按订单分拣')
  await app.pass(3000)
  expect(await tries.jsonValue()).toHaveLength(1)
})

test('without Bluetooth the page says what to do', async ({ app, page }) => {
  // Init scripts run before the page's own scripts, so the app finds a shell without Bluetooth
  // from its very first look.
  await page.addInitScript(() => (window.shell = { bluetooth: undefined }))
  await app.open('/pages/apps/sortation/bluetooth')
  await app.sees('蓝牙未开启', '请前往系统设置中，打开蓝牙后，重新进入该页面')
})

test('the unit that was chosen holds for all weights', async ({ app, page, shop }) => {
  const order = placeMorning(shop.shops[0]!, 1)[0]!
  const line = order.order_goods[0]!
  // One piece of 0.5 千克 is 1 斤, which is the x1斤 expected below. Typing 3 in 斤 has to be saved as
  // 1.5, since the order keeps its own unit.
  Object.assign(line, { type: 18, unit: '千克', weight: 0.5, total: 1, can_send_count: 1 })
  await app.open(hub)
  await app.tap('称重商品显示单位')
  await app.tap('统一为【斤】')
  await app.tap('保存')
  await app.isOn('pages/apps/sortation/index')
  await page.goto(`${app.url}/#/pages/apps/sortation/ordersort/detail?id=${order.id}`)
  await app.sees('x1斤')
  await app.tap(/拣货数量/)
  await app.type(page.getByRole('dialog').getByRole('textbox'), 3)
  await page.getByRole('button', { name: '提交' }).click()
  await app.sees('3斤')
  expect(line.sortation_weight_count).toBe('1.5')
  // the scale has its own unit, whatever the page shows
  await page.evaluate(() => window.phone.scale.linked({ deviceId: 'scale-1', connected: true }))
  // 0.480 kg is shown as 0.96斤 and saved as 0.48, so the reading is converted for display and back
  // without drifting.
  await page.evaluate(() => window.phone.scale.weigh('ST,NT,+0.480kg'))
  await app.tap('0.96斤')
  await expect.poll(() => line.sortation_weight_count).toBe('0.48')

  const goods = shop.shops[0]!.goods.find(one => one.id === line.goods_id)!
  // The barcode goes on the option that was ordered, or on the goods themselves if the line has no
  // matching option.
  const sold = goods.options.find(one => one.id === line.option_id) ?? goods
  sold.product_sn = '6900000000017'
  await page.reload()
  await app.tap('扫条码')
  await app.scan('6900000000017')
  await page.getByRole('radio').click()
  await page.getByRole('button', { name: '下一步' }).click()
  await expect(page.getByRole('dialog', { name: '确定分拣信息' })).toContainText('x1斤')
})

test('a store sorts its own orders, and has no pickup points', async ({ app, shop }) => {
  const orders = placeMorning(shop.shops[0]!, 8)
  const store = shop.shops[0]!.stores[0]!.id
  // The expected figure is counted from the placed orders, so it follows whatever share of the
  // eight falls to this store.
  const own = orders.filter(one => one.store_id === store)
  await app.open(hub, { store })
  await app.sees('按客户分拣')
  await expect(app.screen.getByText('按自提点分拣')).toHaveCount(0)
  await app.tap('按订单分拣')
  await app.sees(`待分拣(${own.length})`, own[0]!.order_no)
})

test("a list that can't be read leads back, unless somebody has asked for something else", async ({
  app,
  page,
  shop,
}) => {
  placeMorning(shop.shops[0]!, 4)
  const route = 'GET /shop/apps/sortation/manage/goods/index'
  await page.clock.install()
  await app.open(hub)
  shop.next(route, 'drop')
  await app.tap('按商品分拣')
  await app.sees('加载失败')
  // Searching after the failure takes the place of the return to the hub: 2000 ms later the list
  // must still be open.
  await app.screen.getByRole('textbox').fill('A')
  await page.keyboard.press('Enter')
  await app.pass(2000)
  await app.isOn('pages/apps/sortation/goodsort/list')

  // The same failure with nothing done after it does lead back.
  shop.next(route, 'drop')
  await page.keyboard.press('Enter')
  await app.isOn('pages/apps/sortation/index')
})
