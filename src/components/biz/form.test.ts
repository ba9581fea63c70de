/*
 * Checks how a filled-in field reads as text, and that reading a form leaves its source untouched;
 * pictures are checked apart, for a value that comes as plain text.
 */
import { expect, test } from 'vitest'
import { picturesOf, readForm, textOf } from './form'
import type { FormField } from './form'

// A number 0 counts as filled in, since `textOf` falls back only on null, undefined or an empty
// text; a city without a value gets an empty `show_value` and so reads as not chosen.
test.each<[field: Partial<FormField>, text: string]>([
  [{ type: 'checkbox', show_value: ['早餐', '晚餐'] }, '早餐/晚餐'],
  [{ type: 'checkbox', show_value: [] }, '未选择'],
  [{ type: 'radio', value: '1', show_value: '女' }, '女'],
  [{ type: 'select', value: '' }, '未选择'],
  [{ type: 'dateRange', value: ['2025-01-01', '2025-01-03'] }, '2025-01-01 ~ 2025-01-03'],
  [{ type: 'timeRange', value: '' }, '未填写'],
  [{ type: 'city', value: ['浙江省', '杭州市'], show_value: ['浙江省', '杭州市'] }, '浙江省/杭州市'],
  [{ type: 'city', value: null }, '未选择'],
  [{ type: 'date', value: '2025-01-01' }, '2025-01-01'],
  [{ type: 'text', value: '' }, '未填写'],
  [{ type: 'number', value: 0 }, '0'],
])('%j reads "%s"', (field, text) => {
  expect(textOf(readForm([field as FormField])[0]!)).toBe(text)
})

test('an empty range starts an editor with two empty halves, and the form itself stays as it is', () => {
  const form = { start: { type: 'dateRange', value: '' } }
  expect(readForm(form)[0]!.value).toEqual(['', ''])
  expect(form.start.value).toBe('')
})

test('one picture may come as a text', () => {
  expect(picturesOf({ type: 'image', value: 'a.png' })).toEqual(['a.png'])
  expect(picturesOf({ type: 'image', value: '' })).toEqual([])
})
