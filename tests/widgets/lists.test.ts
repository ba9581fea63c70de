import { expect, test } from '../app'

test('a list of 5,000 rows keeps a bounded number of them in the page', async ({ app, page }) => {
  await app.open('/pages/examples?name=lists')
  await app.sees('第 1 行')
  const scroller = app.screen.locator('.scroller')
  for (let i = 0; i < 40; i++) {
    await scroller.evaluate(element => element.scrollBy(0, 2000))
    await page.waitForTimeout(60)
  }
  expect(await page.locator('[data-page]').count()).toBeGreaterThan(30)
  expect(await app.screen.locator('.kx-cell').count()).toBeLessThan(200)

  await scroller.evaluate(element => element.scrollTo(0, 0))
  await app.sees('第 1 行')

  const search = app.screen.getByRole('textbox')
  await search.fill('第 4999')
  await search.press('Enter')
  await app.sees('第 4999 行', '已经到底了')
})
