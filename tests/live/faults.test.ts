/*
 * Puts the console of a live room through refused starts, lost lines, switches to other apps and
 * second devices. Both ends are checked: the room and its clients as `shop` holds them, and the
 * orders the phone was given. `streamed` returns the whole run of those orders so far, so
 * comparing it also catches a camera that was started twice or not stopped. Trouble comes through
 * `shop.next`, by dropping clients, or by `order`, which acts for the back office.
 */
import { order } from '../../demo/live/audience'
import { App, expect, test } from '../app'
import { comeBack, enter, isConnected, leaveApp, people, roomOf, start, streamed } from './rooms'

const anchor = 'POST /shop/apps/broadcast/manage/anchor'

test('a start that the server refuses, or whose answer is lost, leaves no camera sending', async ({ app, shop }) => {
  await enter(app, shop, 71)
  shop.next(`${anchor}/open-live`, { body: { error: 1, message: '直播间已被占用' } })
  await start(app)
  await expect(app.notice).toHaveText('直播间已被占用')
  // The camera starts before the server has agreed, so a refusal has to be followed by a stop. It
  // is polled because the stop may come after the notice.
  await expect.poll(() => streamed(app)).toEqual(['startLive', 'stopLive'])
  // Here the server did open the room and its answer was lost, which is why the button then reads
  // 恢复直播.
  shop.next(`${anchor}/open-live`, 'lose')
  await start(app)
  await start(app, '恢复直播')
  await app.sees('直播中')
  expect(await streamed(app)).toEqual(['startLive', 'stopLive', 'startLive', 'stopLive', 'startLive'])
})

test('whoever goes to another app stops sending, and takes the room up again afterwards', async ({ app, shop }) => {
  await enter(app, shop, 71)
  await leaveApp(app)
  await comeBack(app, shop, 71)
  // Nothing was being sent yet, so leaving must not report an interruption.
  expect(shop.calls.some(call => call.route === `${anchor}/exception`)).toBe(false)
  await start(app)
  await app.sees('直播中')
  await leaveApp(app)
  await expect.poll(() => streamed(app)).toEqual(['startLive', 'stopLive'])
  // Leaving while on air moves the room to 106; resuming brings it back to 101.
  await expect.poll(() => roomOf(shop, 71).status).toBe(106)
  // The first look at the room after the return fails, and the console must still get to 恢复直播.
  shop.next(`${anchor}/detail`, 'drop')
  await comeBack(app, shop, 71)
  await start(app, '恢复直播')
  await app.sees('直播中')
  expect(roomOf(shop, 71).status).toBe(101)
})

test('a slow look at the room neither ends what has begun, nor lets it begin twice', async ({ app, shop, page }) => {
  await enter(app, shop, 71)
  let letGo = () => {}
  // Makes a new promise and puts its resolver in `letGo`, so a call of `letGo` frees the latest
  // hold.
  const hold = () => new Promise<void>(resolve => (letGo = resolve))
  let free = hold()
  await page.route('**/anchor/detail', async route => {
    // The answer is fetched at once but delivered late, so it describes the room as it was before
    // the start that is tapped in between.
    const response = await route.fetch()
    await free
    await route.fulfill({ response })
  })
  await leaveApp(app)
  await leaveApp(app, false)
  await start(app)
  await app.sees('直播中')
  const line = shop.clients.find(client => client.roomId === 71)
  letGo()
  // The new line shows that the page has got past the late answer. Only then do the running clock
  // and the single `startLive` prove that it did no harm.
  await expect.poll(() => shop.clients.some(client => client.roomId === 71 && client !== line)).toBe(true)
  await app.sees(/直播中 00:00:0[1-9]/)
  expect(await streamed(app)).toEqual(['startLive'])

  // a phone call has ended the stream: it is resumed, and the server refuses a second beginning
  free = hold()
  await leaveApp(app)
  await leaveApp(app, false)
  // While the look is pending the page cannot know whether to begin or to resume, so the button is
  // disabled.
  await expect(app.screen.getByRole('button', { name: '开始直播' })).toBeDisabled()
  letGo()
  await start(app, '恢复直播')
  await app.sees('直播中')
})

test('a livestream goes on while its host is in another app', async ({ app, shop }) => {
  await enter(app, shop, 171)
  await start(app)
  await app.sees('直播中')
  await leaveApp(app)
  await comeBack(app, shop, 171)
  // Written after the return, so it also shows that the new line delivers.
  people(shop, 171)('阿哲', 'write', '还在吗')
  await app.sees('直播中', '还在吗')
  expect(await streamed(app)).toEqual(['startLive'])
})

test('the back office stops a room for a while, and then for good', async ({ app, shop }) => {
  const room = roomOf(shop, 73)
  await enter(app, shop, room.id)
  await start(app, '恢复直播')
  await app.sees('直播中')
  order(shop, room, 'stop_live')
  await start(app, '继续直播')
  await app.sees('直播中')
  await app.tap('结束')
  // The room is closed while the question about ending it is still open; the page must move on and
  // take the dialog with it.
  order(shop, room, 'close_live')
  await app.isOn('pages/live/result')
  await expect(app.page.getByRole('alertdialog')).toHaveCount(0)
  await app.sees('直播结束')
})

test('a room that was ended while the line was down leads to its result', async ({ app, shop }) => {
  await enter(app, shop, 73)
  await start(app, '恢复直播')
  await app.sees('直播中')
  // Dropped before the order is given, so the page cannot hear of the closing over its line and
  // has to ask for it.
  shop.clients.forEach(client => client.drop())
  order(shop, roomOf(shop, 73), 'close_live')
  // the network is back, but not yet for good
  shop.next(`${anchor}/detail`, 'drop')
  // Queued behind the dropped call: the first two looks fail in different ways, and a later one
  // brings the result.
  shop.next(`${anchor}/detail`, { status: 502, body: 'Bad Gateway' })
  await expect(app.screen).toHaveAttribute('data-route', 'pages/live/result', { timeout: 15000 })
  expect(await streamed(app)).toEqual(['startLive', 'stopLive'])
})

test('a line whose login is refused or never answered, or that falls silent, is replaced', async ({
  app,
  shop,
  page,
}) => {
  // Installed before the page opens, so the test can run its timers forward instead of waiting.
  await page.clock.install()
  shop.next('SOCKET /auth/verify', 'hang')
  // The first login hangs and the second is refused, so a third is needed. Each round below moves
  // the clock by two seconds until one succeeds.
  shop.next('SOCKET /auth/verify', { body: { error: 1, message: '系统繁忙' } })
  await app.open('/pages/live/index?id=73')
  await expect(async () => {
    await page.clock.runFor(2000)
    await start(app, '恢复直播')
    await expect(app.screen.getByText('直播中')).toBeVisible({ timeout: 1000 })
  }).toPass({ timeout: 15000 })

  // nothing comes through any more, and nobody has closed it
  shop.clients.forEach(client => (client.sendBytes = () => {}))
  order(shop, roomOf(shop, 73), 'close_live')
  await expect(async () => {
    await page.clock.runFor(2000)
    await expect(app.screen).toHaveAttribute('data-route', 'pages/live/result', { timeout: 300 })
  }).toPass({ timeout: 15000 })
  expect(await streamed(app)).toEqual(['startLive', 'stopLive'])
})

test('a room that is opened on another device is left to it, and stays on air', async ({ app, shop, page }) => {
  await page.clock.install()
  await enter(app, shop, 71)
  await start(app)
  await app.sees('直播中')
  const line = shop.clients.find(client => client.roomId === 71)!
  line.push({ msg_type: 'repeat_login' })
  await app.sees('直播间已在其他设备打开，评论在那里显示', '直播中')
  line.drop()
  await app.pass(4000)
  // After `repeat_login` the page must not reconnect, or two devices would keep taking the line
  // from each other.
  expect(shop.clients.some(client => client.roomId === 71)).toBe(false)
  await leaveApp(app)
  await expect.poll(() => streamed(app)).toEqual(['startLive', 'stopLive'])
  // Leaving stops this camera, but the room now belongs to the other device and must not be
  // reported as interrupted.
  expect(shop.calls.some(call => call.route === `${anchor}/exception`)).toBe(false)
})

for (const [id, again] of [
  [71, '恢复直播'],
  [171, '继续直播'],
] as const)
  test(`room ${id} is taken over and ended on another phone, and the first one stops filming`, async ({
    app,
    browser,
    contextOptions,
    shop,
    page,
  }) => {
    await page.clock.install()
    await enter(app, shop, id)
    await start(app)
    await app.sees('直播中')
    // A context of its own acts as a second phone with separate storage, on the same `shop`. It is
    // made by hand and so closed by hand at the end.
    const context = await browser.newContext(contextOptions)
    const other = new App(await context.newPage(), shop, app.url)
    await enter(other, shop, id)
    await app.sees('直播间已在其他设备打开，评论在那里显示')
    await start(other, again)
    await other.tap('结束')
    await other.answer('确定')
    await expect(other.screen).toHaveAttribute('data-route', /result$/)
    // The first phone has lost its line to the second, so it must find out by itself that the room
    // has ended.
    await app.later(soon => soon(app.screen).toHaveAttribute('data-route', /result$/))
    await expect.poll(() => streamed(app)).toEqual(['startLive', 'stopLive'])
    await context.close()
  })

test('going back stops the camera and lets the screen rest; the room is left as it is', async ({ app, shop, page }) => {
  // Runs before the page's own scripts. The `awake` entries go into the same `done` list, and
  // `streamed` leaves them out because it keeps names ending in `Live`.
  await page.addInitScript(() => {
    window.shell = { keepScreenOn: async on => void window.phone.done.push(['awake', on]) }
  })
  await app.open('/pages/live/list')
  await app.tap(roomOf(shop, 71).title)
  await isConnected(shop, 71)
  await start(app)
  await app.sees('直播中')
  await page.goBack()
  await app.isOn('pages/live/list')
  await expect.poll(() => streamed(app)).toEqual(['startLive', 'stopLive'])
  expect(await page.evaluate(() => window.phone.done.filter(([service]) => service === 'awake'))).toEqual([
    ['awake', true],
    ['awake', false],
  ])
  // Going back is not ending: the room keeps the status of one on air, though camera and line are
  // gone.
  expect(roomOf(shop, 71).status).toBe(101)
  await expect.poll(() => shop.clients.some(client => client.roomId === 71)).toBe(false)
})

test('without a camera that may film nothing starts, until the person allows it', async ({ app, shop, page }) => {
  // The page title carries the person's decision into the stub. `NotAllowedError` means refused;
  // `NotFoundError` means there is no such device, which is no refusal.
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      throw new DOMException('', document.title === 'allowed' ? 'NotFoundError' : 'NotAllowedError')
    }
  })
  await enter(app, shop, 71)
  await start(app)
  await expect(app.notice).toHaveText('麦克风或摄像头权限未开启')
  expect(await streamed(app)).toEqual([])
  await page.evaluate(() => (document.title = 'allowed'))
  await start(app)
  await start(app)
  await app.sees('直播中')

  // refused for good to the phone
  await page.evaluate(() => (window.phone.permission = 'deniedAlways'))
  await leaveApp(app)
  await comeBack(app, shop, 71)
  await start(app, '恢复直播')
  await expect(app.notice).toHaveText('麦克风或摄像头权限未开启')
})

test('a plain browser shows the room, and says that it can send nothing', async ({ app, shop, page }) => {
  // Without `live` in the shell the start fails, and the room must not be opened on the server
  // either.
  await page.addInitScript(() => (window.shell = { live: undefined }))
  await enter(app, shop, 71)
  await start(app)
  await expect(app.notice).toHaveText('开始推流失败')
  expect(roomOf(shop, 71).status).toBe(102)
})

test('an hour of a full room within seconds leaves a console that answers at once', async ({ app, shop }) => {
  test.slow()
  await enter(app, shop, 73)
  await start(app, '恢复直播')
  await app.sees('直播中')
  const does = people(shop, 73)
  // 60 rounds of 50 comments and 500 likes make 3000 comments and 30000 likes; the last is number
  // 59 × 50 + 49 + 1 = 3000.
  for (let minute = 0; minute < 60; minute++) {
    for (let at = 0; at < 50; at++) does('山野', 'write', `第 ${minute * 50 + at + 1} 条`)
    for (let at = 0; at < 500; at++) does('山野', 'like')
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  await expect(app.screen.getByLabel('评论')).toContainText('第 3000 条', { timeout: 60000 })
  // The list is capped, since rendering all 3000 would slow down the page.
  expect(await app.screen.getByLabel('评论').getByRole('listitem').count()).toBeLessThanOrEqual(300)
  const answer = () =>
    app.page.evaluate(async () => {
      const button = [...document.querySelectorAll('button')].find(one => one.textContent?.includes('美颜'))!
      const before = performance.now()
      button.click()
      // A timeout set inside a frame callback runs after that frame's work, so the time includes
      // the rendering. `Infinity` stands for a click that brought up no slider.
      await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
      return document.querySelector('input[type=range]') ? performance.now() - before : Infinity
    })
  // what else a busy machine does may hold up one of them
  await expect.poll(answer).toBeLessThan(200)
})
