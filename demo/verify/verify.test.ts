/*
 * Drives the write-off desk through the platform's routes on a freshly seeded shop, and compares
 * the answers with the shop's own objects. One test hands over a weighed order and tries it again;
 * the other refunds a card and a gift package before use, then deletes a member whose coupon is in
 * the history.
 */
import { expect, test } from 'vitest'
import { writeOffsOf } from './histories'
import { openCase, refund } from '../order/refund-case'
import { createPlatform } from '../platform'
import type { Platform } from '../platform'
import type { WriteOff } from './verify'

/**
 * Opens a new session for each request. A refusal comes back as an answer with `error` and
 * `message`, so the tests compare it and catch nothing.
 */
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
  // Kept as a number now, since the handover lowers the price on this same order.
  const before = Number(order.pay_price)

  const lookup = await call(platform, 'GET /shop/manage/order/verify/finish', { finish_code: code, other: 0 })
  expect(lookup).toMatchObject({ error: 0, order_id: order.id, refund_or_supplement: 1 })
  const post = { finish_code: code, order_id: order.id, order_goods_weight: { [berries!.id]: 0.6, [apples!.id]: 1 } }
  expect(await call(platform, 'POST /shop/manage/order/verify/finish', post)).toMatchObject({ error: 0 })
  // The same request again: the order is finished by now, and that is checked before anything
  // else.
  expect(await call(platform, 'POST /shop/manage/order/verify/finish', post)).toMatchObject({ error: 1 })

  expect(order).toMatchObject({ status: '3' })
  // 1 was ordered as 2 pieces of 0.5 and 0.6 taken, so 0.4 is paid back, at two piece prices for
  // each whole unit of weight.
  expect(Number(order.pay_price)).toBeCloseTo(before - Number(berries!.price_unit) * 2 * 0.4, 2)
  expect(writeOffsOf(shop, 'selffetch').filter(one => one.of === order)).toHaveLength(1)
})

test('what was refunded is used no more, and a deleted member closes no history', async () => {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const refused = { message: '该订单已退款' }
  const card = shop.timeCards.find(one => one.times === 3)!
  refund(shop, openCase(shop, card.order, { type: '1', whole: true }))
  const desk = '/shop/apps/timegoods/manage/check'
  expect(await call(platform, `GET ${desk}/writeoff-info`, { code: card.code })).toMatchObject(refused)
  // The write-off finds the card by id, without the lookup before it, so it has to refuse on its
  // own.
  expect(await call(platform, `POST ${desk}/wxapp-writeoff`, { id: card.id, times: 1 })).toMatchObject(refused)

  const [code] = shop.gifts[0]!.codes
  await call(platform, 'POST /shop/manage/order/op/close-and-refund', { id: code!.item.order.id, refund_price: 200 })
  const gifts = '/shop/apps/giftpackage/manage/order'
  const { id, used_write_off_code } = code!
  expect(await call(platform, `GET ${gifts}/write-off-detail-by-code`, { code: used_write_off_code })).toMatchObject(
    refused,
  )
  expect(await call(platform, `POST ${gifts}/write-off`, { id, store_id: code!.item.store_ids[0] })).toMatchObject(
    refused,
  )

  const [{ of: coupon }] = writeOffsOf(shop, 'coupon') as [WriteOff<'coupon'>]
  // Read before the deletion, to compare with afterwards.
  const { nickname } = shop.members.find(one => one.id === coupon.member_id)!
  await call(platform, 'POST /shop/manage/member/index/real-delete', {
    member_id: coupon.member_id,
    password: 'demo123',
  })
  const history = await call(platform, 'GET /shop/manage/member/coupon/get-verify-logs', {})
  // The list must have exactly this one row, as `toMatchObject` also compares the length of
  // arrays.
  expect(history).toMatchObject({ error: 0, list: [{ nickname }] })
})
