/*
 * Checks that purses and ledger tell the same story, first over whole seeded shops of both sizes,
 * then for single changes and a refund made through the platform.
 */
import { expect, test } from 'vitest'
import { createPlatform } from '../platform'
import { cents } from '../random'
import { changePurse } from './ledger'

test.each(['small', 'large'] as const)(
  'in a %s shop ledger, balances and paid orders agree to the cent',
  size => {
    for (const shop of createPlatform(size).shops) {
      const held = { balance: new Map<number, number>(), credit: new Map<number, number>() }
      // The filter also replays the ledger: it adds each change to a running total per member and
      // purse and compares that with the entry's left. This works because entries stand oldest
      // first.
      const wrongEntries = shop.ledger.filter(({ purse, member_id, change_value, left }) => {
        const now = (held[purse].get(member_id) ?? 0) + cents(change_value)
        held[purse].set(member_id, now)
        return now !== cents(left) || now < 0
      })
      // Totals went through cents for points as well, so 30 points count as 3000 and credit is
      // multiplied by 100 to match. A member without entries must hold zero.
      const wrongMembers = shop.members.filter(
        ({ id, balance, credit }) =>
          (held.balance.get(id) ?? 0) !== cents(balance) || (held.credit.get(id) ?? 0) !== credit * 100,
      )
      expect([wrongEntries, wrongMembers]).toEqual([[], []])
      const sum = (list: number[]) => list.reduce((total, one) => total + one, 0)
      const kept = shop.orders.filter(one => one.pay_type === '2' && one.pay_time && one.status !== '-1')
      const spent = shop.ledger.filter(one => one.purse === 'balance' && ['pay', 'refund'].includes(one.kind))
      // Payments are negative and refunds positive. An order of 50.00 with 10.00 refunded leaves
      // -5000 + 1000 = -4000, the negative of what was kept.
      expect(sum(spent.map(one => cents(one.change_value)))).toBe(
        -sum(kept.map(one => cents(one.pay_price) - (one.refunded ?? 0))),
      )
      const { commissionWithdrawals, rewardWithdrawals, depositRefunds, ledger } = shop
      const payouts = [...commissionWithdrawals, ...rewardWithdrawals, ...depositRefunds]
      // Each payout that is of type 0 and has status 2 must have one ledger entry of its own,
      // earned or deposit.
      const toBalance = payouts.filter(({ type, status }) => type === '0' && status === '2')
      expect(toBalance).toHaveLength(ledger.filter(({ kind }) => kind === 'earned' || kind === 'deposit').length)
    }
  },
  30000,
)

test('a purse never falls below zero, and a refund returns to the balance that paid', async () => {
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const member = shop.members.find(one => cents(one.balance) > 0)!
  const before = [member.balance, shop.ledger.length]
  // One cent more than the member holds would leave -1 cent. The next amount, half a cent, rounds
  // to a whole cent but is too far from it to pass.
  expect(() => changePurse(shop, member, 'balance', -Number(member.balance) - 0.01, { kind: 'deduct' })).toThrow('不足')
  expect(() => changePurse(shop, member, 'balance', 0.005, { kind: 'manual' })).toThrow('不正确')
  // A refused change may leave neither a new balance nor an entry.
  expect([member.balance, shop.ledger.length]).toEqual(before)

  const order = shop.orders.find(one => one.pay_type === '2' && one.status === '1' && !one.refunded)!
  const buyer = shop.members.find(one => one.id === order.member_id)!
  // The balance is read before the request because the platform changes this same member object.
  const held = cents(buyer.balance)
  const { id } = platform.openSession(1, 101)
  const route = 'POST /shop/manage/order/op/close-and-refund'
  await platform.handle(route, { query: { id: order.id }, headers: { 'session-id': id } })
  expect(cents(buyer.balance)).toBe(held + cents(order.pay_price))
  expect(shop.ledger.at(-1)).toMatchObject({ member_id: buyer.id, kind: 'refund', change_value: order.pay_price })
})
