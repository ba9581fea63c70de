/*
 * Exercises the desk where a clerk types or scans a write-off code and is led to the page that
 * confirms it. Codes come from the demo shop's samples through codeOf, submit enters them, and
 * holdBack delays the order lookup so that a test decides when its answer arrives. Much of this is
 * about order in time: answers that come after another code, after the clerk has left, or not at
 * all. The checks read both the screen and shop.calls, the log of requests, to see that nothing
 * was asked twice.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'
import type { Platform } from '../../demo/platform'

/** A sample code by its kind and a part of its note. */
const codeOf = (shop: Platform, kind: string, note = '', at = 0) =>
  shop.shops[at]!.sampleCodes.find(one => one.kind === kind && one.note.includes(note))!.code

const field = (app: App) => app.screen.getByPlaceholder('请输入核销码')

async function submit(app: App, code: string) {
  await field(app).fill(code)
  await field(app).press('Enter')
}

/** What the desk hears of a code comes when this is called. */
async function holdBack(page: Page, times?: number) {
  // Until a lookup has been caught this does nothing, so calling the returned function too early
  // would wait for a response that isn't coming. Each caught request replaces the one before, and
  // only the latest can be released.
  let answer = () => {}
  await page.route('**/order/verify/finish*', route => void (answer = () => void route.continue()), { times })
  return async () => {
    // Listening starts before the request is let go; the other way round a quick response could be
    // missed.
    const late = page.waitForResponse(/verify.finish/)
    answer()
    await late
  }
}

test('each kind of code opens its page after one call, and the field waits for the next one', async ({ app, shop }) => {
  await app.open('/pages/verify/index')
  await expect(field(app)).toBeFocused()
  for (const [kind, page] of [
    ['自提订单', 'order'],
    ['优惠券', 'coupon'],
    ['电子水票', 'ticket'],
    ['计次时卡', 'timegoods'],
    ['礼包', 'giftpackage'],
  ] as const) {
    // Emptying the log in place makes the count below concern this kind of code alone.
    shop.calls.length = 0
    await submit(app, codeOf(shop, kind))
    await app.isOn(`pages/verify/confirm-${page}`)
    expect(shop.calls.filter(call => /finish|info|by-code/.test(call.route))).toHaveLength(1)
    // a page that has lost what the desk had found leads back by itself
    if (kind === '优惠券') await app.page.reload()
    else await app.page.goBack()
    await expect(field(app)).toBeFocused()
    await expect(field(app)).toHaveValue('')
  }
})

test('a hand scanner reads the link on the phone of a customer', async ({ app, page, shop }) => {
  await app.open('/pages/verify/index')
  for (const [kind, name] of [
    ['自提订单', 'order'],
    ['礼包', 'giftpackage'],
  ] as const) {
    // The keyboard types into whatever has focus, as a hand scanner does, so the field must have
    // it back before the first character. The newline at the end of the link acts as Enter.
    await expect(field(app)).toBeFocused()
    const link = `https://demo.shop/verify?finish_code=${codeOf(shop, kind)}&shop_id=101&store_id=0`
    await page.keyboard.type(`${link}\n`)
    await app.isOn(`pages/verify/confirm-${name}`)
    await page.goBack()
  }
})

test('a refused code is told and replaced by the next one', async ({ app, shop, page }) => {
  await app.open('/pages/verify/index')
  await app.tap('提交核销码')
  await expect(app.notice).toHaveText('请输入核销码')
  // Two different refusals: a code of this shop that is already used, then one taken from the
  // second shop.
  await submit(app, codeOf(shop, '自提订单', '已核销'))
  await expect(app.notice).toContainText('核销')
  await submit(app, codeOf(shop, '自提订单', '', 1))
  await expect(app.notice).toHaveText('该核销码不属于当前店铺')
  // Unlike fill, typing doesn't clear the field. The coupon only gets through if its first
  // character replaces the refused code.
  await page.keyboard.type(codeOf(shop, '优惠券'))
  await page.keyboard.press('Enter')
  await app.isOn('pages/verify/confirm-coupon')
})

test('of two codes in a row the later one goes first, and the other one waits at the desk unless it was mistyped', async ({
  app,
  shop,
  page,
}) => {
  const [pickup, coupon] = [codeOf(shop, '自提订单'), codeOf(shop, '优惠券')]
  const answer = await holdBack(page)
  await app.open('/pages/verify/index')
  // Each pair is the first code and what the field must hold afterwards. A valid pickup code is
  // kept for the clerk, while one whose last character became a question mark is dropped.
  for (const [first, left] of [
    [pickup, pickup],
    [pickup.replace(/.$/, '?'), ''],
  ] as const) {
    await expect(field(app)).toBeFocused()
    await page.keyboard.type(first)
    await page.keyboard.press('Enter')
    await page.keyboard.type(coupon)
    await page.keyboard.press('Enter')
    await app.isOn('pages/verify/confirm-coupon')
    // The pickup's answer arrives with the coupon page already open; it must neither change the
    // page nor show a notice.
    await answer()
    await app.isOn('pages/verify/confirm-coupon')
    await expect(app.notice).toHaveCount(0)
    await page.goBack()
    await expect(field(app)).toHaveValue(left)
  }
})

test('why a gift was not written off stays readable, though another code waits at the desk', async ({ app, shop }) => {
  const [coupon, gift] = [codeOf(shop, '优惠券'), codeOf(shop, '礼包', '明前龙井')]
  await app.open('/pages/verify/index')
  await app.readsLate(500)
  // Both codes are sent without waiting in between, so the gift's page opens and the coupon is
  // left over for the desk.
  for (const code of [coupon, gift]) await submit(app, code)
  await app.isOn('pages/verify/confirm-giftpackage')
  // The code is used up only after its page has opened, which moves the refusal to the
  // confirmation. Back at the desk, the waiting coupon and the reason have to be there together.
  shop.shops[0]!.gifts[0]!.codes[0]!.status = 1
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(field(app)).toHaveValue(coupon)
  await expect(app.notice).toHaveText('该核销码已经核销')
})

test('what is written off is what its page names, also where the page’s own code comes late', async ({
  app,
  shop,
  page,
}) => {
  const [first, second] = [codeOf(shop, '优惠券', '满百立减'), codeOf(shop, '优惠券', '会员日八五折')]
  // The promise's executor runs at once, so letGo is already the real resolve when the route is
  // set up. Requests for the page's code wait on that promise until both lookups are done.
  let letGo = () => {}
  const free = new Promise<void>(resolve => (letGo = resolve))
  await page.route('**/confirm-coupon*', route => free.then(() => route.continue()))
  await app.open('/pages/verify/index')
  for (const code of [first, second]) {
    // Waiting for each reply keeps the lookups in order, so the second coupon is the last one
    // found and the one that must be named and written off.
    const found = page.waitForResponse(reply => reply.url().includes(code))
    await submit(app, code)
    await found
  }
  letGo()
  await app.sees('会员日八五折')
  await app.tap('确认核销')
  await app.answer('确定')
  await expect(page.getByRole('alertdialog')).toContainText(`核销成功！核销码：${second}`)
})

test('a code of another store is looked up again once the clerk has agreed, who is asked at the desk only', async ({
  app,
  page,
  shop,
}) => {
  const code = codeOf(shop, '自提订单', '城西店')
  // Only the first lookup is held; the later ones in this test go straight through.
  const answer = await holdBack(page, 1)
  await app.open()
  await app.tap('核销')
  await submit(app, code)
  await page.goBack()
  await app.isOn('pages/dashboard/index')
  // The answer would raise the question about the other store, but the clerk is on the dashboard
  // by now. The question is expected only when the code is submitted again at the desk.
  await answer()
  await app.tap('核销')
  await submit(app, code)
  await app.answer('继续核销')
  await app.isOn('pages/verify/confirm-order')

  await app.open(`/pages/verify/index?finish_code=${code}&shop_id=102`)
  // Refusing once must not count as an answer for later: the same code brings the question again.
  await app.answer('取消')
  await submit(app, code)
  await app.answer('继续核销')
  await app.isOn('pages/verify/confirm-order')
  // The repeated lookup carries other as '1', which tells it apart from the one that led to the
  // question.
  expect(shop.calls.findLast(call => call.query.finish_code)?.query).toMatchObject({ finish_code: code, other: '1' })
})

test('a gift of another shop is looked up after one question', async ({ app, shop }) => {
  const lookup = 'GET /shop/apps/giftpackage/manage/order/write-off-detail-by-code'
  // This reply serves the first lookup only. After the clerk agrees, the second one gets the
  // shop's own answer and has to carry the extra flag.
  shop.next(lookup, { body: { error: -9999, message: '该礼品属于其他门店，是否继续？' } })
  await app.open('/pages/verify/index')
  await submit(app, codeOf(shop, '礼包'))
  await app.answer('继续核销')
  await app.isOn('pages/verify/confirm-giftpackage')
  expect(shop.calls.findLast(call => call.route === lookup)?.query).toMatchObject({ other: '1' })
})

test('a code from the workbench is still there after a lost lookup, and blanks around it don’t count', async ({
  app,
  shop,
}) => {
  const code = codeOf(shop, '自提订单')
  shop.next('GET /shop/manage/order/verify/finish', 'drop')
  await app.open(`/pages/verify/index?finish_code=${code}`)
  await expect(field(app)).toHaveValue(code)
  // An ideographic space in front and a tab behind must both be removed before the lookup.
  await submit(app, `\u3000${code}\t`)
  await app.isOn('pages/verify/confirm-order')
})

test('a scan takes the code out of a link, opens one page for two taps, and ignores other texts', async ({
  app,
  shop,
}) => {
  const code = codeOf(shop, '礼包')
  await app.open('/pages/verify/index')
  const area = app.screen.getByRole('button', { name: '点击此区域扫描核销码' })
  await area.click()
  await app.scan('你好')
  await expect(field(app)).toHaveValue('')
  // If two taps opened two scanners, the single step back further down would end on the second
  // scanner and not at the desk.
  await area.dblclick()
  await app.scan(`https://shop.example/verify?finish_code=${code}&shop_id=101&store_id=0`)
  await app.isOn('pages/verify/confirm-giftpackage')
  expect(app.page.url()).toContain(`code=${code}`)
  await app.page.goBack()
  await app.isOn('pages/verify/index')

  // Opening the scanner discards what was typed, even when the clerk returns without scanning.
  await field(app).fill('123')
  await area.click()
  await app.page.getByPlaceholder('请输入编码').waitFor()
  await app.page.goBack()
  await expect(field(app)).toHaveValue('')
})

test('a Douyin code is exchanged, typed or scanned', async ({ app, shop }) => {
  const code = codeOf(shop, '抖音券')
  await app.open('/pages/verify/index')
  await app.tap('抖音核销')
  await submit(app, '123')
  await expect(app.notice).toHaveText('抖音券不存在或已使用')
  // Blanks inside the code count as little as the one in front: the address must hold the code in
  // one piece. There, type is 1 for a typed code and 0 for a scanned one.
  await submit(app, ` ${code.slice(0, 5)} ${code.slice(5)}`)
  await app.isOn('pages/verify/douyinwriteoff/index')
  expect(app.page.url()).toContain(`code=${code}&type=1`)
  await app.page.goBack()
  await app.tap('点击此区域扫描抖音核销码')
  await app.scan(code)
  await app.isOn('pages/verify/douyinwriteoff/index')
  expect(app.page.url()).toContain(`code=${code}&type=0`)
})

test('an answer that comes late calls nobody back to the desk, and holds up no other', async ({ app, shop, page }) => {
  const code = codeOf(shop, '自提订单')
  const answer = await holdBack(page, 1)
  await app.open('/pages/dashboard/index')
  await app.tap('核销')
  await submit(app, code)
  await expect(app.notice).toHaveText('请稍后...')
  // Pressing Enter again while the lookup is under way must not send another, as the count of one
  // shows.
  await page.keyboard.press('Enter')
  await page.goBack()
  await app.isOn('pages/dashboard/index')
  await answer()
  await app.tap('核销')
  await app.isOn('pages/verify/index')
  expect(shop.calls.filter(call => call.route.endsWith('verify/finish'))).toHaveLength(1)

  // This lookup gets no answer at all. Leaving and reopening the desk has to end the wait, or the
  // same code could not be submitted again.
  shop.next('GET /shop/manage/order/verify/finish', 'hang')
  await submit(app, code)
  await expect(app.notice).toHaveText('请稍后...')
  await page.goBack()
  await app.tap('核销')
  await submit(app, code)
  await app.isOn('pages/verify/confirm-order')
})
