/*
 * Prepares figures for display: a percentage becomes text with a direction, and values by day
 * become the options of one chart.
 */
import { chartSplitNumber } from './chart'
import type { ChartOpts } from './chart'
import { dayLabel } from './dates'

/** How today's figure stands against yesterday's. */
export function compare(percent: number | string = ''): { text: string; change?: 'up' | 'down' } {
  // Has to come before the zero check, since Number('') is 0 and a missing figure would read 0%.
  if (percent === '-' || percent === '') return { text: percent }
  // Compared as a number, so '0.00' also reads 0% and gets no direction.
  if (Number(percent) === 0) return { text: '0%' }
  return { text: `${percent}%`, change: Number(percent) > 0 ? 'up' : 'down' }
}

/** One figure over some days, as columns or as a curve. */
export const daysChart = (
  name: string,
  { days = [], datas = [] }: { days?: string[]; datas?: number[] },
): ChartOpts => ({
  color: ['#F43054'],
  categories: days.map(date => dayLabel(date)),
  series: [{ name, data: datas }],
  xAxis: { disableGrid: true },
  yAxis: { gridType: 'dash', dashLength: 2, splitNumber: chartSplitNumber(datas) },
  extra: { column: { type: 'group', width: 20 }, line: { type: 'curve', width: 2 } },
  padding: [20, 0, 0, 0],
})
