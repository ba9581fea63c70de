import { isReactive } from 'vue'
import { isCode } from '@/utils'
import type { Id } from './choices'
import type { DateTimeMode } from './dateTime'

type Maybe<T> = T | false | null | undefined | '' | 0

/** The fields of a record that may hold such a value. */
type FieldFor<T, Value> = { [K in keyof T & string]-?: Value extends T[K] ? K : never }[keyof T & string]

interface Common {
  title: string
  /** has to be filled in */
  star?: boolean
  /** can be read and not changed */
  locked?: boolean
  /** the one of several rows that counts */
  strong?: boolean
  /** small lines below */
  notes?: Maybe<string>[]
  /** the slot that draws what stands at the row's end, such as a link or a tick */
  side?: string
}

export interface InputCell<T> extends Common {
  field: FieldFor<T, string>
  /**
   * "long" grows with its text; "phone" takes the digits of a number at home, "contact" its extension too, "digits"
   * all digits; "whole" and "decimal" keep what was typed, and `numberFault` refuses what is none. The record holds a
   * text in any case.
   */
  input: 'text' | 'long' | 'whole' | 'decimal' | 'phone' | 'contact' | 'digits'
  placeholder?: string
  unit?: string
  /** it comes with a value that is to be checked: an edge tells it from one that is only read */
  edge?: boolean
  /** most characters */
  max?: number
  /** the highest number: a higher one becomes it when the field is left */
  most?: number
  /** offers to scan the text */
  scan?: boolean
  /** may be below 0 and have a fraction, as a stock that others count too */
  counted?: boolean
}

export interface PickCell<T> extends Common {
  field: keyof T & string
  /** the records to choose from, as the server sends them or by `choicesOf` */
  choices: object[] | null | undefined
  /** they are on their way */
  awaited?: boolean
  idKey?: string
  /** "name", or "title" in a tree */
  nameKey?: string
  /** the field of a small mark beside the name */
  tagKey?: string
  multiple?: boolean
  /** any number of nodes of a tree, such as the goods categories */
  tree?: boolean
  /** a first row "全部" with the empty id */
  all?: boolean
  search?: boolean
  /** the title of the row, unless named */
  sheetTitle?: string
  /** stands for no choice, in place of "请选择" */
  none?: string
  /** stands for the names of the choice */
  shown?: string
  /** these can't be chosen */
  off?: Id[]
}

export interface SwitchCell<T> extends Common {
  field: keyof T & string
  /** what it writes */
  switch: readonly [on: Id | boolean, off: Id | boolean]
  /** a box to tick in place of the switch, with this text after the title */
  tick?: string
}

export interface TimeCell<T> extends Common {
  field: FieldFor<T, string>
  time: DateTimeMode
  placeholder?: string
  /** the end of a span: a day's last second unless another is chosen */
  end?: boolean
  clearable?: boolean
}

/** A longer text, written in a sheet of its own. */
export interface RemarkCell<T> extends Common {
  field: FieldFor<T, string>
  remark: { title?: string; placeholder?: string; required?: boolean }
  /** stands for the text, or for none */
  shown?: string
}

/** What the page shows, and edits elsewhere. */
export interface LinkCell extends Common {
  shown: string
  /** without it the row can only be read */
  open?: () => unknown
  /** stands for an empty text */
  none?: string
  /** opens without saying so by an arrow */
  quiet?: boolean
}

/** The slot of this name draws the value, under the title when it is `wide`. */
export interface SlotCell extends Common {
  slot: string
  wide?: boolean
  /** a field that a tap anywhere in the row reaches */
  typed?: boolean
}

export type FormCell<T> = InputCell<T> | PickCell<T> | SwitchCell<T> | TimeCell<T> | RemarkCell<T> | LinkCell | SlotCell

/** A condition may stand before a cell. */
export type CellList<T> = Maybe<FormCell<T>>[]

/** A cell as the form draws it, whatever its record. */
export type AnyCell = FormCell<Record<string, unknown>> & {
  /** where it is not the form's own */
  record?: object
}

/** A cell of another record among those of the form's own. */
export const cellOf = <T extends object>(record: T, cell: FormCell<T>) => ({ ...cell, record }) as AnyCell

/** The digits of a phone number, however it was written where it was copied. */
export const phoneNumber = (typed: string) => typed.replace(/^\s*(\+|00)86/, '').replace(/\D/g, '')

/** A number as one can dial it, with its extension, however it was written where it was copied. */
export const contactNumber = (typed: string) => typed.replace(/[\s\p{Cf}]/gu, '').replace(/^(\+|00)86-?/, '')

/**
 * Cleans what is typed into a field of at most so many digits. What is typed into a full number pushes none of its
 * digits out, as in a field with a `maxlength`; a pasted one is cut.
 */
export function takeDigits(
  field: Pick<HTMLInputElement, 'value' | 'selectionStart' | 'setSelectionRange'>,
  clean: (typed: string) => string,
  before: string,
  max = Infinity,
) {
  const typed = clean(field.value)
  const cursor = clean(field.value.slice(0, field.selectionStart ?? undefined)).length
  const [left, right] = [before.slice(0, before.length - typed.length + cursor), typed.slice(cursor)]
  const isFull = before.length >= max && typed.length > max && typed.startsWith(left) && left + right === before
  const next = isFull ? before : typed.slice(0, max)
  if (next === field.value) return next
  const place = isFull ? left.length : cursor
  field.value = next
  field.setSelectionRange(place, place)
  return next
}

/** Whether a record or one within it has this text in the field. */
const holds = (record: unknown, field: string, text: string): boolean =>
  typeof record === 'object' &&
  record !== null &&
  (String((record as Record<string, unknown>)[field]) === text ||
    Object.values(record).some(one => holds(one, field, text)))

/**
 * The first number of a form that is none, as a text that names its row. An empty one is left to the form. What stands
 * in the record as it was `read` may be as long as a code: an endless stock of which some pieces were sold.
 */
export function numberFault<T extends object>(
  of: T,
  cells: (CellList<T>[number] | AnyCell)[],
  read?: object,
): string | undefined {
  for (const cell of cells as Maybe<AnyCell>[]) {
    if (!cell || !('input' in cell) || cell.locked || !['whole', 'decimal'].includes(cell.input)) continue
    const text = String((cell.record ?? (of as Record<string, unknown>))[cell.field as never] ?? '').trim()
    const value = Number(text)
    const title = cell.title.replace(/：$/, '')
    if (isCode(text) && !holds(read, cell.field, text)) return `"${title}"的数字太长，请检查`
    if (cell.most !== undefined && value > cell.most) return `"${title}"不能大于${cell.most}`
    const whole = cell.input === 'whole' && !cell.counted
    if (!text || (/^-?\d+(\.\d+)?$/.test(text) && (cell.counted || value >= 0) && (!whole || Number.isInteger(value))))
      continue
    return `"${title}"请填写${whole ? '整数' : '数字'}`
  }
  return undefined
}

function same(one: unknown, other: unknown): boolean {
  if (one === other || (typeof one === 'function' && typeof other === 'function')) return true
  const plain = [one, other].every(value => typeof value === 'object' && value !== null && !isReactive(value))
  if (!plain || Array.isArray(one) !== Array.isArray(other)) return false
  const [a, b] = [one, other] as Record<string, unknown>[]
  const keys = Object.keys(a!)
  return keys.length === Object.keys(b!).length && keys.every(key => same(a![key], b![key]))
}

/**
 * The cells to draw, each under a key of its own. One that says the same as before stays the same object, with its
 * newest functions: whatever made the page write its list again, only cells that changed are drawn again.
 */
export function settle(list: Maybe<AnyCell>[], before = new Map<string, AnyCell>()) {
  const after = new Map<string, AnyCell>()
  for (const cell of list) {
    if (!cell) continue
    let key = `${cell.title}/${'field' in cell ? cell.field : ''}`
    while (after.has(key)) key += '+'
    const old = before.get(key)
    after.set(key, old && same(old, cell) ? Object.assign(old, cell) : cell)
  }
  return after
}
