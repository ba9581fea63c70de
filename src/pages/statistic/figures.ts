/*
 * Describes the figures of the shop's and the stores' statistics and turns a reply into a `Series`
 * for one of them. A figure's `field` is the key by which its values are read from the reply, and
 * its `label` names the line of the chart. `shopSeries` and `storeSeries` take replies of
 * different shape but give the same result, so whatever shows a series needn't know which it was.
 */
import type { Component } from 'vue'
import type { DayFigures } from '@/api/statistic'
import type { Permission } from '@/utils/access'
import type { ChartOpts, ChartValue } from '@/utils/chart'
import Goods from '~icons/ri/shopping-bag-3-fill'
import Income from '~icons/ri/wallet-3-fill'
import Member from '~icons/ri/group-fill'
import Order from '~icons/ri/file-list-3-fill'
import Turnover from '~icons/ri/money-cny-circle-fill'

/** A figure of the statistics: its card on the overview, and its days on the detail page. */
export interface Figure {
  type: string
  /** heading of the card */
  title: string
  /** heading of the detail page */
  label: string
  permission: Permission
  /** where the day's record holds it */
  field: string
  /** the same in the overview's reply, where that differs */
  cardField?: string
  icon: Component
}

/**
 * Only the member figure needs a `cardField`: the overview's reply has it under another name than
 * the record of a day.
 */
export const shopFigures: Figure[] = [
  {
    type: 'total',
    title: '成交额 (元)',
    label: '成交额',
    permission: 'statistics_trade_view',
    field: 'order_pay_price',
    icon: Turnover,
  },
  {
    type: 'order',
    title: '付款订单数（个）',
    label: '付款订单数',
    permission: 'order_overview_view',
    field: 'order_pay_count',
    icon: Order,
  },
  {
    type: 'goods',
    title: '付款商品数 (个)',
    label: '付款商品数',
    permission: 'statistics_goods_view',
    field: 'goods_paid_count',
    icon: Goods,
  },
  {
    type: 'member',
    title: '付款会员数',
    label: '付款会员数',
    permission: 'statistics_member_view',
    field: 'order_member_pay_count',
    cardField: 'order_member_count',
    icon: Member,
  },
]

/**
 * The figures of a store share one permission, whereas each of the shop's has its own.
 */
const storeFigure = (type: string, title: string, label: string, field: string, icon: Component): Figure => ({
  type,
  title,
  label,
  permission: 'statistics_index_view',
  field,
  icon,
})

export const storeFigures: Figure[] = [
  storeFigure('total', '成交金额 (元)', '付款金额', 'pay_price', Turnover),
  storeFigure('order', '付款订单 (个)', '付款订单', 'pay_order_count', Order),
  storeFigure('member', '付款人数 (件)', '付款人数', 'pay_member_count', Member),
  storeFigure('num', '付款件数 (件)', '付款件数', 'pay_goods_count', Goods),
  storeFigure('price', '实际收入 (元)', '实际收入', 'real_price', Income),
]

/** One figure day by day, as chart and as table. */
export interface Series {
  rows: { label: string; value: ChartValue }[]
  chart: ChartOpts
  total: ChartValue
}

/**
 * The year is cut off, so '2024-05-01' becomes '05-01'. `data` has to be in the order of `dates`,
 * as the two are matched by position.
 */
function chartOf(label: string, dates: string[], data: ChartValue[]): ChartOpts {
  return {
    categories: dates.map(date => date.split('-').slice(1).join('-')),
    series: [{ name: label, data }],
    enableScroll: true,
    xAxis: { itemCount: 5 },
  }
}

export function shopSeries(
  { label, field }: Pick<Figure, 'label' | 'field'>,
  { data, total }: { data?: Record<string, DayFigures>; total?: DayFigures },
): Series {
  // The days keep the order of the reply's keys, and the chart takes them as they come: it runs
  // from the oldest day only if the reply does. A day without the field counts as 0, which keeps
  // values and dates in step.
  const days = Object.entries(data ?? {}).map(([date, day]) => ({ label: date, value: day[field] ?? 0 }))
  // `sort` works in place, so the rows are sorted in a copy; otherwise the chart would turn round
  // with them. Dates written as year, month, day sort rightly as text.
  return {
    rows: [...days].sort((one, other) => other.label.localeCompare(one.label)),
    chart: chartOf(
      label,
      days.map(day => day.label),
      days.map(day => day.value),
    ),
    total: days.length ? (total?.[field] ?? 0) : 0,
  }
}

/**
 * Table and chart have separate sources here: a list of daily records, and one array for each
 * field beside an array of dates. Neither is sorted, so both keep the order of the reply. The
 * defaults stand in for parts that are undefined, not for null.
 */
export function storeSeries(
  { label, field }: Pick<Figure, 'label' | 'field'>,
  {
    overview_data_list: list = [],
    overview_data: overview = {},
  }: { overview_data_list?: ({ date: string } & DayFigures)[]; overview_data?: Record<string, ChartValue[]> },
): Series {
  // No total is read from this reply; it is 0 whatever the days hold.
  return {
    rows: list.map(day => ({ label: day.date, value: day[field] ?? 0 })),
    chart: chartOf(label, (overview.date ?? []).map(String), overview[field] ?? []),
    total: 0,
  }
}
