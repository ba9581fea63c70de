/*
 * Sets the cashier pages in a browser against a second session of the same person, which changes
 * the same counter by calling the platform directly. Both share the shop's data: what
 * `till.collect` or `till.bind` does is there for the page's next request, while the page goes on
 * showing what it read before. The tests press a button on such a stale page and check the
 * message, the corrected page and the shop's own records of sales and money. Routes on the page
 * delay or abort its requests but leave the calls of `till` alone, since those don't pass through
 * the browser.
 */
import type { Page } from '@playwright/test'
import { counterCodes } from '../../demo/cashier/codes'
import { expect, test } from '../app'
import { atTill } from './till'

/**
 * Holds the method as well as the path, since `shop.next` takes its route in that form.
 */
const P = 'POST /shop/apps/checkstand/assistant'
const paying = '134567890123456781'

/** What the same person does on another phone, while a call of this one is on its way. */
const during = (page: Page, call: RegExp, act: () => Promise<unknown>) =>
  page.route(call, async route => route.continue(await act().then(() => ({}))), { times: 1 })

/** What the same person does on another phone goes through `till`. */
test('what is taken is what the page shows, though another phone sells too', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  await till.collect('30')
  await app.open('/pages/cashier/settlement')
  const due = app.screen.locator('.kx-page > .due .price-text')
  await expect(due).toHaveText('￥30.00')
  // The page's create request waits until the 50 is on the statement and goes on to the platform
  // afterwards, so the page asks to pay 30 when 80 is due. One request is caught; a later try goes
  // straight through.
  await during(page, /statements\/create$/, () => till.collect('50'))
  await app.tap('扫码')
  await expect(app.notice).toContainText('现在应收￥80.00')
  await expect(due).toHaveText('￥80.00')

  // the other one binds a member while the cash is being counted
  await app.tap(/^其他线下方式/)
  // This way of paying adds 2 percent: 80.00 × 1.02 = 81.60. Cash takes 1 percent off: 80.00 ×
  // 0.99 = 79.20.
  await expect(due).toHaveText('￥81.60')
  await app.tap(/^现金支付/)
  await expect(due).toHaveText('￥79.20')
  await app.screen.getByRole('button', { name: '付款' }).click()
  await page.getByPlaceholder('请输入收款金额').fill('100')
  const member = till.shop.members[0]!
  await till.bind(member.id)
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  // the page says for a moment that it is counting, too
  await expect(page.locator('.notice')).toContainText('结算单有变动')
  await app.sees(member.nickname)
  // Neither of the two refused payments may leave money or a paid order behind.
  expect([till.taken(), till.sold().length]).toEqual([0, 0])

  // it was sold there, and the next customer is being served
  await app.tap(/^其他线下方式/)
  await expect(due).toHaveText('￥81.60')
  // Empties the statement under the number it has at this moment, read from the shop and not from
  // the page.
  await till.ask('statements/del-statements', { statementsNo: till.shop.tills[0]!.sale.no, delMember: 1 })
  await app.screen.getByRole('button', { name: '付款' }).click()
  await expect(app.notice.filter({ hasText: '结算单无商品' })).toBeVisible()
  await app.isOn('pages/dashboard/index')
  expect(till.taken()).toBe(0)
  await app.open('/pages/cashier/settlement')
  await expect(app.notice.filter({ hasText: '结算单无商品' })).toBeVisible()
  await app.isOn('pages/dashboard/index')
})

test('a sum that rises while the member is verified is told before anybody pays it', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  const [member] = till.shop.members
  // With a balance of 30.00 the sums below are plain subtraction: 68 − 30 = 38 to pay, and once
  // another 20 are collected 88 − 30 = 58.
  Object.assign(member!, { balance: '30.00', level_id: 0 })
  await till.collect('68')
  await till.bind(member!.id)
  await app.open('/pages/cashier/settlement')
  await page.getByRole('switch', { name: '使用余额' }).click()
  await app.sees('￥38.00')
  const verify = async () => {
    await app.screen.getByRole('button', { name: '扫码' }).click()
    await page.getByRole('button', { name: '开始验证' }).click()
    await app.scan(`VIP${member!.id}`)
  }
  await during(page, /get-member-validate/, () => till.collect('20'))
  await verify()
  await expect(app.notice).toHaveText('结算单有变动，现在应收￥58.00，请核对后再收款')
  await app.sees('￥58.00')
})

test('nothing is paid with choices that the amount shown lacks', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  const [member] = till.shop.members
  Object.assign(member!, { balance: '30.00', level_id: 0 })
  await till.collect('100')
  await app.open('/pages/cashier/index')
  const settle = () => app.tap(/^结算\(/)
  const due = app.screen.locator('.kx-page > .due .price-text')
  const pay = app.screen.getByRole('button', { name: '付款' })
  await settle()
  await app.tap(/^其他线下方式/)
  await expect(due).toHaveText('￥102.00')
  // a tap that waits for a second one is dropped by another choice
  await pay.click()
  await app.tap('减 5 元')
  // The discount comes off before the 2 percent are added: (100 − 5) × 1.02 = 96.90, not 102 − 5 =
  // 97.00.
  await expect(due).toHaveText('￥96.90')
  // The second tap changes the choice of discount, but the confirm that should bring the matching
  // amount fails. Paying then has to lead back to the cashier page with nothing taken.
  shop.next(`${P}/statements/confirm`, { body: { error: 1, message: '系统繁忙' } })
  await app.tap('减 5 元')
  await expect(app.notice).toHaveText('系统繁忙')
  await pay.click()
  await app.isOn('pages/cashier/index')
  expect(till.taken()).toBe(0)

  // a way of paying that isn't used neither adds nor takes off, and counts again when it is
  await settle()
  await app.tap(/^其他线下方式/)
  await app.tap('自定义')
  await page.getByPlaceholder('请输入自定义优惠金额').fill('100')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  // 100 off 100 leaves nothing for the 2 percent to be added to. Tapping the choice again takes it
  // back, and the sum is 102.00 once more.
  await expect(due).toHaveText('￥0.00')
  await app.tap('自定义')
  await expect(due).toHaveText('￥102.00')
})

test('on a slow line goods reach the statement before it is put aside or settled', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  // At least 5 in stock, so that running out can't be what stops one of the two scans.
  for (const goods of till.shop.goods) goods.stock = Math.max(goods.stock, 5)
  const coffee = counterCodes(till.shop)[0]!.code
  // These calls take 700 ms longer while the taps follow at once, so 挂单 or 结算 is tapped with the
  // scanned goods still on their way.
  await page.route(/statements\/(add-goods|confirm)|get-status|get-productsn-list/, async route => {
    await new Promise(resolve => setTimeout(resolve, 700))
    await route.continue()
  })
  await app.open('/pages/cashier/index')
  await app.sees('暂无商品')
  // The first round puts the statement aside, the second settles a new one with the same coffee.
  // If the end overtook the adding, the first statement would be empty or its coffee would turn up
  // in the second.
  for (const end of ['挂单', /^结算\(/]) {
    await app.tap('扫码添加商品')
    await app.scan(coffee)
    await app.tap(end)
  }
  await app.isOn('pages/cashier/settlement')
  expect(till.shop.tills[0]!.held.map(held => held.lines.length)).toEqual([1])
  await expect(app.screen.locator('.kx-page > .due .price-text')).toHaveText('￥78.00')
})

test('the sold customer leaves the counter before the next one is served, whatever the line does', async ({
  app,
  shop,
}) => {
  const till = await atTill(shop)
  await till.collect('10')
  await till.bind(till.shop.members[0]!.id)
  await app.open('/pages/cashier/index')
  await app.tap(/^结算\(/)
  await app.tap('扫码')
  // The call that lets the member go fails this once. The page for the next customer must still
  // come up without a member and without goods.
  shop.next(`${P}/statements/del-statmember`, 'drop')
  await app.scan(paying)
  await app.isOn('pages/cashier/reward')
  await app.screen.getByRole('button', { name: /^继续收款/ }).click()
  await app.isOn('pages/cashier/index')
  await app.sees('散客', '暂无商品')
  // the success page, opened once more, is about the customer before
  await till.bind(till.shop.members[1]!.id)
  await app.page.evaluate(id => (location.hash = `#/pages/cashier/reward?id=${id}`), till.sold()[0]!.id)
  await app.sees('收款成功')
  // Gives a call of the reopened page time to reach the platform; without the pause the check of
  // the member could pass too early.
  await app.page.waitForTimeout(300)
  expect(till.shop.tills[0]!.member_id).toBe(till.shop.members[1]!.id)
})

test('a recharge is for the member on the page, though another phone serves the next one', async ({
  app,
  page,
  shop,
}) => {
  const till = await atTill(shop)
  const [first, second] = till.shop.members
  await till.bind(first!.id)
  await app.open('/pages/cashier/recharge?type=1')
  await app.sees(first!.nickname)
  await app.type(page.getByPlaceholder('请输入充值金额'), 200)
  await app.tap('其他线下方式')
  // The member changes after the page has sent the recharge and before the platform gets it, so
  // the request still speaks for the first one.
  await during(page, /balance\/recharge$/, () => till.bind(second!.id))
  await app.screen.getByRole('button', { name: '付款' }).click()
  await expect(app.notice.last()).toContainText(`会员已换成“${second!.nickname}”`)
  await app.sees(second!.nickname)
  // The payment that was begun ends as cancelled and is not left open.
  expect([till.taken(), till.shop.payments.map(({ state }) => state)]).toEqual([0, ['cancelled']])
})

test('points and cards are for the member on the page, at the price on the page', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  const [first, second] = till.shop.members
  for (const member of [first!, second!]) Object.assign(member, { credit: 0, card: undefined, balance: '500.00' })
  await till.bind(first!.id)
  await app.open('/pages/cashier/recharge?type=2')
  await app.sees(first!.nickname)
  // The page isn't told of this, so its first try still means the first member. After the refusal
  // it shows the second, and the same tap, with the 500 still typed in, is for that one.
  await till.bind(second!.id)
  await page.getByPlaceholder('请输入充值金额').fill('500')
  await app.tap('确认充值')
  await expect(app.notice).toContainText(`会员已换成“${second!.nickname}”`)
  await app.sees(second!.nickname)
  expect([first!.credit, second!.credit]).toEqual([0, 0])
  // what could not be read afterwards takes nothing away from the success
  await page.route(/get-member-info/, route => (second!.credit ? route.abort() : route.continue()))
  await app.tap('确认充值')
  await expect(app.notice).toHaveText('充值成功')
  // An error message from the aborted read would have replaced the success by now.
  await page.waitForTimeout(600)
  await expect(app.notice).toHaveText('充值成功')
  expect([first!.credit, second!.credit]).toEqual([0, 500])
  await page.unroute(/get-member-info/)
  // on a slow line the page reads that once more while the next ones are being booked
  let asked = 0
  // The first read waits until a second one has been asked for. If the page stopped asking again,
  // the poll would run out and the read would not go on.
  await page.route(/get-member-info/, async route => {
    asked++
    await expect.poll(() => asked).toBeGreaterThan(1)
    await route.continue()
  })
  await app.type(page.getByPlaceholder('请输入充值金额'), 100)
  await app.tap('确认充值')
  await expect.poll(() => second!.credit).toBe(600)

  await app.open('/pages/cashier/card')
  await app.tap('365天')
  await app.tap('余额支付')
  const option = till.shop.memberCards[0]!.option.find(one => Number(one.days) === 365)!
  const price = Number(option.price)
  // The price rises while the page still shows the old one. The dialog has to name both sums
  // before the balance is touched.
  option.price = String(price + 2)
  const pay = app.screen.getByRole('button', { name: '付款' })
  await pay.click()
  await expect(page.getByRole('alertdialog')).toContainText(`应收金额是￥${price + 2}.00，不是￥${price}`)
  await app.answer('取消')
  await expect(app.notice.last()).toHaveText('取消支付')
  expect([second!.card, second!.balance]).toEqual([undefined, '500.00'])
  await pay.click()
  await app.sees('已开通会员卡')
  // The second try pays the raised price: 500.00 − (price + 2) = 498 − price. The cancelled one
  // cost nothing.
  expect(second!.balance).toBe((498 - price).toFixed(2))
})

test('what became of a gift is told of its own member, whoever is served by then', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  const [first, second] = till.shop.members
  Object.assign(first!, { credit: 0 })
  await till.bind(first!.id)
  await app.open('/pages/cashier/recharge?type=2')
  await app.sees(first!.nickname)
  await app.type(page.getByPlaceholder('请输入充值金额'), 500)
  // The points are booked but the answer is lost, and with `get-member` aborted the page can't
  // find out either. It has to remember the gift, and whose it was, until the route is lifted.
  shop.next('POST /shop/apps/checkstand/assistant/service/credit/recharge', 'lose')
  await page.route(/get-member$/, route => route.abort())
  await app.tap('确认充值')
  await app.answer('稍后')
  await till.bind(second!.id)
  await page.unroute(/get-member$/)
  await expect(app.notice).toHaveText(`上次的会员 ${first!.id} 的“积分 +500”已经成功`, app.search)
  await app.sees(second!.nickname)
  expect(first!.credit).toBe(500)

  // of what is chosen only what was given goes
  await till.bind(first!.id)
  await app.open('/pages/cashier/coupon')
  await app.tap('满百立减券')
  shop.next('POST /shop/apps/checkstand/assistant/service/coupon/send', 'lose')
  await page.route(/get-member$/, route => route.abort())
  await app.tap('立即赠送（1张）')
  await app.answer('稍后')
  // One more is chosen while the fate of the first is open. When that one turns out to be given it
  // leaves the choice, and the button for the second member counts the remaining 1.
  await page.getByLabel('增加').first().click()
  await app.tap(first!.nickname)
  await app.tap('退出会员')
  await app.sees('请选择会员')
  await till.bind(second!.id)
  await page.unroute(/get-member$/)
  await expect(app.notice).toHaveText(`上次的会员 ${first!.id} 的“赠送优惠券 1张”已经成功`, app.search)
  await app.sees(second!.nickname, '立即赠送（1张）')
})
