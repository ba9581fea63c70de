/*
 * Drives a customer talk past its end in three ways: a new session started by the agent, a draft
 * carried into the customer's next session, and a logout with a talk open. Each test acts through
 * the page and through a Visitor on the demo shop, then compares the screen with what the shop
 * recorded. The visitor's chat is read again at each use, because a new session takes the place of
 * the old one.
 */
import { endChat } from '../../demo/customer/chats'
import { expect, test } from '../app'
import { agent, customer, field, openChat, say } from './people'

test('a talk that has ended goes on as a new one, also through WeChat', async ({ app, shop, page }) => {
  const one = customer(shop, 3)
  await app.open('/pages/customer/index')
  const client = await agent(shop)
  await app.tap('最近')
  await app.tap(one.member.nickname)
  await app.sees('会话已结束，如需联系客户，请点击开始对话', '好的，那我买两箱')
  await expect(app.screen.getByPlaceholder('请输入要回复的内容')).toHaveCount(0)
  // The ended talk is asked for as history, in keeping with the input field that isn't offered for
  // it.
  expect(shop.calls.find(call => call.route.endsWith('get-messages'))!.query.is_history).toBe('1')

  await app.tap('开始对话')
  const start = page.getByRole('dialog', { name: '开始对话' })
  await start.getByRole('button', { name: '确定' }).click()
  await expect(app.notice).toHaveText('请选择会话方式')
  await app.tap('开始对话')
  await start.getByText('微信公众号消息').click()
  await start.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByPlaceholder('请输入要回复的内容')).toBeVisible()
  await app.screen.getByPlaceholder('请输入要回复的内容').fill('[EM:微笑]您好\n在吗')
  await app.tap('发送')
  // WeChat gets its own code for the emoji: [EM:微笑] leaves as /::), while the line break stays.
  await expect.poll(() => shop.shops[0]!.wechatOutbox.map(({ text }) => text)).toEqual(['/::)您好\n在吗'])
  expect(client.calls.findLast(call => call.route.endsWith('send_message'))!.meta).toMatchObject({
    session_id: one.chat!.id,
    from: 'wechat_message',
    uri_type: 'message',
    msg_type: 'text',
  })

  // an answer for WeChat that may not have gone out there
  shop.next('POST /shop/apps/customer/customer/send-wechat-message', 'drop')
  await say(app, '稍等')
  await app.screen.getByRole('button', { name: '重新发送' }).tap()
  await app.answer('确定')
  await expect.poll(() => shop.shops[0]!.wechatOutbox.at(-1)!.text).toBe('稍等')
  await expect(app.screen.getByRole('button', { name: '重新发送' })).toHaveCount(0)
  // The new session holds two messages, the greeting and 稍等, so sending again left no second copy.
  expect(one.chat!.messages).toHaveLength(2)

  // its past one leads to the new one
  await page.goBack()
  await app.tap('最近')
  await app.tap(one.member.nickname)
  await app.tap('继续接待')
  await app.sees('在吗')
  await expect(app.screen.getByPlaceholder('请输入要回复的内容')).toBeVisible()
})

test('a half-written answer goes on in the customer’s next session', async ({ app, shop, page }) => {
  const one = await openChat(app, shop)
  await field(app).fill('您要的尺码')
  endChat(shop, one.shop, one.chat!)
  await expect(field(app)).toHaveCount(0)
  await page.goBack()
  // The session has to be over before this, so that the message opens the next one and the draft
  // must cross over to it.
  one.write('还在吗')
  await app.tap(one.member.nickname)
  await expect(field(app)).toHaveValue('您要的尺码')
  await app.tap('发送')
  await expect.poll(() => one.chat!.messages.at(-1)!.body.text).toBe('您要的尺码')
  await expect(field(app)).toHaveValue('')
})

test('after a logout the next person sees nothing of an open talk', async ({ app, shop, page }) => {
  const one = customer(shop, 0, 1)
  await app.open('/pages/customer/index', { shop: 102 })
  await agent(shop)
  one.write('我的密码忘了')
  await app.tap(one.member.nickname)
  // the desk shows the message as well
  await app.isOn('pages/apps/customer/chat')
  await app.sees('我的密码忘了')
  await page.goBack()
  await app.screen.getByRole('navigation').getByText('店铺').click()
  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  // Without this wait the message below could still reach the connection of the person who logged
  // out.
  await expect.poll(() => shop.clients.length).toBe(0)
  one.write('有人吗')
  await app.signIn('cashier')
  await app.isOn('pages/dashboard/index')
  await agent(shop, 3)
  await app.screen.getByRole('navigation').getByText('消息').click()
  await app.sees('暂时没有任何会话')
  await expect(app.screen.locator('.tab-bar b')).toHaveCount(0)
})
