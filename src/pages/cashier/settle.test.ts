/*
 * Tables of cases run the coupon, discount, payment and reward rules as plain functions, with no
 * page or server. One shared coupon list feeds the tap cases, so changing an entry there can alter
 * what several rows prove.
 */
import { expect, test } from 'vitest'
import type { StatementCoupon } from '@/api/cashier'
import { reachedRule, rewardTexts } from './rewards'
import { checkCoupon, discountProblem, firstMethod } from './settle'
import type { CouponChoice } from './settle'

const coupon = (id: number, coupon_id: number, type = '0', max_use_num = 2): StatementCoupon => ({
  ...{ id, coupon_id, type, max_use_num },
  title: '',
  amount: '5',
})
/**
 * Ids 1 to 3 are copies of one kind with a limit of two, so the third is refused; 6 and 7 have
 * type 3, where a limit of 0 means no limit.
 */
const list = [
  coupon(1, 9),
  coupon(2, 9),
  coupon(3, 9),
  coupon(4, 8),
  coupon(5, 7, '1'),
  coupon(6, 6, '3', 0),
  coupon(7, 6, '3', 0),
]

test.each<[CouponChoice, tapped: number, CouponChoice, problem?: string]>([
  [[], 1, [1]],
  [[1], 2, [1, 2]],
  [['1', '2'], 3, ['1', '2'], '该优惠券最多使用2张'],
  [[1, 2], 1, [2]],
  [[1], 1, '-1'],
  ['-1', 1, [1]],
  [[1, 2], 4, [4]],
  [[1], 5, [5]],
  [[5], 5, '-1'],
  [[6], 7, [6, 7]],
])('with %j chosen, a tap on coupon %i chooses %j', (choice, tapped, after, problem) => {
  const next = checkCoupon(
    choice,
    list.find(one => one.id === tapped)!,
    list,
  )
  // A result without a problem reads as undefined here, which matches the rows that leave their
  // fourth entry out.
  expect([next.choice, next.problem]).toEqual([after, problem])
})

test.each([
  ['', '自定义优惠金额不能为空'],
  ['88.51', '自定义优惠金额不能大于应付金额'],
  ['88.50', undefined],
])('a discount of "%s" on 88.5: %s', (typed, problem) => expect(discountProblem(typed, '88.5')).toBe(problem))

test('the member’s own phone is never chosen by itself', () => {
  const on = { type: '1', rate: 0 }
  expect(firstMethod({ member_code: on, cash: on, balance: on })).toBe('cash')
  expect(firstMethod({ member_code: on, cash: { type: '0', rate: 0 } })).toBeUndefined()
})

/**
 * Each credit equals its threshold, so the credit found tells which rule matched: 300 reaches 100
 * but not 500. Text that parses to NaN reaches none.
 */
const rules = [100, '500'].map(single_rechage => ({ single_rechage, rules: { credit: Number(single_rechage) } }))
test.each([
  ['99.99', undefined],
  ['300', 100],
  ['800', 500],
  ['.', undefined],
  ['', undefined],
])('an amount of "%s" reaches the reward of %s', (typed, credit) =>
  expect(reachedRule(rules, typed)?.rules.credit).toBe(credit),
)

test('a reward is told kind by kind', () => {
  const coupon = [
    { type: 0, amount: '20' },
    { type: '1', amount: 8.5 },
  ]
  expect(rewardTexts({ single_rechage: 1, rules: { credit: '10', balance: 0, coupon } })).toEqual([
    '10积分',
    '￥20优惠券',
    '8.5折优惠券',
  ])
})
