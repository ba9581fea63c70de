/*
 * Takes built files or a reply away from the browser and checks that the app says so and recovers
 * once they can be fetched again. A test blocks a pattern, taps, reads the message, lifts the
 * block and tries again. The block has to be in place before the file is first wanted, because a
 * module that has loaded is not fetched a second time. The patterns give the stem of a file name
 * and leave the rest open.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'

/** The connection is lost for the app's own files that match; a later call brings it back. */
async function lose(page: Page, files: RegExp) {
  await page.route(files, route => route.abort())
  // Without a handler, unroute drops every route set for this pattern, so one call is enough to
  // bring the files back.
  return () => page.unroute(files)
}

/** Its own file, and one that others need as well. */
for (const file of [/assets\/change-password-\w+.*\.js/, /assets\/password-.*\.js/, /assets\/change-password-.*\.css/])
  test(`a page opens at the next tap when ${file.source} was lost`, async ({ app, page }) => {
    await app.open('/pages/mine/index')
    // The page is drawn before the files are lost, so that the block meets what the tap asks for
    // and not the start of the app.
    await app.sees('修改密码')
    const back = await lose(page, file)
    await app.tap('修改密码')
    await expect(app.notice).toHaveText('页面加载失败，请检查网络后重试')
    await back()
    await app.tap('修改密码')
    await app.isOn('pages/account/change-password')
    await expect(app.screen.getByPlaceholder('请输入原密码')).toBeVisible()
  })

test('a scanner opens at the next tap, and what was typed is still there', async ({ app, page }) => {
  await app.open('/pages/examples?name=search')
  const field = app.screen.getByRole('textbox').first()
  await field.fill('拿铁')
  const back = await lose(page, /assets\/ScannerView-.*\.js/)
  await app.screen.getByRole('button', { name: '扫码' }).click()
  await expect(app.notice).toHaveText('加载失败，请检查网络后重试')
  await expect(field).toHaveValue('拿铁')
  await back()
  await app.screen.getByRole('button', { name: '扫码' }).click()
  await app.scan('A1')
  await app.sees('搜索：A1')
})

for (const [file, name] of [
  [/assets\/PickerWheels-.*\.js/, 'their own file'],
  [/assets\/swipe-item-.*\.js/, 'one they share'],
] as const)
  test(`wheels come with the next opening after ${name} was lost`, async ({ app, page }) => {
    await app.open('/pages/examples?name=wheels')
    await app.sees('2024-01-31')
    const back = await lose(page, file)
    await app.tap('2024-01-31')
    await app.sees('加载失败，请检查网络后重试')
    await back()
    // Leaves the opening that failed, because the wheels are asked for again with the next one.
    await page.goBack()
    await app.tap('2024-01-31')
    await app.sees('01月')
  })

for (const [what, address, file, sign, drawn] of [
  ['a chart', '/pages/order/index', /assets\/charts-.*\.js/, '图表加载失败，点击重试', 'canvas'],
  ['a text', '/pages/examples?name=html', /assets\/safe-html-.*\.js/, '内容加载失败，点击重试', '.rich-text img'],
] as const)
  test(`${what} draws itself at the next tap`, async ({ app, page }) => {
    // The loss comes before the page is opened here, since a chart or a text wants its file while
    // the page draws itself and not at a tap.
    const back = await lose(page, file)
    await app.open(address)
    await app.sees(sign)
    await back()
    await app.tap(sign)
    await expect(app.screen.locator(drawn).first()).toBeVisible()
  })

test('a phone that runs the version before asks for a new start when its files are gone', async ({ app, page }) => {
  await app.open('/pages/mine/index')
  await app.sees('修改密码')
  const file = /assets\/change-password-.*\.js/
  // A 404 comes from a server that answers but no longer has the file, while an abort is a lost
  // connection. The app meets the first with a question and the second with a notice.
  await page.route(file, route => route.fulfill({ status: 404 }))
  await app.tap('修改密码')
  await app.answer('稍后')
  await app.isOn('pages/mine/index')
  await app.tap('修改密码')
  await expect(page.getByRole('alertdialog')).toBeVisible()
  // The file has to be back before the new start is accepted, since the tap that follows needs it.
  await page.unroute(file)
  await app.answer('重新打开')
  await app.tap('修改密码')
  await app.isOn('pages/account/change-password')
})

test('pictures come with the connection, whichever page a start without one has led to', async ({ app, page }) => {
  await page.route('**/api/site/settings/get*', route => route.abort())
  await app.open('/pages/member/list')
  const face = app.screen.locator('[data-page] img').first()
  await expect(face).toHaveAttribute('src', /^data:/)
  await page.unroute('**/api/site/settings/get*')
  // Lifting the block tells the page nothing. Going offline and back makes the browser report a
  // connection, and that is the sign on which the picture has to change from its data: address to
  // the real one.
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  await expect(face).toHaveAttribute('src', /\/attachment\//)
})
