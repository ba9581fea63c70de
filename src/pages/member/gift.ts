import type { Scalar } from '@/api/goods-form'

/** What can be given to a member, and how many of it are chosen. */
export interface Gift {
  id: Scalar
  title: string
  stock: Scalar
  num?: number
}

export const chosenOf = <G extends Gift>(rows: G[]) => rows.filter(row => Number(row.num) > 0)
export const totalOf = (rows: Gift[]) => rows.reduce((sum, { num = 0 }) => sum + num, 0)

/** Whether a member has got all that was sent, by their numbers before and after; undefined when others gave too. */
export function hasGained(before: unknown, now: unknown, sent: number): boolean | undefined {
  const gained = Number(now ?? NaN) - Number(before ?? NaN)
  if (gained === sent) return true
  return gained === 0 ? false : undefined
}
