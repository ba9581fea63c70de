import { pad } from '@/utils/dates'
import type { WheelOption } from './wheels'

/** How far a picker goes: a day, the time of a day, or a day with its time down to the minute or the second. */
export type DateTimeMode = 'date' | 'birthday' | 'time' | 'minute' | 'second'

const units = { year: '年', month: '月', day: '日', hour: '时', minute: '分', second: '秒' }
type Unit = keyof typeof units

const day: Unit[] = ['year', 'month', 'day']
const unitsOf: Record<DateTimeMode, Unit[]> = {
  date: day,
  birthday: day,
  time: ['hour', 'minute', 'second'],
  minute: [...day, 'hour', 'minute'],
  second: [...day, 'hour', 'minute', 'second'],
}

const daysIn = (year: string, month: string) => new Date(Number(year), Number(month), 0).getDate()

/** A text without a real date, such as one of zeros, counts as none. */
export const isSet = (text: string) => !!text && !text.startsWith('0000')

const placesOf = (date: Date, yearsAgo = 0) =>
  [date.getFullYear() - yearsAgo, date.getMonth() + 1, date.getDate()].map(pad)

/**
 * The wheels' places for a text: one of the server's, however its parts are joined, or today when there is none, and
 * for a birthday the year in which many were born. A time that is missing is the day's first second, or its last one
 * for the end of a range.
 */
export function readDateTime(text: string, mode: DateTimeMode, end = false, today = new Date()): string[] {
  const parts = isSet(text) ? text.match(/\d+/g) : null
  const date = mode === 'time' ? [] : (parts?.splice(0, 3) ?? placesOf(today, mode === 'birthday' ? 30 : 0))
  const time = [0, 1, 2].map(index => parts?.[index] ?? (end ? [23, 59, 59] : [0, 0, 0])[index]!)
  const all = [...date, ...time].map(pad)
  return withinMonth(all.slice(0, unitsOf[mode].length), mode, today)
}

/** The 31st of a month that has 30 days is its last day, and a birthday that is still to come is today. */
export function withinMonth(values: string[], mode: DateTimeMode, today = new Date()): string[] {
  if (mode === 'time') return values
  const [year, month, date, ...time] = values as [string, string, string, ...string[]]
  const real = [year, month, pad(Math.min(Number(date), daysIn(year, month))), ...time]
  const last = placesOf(today)
  return mode === 'birthday' && real.join() > last.join() ? last : real
}

export function dateTimeText(values: string[], mode: DateTimeMode): string {
  if (mode === 'time') return values.join(':')
  return [values.slice(0, 3).join('-'), values.slice(3).join(':')].filter(Boolean).join(' ')
}

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => pad(from + index))

export function dateTimeColumns([year = '', month = '']: string[], mode: DateTimeMode): WheelOption[][] {
  const values: Record<Unit, () => string[]> = {
    year: () => range(1900, mode === 'birthday' ? new Date().getFullYear() : 2100),
    month: () => range(1, 12),
    day: () => range(1, daysIn(year, month)),
    hour: () => range(0, 23),
    minute: () => range(0, 59),
    second: () => range(0, 59),
  }
  return unitsOf[mode].map(unit => values[unit]().map(value => ({ value, text: value + units[unit] })))
}
