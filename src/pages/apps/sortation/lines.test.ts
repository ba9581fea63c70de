// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { SortLine } from '@/api/sortation'
import { amount, full, isDone, pickFault, pickOf, typedValue } from './lines'

/**
 * Counted goods, 3 of 5 picked. One count is a string and the other a number, so comparisons have
 * to convert them first.
 */
const bags: SortLine = {
  ...{ order_id: 1, order_goods_id: 11, type: 1, diy_unit: '袋', thumb: '' },
  ...{ all_sortation_count: '5', sortation_count: 3, all_sortation_weight_count: 0 },
}
/**
 * Weighed goods: the count is already full at 2 of 2, yet the line isn't done, because only
 * `sortation_weight_count` matters and '' converts to 0.
 */
const apples: SortLine = {
  ...{ order_id: 1, order_goods_id: 12, type: '18', unit: '千克', thumb: '' },
  ...{ all_sortation_count: 2, sortation_count: 2, all_sortation_weight_count: '0.5', sortation_weight_count: '' },
}
/**
 * Slightly more than the 0.5 that is due, which is still a finished line.
 */
const weighed = { ...apples, sortation_weight_count: '0.52' }

test.each([
  ['part of the count', bags, false, '3袋', '5袋', { total: '5', weight_total: '' }],
  ['the whole count', { ...bags, sortation_count: '5' }, true, '5袋', '5袋', { total: '5', weight_total: '' }],
  ['no weight yet', apples, false, '0斤', '1斤', { total: '', weight_total: '0.5' }],
  ['any weight', weighed, true, '1.04斤', '1斤', { total: '', weight_total: '0.52' }],
  ['a unit of its own', { ...weighed, unit: '两' }, true, '0.52两', '0.5两', { total: '', weight_total: '0.52' }],
])('a line with %s', (_, line, done, picked, due, sent) => {
  expect(isDone(line)).toBe(done)
  expect([amount(line, '斤', 'picked'), amount(line, '斤', 'due')]).toEqual([picked, due])
  // `full` sends the 0.5 that is due while nothing is weighed, but keeps 0.52 once a scale has
  // given it. The field that doesn't apply goes out as ''.
  expect(pickOf(line, full(line))).toMatchObject({ order_id: 1, ...sent })
})

// Only counts have an upper limit: 6 of 5 bags is refused, while 12.5 passes for apples of which
// 0.5 is due. 0.85 grams is refused because it converts to nothing in kilograms, whereas a plain 0
// passes, as that check looks at quantities above 0 only.
test.each([
  [bags, ' ', '请填写拣货数量'],
  [bags, '6', '已超出应分拣数量！'],
  [bags, '2.5', '请填写正确的拣货数量'],
  [bags, '5', undefined],
  [apples, '1,250', '请填写正确的拣货数量'],
  [apples, '12.5', undefined],
  [apples, '0.85', '请填写正确的拣货数量', '克'],
  [apples, '0', undefined, '克'],
])('what is typed is checked', (line, typed, fault, unit = 'default') => {
  expect(pickFault(line, typed, unit)).toBe(fault)
})

test('a typed weight is sent in the unit of the goods, whatever unit it was typed in', () => {
  // 3斤 are 1.5千克, the unit in which the goods are kept.
  expect(typedValue(apples, '3', '斤')).toBe('1.5')
  expect(typedValue(apples, '3', 'default')).toBe('3')
  // 两 isn't converted, so the line is typed in its own unit and the number stays.
  expect(typedValue({ ...apples, unit: '两' }, '3', '斤')).toBe('3')
})
