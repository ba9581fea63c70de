// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { DraftLine, StockGoods } from '@/api/pennoro'
import { getGlobalStore } from '@/store'
import { postedAmount, purchaseAmount } from './currency'
import { breakage, inbound, outbound, purchase, stocktaking, transfer } from './documents'
import { addLine, amountOf, countOf, draftFault, newLine, piecesOf, takeOut, takeOver, typedBefore } from './draft'
import { inventoryMenu } from './menu'
import { movementPage } from './movements'
import { documentBody } from './posting'

/**
 * Not sold by weight, so its quantities must be whole; `change` replaces single fields where a
 * test needs another id, option or unit.
 */
const goods = (change: object = {}) =>
  ({ id: 7, goods_id: 70, option_id: 0, title: '咖啡豆', type: 1, goods_price: '78.00', ...change }) as StockGoods
/**
 * Type 18 is weighed. Its blank unit shows that `newLine` sets 千克 itself instead of copying the
 * unit of the goods.
 */
const apples = goods({ id: 8, goods_id: 80, type: 18, title: '苹果', goods_price: '9.90', diy_unit: '' })
/**
 * Started as a warehousing line, so `price` begins as the price of the goods and `buy_price`
 * blank, whatever kind of document the test goes on to use.
 */
const line = (one: StockGoods, typed: Partial<DraftLine>) => ({ ...newLine(one, 'warehousing'), ...typed })
/** As the scanner hands a single hit back. */
const scanned = (one: StockGoods, typed: Partial<DraftLine> = {}) =>
  ({ ...one, stock: 1, price: 0, buy_price: '', remark: '', ...typed }) as DraftLine

// The key is id and option, so '7' as text finds the line of 7, while option 5 opens a new one.
// Blank remarks and the number 0 as a price leave what the line has.
test('a goods that is scanned again adds to its line, which comes on top and takes what was typed in the sheet', () => {
  const lines = [line(apples, {}), line(goods(), { stock: '0.1', price: '70', remark: '临期' })]
  addLine(lines, scanned(goods(), { stock: '0.2' }), inbound)
  expect(lines.map(({ id }) => id)).toEqual([7, 8])
  // Added as decimals: plain floating point would make 0.30000000000000004 of 0.1 and 0.2.
  expect(lines[0]).toMatchObject({ stock: 0.3, price: '70', remark: '临期' })
  expect(typedBefore(lines, goods(), inbound)).toEqual({ price: '70', remark: '临期' })
  addLine(lines, scanned(goods(), { price: '65' }), inbound)
  expect(lines[0]).toMatchObject({ stock: 1.3, price: '65', remark: '临期' })
  addLine(lines, scanned(goods({ id: '7', option_id: 5 })), inbound)
  expect(lines).toHaveLength(3)
  expect(lines[0]).toMatchObject({ stock: 1, price: '78.00' })
  // The text '0' is a price that somebody typed, unlike the number 0 of a scan without a sheet, so
  // the price of the goods must not replace it.
  addLine(lines, scanned(goods({ id: 9 }), { price: '0' }), inbound)
  expect(lines[0]!.price).toBe('0')
})

// One kilogram is 2 斤, 1000 克 or 0.001 吨, so 3 斤 become 3 + 2 = 5. A blank quantity counts as 0
// and takes the scan whole.
test.each([
  ['斤', '3', 5],
  ['克', '500', 1500],
  ['吨', '0.002', 0.003],
  ['千克', '', 1],
])('a kilogram is added to a line in %s as what it is there', (diy_unit, stock, sum) => {
  const lines = [line(apples, { diy_unit, stock })]
  addLine(lines, scanned(apples), outbound)
  expect(lines[0]).toMatchObject({ stock: sum, diy_unit })
})

// Prices go the opposite way to quantities: 5.5 for a 斤 is 5.5 × 2 = 11 for a kilogram, and 9 for
// a kilogram comes back as 9 / 2 = 4.5. The scanned kilogram itself adds 2 to the 4 斤.
test('a weight that was bought by 斤 is scanned with its price by 千克', () => {
  const lines = [line(apples, { diy_unit: '斤', stock: '4', price: '5.5' })]
  expect(typedBefore(lines, apples, inbound)).toMatchObject({ price: 11 })
  addLine(lines, scanned(apples, { price: '9' }), inbound)
  expect(lines[0]).toMatchObject({ stock: 6, price: 4.5, diy_unit: '斤' })
})

// Reading 24件 as a number would give 0, and the scan would overwrite it with 1; `addLine` returns
// false instead and leaves the text.
test('a quantity that can’t be read is left to whoever has typed it', () => {
  const lines = [line(goods(), { stock: '24件' })]
  expect([addLine(lines, scanned(goods()), inbound), lines[0]!.stock]).toEqual([false, '24件'])
})

// Warehousing keeps the difference, 7 - 5 = 2, as a number. Stocktaking keeps the line with its
// '7' untouched, since a count is no sum to subtract from. Equal quantities leave nothing in
// either.
test.each([
  ['warehousing', '7', [2]],
  ['warehousing', '5', []],
  ['stocktaking', '7', ['7']],
  ['stocktaking', '5', []],
] as const)('of a line in %s that holds %s after 5 were posted %j is left', (draft, stock, left) => {
  const { pennoro } = getGlobalStore()
  pennoro[draft] = [line(goods(), { stock })]
  takeOut([line(goods(), { stock: '5' })], { draft })
  // Read from the store again, because `takeOut` puts a new array in the place of the old one.
  expect(pennoro[draft].map(one => one.stock)).toEqual(left)
})

// Purchases have `units` false, so 500 克 become 0.5 千克 and the blank price becomes 9.90. The goods
// in 袋 isn't weighed: its unit stays, and so does its quantity as text.
test('a purchase takes the lines of a transfer over in kilograms, with the price of their goods', () => {
  const lines = [
    line(apples, { diy_unit: '克', stock: '500', buy_price: '' }),
    line(goods({ diy_unit: '袋' }), { stock: '2', buy_price: '60' }),
  ]
  takeOver(lines, purchase)
  expect(lines).toMatchObject([
    { stock: 0.5, diy_unit: '千克', buy_price: '9.90' },
    { stock: '2', diy_unit: '袋', buy_price: '60' },
  ])
  // Transfers allow the weight units, so 3 斤 stay as typed.
  const kept = [line(apples, { diy_unit: '斤', stock: '3' })]
  takeOver(kept, transfer)
  expect(kept[0]).toMatchObject({ stock: '3', diy_unit: '斤' })
})

test('totals are decimals, and what is no number counts nothing', () => {
  const lines = [
    line(goods(), { stock: '3', price: '0.1' }),
    line(apples, { stock: '1.5', price: '2', diy_unit: '斤' }),
  ]
  // `countOf` adds the bare numbers, 3 + 1.5. The amount is 3 × 0.1 + 1.5 × 2 = 3.3. `piecesOf`
  // gives the 3 pieces alone, then with 1.5 斤 as 0.75 kilograms.
  expect([countOf(lines), amountOf(lines, 'price'), piecesOf(lines)]).toEqual([4.5, 3.3, [3, 3.75]])
  expect([countOf([]), countOf([{ stock: '' }, { stock: '1.2.3' }, { stock: '0.1' }, { stock: 0.2 }])]).toEqual([
    0, 0.3,
  ])
})

// Quantities of all lines are judged before any price: in the second row the first line lacks its
// price, yet the second line's blank quantity is reported. A quantity of 0 passes, and blank
// prices matter just to kinds that have a `price`.
test.each([
  ['请添加商品', inbound, []],
  ['请填写入库数量', inbound, [{ stock: '1', price: '' }, { stock: ' ' }]],
  ['"入库数量"请填写整数', inbound, [{ stock: '1.2' }]],
  ['"入库数量"请填写数字', inbound, [{ ...apples, stock: '1.2.3' }]],
  ['请填写单件采购金额', inbound, [{ stock: '0', price: '' }]],
  ['"盘点数量"请填写整数', stocktaking, [{ stock: '-1' }]],
  ['请填写调拨数量', transfer, [{ stock: '' }]],
  ['请填写发货数量', purchase, [{ stock: '', buy_price: '' }]],
  [undefined, stocktaking, [{ stock: '0' }, { ...apples, stock: 1.5, price: '' }]],
  [undefined, breakage, [{ stock: '2', price: '' }]],
])('%s', (text, kind, typed) => {
  // A row that spreads `apples` turns the line into a weighed one, which may have decimals.
  const lines = typed.map(one => line(goods(), one))
  expect(draftFault(lines, kind)?.text).toBe(text)
})

// The same line goes through each kind, so the differences come from the kind: the name of the
// list and the fields of each entry. `toEqual` also fails on a field too many.
test('each kind sends what its endpoint takes', () => {
  const lines = [line(apples, { stock: '2', diy_unit: '斤', buy_price: '5', cost_price: '6' })]
  const body = (kind: typeof inbound, more?: object) =>
    documentBody(kind, lines, { shop_id: '' }, { remark: '早班', more: { ...more } })
  const typed = { stock: '2', remark: '', diy_unit: '斤' }
  expect(body(inbound)).toEqual({
    sub: true,
    remark: '早班',
    shop_id: '',
    stock_list: [{ id: 8, goods_id: 80, price: '9.90', ...typed }],
  })
  expect(body(outbound).stock_list).toEqual([{ id: 8, goods_id: 80, ...typed }])
  expect(body(stocktaking, { name: '林晓' })).toEqual({
    remark: '早班',
    name: '林晓',
    shop_id: '',
    goods_list: [{ id: 8, ...typed }],
  })
  // No unit is sent here, so a weight has to be in kilograms by then; `takeOver` sees to that, not
  // `documentBody`, which passes the '2' on as it is.
  expect(body(purchase, { type: 1 })).toEqual({
    remark: '早班',
    type: 1,
    stock_list: [{ goods_id: 80, stock: '2', buy_price: '5', option_id: 0, cost_price: '6' }],
  })
})

// Type 0 multiplies, 12.5 × 0.14 = 1.75; type 1 divides, 14 / 7 = 2.00. A rate of 0 gives no
// converted amount, and `toEqual` takes the absent key for undefined.
test.each([
  ['12.5', 0, '0.14', '元', '1.75美元'],
  ['14', '1', 7, '美元', '2.00元'],
  ['12.5', 0, '0', '元', undefined],
])('%s by type %s at %s', (amount, exchangerate_pennoro_type, exchangerate_rate, unit, converted) => {
  const rates = { settings_inited: true, has_exchangerate: 1, exchangerate_open: 1, exchangerate_coin: '美元' }
  const settings = { ...rates, exchangerate_rate, exchangerate_pennoro_type: exchangerate_pennoro_type as number }
  expect(purchaseAmount(amount, settings)).toEqual({ unit, converted })
  expect(purchaseAmount(amount, { ...settings, exchangerate_open: 0 })).toEqual({ unit: '元' })
  expect(purchaseAmount(amount, { ...settings, settings_inited: false })).toEqual({ unit: '' })
})

// Currency, type and converted price come from the record, so 欧元 and type 0 in the settings change
// nothing. The settings merely decide whether a second currency is shown at all.
test('a posted amount keeps the currency of its day', () => {
  const settings = {
    settings_inited: true,
    has_exchangerate: 1,
    exchangerate_open: 1,
    exchangerate_coin: '欧元',
    exchangerate_pennoro_type: 0,
  }
  const record = { exchangerate_pennoro_type: '1', exchangerate_coins: '美元', exchangerate_price: '71.40' }
  expect(postedAmount(record, settings)).toEqual({ unit: '美元', converted: '71.40元' })
  expect(postedAmount({ ...record, exchangerate_pennoro_type: '0' }, settings)).toEqual({
    unit: '元',
    converted: '71.40美元',
  })
  expect(postedAmount(record, { settings_inited: true })).toEqual({ unit: '元' })
})

// The type may be text or a number. For an order the query holds `order_id`, 6, and otherwise the
// document's own id, 5.
test('a movement opens its document, or the order that has moved the stock', () => {
  const page = (type: number | string) => movementPage({ id: 5, type, order_id: 6 })
  expect([page('4'), page(22), page(26), page(99)]).toEqual([
    { path: '/pages/order/detail', query: { id: 6 } },
    { path: '/pages/pennoro/stock/log', query: { id: 5 } },
    { path: '/pages/pennoro/stranded/log', query: { id: 5 } },
    undefined,
  ])
})

test('merchants are offered nothing between stores, and packages only where they are checked', () => {
  const titles = (viewer: Partial<Parameters<typeof inventoryMenu>[0]>) =>
    inventoryMenu({ merchant: false, stores: true, checksPackages: 1, ...viewer }).map(({ key }) => key)
  expect(titles({})).toHaveLength(9)
  expect(titles({ checksPackages: '0' })).not.toContain('inspection')
  // Either condition alone hides both entries between stores, 9 - 2 = 7.
  for (const viewer of [{ merchant: true }, { stores: false }]) expect(titles(viewer)).toHaveLength(7)
})
