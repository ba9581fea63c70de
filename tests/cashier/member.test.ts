/*
 * Covers choosing a member at the counter: registering a new one and giving coupons, and replacing
 * the bound member by another. In the first test the platform carries out the registration and the
 * sending but loses both answers. The counts at the end show whether the app did anything twice
 * while finding that out.
 */
import { tillOf } from '../../demo/cashier/till'
import { expect, test } from '../app'
import { atTill } from './till'

test('a new member is made at the counter, and gets each coupon once though the answer was lost', async ({
  app,
  page,
  shop,
}) => {
  const [place] = shop.shops
  const till = tillOf({ shop: place!, account: shop.accounts[0]! })
  await app.open('/pages/cashier/coupon')
  await app.tap('立即赠送（0张）')
  await expect(app.notice).toHaveText('请选择优惠券')

  await app.tap('请选择会员')
  const sheet = page.getByRole('dialog', { name: '选择会员' })
  // A number starting with 2 is refused before any search; the next one belongs to no member, so
  // the form for a new one appears.
  await page.getByPlaceholder('请输入会员手机号').fill('23900001111')
  await app.tap('搜索会员')
  await expect(app.notice).toHaveText('手机号码格式不正确')
  await page.getByPlaceholder('请输入会员手机号').fill('13900001111')
  await app.tap('搜索会员')
  await app.tap('确认注册')
  // What is missing is told one thing at a time, the nickname before the sex.
  await expect(app.notice).toHaveText('请输入会员昵称')
  await page.getByPlaceholder('请输入会员昵称').fill('春风')
  await app.tap('确认注册')
  await expect(app.notice).toHaveText('请选择会员性别')
  await sheet.getByText('性别').click()
  await page.getByRole('dialog', { name: '性别' }).getByText('未知').click()
  await page.getByRole('dialog', { name: '性别' }).getByText('确定').click()
  await sheet.getByText('会员等级').click()
  await page.getByRole('dialog', { name: '会员等级' }).getByText('金卡会员').click()
  await page.getByRole('dialog', { name: '会员等级' }).getByText('确定').click()
  // the member is made, and nobody hears of it
  shop.next('POST /shop/apps/checkstand/assistant/member/create-member', 'lose')
  // Keeps the tap for later, so it can be repeated where the button was after the sheet has
  // changed.
  const tap = await app.finger(sheet.getByRole('button', { name: '确认注册' }))
  await tap()
  const choose = sheet.getByRole('button', { name: '确定选择' })
  await choose.waitFor({ timeout: app.search.timeout })
  // nobody has seen yet who it is
  await tap()
  // Gives the second tap time to do harm; the sheet must still be open for the deliberate choice
  // that follows.
  await page.waitForTimeout(500)
  await choose.click()
  await expect(sheet).toBeHidden()
  await expect(page.getByText('插槽内容')).toHaveCount(0)
  const member = place!.members.at(-1)!
  // 未知 is stored as 0, and 金卡会员 is level 2.
  expect(member).toMatchObject({ mobile: '13900001111', sex: 0, level_id: 2 })
  expect(till.member_id).toBe(member.id)

  const few = place!.couponStock.find(one => one.stock === 3)!
  const card = app.screen.getByRole('listitem').filter({ hasText: few.title })
  // Four taps on a coupon of which three are left: the number stops at 3.
  for (let tap = 0; tap < 4; tap++) await card.getByLabel('增加').click()
  await page.getByPlaceholder('搜索优惠券名称').fill('满百')
  await page.getByPlaceholder('搜索优惠券名称').press('Enter')
  // The search hides the card but keeps its three coupons chosen, so one more makes the four on
  // the button.
  await expect(card).toBeHidden()
  await app.tap('满百立减券')
  shop.next('POST /shop/apps/checkstand/assistant/service/coupon/send', 'lose')
  await app.tap('立即赠送（4张）')
  await expect(app.notice).toHaveText('操作成功')
  await app.sees('立即赠送（0张）')
  // A second sending after the lost answer would show here as more than four coupons.
  expect(place!.coupons.filter(one => one.member_id === member.id)).toHaveLength(4)
  expect(few.stock).toBe(0)
})

test('the next number is typed at once when the customer is somebody else', async ({ app, page, shop }) => {
  const till = await atTill(shop)
  const [first, second] = till.shop.members
  await till.bind(first!.id)
  await app.open('/pages/cashier/index')
  await app.tap(first!.nickname)
  await page.getByRole('button', { name: '重新选择' }).click()
  // The field has the focus without a tap, which is why the number can be typed on the bare
  // keyboard.
  await expect(page.getByPlaceholder('请输入会员手机号')).toBeFocused()
  await page.keyboard.type(second!.mobile)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '确定选择' }).click()
  await app.sees(second!.nickname)
  expect(till.shop.tills[0]!.member_id).toBe(second!.id)
})
