/*
 * Checks that codes and ids match across numbers and texts, and what comes back when nothing does.
 */
import { expect, test } from 'vitest'
import { choicesOf, firstBroken, labelOf, namesOf } from './codes'

test('a code has its name as a number and as a text', () => {
  const states = { '-1': '拒绝', 0: '待审核', 1: '通过' }
  expect([-1, '0', 1].map(code => labelOf(states, code))).toEqual(['拒绝', '待审核', '通过'])
  // Null, undefined and '' all become the key '', which the table lacks; 'constructor' is merely
  // inherited, and the own-key lookup turns it down.
  expect([null, undefined, '', 9, 'constructor'].map(code => labelOf(states, code, '-'))).toEqual(Array(5).fill('-'))
})

test('names stand in the order of their list, whatever kind their ids are', () => {
  const levels = [
    { id: 1, name: '银卡' },
    { id: 2, name: '金卡' },
  ]
  expect(namesOf(levels, ['2', 1])).toBe('银卡/金卡')
  expect([namesOf(levels, 2), namesOf(levels, []), namesOf(null, 1)]).toEqual(['金卡', '', ''])
})

test('a table of codes keeps the kind of its ids', () => {
  expect(choicesOf({ 0: '否', 1: '是' })[1]).toEqual({ id: '1', name: '是' })
  expect(choicesOf(['否', '是'])[1]).toEqual({ id: 1, name: '是' })
})

test('the first rule that is broken speaks', () => {
  expect(
    firstBroken([
      [false, '甲'],
      ['x', '乙'],
      [true, '丙'],
    ]),
  ).toBe('乙')
  // An empty text counts as not broken, so a rule may pass a value instead of a boolean.
  expect(firstBroken([['', '甲']])).toBeUndefined()
})
