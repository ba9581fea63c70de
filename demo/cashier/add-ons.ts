import type { CashierAddOnGroup, CashierAddOnItem } from '../../src/api/cashier'
import type { Goods } from '../goods/goods'
import { find, number, refuse, text } from '../routes'
import type { StatementLine } from './till'

type Chosen = StatementLine['add_ons'][number]

const item = (attach_id: number, id: number, name: string, price: string, change: Partial<CashierAddOnItem> = {}) => ({
  ...{ id, attach_id, name, price },
  stock: 99,
  stock_type: 1,
  ...change,
})

const group = (
  attach_id: number,
  name: string,
  items: CashierAddOnItem[],
  change: Partial<CashierAddOnGroup> = {},
) => ({
  id: attach_id,
  ...{ attach_id, name, items },
  must: 0,
  status: 1,
  multi: 0,
  quantity_type: 0,
  attach_item_id: 0,
  ...change,
})

/** What a drink takes: a sweetness that has to be chosen, and toppings by the piece. */
export const drinkAddOns: CashierAddOnGroup[] = [
  group(31, '甜度', [item(31, 311, '标准糖', '0.00'), item(31, 312, '少糖', '0.00'), item(31, 313, '无糖', '0.00')], {
    must: 1,
  }),
  group(
    32,
    '加料',
    [
      item(32, 321, '珍珠', '2.00'),
      item(32, 322, '椰果', '2.50', { stock: 2, stock_type: 0 }),
      item(32, 323, '奶盖', '4.00', { stock: 0, stock_type: 0 }),
    ],
    { multi: 1, quantity_type: 1 },
  ),
]

/** A cake comes in a box unless the customer wants none. */
export const cakeAddOns: CashierAddOnGroup[] = [
  group(33, '包装', [item(33, 331, '手提盒', '3.00'), item(33, 332, '礼盒', '12.00')], { attach_item_id: 331 }),
]

/** The groups of a goods, as its form keeps them. What the form doesn't say is at rest. */
export const addOnsOf = (goods: Goods): CashierAddOnGroup[] =>
  ((goods.more.additional_specs ?? []) as Partial<CashierAddOnGroup & { id: number }>[]).map(one => {
    const id = number(one.attach_id) || number(one.id)
    return group(
      id,
      text(one.name),
      (one.items ?? []).map(own => item(id, number(own.id), own.name, own.price, own)),
      { ...one, attach_id: id },
    )
  })

export function addOnOf(goods: Goods, { attach_id, attach_item_id }: Omit<Chosen, 'total'>): CashierAddOnItem {
  const group = addOnsOf(goods).find(one => text(one.attach_id) === text(attach_id))
  return find(group?.items ?? [], attach_item_id, '附加项已变更，请重新选择')
}

/** Reads what was chosen with a goods, and refuses what its groups don't allow. */
export function readAddOns(goods: Goods, value: unknown): Chosen[] {
  const chosen = (Array.isArray(value) ? value : []).map((one: Chosen) => ({
    attach_id: number(one.attach_id),
    attach_item_id: number(one.attach_item_id),
    total: Math.max(1, Math.floor(number(one.total, 1))),
  }))
  for (const one of chosen) {
    const { name, stock, stock_type } = addOnOf(goods, one)
    if (!number(stock_type) && one.total > number(stock)) refuse(`${name}库存不足`)
  }
  for (const { attach_id, name, must, status } of addOnsOf(goods))
    if (number(must) && number(status) && !chosen.some(one => one.attach_id === attach_id)) refuse(`请选择${name}`)
  return chosen
}

/** Adds what was chosen with more units of the same goods. */
export function mergeAddOns(held: Chosen[], more: Chosen[]): Chosen[] {
  const sum = held.map(one => ({ ...one }))
  for (const one of more) {
    const same = sum.find(other => other.attach_item_id === one.attach_item_id && other.attach_id === one.attach_id)
    if (same) same.total += one.total
    else sum.push(one)
  }
  return sum
}
