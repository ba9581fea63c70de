/*
 * Turns two sets of order counts into labelled tiles, each from a fixed table that sets the order
 * on screen. Before the counts have loaded the tiles are there already, with '-' as their value.
 */
import type { OrdersToday, OrdersWaiting } from '@/api/order'
import type { Stat } from '@/components/base/StatGrid.vue'

const figures: [key: keyof OrdersToday, label: string][] = [
  ['order_data', '今日下单数量(笔)'],
  ['pay_data', '今日成交金额(元)'],
  ['member_data', '今日下单人数(人)'],
]

/**
 * Only a missing figure becomes '-'; a 0 is shown as 0.
 */
export const todayStats = (today?: OrdersToday) =>
  figures.map(([key, label]) => ({ key, label, value: today?.[key]?.today ?? '-' }))

/** The orders that wait, each with the list that holds them. */
const tiles: [key: keyof OrdersWaiting, label: string, page: string][] = [
  ['pay', '待付款', '/pages/order/list?type=pay'],
  ['express', '待发货', '/pages/order/list?type=express'],
  ['receive', '待收货', '/pages/order/list?type=receive'],
  ['refund', '售后中', '/pages/order/refund'],
]

/**
 * The key is the page that holds the list, not the name of the count.
 */
export const waitingStats = (waiting?: OrdersWaiting): (Stat & { key: string })[] =>
  tiles.map(([key, label, page]) => ({ key: page, label, value: waiting?.[key] ?? '-' }))
