// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import type { AllotGoods } from '@/api/pennoro'
import { getGlobalStore } from '@/store'
import { actionsAt, sentBody, sentLine, stepsOf } from './allot'
import { purchases, transfers } from './allot-kinds'
import type { AllotKind } from './allot-kinds'

/**
 * One id is a string and one a number, so matching a store has to work across both types.
 */
const ends = { store_out_id: '1', store_enter_id: 2 }
/**
 * Without a store id the person works for the head office, which may act for either end.
 */
const work = (storeId?: number) =>
  Object.assign(getGlobalStore(), { isMultistore: storeId ? 1 : 0, storeId: storeId ?? '' })
// The store object is shared and changed in place, so each test starts again as the head office.
beforeEach(() => work())

test.each<[AllotKind, status: number, store: number | undefined, buttons: string[]]>([
  [transfers, 0, undefined, ['审核拒绝', '审核通过']],
  [transfers, 0, 1, []],
  [transfers, 1, 1, ['拒绝调出', '确认调出']],
  [transfers, 1, 2, []],
  [transfers, 2, 2, ['拒绝入库', '确认入库']],
  [transfers, 2, 3, []],
  [transfers, 3, undefined, []],
  [purchases, 0, undefined, ['审核拒绝', '审核通过并发货']],
  [purchases, 0, 2, []],
  [purchases, 2, 2, ['拒绝入库', '确认入库']],
  [purchases, 4, undefined, []],
])('$paper in status $1 offers store $2 $3', (kind, status, store, buttons) => {
  work(store)
  // The status goes in as a string, though the actions hold numbers.
  expect(actionsAt(kind, String(status), ends).map(({ text }) => text)).toEqual(buttons)
})

/**
 * Recorded steps all read 已记, which sets them apart from the planned names. The keys show that the
 * numbering runs on from one to the other.
 */
const way = (kind: AllotKind, status: number, recorded: number) => {
  const allot_step = Array.from({ length: recorded }, () => ({
    step_text: '已记',
    name: '',
    create_time: '',
    remark: '',
  }))
  const { steps, index } = stepsOf(kind, { allot: { status } as never, allot_step })
  return [steps.map(({ key, name }) => `${key}${name}`).join(' '), index]
}

test('the way of a document shows what was done, what is next, and nothing after a refusal', () => {
  expect(way(transfers, 0, 1)).toEqual(['1已记 2审核通过 3门店调拨 4调拨完成', 1])
  expect(way(transfers, 2, 3)).toEqual(['1已记 2已记 3已记 4调拨完成', 3])
  // A refusal has no entry in reached, so the index is one past the two recorded steps, 3, and the
  // plan is dropped.
  expect(way(transfers, 4, 2)).toEqual(['1已记 2已记', 3])
  expect(way(purchases, 0, 1)).toEqual(['1已记 2总部发货 3进货完成', 1])
  expect(way(purchases, 3, 3)).toEqual(['1已记 2已记 3已记', 3])
})

// A weighed transfer without a stock starts in 千克, even if a unit was named. A weighed purchase
// starts empty despite its allot_stock of 4, while a counted one takes that number over.
test.each<[AllotKind, Partial<AllotGoods>, stock: string, unit: string]>([
  [transfers, { type: 18, stock: 4, diy_unit: '斤' }, '4', '斤'],
  [transfers, { type: 18, diy_unit: '斤' }, '', '千克'],
  [transfers, { type: 1, stock: 3 }, '3', ''],
  [purchases, { type: 18, allot_stock: 4 }, '', ''],
  [purchases, { type: 1, allot_stock: '4' }, '4', ''],
])('what is typed as sent begins with the number and its unit', (kind, goods, stock, diy_unit) => {
  expect(sentLine(kind, goods as AllotGoods)).toEqual({ stock, diy_unit })
})

test('a weight leaves in the unit it was typed in, and a purchase at the price that was paid', () => {
  // The two prices differ, so that mixing them up would fail below.
  const grapes = {
    id: 1,
    kx_id: 2,
    goods_id: 3,
    option_id: 0,
    cost_price: '8.00',
    buy_price: '9.50',
  } as unknown as AllotGoods
  expect(sentBody(transfers, grapes, { stock: '3', diy_unit: '斤' })).toMatchObject({
    allot_stock: '3',
    diy_unit: '斤',
  })
  expect(sentBody(purchases, grapes, { stock: '3', diy_unit: '' })).toMatchObject({ buy_price: '9.50' })
})
