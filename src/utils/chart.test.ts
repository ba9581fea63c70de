/*
 * Checks the divisions, the labels and the scrolling window that the chart options are built from.
 */
import { expect, test } from 'vitest'
import { axisText, chartOption, chartSplitNumber } from './chart'

test.each([
  [[], 5],
  [[3, 3, 3], 5],
  [[0, 4], 4],
  [['1', '3.5'], 2.5],
  [[0, 5], 5],
  [[10, 100], 5],
])('the values %j give %d divisions', (values, count) => {
  expect(chartSplitNumber(values)).toBe(count)
})

test.each([
  [0, '0'],
  [9000, '9000'],
  [25000, '2.5万'],
  [-120000000, '-1.2亿'],
])('%d stands beside the axis as %s', (value, text) => {
  expect(axisText(value)).toBe(text)
})

test('a chart scrolls only when it is asked to and has more than fits', () => {
  const days = Array.from({ length: 9 }, (_, index) => `1-${index + 1}`)
  const zoom = (opts: object) => chartOption('line', { categories: days, series: [], ...opts }, '#000').dataZoom
  expect(zoom({})).toEqual([])
  // Nine fit into nine, so there is nothing to scroll.
  expect(zoom({ enableScroll: true, xAxis: { itemCount: 9 } })).toEqual([])
  // Five show by default, so the window starts at 9 - 5 = 4.
  expect(zoom({ enableScroll: true })).toMatchObject({ startValue: 4, endValue: 8 })
})
