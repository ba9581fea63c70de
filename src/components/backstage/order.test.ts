// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { BackstageCalculateResult, SelectedGoodsEntry } from '@/api/backstage'
import {
  chosenAddress,
  emptyForm,
  goodsLines,
  namedLines,
  orderFault,
  readOrder,
  takePrices,
  usualDispatch,
  withdrawnText,
} from './order'
import { addEntry, attachChoices, selectionTotal } from './pick'

/**
 * `change` is spread last, so that it wins over the defaults.
 */
const attach = (id: number, change = {}) => ({
  ...{ attach_id: 1, attach_item_id: id, name: `附加${id}`, price: '1.50', total: 1, buy_total: 1 },
  ...{ increase_type: 0, multi: 1, quantity_type: 0 },
  ...change,
})
/**
 * Two units at 5.00 with a stock of 4 leave room for just two more, which the stock test relies
 * on.
 */
const entry = (change: Partial<SelectedGoodsEntry> = {}): SelectedGoodsEntry => ({
  ...{ goods_id: 7, id: 0, name: '苹果', title: '', price: '5.00', quantity: 2, total: '10.00', stock: '4' },
  ...{ has_option: '0', dispatch_mode: { express: '1', selffetch: '0', store: '0' }, attach: [] },
  ...change,
})

/**
 * `dispatch_mode` is keyed by 101, the first of `shop_ids`, because `readOrder` looks fields up by
 * that shop; `as never` gets the record past the declared type. The price 9.999 is there to be
 * rounded.
 */
const reply = (order = {}): BackstageCalculateResult => ({
  order: {
    ...{ shop_ids: [101], type: 1, member_id: 3, goods_info: [{ goods_id: 7, price: 9.999 }] },
    ...{ goods_price: '10.00', goods_attach_price: '0.00', dispatch_price: '8.00', pay_price: '18.00' },
    dispatch_mode: { 101: { express: 1 } } as never,
    ...order,
  },
  address: { province_code: 1, city_code: 2, area_code: 3, address: '某路' },
})

// `usualDispatch` compares strictly with the string '1', so three numeric flags count as off and
// give 0. Express goes before pickup, and pickup before the shop's own delivery.
test('the way to the buyer follows the first flag that is on, as the server writes it', () => {
  const way = (express: unknown, selffetch: unknown, store: unknown) =>
    usualDispatch({ dispatch_mode: { express, selffetch, store } as never })
  expect([way('1', '1', '1'), way('0', '1', '1'), way('0', '0', '1'), way(1, 1, 1)]).toEqual([1, 2, 3, 0])
})

// 9.999 becomes 999.9 cents, rounds to 1000 and is read as 10. `delivery_pay` and `card` are
// absent from the reply and turn into empty strings.
test('a priced order is read by its shop, in whole cents', () => {
  const order = readOrder(reply())
  expect(order.dispatch_mode).toEqual({ express: 1 })
  expect(order.delivery_pay).toBe('')
  expect(order.goods_info[0]!.price).toBe(10)
  expect(order.home).toMatchObject({ province_code: 1, address: '某路', card: '' })
})

// The lines carry no `option_id`, so no option matches and `lineOf` falls back to the goods id,
// trying the line at the entry's own position first: 8 for the first, 16 for the second. Goods 9
// has no line and keeps '3.00'.
test('each option of a goods takes the price of its own line', () => {
  const entries = [entry({ id: 1 }), entry({ id: 2 }), entry({ goods_id: 9, total: '3.00' })]
  takePrices(entries, [
    { goods_id: 7, price: 8 },
    { goods_id: '7', price: 16, attach: [attach(1)] },
  ])
  expect(entries.map(one => one.total)).toEqual([8, 16, '3.00'])
  expect(entries[1]!.attach).toHaveLength(1)
})

// An id without a line, such as 99, adds no name, which leaves the bare message when it is the
// only one.
test('withdrawn goods are named as the clerk knows them', () => {
  const lines = namedLines([
    { goods_id: 7, title: '苹果', option_title: '大果' },
    { goods_id: 8, title: '梨' },
  ])
  expect(withdrawnText('7,8,99', lines)).toBe('苹果/大果,梨商品已下架')
  expect(withdrawnText('99', lines)).toBe('商品已下架')
  // `total` of a line is the quantity, here 2, not the amount of 10.00.
  expect(goodsLines([entry({ title: '大果' })], true)[0]).toMatchObject({ name: '苹果/大果', option_id: 0, total: 2 })
})

// Faults come one at a time, in the order of the fields, so each case fills in one more than the
// last.
test('what has to be filled in depends on the goods and their way', () => {
  const fault = (type: number, form = {}, order = {}) =>
    orderFault(readOrder(reply({ type, ...order })), { ...emptyForm(1), ...form })
  const buyer = { buyer_name: '张三', buyer_mobile: '138' }
  const region = [{ text: '浙江省', value: '330000' }]
  expect(fault(1)).toBe('请填写收货人姓名')
  expect(fault(1, { buyer_name: '张三' })).toBe('请填写手机号')
  expect(fault(1, buyer)).toBe('请选择地区')
  expect(fault(1, { ...buyer, region })).toBe('请填写详细地址')
  // Pickup still needs name and mobile, but no region.
  expect(fault(1, { ...buyer, dispatch_type: '2' })).toBeUndefined()
  expect(fault(7)).toBeUndefined()
  // Type 2 asks for a contact only with `auto_delivery` 3, given here as a string.
  expect(fault(2, {}, { goods_info: [{ goods_id: 7, auto_delivery: '3' }] })).toBe('请填写收货人姓名')
  // A detail without a region is dropped, while the card passes through.
  expect(chosenAddress({ ...emptyForm(1), address_detail: '某路' }, 5)).toMatchObject({ address: '', card: 5 })
})

// 2 and 3 units make 5, held at the stock of 4, hence 4 × 5.00 = 20.00. Add-on 5 displaces 2,
// which shares its `attach_id` and has `multi` 0; add-on 1 may stay beside 4.
test('the same goods grows as far as its stock goes, and keeps add-ons that may stand beside the new ones', () => {
  const list = [
    entry({ attach: [attach(1, { total: 3, buy_total: 6, quantity_type: 1 }), attach(2, { attach_id: 2, multi: 0 })] }),
  ]
  addEntry(list, entry({ quantity: 3, attach: [attach(4), attach(5, { attach_id: 2, increase_type: 1 })] }))
  expect(list).toHaveLength(1)
  expect(list[0]).toMatchObject({ quantity: 4, total: '20.00' })
  // New add-ons come first, then the kept one. Counts follow the new quantity: 1 × 4 for add-on 4
  // and 3 × 4 for add-on 1, while 5, with `increase_type` 1, stays at 1.
  expect(list[0]!.attach.map(one => [one.attach_item_id, one.buy_total])).toEqual([
    [4, 4],
    [5, 1],
    [1, 12],
  ])
  // Another option id makes a row of its own, though the goods id is the same.
  addEntry(list, entry({ id: 3 }))
  expect(list).toHaveLength(2)
})

test('add-ons are charged for each unit unless their group says otherwise', () => {
  const items = [{ id: 1, name: '冰袋', price: '1.50' }]
  const groups = [
    { id: 1, attach_id: 1, name: '保鲜', items, increase_type: '0' },
    { id: 2, attach_id: 2, name: '包装', items, increase_type: 1 },
  ]
  const picks = [1, 2].map(attach_id => ({ attach_id, attach_item_id: 1, total: 2 }))
  // Two picked for 3 units: 2 × 3 = 6 in the first group, a flat 2 in the second, whose
  // `increase_type` is 1.
  expect(attachChoices(groups, picks, 3).map(one => one.buy_total)).toEqual([6, 2])
  // 10.00 for the goods plus 2 × 1.50 for the add-on.
  expect(selectionTotal([entry({ attach: [attach(1, { buy_total: 2 })] })])).toBe('13.00')
})
