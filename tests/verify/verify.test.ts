/*
 * Takes codes from the desk through confirmation to the history, and compares what the clerk is
 * told with what the demo shop has recorded. Most tests call look to reach the confirming page,
 * then change the shop's cards, orders or gifts behind that page or spoil the next reply with
 * shop.next. That order matters: a change made before look would already be part of what the page
 * shows. The last test serves a whole queue and checks records and counters against the numbers
 * taken before it began.
 */
import { writeOffsOf } from '../../demo/verify/histories'
import { finishOrder } from '../../demo/order/order'
import { daysAgo } from '../../demo/random'
import type { VerifyRecordKind } from '../../src/api/verify'
import { expect, test } from '../app'
import type { App } from '../app'
import type { Platform } from '../../demo/platform'

/**
 * An empty note fits every sample, so the first one of the kind is taken. Pass a part of the note
 * wherever a test relies on one particular card, coupon or order.
 */
const codeOf = (shop: Platform, kind: string, note = '') =>
  shop.shops[0]!.sampleCodes.find(one => one.kind === kind && one.note.includes(note))!.code

const useOfCard = 'POST /shop/apps/timegoods/manage/check/wxapp-writeoff'

/** From the desk to the page that writes the code off. */
async function look(app: App, code: string, button = '确认核销') {
  await app.open('/pages/verify/index')
  await app.screen.getByPlaceholder('请输入核销码').fill(code)
  await app.tap('提交核销码')
  // The button shows that the confirming page is ready; without this wait a test could change the
  // shop before the page has read it.
  await app.sees(button)
}

test('a card gives as many uses as are left, and what was typed outlives a refusal', async ({ app, shop }) => {
  const code = codeOf(shop, '计次时卡', '剩余 3 次')
  const card = shop.shops[0]!.timeCards.find(one => one.code === code)!
  await look(app, code)
  const count = app.screen.getByPlaceholder('请输入核销次数')
  // Three uses are left, so 4 is refused on the page and 3, exactly what is left, is accepted.
  await app.type(count, '4')
  await app.tap('确认核销')
  await expect(app.notice).toHaveText('核销次数需小于剩余次数')
  await app.type(count, '3')
  await app.screen.getByPlaceholder('请填写备注').fill('带朋友一起')

  // The shop refuses the next request only. The count must still read 3 afterwards, so that the
  // clerk can confirm again without typing.
  shop.next(useOfCard, { body: { error: 1, message: '系统繁忙' } })
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(app.notice).toHaveText('系统繁忙')
  await expect(count).toHaveValue('3')
  await app.tap('确认核销')
  await app.answer('确定')
  await app.answer('取消')
  await app.isOn('pages/verify/index')
  // All three uses went in one write-off: times fell from 3 to 0, and used_times ended at 10.
  expect(card).toMatchObject({ times: 0, used_times: 10 })

  await app.open('/pages/verify/history-record?type=timegoods')
  await app.sees('带朋友一起', '已使用')
})

test('a write-off whose answer was lost is not made twice', async ({ app, shop }) => {
  const { timeCards, writeOffs } = shop.shops[0]!
  const before = writeOffs.length
  // The use is recorded but its answer is lost. The page has to find out from the card that it
  // succeeded, and not send the use again.
  shop.next(useOfCard, 'lose')
  await look(app, codeOf(shop, '计次时卡', '剩余 3 次'))
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(app.page.getByRole('alertdialog')).toContainText('核销成功！')
  await app.answer('确定')
  await app.isOn('pages/verify/index')
  // From 3 to 2: one use was taken, not two.
  expect(timeCards[0]!.times).toBe(2)

  shop.next('POST /shop/manage/member/coupon/confirm-verify', 'lose')
  await look(app, codeOf(shop, '优惠券', '满百立减'))
  await app.tap('确认核销')
  await app.answer('确定')
  // For the coupon the record shows that it has been used, so the page tells since when and stays
  // open instead of going back to the desk.
  await expect(app.page.getByRole('alertdialog')).toContainText('该优惠券已于')
  await app.answer('确定')
  await app.isOn('pages/verify/confirm-coupon')
  // One new entry for the card and one for the coupon; a repeated request would show up here as a
  // third.
  expect(writeOffs).toHaveLength(before + 2)
})

test('a use that somebody else has taken is seen, and not told as one’s own', async ({ app, shop }) => {
  const card = shop.shops[0]!.timeCards[0]!
  await look(app, card.code)
  // The page was opened with 3 uses left. One taken elsewhere makes it 2, and the clerk must see
  // the new figure before anything is written off.
  Object.assign(card, { times: 2, used_times: 8 })
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(app.notice).toHaveText('剩余次数已变更，请核对后再核销')
  await expect(app.screen.getByText('剩余次数：').locator('..')).toContainText('2')
  // This time the request itself is lost and the card stays as it was, so the page may say that it
  // did not succeed.
  shop.next(useOfCard, 'drop')
  await app.tap('确认核销')
  await app.answer('确定')
  await app.later(soon => soon(app.page.getByRole('alertdialog')).toContainText('没有成功'))
  // Two confirmations leave a single call: neither the changed card nor the lost request led to
  // another attempt.
  expect(shop.calls.filter(call => call.route === useOfCard)).toHaveLength(1)
})

test('what the record doesn’t show is never told as done or not done', async ({ app, shop }) => {
  const { timeCards, orders } = shop.shops[0]!
  const dialog = app.page.getByRole('alertdialog')
  // With used_times missing, the success still has to be recognised, so the page can't depend on
  // that field alone.
  Object.assign(timeCards[0]!, { used_times: undefined })
  shop.next(useOfCard, 'lose')
  await look(app, timeCards[0]!.code)
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(dialog).toContainText('核销成功！')

  const code = codeOf(shop, '预约到店')
  // Without booking details nothing shows whether the visit was recorded. The page must then say
  // that it may have succeeded and point to the records, instead of deciding either way.
  orders.find(one => one.finish_code === code)!.booking_info = {}
  shop.next('POST /shop/apps/booking/manage/index/finish-mobile', 'drop')
  await look(app, code, '确认到店')
  await app.tap('确认到店')
  await app.answer('确定')
  await expect(dialog).toContainText('可能已经成功，请先查看记录')
})

test('a weight below 0 is put right before anything is asked, and the price of the rest is told', async ({
  app,
  shop,
}) => {
  await look(app, codeOf(shop, '称重商品'), '确认提货')
  const weight = app.screen.getByRole('textbox').first()
  // A negative weight is set to 0 with a notice, and the missing dialog proves that this tap did
  // not go on to the confirmation.
  await app.type(weight, '-3')
  await app.tap('确认提货')
  await expect(app.notice).toHaveText('最少填写0')
  await expect(weight).toHaveValue('0')
  await expect(app.page.getByRole('alertdialog')).toHaveCount(0)
  await app.type(weight, '0.6')
  await app.sees('预计应退差价：15.84元')
  // An emptied field falls back to the last weight entered, here 0.6, and isn't taken as 0.
  await app.type(weight, '')
  await app.tap('确认提货')
  await app.answer('取消')
  await expect(weight).toHaveValue('0.6')
  // a second tap sets the cursor: emptied key by key, 12.5 is 1 on its way
  await app.type(weight, '12.5')
  await weight.blur()
  await weight.tap()
  await weight.tap()
  // End and four Backspaces take 12.5 through 12., 12 and 1 to nothing. The value to restore is
  // the one from before the editing, not the 1 that stood there last.
  for (const key of ['End', ...Array<string>(4).fill('Backspace')]) await app.page.keyboard.press(key)
  await app.tap('确认提货')
  await app.answer('取消')
  await expect(weight).toHaveValue('12.5')
  await expect(app.screen.locator('.price')).toHaveCSS('color', 'rgb(208, 40, 44)')
})

test('what was refunded before the pickup is not handed over', async ({ app, shop }) => {
  const code = codeOf(shop, '自提订单')
  const [line] = shop.shops[0]!.orders.find(one => one.finish_code === code)!.order_goods
  expect(line!.total).toBe(2)
  // Two were bought and one can still be handed over, so the page must show x 1 for this line and
  // not its total.
  line!.can_send_count = 1
  await look(app, code, '确认提货')
  await expect(app.screen.locator('.count')).toHaveText(['x 1', 'x 1'])
})

test('what is refunded while its page is open stays in the shop too', async ({ app, shop }) => {
  for (const [kind, note, ...taps] of [
    ['称重商品', '', '确认提货'],
    ['送水订单', '应还空桶 2', '确认提货', '确认取桶'],
  ] as const) {
    const order = shop.shops[0]!.orders.find(one => one.finish_code === codeOf(shop, kind, note))!
    const line = order.order_goods[0]!
    // Both figures start at 3, so the page opens with three pieces. Lowering can_send_count to 2
    // further down is the refund made while it is open.
    line.can_send_count = line.total = 3
    // The water order has a second button to press, for the buckets, before the question comes;
    // taps holds whatever this kind needs.
    const handOver = async () => {
      for (const name of taps) await app.page.getByRole('button', { name }).click()
      await app.answer('确定')
    }
    await look(app, order.finish_code, '确认提货')
    const weight = app.screen.getByLabel('自提重量：')
    if (kind === '称重商品') await app.type(weight.first(), '1.4')
    line.can_send_count = 2
    await handOver()
    await expect(app.notice).toHaveText('商品已变更，请核对后再核销')
    await expect(app.screen.locator('.count').first()).toHaveText('x 2')
    // The typed 1.4 was meant for three pieces, so it is replaced by the weight of two.
    if (kind === '称重商品') await expect(weight.first()).toHaveValue(String(2 * Number(line.weight)))
    // The first attempt must leave the order's status untouched; only the second, made with the
    // new figures on screen, moves it on.
    expect(order.status).toBe('1.5')
    await handOver()
    // The status is polled because the dialog is answered before the shop has finished the order.
    await expect.poll(() => order.status).toBe('3')
  }
})

test('a note about missing buckets goes nowhere once all of them are back', async ({ app, page, shop }) => {
  const tap = (name: string) => page.getByRole('button', { name }).click()
  await look(app, codeOf(shop, '送水订单', '应还空桶 2'), '确认提货')
  await tap('确认提货')
  // One bucket of the two owed is entered, with a note about the other. Cancelling has to discard
  // both, so the second round sends 2 buckets and an empty note.
  await app.type(page.getByLabel('实际取桶个数：'), '1')
  await tap('确认取桶')
  await page.getByLabel('说明：').fill('现金已收')
  await tap('取消')
  await tap('确认提货')
  await tap('确认取桶')
  await app.answer('确定')
  await app.isOn('pages/verify/index')
  expect(shop.calls.findLast(({ route }) => route.endsWith('op/fetch'))?.query).toMatchObject({
    retrieve_bucket_count: 2,
    retrieve_bucket_describe: '',
  })
})

test('a gift is written off in one of its stores, and the list of its codes follows', async ({ app, shop }) => {
  // A gift with several codes is needed, since the page asks the clerk to pick one of them.
  const gift = shop.shops[0]!.gifts.find(one => one.codes.length > 1)!
  const [first] = gift.codes
  await app.open(`/pages/verify/confirm-giftpackage-info?id=${gift.id}&order_id=${gift.order.id}`)
  const use = app.screen.getByRole('button', { name: '确认使用' })
  await use.click()
  await expect(app.notice).toHaveText('请选择核销码')
  await app.tap(`核销码：${first!.used_write_off_code}`)
  await use.click()
  await app.tap('确认核销')
  await expect(app.notice).toHaveText('请选择核销门店')
  await app.tap('核销门店')
  // Confirming the store dialog with nothing picked must not choose a store silently; the field
  // still asks for one.
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByRole('button', { name: '核销门店' })).toHaveText('核销门店请选择')
  await app.tap('核销门店')
  await app.page.getByRole('radio', { name: '禾木生活·城西店' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.tap('确认核销')
  await app.answer('确定')
  // The first answer agrees to the write-off and the second closes the dialog that follows it.
  await app.answer('确定')
  await app.isOn('pages/verify/confirm-giftpackage-info')
  await app.sees('已核销')
  // The code now counts as used, so trying it again must be refused without asking for a store.
  await use.click()
  await expect(app.notice).toHaveText('该核销码已经核销')

  await app.open('/pages/verify/history-giftpackage')
  await app.sees(`核销码：${first!.used_write_off_code}`, '禾木生活·城西店')
})

test('what another clerk has just written off leads back with the reason', async ({ app, shop }) => {
  const { gifts, timeCards, orders } = shop.shops[0]!
  const pickup = orders.find(one => one.finish_code === codeOf(shop, '自提订单'))!
  // Each row gives the code, a way to use it up behind the page's back, the reason expected and
  // the button to press. The changes are functions so that they run after look, when the page
  // still believes the code is good.
  for (const [code, useUp, reason, button] of [
    [codeOf(shop, '礼包', '明前龙井'), () => (gifts[0]!.codes[0]!.status = 1), '该核销码已经核销', '确认核销'],
    [timeCards[0]!.code, () => (timeCards[0]!.times = 0), '该卡次数已用完', '确认核销'],
    [pickup.finish_code, () => finishOrder(pickup), /^该订单已于.*核销$/, '确认提货'],
  ] as const) {
    await look(app, code, button)
    useUp()
    // The means to tap the same spot again is fetched while the button is still there, because the
    // refusal takes the page away.
    const again = await app.finger(app.screen.getByRole('button', { name: button }))
    await app.tap(button)
    await app.answer('确定')
    await expect(app.notice).toHaveText(reason)
    // whoever taps once more isn't asked at the desk about it
    await app.page.waitForTimeout(200)
    await again()
    // The extra tap must leave the desk open, the reason readable and the field ready for the next
    // code.
    await app.isOn('pages/verify/index')
    await expect(app.notice).toHaveText(reason)
    await expect(app.screen.getByPlaceholder('请输入核销码')).toBeFocused()
  }
})

test('a search shows its own rows, and a failed count keeps the last figures', async ({ app, shop }) => {
  const [newest] = shop.shops[0]!.writeOffs.filter(one => one.kind === 'selffetch')
  const { order_no } = newest!.of as { order_no: string }
  await app.open('/pages/verify/history-record?type=selffetch')
  // Two rows before the search make the single row after it meaningful.
  await expect(app.screen.locator('article').nth(1)).toBeVisible()
  await app.tap('核销统计')
  const counters = app.screen.locator('.stat')
  // The list demands exactly four counters in this order. The last pattern also wants a digit from
  // 1 to 9 right after the label, so the figures kept later aren't just zeros.
  await expect(counters).toHaveText([/今日核销（单）/, /7日核销（单）/, /14日核销（单）/, /30日核销（单）[1-9]/])
  const before = await counters.allTextContents()

  // The search also asks for the counts again, and that request fails. The old figures stay, while
  // the records are filtered all the same.
  shop.next('GET /shop/manage/order/verify/verify-count', { body: { error: 1, message: '统计繁忙' } })
  const search = app.screen.getByRole('textbox')
  await search.fill(order_no)
  await search.press('Enter')
  await expect(app.notice).toHaveText('统计繁忙')
  await expect(counters).toHaveText(before)
  await app.screen.getByRole('tab', { name: '核销记录' }).click()
  await expect(app.screen.locator('article')).toHaveCount(1)
  await app.tap(order_no)
  await app.isOn('pages/order/detail')
})

/** Ten customers: what they bring, whether it is scanned, its button and its history with one of the counters. */
const queue = [
  ['自提订单', '', true, '确认提货', 'selffetch'],
  ['称重商品', '', false, '确认提货', 'selffetch'],
  ['预约到店', '可用', true, '确认到店', 'bookingGoods'],
  ['酒店入住', '', false, '确认入住', 'hotel'],
  ['预约服务', '', true, '确认核销', 'bookease'],
  ['送水订单', '应还空桶 2', false, '确认提货', 'selffetch'],
  ['优惠券', '满百立减', true, '确认核销', 'coupon'],
  ['电子水票', '', false, '确认核销', 'deliverwater'],
  ['计次时卡', '剩余', true, '确认核销', 'timegoods'],
  ['礼包', '明前龙井', false, '确认核销', 'giftpackage'],
] as const

test('ten customers are served in a row, and each is found in the history', async ({ app, shop }) => {
  // Gives the test three times the usual timeout, for ten customers and their histories.
  test.slow()
  // The kinds whose history page is compared by its counter. Coupons, water tickets and gifts are
  // looked up by text at the end instead.
  const counters = ['selffetch', 'bookingGoods', 'hotel', 'bookease', 'timegoods'] as const
  const today = (kind: VerifyRecordKind) =>
    writeOffsOf(shop.shops[0]!, kind).filter(one => one.time >= daysAgo(0)).length
  // Counted before anybody is served, because the samples may already hold write-offs of today.
  const before = counters.map(today)
  await app.open('/pages/verify/index')
  for (const [kind, note, scanned, button] of queue) {
    const code = codeOf(shop, kind, note)
    await expect(app.screen.getByPlaceholder('请输入核销码')).toBeFocused()
    if (scanned) {
      await app.tap('点击此区域扫描核销码')
      await app.scan(code)
    } else {
      await app.screen.getByPlaceholder('请输入核销码').fill(code)
      await app.tap('提交核销码')
    }
    await app.tap(button)
    // A water order needs its buckets confirmed first and then has one dialog to answer, where the
    // others have two.
    if (kind === '送水订单') await app.page.getByText('确认取桶').click()
    await app.answer('确定')
    if (kind !== '送水订单') await app.answer('确定')
    await app.isOn('pages/verify/index')
  }

  const { orders, timeCards } = shop.shops[0]!
  for (const [at, kind] of counters.entries()) {
    // Several customers can share a history: three in the queue belong to selffetch, so that
    // counter has to rise by 3 and the others by 1.
    const served = queue.filter(one => one[4] === kind).map(([kind, note]) => codeOf(shop, kind, note))
    await app.open(`/pages/verify/history-record?type=${kind}`)
    for (const code of served) {
      // A time card's code isn't an order's finish_code, so its order is reached through the card.
      const order = orders.find(one => one.finish_code === code) ?? timeCards.find(one => one.code === code)!.order
      await app.sees(order.order_no)
    }
    await app.tap('核销统计')
    // The non-digit in front and the end of the text hold the number in full: an expected 7 would
    // otherwise be found in 17.
    await expect(app.screen.locator('.stat').first()).toHaveText(new RegExp(`\\D${before[at]! + served.length}$`))
  }
  for (const [page, text] of [
    ['coupon', '满百立减'],
    ['ticket', '桶装饮用水 18.9L 水票'],
    ['giftpackage', `核销码：${codeOf(shop, '礼包', '明前龙井')}`],
  ]) {
    await app.open(`/pages/verify/history-${page}`)
    await app.sees(text!)
  }
})
