// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { questionsOf } from './review'

/**
 * Stands in for the steps: the questions are merely listed, and none is sent.
 */
const never = () => Promise.resolve({})

// Paying by the platform needs way 2 or 4 and no transfer in state 1; recheck and byHand remain
// regardless. toEqual also fixes the order of the questions.
test.each<[status: number, way: unknown, log_status: unknown, questions: string[]]>([
  [0, 2, 0, ['pass']],
  [1, '2', 0, ['recheck', 'pay', 'byHand']],
  [1, 2, '2', ['recheck', 'pay', 'byHand']],
  [1, 2, '1', ['recheck', 'byHand']],
  [1, 4, undefined, ['recheck', 'pay', 'byHand']],
  [1, 1, 0, ['recheck', 'byHand']],
  [1, 3, 0, ['recheck', 'byHand']],
  [2, 2, 0, []],
  [-1, 2, 0, []],
])('in state %s, paid by way %s with transfer %s, one may %o', (status, withdraw_type, log_status, questions) => {
  const record = { id: 1, withdraw_no: '', withdraw_status: status, withdraw_type, log_status } as never
  expect(
    Object.keys(questionsOf({ record, status, kind: 'goods' }, { pass: never, recheck: never, pay: never })),
  ).toEqual(questions)
})
