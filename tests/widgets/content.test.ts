/*
 * Opens a page of server HTML and a page with its own header, and checks what is drawn, what has
 * been disarmed and where the back button leads.
 */
import { expect, test } from '../app'

test("the server's HTML is drawn, and nothing in it runs or covers the page", async ({ app, page }) => {
  await app.open('/pages/examples?name=html')
  await app.sees('商品说明', '查看检测报告', '图中的链接', '弹出的文字')
  await expect(app.screen.locator('svg a')).toHaveAttribute('target', '_blank')
  await expect(page.getByAltText('相对地址的图片')).toHaveJSProperty('complete', true)
  // A picture that failed to load is complete too, so only a width other than 0 proves that it was
  // decoded.
  await expect(page.getByAltText('相对地址的图片')).not.toHaveJSProperty('naturalWidth', 0)
  await expect(page.getByText('点我')).not.toHaveAttribute('href')
  await app.tap('页面上的按钮')
  expect(await page.evaluate(() => 'broken' in window)).toBe(false)
})

test('a page that draws its own header goes back, or to the workbench when it stands alone', async ({ app }) => {
  await app.open('/pages/examples')
  await app.tap('header')
  await app.tap('清空')
  await expect(app.notice).toHaveText('点了清空')
  await app.screen.getByRole('button', { name: '返回' }).last().click()
  await app.sees('html')

  // Opened directly, the page has no earlier one to return to, so its button leads to the
  // workbench.
  await app.open('/pages/examples?name=header')
  await app.sees('页面内容')
  await app.screen.getByRole('button', { name: '回到工作台' }).last().click()
  await app.isOn('pages/dashboard/index')
})
