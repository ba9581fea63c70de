/*
 * Checks what the histories of write-offs show: which of them a shop or store gets, their
 * counters, the rows of a record and the amount in dollars. The rows are compared as plain text,
 * label and value run together.
 */
import { expect, test } from 'vitest'
import type { OrderVerifyRecord } from '@/api/verify'
import { foreignPrice, historyMenu, orderRows, statistics } from './records'

// The first two rows differ only in the store flag, which takes away hotel and giftpackage though
// the shop has both applications. Kinds that need no application remain even for an empty list.
test.each([
  [['timegoods', 'hotel', 'giftpackage'], true, 'selffetch timegoods coupon'],
  [['timegoods', 'hotel', 'giftpackage'], false, 'selffetch timegoods coupon hotel giftpackage'],
  [[], false, 'selffetch coupon'],
])('a shop with %o, in a store %s, sees %s', (apps, inStore, kinds) => {
  const menu = historyMenu(app => apps.includes(app as never), inStore)
  expect(menu.map(entry => entry.kind).join(' ')).toBe(kinds)
})

test('the counters take whichever field is filled, under the unit of their kind', () => {
  // A seven of 0 is passed over for day_7, which gives 5. The 14 days have neither field and fall
  // back to 0.
  expect(statistics({ today: 1, day_7: 5, seven: 0, day_30: 12 }, '次')).toEqual([
    { name: '今日核销（次）', value: 1 },
    { name: '7日核销（次）', value: 5 },
    { name: '14日核销（次）', value: 0 },
    { name: '30日核销（次）', value: 12 },
  ])
  // An empty unit also drops the brackets; only a missing one would take the default.
  expect(statistics({}, '')[0]!.name).toBe('今日核销')
})

const texts = (record: object) => orderRows(record as OrderVerifyRecord).map(row => `${row.label}${row.value}`)

test('a stay tells its nights, an order its buyer', () => {
  // Two lines of goods make two nights; the count isn't taken from the dates.
  const stay = { type: '10', writeoff_time: '2027-05-03 14:00:00', order_goods: [{}, {}] }
  expect(texts({ ...stay, intake_start_date: '2027-05-03', intake_end_date: '2027-05-05' })).toEqual([
    '核销时间：2027-05-03 14:00:00',
    '入住时间：05月03日 - 05月05日',
    '入住天数：2晚',
  ])
  expect(texts({ type: '1', create_time: '2027-05-03', buyer_name: '王晓芸', buyer_mobile: '138' })).toEqual([
    '核销时间：2027-05-03',
    '姓名：王晓芸',
    '联系电话：138',
  ])
})

// Minus one stands for no amount, as a number or as text, just like a missing field.
test.each([
  [-1, ''],
  ['-1', ''],
  [undefined, ''],
  ['12.50', 'NZD $12.50'],
])('an amount of %s dollars reads "%s"', (NZD_price, text) => {
  expect(foreignPrice({ NZD_price } as OrderVerifyRecord)).toBe(text)
})
