import { expect, test } from 'vitest'
import { formRows } from './form-rows'

test('a form is read however often it was encoded', () => {
  const rows = [{ title: '人数', value: '2' }]
  const once = JSON.stringify(rows)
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
