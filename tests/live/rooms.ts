import { audience } from '../../demo/live/audience'
import type { Platform } from '../../demo/platform'
import { expect } from '../app'
import type { App } from '../app'

export const roomOf = (shop: Platform, id: number) => shop.shops[0]!.rooms.find(room => room.id === id)!

/** The people in a room, and what they do. */
export const people = (shop: Platform, id: number) => audience(shop, roomOf(shop, id))

/** Opens a room's console and waits until its line stands: nothing on the page tells of that. */
export async function enter(app: App, shop: Platform, id: number) {
  await app.open(`/pages/${roomOf(shop, id).kind}/index?id=${id}`)
  await isConnected(shop, id)
}

export const isConnected = (shop: Platform, id: number) =>
  expect.poll(() => shop.clients.some(client => client.roomId === id), { timeout: 15000 }).toBe(true)

/** Away and back again: the room gets a new line. */
export async function comeBack(app: App, shop: Platform, id: number) {
  const before = shop.clients.find(client => client.roomId === id)
  await leaveApp(app, false)
  await expect.poll(() => shop.clients.some(client => client.roomId === id && client !== before)).toBe(true)
}

export const start = (app: App, text = '开始直播') => app.screen.getByRole('button', { name: text }).click()

/** The person goes to another app, or comes back from it. */
export const leaveApp = (app: App, hidden = true) =>
  app.page.evaluate(value => {
    Object.defineProperty(document, 'hidden', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

/** What the app had the phone do with the stream. */
export const streamed = (app: App) =>
  app.page.evaluate(() => window.phone.done.map(([service]) => service).filter(service => service.endsWith('Live')))
