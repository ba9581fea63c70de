/*
 * Plays the shop's side of admitting merchants: an application is opened, filled in with terms,
 * then passed, refused or deleted. The tests act through the page and check both the screen and
 * the shop's records, which they hold directly. Changing such a record while its page is open
 * stands for a second person at work, and the page must then neither overwrite that change nor
 * decide on an outdated state.
 */
import type { Page } from '@playwright/test'
import type { App } from '../app'
import { expect, test } from '../app'

/** The row of a form with this label. */
const row = (app: App, label: string) => app.screen.locator('.kx-cell', { hasText: label })
/**
 * The number shown in one card of the overview. The card has to be named too, because hasText
 * matches parts of a text: 待审核 alone would also match the figure 待审核金额 in another card.
 */
const figure = (app: App, card: string, label: string) =>
  app.screen.locator('section', { hasText: card }).locator('.stat', { hasText: label }).locator('strong')
/**
 * Ticks the given choices in the open sheet, in order, and confirms once at the end. The exact
 * match keeps a choice from matching a longer text that contains it.
 */
const choose = async (page: Page, ...names: string[]) => {
  const sheet = page.getByRole('dialog')
  for (const name of names) await sheet.getByText(name, { exact: true }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
}

test('a flower shop is checked, gets its terms and is admitted, and the overview follows', async ({
  app,
  page,
  shop,
}) => {
  const [mall] = shop.shops
  await app.open('/pages/apps/merch/index')
  // These two counts come from the shop's starting data. Admitting one application must turn 6 and
  // 4 into 5 and 5, which is checked again after going back.
  await expect(figure(app, '入驻审核', '待审核')).toHaveText('6')
  await expect(figure(app, '商户信息', '商户数量')).toHaveText('4')
  await figure(app, '入驻审核', '待审核').click()
  await app.tap('商户名称：花间集鲜花店')
  await app.sees('昆明直发的鲜切花，当天采当天发', '旺铺年度套餐', '未填写')
  await app.tap('开始审核')
  await app.answer('确定')
  await app.sees('账号设置')

  // what is missing is told after the question, and nothing is sent
  await app.tap('审核通过')
  await app.answer('确定')
  await expect(app.notice).toHaveText('请填写账号')
  await expect(app.screen.getByPlaceholder('请填写账号')).toBeFocused()
  await expect(app.screen.getByPlaceholder('请填写账号')).toBeInViewport()
  await app.type(app.screen.getByPlaceholder('请填写账号'), 'huajianji')
  await app.type(app.screen.getByPlaceholder('请填写登录密码'), 'hua2027')
  await app.type(app.screen.getByPlaceholder('请填写抽成比例'), '8.5')
  await row(app, '子商户营业信息').click()
  await choose(page, '隐藏部分信息')
  await row(app, '隐藏信息').click()
  // Two choices are ticked in one visit. They show up joined by a slash, and in the record as a 1
  // for each of phone and certificate, while address stays 0.
  await choose(page, '证照', '客服电话')
  await expect(row(app, '隐藏信息')).toContainText('证照/客服电话')
  await app.tap('扣除团队分红金额')
  await app.tap('审核通过')
  await app.answer('确定')
  await app.sees('查看商户信息')
  // Looked up only now, because the merchant is not expected among the merchants until the
  // application has passed.
  const admitted = mall!.merchants.find(({ name }) => name === '花间集鲜花店')
  expect(admitted).toMatchObject({
    settle_percent: '8.5',
    settle_teambonus: 1,
    settle_commission: 1,
    merch_hide_info: { type: 2, phone: 1, certificate: 1, address: 0 },
  })

  await app.tap('查看商户信息')
  await app.sees('huajianji@101', '旺铺年度套餐')
  // Three steps back lead from the merchant through the application and its list to the overview,
  // which has to show new figures without being opened afresh.
  await page.goBack()
  await page.goBack()
  await page.goBack()
  await expect(figure(app, '入驻审核', '待审核')).toHaveText('5')
  await expect(figure(app, '商户信息', '商户数量')).toHaveText('5')

  // it signs in with what it was given, and the shop's side of the mall stays closed to it
  await app.open('/pages/account/login', { as: '' })
  // The account was typed as huajianji. The merchant signs in with the shop's number behind it, in
  // the form the merchant's page showed above.
  await app.signIn('huajianji@101', 'hua2027')
  await app.isOn('pages/dashboard/index')
  await app.sees('结算')
  await expect(app.screen.getByText('商户管理')).toHaveCount(0)
  await app.open('/pages/apps/merch/index', { as: 'huajianji@101' })
  await expect(app.notice).toContainText('您没有商户管理的权限')
})

test('an application is refused with a reason, leaves its page with the new state, and is deleted', async ({
  app,
  page,
  shop,
}) => {
  const [mall] = shop.shops
  const { id } = mall!.merchApplications.find(({ name }) => name.startsWith('A&B'))!
  await app.open(`/pages/apps/merch/apply/detail?id=${id}`)
  await app.tap('拒绝申请')
  await app.sees('A&B 100%棉织坊')
  await app.tap('确定')
  await expect(app.notice).toHaveText('请输入拒绝原因')
  await app.type(app.screen.getByPlaceholder('请填写拒绝原因'), '资质不全')
  await app.tap('确定')
  // The question before a refusal must not speak of a refund for this application.
  await expect(page.getByRole('alertdialog')).not.toContainText('原路退款')
  await app.answer('确定')
  await app.isOn('pages/apps/merch/apply/detail')
  await expect(row(app, '审核状态')).toContainText('拒绝')
  await app.tap('删除申请记录')
  await app.answer('确定')
  // The record goes some time after the answer is given, so the list is polled rather than read
  // once.
  await expect.poll(() => mall!.merchApplications.some(one => one.id === id)).toBe(false)
})

test('a refusal without words is none, and one that comes too late leads back to its record', async ({ app, shop }) => {
  const { merchApplications, settlements } = shop.shops[0]!
  const application = merchApplications.find(({ name }) => name.startsWith('A&B'))!
  const settlement = settlements.find(({ status }) => status === 0)!
  // Each entry holds a page, the button that starts the refusal, and a change that decides the
  // same record behind the page's back. The change is a function so that it runs only once the
  // form is open and filled in.
  for (const [page, button, decide] of [
    [`apply/detail?id=${application.id}`, '拒绝申请', () => (application.check_status = -1)],
    [`settlement/detail?id=${settlement.id}`, '全部拒绝', () => (settlement.status = 1)],
  ] as const) {
    await app.open(`/pages/apps/merch/${page}`)
    await app.tap(button)
    const reason = app.screen.getByPlaceholder('请填写拒绝原因')
    // Two blanks have to count as no reason at all, just like an empty field.
    await app.type(reason, '  ')
    await app.tap('确定')
    await expect(app.notice).toHaveText('请输入拒绝原因')
    await app.type(reason, '资质不全')
    decide()
    await app.tap('确定')
    await app.answer('确定')
    await expect(app.notice).toHaveText(/状态已变更，请刷新后查看$/)
    // The route is compared without its query: apply/detail?id=5 becomes apply/detail.
    await app.isOn(`pages/apps/merch/${page.split('?')[0]}`)
    await expect(app.screen.getByRole('button', { name: button })).toHaveCount(0)
  }
})

test('two people review one application: what either has set stays, until one of them has decided', async ({
  app,
  page,
  shop,
}) => {
  const [mall] = shop.shops
  const application = mall!.merchApplications.find(({ name }) => name === '云上茶行')!
  await app.open(`/pages/apps/merch/apply/detail?id=${application.id}`)
  const password = app.screen.getByPlaceholder('请填写登录密码')
  await app.type(password, 'cha2027')
  const account = app.screen.getByPlaceholder('请填写账号')
  await account.fill('merchant')
  // Someone else sets the ratio while this page still shows the old one. The save below must send
  // the new account without putting the old ratio back, so the record ends with 12 and merchant2.
  application.settle_percent = '12'
  await app.tap('审核通过')
  await app.answer('确定')
  await expect(app.notice).toHaveText('该账号已被使用')
  await expect(account).toHaveValue('merchant')
  await account.fill('merchant2')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(application).toMatchObject({ settle_percent: '12', account: 'merchant2' })

  // After the save the field no longer holds the typed password. What is typed next has to replace
  // whatever the field shows instead, so that exactly second222 is left.
  await expect(password).not.toHaveValue('cha2027')
  await password.tap()
  // the next tap is one of its own, and sets no cursor where nobody would see it
  await page.waitForTimeout(600)
  await password.tap()
  await page.keyboard.type('second222')
  await expect(password).toHaveValue('second222')
  await app.type(app.screen.getByPlaceholder('请填写抽成比例'), 9)
  // The application is refused elsewhere just before the save. The 9 typed above must then be
  // dropped, and the ratio stays 12.
  application.check_status = -1
  await app.tap('保存')
  await expect(app.notice).toHaveText('该申请的状态已变更')
  await app.sees('删除申请记录')
  expect(application.settle_percent).toBe('12')
  // Covers the attempt at the start as well: the taken account must stop it before anything is
  // sent that would pass the application.
  expect(shop.calls.some(({ query }) => query.action === 'pass')).toBe(false)
})

test('the split ratio is asked for while the form is filled in', async ({ app, shop }) => {
  const [mall] = shop.shops
  const application = mall!.merchApplications.find(({ name }) => name.startsWith('A&B'))!
  await app.open(`/pages/apps/merch/apply/detail?id=${application.id}`)
  await app.type(app.screen.getByPlaceholder('请填写账号'), 'ab')
  await app.type(app.screen.getByPlaceholder('请填写登录密码'), 'ab2027')
  await app.tap('不限制')
  // Entering this number is what makes the split ratio necessary: the first save is turned down
  // until the ratio has been fetched.
  await app.type(app.screen.getByPlaceholder('请填写特约商户号'), '1600012345')
  await app.tap('保存')
  await expect(app.notice).toHaveText('请先查询分账最大比例')
  await app.tap('刷新')
  await app.sees('30.00%')
  // Fetching the ratio must not wipe what was typed but not yet saved.
  await expect(app.screen.getByPlaceholder('请填写特约商户号')).toHaveValue('1600012345')
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  expect(application).toMatchObject({ special_merchant_account: '1600012345', is_forever: 1, account: 'ab' })
})
