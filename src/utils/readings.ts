import type { Rows } from '@/api/endpoint'
import { sameId } from './flags'
import { sumDecimals } from './money'

/** Of a list without ids: as many of its newest rows as its count has grown by. */
export const rowsSince = <T>(before: Pick<Rows<T>, 'count'>, now: Rows<T>) =>
  now.list.slice(0, Math.max(0, Number(now.count) - Number(before.count)))

interface Listed<T> {
  list: T[]
}

/** The rows whose id was not there before. */
export const newRows = <T extends { id?: unknown }>(before: Listed<{ id?: unknown }>, now: Listed<T>) =>
  now.list.filter(one => !before.list.some(old => sameId(old.id, one.id)))

/** Whether a number has moved by just as much as was sent; undefined when others have changed it too. */
export function hasGained(before: unknown, now: unknown, sent: number): boolean | undefined {
  const gained = sumDecimals(Number(now ?? NaN), -Number(before ?? NaN))
  if (gained === sent) return true
  return gained === 0 ? false : undefined
}
