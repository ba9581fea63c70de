/*
 * Answers the figures of the order overview: today beside yesterday, the orders that wait now, and
 * counts and amounts by day. Orders are picked by day through `placedOrders` or `paidOrders`, and
 * by state through `listOrders`, so the numbers agree with the lists. Nothing is stored; each call
 * counts afresh.
 */
import {
  orderIndexAllOrderData,
  orderIndexGetOrderCount,
  orderIndexGetOrderMoney,
  orderIndexRealTimeData,
} from '../../src/api/order'
import { figures, lastDays, paidOrders, placedOrders, today, yesterday } from '../workbench/figures'
import { casesOpen, listOrders } from './list'
import { answers, number } from '../routes'
import type { Area } from '../routes'

/** A figure of today beside yesterday's: "-" where there was none to compare with. */
export function compared(now: number | string, before: number | string) {
  // 15 after 10 gives "50.00", 5 after 10 gives "-50.00". Dividing by 0 yields no usable number,
  // which the next line replaces with "-".
  const change = ((Number(now) - Number(before)) / Number(before)) * 100
  return { today: now, percent: Number(before) ? change.toFixed(2) : '-' }
}

export const orderOverview: Area = {
  routes: [
    answers(orderIndexRealTimeData, ({ orders }) => {
      const [placed, placedBefore] = [today(), yesterday()].map(date => figures(placedOrders(orders, date)))
      // Sales go by the orders paid on a day, while orders and members go by those placed on it.
      const [paid, paidBefore] = [today(), yesterday()].map(date => figures(paidOrders(orders, date)))
      return {
        data: {
          order_data: compared(placed!.orders, placedBefore!.orders),
          pay_data: compared(paid!.amount, paidBefore!.amount),
          member_data: compared(placed!.members, placedBefore!.members),
        },
      }
    }),

    answers(orderIndexAllOrderData, ({ orders }) => {
      const count = (list: 'pay' | 'express' | 'receive') => listOrders(orders, list).length
      return {
        data: {
          pay: count('pay'),
          express: count('express'),
          receive: count('receive'),
          refund: listOrders(orders, 'all').filter(casesOpen).length,
        },
      }
    }),

    answers(orderIndexGetOrderCount, ({ orders, query }) => {
      const days = lastDays(number(query.days, 7))
      return { data: { days, datas: days.map(date => placedOrders(orders, date).length) } }
    }),

    answers(orderIndexGetOrderMoney, ({ orders, query }) => {
      const days = lastDays(number(query.days, 7))
      // Each amount stands at the index of its day in `days`, and a chart needs it as a number.
      return { data: { days, datas: days.map(date => Number(figures(paidOrders(orders, date)).amount)) } }
    }),
  ],
}
