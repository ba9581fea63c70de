/*
 * Exercises changing the password, reading the agreements and editing the profile. Refused input
 * is checked through the notice and through what the fields still show, accepted input through the
 * platform's recorded calls and accounts. The helpers `change` and `edit` repeat the typing, so
 * the tests mostly list inputs and the answers expected for them.
 */
import { expect, test } from '../app'

test('a new password ends the session and is asked at the next sign-in', async ({ app, page }) => {
  await app.open('/pages/account/change-password')
  // The confirmation defaults to the new password, so only the cases about refusals have to pass
  // it.
  const change = async (original: string, password: string, confirmation = password) => {
    await page.getByPlaceholder('请输入原密码').fill(original)
    await page.getByPlaceholder('请输入新密码').fill(password)
    await page.getByPlaceholder('请确认新密码').fill(confirmation)
    await page.getByRole('button', { name: '确认修改' }).click()
  }
  // Each row breaks a single rule, so its message can come from that rule alone. For example,
  // `short` has 5 characters where at least 6 are needed, but it is confirmed correctly.
  for (const [original, password, confirmation, told] of [
    ['', 'secret1', 'secret1', '请输入原始密码'],
    ['demo123', 'short', 'short', '请输入6-20位的密码'],
    ['demo123', 'secret1', 'secret2', '两次密码输入的不一致'],
    ['wrong', 'secret1', 'secret1', '原密码错误'],
  ] as const) {
    await change(original, password, confirmation)
    await expect(app.notice).toHaveText(told)
  }
  // A refused change must not empty the form, so the person can correct just the field that was
  // wrong.
  await expect(page.getByPlaceholder('请输入新密码')).toHaveValue('secret1')

  await change('demo123', 'secret1')
  await app.isOn('pages/account/login')
  await expect(app.notice).toHaveText('修改成功，请重新登录')
  // The old password has to fail first, which shows that the change really took effect. After that
  // only the password is retyped, since the rest of the sign-in form stays filled.
  await app.signIn('owner', 'demo123')
  await app.sees('帐号或密码错误')
  await page.getByPlaceholder('请输入登录密码').fill('secret1')
  await page.getByRole('button', { name: '立即登录' }).click()
  await app.isOn('pages/shop/list')
})

test('anyone may read the agreements', async ({ app, page }) => {
  await app.open('/pages/account/agreement?type=user', { as: '' })
  await app.sees('用户服务协议', '欢迎使用商家助手。')
  // An unknown type does not fail but falls back to the privacy policy.
  await app.open('/pages/account/agreement?type=other', { as: '' })
  await expect(page).toHaveTitle('隐私政策')
})

test('each change saves the whole profile; a required field is not emptied', async ({ app, page, shop }) => {
  await app.open('/pages/account/profile')
  const editor = page.getByRole('dialog')
  const edit = async (label: string, text: string) => {
    await app.screen.getByRole('button', { name: label }).click()
    await editor.getByRole('textbox').fill(text)
    await editor.getByRole('textbox').press('Enter')
  }
  await edit('联系人', '')
  await expect(app.notice).toHaveText('请输入联系人')
  await app.sees('林晓')

  await edit('工牌号', 'A-07')
  await expect(app.notice).toHaveText('修改成功')
  // Only the badge was edited, yet the call carries the other fields too. That `contact_name` is
  // still 林晓 shows that the emptied name refused above did not slip into this later save.
  expect(shop.calls.findLast(call => call.route.endsWith('/profile/set'))!.query).toMatchObject({
    profiles: { contact_name: '林晓', wechat: '' },
    diy_profiles: { badge: 'A-07' },
  })

  await edit('联系电话', '12345')
  await expect(app.notice).toHaveText('联系电话格式有误')
  // A badly formatted phone number stays visible after the refusal, unlike the emptied contact
  // name, which goes back to its old value.
  await app.sees('12345')

  await app.tap('注销帐号')
  await expect(page.getByRole('alertdialog')).toContainText('暂不支持在应用内注销帐号')
})

test('a new avatar is stored with the profile', async ({ app, page, shop }) => {
  await app.open('/pages/account/profile')
  const chooser = page.waitForEvent('filechooser')
  await app.tap('头像')
  await (await chooser).setFiles('public/static/images/noface.png')
  await expect(app.notice).toHaveText('修改成功')
  // Checks the stored account first and then the picture on screen, so the page has to show the
  // uploaded file and not a local preview.
  expect(shop.accounts[0]!.avatar).toMatch(/png$/)
  await expect(app.screen.locator('img')).toHaveAttribute('src', new RegExp(shop.accounts[0]!.avatar))
})
