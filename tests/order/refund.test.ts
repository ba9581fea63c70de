/*
 * Leads after-sale cases through the merchant's decisions: agreeing, refusing, exchanging and
 * paying back. The tests play both sides, with the merchant working in the page while the buyer's
 * moves are made on the case object or through buyerMoves and withdraw. A decision is meant to
 * count only for the case as it was last seen, so many tests change it while a sheet is open and
 * expect a notice before anything takes effect. Recorded calls to the allow route show whether and
 * how often a decision was sent.
 */
import type { Page } from '@playwright/test'
import type { Platform } from '../../demo/platform'
import { buyerMoves, withdraw } from '../../demo/order/refund-case'
import type { AfterSale } from '../../demo/order/refund-case'
import type { App } from '../app'
import { expect, test } from '../app'

const allowing = 'POST /shop/manage/order/refund/allow'
/**
 * Without a route it counts agreements, the calls that can move money.
 */
const sent = (shop: Platform, route = allowing) => shop.calls.filter(call => call.route === route)

async function openCase(app: App, shop: Platform, fits: (one: AfterSale) => unknown) {
  // The same object the platform works on: writing to it plays the buyer, reading it tells the
  // outcome.
  const found = shop.shops[0]!.afterSales.find(fits)!
  await app.open(`/pages/order/refund-detail?id=${found.id}`)
  return found
}

const sheet = (page: Page) => page.getByRole('dialog', { name: '售后处理' })
/**
 * Radio lists share one form and differ by title; the choice takes effect with the list's own
 * confirm button.
 */
const choose = async (page: Page, title: string, choice: string) => {
  const list = page.getByRole('dialog', { name: title })
  await list.getByRole('radio', { name: choice }).click()
  await list.getByRole('button', { name: '确定' }).click()
}

test('an exchange runs through return and reshipment', async ({ app, page, shop }) => {
  const store = shop.shops[0]!
  const found = store.afterSales.find(one => one.type === '3' && one.status === '0' && !one.order.is_carrier_order)!
  await app.open('/pages/order/refund')
  await app.screen.getByRole('textbox').fill(found.order.order_no)
  await app.screen.getByRole('textbox').press('Enter')
  const card = app.screen.getByRole('article', { name: found.order.order_no })
  await card.getByRole('button', { name: '售后详情' }).click()

  await app.tap('同意换货，发送退货地址')
  await sheet(page)
    .getByRole('button', { name: /^退货地址/ })
    .click()
  await choose(page, '请选择地址', '使用新地址')
  await sheet(page).getByPlaceholder('请填写联系人').fill('周师傅')
  await sheet(page).getByPlaceholder('请填写联系方式').fill('13800002280')
  // A contact and a phone number are given but no region yet, so sending must stop here.
  await sheet(page).getByRole('button', { name: '发送退货地址' }).click()
  await expect(app.notice).toHaveText('请选择联系地址')
  await sheet(page)
    .getByRole('button', { name: /使用新地址/ })
    .click()
  await choose(page, '请选择地址', '文二西路')
  await sheet(page).getByRole('button', { name: '发送退货地址' }).click()
  await app.sees('已同意换货申请，等待买家处理。', /退货地址：.*文二西路/)

  await page.goBack()
  // The buyer sends the goods back while the merchant looks at the list; opening the details again
  // is what shows it.
  buyerMoves(store, found)
  await card.getByRole('button', { name: '售后详情' }).click()
  await app.sees('买家已退货', found.express_sn)
  await app.tap('确认收货并重新发货')
  await sheet(page).getByRole('button', { name: '物流公司' }).click()
  await choose(page, '请选择物流公司', '白鹭物流')
  await sheet(page).getByRole('button', { name: '扫描物流单号' }).click()
  // The scan is given after the button was pressed, when the app is waiting for a code.
  await app.scan('BL20270001')
  await sheet(page).getByRole('button', { name: '确认发货' }).click()
  await app.sees('已重新发货', '商家发货信息', 'BL20270001')
  // Without a footer there is no action left for the merchant until the buyer moves.
  await expect(app.screen.locator('.kx-footer')).toHaveCount(0)

  // the list is read anew: without the case, once the buyer has ended it
  const renewed = page.waitForResponse(/order\/list\/refund/)
  // The wait for the response was set up before this step, as a quick answer could otherwise pass
  // unnoticed.
  await page.goBack()
  await renewed
  await expect(card).toContainText('售后中')
  buyerMoves(store, found)
  await card.getByRole('button', { name: '售后详情' }).click()
  await app.sees('换货完成')
  // Two agreements went out: one with the return address and one with the new shipment.
  expect([found.status, found.step, sent(shop).length]).toEqual(['1', '5', 2])
})

test('a refund whose answer got lost counts once', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.type === '2' && one.status === '4' && !one.order.is_carrier_order)
  shop.next(allowing, 'lose')
  await app.tap('确认收货并退款')
  const amount = sheet(page).getByPlaceholder('请填写退款金额')
  await expect(amount).toHaveValue(found.apply_price)
  // Less than asked for, so that the result shows the typed sum was paid and not the offered one.
  await app.type(amount, '1')
  await sheet(page).getByRole('button', { name: '同意退款' }).dblclick()
  await app.sees('退货完成', '退款退货已完成，退款金额：')
  // Paying 1.00 adds 100 hundredths to the order. One call in spite of the double click and the
  // lost answer means nothing was repeated.
  expect([found.real_price, found.order.refunded, sent(shop).length]).toEqual(['1.00', 100, 1])
})

test('a sum that the buyer has changed is seen before it is paid back', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.type === '2' && one.status === '4' && !one.order.is_carrier_order)
  await app.tap('确认收货并退款')
  const amount = sheet(page).getByPlaceholder('请填写退款金额')
  const agree = sheet(page).getByRole('button', { name: '同意退款' })
  await expect(amount).toHaveValue(found.apply_price)
  // The sum changes after the sheet was filled. As the amount was not touched yet, it follows to
  // 2.00.
  found.apply_price = '2.00'
  await agree.click()
  await expect(app.notice).toHaveText('售后申请已变更，请核对后再处理')
  await expect(amount).toHaveValue('2.00')
  await app.type(amount, '1.5')
  // Now the amount has been typed by hand: the sheet shows the new 3.00, but 1.5 stays as it was.
  found.apply_price = '3.00'
  await agree.click()
  await expect(sheet(page)).toContainText('3.00')
  await expect(amount).toHaveValue('1.5')
  // Both clicks so far ended in a look at the changed case and sent nothing. The third finds it
  // unchanged and pays.
  expect(sent(shop)).toEqual([])
  await agree.click()
  await app.sees('退货完成')
  expect(found.real_price).toBe('1.50')
})

test('goods that are gone are refunded only after a yes', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.goods_gone)
  await app.tap('同意退款')
  const refund = sheet(page).getByRole('button', { name: '同意退款' })
  await refund.click()
  await expect(page.getByRole('alertdialog')).toContainText('商品或商品规格已不存在，确定继续吗？')
  await app.answer('取消')
  // Saying no must release the button, or the decision could not be taken up again.
  await expect(refund).toBeEnabled()
  expect(found.status).toBe('0')
  await refund.click()
  await app.answer('确定')
  await app.sees('退款完成')
  // Each click first asks with still at 0. The first was declined, the second was answered with
  // yes and repeated with 1, which makes three calls.
  expect(sent(shop).map(call => call.query.still)).toEqual([0, 0, 1])
})

test('a refusal needs a reason, and keeps it while the server refuses', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.type === '1' && one.status === '0')
  await app.tap('拒绝售后申请')
  const reason = sheet(page).getByPlaceholder('请填写拒绝理由')
  const confirm = sheet(page).getByRole('button', { name: '确定' })
  await reason.fill('  ')
  await confirm.click()
  await expect(app.notice).toHaveText('请填写拒绝理由')
  shop.next('POST /shop/manage/order/refund/deny', { body: { error: 1, message: '系统繁忙' } })
  // The blanks around the text stay in the field after an error, while the case later shows the
  // reason without them.
  await reason.fill(' 已经发货 ')
  await confirm.click()
  await expect(app.notice).toHaveText('系统繁忙')
  await expect(reason).toHaveValue(' 已经发货 ')
  await confirm.click()
  await app.sees('商家拒绝仅退款申请', '拒绝理由：已经发货')
  expect(found.status).toBe('-1')
})

test('a case that the buyer has begun anew is decided anew', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.type === '2' && one.status === '0' && !one.order.is_carrier_order)
  const moved = '售后申请已变更，请核对后再处理'
  await app.tap('同意退货，发送退货地址')
  const address = sheet(page).getByRole('button', { name: '发送退货地址' })
  await expect(address).toBeVisible()
  // The buyer no longer wants to return goods, so sending an address makes no sense any more and
  // the sheet has to close.
  found.type = '1'
  await address.click()
  await expect(app.notice).toHaveText(moved)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await app.sees('收到买家仅退款申请，请尽快处理')

  // Changed back behind the page, which still offers the button for a plain refund.
  found.type = '2'
  await app.tap('同意退款')
  await expect(app.notice).toHaveText(moved)
  await app.sees('收到买家退款退货申请，请尽快处理')

  await app.tap('拒绝售后申请')
  const reason = sheet(page).getByPlaceholder('请填写拒绝理由')
  await app.type(reason, '已经发货')
  // A new sum alone is enough to hold back a refusal too.
  found.apply_price = '1.00'
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText(moved)
  // Three attempts were made on outdated views, and the case is still open with no agreement sent.
  expect([found.status, sent(shop)]).toEqual(['0', []])
  await app.sees(/^1\.00$/)
  await app.tap('拒绝售后申请')
  await expect(sheet(page)).toContainText('1.00')
  // The reason survives the closed sheet, so the refusal can be repeated after looking at the new
  // sum.
  await expect(reason).toHaveValue('已经发货')
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await app.sees('拒绝理由：已经发货')
})

test('a case that someone else has settled shows how it ended', async ({ app, page, shop }) => {
  const found = await openCase(app, shop, one => one.type === '1' && one.status === '0' && !one.goods_gone)
  await app.sees('等待商家处理')
  await app.tap('同意退款')
  const agree = sheet(page).getByRole('button', { name: '同意退款' })
  await expect(agree).toBeVisible()
  // The buyer ends the case while the sheet is open, so agreeing must report that instead of
  // paying.
  withdraw(found)
  await agree.click()
  await expect(app.notice).toHaveText('买家已撤销售后申请')
  await app.sees('本次退款已被撤销')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
