import { expect, test } from 'vitest'
import { writeOffsOf } from './histories'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'

const call = (platform: Platform, route: string, query: Record<string, unknown>) => {
  const { id } = platform.openSession(1, 101)
  return platform.handle(route, { query, headers: { 'session-id': id } }) as Promise<Record<string, unknown>>
}

test('a written-off order is in the history once, and its code is refused from then on', async () => {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const { code } = shop.sampleCodes.find(one => one.kind === '称重商品')!
  const order = shop.orders.find(one => one.finish_code === code)!
  const [berries, apples] = order.order_goods
  const before = Number(order.pay_price)

  const lookup = await call(platform, 'GET /shop/manage/order/verify/finish', { finish_code: code, other: 0 })
  expect(lookup).toMatchObject({ error: 0, order_id: order.id, refund_or_supplement: 1 })
  const post = { finish_code: code, order_id: order.id, order_goods_weight: { [berries!.id]: 0.6, [apples!.id]: 1 } }
  expect(await call(platform, 'POST /shop/manage/order/verify/finish', post)).toMatchObject({ error: 0 })
  expect(await call(platform, 'POST /shop/manage/order/verify/finish', post)).toMatchObject({ error: 1 })

  expect(order).toMatchObject({ status: '3' })
  expect(Number(order.pay_price)).toBeCloseTo(before - Number(berries!.price_unit) * 2 * 0.4, 2)
  expect(writeOffsOf(shop, 'selffetch').filter(one => one.of === order)).toHaveLength(1)
})
