/*
 * Covers the account page: which rows appear for a shop, a merchant or a store, and what the rows
 * do once tapped. Expected data is prepared by editing the platform's shop records before the page
 * opens. Actions that leave the app are read from `window.phone`, where `done` lists them in order
 * and fields such as `unionid` decide who the phone's WeChat user is.
 */
import { expect, test } from '../app'

const rows = [
  '经营状态',
  '切换店铺',
  '切换门店',
  '修改密码',
  '邀请注册门店',
  '门店二维码',
  '技术支持',
  '微信登录',
  '当前版本',
]

for (const [who, place, seen] of [
  ['a shop', { shop: 102 }, ['经营状态', '切换店铺', '修改密码', '邀请注册门店', '微信登录', '当前版本']],
  ['a merchant', { as: 'merchant' }, ['经营状态', '微信登录', '当前版本']],
  ['a store', { store: 1001 }, ['切换门店', '修改密码', '微信登录', '当前版本']],
  [
    'a store of the custom edition',
    { shop: 104, store: 1041 },
    ['切换门店', '修改密码', '门店二维码', '技术支持', '微信登录', '当前版本'],
  ],
] as const)
  test(`${who} sees its own rows`, async ({ app }) => {
    await app.open('/pages/mine/index', place)
    // Waits for the end of the page before counting. An expected count of 0 would also hold on a
    // page that has not rendered yet, so absent rows could pass for the wrong reason.
    await app.sees('退出登录', '当前版本')
    // Runs over the full list rather than the expected rows, so a row that should not be there
    // fails as well. For the merchant 3 of the 9 rows must appear once and the other 6 not at all.
    for (const row of rows)
      await expect(app.screen.getByText(row, { exact: true })).toHaveCount(seen.some(one => one === row) ? 1 : 0)
  })

test('a merchant closes its own business, not the shop', async ({ app, page, shop }) => {
  await app.open('/pages/mine/index', { as: 'merchant' })
  await app.sees('营业')
  await app.tap('经营状态')
  const sheet = page.getByRole('dialog', { name: '经营设置' })
  await sheet.getByText('休息', { exact: true }).click()
  await sheet.getByText('确定').click()
  await expect(sheet).toBeHidden()
  await app.sees('休息')
  // The merchant's status and the shop's own are stored side by side. Closing the first sets
  // `merch` to 0 while `base` has to stay at 1.
  expect(shop.shops[0]!.business).toMatchObject({ merch: { shop_opening_status: 0 }, base: { shop_opening_status: 1 } })
})

test("the shop's links lead out of the app, and only to web pages", async ({ app, page, shop }) => {
  const { center_thumbs, custom_button } = shop.shops.find(one => one.id === 104)!.links!
  center_thumbs.splice(0, 1)
  // Adds a button with a script address. It must end in a notice with the page unchanged, whereas
  // the dial, map and mini program links are carried out.
  custom_button.push({ imgUrl: '', text: '脚本', linkType: 'diy_link', wechatLink: 'javascript:alert(1)' })
  await app.open('/pages/mine/index', { shop: 104, store: 1041 })

  await app.tap('技术支持')
  await app.tap('到店导航')
  await app.tap('配件商城')
  // Polls because the actions may be recorded after the taps return. The whole list is compared,
  // so an extra action or another order fails too.
  await expect
    .poll(() => page.evaluate(() => window.phone.done))
    .toEqual([
      ['dial', '057188880000'],
      ['openMap', expect.objectContaining({ latitude: 30.2436, name: '驰诚·钱江路店' })],
      ['miniProgram', { id: 'gh_demo', path: 'pages/index' }],
    ])
  await app.tap('脚本')
  await expect(app.notice).toHaveText('链接无法打开')
  await app.isOn('pages/mine/index')

  await app.screen.locator('.slides img').click()
  await expect(app.screen.frameLocator('iframe').getByRole('heading')).toHaveText('驰诚·钱江路店 上城区钱江路 639 号')
  await page.goBack()
  await app.isOn('pages/mine/index')

  // links followed within it don't hold anybody there
  await app.screen.locator('.slides img').click()
  const web = app.screen.frameLocator('iframe')
  for (const step of ['一', '二']) {
    // Plants a link inside the framed page and follows it, which adds an entry to the browser
    // history.
    await web.locator('body').evaluate((body, text) => {
      const link = Object.assign(document.createElement('a'), { href: `?step=${text}`, textContent: `第${text}页` })
      body.prepend(link)
    }, step)
    await web.getByText(`第${step}页`).click()
    // The planted link disappears once the new document has replaced the old one, so a count of 0
    // proves that the navigation took place before the next step begins.
    await expect(web.getByText(`第${step}页`)).toHaveCount(0)
  }
  // After two navigations inside the frame, a single tap on the back button must still lead to the
  // account page, not just one step back within the frame.
  await app.screen.getByLabel('返回').click()
  await app.isOn('pages/mine/index')
  await app.tap('修改密码')
  await app.isOn('pages/account/change-password')
})

test("the store's codes are saved, its link is copied", async ({ app, page, shop }) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.open('/pages/mine/index', { shop: 104, store: 1041 })
  // Replaces one reply with an error. The first tap may only show its message; the second gets the
  // real reply and opens the sheet.
  shop.next('GET /shop/apps/store/manage/store/qrcode', { body: { error: 1, message: '门店未开通' } })
  await app.tap('门店二维码')
  await expect(app.notice).toHaveText('门店未开通')
  await app.tap('门店二维码')
  const sheet = page.getByRole('dialog', { name: '门店二维码' })
  await sheet.getByRole('tab', { name: '微信小程序' }).click()
  await expect(sheet.getByAltText('微信小程序')).toHaveAttribute('src', /wxapp-store-1041/)
  await sheet.getByText('保存图片').click()
  await expect(app.notice).toHaveText('保存成功')
  await sheet.getByText('复制链接').click()
  await expect(app.notice).toHaveText('复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/\/pages\/store\?id=1041$/)
})

test('a WeChat account is bound after a question, unless it belongs to another person', async ({ app, page }) => {
  await app.open('/pages/mine/index', { shop: 102 })
  await app.tap('微信登录')
  await app.answer('取消')
  // Changes who the phone's WeChat user is. The nickname has to show up in the question, and
  // `union-2` is refused because it is already bound elsewhere, while `union-new` below is
  // accepted.
  await page.evaluate(() => Object.assign(window.phone, { unionid: 'union-2', nickName: '小周' }))
  await app.tap('微信登录')
  await expect(page.getByRole('alertdialog')).toContainText("确定要将该帐号绑定到'小周'微信帐号上吗?")
  await app.answer('确定')
  await expect(app.notice).toHaveText('该微信已绑定其他帐号')
  await page.evaluate(() => Object.assign(window.phone, { unionid: 'union-new', nickName: '新的微信' }))
  await app.tap('微信登录')
  await app.answer('确定')
  await expect(app.notice).toHaveText('绑定成功')
  await app.sees('新的微信')
})

test('the invitation goes to a chat or the clipboard, and into the share menu', async ({ app, page }) => {
  await app.open('/pages/mine/index', { shop: 102 })
  await app.tap('邀请注册门店')
  await page.getByRole('dialog').getByText('微信好友').click()
  const href = expect.stringMatching(/applyStore\?shopId=102$/)
  await expect
    .poll(() => page.evaluate(() => window.phone.done))
    .toEqual([['share', expect.objectContaining({ title: '注册门店', href })]])
  // The share menu gets a path inside the app, while the chat gets a full link. Both must carry
  // the id of the open shop, 102.
  expect(await page.evaluate(() => window.phone.sharedPage()?.path)).toBe('/pages/index/applyStore?shopId=102')
})
