/*
 * Pins the text and direction that a percentage gets, and the labels and axis divisions of a chart
 * over days.
 */
import { expect, test } from 'vitest'
import { compare, daysChart } from './trend'

test.each([
  ['-', '-', undefined],
  ['0.00', '0%', undefined],
  [12.5, '12.5%', 'up'],
  ['-3', '-3%', 'down'],
])('%j against yesterday reads %s', (percent, text, change) => {
  expect(compare(percent)).toEqual({ text, change })
})

test('days of this year are short, and small differences get as many divisions', () => {
  // Taken from the clock, so the short label 1-1 holds in whichever year the test runs.
  const year = new Date().getFullYear()
  const chart = daysChart('订单数量', { days: [`${year - 1}-12-31`, `${year}-01-01`], datas: [1, 3] })
  expect(chart.categories).toEqual([`${year - 1}-12-31`, '1-1'])
  expect(chart.yAxis?.splitNumber).toBe(2)
})
