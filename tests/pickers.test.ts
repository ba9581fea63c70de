/*
 * Exercises the pickers and sheets of the examples page in a browser, with no shop data behind the
 * checks. Each test opens the same page, makes a choice in a dialog and reads the result from the
 * row that opened it. What is at stake is the state between openings: a choice that was dropped,
 * one that was confirmed, and text left in a closed sheet.
 */
import { expect, test } from './app'

const path = '/pages/examples?name=pickers'

test('a choice counts with "确定" only, and the next opening starts from it', async ({ app, page }) => {
  await app.open(path)
  const sheet = page.getByRole('dialog')
  const row = app.screen.getByRole('button', { name: '单选，有停用项' })
  await row.click()
  await expect(sheet.getByRole('radio').first()).toHaveText(/有机番茄/)
  await expect(sheet.getByRole('radio', { name: '全麦吐司' })).toBeDisabled()
  await sheet.getByRole('radio', { name: '冷泡乌龙茶' }).click()
  // Going back closes the sheet and drops the tapped radio: the row keeps 3, and the next opening
  // has the old choice checked again.
  await page.goBack()
  await expect(sheet).toBeHidden()
  await expect(row).toContainText('3')

  await row.click()
  await expect(sheet.getByRole('radio', { name: '有机番茄' })).toBeChecked()
  await sheet.getByRole('radio', { name: '冷泡乌龙茶' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(row).toContainText('5 冷泡乌龙茶')
  // Confirming must close the sheet without leaving the page behind it.
  await app.isOn('pages/examples')
})

test('ticking every row ticks "全部"', async ({ app, page }) => {
  await app.open(path)
  await app.tap('多选')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('checkbox', { name: '全部' }).click()
  await sheet.getByRole('checkbox', { name: '手工水饺' }).click()
  // Taking one row away has to untick "全部" as well, and ticking that row again brings it back
  // without a tap on "全部" itself.
  await expect(sheet.getByRole('checkbox', { name: '全部' })).not.toBeChecked()
  await sheet.getByRole('checkbox', { name: '手工水饺' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  // The value keeps the order of ticking: 4 stands behind 5 because its row was unticked and then
  // ticked again.
  await expect(app.screen.getByRole('button', { name: '多选' })).toContainText('[1,2,3,5,4,""] 全部/鲜牛奶 950ml/')
})

test('3,000 rows open and search at once', async ({ app, page }) => {
  await app.open(path)
  const sheet = page.getByRole('dialog')
  await app.tap('三千家门店')
  await expect(sheet.getByRole('radio').first()).toHaveText('第 2000 号门店')
  // A limit on the rows that exist in the page at one time. With all 3,000 radios rendered this
  // count would fail, however fast the sheet opened.
  expect(await sheet.getByRole('radio').count()).toBeLessThan(100)
  await sheet.getByRole('textbox').fill('2999')
  await sheet.getByRole('textbox').press('Enter')
  await sheet.getByRole('radio', { name: '第 2999 号门店' }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await app.sees('2999 第 2999 号门店')
})

test('the page stands still until the last of two sheets has closed', async ({ app, page }) => {
  await app.open(path)
  const scroller = app.screen.locator('.scroller')
  await app.tap('弹层')
  await page.getByRole('button', { name: '再开一层' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(2)
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(1)
  // Both sheets hold the page still, so closing the upper one must not release it while the lower
  // one is open.
  await expect(scroller).toHaveClass(/still/)
  await page.getByPlaceholder('请填写备注').fill('放在前台')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(scroller).not.toHaveClass(/still/)
  await app.tap('弹层')
  // The remark was typed before the sheet closed and has to be there when it opens again.
  await expect(page.getByPlaceholder('请填写备注')).toHaveValue('放在前台')
})
