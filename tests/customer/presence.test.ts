/*
 * Follows the agent's socket connection through login, loss, background, stores, other shops and a
 * second phone. shop.clients holds the connections open at the moment, so an empty list means that
 * the page is offline. Where a connection must stay away, the tests first poll until it is gone
 * and look again after app.pass(3500), because a later reconnect would otherwise go unnoticed.
 */
import { App, expect, test } from '../app'
import { agent, customer } from './people'

const tab = (app: App, name: string) => app.screen.getByRole('navigation', { name: '主导航' }).getByText(name)
const badge = (app: App) => app.screen.locator('.tab-bar b')
/** The text is gone after a while: it is waited for while the other phone is still on its way. */
const toldAway = (app: App) => expect(app.notice).toHaveText('您当前客服账号已经在别处登录', { timeout: 20000 })

test('unread messages of members are counted, and a broken frame harms nothing', async ({ app, shop }) => {
  // The shape of a customer's message to this agent. Three of the pushes below each change one
  // field of it, and none of them may be counted.
  const message = {
    uri_type: 'message',
    msg_type: 'text',
    client_type: 2,
    to_user: shop.shops[0]!.agents[0]!.id,
    body: { text: '在吗？' },
  } as const
  await app.open()
  const client = await agent(shop)
  client.sendBytes('{"uri":')
  // The meta ends in a cut-off percent sequence, which decodeURIComponent refuses, and the body is
  // no JSON either.
  client.sendBytes(JSON.stringify({ uri: '/push', meta: 'a=%E0%A4%A', body: '%' }))
  client.push({ ...message, client_type: 1 })
  client.push({ ...message, to_user: 2 })
  client.push({ ...message, uri_type: 'command' })
  customer(shop).write('在吗？')
  customer(shop, 1).write('有货吗？')
  await expect(badge(app)).toHaveText('2')
  // 2 + 98 makes 100 unread, at which the badge shows dots instead of a number.
  for (let i = 0; i < 98; i++) customer(shop).write('？')
  await expect(badge(app)).toHaveText('...')
  await tab(app, '店铺').click()
  await expect(badge(app)).toHaveText('...')
})

test('a connection that ends comes back, and one ends with the way to the background', async ({ app, shop, page }) => {
  await app.open()
  const first = await agent(shop)
  first.drop()
  // agent() waits for exactly one connection, and would return the old one if it were still
  // listed.
  await expect.poll(() => shop.clients.length).toBe(0)
  const second = await agent(shop)
  // The id survives the reconnect, so the new connection goes on as the same client session.
  expect(second.clientSessionId).toBe(first.clientSessionId)
  customer(shop).write('在吗？')
  await expect(badge(app)).toHaveText('1')

  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await expect.poll(() => shop.clients.length).toBe(0)
})

test('a refused login is tried again', async ({ app, shop }) => {
  shop.next('SOCKET /auth/verify', { body: { error: 401, message: '登录已失效' } })
  await app.open()
  await expect.poll(() => shop.clients[0]?.calls.length, { timeout: 20000 }).toBe(1)
  // The refused connection made its one call but got no session, so agent() can only find a later
  // login.
  expect(shop.clients[0]!.session).toBeUndefined()
  await agent(shop)
})

test('who goes into a store takes no customers of the shop, and takes them again after it', async ({ app, shop }) => {
  await app.page.clock.install()
  await app.open()
  await agent(shop)
  await app.tap('禾木生活超市')
  await app.isOn('pages/shop/list')
  await app.tap('禾木生活超市')
  await app.tap('禾木生活·滨江店')
  await app.sees('禾木生活·滨江店')
  await expect.poll(() => shop.clients.length).toBe(0)
  await app.pass(3500)
  expect(shop.clients).toEqual([])
  await app.tap('禾木生活·滨江店')
  await app.tap('进入店铺')
  await agent(shop)
})

test('an agent who is logged in elsewhere stays away', async ({ app, shop, page }) => {
  await app.page.clock.install()
  await app.open('/pages/mine/index')
  const client = await agent(shop)
  shop.shops[0]!.agents[0]!.status = 'kickout'
  await expect(page.getByRole('alertdialog')).toContainText('当前登录的帐号已从其他地方登录')
  await app.answer('确定')
  await app.isOn('pages/dashboard/index')
  await expect.poll(() => shop.clients.length).toBe(0)
  await app.pass(3500)
  expect(shop.clients).toEqual([])
  // The comparison is exact and ordered: one login and one status query, then nothing more on this
  // connection.
  expect(client.calls.map(call => call.route)).toEqual(['SOCKET /auth/verify', 'SOCKET /service/get_customer_status'])
})

test('a login on another phone takes the chat over', async ({ app, shop, browser }) => {
  await app.page.clock.install()
  await app.open()
  const first = await agent(shop)
  // browser.newPage gives the second phone a context of its own, so it shares no cookies or
  // storage with the first.
  const other = new App(await browser.newPage(), shop, app.url)
  await Promise.all([toldAway(app), other.open()])
  await app.pass(3500)
  // Compares by identity: one connection is left, and it isn't the first.
  expect(shop.clients.map(client => client === first)).toEqual([false])
  expect(shop.shops[0]!.agents[0]!.work_status).toBe(1)

  // and the first one takes it back
  await tab(app, '消息').click()
  await app.sees('停止接待')
  await app.tap('离线')
  await Promise.all([
    toldAway(other),
    app.screen.getByRole('menuitemradio', { name: '上线' }).click(),
    app.sees('最大接待量(10)'),
  ])
  await other.page.close()
})

test('the chat of a shop ends when another one opens', async ({ app, shop }) => {
  // With this at 0 the second shop brings no connection of its own, so the list has to stay empty.
  shop.shops[1]!.apps.customer = 0
  await app.page.clock.install()
  await app.open()
  await agent(shop)
  await app.tap('禾木生活超市')
  await app.tap('拾光烘焙')
  await app.isOn('pages/dashboard/index')
  await expect.poll(() => shop.clients.length).toBe(0)
  await app.pass(3500)
  expect(shop.clients).toEqual([])
})

test('after a logout the next person has a connection of their own', async ({ app, shop }) => {
  await app.open('/pages/mine/index', { shop: 102 })
  await agent(shop)
  customer(shop, 0, 1).write('在吗？')
  await expect(badge(app)).toHaveText('1')
  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  await expect.poll(() => shop.clients.length).toBe(0)

  await app.signIn('cashier')
  await app.isOn('pages/dashboard/index')
  await agent(shop, 3)
  await expect(badge(app)).toHaveCount(0)
})
