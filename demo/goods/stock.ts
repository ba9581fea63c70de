import { goodsKind } from '../../src/api/order-codes'
import { movementType } from '../../src/api/pennoro'
import { moment } from '../random'
import type { Shop } from '../shop'
import type { Goods } from './goods'

/** What a holder has of a goods, or of one of its options: pieces, or kilograms of what is sold by weight. */
export interface StockRow {
  id: number
  goods_id: number
  /** 0 where the goods has none */
  option_id: number
  /** 0 is the shop itself; else a store's or a merchant's id */
  holder: number
  /** on the shelves */
  real_stock: number
  /** of these, what no order has claimed */
  sale_stock: number
}

/** Why stock has moved: beside the app's own reasons, the opening of the books and a number that was typed over. */
export const moved = { ...movementType, opening: 0, edited: 99 } as const
/** Whether goods went away by it. */
export const isOutgoing = (type: number) => type >= moved.sold && type < moved.edited

/** What has changed a row's real stock. Those of one row add up to it. */
export interface Movement {
  id: number
  row_id: number
  /** one of `moved` */
  type: number
  /** the order, and the document in which all that moved together stands */
  order_id?: number
  document_id?: number
  /** below zero it took something away */
  change: number
  old_stock: number
  new_stock: number
  manage_name: string
  create_time: string
}

export type Cause = Pick<Movement, 'type' | 'order_id' | 'document_id'> & { time?: string }

declare module '../shop' {
  interface Shop {
    /** oldest first */
    movements: Movement[]
    /** who makes the call that is being answered */
    operator?: string
  }
}
declare module './goods' {
  interface Goods {
    /** of every holder; a service has none */
    stockRows: StockRow[]
  }
}

/** Things that lie on a shelf: sold by the piece, in bulk, or by weight. */
const kept: number[] = [goodsKind.physical, goodsKind.wholesale, goodsKind.weighed, goodsKind.waterTicket]

/** Quantities are decimals where something is weighed. */
export const exact = (quantity: number) => Math.round(quantity * 1000) / 1000

/** Any goods that the shop has ever had. */
export const goodsEver = ({ goods, deletedGoods }: Shop, id: number) =>
  goods.find(one => one.id === id) ?? deletedGoods.find(one => one.id === id)

/** Who sells it: the shop itself, a merchant, or a store that has made it. */
export const ownerOf = ({ merch, store_id }: Goods) => merch?.shop_id ?? store_id ?? 0

/** What a holder has of a goods: made when it is first asked for, and never of what lies on no shelf. */
export function rowOf(shop: Shop, goods: Goods, option_id = 0, holder = ownerOf(goods)): StockRow | undefined {
  const known = goods.stockRows.find(row => row.option_id === option_id && row.holder === holder)
  if (known || !kept.includes(goods.type)) return known
  const row = { id: shop.nextId(), goods_id: goods.id, option_id, holder, real_stock: 0, sale_stock: 0 }
  goods.stockRows.push(row)
  return row
}

/** Adds to what a goods has to sell. */
export function offer(goods: Goods, option_id: number, units: number) {
  const option = goods.options.find(one => one.id === option_id)
  goods.stock = exact(goods.stock + units)
  if (option) option.stock = exact(option.stock + units)
}

function move(shop: Shop, row: StockRow, real: number, { time = moment(), ...cause }: Cause, sale: number) {
  const { id: row_id, real_stock: old_stock } = row
  row.real_stock = exact(old_stock + real)
  row.sale_stock = exact(row.sale_stock + sale)
  if (!real) return
  const who = { manage_name: shop.operator ?? '系统', create_time: time }
  const id = shop.movements.length + 1
  shop.movements.push({ id, row_id, ...cause, change: real, old_stock, new_stock: row.real_stock, ...who })
}

/**
 * Adds to a row's stock, or takes from it. Every change comes through here: what an owner has to sell stands with the
 * goods and the option too.
 */
export function changeStock(shop: Shop, row: StockRow, real: number, cause: Cause, sale = real) {
  move(shop, row, real, cause, sale)
  const goods = goodsEver(shop, row.goods_id)
  if (goods && row.holder === ownerOf(goods)) offer(goods, row.option_id, sale)
}

/** After something has written a goods' own stock, as its form does: the owner's rows follow. */
export function levelStock(shop: Shop, goods: Goods, cause: Cause = { type: moved.edited }) {
  const left = new Map(goods.options.length ? goods.options.map(({ id, stock }) => [id, stock]) : [[0, goods.stock]])
  for (const option_id of left.keys()) rowOf(shop, goods, option_id)
  for (const row of goods.stockRows.filter(one => one.holder === ownerOf(goods))) {
    const change = exact((left.get(row.option_id) ?? 0) - row.sale_stock)
    move(shop, row, change, cause, change)
  }
}
