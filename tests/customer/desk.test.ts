/*
 * Covers the work around the chat: queue, session list, agent status, order reminders, settings
 * and search. Tests that need the live line wait for `agent(shop)` after opening the page, so that
 * a customer acts only once the agent is connected; the client it returns also records what the
 * page sent. Most checks come in pairs, the screen first and then the demo shop's own record,
 * because a page can show a change that was never saved. Refusals are lined up with `shop.next`
 * just before the step they are meant for.
 */
import { expect, test } from '../app'
import type { App } from '../app'
import { agent, customer } from './people'

const calls = (client: Awaited<ReturnType<typeof agent>>, name: string) =>
  client.calls.filter(call => call.route === `SOCKET /service/${name}`)
/**
 * `hasText` finds part of a text, so the name given here must not occur in another row.
 */
const row = (app: App, name: string) => app.screen.locator('.sessions .swipe').filter({ hasText: name })

test('members who wait in the queue are taken, and a finished talk ends with a swipe', async ({ app, shop, page }) => {
  await app.open('/pages/customer/index')
  const client = await agent(shop)
  const waiting = customer(shop, 9)
  waiting.come({ agent: 0, state: 'queued' })
  waiting.write('有人吗')
  await app.tap('当前排队(1)')
  const queue = page.getByRole('dialog', { name: '排队人数：1' })
  const take = queue.getByRole('button', { name: '立即接入' })
  // Nobody is chosen yet, and only a choice in the list makes the button usable.
  await expect(take).toBeDisabled()
  await queue.getByText('有人吗').click()
  await take.click()
  await app.answer('确定')
  await app.isOn('pages/apps/customer/chat')
  await app.sees('有人吗')
  // Taking the member assigns the chat to agent 1, and opening it marks the waiting message as
  // read.
  await expect.poll(() => [waiting.chat!.agent, waiting.chat!.unread]).toEqual([1, 0])

  await page.goBack()
  const done = row(app, waiting.member.nickname)
  await expect(done).toBeVisible()
  // Sends touch events by hand, from one horizontal position to another at a fixed height. The end
  // is reported in `changedTouches`, since a lifted finger is no longer among the `touches`.
  const swipe = (from: number, to: number) =>
    done.evaluate(
      (element, [start, end]) => {
        const touch = (clientX: number) => [new Touch({ identifier: 1, target: element, clientX, clientY: 10 })]
        element.dispatchEvent(new TouchEvent('touchstart', { touches: touch(start!) }))
        element.dispatchEvent(new TouchEvent('touchmove', { touches: touch(end!) }))
        element.dispatchEvent(new TouchEvent('touchend', { changedTouches: touch(end!) }))
      },
      [from, to],
    )
  // 30 px to the left is too little to open the row; the 100 px of the next swipe are enough.
  await swipe(300, 270)
  await expect(done.getByRole('button', { name: '结束会话' })).toBeHidden()
  await swipe(300, 200)
  await done.getByRole('button', { name: '结束会话' }).tap()
  await app.answer('确定')
  await expect(done).toHaveCount(0)
  // The ended session must be the last in the shop's list, the one that came in from the queue.
  expect(calls(client, 'stop_session')[0]!.meta!.session_id).toBe(shop.shops[0]!.chats.at(-1)!.id)
  await app.tap('最近')
  await app.sees('有人吗')
})

test('the list shows who writes, waits, leaves and has been read', async ({ app, shop }) => {
  await app.open('/pages/customer/index')
  await agent(shop)
  const one = customer(shop, 2)
  const { nickname } = one.member
  await expect(row(app, nickname)).toBeVisible()
  one.isThere(true)
  one.write('第一句[EM:微笑]')
  one.write('第二句')
  // The row moves to the top because its customer wrote last.
  await expect(app.screen.locator('.swipe').first()).toContainText(`${nickname}`)
  await expect(row(app, nickname)).toContainText('第二句')
  await expect(row(app, nickname).locator('b')).toHaveText('2')
  // Accepts 01s to 09s: the waiting time has to have started running, and 00s is not enough.
  await expect(row(app, nickname).locator('time')).toHaveText(/0[1-9]s/)
  one.isThere(false)
  await expect(row(app, nickname)).toContainText('已离开')
  await row(app, nickname).click()
  await app.isOn('pages/apps/customer/chat')
  await app.sees('第二句')
  await app.page.goBack()
  await expect(row(app, nickname).locator('b')).toHaveCount(0)
  await expect(app.screen.locator('.tab-bar b')).toHaveCount(0)
})

test('an agent is busy, leaves with the computer, and comes back', async ({ app, shop }) => {
  const [me] = shop.shops[0]!.agents
  me!.on_pc = true
  // The clock is replaced before the page loads, so that timers the page sets are already under
  // the test's control.
  await app.page.clock.install()
  await app.open('/pages/customer/index')
  await agent(shop)
  await app.sees('已登录PC在线客服')
  const choose = async (now: string, next: string) => {
    await app.tap(now)
    await app.screen.getByRole('menuitemradio', { name: next }).click()
  }
  await choose('在线', '忙碌')
  await app.sees('停止自动接入')
  expect(me!.work_status).toBe(2)
  // The first attempt to go offline is refused with a reason. The same steps then follow again,
  // which only works if the page still shows the agent as busy.
  shop.next('SOCKET /service/set_work_status', { body: { error: 1, message: '请先结束会话' } })
  await choose('忙碌', '离线')
  await app.answer('是')
  await expect(app.notice).toHaveText('请先结束会话')
  await choose('忙碌', '离线')
  await app.answer('是')
  await app.sees('停止接待')
  // Going offline closes the line and also signs the agent off at the computer.
  await expect.poll(() => [shop.clients.length, me!.on_pc, me!.work_status]).toEqual([0, false, 0])
  // Leaves time for a reconnect to happen. An agent who left on purpose must not be connected
  // again.
  await app.pass(3500)
  expect(shop.clients).toEqual([])
  await choose('离线', '上线')
  await agent(shop)
  await app.sees('最大接待量(10)')
  await expect.poll(() => me!.manual_work_status).toBe(1)
})

test('reminders of new orders are read page by page and cleared', async ({ app, shop }) => {
  await app.open('/pages/customer/index')
  await agent(shop)
  const place = shop.shops[0]!
  await expect(app.screen.locator('.notice b').last()).toHaveText('25')
  await app.tap('订单提醒')
  await app.sees(place.orderReminders[0]!.order_no)
  // Lists the cursor of each request for reminders, with an empty string where none was sent.
  const read = () =>
    shop.calls.filter(call => call.route.endsWith('/order/list')).map(call => call.query.last_order_id ?? '')
  // Showing the tenth reminder brings the next ten, up to index 19. The second request must name
  // the id of the tenth, or reminders would be skipped or repeated.
  await app.screen.locator('.order').nth(9).scrollIntoViewIfNeeded()
  await app.sees(place.orderReminders[19]!.order_no)
  expect(read().slice(0, 2)).toEqual(['', String(place.orderReminders[9]!.id)])
  shop.next('POST /shop/apps/customer/manage/order/clear', { body: { error: 1, message: '稍后再试' } })
  await app.tap('清空订单提醒')
  await app.answer('确定')
  await expect(app.notice).toHaveText('稍后再试')
  // A refused clearing has to leave the list standing.
  await expect(app.screen.locator('.order').first()).toBeVisible()
  await app.tap('清空订单提醒')
  await app.answer('确定')
  await app.sees('暂时没有任何新订单')
  await app.page.goBack()
  // One bold text remains, the label; the number beside it is gone.
  await expect(app.screen.locator('.notice b')).toHaveText('订单提醒')
})

test('a setting is saved with the rest of its record, or stays as it was', async ({ app, shop, page }) => {
  await app.open('/pages/apps/customer/settings')
  const settings = shop.shops[0]!.chatSettings
  const bound = app.screen.getByRole('switch', { name: '指定客服分配' })
  await expect(bound).toBeChecked()
  shop.next('POST /shop/apps/customer/manage/settings/assign/set', { body: { error: 1, message: '没有权限' } })
  await bound.click()
  await expect(app.notice).toHaveText('没有权限')
  // The switch must not keep a position that the server refused.
  await expect(bound).toBeChecked()
  await bound.click()
  await expect(bound).not.toBeChecked()
  // The switch is stored the other way round: off is '1'. The other values must still be there,
  // because a save that sent the one field alone could wipe them.
  expect(settings.assign).toMatchObject({ not_bind_customer: '1', choose: '1', group_id: 3 })

  await app.tap('排队分配规则')
  await page.getByRole('radio', { name: '最新优先' }).click()
  // Closing the sheet discards the choice, so the rule shown is still the old one; only the
  // confirmation further down saves it.
  await page.getByRole('button', { name: '关闭' }).click()
  await app.sees('等待优先')
  await app.tap('排队分配规则')
  await page.getByRole('radio', { name: '最新优先' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => settings.assign.queue).toBe('1')
  // Saving the assignment rules must leave the neighbouring group of settings untouched.
  expect(settings.system).toMatchObject({ order_notice: '1' })
})

test('who is no agent reads why', async ({ app, shop }) => {
  // Has to happen before the page opens, which then finds no agent for this account.
  shop.shops[0]!.agents = []
  await app.open('/pages/customer/index')
  await app.sees('您还不是客服人员', '请到客服端添加客服才能接收客户消息')
})

test('sessions are found by what was said, and what brought the member is sent on', async ({ app, shop }) => {
  await app.open('/pages/customer/index')
  await agent(shop)
  await app.screen.getByRole('button', { name: '搜索会话' }).click()
  await app.screen.getByPlaceholder('搜索会话').fill('保质期')
  await app.screen.getByPlaceholder('搜索会话').press('Enter')
  await app.sees(/共\s*2\s*条消息符合条件/)
  const one = customer(shop)
  await app.tap(one.member.nickname)
  await app.tap('接入信息')
  await app.sees('商品详情', one.member.mobile)
  await app.tap('发送商品')
  await app.isOn('pages/apps/customer/chat')
  // The product sent has to be the one that brought the member, here the shop's first.
  await expect.poll(() => one.chat!.messages.at(-1)!.body.goods?.title).toBe(shop.shops[0]!.goods[0]!.title)
})
