/*
 * Plays one shift from the empty list to the last message read, with three signed-in staff and
 * four customers. Each `Desk` pairs an `App` with the uid of its agent, and its methods start from
 * the list or return to it, so desks can take turns without losing their place. Customers write
 * directly at the server while the desks work through their pages. The steps build on one another,
 * since each handover decides whose list a talk is in; at the end `reads` and `talkOf` put both
 * sides into the same short form for comparison.
 */
import type { Visitor } from '../../demo/customer/chats'
import { previews } from '../../demo/customer/chats'
import { App, expect, test } from '../app'
import { agent, customer } from './people'

/** An agent with the phone in hand. */
class Desk {
  constructor(
    readonly app: App,
    readonly uid: number,
  ) {}

  private get screen() {
    return this.app.screen
  }

  async open({ member }: Visitor) {
    await this.screen
      .locator('.swipe')
      .filter({ has: this.app.page.getByText(member.nickname, { exact: true }) })
      .click()
    await this.app.isOn('pages/apps/customer/chat')
  }

  async say(text: string) {
    await this.screen.getByPlaceholder('请输入要回复的内容').fill(text)
    await this.screen.getByRole('button', { name: '发送', exact: true }).click()
    // Waits until no message is on its way, so that going back afterwards cannot leave one behind.
    await expect(this.screen.getByRole('img', { name: '正在发送' })).toHaveCount(0)
  }

  async more(name: string) {
    await this.screen.getByRole('button', { name: '更多' }).click()
    await this.app.tap(name)
  }

  async confirm(sheet: string, choice: string, button: string) {
    const dialog = this.app.page.getByRole('dialog', { name: sheet })
    await dialog.getByText(choice, { exact: true }).click()
    await dialog.getByRole('button', { name: button, exact: true }).click()
  }

  async back() {
    await this.app.page.goBack()
    await this.app.isOn('pages/customer/index')
  }

  async answer(one: Visitor, text: string) {
    await this.open(one)
    await this.say(text)
    await this.back()
  }

  /** The talk as it stands on the screen, with what is no text in short. */
  async reads(one: Visitor) {
    await this.open(one)
    await expect(this.screen.locator('.bubble, .coupon').first()).toBeVisible()
    // Older messages must have been loaded to the beginning first, otherwise the talk would be
    // compared without its start.
    await expect(this.screen.locator('.older')).toHaveCount(0)
    const talk = await this.screen.locator('[data-page]').evaluateAll(pages =>
      [...pages].reverse().flatMap(page =>
        [...page.querySelectorAll<HTMLElement>('.bubble, .coupon')].map(row => {
          // The kind comes from the class: `is-image` gives "image", `is-text` gives the text
          // itself, and a row without such a class counts as a coupon.
          const [, kind] = /is-(\w+)/.exec(row.className) ?? []
          return kind === 'text' ? row.innerText : (kind ?? 'coupon')
        }),
      ),
    )
    await this.back()
    return talk
  }
}

/**
 * The counterpart of `reads`: a type that has an entry in `previews` is named by its type,
 * anything else by its text.
 */
const talkOf = (one: Visitor) =>
  one.chat!.messages.map(({ msg_type, body }) => (previews[msg_type] ? msg_type : String(body.text)))

test('two agents serve four customers on a line that breaks', async ({ app, shop, browser }) => {
  test.slow()
  const place = shop.shops[0]!
  // The seeded talks are removed before the pages open, so the unread badges later count this
  // test's messages alone.
  place.chats = []
  const phone = async () => new App(await browser.newPage(), shop, app.url)
  const [secondApp, merchantApp] = [await phone(), await phone()]
  await app.open('/pages/customer/index')
  await secondApp.open('/pages/customer/index', { as: 'agent' })
  await merchantApp.open('/pages/customer/index', { as: 'merchant' })
  const [first, second, merchant] = [new Desk(app, 1), new Desk(secondApp, 6), new Desk(merchantApp, 5)]
  for (const desk of [first, second, merchant]) await agent(shop, desk.uid)

  const [anna, ben, carl, dora] = [10, 11, 12, 13].map(at => customer(shop, at)) as [Visitor, Visitor, Visitor, Visitor]
  anna.come({ agent: 1, state: 'live' })
  ben.come({ agent: 6, state: 'live' })
  carl.come({ agent: 0, state: 'queued' })
  dora.come({ agent: 0, state: 'queued' })
  for (const one of [anna, ben, carl, dora]) one.write(`我是${one.member.nickname}，在吗？`)

  // the queue: each agent takes one
  for (const [desk, one] of [
    [first, carl],
    [second, dora],
  ] as const) {
    // The first desk finds two people waiting, the second only one, hence either number.
    await desk.app.tap(/当前排队\([12]\)/)
    const dialog = desk.app.page.getByRole('dialog', { name: /排队人数/ })
    await dialog.getByText(one.member.nickname, { exact: true }).click()
    await dialog.getByRole('button', { name: '立即接入' }).click()
    await desk.app.answer('确定')
    await desk.say('您好，很高兴为您服务')
    await desk.back()
  }
  await Promise.all([first.answer(anna, '在的，请讲'), second.answer(ben, '在的[EM:OK]')])

  anna.say('image', { image: 'demo/goods-5.svg', image_width: 600, image_height: 600 })
  anna.write('这个坏了')
  const slip = ben.write('写错了')
  ben.write('能便宜点吗')
  // Withdrawn before any desk opens the talk, so it has to be missing there while the next
  // sentence stays.
  ben.withdraw(slip.id)

  // a coupon for one, and the other goes to a colleague
  const held = () => place.coupons.filter(coupon => coupon.member_id === anna.member.id).length
  const before = held()
  await first.open(anna)
  await first.more('优惠券')
  await first.confirm('优惠券', '会员日折扣券', '发送')
  await expect.poll(() => talkOf(anna).at(-1)).toBe('coupon')
  expect(held()).toBe(before + 1)
  await first.back()
  await second.open(ben)
  await second.more('转交')
  await second.confirm('转交', '客服1号', '转交')
  await second.app.answer('确定')
  await second.app.isOn('pages/customer/index')
  // The talk must have reached agent 1 on the server before the first desk looks for it in its
  // list.
  await expect.poll(() => ben.chat!.agent).toBe(1)

  // the line breaks while a message is on its way, and customers go on writing
  await first.open(ben)
  shop.next('SOCKET /service/send_message', 'lose')
  // Typed by hand because `say` waits until nothing is being sent, while here the checks must
  // follow at once on the broken line.
  await app.screen.getByPlaceholder('请输入要回复的内容').fill('给您打九折')
  await app.screen.getByRole('button', { name: '发送', exact: true }).click()
  await expect(app.screen.getByRole('alert')).toHaveText('服务器开小差')
  ben.write('好的')
  anna.write('谢谢，收到券了')
  carl.write('我先走了')
  carl.isThere(false)
  await app.sees('好的')
  // The server did get the message, so once the line is back nothing may be left to send again.
  await expect(app.screen.getByRole('button', { name: '重新发送' })).toHaveCount(0)
  await first.say('已为您改价')
  await first.back()

  // another merchant knows better
  await second.open(dora)
  await second.say('水果请问水果档')
  await second.more('转交')
  await second.app.tap('选择其他商户')
  await second.app.screen.getByRole('button', { name: '选择客服' }).first().click()
  await second.confirm('转交', '客服5号', '转交')
  await second.app.answer('确定')
  await expect.poll(() => dora.chat!.agent).toBe(5)
  await merchant.answer(dora, '今天的葡萄很甜')
  // Anna, Ben and Carl write four sentences each and Dora three. The desks are back at their
  // lists, so all of it stays unread.
  for (let i = 0; i < 15; i++) [anna, ben, carl, dora][i % 4]!.write(`第 ${i} 句`)

  const unread = (uid: number) =>
    place.chats.filter(chat => chat.agent === uid).reduce((sum, chat) => sum + chat.unread, 0)
  // The badge must equal the sum of unread messages over that agent's chats. The second desk has
  // handed both of its talks on and shows none.
  for (const desk of [first, merchant])
    await expect(desk.app.screen.locator('.tab-bar b')).toHaveText(String(unread(desk.uid)))
  await expect(second.app.screen.locator('.tab-bar b')).toHaveCount(0)
  for (const one of [anna, ben, carl]) {
    const shown = await first.reads(one)
    // The face is drawn as a picture and gives no text on the screen, so its code is taken out of
    // the stored side; both sides are trimmed of what surrounds it.
    expect(shown.map(text => text.trim())).toEqual(talkOf(one).map(text => text.replace('[EM:OK]', '').trim()))
  }
  expect(await merchant.reads(dora)).toEqual(talkOf(dora))
  for (const desk of [first, merchant]) {
    await expect(desk.app.screen.locator('.tab-bar b')).toHaveCount(0)
    // Reading the talks above must have cleared the count on the server as well as the badge.
    expect(unread(desk.uid)).toBe(0)
  }
  await Promise.all([secondApp.page.close(), merchantApp.page.close()])
})
