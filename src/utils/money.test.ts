/*
 * Checks that amounts given as numbers or strings are added and multiplied without floating-point
 * remainders.
 */
import { expect, test } from 'vitest'
import { multiplyDecimals, sumDecimals } from './money'

// 1.005 times 1000 falls just short of 1005; rounding mends it, so two of them make 2010 / 1000.
test.each([
  [[0.1, 0.2], 0.3],
  [['19.90', '0.1', -20], 0],
  [[1.005, 1.005], 2.01],
  [[], 0],
])('%j make %d', (values, sum) => {
  expect(sumDecimals(...values)).toBe(sum)
})

test.each([
  [3, 0.1, 0.3],
  ['2', '0.55', 1.1],
  [2, -1.5, -3],
])('%j times %j is %d', (one, other, product) => {
  expect(multiplyDecimals(one, other)).toBe(product)
})
