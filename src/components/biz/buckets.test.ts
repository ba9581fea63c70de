/*
 * Each input is counted against three buckets due, and the row expects either the count or the
 * fault's text.
 */
import { expect, test } from 'vitest'
import { countBuckets } from './buckets'

test.each([
  ['3', 3],
  [3, 3],
  ['1', 1],
  ['', 0],
  ['4', '实际取桶数量不得大于应还空桶数'],
  ['-1', '请填写正确的取桶个数'],
  ['1.5', '请填写正确的取桶个数'],
  ['两个', '请填写正确的取桶个数'],
])('of 3 buckets %j came back: %s', (typed, result) => {
  const { count, fault } = countBuckets(typed, 3)
  expect(fault ?? count).toBe(result)
})
