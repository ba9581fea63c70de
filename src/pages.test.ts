import { expect, test } from 'vitest'
import { routeTable } from './pages'

const rows = routeTable.filter(row => row.route !== 'pages/examples')
const count = (pick: (row: (typeof rows)[number]) => unknown) => rows.filter(pick).length

test('the page table holds every page with its flags', () => {
  expect(rows.length).toBe(208)
  expect(new Set(rows.map(row => row.path)).size).toBe(208)
  expect([
    count(row => row.style === 'custom'),
    count(row => row.isQuit),
    count(row => row.backgroundColor === '#F0F4FD'),
    count(row => row.backgroundColor === '#333FEB'),
    count(row => row.titleText === undefined),
    count(row => row.disableScroll),
    count(row => row.enablePullDownRefresh === false),
    count(row => row.enablePullDownRefresh),
  ]).toEqual([21, 4, 13, 4, 5, 2, 2, 15])
  const at = (row: number) => rows[row - 1]!.route
  expect([at(1), at(43), at(62), at(90), at(122), at(172), at(197), at(208)]).toEqual([
    'pages/index/index',
    'pages/customer/index',
    'pages/member/index',
    'pages/order/index',
    'pages/apps/commission/index',
    'pages/apps/sortation/record',
    'pages/pennoro/goods-list',
    'pages/apps/delivery/remark',
  ])
})
