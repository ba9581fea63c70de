import type { Scalar } from '@/api/endpoint'

/** What can be given to a member, and how many of it are chosen. */
export interface Gift {
  id: Scalar
  title: string
  stock: Scalar
  num?: number
}

/** What goes out at once. */
export interface Giving {
  member_id: string
  count: number
  gifts: { id: Scalar; num: number }[]
}

export const chosenOf = <G extends Gift>(rows: G[]) => rows.filter(row => Number(row.num) > 0)
export const totalOf = (rows: Gift[]) => rows.reduce((sum, { num = 0 }) => sum + num, 0)
