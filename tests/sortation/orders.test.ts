/*
 * Covers the sorting of a single order, with goods that are weighed and goods that are counted.
 * `mixed` shapes one placed order into a known pair of lines, `rowOf` finds a line on the page,
 * and `scale` feeds readings into the browser as a linked scale would. The tests then compare the
 * page with the line objects of the shop. Most cases concern which value wins when a full pick, a
 * reading, a typed weight and a colleague's change meet. A real weight has to survive a later or
 * slower pick that would record the full one.
 */
import type { Page } from '@playwright/test'
import type { Order } from '../../demo/order/order'
import type { Platform } from '../../demo/platform'
import { placeMorning } from '../../demo/sortation/morning'
import { expect, test } from '../app'
import type { App } from '../app'

const detail = '/pages/apps/sortation/ordersort/detail'
const execute = 'POST /shop/apps/sortation/manage/index/execute'

const scale = {
  // Both helpers run inside the browser, where the page listens on `window.phone.scale`. Linking
  // and weighing are separate, so a test can have a linked scale without a reading.
  link: (page: Page, connected = true) =>
    page.evaluate(on => window.phone.scale.linked({ deviceId: 'scale-1', connected: on }), connected),
  weigh: (page: Page, frame: string) => page.evaluate(text => window.phone.scale.weigh(text), frame),
}
const rowOf = (app: App, title: string) => app.screen.locator('.pick').filter({ hasText: title })

/** An order with apples and milk, to be sent to its buyer. */
function mixed(orders: Order[]) {
  const order = orders.find(one => one.dispatch_type === 1)!
  // The cast takes for granted that the chosen order has two lines at least.
  const [first, second] = order.order_goods as [Order['order_goods'][0], Order['order_goods'][0]]
  // Sold by weight: two pieces of 0.5 kg, so a full pick would record 1 kg. Any other weight in
  // the tests therefore tells a real reading from a full pick.
  Object.assign(first, { title: '红富士苹果', type: 18, unit: 'kg', weight: 0.5, total: 2, can_send_count: 2 })
  Object.assign(second, { title: '有机纯牛奶', type: 1, unit: '', total: 5, can_send_count: 5 })
  // Further lines are dropped, which fixes the total of every counter at 2 + 5 = 7 pieces.
  order.order_goods = [first, second]
  return { order, apples: first, milk: second }
}

test('an order is found from the order list, picked with scale and fingers, finished and sent on', async ({
  app,
  page,
  shop,
}) => {
  const { order, apples, milk } = mixed(placeMorning(shop.shops[0]!, 4))
  await app.open(`/pages/apps/sortation/ordersort/list?order_no=${order.order_no}&status=0`)
  await app.sees('待分拣(1)', '分拣中(0)', '已经到底了')
  await app.screen.getByRole('textbox').fill('123')
  await page.keyboard.press('Enter')
  // Three digits are too few for a search, so the list is not replaced by a result.
  await expect(app.notice).toHaveText('请输入大于四位的订单号')
  await app.tap('分拣中(0)')
  await app.sees('抱歉，搜索不到符合条件的订单')
  await app.tap('待分拣(1)')
  await app.tap('查看详情')

  const fruit = rowOf(app, '红富士苹果')
  await expect(fruit.getByRole('button', { name: '读取电子秤' })).toBeHidden()
  await scale.link(page)
  // The frame has padding between sign and number and ends in a line break. Both must be skipped
  // to arrive at 1.035.
  await scale.weigh(page, 'ST,NT,+  1.035kg\r\n')
  await fruit.getByRole('button', { name: '读取电子秤' }).click()
  await expect(fruit).toContainText(/拣货数量：\s*1\.035kg/)
  await expect(fruit).toContainText('已完成')
  // A weighed line counts as complete with all its 2 pieces, even though 1.035 kg differs from the
  // 1 kg that was due.
  expect(apples).toMatchObject({ sortation_weight_count: '1.035', sortation_count: 2 })
  // shipping finds only what is laid ready
  expect(milk.sortation_count).toBe(0)

  const carton = rowOf(app, '有机纯牛奶')
  await carton.getByText('拣货数量').click()
  const sheet = page.getByRole('dialog', { name: '填写拣货数量' })
  // One more than the five ordered is refused, and the sheet stays open for a new number.
  await app.type(sheet.getByRole('textbox'), 6)
  await sheet.getByRole('button', { name: '提交' }).click()
  await expect(app.notice).toHaveText('已超出应分拣数量！')
  await app.type(sheet.getByRole('textbox'), 3)
  await page.keyboard.press('Enter')
  await expect(sheet).toBeHidden()
  // Two weighed pieces and three cartons make 5 of 7, so finishing is still blocked.
  await app.sees('完成分拣(5/7)')
  await expect(app.screen.getByRole('button', { name: /完成分拣/ })).toBeDisabled()

  await app.tap('全部拣完')
  await app.answer('确定')
  await app.sees('完成分拣(7/7)')
  // Picking the rest adds the two missing cartons and leaves the weight from the scale untouched.
  expect(apples.sortation_weight_count).toBe('1.035')
  await app.tap(/完成分拣/)
  await app.answer('确定并发货')
  await app.isOn('pages/order/send')
  await app.sees('红富士苹果')
  expect(order.sortation_in_progress).toBe(2)
})

test('a weight is never taken from a scale that is gone', async ({ app, page, shop }) => {
  const { order, apples } = mixed(placeMorning(shop.shops[0]!, 4))
  await app.open(`${detail}?id=${order.id}`)
  const fruit = rowOf(app, '红富士苹果')
  // Clicks twice within one call into the browser, so nothing can happen between the two taps. On
  // this row a double tap takes the reading of the scale.
  const twice = () => fruit.getByText('条码').evaluate((element: HTMLElement) => [element.click(), element.click()])
  await fruit.waitFor()
  await scale.link(page)
  await scale.weigh(page, 'ST,NT,+0.520kg')
  await expect(fruit).toContainText('0.520kg')
  await scale.link(page, false)
  await twice()
  // Linked again, but nothing has been weighed since. The 0.520 from before the break must not be
  // used, neither by the double tap nor by the button.
  await scale.link(page)
  await fruit.getByRole('button', { name: '读取电子秤' }).click()
  // Counts requests rather than looking at the page: not one pick may have been sent up to here.
  expect(shop.calls.filter(call => call.route === execute)).toEqual([])

  // A frame that breaks off before its unit. Taking it as 0.4 kg would record a weight that the
  // scale never fully sent.
  await scale.weigh(page, 'ST,NT,+0.4')
  await twice()
  await expect(app.notice).toHaveText('请填写拣货数量')
  await scale.weigh(page, 'ST,NT,+0.480kg')
  await twice()
  await expect(fruit).toContainText('已完成')
  expect(apples.sortation_weight_count).toBe('0.480')

  // Waits until the row accepts a reading again, so the following taps are turned down for their
  // weight and not because the last pick is still running.
  await expect(fruit.getByRole('button', { name: '读取电子秤' })).toBeEnabled()
  // the bag is off the scale, and a hand is on its way to the next one
  await scale.weigh(page, 'ST,NT,+0.000kg')
  await twice()
  await expect(app.notice).toHaveText('请填写拣货数量')
  // This frame is complete and above zero, but starts with US where the accepted ones start with
  // ST, and it is not taken.
  await scale.weigh(page, 'US,NT,+0.310kg')
  await twice()
  expect(apples.sortation_weight_count).toBe('0.480')
})

test('a weight is taken from the scale while an earlier tap still takes the full one', async ({ app, page, shop }) => {
  const { order, apples } = mixed(placeMorning(shop.shops[0]!, 4))
  await app.open(`${detail}?id=${order.id}`)
  const fruit = rowOf(app, '红富士苹果')
  await fruit.waitFor()
  await scale.link(page)
  await scale.weigh(page, 'ST,NT,+0.850kg')
  await app.readsLate(1500)
  // `finger` is set up ahead and hands back the tap as a function, so it can follow directly on
  // the click below.
  const weigh = await app.finger(fruit.getByRole('button', { name: '读取电子秤' }))
  await fruit.getByRole('button', { name: '拣货完成' }).click()
  await weigh()
  // Longer than the 1500 by which readings are delayed, so the slow first pick has ended as well
  // before the weight is checked.
  await page.waitForTimeout(2000)
  // The first tap would record the full 1 kg. The reading tapped after it has to win, though the
  // two overlap.
  expect(apples.sortation_weight_count).toBe('0.850')
})

test('what a colleague has weighed or put back meanwhile counts, whatever the page still shows', async ({
  app,
  page,
  shop,
}) => {
  const { order, apples, milk } = mixed(placeMorning(shop.shops[0]!, 4))
  milk.sortation_count = 5
  await app.open(`${detail}?id=${order.id}`)
  const fruit = rowOf(app, '红富士苹果')
  await fruit.waitFor()
  // Weighed after the page was read, which still offers the line as unpicked. Tapping it must
  // bring up the 0.62 and not replace it with the full weight.
  Object.assign(apples, { sortation_count: 2, sortation_weight_count: '0.62' })
  await fruit.getByRole('button', { name: '拣货完成' }).click()
  await expect(fruit).toContainText(/拣货数量：\s*0\.62kg/)
  expect(apples.sortation_weight_count).toBe('0.62')

  // The page still shows 5 for the milk. Typing 5 looks like no change there, but the shop holds
  // 3, so the number has to be sent all the same.
  milk.sortation_count = 3
  await rowOf(app, '有机纯牛奶').getByText('拣货数量').click()
  await app.type(page.getByRole('dialog').getByRole('textbox'), 5)
  await page.keyboard.press('Enter')
  await expect.poll(() => milk.sortation_count).toBe(5)
})

test('what was refunded or closed while it was picked counts no more', async ({ app, shop }) => {
  const { order, apples, milk } = mixed(placeMorning(shop.shops[0]!, 4))
  await app.open(`/pages/apps/sortation/ordersort/list?order_no=${order.order_no}`)
  await app.tap('查看详情')
  await app.sees('有机纯牛奶')
  // all of one line has been refunded meanwhile
  milk.can_send_count = 0
  // The question covers both lines as the page knows them. The refunded one must drop out: it
  // disappears from the page and its count stays at 0.
  await app.tap('全部拣完')
  await app.answer('确定')
  await expect(rowOf(app, '有机纯牛奶')).toBeHidden()
  await app.sees('已完成')
  expect([apples.sortation_count, milk.sortation_count]).toEqual([2, 0])

  Object.assign(order, { status: '-1', status_text: '已关闭' })
  await app.tap(/完成分拣/)
  await app.answer('确定')
  await expect(app.notice).toContainText('订单已关闭')
  // The closed order keeps the state of a sort in progress, as finishing was refused.
  expect(order.sortation_in_progress).toBe(1)
  // Leads back to the list that the order was opened from.
  await app.isOn('pages/apps/sortation/ordersort/list')
})

/** Finds goods by their barcode in their order. */
async function findScanned(app: App, shop: Platform, order: Order, { goods_id, option_id }: Order['order_goods'][0]) {
  // The barcode belongs to the option that was sold or, where the goods have no such option, to
  // the goods themselves. It is set before the page opens.
  const goods = shop.shops[0]!.goods.find(one => one.id === goods_id)!
  const sold = goods.options.find(one => one.id === option_id) ?? goods
  sold.product_sn = '6900000000017'
  await app.open(`${detail}?id=${order.id}`)
  await app.tap('扫条码')
  // A code that matches nothing raises a message to be answered, after which scanning works again.
  await app.scan('0000')
  await app.answer('确定')
  await app.tap('扫条码')
  // The spaces around the code have to be ignored for it to match.
  await app.scan(' 6900000000017 ')
  const found = app.page.getByRole('dialog', { name: '共找到1款商品' })
  await found.getByRole('radio').click()
  await found.getByRole('button', { name: '下一步' }).click()
  return app.page.getByRole('dialog', { name: '确定分拣信息' })
}

test('goods are found by their barcode and picked from what was found', async ({ app, shop }) => {
  const { order, milk } = mixed(placeMorning(shop.shops[0]!, 4))
  const line = await findScanned(app, shop, order, milk)
  await line.getByRole('button', { name: '拣货完成' }).click()
  await expect(line).toBeHidden()
  // The five cartons are picked and the apples with their 2 pieces still wait, hence 5 of 7.
  await app.sees('完成分拣(5/7)')
  expect(milk.sortation_count).toBe(5)
})

// Runs the same steps with the held reading released after the weight is submitted, or in the
// middle of typing it.
for (const late of [false, true])
  test(`a weight counts that is typed ${late ? 'after' : 'before'} an earlier tap has taken the full one`, async ({
    app,
    page,
    shop,
  }) => {
    const { order, apples } = mixed(placeMorning(shop.shops[0]!, 4))
    const line = await findScanned(app, shop, order, apples)
    const fruit = rowOf(app, '红富士苹果').first()
    let answer = () => {}
    await page.route(
      '**/index/order-detail*',
      async route => {
        // Fetched right away but handed over later, so the page receives the order as it was
        // before the weight was typed.
        const response = await route.fetch()
        answer = () => void route.fulfill({ response })
      },
      { times: 1 },
    )
    // This tap starts the full pick, whose reading of the order is now held back. The weight sheet
    // opens in the meantime.
    await line.getByRole('button', { name: '拣货完成' }).click()
    await line.getByText('拣货数量').click()
    const sheet = page.getByRole('dialog', { name: '填写拣货数量' })
    // Only the first part of the weight. The "5" follows below, so that in the late run the old
    // answer arrives between the two keystrokes.
    await app.type(sheet.getByRole('textbox'), '0.8')
    if (late) {
      answer()
      await expect(fruit).toContainText('已完成')
      // by then the sheet of the line has closed
      await page.waitForTimeout(600)
    }
    // Typed at the cursor without touching the field again. If the answer or the closing sheet had
    // taken the focus or reset the text, the result would not be 0.85.
    await page.keyboard.type('5')
    await sheet.getByRole('button', { name: '提交' }).click()
    await expect(sheet).toBeHidden()
    // In the early run the old answer arrives after the weight was submitted, and must not bring
    // the full pick back over it.
    if (!late) answer()
    await page.waitForTimeout(500)
    await expect(fruit).toContainText(/拣货数量：\s*0\.85kg/)
    // 0.85 in both runs: the weight typed by hand stands over the 1 kg of the earlier tap,
    // whichever of them ends first.
    expect(apples.sortation_weight_count).toBe('0.85')
  })
