/*
 * Checks where a scan or a photograph taken from the workbench leads: to the verification page, to
 * a sign-in at the back office or to the cashier with a member. Outcomes are read on the screen
 * and, where the server keeps them, from the back office page or the simulated shop's state.
 */
import { expect, test } from '../app'
import type { App } from '../app'

/** Opens the "+" menu and chooses from it. */
const plus = async (app: App, item: string) => {
  await app.page.getByRole('button', { name: '更多功能' }).click()
  await app.tap(item)
}

test('a customer’s code leads to the desk, anything else is told', async ({ app }) => {
  await app.open()
  await plus(app, '扫码核销')
  await app.scan('https://shop.example/about')
  await expect(app.notice).toHaveText('无效的核销码')
  await app.isOn('pages/dashboard/index')
  await plus(app, '扫码核销')
  await app.scan('https://shop.example/verify?finish_code=285556308666&shop_id=101&store_id=0')
  await app.isOn('pages/verify/index')
  // The address must end with the code, so the shop_id and store_id of the scanned link may not
  // follow it.
  await expect(app.page).toHaveURL(/finish_code=285556308666$/)
})

test('the phone signs the back office in', async ({ app, shop, request }) => {
  await app.open()
  await plus(app, '扫码登录')
  // KXW with nothing after it is refused, although the rest of the address has the right form.
  await app.scan('https://shop.example/shop/apps/manageapp/manage/qrcode-login?token=KXW')
  await expect(app.notice).toHaveText('无效的登录二维码')

  const office = `${app.url}/shop/apps/manageapp/manage/qrcode-login`
  const code = /http:[^<]+KXW\w+/.exec(await (await request.get(office)).text())![0]
  const confirm = app.screen.getByRole('button', { name: '确认登录' })
  await plus(app, '扫码登录')
  await app.scan(code)
  // The first confirmation is lost on the way, and the same page must allow a second one without
  // another scan.
  shop.next('POST /shop/apps/manageapp/manage/account/qrcode-scan', 'drop')
  await confirm.click()
  await expect(app.notice).toHaveText('网络异常，请检查您的网络环境')
  await confirm.click()
  await expect(app.notice).toHaveText('登录成功')
  await app.isOn('pages/dashboard/index')
  expect(await (await request.get(code)).text()).toContain('林晓（店主） 已登录')

  await plus(app, '扫码登录')
  // This code has already signed somebody in, so it is refused when used again.
  await app.scan(code)
  await confirm.click()
  await expect(app.notice).toHaveText('二维码已失效，请刷新后重新扫描')
  await app.tap('取消登录')
  await app.isOn('pages/dashboard/index')
})

test('a link signs nobody in at the back office', async ({ app, shop, request }) => {
  const office = `${app.url}/shop/apps/manageapp/manage/qrcode-login`
  const token = /KXW(\w+)/.exec(await (await request.get(office)).text())![1]!
  await app.open(`/pages/account/qrcode-login?code=${token}`)
  await app.isOn('pages/dashboard/index')
  expect(shop.qrLogins.get(token)).toBeUndefined()
})

test('a photographed car brings its member to the cashier', async ({ app, page, shop }) => {
  shop.shops[0]!.settings.has_tamsel = 1
  await app.open()
  const photograph = async (plate: string) => {
    // The tap and the wait for the file chooser start together, or the event could pass before
    // anyone listens.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), app.tap('扫车牌号')])
    const buffer = await page.screenshot()
    await chooser.setFiles({ name: `${plate}.png`, mimeType: 'image/png', buffer })
  }
  await photograph('京A00000')
  await expect(app.notice).toHaveText('没有找到车牌为 京A00000 的会员')

  const family = shop.shops[0]!.members.filter(member => member.license_number === '浙A8K216')
  await photograph('浙A8K216')
  // Several members share this plate, so one must be picked. Taking the second shows that the
  // choice counts and not simply the first match.
  await page.getByRole('dialog', { name: '浙A8K216 的会员' }).getByText(family[1]!.mobile).click()
  await app.isOn('pages/cashier/index')
  expect(shop.shops[0]!.tills[0]!.member_id).toBe(family[1]!.id)
})
