/*
 * Covers what a shop can do with merchants it has already admitted: finding them, changing single
 * fields in sheets, editing their settings, disabling and deleting them. Most tests open a
 * merchant's page, change something there and compare the notice, the row and the record. Several
 * alter the record meanwhile or slow down reading, to see that the page works on the current state
 * and not on the one it first loaded. The last test skips the page for most of its checks and
 * sends requests under accounts that lack the right.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'

/**
 * Finds rows by a part of their text, so a label that occurs in several rows needs first() or
 * last() at the call, as with 到期时间 and 结算设置.
 */
const row = (app: App, label: string) => app.screen.locator('.kx-cell', { hasText: label })
const sheet = (page: Page) => page.getByRole('dialog')
/**
 * Works only while a single sheet is open. Where two are open, the tests pick first() or last()
 * themselves.
 */
const confirm = (page: Page) => sheet(page).getByRole('button', { name: '确定', exact: true }).click()

test('merchants are found by what is due, and each leads to its page', async ({ app, page }) => {
  // The filter comes in with the address. The drawer must show it as already chosen, as 即将过期,
  // before another value is picked.
  await app.open('/pages/apps/merch/manage/list?expire_status=2')
  await app.sees('老街豆腐坊', '已经到底了')
  await expect(app.screen.getByText('果然鲜水果档')).toHaveCount(0)
  await app.tap('筛选')
  // The drawer is itself a dialog, and the choices open as a second one after it. That is why
  // first() is the drawer and last() the choices.
  const drawer = sheet(page).first()
  await expect(drawer.locator('.kx-cell', { hasText: '服务期' })).toContainText('即将过期')
  await drawer.locator('.kx-cell', { hasText: '服务期' }).click()
  await sheet(page).last().getByText('已过期', { exact: true }).click()
  await sheet(page).last().getByRole('button', { name: '确定' }).click()
  await drawer.getByRole('button', { name: '确定' }).click()
  await app.tap('阿婆腌菜铺')
  await expect(row(app, '商户状态')).toContainText('禁用')
})

test('the fields of a merchant are changed one at a time, and its settings keep them', async ({ app, page, shop }) => {
  const [mall] = shop.shops
  const merchant = mall!.merchants.find(({ name }) => name === '一亩田果园')!
  await app.open(`/pages/apps/merch/manage/detail?id=${merchant.id}`)

  await row(app, '商户标签').click()
  await sheet(page).getByText('+新增标签（0/5）').click()
  // Confirming an empty tag is refused and leaves the sheet open, so the tag can be typed right
  // after.
  await confirm(page)
  await expect(app.notice).toHaveText('请填写商户标签')
  await app.type(sheet(page).getByRole('textbox'), '现摘现发')
  await confirm(page)
  await expect(row(app, '商户标签')).toContainText('现摘现发')

  await row(app, '会场结束时间').click()
  await sheet(page).getByText('不启用').click()
  await confirm(page)
  await expect(row(app, '会场结束时间')).toContainText('未开启')

  // the day that is chosen is the last one
  await row(app, '到期时间').click()
  // For a merchant without an end date, the limit has to be lifted before a day can be chosen.
  if (merchant.is_forever) await sheet(page).getByText('不限制').click()
  await sheet(page).getByText('请选择时间').click()
  // Waiting for two sheets, and then for one again, makes sure that each confirmation reaches the
  // sheet it is meant for.
  await expect(sheet(page)).toHaveCount(2)
  await sheet(page).last().getByRole('button', { name: '确定' }).click()
  await expect(sheet(page)).toHaveCount(1)
  await confirm(page)
  await expect.poll(() => merchant.expire_time).toContain('23:59:59')
  await expect(row(app, '到期时间').first()).toContainText('23:59:59')

  await row(app, '密码').getByText('更改').click()
  await app.type(sheet(page).getByPlaceholder('请填写密码'), 'tian2027')
  // The repeated password is first entered too short, so that the comparison of the two fields has
  // something to refuse.
  await app.type(sheet(page).getByPlaceholder('请再次填写密码'), 'tian')
  await confirm(page)
  await expect(app.notice).toHaveText('两次密码输入不一致，请确认！')
  await app.type(sheet(page).getByPlaceholder('请再次填写密码'), 'tian2027')
  await confirm(page)
  await expect(row(app, '密码')).toContainText('*********')

  // an account that is taken stays in its sheet, to be changed
  await row(app, '账号').click()
  await app.type(sheet(page).getByPlaceholder('请填写账号'), 'merchant')
  await confirm(page)
  await expect(app.notice).toHaveText('该账号已被使用')
  // Only the 2 is typed, yet merchant2 is expected: the sheet must have kept the refused name.
  await app.type(sheet(page).getByPlaceholder('请填写账号'), '2')
  await confirm(page)
  await expect(row(app, '账号')).toContainText('merchant2@101')

  await app.tap('商户设置')
  await app.type(app.screen.getByPlaceholder('请填写抽成比例'), '12.5')
  await row(app, '结算设置').last().click()
  await sheet(page).getByText('自定义').click()
  await confirm(page)
  await app.screen.getByRole('button', { name: '删除' }).first().click()
  // The second deletion is turned down, since one bank has to remain. The save below then stores
  // exactly one.
  await app.screen.getByRole('button', { name: '删除' }).first().click()
  await expect(app.notice).toHaveText('至少支持一家银行')
  // what a colleague does meanwhile stays
  merchant.merch_tags.push({ value: '产地直发' })
  await app.tap('保存')
  await expect(app.notice).toHaveText('保存成功')
  // The first line holds what the settings page has changed. The second holds what was set earlier
  // in the sheets, plus the colleague's tag, none of which the save may lose.
  expect(merchant).toMatchObject({
    ...{ settle_percent: '12.5', withdraw_type: 1, withdraw_banks: [{ name: '钱塘农商银行' }] },
    ...{ show_switch: 0, merch_tags: [{ value: '现摘现发' }, { value: '产地直发' }], account: 'merchant2' },
  })

  // The changed account name has to work for the merchant itself, not just appear in the row.
  await app.open('/pages/order/list', { as: 'merchant2@101' })
  await app.sees('全部')
})

test('a merchant whose margin the shop holds is neither disabled nor deleted', async ({ app, page, shop }) => {
  const [mall] = shop.shops
  const [merchant] = mall!.merchants
  await app.open(`/pages/apps/merch/manage/detail?id=${merchant!.id}`)
  await row(app, '商户状态').click()
  await sheet(page).getByText('禁用').click()
  await confirm(page)
  // While the margin counts as paid, both ways of ending the merchant are refused. Setting it to
  // 未缴纳 further down opens both.
  await expect(app.notice).toHaveText('请先退还保证金后进行禁用')
  await app.tap('删除商户')
  await expect(app.notice).toHaveText('商户保证金未退款，请先退还保证金，再删除商户')

  await row(app, '缴纳状态').click()
  await sheet(page).getByText('未缴纳').click()
  await confirm(page)
  await expect(row(app, '缴纳状态')).toContainText('未缴纳')
  await row(app, '商户状态').click()
  await sheet(page).getByText('禁用').click()
  await confirm(page)
  await expect(row(app, '商户状态')).toContainText('禁用')
  // Has to be set before the tap, as it applies to the next delete call. Even then the merchant
  // must be gone and its page left.
  shop.next('POST /shop/apps/merch/manage/index/delete', 'lose')
  await app.tap('删除商户')
  await app.answer('确定')
  await expect.poll(() => mall!.merchants.includes(merchant!), app.search).toBe(false)
  await expect(app.screen).not.toHaveAttribute('data-route', 'pages/apps/merch/manage/detail', app.search)
})

test('what is changed next at once begins with what was just saved, on a slow line too', async ({
  app,
  page,
  shop,
}) => {
  const [mall] = shop.shops
  const [merchant] = mall!.merchants
  await app.open(`/pages/apps/merch/manage/detail?id=${merchant!.id}`)
  await app.sees('缴纳状态')
  // Set only after the page has loaded, so that the delay falls on the reads that follow each
  // change.
  await app.readsLate(1000)
  await row(app, '缴纳状态').click()
  await sheet(page).getByText('未缴纳').click()
  await confirm(page)
  // Disabling is refused while the margin is paid. It can succeed here only if it works with the
  // margin saved a moment ago, and not with the record as first read.
  await row(app, '商户状态').click()
  await sheet(page).getByText('禁用').click()
  await confirm(page)
  await expect(app.notice).toHaveText('操作成功')
  expect(Number(merchant!.status)).toBe(0)

  // Each round adds to the end of the remark. The second must therefore start from 周一送货 as just
  // saved; starting from the old text would lose the first addition.
  for (const more of ['周一送货', '，走后门']) {
    await row(app, '备注').click()
    await sheet(page).getByRole('textbox').tap()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(more)
    await confirm(page)
    await expect(app.notice).toHaveText('修改成功')
  }
  await expect(row(app, '备注')).toContainText('周一送货，走后门')
})

test('nothing asks about a merchant whose page was left before it was read', async ({ app, page, shop }) => {
  // Number() is applied because the value may be text: "0" alone would count as true. A merchant
  // without margin is needed, as deleting one with margin is refused before any question.
  const merchant = shop.shops[0]!.merchants.find(one => !Number(one.margin_type))!
  await app.open('/pages/apps/merch/manage/list')
  await app.tap(merchant.name)
  await app.sees('删除商户')
  await app.readsLate(1000)
  await row(app, '缴纳状态').click()
  await confirm(page)
  await app.tap('删除商户')
  await page.goBack()
  await app.isOn('pages/apps/merch/manage/list')
  // Longer than the delay of 1000, so a late answer has had time to arrive and would have opened
  // its question by now.
  await page.waitForTimeout(1500)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('what a colleague has deleted meanwhile closes its page and leaves its list', async ({ app, shop }) => {
  const place = shop.shops[0]!
  // The name is taken out now because the merchant is removed from the list below.
  const [{ name }, refused] = [place.merchants[1]!, place.merchApplications.find(one => one.check_status === -1)!]
  await app.open('/pages/apps/merch/manage/list')
  await app.tap(name)
  await app.sees('其他信息')
  // Removes the merchant behind the open page. The deletion then fails with a notice, but the page
  // must close and the list drop the entry all the same.
  place.merchants.splice(1, 1)
  await app.tap('删除商户')
  await app.answer('确定')
  await expect(app.notice).toHaveText('商户不存在或已被删除')
  await app.isOn('pages/apps/merch/manage/list')
  await expect(app.screen.getByText(name)).toHaveCount(0)

  await app.open('/pages/apps/merch/apply/list?check_status=-1')
  await app.tap(`商户名称：${refused.name}`)
  await app.sees('删除申请记录')
  place.merchApplications = place.merchApplications.filter(one => one !== refused)
  await app.tap('删除申请记录')
  await app.answer('确定')
  await app.isOn('pages/apps/merch/apply/list')
  await expect(app.screen.getByText(`商户名称：${refused.name}`)).toHaveCount(0)
})

test('a merchant that is paid by flowing balance needs a member before its terms are saved', async ({
  app,
  page,
  shop,
}) => {
  // Takes away the member that would receive the money. The save then asks about it, and even
  // after the answer no edit may have been sent.
  const merchant = Object.assign(shop.shops[0]!.merchants[1]!, { credit_member_id: 0 })
  await app.open(`/pages/apps/merch/manage/detail?id=${merchant.id}`)
  await app.tap('商户设置')
  await app.tap('保存')
  await expect(page.getByRole('alertdialog')).toContainText('当前子商户未绑定“结算会员账户”')
  await app.answer('确定')
  expect(shop.calls.some(({ route }) => route === 'POST /shop/apps/merch/manage/index/edit')).toBe(false)
})

test('a merchant and a clerk reach nothing of what the shop keeps of its merchants', async ({ app, shop }) => {
  const { id } = shop.shops[0]!.merchants[0]!
  for (const as of ['merchant', 'agent']) {
    const session = shop.openSession(shop.accounts.find(one => one.account === as)!.uid, 101)
    // Calls the shop directly with the session of the account, so the refusal is checked where the
    // request is handled and not just by what the page hides. The query carries id, ids and status
    // together, so one set serves all the actions.
    const ask = (route: string) =>
      shop.handle(`${route}`, { query: { id, ids: [id], status: 0 }, headers: { 'session-id': session.id } })
    for (const action of ['index/edit', 'index/delete', 'apply/process', 'apply/add-remark', 'change-status'])
      expect(await ask(`POST /shop/apps/merch/manage/${action}`)).toMatchObject({ error: 1 })
    // Reading is refused only to the merchant. The clerk may open the page, as shown below, but
    // gets no button to delete.
    if (as === 'merchant')
      expect(await ask('GET /shop/apps/merch/manage/index/edit')).toMatchObject({ message: '您没有商户管理的权限' })
  }
  await app.open(`/pages/apps/merch/manage/detail?id=${id}`, { as: 'agent' })
  await app.sees('果然鲜水果档')
  await expect(app.screen.getByRole('button', { name: '删除商户' })).toHaveCount(0)
})
