/*
 * Checks that a session id stops working whenever the person's sign-in state changes. The main
 * test collects ids known to the platform at several moments, lets a sign-in, a sign-out, a WeChat
 * sign-in or a password change happen, and then asks the platform with those ids from outside the
 * browser. Ids must be noted before the step that should end them, or the check would miss them.
 */
import type { APIRequestContext } from '@playwright/test'
import { expect, test } from '../app'

const nobody = { as: '', shop: 0 }

/** What the platform answers to somebody else who has noted a session's id. */
const ask = async (request: APIRequestContext, url: string, id: string) => {
  const headers = { 'session-id': id, 'shop-id': '102' }
  return (await (await request.get(`${url}/api/site/account/shops/list`, { headers })).json()) as { error: number }
}

test('a session id serves one sign-in: none from before it, none after it', async ({ app, page, shop, request }) => {
  // The set only grows, so a later check also covers the ids from earlier steps.
  const noted = new Set<string>()
  const note = () => [...shop.sessions.keys()].forEach(id => noted.add(id))
  const answers = async () => {
    const replies = await Promise.all([...noted].map(id => ask(request, app.url, id)))
    // Reducing the replies to a set makes one comparison enough: a single id that still worked
    // would add a 0 next to -10000.
    return new Set(replies.map(reply => reply.error))
  }
  const own = () => page.evaluate(() => JSON.parse(localStorage.getItem('sessionId') ?? '""') as string)

  // the picture's address shows an id to anyone
  await app.open('/pages/account/forget/mobile-or-email', nobody)
  const picture = page.getByRole('img', { name: '图形验证码' })
  const shown = new URL((await picture.getAttribute('src'))!).searchParams.get('session-id')!
  await page.goto(`${app.url}/#/pages/account/login`)
  await app.signIn('cashier', 'wrong')
  await expect(app.screen.getByRole('alert')).toHaveText('帐号或密码错误')
  note()
  // Makes sure that the id visible in the picture's address is among those tested, since it was
  // known before anybody signed in.
  expect(noted).toContain(shown)
  await app.signIn('cashier')
  await app.isOn('pages/dashboard/index')
  expect(await answers()).toEqual(new Set([-10000]))
  // The counterpart to the refusals: the browser's current id gets 0, so the call itself works and
  // the errors come from the old ids.
  expect((await ask(request, app.url, await own())).error).toBe(0)

  // Notes the id now in use while it still serves, so that signing out has to end it.
  note()
  await page.goto(`${app.url}/#/pages/mine/index`)
  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  expect(await answers()).toEqual(new Set([-10000]))
  const left = await page.evaluate(() => Object.keys(localStorage))
  for (const key of ['isLogin', 'loginInfo', 'user_perms', 'app_perms', 'store_perms']) expect(left).not.toContain(key)

  await app.screen.getByRole('checkbox').check()
  // Sets the phone's WeChat user to one with an account, so this sign-in needs no password but
  // must bring a new id just the same.
  await page.evaluate(() => (window.phone.unionid = 'union-3'))
  note()
  await app.screen.getByRole('button', { name: '微信登录' }).click()
  await app.isOn('pages/dashboard/index')
  expect(await answers()).toEqual(new Set([-10000]))

  note()
  await page.goto(`${app.url}/#/pages/account/change-password`)
  await page.getByPlaceholder('请输入原密码').fill('demo123')
  await page.getByPlaceholder('请输入新密码').fill('new-secret')
  await page.getByPlaceholder('请确认新密码').fill('new-secret')
  await app.tap('确认修改')
  await app.isOn('pages/account/login')
  expect(await answers()).toEqual(new Set([-10000]))
  // The browser must go on with an id that was not among the noted ones, not with a leftover from
  // before the change.
  expect(noted).not.toContain(await own())
})

test('whoever goes to try a new password leaves no session behind', async ({ app, page, shop }) => {
  await app.open('/pages/account/change-password')
  shop.next('POST /api/site/account/change-password', 'drop')
  await page.getByPlaceholder('请输入原密码').fill('demo123')
  await page.getByPlaceholder('请输入新密码').fill('new-secret')
  await page.getByPlaceholder('请确认新密码').fill('new-secret')
  await app.tap('确认修改')
  await app.answer('去登录')
  await app.isOn('pages/account/login')
  // A session with a `uid` belongs to a signed-in person. The password change never arrived, yet
  // choosing to sign in again must leave no such session on the platform.
  expect([...shop.sessions.values()].filter(({ uid }) => uid)).toEqual([])
})
