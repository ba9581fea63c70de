/*
 * Checks how the statistics order and total their figures, which rows a ranking takes from a
 * reply, and how a range of days is worded and measured.
 */
import { expect, test } from 'vitest'
import { shopSeries } from './figures'
import { daysBetween, rangeOf } from './range'
import { goodsRow, topRows } from './top'

const figure = { label: '成交额', field: 'order_pay_price' }

test('the table has the newest day first, the chart the oldest', () => {
  const data = { '2024-04-30': { order_pay_price: '8.00' }, '2024-05-01': { order_pay_price: '12.50' } }
  const { rows, chart, total } = shopSeries(figure, { data, total: { order_pay_price: '20.50' } })
  expect(rows.map(row => row.label)).toEqual(['2024-05-01', '2024-04-30'])
  expect(chart.categories).toEqual(['04-30', '05-01'])
  expect(chart.series).toEqual([{ name: '成交额', data: ['8.00', '12.50'] }])
  expect(total).toBe('20.50')
})

// The reply does bring a total of 9.00 here; it is dropped because no day backs it.
test('without a day the total of the range is 0', () => {
  expect(shopSeries(figure, { data: {}, total: { order_pay_price: '9.00' } })).toMatchObject({ rows: [], total: 0 })
})

// The rows sit among the reply's other fields under numeric keys. Key 10 is written before 9, yet
// 109 has to come first.
test('a ranking takes its rows by number, and nothing else of the reply', () => {
  const row = (goods_id: number) => ({ goods_id, title: `${goods_id}`, pay_number_count: 1 })
  const reply = { error: 0, message: '', data: {}, note: null, 10: row(110), 9: row(109), is_merch: 0 }
  expect(topRows(reply, goodsRow).map(({ id }) => id)).toEqual([109, 110])
})

test('a range of one’s own keeps its days', () => {
  expect(rangeOf('custom', '2024-05-01', '2024-05-31')).toMatchObject({
    start: '2024-05-01',
    text: '2024-05-01 ~ 2024-05-31',
  })
  // The first day isn't counted: 30 + 29 + 31 in a leap year. Swapped ends give a positive number
  // too.
  expect(daysBetween('2024-01-01', '2024-03-31')).toBe(90)
  expect(daysBetween('2024-04-01', '2024-01-01')).toBe(91)
})
