import type { Platform } from '../../demo/platform'

const P = 'POST /shop/apps/checkstand/assistant'

/** What stands on the counter of a person before a test begins. */
export async function atTill(platform: Platform, uid = 1, shopId = 101) {
  const session = platform.openSession(uid, shopId)
  const headers = { 'session-id': session.id }
  const shop = platform.shops.find(one => one.id === shopId)!
  const ask = (path: string, query: Record<string, unknown> = {}) => platform.handle(`${P}/${path}`, { query, headers })
  return {
    shop,
    ask,
    collect: (price: string) => ask('statements/add-collection-goods', { price, collection_remark: '' }),
    bind: (memberId: number) => ask('member/get-member-receive', { memberId }),
    /** orders that the counter has been paid for, and all the money that it took */
    sold: () => shop.counterSales.filter(({ order }) => order.status === '3').map(({ order }) => order),
    taken: () => shop.takings.reduce((sum, { amount }) => sum + amount, 0) / 100,
  }
}
