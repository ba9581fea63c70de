// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { kindOf } from './kinds'

// The order of the kinds decides: WT12345678 is too short for a ticket, and its ten characters
// then make it a count card. Lower-case letters don't match the prefix.
test.each([
  ['LB1234567890', 'giftpackage'],
  ['LB12345678901234', 'giftpackage'],
  ['lb1234567890', 'order'],
  ['WT123456789012', 'ticket'],
  ['WT12345678', 'timegoods'],
  ['BE123456789012', 'order'],
  ['1234567890', 'timegoods'],
  ['1234567890123456', 'coupon'],
  ['123456789012', 'order'],
])('%s is looked up as %s', (code, name) => {
  expect(kindOf(code, { timegoods: true }).name).toBe(name)
})

// Ten characters then pass every narrower kind and reach the last one.
test('a shop without count cards looks 10 characters up as an order', () => {
  expect(kindOf('1234567890', { timegoods: false }).name).toBe('order')
})
