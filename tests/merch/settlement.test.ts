/*
 * Drives the settlement pages as a merchant and as staff, and checks what the screen says against
 * what the demo shop holds. Finished orders are counted into an application, staff approve or
 * refuse it, and it is paid by transfer, by hand or into a member's balance. The tests change the
 * shop's objects directly to play a colleague or a buyer, and shop.next sets what happens to the
 * next request of a route. shop.calls then shows whether a request was sent at all, which the
 * screen alone cannot tell.
 */
import type { Page } from '@playwright/test'
import { payOut, settleable } from '../../demo/merch/settlement'
import { finishOrder, payOrder, sendOrder } from '../../demo/order/order'
import { giveBack } from '../../demo/order/refund-money'
import { expect, test } from '../app'
import type { App } from '../app'

const sheetOf = (page: Page, name: string) => page.getByRole('dialog', { name })

/**
 * The sheet's title is passed apart from the cell's label because the two can differ: 选择银行： opens
 * a sheet titled 请选择.
 */
async function choose(app: App, page: Page, cell: string, choice: string, title: string) {
  await app.screen.getByRole('button', { name: cell }).click()
  await sheetOf(page, title).getByRole('radio', { name: choice }).click()
  await sheetOf(page, title).getByRole('button', { name: '确定' }).click()
}

/**
 * Submits twice. The first press, with no bank chosen, has to be turned down with 请选择银行. The
 * second sends the filled form and leaves its confirmation dialog open, so the caller must answer
 * it.
 */
async function fillAccount(app: App, page: Page, number: string) {
  await choose(app, page, '结算方式：', '银行卡', '结算方式')
  await app.tap('提交审核')
  await expect(app.notice).toHaveText('请选择银行')
  await choose(app, page, '选择银行：', '江南银行', '请选择')
  await app.type(app.screen.getByPlaceholder('请输入银行卡号'), number)
  await app.type(app.screen.getByPlaceholder('请输入姓名'), '程立新')
  await app.tap('提交审核')
}

test('a merchant sells, asks for its money, is refused for a wrong number, files again and is paid once', async ({
  app,
  page,
  shop,
}) => {
  const place = shop.shops[0]!
  const my = place.merchants[0]!
  // Takes two orders that are not finished yet, so that finishing them has to raise the merchant's
  // count by exactly two.
  const sold = place.orders
    .filter(one => one.merch_id === my.shop_id && ['0', '1', '2'].includes(one.status))
    .slice(0, 2)
  expect(sold).toHaveLength(2)

  await app.open('/pages/merch/settlement/index', { as: 'merchant' })
  const due = app.screen.getByText(/^订单数：/).first()
  await expect(due).toHaveText(/\d/)
  // Cuts off the four characters of 订单数：, so 订单数：7 gives 7 and the check after the refresh expects
  // 订单数：9.
  const before = Number((await due.innerText()).slice(4))
  for (const order of sold) {
    // Both conditions read the status afresh, so an order that payOrder moves from 0 to 1 is also
    // sent in the same round. An order already at 2 goes straight to finishOrder.
    if (order.status === '0') payOrder(order)
    if (order.status === '1') sendOrder(order)
    finishOrder(order)
  }
  await app.tap('刷新')
  await expect(app.notice).toHaveText('刷新成功')
  await expect(due).toHaveText(`订单数：${before + 2}`)

  await app.tap('申请结算')
  await app.isOn('pages/merch/settlement/apply')
  // This short number is the wrong one that gets refused later. It is typed with spaces and
  // expected on the detail page without them, as 622202120201.
  await fillAccount(app, page, '6222 0212 0201')
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText(`您确定提交当前${before + 2}个订单的结算申请吗？`)
  // a long title breaks between words
  await expect(dialog.getByRole('heading').locator('wbr')).not.toHaveCount(0)
  // Keeps the sum the merchant agreed to as text, to find the same figure on the staff's refusal
  // page and on the form for filing again.
  const sum = (await dialog.innerText()).match(/可结算金额：([\d.]+)/)![1]!
  // the answer is lost, and one application is there
  const count = place.settlements.length
  shop.next('POST /shop/apps/merch/manage/withdraw/apply', 'lose')
  await app.answer('确定')
  await app.isOn('pages/merch/settlement/detail')
  expect(place.settlements).toHaveLength(count + 1)
  // A new application stands at the front of the list, so the first entry is the one just filed.
  const [first] = place.settlements
  await app.sees(sum, first!.withdraw_no, '622202120201')

  await app.open('/pages/apps/merch/index')
  const payouts = app.screen.locator('section', { hasText: '提现审核' })
  // Counted from the shop's data, since other applications may be waiting beside the new one.
  const waiting = place.settlements.filter(({ status }) => status === 0).length
  await expect(payouts.locator('.stat', { hasText: '待审核' })).toContainText(String(waiting))
  await payouts.locator('.stat', { hasText: '待审核' }).click()
  await app.tap(first!.withdraw_no)
  await app.tap('全部拒绝')
  await app.isOn('pages/apps/merch/settlement/refuse')
  await app.sees(my.name, `￥${sum}`, '银行卡')
  await app.screen.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请输入拒绝原因')
  // The percent sign, the ampersand and the spaces have a meaning of their own in URLs. The
  // merchant must read the very same text below, so a reason that is cut or decoded wrongly on its
  // way fails the test.
  await app.type(app.screen.getByPlaceholder('请填写拒绝原因'), '卡号 100% 有误 & 不全')
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.answer('确定')
  await app.isOn('pages/apps/merch/settlement/detail')
  await app.sees('已拒绝')
  await expect(app.screen.getByText('全部审核通过')).toBeHidden()

  await app.open(`/pages/merch/settlement/detail?id=${first!.id}`, { as: 'merchant' })
  await app.sees('拒绝理由：卡号 100% 有误 & 不全')
  await app.tap('重新提交')
  // Filing again keeps the sum of the refused application, so there is nothing to count and no 计算
  // to press.
  await app.sees(sum)
  await expect(app.screen.getByText('计算', { exact: true })).toBeHidden()
  await fillAccount(app, page, '6222021202011234567')
  await app.answer('确定')
  await app.isOn('pages/merch/settlement/detail')
  const [second] = place.settlements

  await app.open(`/pages/apps/merch/settlement/detail?id=${second!.id}`)
  await app.tap('全部审核通过')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  await app.tap('手动处理')
  // The text begins with the currency sign, which slice(1) takes off before the amount is looked
  // for on the page.
  const payout = await page.getByRole('dialog').locator('strong').innerText()
  // the answer is lost, and the money counts once
  shop.next('POST /shop/apps/merch/manage/withdraw/remit', 'lose')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  await app.sees('已打款', payout.slice(1))
  // One remit call together with status 2 shows that the page reported success after the lost
  // answer without paying a second time.
  expect(shop.calls.filter(({ route }) => route.endsWith('/withdraw/remit'))).toHaveLength(1)
  expect(second!.status).toBe(2)
})

test('a payout is the sum on the screen, and what a colleague has done is not done again', async ({
  app,
  page,
  shop,
}) => {
  const place = shop.shops[0]!
  // Status 1 without a log_status can still be paid. With withdraw_type 2 the payment passes
  // through 转账中 before it is 已打款; type 4 further down goes into a member's balance at once.
  const one = place.settlements.find(
    ({ payee, status, log_status }) => payee.withdraw_type === 2 && status === 1 && !log_status,
  )!
  const sheet = page.getByRole('dialog')
  const confirm = () => sheet.getByRole('button', { name: '确定' }).click()
  // Counts afresh whenever it is called. The match on the route's end leaves out remit-manual,
  // which is checked on its own at the end.
  const remits = () => shop.calls.filter(({ route }) => route.endsWith('/withdraw/remit')).length

  await app.open(`/pages/apps/merch/settlement/detail?id=${one.id}`)
  await app.tap('确认打款')
  const seen = await sheet.locator('strong').innerText()
  // a buyer gets money back meanwhile
  const order = place.orders.find(({ settlement_id }) => settlement_id === one.id)!
  // Money goes back without any units, which changes the settlement's sum while the open sheet
  // still shows the one kept in seen.
  giveBack(place, order, [{ line: order.order_goods[0]!, units: 0, amount: 500 }])
  // the page reads the new sum a while after the refusal: no other one slips under the finger
  const reading = 'GET /shop/apps/merch/manage/withdraw/detail'
  // The two outcomes are used up in order by the next reads of the detail: one is answered, the
  // following one is dropped. They are set before confirming, because confirming starts those
  // reads.
  shop.next(reading, 'answer')
  shop.next(reading, 'drop')
  await confirm()
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  // Waiting for the fourth read puts the checks below after the page has asked again. The sheet
  // must still show the old sum then; a second press is refused as well, and that refusal brings
  // the new sum into view.
  await expect.poll(() => shop.calls.filter(({ route }) => route === reading).length).toBe(4)
  await expect(app.notice).toBeHidden()
  await expect(sheet.locator('strong')).toHaveText(seen)
  await confirm()
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  await expect(sheet.locator('strong')).not.toHaveText(seen)
  expect(remits()).toBe(0)
  // The first press made with the new sum in view, and the first that leads to a remit request.
  await confirm()
  await app.sees('打款状态：转账中')
  await expect(app.screen.getByText('确认打款', { exact: true })).toBeHidden()
  await app.tap('更新打款状态')
  await expect(app.notice).toHaveText('刷新成功')
  await app.sees('已打款')
  expect(remits()).toBe(1)

  const running = place.settlements.find(({ log_status }) => log_status === 1)!
  await app.open(`/pages/apps/merch/settlement/detail?id=${running.id}`)
  await app.tap('手动确认打款')
  shop.next('POST /shop/apps/merch/manage/withdraw/remit', 'lose')
  await confirm()
  await expect(app.notice).toHaveText('操作成功')
  expect(running.status).toBe(2)

  const other = place.settlements.find(({ payee, status }) => payee.withdraw_type === 4 && status === 1)!
  const member = place.members.find(({ id }) => id === other.merchant.credit_member_id)!
  // The member object changes when the payout is booked, so the old balance is copied as a number
  // first. toBeCloseTo absorbs the rounding error of adding decimals.
  const balance = Number(member.balance)
  await app.open(`/pages/apps/merch/settlement/detail?id=${other.id}`)
  await app.tap('确认打款')
  const paid = Number((await sheet.locator('strong').innerText()).slice(1))
  await confirm()
  await app.sees('已打款')
  expect(Number(member.balance)).toBeCloseTo(balance + paid, 2)

  // Uses the same settlement again: status 1 makes it payable once more, and without a member
  // account 确认打款 ends in a message, which leaves 手动处理 as the way to go on.
  Object.assign(other, { status: 1 })
  other.merchant.credit_member_id = 0
  await app.open(`/pages/apps/merch/settlement/detail?id=${other.id}`)
  await app.tap('确认打款')
  await expect(page.getByRole('alertdialog')).toContainText('当前子商户未绑定“结算会员账户”')
  await app.answer('确定')
  await app.tap('手动处理')
  // The settlement is paid while the manual sheet is open. Confirming has to find that out before
  // anything is sent, so no remit-manual call may turn up.
  payOut(place, other)
  await confirm()
  await expect(app.notice).toHaveText('已经打款，无需再次操作')
  await expect(sheet).toBeHidden()
  await app.sees('已打款')
  expect(shop.calls.filter(({ route }) => route.endsWith('/remit-manual'))).toHaveLength(0)
})

test('a merchant files what it was asked about, by the filter that was counted', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const sent = (call: string) => shop.calls.filter(({ route }) => route.endsWith(`/withdraw/${call}`))
  await app.open('/pages/merch/settlement/apply', { as: 'merchant' })
  // what was chosen and not counted changes nothing
  await app.tap('上周')
  await fillAccount(app, page, '6222021202011234567')
  const dialog = page.getByRole('alertdialog')
  const asked = await dialog.innerText()
  // a buyer gets money back while the question is open
  const due = settleable(place, place.merchants[0]!, 1).find(one => !one.settled)!
  giveBack(place, due, [{ line: due.order_goods[0]!, units: 0, amount: 500 }])
  await app.answer('确定')
  await expect(app.notice).toHaveText('结算信息已变更，请核对后再提交')
  expect(sent('apply')).toHaveLength(0)

  await app.tap('提交审核')
  await expect(dialog).toContainText('可结算金额：')
  expect(await dialog.innerText()).not.toBe(asked)
  await app.answer('确定')
  await app.isOn('pages/merch/settlement/detail')
  expect(sent('apply')).toHaveLength(1)
  // The set folds equal values together, so a single count sent with a different filter would add
  // an element and fail. 上周 was tapped but never counted, so it must not show up here.
  expect(new Set(sent('order-info').map(({ query }) => query.time_search))).toEqual(new Set(['']))
})

test('each side is refused what is the other’s', async ({ app, shop }) => {
  const [, other] = shop.shops[0]!.merchants
  // Compares objects, not ids: a settlement refers to the same merchant object as the shop's list.
  const foreign = shop.shops[0]!.settlements.find(({ merchant }) => merchant === other)!
  await app.open(`/pages/merch/settlement/detail?id=${foreign.id}`, { as: 'merchant' })
  await expect(app.notice).toHaveText('结算单不存在')
  const own = shop.shops[0]!.settlements.find(({ merchant, status }) => merchant.uid && status === 0)!
  // The staff page does open for a merchant and shows the approval button. The refusal comes on
  // confirming, so the status is checked in the data too.
  await app.open(`/pages/apps/merch/settlement/detail?id=${own.id}`, { as: 'merchant' })
  await app.tap('全部审核通过')
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('您没有该操作的权限')
  expect(own.status).toBe(0)
  await app.open('/pages/merch/settlement/apply')
  await expect(app.notice).toHaveText('只有商户可以申请结算')
})

test('what was split is withdrawn once', async ({ app, shop }) => {
  // This is the shop's own array and not a copy, so its length at the end includes what the test
  // has added.
  const { splitWithdrawals: made } = shop.shops[0]!
  const count = made.length
  await app.open('/pages/merch/settlement/index', { as: 'merchant' })
  await app.tap('提现')
  await app.isOn('pages/apps/merch/withdraw/index')
  await expect(app.screen.getByText('电商收付通')).toBeHidden()
  await app.tap('提现')
  await app.sees('可提现金额(元)：', '865.20')
  const submit = app.screen.getByRole('button', { name: '确定' })
  await expect(submit).toBeDisabled()
  const amount = app.screen.getByPlaceholder('请输入金额')
  // 865.21 is one cent more than can be withdrawn; the other two are not valid amounts at all.
  for (const [typed, told] of [
    ['865.21', '不可大于可提现金额'],
    ['1.2.3', '请输入有效的提现金额'],
    ['-5', '请输入有效的提现金额'],
  ] as const) {
    await app.type(amount, typed)
    await submit.click()
    await expect(app.notice).toHaveText(told)
  }
  // a colleague withdraws too
  shop.shops[0]!.splitAccounts.find(({ available }) => available === 86520)!.available = 10000
  // Available sums are held in hundredths: 86520 is 865.20 and 10000 is 100.00. The page still
  // knows the old sum, so 865.20 gets past its limit, fails at the shop, and the page then shows
  // 100.00.
  await app.type(amount, '865.20')
  await submit.click()
  await expect(app.notice).toHaveText('申请失败，请重试')
  await app.sees('100.00')
  await app.type(amount, '100.00')
  shop.next('POST /shop/apps/merch/manage/withdraw/wechat-remit', 'lose')
  await submit.click()
  await app.isOn('pages/apps/merch/withdraw/detail')
  await app.sees('￥100.00', '已受理')
  await app.tap('点击刷新')
  await expect(app.notice).toHaveText('刷新成功')
  // One more entry in all: the failed attempt left none, and the lost answer did not lead to a
  // second.
  expect(made).toHaveLength(count + 1)
})
