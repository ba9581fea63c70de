/*
 * Checks the number predicates, the digit generator and the copier by plain calls, and the
 * throttle on a faked clock. The clock is replaced before each test and restored after it, so a
 * throttle window passes without real waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deepClone, isAmount, isInterger, isNumber, randomNumber, throttle } from '.'

test.each([
  ['12', true, true],
  ['12.50', true, false],
  ['12.', false, false],
  ['.5', false, false],
  ['-1', false, false],
  ['1e3', false, false],
  ['', false, false],
])('%j: number %s, whole %s', (text, number, whole) => {
  expect([isNumber(text), isInterger(text)]).toEqual([number, whole])
})

test.each([
  ['12345678.90', true],
  ['0.123456', true],
  ['693748872', false],
  ['69012342', false],
  ['99999999', true],
  ['0.8083479830542', false],
])('%s can be an amount: %s', (text, amount) => {
  expect(isAmount(text)).toBe(amount)
})

test('a random number has no zero', () => {
  expect(randomNumber(200)).toMatch(/^[1-9]{200}$/)
})

test('a copy shares functions and dates, and nothing that can be edited', () => {
  const source = { run: () => 1, when: new Date(), rows: [{ id: 1 }] }
  const copy = deepClone(source)
  copy.rows[0]!.id = 2
  expect(source.rows[0]!.id).toBe(1)
  expect([copy.run, copy.when]).toEqual([source.run, source.when])
  expect(copy.when).toBe(source.when)
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// All three calls fall into one 100 ms window. By default a runs at once, b starts the timer and c
// only replaces the waiting arguments, so the timer runs c.
test.each([
  [{}, ['a', 'c']],
  [{ leading: false }, ['c']],
  [{ trailing: false }, ['a']],
  [{ leading: false, trailing: false }, []],
])('throttle %o runs a burst of a, b, c as %o', (options, runs) => {
  const seen: string[] = []
  const run = throttle((text: string) => seen.push(text), 100, options)
  for (const text of ['a', 'b', 'c']) run(text)
  vi.advanceTimersByTime(300)
  expect(seen).toEqual(runs)
})
