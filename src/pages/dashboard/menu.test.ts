/*
 * Checks who sees which entry of the workbench, that each path exists in the route table, and how
 * counts are shortened. A viewer with every right is the base, and each test takes away or changes
 * what it is about.
 */
import { expect, test } from 'vitest'
import { routeTable } from '@/pages'
import { cashierStrip, dashboardMenu } from './menu'
import type { Viewer } from './menu'
import { backlogCount, bigNumberTransform } from './numbers'

const everything = new Proxy(
  {},
  {
    // Any right or application asked for by name is on.
    get: () => true,
    // `dashboardMenu` also lists the keys to find one that starts with `pennoro`, so the proxy
    // must own at least that one.
    ownKeys: () => ['pennoro_goods_view'],
    // `Object.entries` skips keys without an enumerable descriptor, and a proxy may not report a
    // non-configurable property that its target lacks.
    getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true, value: true }),
  },
)
const viewer: Viewer = { perms: everything, apps: everything, merchant: false, inStore: false, custom: true, names: {} }
const icons = (change: Partial<Viewer>) =>
  dashboardMenu({ ...viewer, ...change })
    .filter(item => item.visible)
    .map(item => item.icon.replace('icon_', ''))

const shopOnly = ['member_index', 'commission', 'backstage', 'integralRedEnvelope', 'merch', 'withdraw', 'promoter']

test('an owner sees everything but a merchant’s settlement', () => {
  const hidden = dashboardMenu(viewer).filter(item => !item.visible)
  expect(hidden.map(item => item.icon)).toEqual(['icon_settlement'])
})

test('each entry leads to a page', () => {
  const paths = routeTable.map(row => row.path)
  expect(dashboardMenu(viewer).filter(item => !paths.includes(item.path))).toEqual([])
})

test('a merchant and a store see what is theirs', () => {
  // The list is compared with itself less the forbidden icons, so it fails as soon as one of them
  // shows.
  expect(icons({ merchant: true })).toEqual(
    icons({ merchant: true }).filter(icon => ![...shopOnly, 'member_list'].includes(icon)),
  )
  expect(icons({ merchant: true })).toContain('settlement')
  const store = icons({ inStore: true })
  expect(store).toContain('member_list')
  for (const icon of [...shopOnly, 'order_index', 'settlement']) expect(store).not.toContain(icon)
})

test('without rights and applications only the live rooms are left', () => {
  expect(icons({ perms: {}, apps: {} })).toEqual(['livestream'])
  expect(icons({ perms: { pennoro_goods_view: 0 } })).not.toContain('pennoro')
})

test('a flag of the cashier counts as number and as text', () => {
  // The 2 of `membercard` is not a one and the printer's '0' is off, so both entries drop out.
  const titles = cashierStrip({ member_service: { balance_recharge: '1', coupon_send: 1, membercard: 2 } }, '0').map(
    entry => entry.title,
  )
  expect(titles).toEqual(['余额充值', '送优惠券'])
})

// Four digits are cut, so 9999 gives 9千, while longer numbers are rounded, so 99999 gives 10.00万.
// 1e16 has 17 digits, more than any unit covers, and gives an empty text.
test.each([
  [999, '999'],
  [-20000, '-20000'],
  [9999, '9千'],
  [10000, '1万'],
  [12345, '1.23万'],
  [99999, '10.00万'],
  [12345678, '1.23千万'],
  [123456789, '1.23亿'],
  [1e16, ''],
])('%d is written %s', (count, text) => {
  expect(bigNumberTransform(count)).toBe(text)
})

test.each([
  [-1, '无限制'],
  [9999, '9999'],
  ['12345.5', '1.23万'],
])('a backlog of %s shows %s', (count, text) => {
  expect(backlogCount(count)).toBe(text)
})
