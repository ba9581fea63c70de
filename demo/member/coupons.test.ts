/*
 * Sends coupons through the platform's routes as an open session would, then checks stock, what
 * the member holds and what the counter sees.
 */
import { expect, test } from 'vitest'
import { createPlatform } from '../platform'

test('coupons are given within their stock, all or none, and count at the counter', async () => {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const { id } = platform.openSession(1, 101)
  const call = async (route: string, query: object) =>
    (await platform.handle(route, { query: { ...query }, headers: { 'session-id': id } })) as { error: number }
  const [many, , few] = shop.couponStock
  const member = shop.members[0]!
  const held = () => shop.coupons.filter(coupon => coupon.member_id === member.id)
  const before = held().length
  const send = (...counts: number[]) =>
    call('POST /shop/manage/member/coupon/send', {
      member_id: [member.id],
      coupon_id: [many!.id, few!.id],
      coupon_count: counts,
    })

  // One of the first coupon would fit its stock of 120, but four exceed the 3 of the other, so
  // neither stock nor holdings may move.
  expect((await send(1, 4)).error).toBe(1)
  expect([held().length, many!.stock, few!.stock]).toEqual([before, 120, 3])
  expect((await send(2, 1)).error).toBe(0)
  expect([held().length, many!.stock, few!.stock]).toEqual([before + 3, 118, 2])
  // Coupons are added in the order of coupon_id, so the last one held comes from few.
  const { code } = held().at(-1)!
  expect(await call('GET /shop/manage/member/coupon/get-verify-info', { code })).toMatchObject({
    error: 0,
    coupon: { title: few!.title },
  })
})
