/*
 * Drives the app in a browser through signing in, signing out and the first start, and checks what
 * the person sees. The app fixture opens pages and taps, while the shop fixture queues faulty
 * answers for coming calls and records the calls made. A queued fault must be set before the
 * action that triggers its call. Several tests hold back or delay an answer to check what happens
 * in between.
 */
import { expect, test } from '../app'

/**
 * For tests that begin before anybody has signed in or chosen a shop.
 */
const nobody = { as: '', shop: 0 }

test('signing in says what is missing or wrong, keeps what was typed, and leads to the shops', async ({
  app,
  page,
}) => {
  await app.open('/pages/account/login', nobody)
  const error = app.screen.getByRole('alert')
  const button = app.screen.getByRole('button', { name: '立即登录' })
  const account = page.getByPlaceholder('请输入登录帐号')
  const password = page.getByPlaceholder('请输入登录密码')
  await app.sees('我已阅读并同意')
  // Measured before the first message appears, so the later comparison shows that the message does
  // not shift the button.
  const place = await button.boundingBox()

  await button.click()
  await expect(error).toHaveText('请输入登录帐号')
  await account.fill('owner')
  await button.click()
  await expect(error).toHaveText('请输入登录密码')
  await password.fill('wrong')
  await button.click()
  await expect(error).toHaveText('请阅读并同意《用户服务协议》和《隐私政策》')
  // a second tap would meet the agreement's link
  expect(await button.boundingBox()).toEqual(place)
  await app.screen.getByRole('checkbox').check()
  await button.click()
  await expect(error).toHaveText('帐号或密码错误')
  await expect(app.notice).toBeHidden()
  await expect(account).toHaveValue('owner')

  // Tabbing into the password field selects its content, so the typing replaces 'wrong' instead of
  // adding to it.
  await account.press('Tab')
  await page.keyboard.type('demo123')
  await page.keyboard.press('Enter')
  await app.isOn('pages/shop/list')
  await app.sees('我管理的店铺(4)')
})

for (const [answer, fault, text] of [
  ['a page of HTML', { status: 502, body: '<h1>Bad Gateway</h1>' }, '服务端异常，请稍后'],
  ['nothing', 'drop', '网络异常，请检查您的网络环境'],
] as const)
  test(`a sign-in to which the server answers ${answer} can be tried again`, async ({ app, shop }) => {
    await app.open('/pages/account/login', nobody)
    // The fault meets only the first attempt. The second tap fills in nothing, so it also relies
    // on the form having kept its text.
    shop.next('POST /api/site/account/login/post', fault)
    await app.signIn()
    await expect(app.screen.getByRole('alert')).toHaveText(text)
    await app.screen.getByRole('button', { name: '立即登录' }).click()
    await app.isOn('pages/shop/list')
  })

test('a sign-in whose answer was lost leaves nobody signed in', async ({ app, page, shop }) => {
  await app.open('/pages/account/login', nobody)
  shop.next('POST /api/site/account/login/post', 'lose')
  await app.signIn()
  await expect(app.screen.getByRole('alert')).toBeVisible()
  // Changing the hash moves within the loaded app without a reload, so a sign-in left over in
  // memory would show here.
  await page.evaluate(() => (location.hash = '#/pages/shop/list'))
  await expect(app.notice).toHaveText('登录已失效，请重新登录')
  await app.isOn('pages/account/login')
})

test('the back key leaves no sign-in behind that is still under way', async ({ app, page }) => {
  await app.open('/', nobody)
  await app.tap('立即登录')
  await app.signIn()
  await app.isOn('pages/shop/list')
  await page.goBack()
  await app.tap('立即登录')
  // the person before is signed out first
  let answer = () => {}
  // The executor runs at once, so answer already holds the resolver when the route below starts to
  // wait.
  const slow = new Promise<void>(resolve => (answer = resolve))
  // Holding the sign-out keeps the second sign-in pending while the back key is pressed.
  await page.route('**/account/logout', async route => (await slow, route.continue()))
  await app.signIn()
  await expect(app.notice).toHaveText('请稍后...')
  await page.evaluate(() => history.back())
  // The sign-in page is already open, so without this wait the next check could pass before the
  // back step has had any effect.
  await page.waitForTimeout(300)
  await app.isOn('pages/account/login')
  answer()
  await app.isOn('pages/shop/list')
})

test('the entry page waits for the network and goes on when it is back', async ({ app, page, shop }) => {
  const settings = 'GET /api/site/settings/get'
  // it asks again by itself, each time after a longer while
  for (let tries = 0; tries < 3; tries++) shop.next(settings, { status: 502, body: '<h1>Bad Gateway</h1>' })
  await app.open('/', nobody)
  await app.sees('联网失败啦，点击上面的小房子重试一下吧~')
  await app.sees('一部手机，管好一家店')

  // The second outage hits a page that is already loaded, and no reload follows: the button must
  // work once the network is back.
  await page.context().setOffline(true)
  await app.sees('联网失败啦，点击上面的小房子重试一下吧~')
  await page.context().setOffline(false)
  await app.screen.getByRole('button', { name: '立即登录' }).click()
  await app.isOn('pages/account/login')
})

test('a session that ended on the server leads to the sign-in page, which says why', async ({ app, page, shop }) => {
  await app.open('/pages/dashboard/index')
  await app.sees('禾木生活超市')
  // no call of the workbench may end the session before the tap does
  await page.waitForLoadState('networkidle')
  // Ends the sessions on the server side only. The page still believes it is signed in until its
  // next call is answered.
  for (const session of shop.sessions.values()) session.uid = undefined
  await app.tap('店铺')
  await app.isOn('pages/account/login')
  await expect(app.screen.getByPlaceholder('请输入登录帐号')).toBeVisible()
  await expect(app.notice).toHaveText('登录已失效，请重新登录')

  await app.signIn('cashier')
  await app.isOn('pages/dashboard/index')
  await app.sees('拾光烘焙')
})

test('the next person signs in on the same phone and finds nothing of the one before', async ({ app, page, shop }) => {
  await app.open('/pages/mine/index', { store: 1001 })
  await app.tap('退出登录')
  await app.answer('取消')
  // Refuses the first confirmed sign-out, so the person must stay on the page. The next one gets
  // the ordinary answer.
  shop.next('POST /api/site/account/logout', { body: { error: 1, message: '系统繁忙' } })
  await app.tap('退出登录')
  await app.answer('确定')
  await expect(app.notice).toHaveText('系统繁忙')
  await app.isOn('pages/mine/index')

  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  // Read before the next sign-in, which could write some of these keys again.
  const kept = await page.evaluate(() => Object.keys(localStorage))
  for (const key of ['shopId', 'isMerch', 'isMultistore', 'storeName', 'storeInfo']) expect(kept).not.toContain(key)

  await app.signIn('newcomer')
  await app.isOn('pages/shop/list')
  await app.sees('我管理的店铺(0)')
  // Drops what is held in memory, so a former person's shops that had stayed in the storage would
  // come back here.
  await page.reload()
  await app.sees('我管理的店铺(0)')
})

test('WeChat signs in the account that it is bound to', async ({ app, page }) => {
  await app.open('/pages/account/login', nobody)
  const wechat = app.screen.getByRole('button', { name: '微信登录' })
  await wechat.click()
  await expect(app.screen.getByRole('alert')).toContainText('请阅读并同意')
  await app.screen.getByRole('checkbox').check()
  // Changes the identity that WeChat reports: union-99 belongs to no account, union-3 to one that
  // goes straight to the workbench.
  await page.evaluate(() => (window.phone.unionid = 'union-99'))
  await wechat.click()
  await expect(app.screen.getByRole('alert')).toHaveText('该微信尚未绑定帐号')
  await page.evaluate(() => (window.phone.unionid = 'union-3'))
  await wechat.click()
  await app.isOn('pages/dashboard/index')
  await app.sees('拾光烘焙')
})

test('WeChat that is asked twice, and answers late, signs in once', async ({ app, page, shop }) => {
  await app.open('/pages/account/login', nobody)
  await page.evaluate(() => {
    // Each call answers after 1500 ms, so the second tap, about 900 ms after the first, falls
    // while the first is still waiting.
    window.shell!.wechat!.login = async () => {
      await new Promise(resolve => setTimeout(resolve, 1500))
      return { unionid: 'union-3', openid: '' }
    }
  })
  await app.screen.getByRole('checkbox').check()
  const wechat = app.screen.getByRole('button', { name: '微信登录' })
  await wechat.click()
  await page.waitForTimeout(900)
  await wechat.click()
  await app.isOn('pages/dashboard/index')
  // A second answer would arrive about 900 ms after the first, so this wait outlasts it before the
  // calls are examined.
  await page.waitForTimeout(1500)
  await app.sees('拾光烘焙')
  // Signing in over somebody signs that person out first, so a sign-out call would betray a second
  // sign-in.
  expect(shop.calls.filter(({ route }) => route.endsWith('/logout'))).toEqual([])
})

test('on its first start a phone asks for consent before anything is sent', async ({ app, page, shop }) => {
  // Runs before the page's own scripts on each load, the later reload included. Quitting only sets
  // the title, so the test can go on in the same page.
  await page.addInitScript(() => {
    window.shell = { consent: { quit: () => (document.title = '已退出') } }
  })
  await page.goto(app.url)
  const dialog = page.getByRole('alertdialog')
  // The pattern is anchored only at the end, so the host in front of the path does not matter.
  await expect(dialog.getByRole('link', { name: '《服务协议》' })).toHaveAttribute('href', /manage\/agreement$/)
  await dialog.getByText('暂不同意').click()
  await expect(dialog).toHaveAccessibleName('确认提示')
  await dialog.getByRole('button', { name: '退出应用' }).click()
  await expect(page).toHaveTitle('已退出')
  // Covers the refusal and the quitting too. It has to stand before the consent, after which calls
  // may go out.
  expect(shop.calls).toEqual([])

  await dialog.getByRole('button', { name: '同意并继续' }).click()
  await app.sees('立即登录')
  // Nothing in the dialog is tapped after this, so the consent given before has to carry over.
  await page.reload()
  await app.sees('立即登录')
})
