import { isOn, sameId } from './flags'

type Row = Record<string, unknown>

/** A field that was changed here and elsewhere, with the records that hold it. */
export interface Clash extends Record<'read' | 'mine' | 'now', Row> {
  field: string
}

const isRow = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value)
function textOf(value: unknown) {
  const text = isOn(value) ? String(value) : ''
  return /^-?\d+\.\d+$/.test(text) ? String(Number(text) || '') : text
}

/** What a row of a list is found by; one that is still to be saved may have nothing. */
const idOf = (row: unknown) =>
  isRow(row) ? [row.id, row.option_id].find(id => id !== undefined && id !== null && id !== '') : undefined

/** Whether two values say the same: numbers may be texts, and what is missing is empty, 0 or off. */
export function same(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((entry, at) => same(entry, other[at]))
  if (isRow(one) && isRow(other)) return Object.keys({ ...one, ...other }).every(key => same(one[key], other[key]))
  return textOf(one) === textOf(other)
}

/** What is to be compared of rows, which may come in another order. */
export const byId = <T extends { id: number | string }, P>(rows: T[], part: (row: T) => P): Record<string, P> =>
  Object.fromEntries(rows.map(row => [row.id, part(row)]))

/**
 * A record as it is to be saved: what was changed here since it was read, and else what it holds by now. Where both
 * have changed one field the later save counts; `met` hears of it.
 */
export function mergeChanges<T>(read: T, mine: T, now: T, met?: (clash: Clash) => void): T {
  if (same(mine, now) || same(now, read)) return mine
  if (same(mine, read)) return now
  if (isRow(read) && isRow(mine) && isRow(now)) {
    const merged = Object.keys({ ...now, ...mine }).map(field => {
      const [was, own, is] = [read[field], mine[field], now[field]]
      if (!same(own, is) && !same(own, was) && !same(is, was)) met?.({ field, read, mine, now })
      return [field, mergeChanges(was, own, is, met)]
    })
    return Object.fromEntries(merged) as T
  }
  if (Array.isArray(read) && Array.isArray(mine) && Array.isArray(now)) return mergeRows(read, mine, now, met) as T
  return mine
}

/** Rows are merged one by one where each has an id. Whoever has added, removed or sorted some says which there are. */
function mergeRows(read: unknown[], mine: unknown[], now: unknown[], met?: (clash: Clash) => void): unknown[] {
  if ([...read, ...now].some(row => idOf(row) === undefined)) return mine
  const rows = same(read.map(idOf), mine.map(idOf)) ? now : mine
  return rows.map(row => {
    const id = idOf(row)
    const [was, own, is] = [read, mine, now].map(list =>
      id === undefined ? undefined : list.find(one => sameId(idOf(one), id)),
    )
    return own && is ? mergeChanges(was, own, is, met) : row
  })
}

/** Ticks in a list that is sent as a whole: what colleagues have ticked meanwhile stays, what they took away is gone. */
export function mergeTicks<T>(read: T[], mine: T[], now: T[]): T[] {
  if (same(now, read)) return mine
  const lacks = (list: T[]) => (tick: T) => !list.some(one => same(one, tick))
  const removed = read.filter(lacks(mine))
  const added = mine.filter(lacks(read))
  return [...now.filter(lacks(removed)), ...added.filter(lacks(now))]
}
