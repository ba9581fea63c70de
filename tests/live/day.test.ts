/*
 * Plays a whole broadcast for a `live` and a `livestream` room, from the list to the result page.
 * The page gives its stream orders to `window.phone`, whose `done` keeps them in order, while
 * `people` acts as the audience on the platform's side. Comments reach the page over its line, so
 * that must stand before anybody comes in.
 */
import { expect, test } from '../app'
import { isConnected, people, roomOf, start } from './rooms'

test.use({ actionTimeout: 15000 })

for (const [kind, id, figures] of [
  ['live', 71, '观看人数2获赞次数5'],
  ['livestream', 171, '观看人数2点赞5'],
] as const)
  test(`a room of ${kind} is opened, greeted, shopped in, cut off for a while and closed with its figures`, async ({
    app,
    shop,
    page,
  }) => {
    test.slow()
    const room = roomOf(shop, id)
    await app.open(`/pages/${kind}/list`)
    await app.tap(room.title)
    await app.isOn(`pages/${kind}/index`)
    await isConnected(shop, id)
    await start(app)
    await app.sees('直播中 00:00:0')
    expect(await page.evaluate(() => window.phone.done[0])).toEqual([
      'startLive',
      `rtmp://push.demo.test/live/101-${id}`,
    ])

    const does = people(shop, id)
    does('林小满', 'come')
    if (kind === 'live') await app.sees(/林小满\s*进入直播间/)
    does('林小满', 'write', '主播好！')
    await expect(app.screen.getByLabel('评论')).toContainText('主播好！', { timeout: 1500 })
    does('林小满', 'buy')
    if (kind === 'live') await app.sees(/林小满\s*提交了订单/)
    does('阿哲', 'come')
    does('阿哲', 'leave')
    does('林小满', 'like', 5)
    // Two came and one left: 1 online, 2 viewers, and 5 from the single `like` call.
    await expect(app.screen.getByText(/^在线/)).toHaveText('在线 1 | 观看 2 | 点赞 5', { timeout: 15000 })

    // the line is gone, and a try to come back fails
    shop.next('SOCKET /auth/verify', 'drop')
    // The refusal is armed first, so the first attempt to reconnect runs into it. What is written
    // meanwhile must still appear later.
    shop.clients.forEach(client => client.drop())
    await app.sees('评论连接已断开，正在重新连接')
    does('阿哲', 'write', '听得到吗？')
    await expect(app.screen.getByText('评论连接已断开')).toBeHidden({ timeout: 20000 })
    await app.sees('听得到吗？', '直播中')
    does('阿哲', 'write', '回来了')
    await app.sees('回来了')

    await app.tap('结束')
    await app.answer('取消')
    await app.tap('结束')
    await app.answer('确定')
    await app.isOn(`pages/${kind}/result`)
    // A slow run may pass the minute, hence 0 or 1.
    await app.sees('直播结束', /直播时长：0小时[01]分钟\d+秒/)
    await expect(app.screen).toContainText(figures)
    expect(await page.evaluate(() => window.phone.done.at(-1)![0])).toBe('stopLive')
    await app.tap('返回首页')
    await app.isOn(`pages/${kind}/list`)
    await expect(app.screen.getByRole('button', { name: room.title })).toContainText('已结束')
  })
