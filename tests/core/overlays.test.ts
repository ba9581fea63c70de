import { expect, test } from '../app'

test('the back key and Escape close the menu of the workbench', async ({ app, page }) => {
  await app.open()
  for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
    await app.screen.getByRole('button', { name: '更多功能' }).click()
    await expect(app.screen.getByRole('button', { name: '扫码核销' })).toBeVisible()
    await leave()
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
