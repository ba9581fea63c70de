/*
 * Checks the rules for choosing a goods' options and add-ons, on small goods built here. Options
 * are found by the ids of their items, joined with commas in the order of the specs, and '' stands
 * for a spec without a choice yet. Add-ons are kept as a list of chosen entries, which `toggle`
 * and `step` answer anew, so one result can be the start of the next call.
 */
import { expect, test } from 'vitest'
import type { CashierGoodsDetail } from '@/api/cashier'
import { disabledItems, hiddenItems, isRefused, matchOf, step, toggle } from './choice'

/** Two specs, a and b; `soldOut` names choices without stock, `hidden` those that are not offered. */
function goods(names: string[][], soldOut: string[] = [], hidden: string[] = []): CashierGoodsDetail {
  // Each item lists the full keys of the hidden options in which it takes part, so 'a1,b3' is
  // noted at both a1 and b3.
  const specs = names.map((items, at) => ({
    title: `规格${at}`,
    items: items.map(id => ({ id, title: id, hidden_option: hidden.filter(one => one.split(',').includes(id)) })),
  }))
  // Builds every combination, the last spec changing fastest: a1,b1, then a1,b2, a2,b1 and a2,b2.
  // The empty key to start from keeps a comma from leading.
  const all = names.reduce<string[]>(
    (keys, items) => keys.flatMap(key => items.map(id => (key ? `${key},${id}` : id))),
    [''],
  )
  // Ids count from 1 in that order, which makes a2,b2 number 4. Stock comes as a string or a
  // number, so both forms are covered.
  const option = all.map((key, at) => ({
    id: at + 1,
    specs: key,
    stock: soldOut.includes(key) ? '0' : 5,
    price: '1.00',
  }))
  return { id: 1, title: '', thumb: '', stock: 5, has_option: '1', price: '1.00', specs, option }
}

test('an item without stock is refused, alone or beside what is chosen', () => {
  const colours = goods([['red', 'blue']], ['red'])
  expect([isRefused(colours, [''], 'red'), isRefused(colours, [''], 'blue')]).toEqual([true, false])

  const two = goods(
    [
      ['a1', 'a2'],
      ['b1', 'b2'],
    ],
    ['a1,b2', 'a2,b1'],
  )
  expect(disabledItems(two, ['a1', ''])).toEqual(['b2'])
  // Each item is tried in its own spec against the choice in the other: a2 fails beside b1, and b2
  // fails beside a1.
  expect(disabledItems(two, ['a1', 'b1'])).toEqual(['a2', 'b2'])
  expect(matchOf(two, ['a2', 'b2'])?.id).toBe(4)
})

test('what is not offered with the choice disappears', () => {
  const two = goods(
    [
      ['a1', 'a2'],
      ['b1', 'b3'],
    ],
    [],
    ['a1,b3'],
  )
  // Nothing is hidden before a choice. With a1 chosen b3 goes, and it stays away when b1 is chosen
  // beside it.
  expect([hiddenItems(two, ['', '']), hiddenItems(two, ['a1', '']), hiddenItems(two, ['a1', 'b1'])]).toEqual([
    [],
    ['b3'],
    ['b3'],
  ])
  // With a single spec the key is the item itself, so it is hidden whatever is chosen.
  expect(hiddenItems(goods([['red', 'blue']], [], ['blue']), ['red'])).toEqual(['blue'])
})

const item = (id: number, stock: number, stock_type = 0, more = {}) => ({
  id,
  attach_id: 9,
  name: '',
  price: '1',
  stock,
  stock_type,
  ...more,
})
const group = (multi: number) => ({
  attach_id: 9,
  name: '',
  must: 0,
  status: 1,
  multi,
  quantity_type: 1,
  attach_item_id: 0,
  items: [],
})

test('add-ons are taken within their stock, one or several of a group', () => {
  // The first has 2 in stock and starts with 2 by `select_num`, the second has 1, and the third
  // has none.
  const [a, b, none] = [item(1, 2, 0, { select: 1, select_num: 2 }), item(2, 1), item(3, 0)]
  expect(toggle([], group(0), none)).toEqual([])
  const chosen = toggle([], group(0), a)
  expect(chosen).toEqual([{ attach_id: 9, attach_item_id: 1, total: 2 }])
  // With `multi` 0 the new item takes the place of the old one; with 1 both stay.
  expect(toggle(chosen, group(0), b).map(one => one.attach_item_id)).toEqual([2])
  expect(toggle(chosen, group(1), b).map(one => one.attach_item_id)).toEqual([1, 2])
  // Toggling an item that is already chosen takes it out.
  expect(toggle(chosen, group(0), a)).toEqual([])

  // a step takes the item first, and says so when there are no more
  expect(step([], group(1), b, 1)).toEqual({ chosen: [{ attach_id: 9, attach_item_id: 2, total: 1 }], short: true })
  // A `stock_type` of 1 isn't held back by a stock of 0: the item is taken with 1, and the step
  // makes it 2.
  expect(step([], group(1), item(4, 0, 1), 1)).toEqual({
    chosen: [{ attach_id: 9, attach_item_id: 4, total: 2 }],
    short: false,
  })
  // What can't be taken in the first place leaves the choice empty and isn't reported as short.
  expect(step([], group(1), none, 1)).toEqual({ chosen: [], short: false })
  expect(step(chosen, group(1), a, -1).chosen[0]!.total).toBe(1)
})
