/*
 * Runs the rules for spec combinations and add-ons on small hand-made goods. The items, options
 * and add-on group are shared by the tests, and some results feed the next call: picks from
 * `toggleAddOn` are toggled again, and those of `defaultAddOns` go to `lacksAddOn`. Ids, stock and
 * flags are mixed numbers and texts on purpose of the rules, which compare them by value and not
 * by type.
 */
import { expect, test } from 'vitest'
import type { AttachGroup, ChoiceItem, ChoiceSpec } from '@/api/goods'
import { defaultAddOns, hiddenItems, lacksAddOn, optionOf, soldOutItems, stepAddOn, toggleAddOn } from './goods-choice'

const item = (id: number, more: Partial<ChoiceItem> = {}): ChoiceItem => ({ id, title: String(id), ...more })
const [red, blue, small, large] = [item(1, { hidden_option: ['1,9'] }), item(10), item(9), item(2)]
const specs: ChoiceSpec[] = [
  { id: 100, title: '颜色', items: [red, blue] },
  { id: 200, title: '尺寸', items: [small, large] },
]
/**
 * Red with small (1,9) has no option at all, while blue with small has one without stock: the
 * first is hidden, the second sold out.
 */
const options = [
  { id: 71, specs: '1,2', stock: 5 },
  { id: 72, specs: '9,10', stock: '0' },
  { id: 73, specs: '10,2', stock: 3 },
]

test('an option is found once every spec has an item, whatever the order of its ids', () => {
  expect(optionOf(options, [red, undefined])).toBeUndefined()
  // Both sides are sorted as texts before they are compared, so '9,10' and the choice 10, 9 become
  // the same key '10,9'.
  expect(optionOf(options, [blue, small])?.id).toBe(72)
  expect(optionOf(options, [red, small])).toBeUndefined()
  expect(optionOf([], [])).toBeUndefined()
})

test('what would complete a combination that is not sold is hidden, and what has no stock is sold out', () => {
  // Red is one of the two ids in '1,9', one short of complete, so the 9 is hidden. With small
  // chosen too, both ids match and nothing is left to hide.
  expect([...hiddenItems(specs, [red, undefined], 'h_option')]).toEqual(['9'])
  expect([...hiddenItems(specs, [blue, undefined], 'h_option')]).toEqual([])
  expect([...hiddenItems(specs, [red, small], 'h_option')]).toEqual([])
  const single = [{ id: 1, title: '口味', items: [item(4, { h_option: [5], hidden_option: ['4'] }), item(5)] }]
  expect([...hiddenItems(single, [undefined], 'h_option')]).toEqual(['5'])
  expect([...hiddenItems(single, [undefined], 'hidden_option')]).toEqual(['4'])

  expect([...soldOutItems(specs, options, [undefined, undefined])]).toEqual([])
  // Each item is tried in its own spec against the choice in the other: small with blue gives
  // option 72 with stock '0'.
  expect([...soldOutItems(specs, options, [blue, large])]).toEqual(['9'])
  expect([...soldOutItems(single, [{ id: 1, specs: '4', stock: 0 }], [undefined])]).toEqual(['4'])
})

const ribbon = { id: 11, name: '丝带', price: '2.00', stock: 2, stock_type: 0 }
/**
 * Stock type '1' means the stock of 0 is not looked at, and a first tap takes 3 because `select`
 * is on.
 */
const card = { id: 12, name: '贺卡', price: '0.00', stock: 0, stock_type: '1', select: 1, select_num: 3 }
const gone = { id: 13, name: '礼盒', price: '5.00', stock: 0, stock_type: 0 }
/**
 * Picks carry the `attach_id` 1, which goes before the `id` 900.
 */
const group = (more: Partial<AttachGroup> = {}): AttachGroup => ({
  id: 900,
  attach_id: 1,
  name: '包装',
  status: 1,
  items: [ribbon, card, gone],
  ...more,
})
const ids = (picks: { attach_item_id: unknown }[]) => picks.map(pick => pick.attach_item_id)

test('add-ons of a group come alone or together, and never without stock', () => {
  const one = group({ multi: 0 })
  const many = group({ multi: '1' })
  expect(toggleAddOn([], one, card)).toEqual([{ attach_id: 1, attach_item_id: 12, total: 3 }])
  expect(ids(toggleAddOn(toggleAddOn([], one, card), one, ribbon))).toEqual([11])
  expect(toggleAddOn(toggleAddOn([], one, card), one, card)).toEqual([])
  expect(ids(toggleAddOn(toggleAddOn([], many, card), many, ribbon))).toEqual([12, 11])
  expect(toggleAddOn([], many, gone)).toEqual([])
})

test('a count stops at one and at the stock', () => {
  const at = (total: number) => [{ attach_id: 1, attach_item_id: 11, total }]
  expect(stepAddOn(at(1), group(), ribbon, 1, false)).toEqual({ picks: at(2), short: false })
  // A third ribbon exceeds the stock of 2, so the picks stay as they were and `short` is set.
  expect(stepAddOn(at(2), group(), ribbon, 1, false)).toEqual({ picks: at(2), short: true })
  expect(stepAddOn(at(1), group(), ribbon, -1, false)).toEqual({ picks: at(1), short: false })
  expect(stepAddOn([], group(), ribbon, 1, false)).toEqual({ picks: at(1), short: false })
  // The tap first chooses one ribbon, then the step counts on to 2; without `steps` it ends at 1.
  expect(stepAddOn([], group(), ribbon, 1, true)).toEqual({ picks: at(2), short: false })
  expect(stepAddOn([], group(), gone, 1, true)).toEqual({ picks: [], short: false })
})

test('a group chooses in advance, and may have to be chosen from', () => {
  const must = (attach_item_id: number | string, status = 1) => [group({ must: 1, status, attach_item_id })]
  expect(defaultAddOns(must('12'))).toEqual([{ attach_id: 1, attach_item_id: 12, total: 1 }])
  expect(defaultAddOns(must(12), { counted: true })[0]!.total).toBe(3)
  expect(defaultAddOns(must(13))).toEqual([])
  expect(ids(defaultAddOns(must(13), { soldOut: true }))).toEqual([13])
  // An item id of 0 stands for no choice in advance.
  expect(defaultAddOns(must(0))).toEqual([])
  expect(lacksAddOn(must(0), [])).toBe(true)
  expect(lacksAddOn(must(0, 0), [])).toBe(false)
  expect(lacksAddOn(must(0), defaultAddOns(must(12)))).toBe(false)
})
