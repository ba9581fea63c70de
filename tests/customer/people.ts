import { Visitor } from '../../demo/customer/chats'
import type { Platform } from '../../demo/platform'
import { expect } from '../app'

/** A member of a shop on their phone. The first three are talking to the owner. */
export function customer(shop: Platform, at = 0, place = 0) {
  const where = shop.shops[place]!
  return new Visitor(shop, where, where.members[at]!)
}

/** The agent's connection, once it has logged in. */
export async function agent(shop: Platform, uid = 1) {
  const own = () => shop.clients.filter(client => client.session?.uid === uid)
  await expect.poll(() => own().length, { timeout: 9000 }).toBe(1)
  return own()[0]!
}
