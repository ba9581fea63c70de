/*
 * Checks that a form yields rows from a list, from JSON and from JSON within JSON.
 */
import { expect, test } from 'vitest'
import { formRows } from './form-rows'

test('a form is read however often it was encoded', () => {
  const rows = [{ title: '人数', value: '2' }]
  const once = JSON.stringify(rows)
  // '{"a":' makes the parser throw and '{"a":1}' is no list; both give no rows.
  expect([rows, once, JSON.stringify(once), '', undefined, '{"a":', '{"a":1}'].map(formRows)).toEqual([
    rows,
    rows,
    rows,
    [],
    [],
    [],
    [],
  ])
})

test('an answer that is a list reads as one text', () => {
  const form = JSON.stringify([{ title: '口味', value: ['微辣', '少盐'] }])
  expect(formRows(form)).toEqual([{ title: '口味', value: '微辣/少盐' }])
})
