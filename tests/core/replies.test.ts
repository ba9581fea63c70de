/*
 * Gives the app replies of an unusual shape, or cuts one off, and checks what the page shows and
 * what the shop has booked. The reply is arranged with shop.next before the step that sends the
 * request.
 */
import { expect, test } from '../app'

test('a part of a reply that is null counts as empty', async ({ app, shop, page }) => {
  shop.next('GET /shop/manage/site/notice/list', { body: { error: 0, list: null, count: null } })
  await app.open('/pages/notice/index')
  await app.sees('抱歉，暂时没有任何公告')
  await expect(page.getByText('正在搜索公告')).toHaveCount(0)
})

test('a list that others have been taken out of shows the rest', async ({ app, shop }) => {
  const left = { identity: 'orderExpressCount', title: '待发货订单', count: 46, app: '', app_name: '' }
  // The entry that is left keeps its key 2, so the list arrives as an object and not as an array.
  shop.next('GET /shop/manage/dashboard/index-new/get-backlogs-data', { body: { error: 0, data: { 2: left } } })
  await app.open('/pages/dashboard/index')
  await app.sees('待发货订单', '46')
})

test('what a browser sends again by itself counts once', async ({ app, page, shop }) => {
  const { members, ledger } = shop.shops[0]!
  const entries = ledger.length
  await app.open(`/pages/member/detail?id=${members[20]!.id}`)
  await app.tap('充值余额')
  const sheet = page.getByRole('dialog', { name: '充值余额' })
  await sheet.getByRole('radio', { name: '增加余额' }).click()
  await app.type(sheet.getByPlaceholder('请填写调整数量'), '50')
  await app.type(sheet.getByPlaceholder('请填写调整说明'), '柜台充值')
  shop.next('POST /shop/manage/member/recharge/balance', 'cut')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('操作成功')
  // Looks only at what was booked since the count was taken. A second 50.00 in this list would
  // mean that the repeated request had counted again.
  expect(ledger.slice(entries).map(one => one.change_value)).toEqual(['50.00'])
})
