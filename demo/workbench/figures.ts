import type { Order } from '../order/order'
import { day, daysAgo, sum } from '../random'
import { counts, kept } from '../order/refund-money'

/** Every figure of the platform comes from the orders, so that pages agree with each other. */
export function paidOrders(orders: Order[], from: string, to = from): Order[] {
  return orders.filter(order => {
    const paid = order.pay_time.slice(0, 10)
    return paid >= from && paid <= to && counts(order)
  })
}

export const placedOrders = (orders: Order[], date: string) =>
  orders.filter(order => order.create_time.startsWith(date))

export interface Figures {
  amount: string
  orders: number
  goods: number
  members: number
}

export const figures = (orders: Order[]): Figures => ({
  amount: sum(orders.map(kept)),
  orders: orders.length,
  goods: orders.reduce((total, order) => total + order.order_goods.reduce((count, line) => count + line.total, 0), 0),
  // a walk-in customer is nobody
  members: new Set(orders.map(order => order.member_id).filter(Boolean)).size,
})

export const today = () => day()
export const yesterday = () => daysAgo(1)

/** The last days up to today, oldest first. */
export const lastDays = (count: number) => Array.from({ length: count }, (_, index) => daysAgo(count - 1 - index))

/** Every day of a range, oldest first. */
export function daysOf(from: string, to: string): string[] {
  const days: string[] = []
  const date = new Date(`${from}T00:00`)
  for (let next = from; next <= to && days.length < 1000; next = day(date.setDate(date.getDate() + 1))) days.push(next)
  return days
}

/** Groups by a key and adds up, the largest first. */
export function rank<T, K>(rows: T[], key: (row: T) => K, amount: (row: T) => number): [K, number][] {
  const totals = new Map<K, number>()
  for (const row of rows) totals.set(key(row), (totals.get(key(row)) ?? 0) + amount(row))
  return [...totals].sort((a, b) => b[1] - a[1])
}
