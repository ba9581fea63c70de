/*
 * Plays a clerk at the counter who redeems codes by typing, scanning or opening a link. codeOf
 * picks sample codes from the demo shop, submit or app.scan feeds them in, and the tests check
 * which page opens and which calls the shop received. The last test works through a whole queue
 * and compares the history with counts taken before it, since the shop may already hold records of
 * today.
 */
import { expect, test } from './app'
import type { App } from './app'
import type { VerifyRecordKind } from '../src/api/verify'
import { writeOffsOf } from '../demo/histories'
import type { Platform } from '../demo/platform'
import { daysAgo } from '../demo/random'

/** A sample code by its kind and a part of its note. */
const codeOf = (shop: Platform, kind: string, note = '', at = 0) =>
  shop.shops[at]!.sampleCodes.find(one => one.kind === kind && one.note.includes(note))!.code

const field = (app: App) => app.screen.getByPlaceholder('请输入核销码')

async function submit(app: App, code: string) {
  await field(app).fill(code)
  await field(app).press('Enter')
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
    // Emptied in place, because the shop goes on adding to this same array; the filter below then
    // sees this round only.
    shop.calls.length = 0
    await submit(app, codeOf(shop, kind))
    await app.isOn(`pages/verify/confirm-${page}`)
    expect(shop.calls.filter(call => /finish|info|by-code/.test(call.route))).toHaveLength(1)
    await app.page.goBack()
    await expect(field(app)).toBeFocused()
    await expect(field(app)).toHaveValue('')
  }
})

test('a refused code is told and replaced by the next one', async ({ app, shop, page }) => {
  await app.open('/pages/verify/index')
  await app.tap('提交核销码')
  await expect(app.notice).toHaveText('请输入核销码')
  await submit(app, codeOf(shop, '自提订单', '已核销'))
  await expect(app.notice).toContainText('核销')
  await submit(app, codeOf(shop, '自提订单', '', 1))
  await expect(app.notice).toHaveText('该核销码不属于当前店铺')
  // Typed without touching the field: this works only if the refusal left the focus there and the
  // new characters replace the old code.
  await page.keyboard.type(codeOf(shop, '优惠券'))
  await page.keyboard.press('Enter')
  await app.isOn('pages/verify/confirm-coupon')
})

test('a code of another store is looked up again once the clerk has agreed', async ({ app, shop }) => {
  const code = codeOf(shop, '自提订单', '城西店')
  await app.open(`/pages/verify/index?finish_code=${code}&shop_id=102`)
  // The address already brings the code, so the question comes up without any input. Declining it
  // must leave the page ready for the same code.
  await app.answer('取消')
  await submit(app, code)
  await app.answer('继续核销')
  await app.isOn('pages/verify/confirm-order')
  // Agreeing repeats the look-up with other set to 1.
  expect(shop.calls.findLast(call => call.query.finish_code)?.query).toMatchObject({ finish_code: code, other: '1' })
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
  await area.dblclick()
  await app.scan(`https://shop.example/verify?finish_code=${code}&shop_id=101&store_id=0`)
  await app.isOn('pages/verify/confirm-giftpackage')
  expect(app.page.url()).toContain(`code=${code}`)
  // One step back has to reach the index, which would fail if the double tap had opened two pages.
  await app.page.goBack()
  await app.isOn('pages/verify/index')

  await field(app).fill('123')
  await area.click()
  await app.page.getByPlaceholder('请输入编码').waitFor()
  await app.page.goBack()
  // The typed 123 is gone once the scanner has been opened, even though nothing was scanned.
  await expect(field(app)).toHaveValue('')
})

test('a Douyin code is exchanged, typed or scanned', async ({ app, shop }) => {
  const code = codeOf(shop, '抖音券')
  await app.open('/pages/verify/index')
  await app.tap('抖音核销')
  await submit(app, '123')
  await expect(app.notice).toHaveText('抖音券不存在或已使用')
  // The blanks before the code and after its fifth character must not reach the address checked
  // below.
  await submit(app, ` ${code.slice(0, 5)} ${code.slice(5)}`)
  await app.isOn('pages/verify/douyinwriteoff/index')
  expect(app.page.url()).toContain(`code=${code}&type=1`)
  await app.page.goBack()
  await app.tap('点击此区域扫描抖音核销码')
  await app.scan(code)
  await app.isOn('pages/verify/douyinwriteoff/index')
  // A scanned code arrives with type=0, the typed one above with type=1.
  expect(app.page.url()).toContain(`code=${code}&type=0`)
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
  test.slow()
  const counters = ['selffetch', 'bookingGoods', 'hotel', 'bookease', 'timegoods'] as const
  const today = (kind: VerifyRecordKind) =>
    writeOffsOf(shop.shops[0]!, kind).filter(one => one.time >= daysAgo(0)).length
  const before = counters.map(today)
  await app.open('/pages/verify/index')
  for (const [kind, note, scanned, button] of queue) {
    const code = codeOf(shop, kind, note)
    await expect(field(app)).toBeFocused()
    if (scanned) {
      await app.tap('点击此区域扫描核销码')
      await app.scan(code)
    } else await submit(app, code)
    await app.tap(button)
    if (kind === '送水订单') await app.page.getByText('确认取桶').click()
    await app.answer('确定')
    // The water order has 确认取桶 in place of one question, so it is confirmed once and the other
    // kinds twice.
    if (kind !== '送水订单') await app.answer('确定')
    await app.isOn('pages/verify/index')
  }

  for (const [at, kind] of counters.entries()) {
    // For selffetch this is 3, since three kinds in the queue share it; with 4 before, the page
    // has to show 7.
    const served = queue.filter(one => one[4] === kind).length
    await app.open(`/pages/verify/history-record?type=${kind}`)
    await app.tap('核销统计')
    // The \D keeps an expected 7 from matching the end of 17.
    await expect(app.screen.locator('.stat').first()).toHaveText(new RegExp(`\\D${before[at]! + served}$`))
  }
  // Coupons, water tickets and gift packages are not among the counters, so their histories are
  // checked by a text.
  for (const [page, text] of [
    ['coupon', '满百立减'],
    ['ticket', '桶装饮用水 18.9L 水票'],
    ['giftpackage', `核销码：${codeOf(shop, '礼包', '明前龙井')}`],
  ]) {
    await app.open(`/pages/verify/history-${page}`)
    await app.sees(text!)
  }
})
