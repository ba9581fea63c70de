/*
 * Drives the commission pages, and at the end the gift cards of a member, in a browser against a
 * demo shop whose objects the test process holds itself. A test picks its people and withdrawals
 * straight from shop.shops, acts through the app, and then compares the screen with the same
 * objects. Changing such an object in the middle of a test plays the colleague who works at the
 * same time. An outcome queued with shop.next has to stand before the tap that sends its request;
 * 'lose' lets the shop do the work and withholds the answer.
 */
import type { Locator } from '@playwright/test'
import { dueTo, withdrawCommission } from '../../demo/marketing/withdrawals'

import { enterOrder } from '../../demo/order/books'
import { createLine, finishOrder, payOrder, placeOrder, sendOrder } from '../../demo/order/order'
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * Matches any article that contains the text, so callers pass something that tells one card from
 * the others, such as a mobile or a number. A count of 0 then means that the card has left the
 * list.
 */
const cardOf = (app: App, text: string): Locator => app.screen.locator('article', { hasText: text })
/**
 * Written as method and path, the form in which shop.next takes a route and shop.calls records it;
 * the tests use it for both.
 */
const remit = 'POST /shop/apps/commission/manage/apply/remit'

test('a distributor is accepted, earns with the order of a customer, and is paid once', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const seller = place.members.findLast(one => one.agent?.status === 0)!
  // The buyer is no distributor but already has a parent, since agent_id is not 0. The second part
  // of the test therefore replaces a parent and does not merely set a first one.
  const buyer = place.members.find(one => !one.agent && one.agent_id)!

  await app.open('/pages/apps/commission/index')
  await app.screen.getByRole('button', { name: '待审核(人)' }).click()
  await app.isOn('pages/apps/commission/agent/check')
  // The approval takes effect although its answer never arrives. The page still has to report
  // success and drop the card, and the status has to end at 1.
  shop.next('POST /shop/apps/commission/manage/agent/change-status', 'lose')
  await cardOf(app, seller.mobile).getByText('审核通过').click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  await expect(cardOf(app, seller.mobile)).toHaveCount(0)
  expect(seller.agent?.status).toBe(1)

  await app.open(`/pages/member/detail?id=${buyer.id}`)
  await app.tap('上级分销商')
  await app.isOn('pages/apps/commission/agent-select')
  // Confirming before anything else was chosen is answered with a notice, and the page stays open
  // for the choice that follows.
  await app.tap('确定修改')
  await expect(app.notice).toHaveText('未做修改')
  await cardOf(app, seller.nickname).click()
  // A search without results removes the chosen card from view. The choice itself must outlive
  // that, which the question proves by naming the seller while no card is there.
  await app.screen.getByRole('textbox').fill('没有这个人')
  await app.screen.getByRole('textbox').press('Enter')
  await expect(cardOf(app, seller.nickname)).toHaveCount(0)
  await app.tap('确定修改')
  await expect(page.getByRole('alertdialog')).toContainText(`修改为：${seller.nickname} ${seller.mobile}`)
  await app.answer('确定')
  await app.isOn('pages/member/detail')
  await app.sees(seller.nickname)

  const goods = place.goods.find(one => one.type === 1 && !one.merch)!
  // The order is made on the demo objects, without the browser. It comes after the change of
  // parent, so that the commission of this buyer's order falls to the seller, and it runs through
  // entered, paid, sent and finished in that order before the amount due is asked for.
  const order = placeOrder(place, [createLine(place, goods, 2)], { member_id: buyer.id })
  enterOrder(place, order)
  payOrder(order)
  sendOrder(order)
  finishOrder(order)
  // dueTo counts in hundredths: 1234 becomes the text '12.34', the form in which a withdrawal
  // takes its amount.
  const amount = (dueTo(place, seller) / 100).toFixed(2)
  // One hundredth more than is due must throw. The exact amount is asked for right afterwards, so
  // the refused attempt may not have used up anything.
  expect(() => withdrawCommission(place, seller.id, { type: '0', amount: String(Number(amount) + 0.01) })).toThrow()
  const one = withdrawCommission(place, seller.id, { type: '0', amount })

  // Read after the request and before the payment, so that the difference at the end is the
  // payment alone.
  const balance = Number(seller.balance)
  await app.open('/pages/apps/commission/apply/list')
  await app.tap(one.apply_no)
  await app.tap('审核通过')
  await app.answer('确定')
  await app.tap('打款')
  // The payment is carried out and its answer lost. A page that simply paid again would add the
  // amount twice, which the balance below would show.
  shop.next(remit, 'lose')
  await expect(page.getByRole('alertdialog')).toContainText('确认打款给此用户吗？')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  await app.sees('已打款')
  // Without exact the text would also match '已打款', which is on the screen by now.
  await expect(app.screen.getByText('打款', { exact: true })).toBeHidden()
  // Compared as numbers to two decimals, because adding decimal fractions can leave a tiny
  // remainder: 100 and 12.34 have to give 112.34, and 124.68 would mean two payments.
  expect(Number(seller.balance)).toBeCloseTo(balance + Number(amount), 2)

  // the list behind waits for it no more
  await page.goBack()
  await app.isOn('pages/apps/commission/apply/list')
  await expect(cardOf(app, one.apply_no)).toHaveCount(0)
})

test('only the sum and the account on the screen are paid', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  // Status '1' is a withdrawal that waits for its payment, and type '2' one that goes to an Alipay
  // account.
  const one = place.commissionWithdrawals.find(({ status, type }) => status === '1' && type === '2')!
  await app.open(`/pages/apps/commission/apply/detail?id=${one.id}`)
  await app.sees(one.account.alipay!)
  // The account changes after the page has shown it. The question below still names the old one,
  // so confirming it agrees to something that is no longer true.
  one.account = { ...one.account, alipay: 'other@demo.test' }
  await app.tap('打款')
  await expect(page.getByRole('alertdialog')).toContainText('支付宝账号：fenxiao@demo.test')
  await app.answer('确定')
  await expect(app.notice).toHaveText('打款信息已变更，请核对后再打款')
  await app.sees('other@demo.test')
  // The change has to be noticed before money is asked for: no payment request may have gone out
  // at all, not even one that the shop refused.
  expect(shop.calls.filter(({ route }) => route === remit)).toEqual([])

  // The new account is on the screen now, so the same two steps go through and the status moves
  // from '1' to '2'.
  await app.tap('打款')
  await app.answer('确定')
  await app.sees('已打款')
  expect(one.status).toBe('2')

  // what was paid by hand moves no money
  const byHand = place.commissionWithdrawals.find(({ status, type }) => status === '1' && type === '0')!
  const member = place.members.find(({ id }) => id === byHand.member_id)!
  // Copies the balance as it is now. Comparing member.balance with itself afterwards would prove
  // nothing.
  const { balance } = member
  await app.open(`/pages/apps/commission/apply/detail?id=${byHand.id}`)
  await app.tap('手动处理')
  await app.answer('确定')
  await app.sees('已打款')
  expect([byHand.status, member.balance]).toEqual(['2', balance])
})

test('applicants are refused or deleted, and a withdrawal goes back to its review and is refused', async ({
  app,
  shop,
}) => {
  const { members, commissionWithdrawals } = shop.shops[0]!
  // The first two applicants, one for each way of turning somebody down; both must exist, or the
  // assertions in the loop fail.
  const [refused, deleted] = members.filter(one => one.agent?.status === 0)
  await app.open('/pages/apps/commission/agent/check')
  // With as const each entry stays a pair of member and button text. Otherwise both places would
  // have the type of either, and member.mobile would not compile.
  for (const [member, button] of [
    [refused!, '拒绝'],
    [deleted!, '删除'],
  ] as const) {
    await cardOf(app, member.mobile).getByText(button).click()
    await app.answer('确定')
    await expect(cardOf(app, member.mobile)).toHaveCount(0)
  }
  // A refused applicant keeps the record with status -1, while a deleted one has no agent record
  // left.
  expect([refused!.agent?.status, deleted!.agent]).toEqual([-1, undefined])

  const one = commissionWithdrawals.find(({ status, type }) => status === '1' && type === '3')!
  await app.open(`/pages/apps/commission/apply/detail?id=${one.id}`)
  // Type '3' cannot be paid from this page, so the button is disabled. The withdrawal first goes
  // back to waiting for judgement, and only then can it be refused, which ends at '-1'.
  await expect(app.screen.getByRole('button', { name: '打款' })).toBeDisabled()
  await app.tap('重新审核')
  await app.answer('确定')
  await app.tap('拒绝')
  await app.answer('确定')
  await app.sees('无效时间：')
  expect(one.status).toBe('-1')
})

test('whoever judges one after the other loses no tap when an earlier one leaves the list', async ({
  app,
  page,
  shop,
}) => {
  const agent = { status: 0, level_id: 1, apply_time: '2027-01-01 10:00:00', become_time: '', not_auto_update: 0 }
  // Ten more applicants, indexes 48 to 57, make the list long enough to scroll. Each gets a copy
  // of its own; with one shared object, refusing the first would refuse them all.
  for (const member of shop.shops[0]!.members.slice(48, 58)) member.agent = { ...agent }
  await app.open('/pages/apps/commission/agent/check')
  const refusals = app.screen.getByRole('button', { name: '拒绝' })
  await refusals.first().waitFor()
  // Counted on the screen and not in the shop, since the list need not have loaded everybody.
  const count = await refusals.count()
  let answer = () => {}
  // Holds back the next reading of the list until answer() is called. It is set up after the first
  // reading, so it catches the one that follows the refusal, and times: 1 lets later readings
  // pass.
  await page.route('**/agent/check-list*', route => void (answer = () => void route.continue()), { times: 1 })
  await refusals.first().click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  // the first one is out of sight
  const tap = await app.finger(refusals.nth(7))
  // The tap on the eighth button was prepared before this and is carried out after it, so the list
  // loses a row in between. An open question at the end proves that the tap still met a button.
  answer()
  await expect(refusals).toHaveCount(count - 1)
  await page.waitForTimeout(100)
  await tap()
  await expect(page.getByRole('alertdialog')).toBeVisible()
})

test('nobody is given one of their own customers as parent', async ({ app, shop }) => {
  const { members } = shop.shops[0]!
  const sellers = members.filter(one => one.agent?.status === 1)
  // Three related sellers are needed: one with a parent and a child, that child, and another child
  // of the same parent. The last may be chosen at first, because it is not below the one being
  // changed.
  const above = sellers.find(one => sellers.some(other => other.agent_id === one.id) && one.agent_id)!
  const child = sellers.find(one => one.agent_id === above.id)!
  const other = sellers.find(one => one !== above && one.id !== above.agent_id && one.agent_id === above.agent_id)!
  const before = above.agent_id!

  await app.open(`/pages/apps/commission/agent-select?member_id=${above.id}&agent_id=${before}`)
  await cardOf(app, other.nickname).click()
  // The page does not even offer somebody who is below the member.
  await expect(cardOf(app, child.nickname)).toHaveCount(0)
  // a colleague has moved the chosen one meanwhile
  other.agent_id = child.id
  // The chain now runs from above to child to other, so taking other as the parent would close a
  // circle. The choice was made before that move and has to be refused when it is sent.
  await app.tap('确定修改')
  await app.answer('确定')
  await expect(app.notice).toHaveText('不能选择会员本人或其下级作为上级分销商')
  await app.isOn('pages/apps/commission/agent-select')
  expect(above.agent_id).toBe(before)

  // Having no parent is a choice of its own and is stored as 0.
  await app.tap('无上级分销商')
  await app.tap('确定修改')
  await app.answer('确定')
  await expect(app.notice).toHaveText('修改成功')
  expect(above.agent_id).toBe(0)
})

test('withdrawals open under their state, four at a time, and what a merchant owes is not the shop’s to pay', async ({
  app,
  shop,
}) => {
  const { commissionWithdrawals } = shop.shops[0]!
  const waiting = commissionWithdrawals.filter(({ status }) => status === '0')
  await app.open('/pages/apps/commission/index')
  await app.screen.getByRole('button', { name: '提现待打款(元)' }).click()
  await expect(app.screen.getByRole('tab', { name: '待打款' })).toHaveAttribute('aria-selected', 'true')
  await app.sees(commissionWithdrawals.find(({ status }) => status === '1')!.apply_no)
  await app.screen.getByRole('tab', { name: '待审核' }).click()
  // Further cards load as the list is scrolled, so each waiting withdrawal is brought into view in
  // turn. The closing text then shows that nothing is left to load.
  for (const one of waiting) await cardOf(app, one.apply_no).scrollIntoViewIfNeeded()
  await app.sees('已经到底了')

  // This one waits for judgement like the others but bears a merch_id, so its page shows the
  // details without the button to approve it.
  await app.tap(waiting.find(one => one.merch_id)!.apply_no)
  await app.sees('提现信息')
  await expect(app.screen.getByText('审核通过', { exact: true })).toHaveCount(0)
})

test('a gift card that was sold shows its state, and its code can be copied', async ({ app, context, page, shop }) => {
  // The test reads the clipboard from within the page, which the browser allows only with these
  // permissions.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const { giftCards, members } = shop.shops[0]!
  const card = giftCards.find(one => one.status === -2)!
  await app.open(`/pages/member/detail?id=${card.member_id}`)
  await app.tap('礼品卡')
  await app.isOn('pages/apps/exchange/giftcard-sales-record')
  await expect(cardOf(app, card.title)).toContainText('已失效')
  await app.tap(card.code)
  // Polled, because the copy is written asynchronously after the tap.
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(card.code)
  await app.screen.getByRole('textbox').fill('没有这个人')
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('暂时没有任何礼品卡')
  expect(members.some(one => one.id === card.member_id)).toBe(true)
})
