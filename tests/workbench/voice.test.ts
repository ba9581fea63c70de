/*
 * Checks that voice reminders are played, repeated and stopped, and that their settings follow the
 * server. The first test replaces window.Audio to note which sounds ended and counts the polls
 * recorded by the shop. The second changes the settings and reads them back from the screen and
 * the shop's state.
 */
import { expect, test } from '../app'

const poll = 'POST /shop/manage/voice/voice-reminder'

test('a due reminder is heard, also after leaving the page, and none after the logout', async ({ app, page, shop }) => {
  await page.addInitScript(() => {
    const heard: string[] = []
    const RealAudio = window.Audio
    window.Audio = function () {
      const audio = new RealAudio()
      // A sound counts when it has ended after more than a second of playing, and its file name
      // alone is noted.
      audio.addEventListener('ended', () => audio.currentTime > 1 && heard.push(audio.src.split('/').at(-1)!))
      return audio
    } as unknown as typeof Audio
    Object.assign(window, { heard })
  })
  const heard = () => page.evaluate(() => (window as unknown as { heard: string[] }).heard)
  const polls = () => shop.calls.filter(call => call.route === poll)

  // The clock is installed before the page loads, so that the page's timers are set on it.
  await page.clock.install()
  await app.open('/pages/dashboard/index')
  await app.screen.getByRole('heading', { name: '待办事项' }).getByRole('button').click()
  await app.tap('语音提醒设置')
  await app.screen.getByRole('switch', { name: '维权订单通知' }).click()
  await app.tap('重复次数')
  await page.getByRole('dialog', { name: '重复次数' }).getByText('2次').click()
  await page.getByRole('dialog', { name: '重复次数' }).getByText('确定').click()
  await page.goBack()
  await expect.poll(heard, { timeout: 15000 }).toEqual(['activist.mp3', 'activist.mp3'])
  expect(polls()[0]!.query).toMatchObject({ activist: true, activistNum: 2, orderPay: false })

  await app.tap('店铺')
  await app.tap('退出登录')
  await app.answer('确定')
  await app.isOn('pages/account/login')
  // Counting starts once the login page is shown, so polls made before the logout do not disturb
  // the comparison.
  const before = polls().length
  await app.pass(5500)
  expect(polls()).toHaveLength(before)
})

test('a refused switch goes back, and a shop without reminders says so', async ({ app, page, shop }) => {
  await app.open('/pages/voice/reminder')
  const toggle = app.screen.getByRole('switch', { name: '客服消息未读通知' })
  shop.next('GET /shop/manage/voice/voice-reminder/open', { body: { error: 1, message: '店铺未开通该提醒' } })
  await toggle.click()
  await expect(app.notice).toHaveText('店铺未开通该提醒')
  await expect(toggle).not.toBeChecked()

  await toggle.click()
  await app.tap('发送间隔')
  // Without exact, this text would also match an entry such as 10分钟.
  await page.getByRole('dialog', { name: '发送间隔' }).getByText('0分钟', { exact: true }).click()
  await page.getByRole('dialog', { name: '发送间隔' }).getByText('确定').click()
  // Zero has to arrive as a value of its own and not be taken for a missing one.
  await expect.poll(() => shop.shops[0]!.voice.customer_interval).toBe(0)
  await app.sees('0分钟')

  await app.open('/pages/voice/reminder', { shop: 103 })
  await app.sees('暂无可用语音提醒')
})
