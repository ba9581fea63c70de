import { expect, test } from 'vitest'
import { sumDecimals } from './money'

test.each([
  [[0.1, 0.2], 0.3],
  [['19.90', '0.1', -20], 0],
  [[1.005, 1.005], 2.01],
  [[], 0],
])('%j make %d', (values, sum) => {
  expect(sumDecimals(...values)).toBe(sum)
})
