/*
 * Lays menus, sheets and toasts over a page and checks how they close, which of them has the keys
 * and what they cover. The first tests go by what is visible and focused after a key, the last one
 * by comparing boxes on the screen.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../app'

test('the back key and Escape close the menu of the workbench', async ({ app, page }) => {
  await app.open()
  for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
    await app.screen.getByRole('button', { name: '更多功能' }).click()
    await expect(app.screen.getByRole('button', { name: '扫码核销' })).toBeVisible()
    await leave()
    // The button shows that the menu has closed, and the route shows that the step back was spent
    // on the menu and not on the page.
    await expect(app.screen.getByRole('button', { name: '更多功能' })).toBeVisible()
    await app.isOn('pages/dashboard/index')
  }
})

test('a whole row opens its picker, and the open sheet has the keys', async ({ app, page }) => {
  await app.open('/pages/statistic/select-date?current=custom')
  await app.tap('开始日期')
  const sheet = page.getByRole('dialog', { name: '开始日期' })
  await expect(sheet).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
})

test('a toast covers neither the keypad, the page’s buttons nor the field that is typed into', async ({
  app,
  page,
}) => {
  const isClearOf = async (other: Locator) => {
    const [toast, box] = [await app.notice.boundingBox(), await other.boundingBox()]
    // Only the height counts, and edges may touch: a toast from 100 to 140 is clear of a box that
    // starts at 140, but not of one that starts at 139.
    return toast!.y + toast!.height <= box!.y || toast!.y >= box!.y + box!.height
  }
  await app.open('/pages/apps/checkstand/index')
  const key = (name: string) => app.screen.getByRole('button', { name, exact: true })
  await key('5').click()
  await key('收款').click()
  await app.answer('跳过')
  await app.scan('1345678901')
  await expect(app.notice).toHaveText('付款码无法识别')
  for (const name of ['2', '5', '8']) expect(await isClearOf(key(name))).toBe(true)

  // as high as a window above a keyboard
  await page.setViewportSize({ width: 390, height: 420 })
  await app.open('/pages/account/change-password')
  const button = app.screen.getByRole('button', { name: '确认修改' })
  const field = app.screen.getByPlaceholder('请确认新密码')
  // Only the confirmation is filled in before Enter, so the form answers with a notice while this
  // field is still in use.
  await app.type(field, '12')
  await page.keyboard.press('Enter')
  await expect(app.notice).toBeVisible()
  expect(await isClearOf(button)).toBe(true)
  expect(await isClearOf(field)).toBe(true)
})
