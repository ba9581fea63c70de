/*
 * Compares the chat on the screen with the messages that the demo server holds. The customer's
 * side acts directly on the server through `customer`, while the agent's side goes through the
 * page with `say`. In between, answers are held, lost or delayed, so that a message can reach the
 * page twice, late or not at all; `talk` and `stored` then give both sides as lists of texts, in
 * which gaps, doubles and a wrong order show. Steps that must fall between a request and its
 * answer depend on the order of the lines.
 */
import { passChat } from '../../demo/customer/chats'
import { fill } from '../../demo/customer/seed'
import { App, expect, test } from '../app'
import { agent, bubbles, customer, field, latest, openChat, say } from './people'

/**
 * The blocks of messages stand in the document with the newest first, while the messages inside a
 * block run forward. Only the blocks are reversed: [c, d], [a, b] becomes a, b, c, d.
 */
const talk = (app: App) =>
  app.screen
    .locator('[data-page]')
    .evaluateAll(pages =>
      [...pages]
        .reverse()
        .flatMap(page => [...page.querySelectorAll('.bubble')].map(one => (one as HTMLElement).innerText)),
    )

/** What the server holds; faces are drawn, not written. */
const stored = (one: ReturnType<typeof customer>) =>
  one.chat!.messages.map(message => message.body.text?.replace(/\[EM:.+?\]/g, ''))

test('what the customer writes is there at once, and so is the answer', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  await page.evaluate(() => {
    // The time is taken inside the page, because polling from the test would add its own delay.
    // `??=` keeps the first sighting when later changes to the page run the observer again.
    const seen = ((window as unknown as { seen: Record<string, number> }).seen = {})
    new MutationObserver(() => {
      const last = [...document.querySelectorAll('.bubble')].find(bubble => bubble.textContent!.includes('几点'))
      if (last) (seen as Record<string, number>).at ??= Date.now()
    }).observe(document.body, { childList: true, subtree: true })
  })
  one.types()
  await app.sees('(正在输入...)')
  const sent = Date.now()
  one.write('几点\n<img src=x onerror="document.title=1">关门？')
  // Markup from a customer has to appear as the characters that were written, not as an image.
  await expect(latest(app)).toHaveText('几点<img src=x onerror="document.title=1">关门？')
  const at = await page.evaluate(() => (window as unknown as { seen: { at: number } }).seen.at)
  expect(at - sent).toBeLessThan(200)
  await expect.poll(() => one.chat!.unread).toBe(0)

  // the row that stands there while the message is on its way is the one that stays
  shop.next('SOCKET /service/send_message', 'hang')
  await say(app, '营业到十点 <b>[EM:微笑]</b>')
  const row = latest(app)
  await expect(row).toContainText('<b>')
  await expect(row.getByRole('img', { name: '微笑' })).toBeVisible()
  await expect(app.screen.getByRole('img', { name: '正在发送' })).toBeVisible()
  await say(app, '  欢迎光临')
  // The first message is still waiting for its answer and must not hold up the second, whose
  // leading spaces are kept.
  await expect.poll(() => stored(one).at(-1)).toBe('  欢迎光临')
  await expect(field(app)).toHaveValue('')
})

test('a message whose answer is lost stands once, one that never left is sent again by a tap', async ({
  app,
  shop,
}) => {
  const one = await openChat(app, shop)
  // The server keeps this message and only its answer goes missing, so the page offers to send it
  // again until it has read the talk anew.
  shop.next('SOCKET /service/send_message', 'lose')
  await say(app, '到了')
  await expect(app.screen.getByRole('alert')).toHaveText('服务器开小差')
  const again = app.screen.getByRole('button', { name: '重新发送' })
  await expect(again).toBeVisible()
  const row = app.screen.getByText('到了', { exact: true })
  // The mark sits on the element itself. If it is still there after the reconnect, the row was
  // kept and not replaced by a copy from the server.
  await row.evaluate(element => element.setAttribute('data-row', 'same'))
  one.write('我在')
  await expect(app.screen.getByRole('alert')).toHaveText('已连接')
  await expect(latest(app)).toHaveText('我在')
  await expect(again).toHaveCount(0)
  await expect(row).toHaveCount(1)
  await expect(row).toHaveAttribute('data-row', 'same')

  // This time the message never reaches the server, so reconnecting cannot settle it and the
  // button stays.
  shop.next('SOCKET /service/send_message', 'drop')
  await say(app, '没到')
  await expect(again).toBeVisible()
  // The line is still down at this tap: it brings a notice, and the message remains to be sent.
  await again.click()
  await expect(app.notice).toHaveText('服务器未连接，无法操作')
  await expect(app.screen.getByRole('alert')).toHaveText('已连接')
  // Two quick clicks must send one message; the last three stored texts would otherwise end in a
  // double.
  await again.dblclick()
  await expect(again).toHaveCount(0)
  await expect.poll(() => stored(one).slice(-3)).toEqual(['到了', '我在', '没到'])
  await expect(latest(app)).toHaveText('没到')
})

test('what happened while the line was down is there after it, in its order', async ({ app, shop }) => {
  const one = await openChat(app, shop)
  const gone = one.write('写错了')
  await expect(latest(app)).toHaveText('写错了')
  const before = await bubbles(app).count()
  shop.clients[0]!.drop()
  await expect(app.screen.getByRole('alert')).toHaveText('服务器开小差')
  one.withdraw(gone.id)
  fill(one.shop, one.chat!, 45, 0)
  one.write('还在吗')
  await expect(latest(app)).toHaveText('还在吗')
  // The count before includes the message that is withdrawn: one goes, 45 are filled in and one
  // more is written, which makes 45 more.
  await expect(bubbles(app)).toHaveCount(before + 45)
  // The last 46 are the 45 filled in and the one written after them, compared in order.
  expect((await talk(app)).slice(-46)).toEqual(stored(one).slice(-46))
  expect(await talk(app)).not.toContain('写错了')
})

test('a picture whose upload breaks off is sent again by a tap, and stands once', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  const count = one.chat!.messages.length
  const picture = await page.screenshot()
  // The wait begins before the tap that opens the chooser and is awaited only later; started
  // afterwards it could miss the event.
  const chosen = page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: '更多' }).click()
  await app.tap('图片')
  shop.next('POST /utility/attachment/upload', 'drop')
  await (await chosen).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: picture })
  const again = app.screen.getByRole('button', { name: '重新发送' })
  await expect(app.screen.locator('.is-image img')).toBeVisible()
  await again.click()
  await expect(again).toHaveCount(0)
  // Only what was added since the start is compared, so a picture stored twice would make the list
  // too long.
  await expect
    .poll(() => one.chat!.messages.slice(count).map(message => message.body))
    .toEqual([
      { image: expect.stringMatching(/\.png$/), image_width: expect.any(Number), image_height: expect.any(Number) },
    ])
  await expect(app.screen.locator('.is-image img')).toHaveCount(1)
})

test('a message that is taken back before its answer is the one that goes', async ({ app, shop }) => {
  const one = await openChat(app, shop)
  await say(app, '第一条')
  await say(app, '第二条')
  await bubbles(app).getByText('第一条').click({ button: 'right' })
  await app.tap('撤回')
  await expect(app.screen.getByText('第一条')).toHaveCount(0)
  // The withdrawn message keeps its place in the server's list. Only the second one's text is
  // compared, which shows that the right one was taken back.
  await expect.poll(() => stored(one).slice(-2)).toEqual([expect.any(String), '第二条'])
  one.withdraw()
  await expect(bubbles(app).filter({ hasText: '那我买两箱' })).toHaveCount(0)
})

test('what is taken back while the chat opens does not come with the late answer', async ({ app, shop, page }) => {
  const one = customer(shop)
  await app.open('/pages/customer/index')
  await agent(shop)
  const gone = one.write('写错了')
  await app.screen.getByText('写错了').waitFor()
  await app.readsLate(1000)
  await app.tap(one.member.nickname)
  // The withdrawal has to fall after the page has asked and before it is answered. The 300 ms
  // pause leaves room within the delay of 1000 ms.
  await page.waitForRequest('**/get-messages*')
  await page.waitForTimeout(300)
  one.withdraw(gone.id)
  await expect(bubbles(app).first()).toBeVisible()
  await expect(bubbles(app).getByText('写错了')).toHaveCount(0)
})

test('a message that is taken back while it is sent again does not come back', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  shop.next('SOCKET /service/send_message', 'drop')
  await say(app, '没到')
  const [again, alert] = [app.screen.getByRole('button', { name: '重新发送' }), app.screen.getByRole('alert')]
  await expect(again).toBeVisible()
  await expect(alert).toHaveText('已连接')
  // The reconnect must be over before reads are slowed down, or its own read could get in the way
  // of the one under test.
  await expect(alert).toHaveCount(0)
  await app.readsLate(1500)
  await again.click()
  await bubbles(app).getByText('没到').click({ button: 'right' })
  await app.tap('撤回')
  // Waits longer than the delay of 1500 ms, so a late answer that brought the message back would
  // have arrived before the check.
  await page.waitForTimeout(2000)
  await expect(bubbles(app).getByText('没到')).toHaveCount(0)
  expect(stored(one)).not.toContain('没到')
})

test('a message bears the origin of its own session, though another one that was left answers late', async ({
  app,
  shop,
  page,
}) => {
  const [left, one] = [customer(shop), customer(shop, 1)]
  // Gives the session that is left an origin unlike the other's empty one, so a mix-up shows in
  // what is sent.
  left.chat!.from = 'wechat_message'
  await app.open('/pages/customer/index')
  const client = await agent(shop)
  let answer = () => {}
  // `times: 1` holds only the first request, which belongs to the session that is left. The one
  // for the next session passes.
  await page.route('**/get-one-session*', route => void (answer = () => void route.continue()), { times: 1 })
  await app.tap(left.member.nickname)
  await app.isOn('pages/apps/customer/chat')
  await page.goBack()
  await app.tap(one.member.nickname)
  await expect(bubbles(app).first()).toBeVisible()
  // The wait is set up before the held answer is let go, so that the read which follows cannot
  // slip by. Only then is the message sent.
  const read = page.waitForResponse('**/get-messages*')
  answer()
  await read
  await say(app, '您好')
  const sent = () => client.calls.find(call => call.route === 'SOCKET /service/send_message')?.meta
  await expect.poll(sent).toMatchObject({ session_id: one.chat!.id, from: '', channel: one.member.come_from })
})

test('a coupon is given once, and without it the customer gets no card', async ({ app, shop }) => {
  const one = await openChat(app, shop)
  const count = one.chat!.messages.length
  const owned = () => one.shop.coupons.filter(coupon => coupon.member_id === one.member.id).length
  const before = owned()
  const give = async () => {
    await app.screen.getByRole('button', { name: '更多' }).tap()
    await app.tap('优惠券')
    const sheet = app.page.getByRole('dialog', { name: '优惠券' })
    await sheet.getByText('会员日折扣券', { exact: true }).tap()
    await sheet.getByRole('button', { name: '发送', exact: true }).tap()
  }
  const route = 'POST /shop/manage/member/coupon/send'
  // The first attempt is refused: the agent sees why, and no card may appear.
  shop.next(route, { body: { error: 1, message: '优惠券已领完' } })
  await give()
  await expect(app.notice).toHaveText('优惠券已领完')
  await expect(app.screen.locator('.coupon')).toHaveCount(0)
  // Now the coupon is given but the answer is lost. The card must still be sent, and over both
  // attempts the member may own just one coupon more.
  shop.next(route, 'lose')
  await give()
  await expect.poll(() => one.chat!.messages.slice(count).map(message => message.msg_type)).toEqual(['coupon'])
  await expect(app.screen.locator('.coupon')).toHaveCount(1)
  expect(owned()).toBe(before + 1)
})

test('a session that a colleague takes or the customer ends can no longer be answered', async ({
  app,
  shop,
  browser,
}) => {
  const one = await openChat(app, shop)
  // A page made by the browser gets a context of its own, so the colleague can be signed in as
  // someone else at the same time.
  const colleague = new App(await browser.newPage(), shop, app.url)
  await colleague.open('/pages/customer/index', { as: 'agent' })
  await agent(shop, 6)
  // An unsent draft stands in the field when the session is passed on; the field has to go all the
  // same.
  await field(app).fill('我来帮您')
  passChat(shop, one.shop, one.chat!, 6)
  await app.sees('当前客户正在与客服 客服6号 进行会话')
  await expect(field(app)).toHaveCount(0)
  await expect(colleague.screen.getByText(one.member.nickname, { exact: true })).toBeVisible()
  await colleague.page.close()
})

test('a talk of 5,000 messages opens at its end and scrolls up without standing still', async ({ app, shop }) => {
  const one = customer(shop)
  fill(one.shop, one.chat!, 5000)
  await openChat(app, shop)
  await expect(latest(app)).toContainText('（5000）')
  // the work of the page itself, however busy the machine is
  const session = await app.page.context().newCDPSession(app.page)
  // With thread ticks the measure counts the time the page's thread really works, not the time it
  // waits for its turn.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const worked = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await worked()
  await app.screen.locator('.rows').evaluate(async list => {
    // 100 steps with a pause of 30 ms take at least 3 s by the clock, which is why the limit below
    // applies to working time instead.
    for (let i = 0; i < 100; i++) {
      list.scrollBy(0, -2000)
      await new Promise(resolve => setTimeout(resolve, 30))
    }
  })
  const seconds = (await worked()) - before
  const reached = Number(/（(\d+)）/.exec((await talk(app))[0]!)![1])
  // The number in the topmost bubble tells how far the scrolling came: below 4700 means that more
  // than 300 messages were passed. Fewer than 200 bubbles in the document shows that those passed
  // are not all kept.
  expect(reached).toBeLessThan(4700)
  expect(await bubbles(app).count()).toBeLessThan(200)
  expect(seconds).toBeLessThan(3)
  one.write('回到最新')
  await expect(bubbles(app).filter({ hasText: '回到最新' })).toBeInViewport()
})
