/*
 * Follows payments at the counter from the settlement page to the platform's books, in cash, by
 * payment code, from a balance and through the shop's code. The statement is mostly prepared
 * directly on the till, then the page is opened and paid on. Answers get lost, cancels are refused
 * and the app is restarted midway. After that the tests compare the orders sold with the money
 * taken, so a payment that was lost or made twice would show.
 */
import type { App } from '../app'
import { expect, test } from '../app'
import { atTill } from './till'

/**
 * A payment with the first code goes through by itself; one with the second stays open until it is
 * cancelled or a test sets looks on it.
 */
const paying = '134567890123456781'
const never = '134567890123456789'

async function typeCode(app: App, code: string) {
  await app.screen.getByRole('button', { name: '输入付款码' }).click()
  const sheet = app.page.getByRole('dialog', { name: '输入付款码' })
  await sheet.getByPlaceholder('请输入18位付款码').fill(code)
  await sheet.getByRole('button', { name: '确定' }).click()
}

test('a settlement follows the choices, and what was agreed is paid and spent once', async ({ app, shop }) => {
  const till = await atTill(shop)
  // Plain goods without options need no choice, and there have to be enough for the two that are
  // bought.
  const goods = till.shop.goods.find(one => one.type === 1 && !one.options.length && one.stock > 5)!
  const member = till.shop.members.find(one => one.id)!
  // Fixed figures, as the deductions below depend on them: the credit is worth 10.00 and the
  // balance covers 20.00.
  Object.assign(member, { balance: '20.00', credit: 1000, level_id: 0, is_black: 0, balance_freeze: 0 })
  await till.ask('statements/add-goods', { goodsId: goods.id, optionId: '', num: 2, isChangeGoods: 0 })
  await till.collect('100.10')
  await till.bind(member.id)
  const stock = goods.stock
  // At a price of 10.00 this would be 120.10. The coupon makes it 115.10, the credit 105.10 and
  // the balance 85.10 still due.
  const whole = Number(goods.price) * 2 + 100.1

  await app.open('/pages/cashier/settlement')
  const due = app.screen.locator('.due .price-text')
  const shows = (amount: number) => expect(due).toHaveText(`￥${amount.toFixed(2)}`)
  await shows(whole)
  await app.tap('减 5 元')
  await shows(whole - 5)
  await app.screen.getByRole('switch', { name: '积分抵扣' }).click()
  await shows(whole - 15)
  await app.screen.getByRole('switch', { name: '使用余额' }).click()
  await shows(whole - 35)
  // The discount is 15.00, from coupon and credit; the balance is the member's own money and is
  // shown apart.
  await app.sees('(-￥20.00)', '已优惠￥-15.00')

  // the member's own money needs the member
  await app.screen.getByRole('button', { name: '扫码' }).click()
  await app.page.getByRole('button', { name: '开始验证' }).click()
  await app.scan(`VIP${member.id}`)
  await expect(app.notice).toHaveText('验证成功')
  await app.screen.getByRole('button', { name: '扫码' }).click()
  await app.scan(paying)
  await app.isOn('pages/cashier/reward')
  await app.sees('收款成功')

  const [order, ...others] = till.sold()
  expect(others).toEqual([])
  // The order's price takes off the discounts but not the balance, which counts as paid.
  expect(order).toMatchObject({ pay_price: (whole - 15).toFixed(2), pay_type_text: '微信支付' })
  expect(till.shop.goods.find(one => one.id === goods.id)!.stock).toBe(stock - 2)
  expect(member.balance).toBe('0.00')
  // The 20.00 from the balance is part of the takings too. Both sides are rounded to cents, as
  // sums of fractions may differ in the last digits.
  expect(till.taken().toFixed(2)).toBe((whole - 15).toFixed(2))
  expect(till.shop.tills[0]!.sale.lines).toEqual([])
  // Polled because the member may be let go a moment after the lines are gone.
  await expect.poll(() => till.shop.tills[0]!.member_id).toBe(0)
})

test('cash is counted, its change is handed back, and the next customer comes by itself', async ({ app, shop }) => {
  const till = await atTill(shop)
  await till.collect('88.50')
  await app.open()
  await app.sees('交接班')
  // Changing the hash keeps the app running with its start page behind it, and that is where it
  // returns in the end.
  await app.page.evaluate(() => (location.hash = '#/pages/cashier/settlement'))
  await app.tap('现金支付(立减-1%)')
  // 1% off 88.50 leaves 87.615, rounded to 87.62.
  await expect(app.screen.locator('.due')).toContainText('￥87.62')
  await app.screen.getByRole('button', { name: '付款' }).click()
  const sheet = app.page.getByRole('dialog', { name: '现金支付' })
  const field = sheet.getByPlaceholder('请输入收款金额')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请输入收款金额')
  // Two cents too little, so the sheet refuses it and stays open for the next amount.
  await field.fill('87.6')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('收款金额不能少于支付金额')
  await field.fill('100')
  // the answer is lost, the money is not
  shop.next('POST /shop/apps/checkstand/assistant/pay/index', 'lose')
  await sheet.getByRole('button', { name: '确定' }).click()
  const change = app.page.getByRole('dialog', { name: '支付成功' })
  // 100.00 less 87.62; the change is told although the answer to the payment never came.
  await expect(change).toContainText('￥12.38')
  // The reward page has to manage without this answer and still go on to the next customer.
  shop.next('GET /shop/apps/checkstand/assistant/pay/pay-success', 'drop')
  await change.getByRole('button', { name: '关闭' }).click()
  // Nobody taps the button here: the app must leave the page by itself.
  await app.sees('继续收款（')
  await app.isOn('pages/dashboard/index')
  // One order and one taking, so the lost answer did not lead to a second payment.
  expect(till.sold()).toHaveLength(1)
  expect(till.taken()).toBe(87.62)
})

test('a payment that was open when the app closed is told when the counter opens again', async ({ app, shop }) => {
  const till = await atTill(shop)
  await till.collect('30')
  await app.open('/pages/cashier/settlement')
  await typeCode(app, never)
  await app.sees('等待客户付款')
  // the back key calls it off, and no one leaves it behind unseen
  await app.page.goBack()
  await expect(app.notice.last()).toHaveText('取消支付')
  await app.isOn('pages/cashier/settlement')

  await typeCode(app, paying)
  await app.sees('等待客户付款')
  // The app has to remember an open payment across a restart, but the customer's code must not be
  // left in its storage.
  expect(await app.page.evaluate(() => JSON.stringify(localStorage))).not.toContain(paying)
  // The blank page in between makes the app start anew, where a mere change of the hash would not.
  await app.page.goto('about:blank')
  await app.page.goto(`${app.url}/#/pages/cashier/settlement`)
  await expect(app.page.getByRole('alertdialog')).toContainText('刚才的收款已到账：￥30.00')
  await app.answer('确定')
  await app.isOn('pages/cashier/reward')
  expect(till.sold()).toHaveLength(1)
  expect(till.taken()).toBe(30)

  await till.collect('50.5')
  await app.open('/pages/cashier/settlement')
  await app.tap('现金支付(立减-1%)')
  await app.screen.getByRole('button', { name: '付款' }).click()
  await app.page.getByPlaceholder('请输入收款金额').fill('100')
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  const change = app.page.getByRole('dialog', { name: '支付成功' })
  // The change comes right after the heading, with no word about an earlier payment, as this one
  // is still the clerk's current business.
  await expect(change).toContainText(/^支付成功\s*找零/)
  await app.page.goto('about:blank')
  await app.page.goto(`${app.url}/#/pages/cashier/index`)
  // After the restart the same sheet names the payment it belongs to. 1% off 50.50 is 49.995,
  // rounded to 50.
  await expect(change).toContainText('刚才的收款 ￥50')
})

test('whoever scans the shop’s code pays before the cancel, or not at all', async ({ app, shop, context }) => {
  const till = await atTill(shop)
  await till.collect('45.60')
  await app.open('/pages/cashier/settlement')
  await app.tap('出示收款码')
  const customer = await context.newPage()
  /** What the customer's phone opens from the code on the clerk's. */
  async function scan() {
    await app.screen.getByRole('button', { name: '出示二维码' }).click()
    const code = app.page.getByRole('img', { name: '收款码' })
    await expect(code).toBeVisible()
    const source = decodeURIComponent((await code.getAttribute('src'))!)
    await customer.goto(/qr-(.+)\.svg/.exec(source)![1]!)
  }
  await scan()
  // Closing the sheet with the code cancels the payment, while the customer's page from it is
  // still open.
  await app.page.getByRole('dialog', { name: '收款码' }).getByRole('button', { name: '关闭' }).click()
  await expect(app.notice).toHaveText('取消支付')
  await customer.getByRole('button', { name: '确认付款' }).click()
  // The customer confirms too late and is told that nothing was taken; the takings agree.
  await expect(customer.getByText('没有扣款')).toBeVisible()
  expect(till.taken()).toBe(0)

  // The cancelled payment leaves the statement as it was, so a fresh code can be shown and paid.
  await scan()
  await customer.getByRole('button', { name: '确认付款' }).click()
  await expect(customer.getByText('付款成功')).toBeVisible()
  await app.isOn('pages/cashier/reward')
  expect(till.sold()).toHaveLength(1)
  expect(till.taken()).toBe(45.6)
})

test('a member pays from the balance alone, or with the own phone, and stays bound when the counter is theirs', async ({
  app,
  page,
  shop,
  context,
}) => {
  const till = await atTill(shop)
  const [member] = till.shop.members
  Object.assign(member!, { balance: '50.00', credit: 0, level_id: 0 })
  // Starting from the member's own page is what binds the member to the sale, without any choosing
  // at the counter.
  await app.open(`/pages/member/detail?id=${member!.id}`)
  /** The sheet for an amount is open. */
  async function settle(amount: string) {
    await page.getByRole('dialog').getByPlaceholder('请输入收款金额').fill(amount)
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await app.tap('结算(1件)')
  }
  await app.screen.getByRole('button', { name: '直接收款' }).click()
  await settle('30')
  await page.getByRole('switch', { name: '使用余额' }).click()
  // The balance of 50.00 covers the 30.00, so there is nothing left to choose another way of
  // paying for.
  await expect(app.screen.getByText('请选择支付方式')).toBeHidden()
  await app.tap('结账')
  await page.getByRole('button', { name: '开始验证' }).click()
  await app.scan(`VIP${member!.id}`)
  await expect(app.notice).toHaveText('验证成功')
  // The first tap only led to the check of the member; the payment itself needs a second one.
  await app.tap('结账')
  await app.isOn('pages/cashier/reward')
  expect(member!.balance).toBe('20.00')
  // The app comes back by itself, and the member is still bound for the next sale.
  await app.isOn('pages/cashier/index')
  await app.sees(member!.nickname)

  await app.screen.getByRole('button', { name: '直接收款' }).first().click()
  await settle('18.8')
  await app.tap('会员自主扫码支付')
  await app.screen.getByRole('button', { name: '出示二维码' }).click()
  const code = page.getByRole('img', { name: '会员自主支付' })
  const customer = await context.newPage()
  // The address to pay at is taken out of the picture's decoded source, as a phone would read it
  // from the code.
  await customer.goto(/qr-(.+)\.svg/.exec(decodeURIComponent((await code.getAttribute('src'))!))![1]!)
  await customer.getByRole('button', { name: '确认付款' }).click()
  await app.isOn('pages/cashier/reward')
  expect(till.sold().map(order => [order.pay_price, order.pay_type_text])).toEqual([
    ['30.00', '余额支付'],
    ['18.80', '微信支付'],
  ])
  // 30.00 from the balance and 18.80 from the customer's phone.
  expect(till.taken()).toBe(48.8)
})

test('whoever waits on a dead line can leave, and the next customer keeps the name and the price', async ({
  app,
  page,
  shop,
}) => {
  const till = await atTill(shop)
  const [first, second] = till.shop.members
  await till.collect('30')
  await till.bind(first!.id)
  await app.open('/pages/cashier/index')
  await app.tap(/^结算\(/)
  // Cuts off the questions about the payment and its cancel, but not the payment, so the platform
  // can take money the page does not hear of.
  await page.route(/get-status|cancel-order/, route => route.abort())
  await typeCode(app, paying)
  await expect(app.notice.first()).toContainText('网络异常，恢复后会告诉您是否到账')
  await app.screen.getByRole('button', { name: '取消支付' }).click()
  // The cancel could not get through; the button must become usable again and not keep the clerk
  // waiting.
  await expect(app.screen.getByRole('button', { name: '取消支付' })).toBeEnabled()
  await page.goBack()
  await app.isOn('pages/cashier/index')
  // the money had come, and another phone serves the next one already
  await till.bind(second!.id)
  // The payment can now go through, and the line is restored after it, so the next query finds the
  // money.
  till.shop.payments.at(-1)!.looks = 1
  await page.unroute(/get-status|cancel-order/)
  await expect(page.getByRole('alertdialog')).toContainText('刚才的收款已到账：￥30.00')
  await app.answer('确定')
  await app.screen.getByRole('button', { name: /^继续收款/ }).click()
  // The paid statement is emptied, but the member bound in the meantime stays: finishing the old
  // sale must not clear the new customer.
  await app.sees(second!.nickname, '暂无商品')
  expect(till.shop.tills[0]!.member_id).toBe(second!.id)
})

test('money that nobody waited for any more is told after a restart, too', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  await till.collect('30')
  await app.open('/pages/cashier/index')
  await app.tap(/^结算\(/)
  await typeCode(app, never)
  const cancel = app.screen.getByRole('button', { name: '取消支付' })
  // Two refused cancels, each shown with its own message, before the clerk is offered to stop
  // waiting.
  for (const message of ['请稍后', '请稍后重试']) {
    shop.next('POST /shop/apps/checkstand/assistant/statements/cancel-order', { body: { error: 1, message } })
    await cancel.click()
    await expect(app.notice.last()).toHaveText(message)
  }
  await app.answer('不再等待')
  await expect(cancel).toBeHidden()
  await page.goto('about:blank')
  await page.goto(`${app.url}/#/pages/cashier/index`)
  // Giving up the wait does not touch the statement, which is still there after the restart.
  await app.sees('结算(1件)')
  await app.tap('挂单')
  await app.sees('取单(1)')
  // The money comes when its statement has already been put aside.
  till.shop.payments.at(-1)!.looks = 1
  await expect(page.getByRole('alertdialog')).toContainText('刚才没有等到的收款已到账：￥30.00')
  await app.answer('确定')
  // The late payment settles the statement put aside, so it is no longer there to be fetched and
  // paid again.
  await app.sees('暂无商品', '取单(0)')
})
