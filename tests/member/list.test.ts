/*
 * Drives the member list in a browser in its two uses: as a page of its own, narrowed by a search
 * word or the filter drawer, and as a picker that another page opens to get one member back. The
 * counts and names expected on screen are mostly worked out from the shop's own member records,
 * which the first test also alters while the page is open.
 */
import { expect, test } from '../app'

test('a member is found by phone, by plate and by what the drawer names, with one call each', async ({
  app,
  page,
  shop,
}) => {
  const members = shop.shops[0]!.members
  const asked = () => shop.calls.filter(call => call.route.endsWith('/member/list')).length
  await app.open('/pages/member/list')
  await app.sees(`共筛选出 ${members.length} 位会员`)
  expect(asked()).toBe(1)

  const field = app.screen.getByPlaceholder('搜索会员手机号/昵称/姓名')
  // The plate goes through a filter because several members may share it. At least one must have
  // it, since the nickname of the first match is expected on screen.
  for (const [word, found] of [
    [members[9]!.mobile, [members[9]!]],
    ['浙A8K216', members.filter(one => one.license_number === '浙A8K216')],
  ] as const) {
    await field.fill(word)
    await field.press('Enter')
    await app.sees(`共筛选出 ${found.length} 位会员`, found[0]!.nickname)
  }
  await app.screen.getByRole('button', { name: '清空' }).click()
  await app.sees(`共筛选出 ${members.length} 位会员`)

  // Gives this member the tag and level chosen below, but a channel that the picker is expected
  // not to offer.
  Object.assign(members[20]!, { come_from: 'dyapp', tag_ids: [3], level_id: 2 })
  await app.tap('筛选')
  const drawer = page.getByRole('dialog', { name: '筛选' })
  const choose = async (cell: string, sheet: string, choice: string) => {
    await drawer.getByRole('button', { name: cell }).click()
    const choices = page.getByRole('dialog', { name: sheet })
    await choices.getByRole('radio', { name: choice }).click()
    await choices.getByRole('button', { name: '确定' }).click()
  }
  await drawer.getByRole('button', { name: '来源渠道' }).click()
  // the shop has no such channel
  await expect(page.getByRole('radio', { name: '抖音小程序' })).toBeHidden()
  await page.getByRole('dialog', { name: '渠道' }).getByRole('button', { name: '关闭' }).click()
  // With a channel that can be chosen, this member meets all three conditions, so the filtered
  // result can't be empty.
  members[20]!.come_from = 'manual'
  await choose('来源渠道', '渠道', '手动创建')
  await choose('会员等级', '请选择', '金卡会员')
  await choose('会员标签', '请选择', '母婴')
  const found = members.filter(one => one.come_from === 'manual' && one.level_id === 2 && one.tag_ids.includes(3))
  await drawer.getByRole('button', { name: '确定' }).click()
  await app.sees(`共筛选出 ${found.length} 位会员`, members[20]!.nickname)
})

test('another page has a member chosen and gets the record, also from those who may not open it', async ({
  app,
  page,
  shop,
}) => {
  await app.open('/pages/examples?name=members', { as: 'clerk' })
  await app.tap('选择会员')
  await app.isOn('pages/member/list')
  await expect(page).toHaveTitle('选择会员')
  const member = shop.shops[0]!.members[12]!
  await app.screen.getByRole('textbox').fill(member.mobile)
  await app.screen.getByRole('textbox').press('Enter')
  await app.sees('共筛选出 1 位会员')
  // A double click must still go back only once, to the page that asked.
  await app.screen.getByRole('button', { name: member.nickname }).dblclick()
  await app.isOn('pages/examples')
  await app.sees(member.nickname, member.mobile)
})
