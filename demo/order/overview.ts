import { figures, lastDays, paidOrders, placedOrders, today, yesterday } from '../workbench/figures'
import { casesOpen, listOrders } from './list'
import { number } from '../routes'
import type { Area } from '../routes'

/** A figure of today beside yesterday's: "-" where there was none to compare with. */
export function compared(now: number | string, before: number | string) {
  const change = ((Number(now) - Number(before)) / Number(before)) * 100
  return { today: now, percent: Number(before) ? change.toFixed(2) : '-' }
}

export const orderOverview: Area = {
  routes: {
    'GET /shop/manage/order/real-time-data': ({ orders }) => {
      const [placed, placedBefore] = [today(), yesterday()].map(date => figures(placedOrders(orders, date)))
      const [paid, paidBefore] = [today(), yesterday()].map(date => figures(paidOrders(orders, date)))
      return {
        data: {
          order_data: compared(placed!.orders, placedBefore!.orders),
          pay_data: compared(paid!.amount, paidBefore!.amount),
          member_data: compared(placed!.members, placedBefore!.members),
        },
      }
    },

    'GET /shop/manage/order/all-order-data': ({ orders }) => {
      const count = (list: 'pay' | 'express' | 'receive') => listOrders(orders, list).length
      return {
        data: {
          pay: count('pay'),
          express: count('express'),
          receive: count('receive'),
          refund: listOrders(orders, 'all').filter(casesOpen).length,
        },
      }
    },

    'GET /shop/manage/order/get-order-count': ({ orders, query }) => {
      const days = lastDays(number(query.days, 7))
      return { data: { days, datas: days.map(date => placedOrders(orders, date).length) } }
    },

    'GET /shop/manage/order/get-order-money': ({ orders, query }) => {
      const days = lastDays(number(query.days, 7))
      return { data: { days, datas: days.map(date => Number(figures(paidOrders(orders, date)).amount)) } }
    },
  },
}
