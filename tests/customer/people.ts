import { Visitor } from '../../demo/customer/chats'
import type { Platform } from '../../demo/platform'
import { expect } from '../app'
import type { App } from '../app'

/** A member of a shop on their phone. The first three are talking to the owner. */
export function customer(shop: Platform, at = 0, place = 0) {
  const where = shop.shops[place]!
  return new Visitor(shop, where, where.members[at]!)
}

/** The agent's connection, once it has logged in: behind all that the page itself asks for, on a busy machine late. */
export async function agent(shop: Platform, uid = 1) {
  const own = () => shop.clients.filter(client => client.session?.uid === uid)
  await expect.poll(() => own().length, { timeout: 20000 }).toBe(1)
  return own()[0]!
}

export const bubbles = (app: App) => app.screen.locator('.bubble')
/** The list is drawn from below: its first page holds the latest messages. */
export const latest = (app: App) => app.screen.locator('[data-page]').first().locator('.bubble').last()
export const field = (app: App) => app.screen.getByPlaceholder('请输入要回复的内容')

/** Writes as a thumb does, and sends with the button. */
export async function say(app: App, text: string) {
  await field(app).tap()
  await app.page.keyboard.insertText(text)
  await app.screen.getByRole('button', { name: '发送', exact: true }).tap()
}

export async function openChat(app: App, shop: Platform, at = 0) {
  const one = customer(shop, at)
  await app.open('/pages/customer/index')
  await agent(shop)
  await app.tap(one.member.nickname)
  await app.isOn('pages/apps/customer/chat')
  await expect(bubbles(app).first()).toBeVisible()
  return one
}
