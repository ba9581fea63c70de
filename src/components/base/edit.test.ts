import { expect, test } from 'vitest'
import { editProblem, editStart, hasOption, isEdited, readOptions, toggleOption } from './edit'
import type { EditValue } from './edit'

const empty = '该项为必填或必选项'
const wrongCard = '身份证号码格式有误'

test.each<[type: string, input: EditValue, required: boolean, problem: string | undefined]>([
  ['text', '  ', true, empty],
  ['text', '', false, undefined],
  ['radio', 0, true, undefined],
  ['checkbox', [], true, empty],
  ['image', [], true, empty],
  ['dateRange', ['2025-01-01', ''], true, empty],
  ['dateRange', ['2025-01-01', '2025-01-02'], true, undefined],
  ['idCardNo', '', false, undefined],
  ['idCardNo', '33010619900307123X', false, undefined],
  ['idCardNo', '33010619900307123x', false, wrongCard],
  ['idCardNo', '330106199013071234', false, wrongCard],
  ['idCardNo', '330106900307123', false, undefined],
  ['idCardNo', ' 33010619900307123X', false, wrongCard],
])('%s %j (required: %s): %s', (type, input, required, problem) => {
  expect(editProblem(type, input, required)).toBe(problem)
})

test.each<[type: string, value: EditValue, start: EditValue, edited: boolean]>([
  ['number', 25, '25', false],
  ['text', null, '', false],
  ['radio', 1, 1, false],
  ['checkbox', ['a'], ['a'], true],
  ['dateRange', '', ['', ''], true],
  ['image', [''], [], true],
  ['image', 'a.png', 'a.png', false],
])('%s of %j starts with %j', (type, value, start, edited) => {
  expect(editStart(type, value)).toEqual(start)
  expect(isEdited(type, editStart(type, value), value)).toBe(edited)
})

test('options are told apart as texts', () => {
  expect(readOptions(['男', { title: '无', value: 0 }])).toEqual([
    { title: '男', value: '男' },
    { title: '无', value: '0' },
  ])
  expect(hasOption([1, 2], '1')).toBe(true)
  expect(toggleOption([1, 2, '1'], '1')).toEqual([2])
  expect(toggleOption('', '1')).toEqual(['1'])
})
