/*
 * Walks someone who is not signed in through a store application, from account details to store
 * details to submission, and checks that a shop with registration switched off shows no form.
 * `fill` types by placeholder, so one record can complete a whole step or replace a single value.
 * The `app` fixture drives the screen, while `shop` holds the platform's state, injects faults and
 * records calls.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const nobody = { as: '', shop: 0 }

async function fill(page: Page, entries: Record<string, string>) {
  for (const [placeholder, text] of Object.entries(entries)) await page.getByPlaceholder(placeholder).fill(text)
}

const manager = {
  '请输入账号（手机号）': '13800000001',
  请输入密码: 'abcdef',
  请再次输入一遍密码: 'abcdef',
  请输入您的姓名: '王芳',
  请输入您的联系电话: '19900000000',
}

test('an invited person registers a store without signing in', async ({ app, page, shop }) => {
  await app.open('/pages/index/applyStore?shopId=101', nobody)
  await app.sees('禾木生活超市')
  await app.tap('下一步')
  await expect(app.notice).toHaveText('请输入账号')
  await fill(page, manager)
  await app.tap('下一步')
  await expect(app.notice).toHaveText('该账号已存在，请更换')
  await fill(page, { '请输入账号（手机号）': '19100000000' })
  await app.tap('下一步')

  await fill(page, { 请输入门店名称: '禾木生活·下沙店' })
  // Going back and forward must keep what was typed on both steps, so the person's name and the
  // store name are each checked after the move.
  await page.goBack()
  await expect(page.getByPlaceholder('请输入您的姓名')).toHaveValue('王芳')
  await app.tap('下一步')
  await expect(page.getByPlaceholder('请输入门店名称')).toHaveValue('禾木生活·下沙店')
  await app.tap('提交审核')
  await expect(app.notice).toHaveText('请选择门店地址')
  await app.tap('门店地址')
  const places = page.getByRole('dialog', { name: '选择位置' })
  await places.getByPlaceholder('请输入地点名称').fill('江南大道')
  await places.getByText('江南大道 228 号', { exact: true }).click()
  await places.getByRole('button', { name: '确定' }).click()
  await fill(page, { 请输入门店简介: '社区生鲜' })
  for (const [index, filled] of ['1/5', '1/10'].entries()) {
    // The chooser promise has to exist before the click, or the event could fire with nobody
    // listening. Index 0 pairs with the counter 1/5 and index 1 with 1/10.
    const chooser = page.waitForEvent('filechooser')
    await app.screen.getByLabel('添加').nth(index).click()
    await (await chooser).setFiles('public/static/images/yqzc.png')
    await app.sees(filled)
  }
  // The application is stored but its reply gets lost. The array match below also compares length,
  // so a resend that stored a second application would fail.
  shop.next('POST /api/site/account/register/create-store-account', 'lose')
  await app.tap('提交审核')
  await app.sees('提交审核成功')
  expect(shop.shops[0]!.applications).toMatchObject([
    { account: '19100000000', type: 'mobile', store_name: '禾木生活·下沙店', lat: 30.2084, address: '江南大道 228 号' },
  ])
  expect(shop.calls.filter(call => call.reply?.error === -10000)).toEqual([])
})

test('a shop that takes no registrations shows no form', async ({ app, shop }) => {
  shop.shops[1]!.settings.quick_reg = 0
  await app.open('/pages/index/applyStore?shopId=102', nobody)
  await app.sees('暂未开启注册')
  await expect(app.screen.getByRole('textbox')).toHaveCount(0)
})
