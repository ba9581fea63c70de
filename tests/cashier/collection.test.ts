/*
 * Drives the amount page and the page of the shop's own codes through the browser, and compares
 * what the clerk sees with the demo platform's records. Amounts are keyed in, a payment code is
 * scanned, and the money comes at once, late or not at all. The late cases restart the app in
 * between, so they rest on what it remembers of an open collection.
 */
import type { App } from '../app'
import { expect, test } from '../app'

/**
 * A collection with the first code succeeds by itself; one with the second stays open until a test
 * sets looks on its payment.
 */
const paying = '134567890123456781'
const never = '134567890123456789'

/** An amount of a customer who is no member, up to the waiting for the money. */
async function collect(app: App, keys: string, code: string) {
  // The amount is keyed character by character, so '12.5' is four taps; exact keeps a digit from
  // matching a longer button name.
  for (const key of keys) await app.screen.getByRole('button', { name: key, exact: true }).click()
  await app.screen.getByRole('button', { name: '收款' }).click()
  await app.answer('跳过')
  await app.scan(code)
  await app.sees('等待客户付款')
}

test('an amount is collected from a member by the code on the phone', async ({ app, shop }) => {
  const [place] = shop.shops
  await app.open('/pages/apps/checkstand/index')
  for (const key of ['1', '2', '.', '5']) await app.screen.getByRole('button', { name: key, exact: true }).click()
  await app.sees('￥12.5')
  await app.screen.getByRole('button', { name: '收款' }).click()
  await app.answer('绑定会员')
  await app.isOn('pages/member/list')
  const member = place!.members[0]!
  await app.screen.getByRole('textbox').fill(member.mobile)
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('共筛选出 1 位会员')
  await app.screen.getByRole('button', { name: member.nickname }).click()
  await app.isOn('pages/apps/checkstand/index')
  await app.sees('更改绑定', member.mobile)

  await app.screen.getByRole('button', { name: '收款' }).click()
  // Ten digits are refused before any waiting starts, so the clerk has to press 收款 again for the
  // next code.
  await app.scan('1345678901')
  await expect(app.notice).toHaveText('付款码无法识别')
  await app.screen.getByRole('button', { name: '收款' }).click()
  await app.scan('134567890123456789')
  await app.sees('等待客户付款')
  await app.screen.getByRole('button', { name: '取消收款' }).click()
  await expect(app.notice.last()).toHaveText('取消成功')
  await app.screen.getByRole('button', { name: '收款' }).click()
  await app.scan('2812345678901234')
  await app.isOn('pages/apps/checkstand/success')
  await app.sees('收款成功', '12')
  // Of the three scans the last one took money, 12.50 as 1250 cents; the cancelled one left no
  // taking.
  expect(place!.takings.map(({ amount, by }) => [amount, by])).toEqual([[1250, 'ali']])
  const paid = place!.orders.filter(order => order.member_id === member.id && order.pay_price === '12.50')
  // The cancelled attempt stays as an order with status -1 beside the paid one with 3; sorting
  // makes their order irrelevant.
  expect(paid.map(order => order.status).sort()).toEqual(['-1', '3'])
  await app.tap('继续收款')
  await app.sees('您还未选择您要绑定的会员信息')
})

test('money that comes late is told as the former customer’s', async ({ app, page, shop }) => {
  // Going to the same address with a hash would not reload the page, so a blank one comes between
  // and the app really starts anew.
  const restart = async () => {
    await page.goto('about:blank')
    await page.goto(`${app.url}/#/pages/apps/checkstand/index`)
  }
  // Looks up the last payment when called, so it is about whatever was collected most recently.
  const pays = () => (shop.shops[0]!.payments.at(-1)!.looks = 1)
  const dialog = page.getByRole('alertdialog')
  await app.open('/pages/apps/checkstand/index')
  await collect(app, '8.8', never)
  await restart()
  await app.sees('正在查询刚才的收款是否到账')
  pays()
  await expect(dialog).toHaveText(/^刚才的收款已到账：￥8.8/)
  await app.answer('确定')
  await app.isOn('pages/apps/checkstand/index')

  await collect(app, '12.5', never)
  // The platform refuses the cancel twice, and the app passes on each message; then the clerk may
  // stop waiting.
  for (const message of ['请稍后', '请稍后重试']) {
    shop.next('POST /shop/apps/checkstand/console/statements/cancel-order', { body: { error: 1, message } })
    await app.screen.getByRole('button', { name: '取消收款' }).click()
    await expect(app.notice.last()).toHaveText(message)
  }
  await app.answer('不再等待')
  await app.sees('￥金额')
  await restart()
  // A collection given up does not hold up the next start: the empty amount is shown, not the
  // query for the money.
  await app.sees('￥金额')
  pays()
  await expect(dialog).toContainText('刚才没有等到的收款已到账：￥12.5，请在订单中核对')
  await app.answer('确定')
  await restart()
  await collect(app, '1', paying)
  await app.isOn('pages/apps/checkstand/success')
  // The late money was confirmed before this restart, so it must not be told a second time.
  await expect(dialog).toBeHidden()
})

test('the shop’s own codes are reset and deleted one by one, and lead to their orders', async ({ app, shop }) => {
  const codes = () => shop.shops[0]!.facepayCodes.filter(code => !code.place)
  await app.open('/pages/apps/facepay/index')
  await app.tap('微信公众号/H5')
  await app.tap('重置收款码')
  await app.answer('确定')
  await expect(app.screen.getByRole('tab', { name: '微信小程序' })).toHaveAttribute('aria-selected', 'true')
  // The reset raised the version of one code and left the other at 1.
  expect(codes().map(({ version }) => version)).toEqual([1, 2])
  await app.tap('收款记录')
  await app.isOn('pages/order/list')
  // Takes the latest request for the list; it is polled because the page may be there before its
  // request.
  const listed = () => shop.calls.findLast(call => call.route.endsWith('/order/list/finish'))?.query
  await expect.poll(listed).toMatchObject({ facepay_code_id: '1' })
  await app.page.goBack()
  // the answer is lost, and the clerk is told all the same: a second tap would meet the other code
  await app.tap('微信公众号/H5')
  shop.next('POST /shop/apps/facepay/manage/code/delete', 'lose')
  await app.tap('删除收款码')
  await app.answer('确定')
  await expect(app.notice.last()).toHaveText('操作成功')
  await app.tap('删除收款码')
  await app.answer('确定')
  // The first delete took effect although its answer was lost, so this second one removes the
  // remaining code and leaves none.
  await expect.poll(() => codes().length).toBe(0)
  await app.sees('暂无可用渠道')
  await expect(app.screen.getByText('收款记录')).toBeHidden()
})
