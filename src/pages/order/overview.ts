import type { OrderDays, OrdersToday, OrdersWaiting } from '@/api/order'
import type { Stat } from '@/components/base/StatGrid.vue'
import { chartSplitNumber } from '@/utils/chart'
import type { ChartOpts } from '@/utils/chart'
import { dayLabel } from '@/utils/dates'

const figures: [key: keyof OrdersToday, label: string][] = [
  ['order_data', '今日下单数量(笔)'],
  ['pay_data', '今日成交金额(元)'],
  ['member_data', '今日下单人数(人)'],
]

export const todayStats = (today?: OrdersToday) =>
  figures.map(([key, label]) => ({ key, label, value: today?.[key]?.today ?? '-' }))

/** How today's figure stands against yesterday's. */
export function compare(percent: number | string = ''): { text: string; change?: 'up' | 'down' } {
  if (percent === '-' || percent === '') return { text: percent }
  if (Number(percent) === 0) return { text: '0%' }
  return { text: `${percent}%`, change: Number(percent) > 0 ? 'up' : 'down' }
}

/** The orders that wait, each with the list that holds them. */
const tiles: [key: keyof OrdersWaiting, label: string, page: string][] = [
  ['pay', '待付款', '/pages/order/list?type=pay'],
  ['express', '待发货', '/pages/order/list?type=express'],
  ['receive', '待收货', '/pages/order/list?type=receive'],
  ['refund', '售后中', '/pages/order/refund'],
]

export const waitingStats = (waiting?: OrdersWaiting): (Stat & { key: string })[] =>
  tiles.map(([key, label, page]) => ({ key: page, label, value: waiting?.[key] ?? '-' }))

export const daysChart = (name: string, { days = [], datas = [] }: Partial<OrderDays['data']>): ChartOpts => ({
  color: ['#F43054'],
  categories: days.map(date => dayLabel(date)),
  series: [{ name, data: datas }],
  xAxis: { disableGrid: true },
  yAxis: { gridType: 'dash', dashLength: 2, splitNumber: chartSplitNumber(datas) },
  extra: { column: { type: 'group', width: 20 } },
  padding: [20, 0, 0, 0],
})
