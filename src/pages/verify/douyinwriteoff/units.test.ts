// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { canRedeem, mostUnits } from './units'

// Each row gives only its departure from a base of goods with two units, no member and no chosen
// goods. With hasMembers, one to two goods or none pass and three fail; with hasMember alone, the
// count has to be exactly two.
test.each([
  ['a voucher always', { type: '3' }, true],
  ['goods, nobody and nothing chosen', {}, true],
  ['goods for nobody', { quantity: 2 }, false],
  ['a member without goods', { hasMember: true }, false],
  ['fewer goods than units', { hasMember: true, quantity: 1 }, false],
  ['as many goods as units', { hasMember: true, quantity: 2 }, true],
  ['some members: none chosen', { hasMembers: true }, false],
  ['some members: no goods', { hasMembers: true, hasMember: true }, true],
  ['some members: fewer goods than units', { hasMembers: true, hasMember: true, quantity: 1 }, true],
  ['some members: too many goods', { hasMembers: true, hasMember: true, quantity: 3 }, false],
  ['some members: nothing left', { hasMembers: true, hasMember: true, units: 0 }, false],
])('%s', (_, change, can) => {
  // The change is spread after this base, so a row's own fields win.
  const base = { type: '4', hasMembers: false, hasMember: false, units: 2, quantity: 0 }
  expect(canRedeem({ ...base, ...change })).toBe(can)
})

test('a voucher has a limit of its own, other coupons that of their units', () => {
  // Here count is 4, so a result of 0 or 2 can only come from limit_count.
  const coupon = { id: 1, code: '', title: '', price: 1, count: '4', start_time: '', end_time: '' }
  expect(mostUnits({ ...coupon, type: '3', limit_count: '0' })).toBe(0)
  // The type matches as a number just as it does as text.
  expect(mostUnits({ ...coupon, type: 3, limit_count: 2 })).toBe(2)
  expect(mostUnits({ ...coupon, type: '4', limit_count: 2 })).toBe(4)
})
