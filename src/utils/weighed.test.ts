/*
 * Pins how a weighed line gets its starting weight, how typed text becomes a weight, and what is
 * refunded for weight not taken.
 */
import { expect, test } from 'vitest'
import { startWeight, takeWeight, weightRefund, weightsOf } from './weighed'

/**
 * Two units of 0.5 make 1 due, and 2 × 10.00 makes 20.00 paid.
 */
const line = { id: 31, type: 18, can_send_count: 2, weight: 0.5, pay_price_unit: '10.00' }

// With 3 units sorted but 2 left to send, the sorted 1.25 no longer applies and the due weight of
// 1 is used.
test.each([
  [{ ...line, sortation_weight_count: '1.25' }, 1.25],
  [{ ...line, sortation_weight_count: null }, 1],
  [{ ...line, sortation_weight_count: '1.25', sortation_count: '3' }, 1],
  [{ ...line, sortation_weight_count: '0.000' }, 1],
  [{ ...line, can_send_count: '3', weight: '0.1' }, 0.3],
])('%j starts with %d', (weighed, weight) => {
  expect(startWeight(weighed)).toBe(weight)
})

test.each([
  ['0.8', { weight: 0.8 }],
  ['0', { weight: 0 }],
  ['', { weight: 1.2 }],
  ['  ', { weight: 1.2 }],
  ['1,500', { weight: NaN }],
  ['Infinity', { weight: NaN }],
  ['0.8083479830542', { weight: NaN }],
  ['-3', { weight: 0, fault: '最少填写0' }],
])('a typed weight of %j after 1.2', (typed, taken) => {
  expect(takeWeight(typed, 1.2)).toEqual(taken)
})

// At 0.95 of 1, 0.05 of the 20.10 paid is 100.5 cents, which rounds to 1.01.
test.each([
  [0.6, '10.00', '8.00'],
  [0, '10.00', '20.00'],
  [0.9, '10.05', '2.01'],
  [0.95, '10.05', '1.01'],
  [1, '10.00', undefined],
  [1.4, '10.00', undefined],
])('a weight of %d at %s each gives back %s', (real_weight, pay_price_unit, refund) => {
  expect(weightRefund({ ...line, pay_price_unit, real_weight })).toBe(refund)
})

test('only weighed lines are sent', () => {
  expect(
    weightsOf([
      { ...line, real_weight: '1.2' },
      { id: 32, type: 1, can_send_count: 1 },
    ]),
  ).toEqual({ 31: 1.2 })
  expect(weightsOf([])).toEqual({})
})
