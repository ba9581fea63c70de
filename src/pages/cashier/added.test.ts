/*
 * Checks how lines of the statement before and after a change tell whether an addition has
 * counted: true if it did, false if nothing changed, undefined if the lines don't say. Both
 * functions under test only compare the lists they are given, so the modules that `added.ts`
 * imports for sending are replaced by bare stubs.
 */
import { expect, test, vi } from 'vitest'
import type { AddGoods, StatementGoodsLine } from '@/api/cashier'
import { wasAdded, wasCollected } from './added'

vi.mock('@/composables/useOnce', () => ({}))
vi.mock('@/api/endpoint', () => ({}))
// `wasCollected` compares each line's type with this constant, so it must match the type of the
// amount below.
vi.mock('@/api/cashier', () => ({ collectionLine: 'collection' }))

const line = (option_id: number, total: number, change: Partial<StatementGoodsLine> = {}): StatementGoodsLine => ({
  ...{ type: '1', goods_id: 7, option_id, total, title: '', price: '1.00', price_unit: '1.00' },
  ...change,
})
const add = (optionId: number | '', num: number, change: Partial<AddGoods> = {}): AddGoods => ({
  ...{ productSn: '', goodsId: '7', optionId, num, isChangeGoods: 0 },
  ...change,
})
/**
 * Replaces an option of the same goods, 7: what that option had counts as 0 if it is also the one
 * being added.
 */
const inPlaceOf = (delOptionId: number): Partial<AddGoods> => ({ isChangeGoods: 1, delGoodsId: 7, delOptionId })

// The expected total is the earlier one plus `num`. One unit and one more make 2, so finding 4
// leaves it open. Replacing option 1 by itself starts from 0, so 5 becomes 2; replacing it by
// option 2, of which 1 was there, makes 1 + 2 = 3.
test.each<[string, StatementGoodsLine[], StatementGoodsLine[], AddGoods, boolean | undefined]>([
  ['the first unit', [], [line(0, 1)], add('', 1), true],
  ['nothing arrived', [line(0, 1)], [line(0, 1)], add('', 1), false],
  ['one more', [line(0, 1)], [line(0, 2)], add('', 1), true],
  ['another phone was there too', [line(0, 1)], [line(0, 4)], add('', 1), undefined],
  ['the statement was sold', [line(0, 1)], [], add('', 1), undefined],
  ['another count of the same', [line(1, 5)], [line(1, 2)], add(1, 2, inPlaceOf(1)), true],
  ['another price of the same', [line(1, 2)], [line(1, 2, { change_price_unit: '9' })], add(1, 2, inPlaceOf(1)), true],
  ['another option, which was there', [line(1, 2), line(2, 1)], [line(2, 3)], add(2, 2, inPlaceOf(1)), true],
])('%s', (_, before, now, params, made) => expect(wasAdded(before, now, params)).toBe(made))

test('an amount that stands there already is told from the one that was sent', () => {
  const amount = line(0, 1, { type: 'collection', price_unit: '8.50' })
  const sent = { price: '8.5', collection_remark: '' }
  // '8.50' and '8.5' are equal as numbers, so the old amount is counted on both sides: no gain is
  // false, one more is true, one fewer is undefined.
  expect([[amount], [amount, amount], []].map(now => wasCollected([amount], now, sent))).toEqual([
    false,
    true,
    undefined,
  ])
})
