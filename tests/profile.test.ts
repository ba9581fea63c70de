/*
 * Checks the password form through to the next sign-in, and the agreement pages that open without
 * an account. The first test sends refused changes, then a valid one, and signs in with the old
 * and the new password to prove that the change took effect.
 */
import { expect, test } from './app'

test('a new password ends the session and is asked at the next sign-in', async ({ app, page }) => {
  await app.open('/pages/account/change-password')
  const change = async (original: string, password: string, confirmation = password) => {
    await page.getByPlaceholder('请输入原密码').fill(original)
    await page.getByPlaceholder('请输入新密码').fill(password)
    await page.getByPlaceholder('请确认新密码').fill(confirmation)
    await page.getByRole('button', { name: '确认修改' }).click()
  }
  // Each row is stopped by a different check. 'short' has five characters, one below the minimum
  // of six, and the last row passes the checks on form and fails on the original password.
  for (const [original, password, confirmation, told] of [
    ['', 'secret1', 'secret1', '请输入原始密码'],
    ['demo123', 'short', 'short', '请输入6-20位的密码'],
    ['demo123', 'secret1', 'secret2', '两次密码输入的不一致'],
    ['wrong', 'secret1', 'secret1', '原密码错误'],
  ] as const) {
    await change(original, password, confirmation)
    await expect(app.notice).toHaveText(told)
  }
  // A refusal leaves the typed passwords in the form.
  await expect(page.getByPlaceholder('请输入新密码')).toHaveValue('secret1')

  await change('demo123', 'secret1')
  await app.isOn('pages/account/login')
  await expect(app.notice).toHaveText('修改成功，请重新登录')
  await app.signIn('owner', 'demo123')
  await app.sees('帐号或密码错误')
  // The account name is still filled in after the failed attempt, so the password alone is typed
  // again.
  await page.getByPlaceholder('请输入登录密码').fill('secret1')
  await page.getByRole('button', { name: '立即登录' }).click()
  await app.isOn('pages/shop/list')
})

test('anyone may read the agreements', async ({ app, page }) => {
  await app.open('/pages/account/agreement?type=user', { as: '' })
  await app.sees('用户服务协议', '欢迎使用商家助手。')
  // A type other than "user" shows the privacy policy here instead of an error.
  await app.open('/pages/account/agreement?type=other', { as: '' })
  await expect(page).toHaveTitle('隐私政策')
})
