// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { BookedService, ServiceFee } from '@/api/order-detail'
import { addedTime, feeFault, serviceActions, serviceRows } from './services'

const service = (status: number) => ({ status, name: '陈阿姨' }) as BookedService

// Columns are the state, the titles of the buttons in order, the label of the last row, and
// whether the staff row can be tapped.
test.each([
  [0, [], '服务人员：', true],
  [1, ['服务开始', '更换人员'], '服务人员：', true],
  [2, ['服务完成', '增收费用'], '服务开始：', false],
  [3, [], '服务结束：', false],
])('a service in state %i', (status, actions, lastRow, changesStaff) => {
  expect(serviceActions(service(status), { manage: true, refund: false }).map(([, title]) => title)).toEqual(actions)
  // Rows that don't apply are false and have to go before the last one is looked at.
  const rows = serviceRows(service(status), () => {}).filter(row => !!row)
  expect(rows.at(-1)!.label).toBe(lastRow)
  expect(!!rows.find(row => row.slot === 'staff')!.onTap).toBe(changesStaff)
})

// The refund right opens one button in state 1 and none in state 2.
test('who may refund, but not manage orders, can only cancel a service', () => {
  const may = { manage: false, refund: true }
  expect([1, 2].map(status => serviceActions(service(status), may).map(([, title]) => title))).toEqual([
    ['取消并退款'],
    [],
  ])
})

// '1e2' is a number to JavaScript but not an accepted amount, and '0.004' has too many decimals.
// An hour of '0' passes, an empty one doesn't.
test.each([
  [' ', '5', '0', '请填写费用名称'],
  ['加氟', '0', '0', '请填写正确费用金额'],
  ['加氟', '-5', '0', '请填写正确费用金额'],
  ['加氟', '1e2', '0', '请填写正确费用金额'],
  ['加氟', '0.004', '0', '请填写正确费用金额'],
  ['加氟', '5', '', '请填写延长服务'],
  ['加氟', '5', '0', undefined],
])('a fee %j of %j for %j more: %s', (name, price, hour, fault) =>
  expect(feeFault({ name, price, hour, unit: 0 })).toBe(fault),
)

// '7' is no known unit and reads as days.
test('added time has its unit', () => {
  const texts = ['0', '1', '2', '7'].map(unit => addedTime({ hour: 2, unit } as ServiceFee))
  expect(texts).toEqual(['加钟2 分钟', '加钟2 小时', '加钟2 天', '加钟2 天'])
})
