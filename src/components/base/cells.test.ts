/*
 * Checks which cells survive a redraw, which typed numbers are refused, and how digits are cleaned
 * around the cursor. The redraw test hands the map from one `settle` to the next, so each list is
 * compared with the one before it. The other tests work on plain records and a plain object in
 * place of an input, so they need no DOM.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { choicesOf } from '@/utils/codes'
import { numberFault, phoneNumber, settle, takeDigits } from './cells'
import type { AnyCell, CellList, LinkCell } from './cells'

interface Goods {
  title: string
  stock: number
  type: number
}

const cellsOf = (goods: Goods, groups: object[]): CellList<Goods> => [
  { title: '名称', field: 'title', input: 'text' },
  // @ts-expect-error no such field
  { title: '名称', field: 'name', input: 'text' },
  // @ts-expect-error what is typed is a text
  { title: '库存', field: 'stock', input: 'whole' },
  goods.type === 2 && { title: '发货', field: 'type', choices: choicesOf({ 1: '自动', 2: '手动' }) },
  { title: '分组', field: 'type', choices: groups },
  { title: '规格', shown: '单规格', open: () => goods.title },
]

test('only a cell that says something else is a new one, and its functions are the newest', () => {
  const goods = { title: '苹果', stock: 1, type: 2 }
  const groups = reactive([{ id: 1, name: '新品' }])
  const draw = (list: object[], before?: Map<string, AnyCell>) => settle(cellsOf(goods, list) as AnyCell[], before)
  const first = draw(groups)
  // The title is read only inside `open`, and `same` takes any two functions as equal, so no cell
  // counts as changed.
  goods.title = '葡萄'
  const second = draw(groups, first)
  expect([...second.values()].every((cell, index) => cell === [...first.values()][index])).toBe(true)
  expect((second.get('规格/') as LinkCell).open!()).toBe('葡萄')

  // a list that looks alike now may change by itself later
  const third = draw(reactive([{ id: 1, name: '新品' }]), second)
  // `same` accepts a reactive list only if it is the identical object, so equal contents are not
  // enough here.
  expect([...third].filter(([key, cell]) => second.get(key) !== cell).map(([key]) => key)).toEqual(['分组/type'])
  goods.type = 1
  // With type 1 the condition yields `false`, which `settle` skips. A cell without a field has a
  // key that ends in the slash.
  expect([...draw(groups, third).keys()]).toEqual(['名称/title', '名称/name', '库存/stock', '分组/type', '规格/'])
})

test.each([
  ['12.50', '3', '-4'],
  ['', '3', ''],
  ['1,500', '3', '0', '"价格"请填写数字'],
  ['-5', '3', '0', '"价格"请填写数字'],
  ['1', '3.5', '0', '"件数"请填写整数'],
  ['1', '3', '1.2.3', '"库存"请填写数字'],
  ['1', '6937488728651', '0', '"件数"的数字太长，请检查'],
])('a price of %j, %j pieces and a stock of %j', (price, count, stock, fault?: string) => {
  // Only the stock is `counted`, so -4 passes there while a price of -5 does not. That also makes
  // 1.2.3 ask for a number, not a whole one.
  const cells: CellList<{ price: string; count: string; stock: string }> = [
    { title: '价格', field: 'price', input: 'decimal' },
    { title: '件数', field: 'count', input: 'whole' },
    { title: '库存', field: 'stock', input: 'whole', counted: true },
  ]
  expect(numberFault({ price, count, stock }, cells)).toBe(fault)
})

// 69374887 does stand in the record, but under `sales`; the search goes into nested records and
// compares the field's name as well.
test('a number as long as a code is taken only where it stood in the record, in this field', () => {
  const read = { goods: { sales: 69374887 }, options: [{ stock: 99999996 }] }
  const fault = (stock: string) => numberFault({ stock }, [{ title: '库存', field: 'stock', input: 'whole' }], read)
  expect(['99999996', '99999995', '69374887'].map(fault)).toEqual([
    undefined,
    '"库存"的数字太长，请检查',
    '"库存"的数字太长，请检查',
  ])
})

test.each(['159 0000 1111', '+8615900001111', '0086-159-0000-1111'])('%s is a phone number', copied => {
  expect(phoneNumber(copied)).toBe('15900001111')
})

// The bar marks the cursor. In the first row 12 digits exceed 11, and without the new 9 they equal
// the old number, so that one stays with the cursor at 3. The pasted row does not contain the old
// number, so its 12 digits are cut to 11.
test.each([
  ['a digit typed into a full number', '13116663623', '131|16663623', '9', '131|16663623'],
  ['a blank', '13116663623', '131|16663623', ' ', '131|16663623'],
  ['a digit that was missing', '1311666362', '131|1666362', '9', '1319|1666362'],
  ['a pasted number', '13116663623', '|', '+86 139 1234 5678 9', '13912345678|'],
])('%s', (_, before, around, typed, after) => {
  const [left = '', right = ''] = around.split('|')
  // The field as it is just after typing: the new text is in, and the cursor stands behind it.
  const field = { value: left + typed + right, selectionStart: left.length + typed.length, setSelectionRange }
  function setSelectionRange(place: number | null) {
    field.selectionStart = place!
  }
  const next = takeDigits(field, phoneNumber, before, 11)
  // The pasted row puts the cursor at 12 in a text of 11; a real input would limit that itself,
  // this object does not.
  const place = Math.min(field.selectionStart, next.length)
  expect([next, `${field.value.slice(0, place)}|${field.value.slice(place)}`]).toEqual([after.replace('|', ''), after])
})
