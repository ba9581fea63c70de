/*
 * Works through the page of one member: money and points, level, tags and cards, profile fields,
 * applications, deletion, and what a store sees of it. Nearly everything happens in sheets, which
 * are dialogs found by their name, so the helpers open, fill and confirm them while the tests
 * watch notices, figures and the member object of the demo shop. That object is also changed by
 * hand to play a colleague. A queued outcome hits the next request of its route, so it has to be
 * set after earlier requests of that route and before the tap that causes the new one.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'

const sheetOf = (page: Page, name: string) => page.getByRole('dialog', { name })
/**
 * Exact matters because '确定' is also the beginning of '确定删除'. Callers that need the longer button
 * pass it as the third argument.
 */
const confirm = (page: Page, name: string, button = '确定') =>
  sheetOf(page, name).getByRole('button', { name: button, exact: true }).click()

/**
 * The figure stands in the strong element of the box that contains the label.
 */
const asset = (app: App, label: string) => app.screen.locator('.stat').filter({ hasText: label }).locator('strong')

/**
 * Ends with the tap on confirm and waits for no result, so that each caller can check its own:
 * success, loss or refusal. The radio is named by way and purse together, for example '增加' and
 * '余额' give '增加余额'.
 */
async function recharge(app: App, page: Page, way: string, amount: string, purse = '余额') {
  await app.tap(`充值${purse}`)
  const sheet = sheetOf(page, `充值${purse}`)
  await sheet.getByRole('radio', { name: way + purse }).click()
  await app.type(sheet.getByPlaceholder('请填写调整数量'), amount)
  await sheet.getByPlaceholder('请填写调整说明').fill('柜台充值')
  await confirm(page, `充值${purse}`)
}

test('a customer at the counter is found and topped up, once whatever happens to the answer', async ({
  app,
  page,
  shop,
}) => {
  const { members, ledger } = shop.shops[0]!
  const member = members[20]!
  const before = Number(member.balance)
  // The ledger only grows at its end here, so slice(entries) yields exactly what this test has
  // added.
  const entries = ledger.length
  await app.open('/pages/member/list')
  await app.screen.getByRole('textbox').fill(member.mobile)
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('共筛选出 1 位会员')
  await app.tap(member.nickname)
  await app.sees(`ID: ${member.id}`)

  // the answer is lost, and the money counts once
  shop.next('POST /shop/manage/member/recharge/balance', 'lose')
  await recharge(app, page, '增加', '50.5')
  await expect(app.notice).toHaveText('操作成功')
  // The balance is a text with two decimals, so the sum is brought into that form: 100 and 50.5
  // give '150.50'.
  await app.sees((before + 50.5).toFixed(2))
  expect(ledger.slice(entries).map(one => [one.change_value, one.by])).toEqual([['50.50', '林晓（店主）']])

  // nothing was made: the person is told and tries again with what is there
  shop.next('POST /shop/manage/member/recharge/credit', 'drop')
  const credit = member.credit
  await recharge(app, page, '增加', '30', '积分')
  await app.later(soon => soon(page.getByRole('alertdialog')).toContainText('“积分 +30”没有成功'))
  await app.answer('确定')
  // The sheet is still open with the 30 in it. Confirming alone has to repeat the request, without
  // filling in anything again.
  await confirm(page, '充值积分')
  await expect(asset(app, '积分')).toHaveText(String(credit + 30))
  // One entry for the balance and one for the points; the attempt that never arrived left none.
  expect(ledger).toHaveLength(entries + 2)

  // points that were typed and not given are no money
  await app.tap('充值积分')
  const amountOf = (purse: string) => sheetOf(page, `充值${purse}`).getByPlaceholder('请填写调整数量')
  await app.type(amountOf('积分'), '500')
  // Going back closes the sheet and not the page, as the next tap on the same page shows.
  await page.goBack()
  await app.tap('充值余额')
  await expect(amountOf('余额')).toHaveValue('')
  await page.goBack()

  // a colleague has taken from it, and the page shows what the refusal speaks of
  member.balance = '5.00'
  // The page still shows the older balance, so the 10 looks possible and the shop has to refuse
  // it. The figure then turns to 5.00, the typed 10 stays for correction, and the ledger gains
  // nothing.
  await recharge(app, page, '减少', '10')
  await expect(app.notice).toContainText('余额不足')
  await expect(asset(app, '余额')).toHaveText('5.00')
  await expect(amountOf('余额')).toHaveValue('10')
  expect(ledger).toHaveLength(entries + 2)
})

test('a balance is marked while it is read anew, and nobody waits for it for ever', async ({ app, page, shop }) => {
  const member = shop.shops[0]!.members[20]!
  // Starting from zero makes the final figure exactly the 100 that is added.
  Object.assign(member, { balance: '0.00' })
  await app.open(`/pages/member/detail?id=${member.id}`)
  await app.sees('充值余额')
  // Queued after the page has read the member once, so it is the reading that follows the recharge
  // that hangs.
  shop.next('GET /shop/manage/member/get', 'hang')
  // The page's timers are under the test's control from here, so long waits can be skipped. It
  // comes after the page has loaded.
  await page.clock.install()
  await recharge(app, page, '增加', '100')
  await expect(app.notice).toHaveText('操作成功')
  // an answer that takes so long still counts
  await app.pass(9000)
  await expect(app.screen.locator('.assets')).toHaveAttribute('aria-busy', 'true')
  // Together with the 9 seconds before this makes 20, by which time the reading is given up and
  // the person is told. The figures stay marked as busy, since the old balance is still what they
  // show.
  await app.pass(11000)
  await expect(app.notice).toHaveText('网络请求超时，请稍后')
  await expect(app.screen.locator('.assets')).toHaveAttribute('aria-busy', 'true')
  // A later reading has to succeed by itself, without a tap, and only then does the mark go away.
  await app.later(soon => soon(asset(app, '余额')).toHaveText('100.00'))
  await expect(app.screen.locator('.assets')).toHaveAttribute('aria-busy', 'false')
})

test('a member gets a level, a tag and a card, is frozen and released', async ({ app, page, shop }) => {
  // Fixed starting values: the current level has to be known, and the tag that is clicked away
  // below must be there.
  const member = Object.assign(shop.shops[0]!.members[20]!, { level_id: 1, tag_ids: [1] })
  await app.open(`/pages/member/detail?id=${member.id}`)
  await app.tap('会员等级')
  await expect(sheetOf(page, '会员等级').getByRole('radio').first()).toContainText('当前等级')
  await sheetOf(page, '会员等级').getByRole('radio', { name: '黑金会员' }).click()
  await confirm(page, '会员等级')
  await expect(app.screen.locator('.head')).toContainText('黑金会员')

  await app.tap('会员标签')
  // The member holds this tag already, so the click removes it, while the next one adds a tag: [1]
  // becomes [3].
  await sheetOf(page, '会员标签').getByRole('checkbox', { name: '常客' }).click()
  await sheetOf(page, '会员标签').getByRole('checkbox', { name: '母婴' }).click()
  await confirm(page, '会员标签')
  await expect(app.screen.getByRole('button', { name: '会员标签' })).toContainText('母婴')
  expect(member).toMatchObject({ level_id: 3, tag_ids: [3] })

  await app.tap('发卡')
  const cards = sheetOf(page, '选择会员卡')
  // Confirmed with nothing chosen, then with a wrong password. Neither may give a card, and the
  // sheet has to stay open with the choice in it, because only the password is typed anew.
  await confirm(page, '选择会员卡')
  await expect(app.notice).toHaveText('请填写会员卡')
  await cards.getByText('生活家会员卡').click()
  await cards.getByText('298元/365天').click()
  await cards.getByPlaceholder('请输入系统登录密码').fill('wrong')
  await confirm(page, '选择会员卡')
  await expect(app.notice).toHaveText('登录密码错误')
  expect(member.card).toBeUndefined()
  await cards.getByPlaceholder('请输入系统登录密码').fill('demo123')
  await confirm(page, '选择会员卡')
  await app.sees(/生活家会员卡 \(298.00元\/365天/)

  // The button names what it would do next, not the present state: while balance_freeze is 1 it
  // offers to release, and the other way round.
  await app.tap('冻结余额')
  await app.answer('确定')
  await app.sees('解冻余额')
  expect(member.balance_freeze).toBe(1)
  await app.tap('解冻余额')
  await app.answer('确定')
  await app.sees('冻结余额')
  expect(member.balance_freeze).toBe(0)
})

test('a coupon given on its own page is there on the way back', async ({ app, shop }) => {
  const member = shop.shops[0]!.members[20]!
  await app.open(`/pages/member/detail?id=${member.id}`)
  // The figure is taken from the page before the coupon is given. The page has to read it anew on
  // the way back, or it would still show the old number.
  const held = Number(await asset(app, '优惠券').innerText())
  await app.tap('赠送优惠券')
  await app.isOn('pages/member/send-coupon')
  await app.screen.getByRole('button', { name: '增加' }).first().click()
  await app.tap('确认赠送')
  await app.answer('确定')
  await app.isOn('pages/member/detail')
  await expect(asset(app, '优惠券')).toHaveText(String(held + 1))
})

test('the ranking leads to the member, whose trade is that of the orders', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  await app.open()
  await app.tap('会员排行')
  const first = app.screen.getByRole('table').getByRole('button').first()
  const name = await first.innerText()
  await first.click()
  await app.isOn('pages/member/detail')
  await expect(app.screen.locator('.head')).toContainText(name)
  // The id is taken from whatever follows the first question mark of the address. The orders are
  // then counted for the member that was really opened.
  const id = Number(new URLSearchParams(page.url().split('?')[1]).get('id'))
  const orders = place.orders.filter(order => order.member_id === id)
  await app.tap('交易信息')
  await expect(app.screen.getByRole('button', { name: '订单数' })).toContainText(String(orders.length))
  await app.tap('订单数')
  await app.isOn('pages/order/list')
  // Two are enough to show that the list is filtered by this member; the whole number is compared
  // through the reply of the last call.
  for (const order of orders.slice(0, 2)) await app.sees(order.order_no)
  expect(shop.calls.findLast(call => call.route.endsWith('/order/list/all'))!.reply).toMatchObject({
    count: orders.length,
  })
})

test('profile fields are saved one by one, and one that fails keeps what was typed', async ({ app, page, shop }) => {
  const { members } = shop.shops[0]!
  const member = members[0]!
  await app.open(`/pages/member/detail?id=${member.id}`)
  await app.tap('修改')
  const sheet = sheetOf(page, '修改手机号')
  // Two refusals follow each other in the same open sheet, first for the form of the number and
  // then because it belongs to members[1]. The third number is saved.
  await sheet.getByPlaceholder('请填写手机号码').fill('2380000')
  await confirm(page, '修改手机号')
  await expect(app.notice).toHaveText('手机号码格式不正确')
  await sheet.getByPlaceholder('请填写手机号码').fill(members[1]!.mobile)
  await confirm(page, '修改手机号')
  await expect(app.notice).toHaveText('该手机号已被其他会员使用')
  await sheet.getByPlaceholder('请填写手机号码').fill('13900001111')
  await confirm(page, '修改手机号')
  await app.sees('13900001111')

  // a colleague changes it while the old one is looked at
  await app.tap('修改')
  await sheet.getByText('未验证').click()
  // The sheet was opened with the old number, and the choice of unverified was made for that one.
  member.mobile = '13900002222'
  await confirm(page, '修改手机号')
  // The first confirm saves nothing and puts the new number into the field. The second agrees to
  // it, and the choice made before the refusal still counts, hence mobile_verified 0 with the
  // colleague's number.
  await expect(app.notice).toHaveText('手机号已变更，请核对后再提交')
  await expect(sheet.getByPlaceholder('请填写手机号码')).toHaveValue('13900002222')
  await confirm(page, '修改手机号')
  await expect(sheet).toBeHidden()
  expect(member).toMatchObject({ mobile: '13900002222', mobile_verified: 0 })

  const edit = async (text: string) => {
    await app.tap('备注')
    await sheetOf(page, '会员备注').getByRole('textbox').fill(text)
    await confirm(page, '会员备注')
  }
  shop.next('POST /shop/manage/member/edit', 'drop')
  await edit('对花生过敏')
  await expect(app.notice).toContainText('网络')
  await app.tap('备注')
  // The text has to be there when the field is opened again although the save failed. Otherwise
  // the next confirm would store an old remark.
  await expect(sheetOf(page, '会员备注').getByRole('textbox')).toHaveValue('对花生过敏')
  await confirm(page, '会员备注')
  await app.sees('已填写')
  expect(member.remark).toBe('对花生过敏')
  // An empty remark is a valid value that clears the old one; it must not be taken for a missing
  // entry.
  await edit('')
  await app.sees('未填写')
  expect(member.remark).toBe('')

  // a code that a hand scanner types into a name is seen before it counts
  const name = sheetOf(page, '真实姓名').getByRole('textbox')
  const { realname } = member
  await app.tap('真实姓名')
  await name.tap()
  // Typed without a pause and ended with Enter, as a scanner does. The code may stand in the
  // field, but that Enter must not save it.
  await page.keyboard.type('6901234567892\n')
  await expect(name).toHaveValue(/6901234567892/)
  expect(member.realname).toBe(realname)
  // whoever types quickly is no scanner
  await name.fill('王佳')
  // The pause keeps the following key apart from what came before. A single character and Enter
  // count as typing by hand, so this Enter does save, and '王佳' becomes '王佳2'.
  await page.waitForTimeout(200)
  await page.keyboard.type('2\n')
  await expect.poll(() => member.realname).toBe('王佳2')

  await app.tap('家庭人数')
  await sheetOf(page, '家庭人数').getByRole('radio', { name: '5人以上' }).click()
  await confirm(page, '家庭人数')
  await app.sees('5人以上')
})

test('a member whom a colleague has deleted meanwhile is told and left', async ({ app, page, shop }) => {
  const { members } = shop.shops[0]!
  const member = members[3]!
  await app.open('/pages/member/list')
  await app.screen.getByRole('textbox').fill(member.mobile)
  await app.screen.getByRole('textbox').press('Enter')
  await app.tap(member.nickname)
  await app.sees('ID:')
  // Removed while the page is open, so the page still offers its buttons and learns of the
  // deletion only from the refusal.
  members.splice(3, 1)
  await app.tap('加入黑名单')
  await app.answer('确定')
  await expect(app.notice).toHaveText('会员不存在或已被删除')

  // Put back so that the page, still open, can delete the member itself. It now stands at the end
  // of the array and no longer at index 3.
  members.push(member)
  await app.tap('删除会员')
  await sheetOf(page, '删除会员').getByPlaceholder('请输入系统登录密码').fill('demo123')
  // Closing the sheet has to forget the password: opened again and confirmed at once, it asks for
  // one.
  await sheetOf(page, '删除会员').getByRole('button', { name: '关闭' }).click()
  await app.tap('删除会员')
  await confirm(page, '删除会员', '确定删除')
  await expect(app.notice).toHaveText('请输入系统登录密码')
  await sheetOf(page, '删除会员').getByPlaceholder('请输入系统登录密码').fill('demo123')
  await confirm(page, '删除会员', '确定删除')
  await app.isOn('pages/member/list')
  // The list still searches for the mobile typed at the start, and the only match is gone.
  await app.sees('抱歉，搜索不到符合条件的会员')
  expect(members).not.toContain(member)
})

test('applications of distributors and promoters are judged where the member is', async ({ app, shop }) => {
  const { members } = shop.shops[0]!
  const [applicant, promoter] = [members[5]!, members[8]!]
  // The address opens the commission tab at once, so the application can be judged without a tap
  // on the way.
  await app.open(`/pages/member/detail?id=${applicant.id}&tab=commission`)
  await app.tap('审核通过')
  await app.answer('确定')
  await app.sees('累计佣金', '取消审核')
  expect(applicant.agent?.status).toBe(1)
  await app.tap('申请资料')
  await app.isOn('pages/common/form')
  await app.sees('申请理由')

  await app.open(`/pages/member/detail?id=${promoter.id}`)
  await app.tap('推广员')
  await app.tap('禁用')
  await app.answer('确定')
  await app.sees('启用')
  expect(promoter.promoter?.disable).toBe(1)
  await app.tap('分销信息')
  // This member never applied. Being made a distributor by the shop leads straight to the accepted
  // state, in which the approval can be withdrawn.
  await app.tap('设置成分销商')
  await app.answer('确定')
  await app.sees('取消审核')
})

test('a store reads the profile, and takes the plate of a car from a photo', async ({ app, page, shop }) => {
  const member = shop.shops[3]!.members[5]!
  await app.open(`/pages/member/detail?id=${member.id}`, { shop: 104, store: 1041 })
  // A store may top up and delete, but sees neither the distribution tab nor the level, and the
  // mobile has no button to change it.
  await app.sees('充值余额', '删除会员')
  await expect(app.screen.getByText('分销信息')).toBeHidden()
  await expect(app.screen.getByRole('button', { name: '会员等级' })).toBeHidden()
  await expect(app.screen.getByRole('button', { name: '修改', exact: true })).toHaveCount(0)

  await app.tap('车牌号')
  const photograph = async (name: string) => {
    // The waiting starts before the click and is awaited after it, because the event could
    // otherwise pass unnoticed.
    const chooser = page.waitForEvent('filechooser')
    await sheetOf(page, '车牌号').getByRole('button', { name: '拍车牌' }).click()
    const buffer = await page.screenshot()
    // Both pictures are screenshots of the page, so only the file name differs: 'blurred.png' is
    // not recognised, and the other is read as the plate it is named after.
    await (await chooser).setFiles({ name, mimeType: 'image/png', buffer })
  }
  await photograph('blurred.png')
  await expect(page.getByRole('alertdialog')).toContainText('未识别到车牌')
  await app.answer('确定')
  await photograph('浙B66D08.png')
  await expect(sheetOf(page, '车牌号').getByRole('textbox')).toHaveValue('浙B66D08')
  await confirm(page, '车牌号')
  await app.sees('浙B66D08')
  expect(member.license_number).toBe('浙B66D08')

  // a known frame number is not looked up, and paid for, again
  const known = shop.shops[3]!.members[0]!
  await app.open(`/pages/member/detail?id=${known.id}`, { shop: 104, store: 1041 })
  await app.tap('车架号')
  await app.isOn('pages/member/frame')
  await app.tap(known.frame_number)
  await expect(sheetOf(page, '车架号')).toContainText('剩余可查询次数：5次')
})

test('what is changed again at once begins with what was just saved, and a question does what it asks', async ({
  app,
  page,
  shop,
}) => {
  const member = shop.shops[0]!.members[20]!
  Object.assign(member, { remark: '老客户', balance_freeze: 0 })
  await app.open(`/pages/member/detail?id=${member.id}`)
  await app.sees('已填写')
  await app.readsLate(1000)
  // Adds to whatever the field holds, with the caret moved to its end, instead of replacing it. A
  // sheet that opened with outdated text would therefore lose the earlier note. The freeze is set
  // just before the confirm, so that the reading after the save brings it along.
  async function note(more: string, frozen = 0) {
    await app.tap('备注')
    await sheetOf(page, '会员备注').getByRole('textbox').tap()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(more)
    member.balance_freeze = frozen
    await confirm(page, '会员备注')
    await expect(app.notice).toHaveText('修改成功')
  }
  await note('，花生过敏')
  // a colleague has frozen the balance, and the page reads that while its question stands there
  await note('，周三来取', 1)
  // Both additions stand behind the original text, so the second sheet began with what the first
  // had saved.
  expect(member.remark).toBe('老客户，花生过敏，周三来取')
  await app.tap('冻结余额')
  await expect(page.getByRole('alertdialog')).toContainText('确认要冻结该会员的余额吗?')
  // The button behind the question changes its meaning while the question is open. Confirming must
  // still freeze, as was asked; acting on the newer state would release the balance and leave 0.
  await app.sees('解冻余额')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  expect(member.balance_freeze).toBe(1)
})

test('whoever opens an editor after lost readings waits for no pause between them', async ({ app, page, shop }) => {
  const member = shop.shops[0]!.members[20]!
  const reading = 'GET /shop/manage/member/get'
  // A function, because the number of calls grows and is compared again and again below.
  const readings = () => shop.calls.filter(({ route }) => route === reading).length
  await app.open(`/pages/member/detail?id=${member.id}`)
  await app.sees('冻结余额')
  await page.clock.install()
  // Queues three lost readings, one after the other. The freeze itself uses another route and
  // succeeds.
  for (let tries = 0; tries < 3; tries++) shop.next(reading, 'drop')
  const before = readings()
  await app.tap('冻结余额')
  await app.answer('确定')
  // Waits until all three have been used up, so the page is between two attempts when the editor
  // is opened.
  await app.later(() => expect.poll(readings, { timeout: 100 }).toBe(before + 3))
  await app.tap('备注')
  // The editor needs the member as it is now, so opening it has to start a reading at once; the
  // limit leaves no room for a long pause.
  await expect(sheetOf(page, '会员备注')).toBeVisible({ timeout: 8000 })
})
