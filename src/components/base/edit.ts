/*
 * Prepares a stored value for editing, checks what was entered and tells whether it differs from
 * what was stored. The field's type picks the path: editStart gives typed fields a string, ranges
 * a pair and other fields a clone or an empty list. editProblem and isEdited rely on those shapes,
 * so the input must have gone through editStart first.
 */
import { deepClone, isNumber } from '@/utils'
import type { Id } from './choices'

export type EditValue = Id | Id[] | null | undefined

export interface EditOption {
  title: string
  value: string
}

const typed = ['text', 'idCardNo', 'number', 'digit', 'textarea']
export const isTyped = (type: string) => typed.includes(type)
export const isRange = (type: string) => type === 'dateRange' || type === 'timeRange'

/** What a field of this type starts with. */
export function editStart(type: string, value: EditValue): EditValue {
  // Null becomes an empty string and 25 becomes '25'. isEdited converts the stored value in the
  // same way, so an untouched number does not count as changed.
  if (isTyped(type)) return String(value ?? '')
  const [first, second] = Array.isArray(value) || typeof value === 'string' ? value : []
  if (isRange(type)) return Array.isArray(value) ? [first ?? '', second ?? ''] : ['', '']
  if (type === 'image' && !first) return []
  return deepClone(value)
}

/** An option is a text, or a record with its own value. */
export const readOptions = (list: (string | { title: string; value: Id })[]): EditOption[] =>
  list.map(option =>
    typeof option === 'string'
      ? { title: option, value: option }
      : { title: option.title, value: String(option.value ?? '') },
  )

export const hasOption = (value: EditValue, option: string) =>
  (Array.isArray(value) ? value : [value ?? '']).some(one => String(one) === option)

/**
 * Removes every entry that reads the same, whatever its type: [1, 2, '1'] without '1' leaves [2].
 * A value that is not a list counts as an empty one.
 */
export function toggleOption(value: EditValue, option: string): Id[] {
  const list = Array.isArray(value) ? value : []
  return hasOption(list, option) ? list.filter(one => String(one) !== option) : [...list, option]
}

const month = '(0\\d|1[0-2])'
const day = '([0-2]\\d|3[01])'
/**
 * Both forms start with a digit other than 0 and share one group, so the anchors hold for each.
 * The first has 1 + 7 + 2 + 2 + 3 = 15 digits; the second has 1 + 5 + 4 + 2 + 2 + 3 + 1 = 18
 * places, the last a digit or a capital X.
 */
const idCard = new RegExp(`^[1-9](\\d{7}${month}${day}\\d{3}|\\d{5}[1-9]\\d{3}${month}${day}\\d{3}[\\dX])$`)

/**
 * Zero is a value, so a required radio field that holds 0 passes.
 */
const isEmpty = (value: EditValue) =>
  Array.isArray(value) ? !value.length : value === undefined || value === null || value === ''

/** The first rule that the input breaks. */
export function editProblem(type: string, input: EditValue, required: boolean): string | undefined {
  // Trimming lets a text of blanks count as missing. The card number is still tested untrimmed
  // below, so a blank before it is an error.
  const text = isTyped(type) ? String(input).trim() : input
  // One empty end is enough to make a range missing. The input must be a list here.
  const missing = isRange(type) ? (input as Id[]).some(isEmpty) : isEmpty(text)
  if (required && missing) return '该项为必填或必选项'
  if (type === 'idCardNo' && text && !idCard.test(String(input))) return '身份证号码格式有误'
  if (['number', 'digit'].includes(type) && text && !isNumber(String(text))) return '请填写数字'
  return undefined
}

/** A list counts as changed whatever it holds. */
export const isEdited = (type: string, input: EditValue, value: EditValue) =>
  isTyped(type) ? input !== String(value ?? '') : input !== value
