import type { SettleOptions } from '../../src/api/cashier'
import type { Goods } from '../goods/goods'
import { inStore } from '../goods/store'
import type { Member } from '../member/member'
import { find, number, refuse, text } from '../routes'
import type { Call } from '../routes'
import type { Shop, Store } from '../shop'
import { addOnsOf } from './add-ons'

export interface StatementLine {
  /** of a collection line an id of its own */
  goods_id: number
  /** 0 where the goods has none */
  option_id: number
  total: number
  /** a price that the cashier has set for one unit; of a collection line the amount */
  own_price: string
  add_ons: { attach_id: number; attach_item_id: number; total: number }[]
  /** of goods sold by weight: what each of the units weighs */
  weights?: number[]
  /** only an amount, without goods */
  collection?: { remark: string }
}

export interface Statement {
  no: string
  lines: StatementLine[]
  /** what the settlement has chosen; gone when the statement is shown again */
  options: Partial<SettleOptions>
  /** the member has shown the code that lets the counter spend the member's assets */
  verified: boolean
  guide_id: string
  remark: string
}

export interface Held extends Statement {
  member_id: number
  held_time: string
}

/** What one person has open at the counter of a shop or a store, on all of that person's phones. */
export interface Till {
  uid: number
  /** 0 is the shop itself */
  store_id: number
  /** 0 is a walk-in customer */
  member_id: number
  sale: Statement
  /** goods that are used up in times or days are settled by themselves */
  service: Statement
  held: Held[]
}

declare module '../shop' {
  interface Shop {
    tills: Till[]
  }
}

export const newStatement = (shop: Shop): Statement => ({
  no: `JS${shop.nextId()}`,
  lines: [],
  options: {},
  verified: false,
  guide_id: '',
  remark: '',
})

export type AtTill = Pick<Call, 'shop' | 'account'> & Partial<Pick<Call, 'query' | 'store'>>

/** Its goods, its option and its add-ons are still as they were when it was taken. */
function isOffered({ goods }: Shop, { goods_id, option_id, add_ons, collection }: StatementLine) {
  if (collection) return true
  const known = goods.find(({ id }) => id === goods_id)
  if (!known || (option_id ? !known.options.some(({ id }) => id === option_id) : known.options.length)) return false
  const items = addOnsOf(known).flatMap(group => group.items.map(({ id }) => number(id)))
  return add_ons.every(({ attach_item_id }) => items.includes(attach_item_id))
}

/** What can't be sold any more has left the statements: one such line would keep all others from being counted. */
export function tillOf({ shop, account: { uid }, store }: AtTill): Till {
  const store_id = store?.id ?? 0
  const open = shop.tills.find(till => till.uid === uid && till.store_id === store_id)
  if (open) {
    for (const one of [open.sale, open.service, ...open.held])
      one.lines = one.lines.filter(line => isOffered(shop, line))
    open.held = open.held.filter(({ lines }) => lines.length)
    return open
  }
  const till = { uid, store_id, member_id: 0, sale: newStatement(shop), service: newStatement(shop), held: [] }
  shop.tills.push(till)
  return till
}

/** The statement that a call is about: the service one where it names a type of goods. */
export const statementOf = (call: AtTill): Statement =>
  tillOf(call)[text(call.query?.order_checkstand_type) ? 'service' : 'sale']

/** Nobody at the counter is a walk-in customer. */
export const memberOf = ({ members }: Shop, { member_id }: Pick<Till, 'member_id'>): Member | undefined =>
  members.find(member => member.id === member_id)

export function bindMember(till: Till, member_id: number) {
  if (till.member_id === member_id) return
  till.member_id = member_id
  till.sale.verified = till.service.verified = false
}

export const serviceType = 7

/** Goods as the counter sells them; a store has prices and a stock of its own. */
export function sold(shop: Shop, store: Store | undefined, goods_id: unknown, option_id: unknown) {
  const known = find(shop.goods, goods_id, '商品不存在或已被删除')
  const goods = store ? inStore(store, known).goods : known
  const option = number(option_id) ? find(goods.options, option_id, '商品规格不存在，请重新选择') : undefined
  return { goods, option }
}

/** What is still on sale, and as much as is left, whoever holds the rest. */
export function checkStock(
  { shop, store }: AtTill,
  { goods_id, option_id, total, weights, collection }: StatementLine,
) {
  if (collection) return
  const { goods, option } = sold(shop, store, goods_id, option_id)
  if (!atCounter(goods)) refuse(`${goods.title}已下架`)
  const { stock } = option ?? goods
  const wanted = weights?.reduce((sum, weight) => sum + weight, 0) ?? total
  if (wanted > stock) refuse(`${goods.title}库存不足，仅剩${stock}${goods.unit}`)
}

/** On sale, and of a kind that can be handed over at a counter; merchants sell their own. */
export const atCounter = ({ type, status, merch, wholesale }: Goods) =>
  [1, 18, 22, serviceType].includes(type) && [1, 2].includes(status) && !merch && !wholesale

export const unitOf = (value: unknown) => {
  const units = number(value, NaN)
  return Number.isInteger(units) && units > 0 ? units : refuse('请输入正确的数量')
}
