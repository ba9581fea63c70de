/*
 * Tries small controls on example pages: counters, a sheet that asks for a password, and a picture
 * that cannot be loaded.
 */
import { expect, test } from '../app'

test('a count stays within its bounds and a typed text that is no number changes nothing', async ({ app }) => {
  await app.open('/pages/examples?name=marks')
  const bounded = app.screen.getByRole('textbox', { name: '数量' }).first()
  const plus = app.screen.getByRole('button', { name: '增加' }).first()
  // The rows build on each other. 9 is cut to the upper bound 5 and 0 raised to the lower bound 1;
  // "三" then falls back to that 1, and the empty text to the 2.5 before it.
  for (const [typed, shown] of [
    ['9', '5'],
    ['0', '1'],
    ['三', '1'],
    ['2.5', '2.5'],
    ['', '2.5'],
  ] as const) {
    await app.type(bounded, typed)
    await bounded.blur()
    await expect(bounded).toHaveValue(shown)
  }
  await plus.click()
  await expect(bounded).toHaveValue('3.5')

  const free = app.screen.getByRole('textbox', { name: '数量' }).nth(1)
  const minus = app.screen.getByRole('button', { name: '减少' }).nth(1)
  // This counter may pass zero, so the bounds of the first one are not general.
  for (let i = 0; i < 3; i++) await minus.click()
  await expect(free).toHaveValue('-2')
})

test('the confirm sheet asks for the password each time it opens', async ({ app, page }) => {
  await app.open('/pages/examples?name=marks')
  const sheet = page.getByRole('dialog')
  const password = page.getByPlaceholder('请输入系统登录密码')
  const confirm = sheet.getByRole('button', { name: '确定关闭' })
  await app.tap('确认操作')
  await confirm.click()
  await expect(app.notice).toHaveText('请输入系统登录密码')

  await page.getByPlaceholder('请填写关闭原因,最多200字').fill(' 买家改主意 ')
  await password.fill('wrong')
  await confirm.click()
  await expect(app.notice).toHaveText('密码错误')
  // A refused password stays in the field for correction; only closing the sheet empties it.
  await expect(password).toHaveValue('wrong')

  await sheet.getByRole('button', { name: '关闭', exact: true }).click()
  await app.tap('确认操作')
  await expect(password).toHaveValue('')
  await password.fill('demo123')
  await confirm.click()
  // The reason comes out without the blanks typed around it.
  await app.sees('已关闭：买家改主意')
  await expect(sheet).toBeHidden()
})

test('a missing picture gives way to a stand-in', async ({ app }) => {
  await app.open('/pages/examples?name=looks')
  const picture = app.screen.getByRole('img', { name: '图片丢失' })
  await expect(picture).toHaveAttribute('src', /^data:/)
  // The replacement has to be a picture that can be decoded, and setting its address does not mean
  // it has loaded yet, hence the polling.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})
