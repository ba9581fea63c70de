/*
 * Follows members from their creation through everything that is given to them or written off, and
 * checks that pages, ledgers and the demo shop agree on it. The arrays taken from a shop are live,
 * so counts are kept before an action and compared after it. Much of it is about doing a thing
 * once: an answer is lost or a button is hit twice, and stock, quota or list may still change by a
 * single action. Some pages are opened directly by address, and the tests then expect to land on
 * the dashboard when they are done.
 */
import type { Page } from '@playwright/test'
import { demoPassword } from '../../demo/platform'
import { cents } from '../../demo/random'
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * The confirmation is always 'abc123', so any other password also makes the two differ. Values
 * that are left out fall back to a valid mobile and password, which lets a caller spoil one field
 * at a time.
 */
async function fill(app: App, { mobile = '15988887777', password = 'abc123' } = {}) {
  await app.screen.getByPlaceholder('请填写11位手机号码').fill(mobile)
  await app.screen.getByLabel('登录密码', { exact: true }).fill(password)
  await app.screen.getByLabel('确认登录密码').fill('abc123')
}

const submit = (app: App) => app.screen.getByRole('button', { name: '立即创建' }).click()
/**
 * Counts from 0 over all such buttons on the screen, so the index is the row in the list.
 */
const plus = (app: App, at: number) => app.screen.getByRole('button', { name: '增加' }).nth(at).click()

test('a new member gets a card, money, coupons and a gift card, and ledgers and overview tell it once', async ({
  app,
  page,
  shop,
}) => {
  const [store] = shop.shops
  const { members, ledger, coupons, giftCards } = store!
  const before = { members: members.length, ledger: ledger.length, joined: 0 }
  await app.open('/pages/member/index')
  const today = app.screen.locator('.stat', { hasText: '新增会员(个)' }).locator('strong')
  // Waits for a digit before reading, since textContent takes whatever is there, even while the
  // number is still missing.
  await expect(today).toHaveText(/\d/)
  before.joined = Number(await today.textContent())

  await app.tap('搜索会员手机号/昵称/姓名')
  await app.screen.getByRole('button', { name: '新增会员' }).click()
  await fill(app)
  await app.tap('已验证')
  await app.tap('会员卡')
  const cards = page.getByRole('dialog', { name: '选择会员卡' })
  // Confirming without a card has to keep the sheet open, for the choice that follows is made in
  // it.
  await cards.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请填写会员卡')
  await cards.getByText('生活家会员卡').click()
  await cards.getByText('298元/365天').click()
  await cards.getByRole('button', { name: '确定' }).click()
  await app.sees('生活家会员卡(298.00元/365天)')
  await app.type(app.screen.getByPlaceholder('请填写初始余额'), '120.50')
  await app.type(app.screen.getByPlaceholder('请填写初始积分'), '30')
  await submit(app)
  await app.answer('确定')
  await app.isOn('pages/member/detail')
  expect(members).toHaveLength(before.members + 1)
  // A new member is added at the end of the array.
  const member = members.at(-1)!
  expect(member).toMatchObject({ balance: '120.50', credit: 30, mobile_verified: 1, card: { option_id: 12 } })

  await app.open(`/pages/member/send-coupon?member_id=${member.id}`)
  await plus(app, 0)
  await plus(app, 1)
  await app.tap('确认赠送')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  const sent = shop.calls.find(call => call.route.endsWith('/coupon/send'))
  // The member is sent as a list even when there is one, with the id as text. The counts run
  // parallel to the chosen coupons: one each of two gives [1, 1].
  expect(sent!.query).toMatchObject({ member_id: [String(member.id)], coupon_count: [1, 1] })
  expect(coupons.filter(one => one.member_id === member.id)).toHaveLength(2)

  await app.open(`/pages/member/send-giftcard?member_id=${member.id}`)
  await plus(app, 0)
  await app.tap('确认赠送')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  expect(giftCards.filter(one => one.member_id === member.id)).toHaveLength(1)

  await app.open('/pages/finance/balance/water')
  // The ledger shows the newest entry first, so the opening balance is on top. The text is matched
  // in part, which is why '+￥120.5' also fits an amount of 120.50.
  const first = app.screen.locator('article').first()
  await expect(first).toContainText('15988887777')
  await expect(first).toContainText('开户充值 · 林晓')
  await expect(first).toContainText('+￥120.5')
  await app.open(`/pages/finance/credit/water?member_id=${member.id}&hasSearch=0`)
  await expect(app.screen.locator('article')).toHaveCount(1)
  await app.sees('+30')
  // hasSearch=0 in the address takes the search field away; the ledger is already narrowed to one
  // member.
  await expect(app.screen.getByRole('textbox')).toHaveCount(0)
  // One entry for the opening balance and one for the points. The card, the coupons and the gift
  // card are no entries.
  expect(ledger).toHaveLength(before.ledger + 2)

  await app.open('/pages/member/index')
  // The locator from the beginning looks the element up anew each time, so it reads the page that
  // has just been opened again.
  await expect(today).toHaveText(String(before.joined + 1))
  // Only these kinds on the balance purse count as money paid in; points never do, whatever their
  // kind.
  const money = ledger.filter(
    one => ['manual', 'opening', 'wechat', 'alipay'].includes(one.kind) && one.purse === 'balance',
  )
  // The first ten characters are the day, so entries of the day on which the member was created
  // are added up.
  const paidIn = money.filter(one => one.create_time.startsWith(member.create_time.slice(0, 10)))
  // Added in whole cents and divided once at the end, so that no fractions pile up: 12050 gives
  // 120.50.
  const sum = paidIn.reduce((total, one) => total + cents(one.change_value), 0) / 100
  await expect(app.screen.locator('.stat', { hasText: '充值金额' }).locator('strong')).toHaveText(sum.toFixed(2))
  const chart = app.screen.locator('#trendData')
  // The last number of the series has to be today's: with 3 new members before, the label ends in
  // ' 4'.
  await expect(chart).toHaveAttribute('aria-label', new RegExp(`^新增会员：.* ${before.joined + 1}$`))
  await app.tap('会员消费趋势')
  await expect(chart).toHaveAttribute('aria-label', /^会员消费：/)
})

test('a refused member keeps the form, and one whose answer was lost is created once', async ({ app, shop }) => {
  const { members } = shop.shops[0]!
  const route = 'POST /shop/manage/member/add-member'
  const before = members.length
  await app.open('/pages/member/create?action=backstage')
  // Each row spoils one field. 'abc12' is too short and also differs from the confirmation, and
  // the notice about the length shows which check comes first.
  for (const [entry, fault] of [
    [{ mobile: '1598888777' }, '手机号码格式不正确'],
    [{ password: 'abc12' }, '请输入6位及以上的登录密码'],
    [{ password: 'abc1234' }, '两次登录密码输入不一致'],
    [{ mobile: members[3]!.mobile }, '该手机号已注册会员'],
  ] as const) {
    await fill(app, entry)
    await submit(app)
    await expect(app.notice).toHaveText(fault)
  }
  // Only the mobile that is already registered got as far as the shop; the other three were
  // stopped by the form itself.
  expect(shop.calls.filter(call => call.route === route)).toHaveLength(1)

  await fill(app)
  shop.next(route, 'lose')
  await submit(app)
  await app.isOn('pages/dashboard/index')
  // The member is made although the answer is lost. Leaving the form shows that the page knows,
  // and one more member shows that it did not send a second one.
  expect(members).toHaveLength(before + 1)
})

test('coupons whose answer was lost are given once, and never more than there are', async ({ app, page, shop }) => {
  const { members, coupons, couponStock } = shop.shops[0]!
  const held = () => coupons.filter(one => one.member_id === members[4]!.id).length
  const before = held()
  const route = 'POST /shop/manage/member/coupon/send'
  await app.open(`/pages/member/send-coupon?member_id=${members[4]!.id}`)
  await app.tap('确认赠送')
  await expect(app.notice).toHaveText('请选择优惠券')

  // Four taps leave three chosen, so the list stops there.
  for (let one = 0; one < 4; one++) await plus(app, 2)
  await app.sees(/已选择\s*3\s*张/)
  await app.tap(/已选择/)
  const sheet = page.getByRole('dialog', { name: '已选择优惠券' })
  // The sheet lets the number go up once more, to 4, and that is what the shop has to refuse.
  await sheet.getByRole('button', { name: '增加' }).click()
  await sheet.getByRole('button', { name: '关闭' }).click()
  await app.tap('确认赠送')
  await expect(page.getByRole('alertdialog')).toContainText(`赠送给：${members[4]!.nickname}`)
  // nothing is under way yet
  await app.sees('确认赠送')
  await app.answer('确定')
  await expect(app.notice).toHaveText('新人无门槛券库存不足')
  // The refusal is for the whole request: not even the three that are in stock were given.
  expect(held()).toBe(before)

  // One of the third coupon less and one of the first more: 4 - 1 + 1 keeps the sum at 4, now
  // within the stock.
  await app.screen.getByRole('button', { name: '减少' }).nth(2).click()
  await plus(app, 0)
  shop.next(route, 'lose')
  await app.tap('确认赠送')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  // Three of the third coupon use up its stock, and one of the first makes the fourth.
  expect([held(), couponStock[2]!.stock]).toEqual([before + 4, 0])
  // nothing more is given while the page waits to leave
  await app.screen.getByRole('button', { name: /确认赠送|处理/ }).click({ force: true })
  await app.isOn('pages/dashboard/index')
  // The refused request and the one whose answer was lost. Neither the loss nor the extra click
  // may have sent a third.
  expect(shop.calls.filter(call => call.route === route)).toHaveLength(2)
})

test('a promoter is dismissed with the own password and a reason', async ({ app, shop }) => {
  const { id, nickname, promoter } = shop.shops[0]!.members[8]!
  // whatever name a link bears
  await app.open(`/pages/member/promoter-relieve?member_id=${id}&nickname=${encodeURIComponent('别人')}`)
  // The name has to come from the shop, not from the address, or a link could make somebody
  // dismiss the wrong person.
  await app.sees(`${nickname}的多商户推广员资格吗？`)
  const confirm = () => app.screen.getByRole('button', { name: '确定' }).click()
  await confirm()
  await expect(app.notice).toHaveText('请输入系统密码')
  // The missing reason is reported although the password is wrong too, so the password is judged
  // only once both fields are filled.
  await app.screen.getByPlaceholder('请输入系统登录密码').fill('wrong')
  await confirm()
  await expect(app.notice).toHaveText('请输入拒绝原因')
  await app.screen.getByPlaceholder('请填写拒绝原因').fill('长期没有推广')
  await confirm()
  await expect(app.notice).toHaveText('登录密码错误')
  // Still a promoter after the three failed attempts; only the right password together with a
  // reason sets -1 and keeps the reason as the cause.
  expect(promoter!.status).toBe(1)
  await app.screen.getByPlaceholder('请输入系统登录密码').fill(demoPassword)
  await confirm()
  await app.isOn('pages/dashboard/index')
  expect(promoter).toMatchObject({ status: -1, cause: '长期没有推广' })
})

const photograph = async (page: Page, name: string) => {
  // Has to listen before the click, or the file chooser could open unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '拍车架号' }).click()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: await page.screenshot() })
}

test('a frame number is read from a photo, and looked up and paid for once', async ({ app, page, shop }) => {
  const cars = shop.shops.find(one => one.id === 104)!
  const member = cars.members[1]!
  await app.open(`/pages/member/detail?id=${member.id}`, { shop: 104 })
  await app.tap('车架号')
  await app.isOn('pages/member/frame')
  const sheet = page.getByRole('dialog', { name: '车架号' })
  await app.tap('暂无')
  await photograph(page, 'blurred.png')
  await app.answer('确定')
  // Acknowledging an unreadable picture closes the sheet as well, so it is opened again for the
  // next one.
  await expect(sheet).toBeHidden()

  await app.tap('暂无')
  // The picture is a mere screenshot; the number that is read equals the file name.
  await photograph(page, 'LPCA3E4C6N8216057.png')
  await expect(sheet.getByRole('textbox')).toHaveValue('LPCA3E4C6N8216057')
  await app.sees('LPCA3E4C6N8216057')
  // Read after the photo and before the confirm, so that only the paid look-up counts in the
  // difference.
  const left = cars.vehicleQuota.frame_search
  shop.next('POST /shop/manage/member/set-frame-detail-save', 'lose')
  // A double click and a lost answer at once are two ways to pay twice. The quota may still fall
  // by one only.
  await sheet.getByRole('button', { name: '确定' }).dblclick()
  await expect(app.notice).toHaveText('操作成功')
  await app.sees('品牌名称', '白鹿', '是否进口 0国产 1进口')
  expect([member.frame_number, cars.vehicleQuota.frame_search]).toEqual(['LPCA3E4C6N8216057', left - 1])
})

test("a member's time card is written off at the desk's page, and the list shows what is left", async ({
  app,
  shop,
}) => {
  const { members, timeCards } = shop.shops[0]!
  const member = members[11]!
  // The test needs a card of this member with exactly 6 uses, because the list below is searched
  // for that number.
  const card = timeCards.find(one => one.member_id === member.id && one.times === 6)!
  await app.open(`/pages/member/time-log?member_id=${member.id}`)
  await expect(app.screen.getByRole('button', { name: '核销', exact: true })).toHaveCount(3)
  await app.screen
    .locator('article', { hasText: /剩余可用\s*6\s*次/ })
    .getByRole('button')
    .click()
  await app.isOn('pages/verify/confirm-timegoods')
  await app.type(app.screen.getByPlaceholder('请输入核销次数'), '2')
  await app.tap('确认核销')
  // Two questions follow each other before the page returns to the list, and each needs its
  // answer.
  await app.answer('确定')
  await app.answer('确定')
  await app.isOn('pages/member/time-log')
  // 6 less the 2 that were typed. The list has to show the new number after the way back, and the
  // card object has to hold the same.
  await app.sees(/剩余可用\s*4\s*次/)
  expect(card.times).toBe(4)
  await app.tap('核销记录')
  await app.sees('2次')
  // The record leads on to the order with which the card was bought.
  await app.tap(card.order.order_no)
  await app.isOn('pages/order/detail')
})
