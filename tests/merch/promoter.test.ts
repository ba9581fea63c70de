/*
 * Follows promoters from application to payout, as the shop handles them. The first test admits an
 * applicant and then takes withdrawals through being paid, settled by hand and refused; the others
 * cover refusing an applicant and keeping the place in a long list. Withdrawals move from '0' when
 * asked for to '1' when agreed and '2' when paid, or to '-1' when refused.
 */
import { withdrawReward } from '../../demo/merch/promoter'
import { expect, test } from '../app'

test('a member becomes a promoter, and is paid once', async ({ app, page, shop }) => {
  const place = shop.shops[0]!
  const waiting = place.members.filter(({ promoter }) => promoter?.status === 0)
  // Only an applicant who has filled in details will do, because the approval is given from the
  // sheet that shows them.
  const member = waiting.find(({ promoter }) => promoter!.apply_data)!

  await app.open('/pages/apps/merch/promoter/list')
  await app.sees('共 4 位推广员')
  await app.screen.getByRole('button', { name: '待审核' }).first().click()
  await app.isOn('pages/apps/merch/promoter/check')
  await app.screen.getByRole('textbox').fill(member.mobile)
  await app.screen.getByRole('textbox').press('Enter')
  await app.tap('申请资料')
  const sheet = page.getByRole('dialog', { name: '申请资料' })
  await expect(sheet).toContainText('推广渠道')
  await sheet.getByRole('button', { name: '通过' }).click()
  await expect(page.getByRole('alertdialog')).toContainText(`确定审核通过${member.nickname}推广员申请吗？`)
  await app.answer('确定')
  await app.sees('暂无待审核推广员信息')
  expect(member.promoter?.status).toBe(1)

  // Type '0' pays into the member's balance, which is why the balance is expected to grow by 88.
  // It can be asked for only now that the member is a promoter.
  const one = withdrawReward(place, member.id, { type: '0', amount: '88.00' })
  // Read after the request and before the payout, so the difference below is the payout alone.
  // Paying twice would show as 176.
  const balance = Number(member.balance)
  await app.open('/pages/apps/merch/promoterApply/list')
  await app.tap(one.apply_no)
  await app.tap('同意')
  await app.answer('确定')
  await app.tap('打款')
  shop.next('POST /shop/apps/merch/manage/promoter/withdraw-remit', 'lose')
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  await app.sees('返回')
  expect(Number(member.balance)).toBeCloseTo(balance + 88, 2)

  // An agreed withdrawal of type '3' can't be paid with the button, which is disabled, and is
  // settled by hand instead.
  const toBank = place.rewardWithdrawals.find(({ status, type }) => status === '1' && type === '3')!
  await app.open(`/pages/apps/merch/promoterApply/detail?id=${toBank.id}`)
  await expect(app.screen.getByRole('button', { name: '打款' })).toBeDisabled()
  await app.tap('手动处理')
  await app.answer('确定')
  await app.sees('返回')
  const refused = place.rewardWithdrawals.find(({ status }) => status === '0')!
  await app.open(`/pages/apps/merch/promoterApply/detail?id=${refused.id}`)
  await app.tap('拒绝')
  await app.answer('确定')
  await app.sees('返回')
  expect([toBank.status, refused.status]).toEqual(['2', '-1'])
})

test('an applicant is refused with a reason, by name', async ({ app, shop }) => {
  const member = shop.shops[0]!.members.find(({ promoter }) => promoter?.status === 0 && promoter.apply_data)!
  // The ampersand, blank and percent sign have a meaning in addresses. The name must still arrive
  // whole on the page for the refusal.
  Object.assign(member, { nickname: '晴&雨 100%' })
  await app.open('/pages/apps/merch/promoter/check')
  await app.screen.locator('article', { hasText: member.nickname }).getByText('拒绝', { exact: true }).click()
  await app.sees(member.nickname, '推广渠道：')
  await app.tap('审核拒绝')
  await expect(app.notice).toHaveText('请输入拒绝原因')
  await app.type(app.screen.getByPlaceholder('请填写拒绝原因'), '资料不全')
  await app.tap('审核拒绝')
  await app.isOn('pages/apps/merch/promoter/check')
  expect(member.promoter).toMatchObject({ status: -1, cause: '资料不全' })
  await expect(app.screen.locator('article', { hasText: member.nickname })).toContainText('资料不全')

  // The member is already refused by now, so opening the page for a refusal again must lead away
  // from it.
  await app.open(`/pages/apps/merch/promoter/refuse?member_id=${member.id}`)
  await expect(app.screen).not.toHaveAttribute('data-route', 'pages/apps/merch/promoter/refuse')
})

test('whoever is admitted from far down the list leaves the others in their place', async ({ app, shop }) => {
  const promoter = { status: 0, disable: 0, apply_time: '2026-12-01 10:00:00', become_time: '', invite_code: '' }
  const applicants = shop.shops[0]!.members.slice(50, 60)
  // Each member gets a copy. With one shared object, admitting a single applicant would change the
  // status of all ten.
  for (const member of applicants) member.promoter = { ...promoter }
  await app.open('/pages/apps/merch/promoter/check')
  const card = (at: number) => app.screen.getByRole('article').filter({ hasText: applicants[at]!.nickname })
  // Scrolls to the last card again and again until the tenth applicant is in view, since the list
  // may grow as it is scrolled. The short timeout lets each round give up quickly and scroll once
  // more.
  await expect(async () => {
    await app.screen.getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(card(9)).toBeInViewport({ timeout: 300 })
  }).toPass()
  await card(8).getByRole('button', { name: '通过' }).click()
  await app.answer('确定')
  await expect(card(8)).toHaveCount(0)
  // Checked without scrolling again: the card behind the admitted one must still be on screen,
  // which it wouldn't be if the list had jumped to its top.
  await expect(card(9)).toBeInViewport()
  expect(applicants.map(one => one.promoter!.status)).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 1, 0])
})
