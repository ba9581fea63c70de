/*
 * Fixes how the order list reads its opening query, how the search box and the filters become
 * request parameters, which filter cells a list offers, and how an order becomes a row. Plain
 * objects go in and results are compared; nothing is rendered or requested.
 */
import { expect, test } from 'vitest'
import type { OrderRecord } from '@/api/order'
import { emptyFilters, filterCells, firstTab, listRow, orderQuery } from './query'

// A known type wins over facepay_code_id, which wins over tab. '7' is not one of the tabs, so it
// ends as ''.
test.each([
  [{}, ''],
  [{ type: 'pay' }, '0'],
  [{ facepay_code_id: '9' }, '3'],
  [{ facepay_code_id: '9', type: 'pay' }, '0'],
  [{ tab: '2' }, '2'],
  [{ tab: '7' }, ''],
])('%j opens the tab %j', (query, tab) => expect(firstTab(query)).toBe(tab))

/**
 * Lays the changes over emptyFilters, so a case names only the filters it is about.
 */
const ask = (menu: string, keywords: string, filters = {}) =>
  orderQuery({ menu, keywords, filters: { ...emptyFilters, ...filters } })

test('each kind of keyword has parameters of its own', () => {
  const nothing = { keywords: '', keywords_type: 'order_no', member_keywords: '', member_keywords_type: '' }
  expect(ask('express_sn', 'YQ1')).toMatchObject({ ...nothing, keywords: 'YQ1', keywords_type: 'express_sn' })
  expect(ask('buyer_mobile', '138')).toMatchObject({
    ...nothing,
    member_keywords: '138',
    member_keywords_type: 'buyer_mobile',
  })
  expect(ask('goods_title', '米')).toMatchObject({ ...nothing, goods_title: '米' })
})

test('the goods title of the filters counts unless goods are searched for', () => {
  expect(ask('order_no', '', { goods_title: '米' }).goods_title).toBe('米')
  expect(ask('goods_title', '', { goods_title: '米' }).goods_title).toBe('')
})

test('the range goes out under both of its names', () => {
  expect(ask('order_no', '', { time1: 'a', time2: 'b' })).toMatchObject({ 'time[0]': 'a', 'time[1]': 'b', time1: 'a' })
})

// A hotel list loses three of the ten cells: goods type, delivery type and after-sale state.
test('lists of hotel orders and of after-sale cases have fewer filters', () => {
  const titles = (options: object) => filterCells(undefined, options).map(cell => cell.title)
  expect(titles({})).toHaveLength(10)
  expect(titles({ isRefund: true })).not.toContain('售后状态')
  expect(titles({ source: 'hotel' })).toHaveLength(7)
})

// Totals may be numbers or strings: 1 and '2' must make 3, not '12'. An order without lines counts
// 0.
test('a row counts its units; a hotel stay stands on every line', () => {
  expect(listRow({ type: '1' } as OrderRecord)).toMatchObject({ goods_count: 0, order_goods: [] })
  const stay = { type: '10', intake_start_date: '2024-12-30', intake_end_date: '2025-01-02' }
  const order_goods = [{ total: 1 }, { total: '2' }]
  const row = listRow({ ...stay, order_goods } as unknown as OrderRecord)
  expect(row.goods_count).toBe(3)
  expect(row.order_goods?.map(line => line.option_title)).toEqual(Array(2).fill('入住：12月30日 - 01月02日'))
})
