/*
 * Takes one package through inspection by way of the routes: list its goods, count them piece by
 * piece, then finish. The order holds the same goods on two lines, so the test shows how single
 * pieces are shared out between them.
 */
import { expect, test } from 'vitest'
import { enterOrder } from '../order/books'
import { createLine, pack, payOrder, placeOrder } from '../order/order'
import { createPlatform } from '../platform'

test('a package is checked to the end though the same goods stands on two lines of its order', async () => {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const { id: session } = platform.openSession(1, shop.id)
  const ask = async (route: string, query: object) => {
    const path = route.replace(' ', ' /shop/apps/pennoro/manage/')
    return (await platform.handle(path, { query: { ...query }, headers: { 'session-id': session } })) as object
  }
  const coffee = shop.goods.find(goods => goods.title.startsWith('云南小粒咖啡豆'))!
  const lines = [1, 2].map(total => createLine(shop, coffee, total))
  const order = enterOrder(shop, placeOrder(shop, lines))
  payOrder(order)
  // The package gets a waybill number because parcels without one are not found by the inspection
  // routes.
  pack(order, { [lines[0]!.id]: 1, [lines[1]!.id]: 2 }, { express_sn: 'YQ1' })
  const { id } = order.packages[0]!

  const { list } = (await ask('GET goods/list', { package_id: id })) as { list: { id: number }[] }
  // Both lines draw on one stock row and are listed once; the id is that row's, which the
  // inspector takes as goods_id.
  expect(list).toHaveLength(1)
  const check = () => ask('GET inspector/inspector', { id, goods_id: list[0]!.id })
  for (const line of [lines[0], lines[1], lines[1]]) expect(await check()).toMatchObject({ error: 0, id: line!.id })
  // 1 + 2 units are counted by now, so a fourth piece is refused and leaves the counts complete
  // for the finish.
  expect(await check()).toMatchObject({ error: 1 })
  expect(await ask('POST inspector/finish', { id })).toMatchObject({ error: 0 })
})
