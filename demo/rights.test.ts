/*
 * Checks that changes are refused to whoever lacks the right for them. First the POST routes are
 * held against the rules; then calls run through one platform that the remaining tests share, each
 * under a session for an account, shop 101 and sometimes a store. The last test edits a staff
 * record of that platform, so whatever runs after it meets the changed permissions.
 */
import { expect, test } from 'vitest'
import { areas } from './areas'
import { createPlatform } from './platform'
import { ruleFor } from './rights'

test('every endpoint of a shop that can change something says who may call it', () => {
  const routes = areas
    .flatMap(area => (area.routes ?? []).map(({ path }) => path))
    .filter(route => route.startsWith('POST'))
  expect(routes.filter(route => !ruleFor(route))).toEqual([])
})

const platform = createPlatform()
const refused = '您没有该操作的权限'
const op = 'POST /shop/manage/order/op'

// With a store number the permissions held in that store count, and without one those of the shop
// itself.
test.each<[string, route: string, store?: number]>([
  ['agent', `${op}/close`],
  ['agent', `${op}/close-and-refund`],
  ['agent', 'POST /shop/manage/order/refund/all-allow'],
  ['agent', 'POST /shop/manage/member/recharge/balance'],
  ['agent', 'POST /shop/manage/goods/change-delete'],
  ['agent', 'POST /shop/apps/facepay/manage/code/delete'],
  ['agent', 'POST /shop/manage/setting/common/base/assistant-set'],
  ['agent', 'POST /shop/manage/order/verify/finish'],
  ['agent', 'POST /shop/apps/backstage/manage/index/submit'],
  ['agent', 'POST /shop/apps/bonuspacket/manage/add'],
  ['clerk', `${op}/close-and-refund`, 1001],
  ['clerk', `${op}/cancel-send`],
  ['clerk', 'POST /shop/manage/goods/edit', 1001],
  ['owner', `${op}/close-and-refund`, 1002],
  ['owner', `${op}/pay`, 1003],
  ['merchant', `${op}/pay`],
  ['merchant', 'POST /shop/apps/merch/manage/goods/agree'],
])('%s is refused %s', async (as, route, store) => {
  const account = platform.accounts.find(one => one.account === as)!
  const { id } = platform.openSession(account.uid, 101, store)
  expect(await platform.handle(route, { query: {}, headers: { 'session-id': id } })).toMatchObject({ message: refused })
})

test('who may answer a case but not refund sends an address and pays nothing back', async () => {
  const shop = platform.shops[0]!
  // order.send is enough to answer cases, but paying back needs order.close-and-refund, which is
  // missing here.
  shop.staff.find(one => one.uid === 2)!.perms = ['order.view', 'order.send']
  const { id: session } = platform.openSession(2, 101)
  const agree = (type: string, query: object) => {
    // No match would throw here, so the seeds must hold a fitting case of both types.
    const { id, apply_price } = shop.afterSales.find(one => one.type === type && one.status === '0' && !one.whole)!
    const route = 'POST /shop/manage/order/refund/allow'
    const asked = { id, refund_price: apply_price, ...query }
    return platform.handle(route, { query: asked, headers: { 'session-id': session } })
  }
  expect(await agree('1', {})).toMatchObject({ message: refused })
  expect(await agree('2', { address_id: 1 })).toMatchObject({ error: 0 })
})
