/*
 * Checks that messages keep their order and their unread state when calls fail, hang or arrive
 * late. Failures are queued with shop.next or forced by dropping a connection, while hold delays
 * HTTP answers in the browser. The tests then compare the bubbles and list rows on screen with the
 * messages and unread counts in the shop.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import type { App } from '../app'
import { agent, bubbles, customer, field, latest, openChat, say } from './people'

const again = (app: App) => app.screen.getByRole('button', { name: '重新发送' })
const row = (app: App, name: string) => app.screen.locator('.swipe').filter({ hasText: name })
/**
 * Reads the last messages the shop has, a text by its words and others by their type, so a picture
 * after 在的 reads as ['在的', 'image'].
 */
const written = (one: ReturnType<typeof customer>, count: number) =>
  one.chat!.messages.slice(-count).map(({ msg_type, body }) => body.text ?? msg_type)

/** The answers to a call wait until the returned function lets them go. */
async function hold(page: Page, path: string) {
  let letGo = () => {}
  const free = new Promise<void>(resolve => (letGo = resolve))
  // The request reaches the server at once and only its answer is held, so that answer may be out
  // of date when it is let go. Later calls to the path pass without waiting, since the promise
  // stays resolved.
  await page.route(`**${path}*`, async route => {
    const response = await route.fetch()
    await free
    await route.fulfill({ response })
  })
  return letGo
}

async function choosePicture(app: App) {
  // Listening starts before the tap, otherwise the event could pass unnoticed.
  const chosen = app.page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: '更多' }).tap()
  await app.tap('图片')
  const buffer = await app.page.screenshot()
  await (await chosen).setFiles({ name: 'a.png', mimeType: 'image/png', buffer })
  await expect(app.screen.locator('.is-image img').last()).toBeVisible()
}

async function goToBackground(page: Page, hidden: boolean) {
  await page.evaluate(value => {
    // Configurable, because a second call has to define the property again and would throw without
    // it.
    Object.defineProperty(document, 'hidden', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)
}

test('an answer that did not arrive waits in its talk, and half a sentence too', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  shop.next('SOCKET /service/send_message', 'drop')
  await say(app, '没到')
  await expect(field(app)).toBeFocused()
  await page.keyboard.insertText('还有一')
  await page.goBack()
  await expect(row(app, one.member.nickname).getByRole('img', { name: '有消息未发送' })).toBeVisible()
  await row(app, one.member.nickname).tap()
  await expect(field(app)).toHaveValue('还有一')
  await expect(latest(app)).toHaveText('没到')
  await again(app).tap()
  await expect(again(app)).toHaveCount(0)
  await expect.poll(() => written(one, 1)).toEqual(['没到'])
})

test('what was missed is read until it is there, in front of the answer, and only then counts as read', async ({
  app,
  shop,
}) => {
  const one = await openChat(app, shop)
  await expect.poll(() => one.chat!.unread).toBe(0)
  shop.next('GET /shop/apps/customer/customer/get-messages', 'drop')
  // Reading what was missed fails twice in a row, first without an answer, then with a 502.
  shop.next('GET /shop/apps/customer/customer/get-messages', { status: 502, body: '<html>' })
  shop.clients[0]!.drop()
  await expect(app.screen.getByRole('alert')).toHaveText('服务器开小差')
  one.write('不要发货了')
  await expect(app.screen.getByRole('alert')).toHaveText('已连接')
  await say(app, '好的')
  one.write('谢谢')
  await expect(latest(app)).toHaveText('谢谢')
  // 谢谢 is on screen already, but it counts as unread as long as 不要发货了 has not been read in: 1 + 1
  // = 2.
  expect(one.chat!.unread).toBe(2)
  await expect(app.screen.getByText('不要发货了')).toBeVisible()
  expect((await bubbles(app).allInnerTexts()).slice(-3)).toEqual(['不要发货了', '好的', '谢谢'])
  await expect.poll(() => one.chat!.unread).toBe(0)
})

test('a text waits for the picture before it, and not for one that was taken back', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  const count = one.chat!.messages.length
  let letGo = await hold(page, '/utility/attachment/upload')
  await choosePicture(app)
  await say(app, '就是上面这款')
  letGo()
  await expect.poll(() => written(one, 2)).toEqual(['image', '就是上面这款'])

  await page.unrouteAll()
  letGo = await hold(page, '/utility/attachment/upload')
  await choosePicture(app)
  await say(app, '在的')
  await app.screen.locator('.is-image').last().click({ button: 'right' })
  await app.tap('撤回')
  await expect.poll(() => written(one, 1)).toEqual(['在的'])
  letGo()
  await say(app, '请讲')
  await expect.poll(() => written(one, 2)).toEqual(['在的', '请讲'])
  // Four were added: a picture, 就是上面这款, 在的 and 请讲. The withdrawn picture doesn't follow, even
  // after its upload is let go.
  expect(one.chat!.messages).toHaveLength(count + 4)

  await page.unrouteAll()
  letGo = await hold(page, '/utility/attachment/upload')
  await choosePicture(app)
  // Leaving the talk while the upload is held shows that the picture is sent without the chat
  // page.
  await page.goBack()
  await expect(row(app, one.member.nickname)).toContainText('请讲')
  letGo()
  await expect(row(app, one.member.nickname)).toContainText('[图片]')
})

test('a message that comes while the desk reads its list stays in sight', async ({ app, shop, page }) => {
  await app.open('/pages/customer/index')
  await agent(shop)
  const [one, other] = [customer(shop), customer(shop, 1)]
  await expect(row(app, one.member.nickname)).toBeVisible()
  const letGo = await hold(page, '/customer/get-sessions')
  const asked = page.waitForRequest('**/customer/get-sessions*')
  other.withdraw()
  await asked
  // Gives the held list time to be fetched before the next message exists, so that it is old when
  // it arrives.
  await page.waitForTimeout(300)
  one.write('请问在吗，很急')
  await expect(row(app, one.member.nickname)).toContainText('很急')
  letGo()
  // The row shows 很急 already, so without this pause the check below could pass before the old list
  // is applied.
  await page.waitForTimeout(300)
  await expect(row(app, one.member.nickname)).toContainText('很急')
  await expect(row(app, one.member.nickname).locator('b')).toHaveText(String(one.chat!.unread))
  await expect(app.screen.locator('.tab-bar b')).toHaveText(String(one.chat!.unread + other.chat!.unread))
})

test('the desk asks for its list until it has one', async ({ app, shop }) => {
  // Two drops in a row: a single retry would not bring the list.
  shop.next('GET /shop/apps/customer/customer/get-sessions', 'drop')
  shop.next('GET /shop/apps/customer/customer/get-sessions', 'drop')
  await app.open('/pages/customer/index')
  await app.sees(customer(shop).member.nickname)
})

test('nothing is read while the phone lies in a pocket', async ({ app, shop, page }) => {
  // a blocked one answers nothing when the app comes back
  await page.addInitScript(() => Reflect.deleteProperty(Navigator.prototype, 'serviceWorker'))
  const one = await openChat(app, shop)
  await goToBackground(page, true)
  await expect.poll(() => shop.clients.length).toBe(0)
  one.write('有人吗')
  await agent(shop)
  await app.sees('有人吗')
  one.write('？')
  await expect(latest(app)).toHaveText('？')
  // Both messages are drawn while the document is hidden, yet drawing them doesn't make them read.
  expect(one.chat!.unread).toBe(2)
  await goToBackground(page, false)
  await expect.poll(() => one.chat!.unread).toBe(0)
})
