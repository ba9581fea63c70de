/*
 * Posts stock documents and reads them back. A document is not stored as a whole: its quantities
 * are the shop's movements that carry its id, while remarks, prices and the exchange rate lie in
 * shop.papers under the same id. Posting checks all lines first, then changes the shelves and
 * files the paper. Lists and details join both halves again through the row id, so the two must
 * keep the same keys.
 */
import {
  getDeliveryList,
  getStockDetail,
  getStockList,
  setStockAdd,
  setStockBreakage,
  setStockDelivery,
} from '../../src/api/pennoro'
import type { StockDocumentLine } from '../../src/api/pennoro'
import { isWeighed } from '../goods/goods'
import { changeStock, exact, isOutgoing, moved } from '../goods/stock'
import type { Movement } from '../goods/stock'
import { keepOwn } from '../goods/store'
import { holderOf } from '../merch/merchants'
import { money, moment } from '../random'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import {
  costOf,
  describe,
  findShelved,
  isNamed,
  isWithin,
  movementNames,
  numberOf,
  ownerQuery,
  quantityOf,
  shelfIndex,
  warehouseOf,
} from './stock'
import type { Shelved } from './stock'

/** What a document says beyond what it has moved. */
interface Paper {
  remark: string
  /**
   * Keyed by the id of the stock row, not of the movement; price is for one unit as the shelf
   * counts it, paid is for the whole line. Both are set on inbound documents alone.
   */
  lines: Record<number, { remark: string; price?: string; paid?: number }>
  /** the second currency on that day */
  rate?: { type: number; coin: string; rate: number }
}

declare module '../shop' {
  interface Shop {
    /** by the id of their document */
    papers: Record<number, Paper>
  }
}

/** The movements of one document and one kind. */
interface Document {
  id: number
  type: number
  moves: (Movement & Shelved)[]
}

/** What documents have moved on a holder's shelves, the newest first. */
export function documentsOf(shop: Shop, holder: number, fits: (type: number) => boolean): Document[] {
  // The index also holds deleted goods, so their documents stay listed.
  const shelves = shelfIndex(shop)
  const found = new Map<string, Document>()
  // toReversed copies, so shop.movements keeps its order. The map keeps the order of insertion,
  // which puts a document where its latest movement is met.
  for (const move of shop.movements.toReversed()) {
    const { document_id: id, type } = move
    const shelved = shelves.get(move.row_id)
    // Changes made without a document have no id and are passed over here.
    if (!id || !fits(type) || shelved?.row.holder !== holder) continue
    // One id that has moved stock under two types yields two entries.
    const key = `${id}/${type}`
    const document = found.get(key) ?? { id, type, moves: [] }
    document.moves.push({ ...move, ...shelved })
    found.set(key, document)
  }
  return [...found.values()]
}

const total = (moves: Document['moves'], each: (move: Document['moves'][number]) => number) =>
  exact(moves.reduce((sum, move) => sum + each(move), 0))

function summary({ papers }: Shop, { id, type, moves }: Document) {
  // The moves must not be empty: number, name, time and order are taken from the first.
  // documentsOf creates an entry only together with a move, and detail refuses when it finds none.
  const [first] = moves
  // Some movements have a document id but no paper, such as the return that precedes a disposal;
  // what was paid then sums to 0.
  const lines: Paper['lines'] = papers[id]?.lines ?? {}
  // Outgoing changes are negative, so a change of -5 counts as 5 in the totals.
  const size = ({ change }: Movement) => Math.abs(change)
  return {
    ...{ id, type, stock_no: numberOf(first!), type_text: movementNames[type] ?? '' },
    goods_count: moves.length,
    goods_num: total(moves, move => (isWeighed(move.goods) ? 0 : size(move))),
    goods_weight: total(moves, move => (isWeighed(move.goods) ? size(move) : 0)),
    cost_price: money(total(moves, move => size(move) * costOf(move))),
    buyer_price: money(Object.values(lines).reduce((sum, { paid = 0 }) => sum + paid, 0)),
    name: first!.manage_name,
    create_time: first!.create_time,
    order_id: first!.order_id,
  }
}

/** One page of documents, with the names of their kinds. */
export function documentList(call: Call, fits: (type: number) => boolean) {
  const { shop, query } = call
  // An empty search is part of any number, so it narrows nothing.
  const wanted = text(query.stock_no).trim()
  const type = text(query.type)
  const found = documentsOf(shop, holderOf(call), one => fits(one) && (!type || type === text(one))).filter(
    ({ moves: [first] }) =>
      isWithin(first!.create_time, query) && (numberOf(first!).includes(wanted) || first!.manage_name.includes(wanted)),
  )
  // The page is cut before summaries are made, so totals are computed for the shown documents
  // alone.
  const page = rows(found, query)
  // Number('0') is falsy, which drops the opening stock; 99 is dropped by name, and the rest must
  // pass the same test as the list.
  const names = Object.entries(movementNames).filter(([code]) => Number(code) && code !== '99' && fits(Number(code)))
  return { ...page, list: page.list.map(one => summary(shop, one)), type_list: Object.fromEntries(names) }
}

/**
 * A type other than 0 divides and 0 multiplies: 100 at a rate of 8 becomes 12.5 or 800. Without a
 * rate the empty object adds no fields where it is spread.
 */
function converted(rate: Paper['rate'], amount: number) {
  if (!rate) return {}
  return {
    exchangerate_pennoro_type: String(rate.type),
    exchangerate_coins: rate.coin,
    exchangerate_price: money(rate.type ? amount / rate.rate : amount * rate.rate),
  }
}

function detail(call: Call) {
  const { shop, query } = call
  const id = number(query.id)
  const shelves = shelfIndex(shop)
  const moves = shop.movements.flatMap(move => {
    const shelved = shelves.get(move.row_id)
    return move.document_id === id && shelved ? [{ ...move, ...shelved }] : []
  })
  const [first] = moves
  // The code below uses first as present, so it relies on refuse not returning.
  if (!first) refuse('单据不存在')
  const { holder } = first.row
  // Called for its permission check alone; the result is dropped. The holder comes from the shelf
  // that was moved, not from the query, so a caller cannot name another one.
  holderOf({ ...call, query: ownerQuery(shop, holder) })
  // The rate is the one filed with the document, so later changes of the settings leave old
  // documents as they were.
  const { remark = '', lines = {}, rate } = shop.papers[id] ?? {}
  // Totals cover all moves of the document; the keywords below narrow just the listed lines.
  const info = summary(shop, { id, type: first.type, moves })
  const page = rows(
    moves.filter(move => isNamed(move, query.keywords)),
    query,
  )
  return {
    info: {
      ...info,
      ...{ remark, warehouse: warehouseOf(shop, holder) },
      ...converted(rate, Number(info.buyer_price)),
    },
    ...page,
    list: page.list.map((move): StockDocumentLine => {
      const line = lines[move.row_id]
      return {
        ...describe(call, move),
        id: move.id,
        change_stock: Math.abs(move.change),
        remark: line?.remark ?? '',
        price: line?.price ?? '',
        ...converted(rate, Number(line?.price ?? 0)),
        order_id: move.order_id,
        order_no: shop.orders.find(({ id }) => id === move.order_id)?.order_no,
      }
    }),
  }
}

/** A line as it was sent. */
export type Typed = Partial<Record<'id' | 'stock' | 'diy_unit' | 'price' | 'remark', unknown>>

/** Moves all that a document says, or nothing. */
export function postDocument(shop: Shop, holder: number, type: number, typed: Typed[], remark = '', time = moment()) {
  if (!typed.length) refuse('请添加商品')
  const find = findShelved(shop, holder)
  // Every line is resolved and converted before anything moves, so a bad last line cannot leave
  // the earlier ones posted. A row of another holder, an unreadable quantity and 0 are all refused
  // here.
  const lines = typed.map(line => {
    const shelved = find(line.id)
    const units = quantityOf(shelved.goods, line.stock, line.diy_unit)
    if (!units) refuse(`“${shelved.goods.title}”的数量需大于0`)
    return { ...line, ...shelved, units }
  })
  // Units are summed by row, since two lines may take from the same one: with 10 for sale, lines
  // of 10 and 1 make 11 and are refused, though each alone would pass.
  const taken = new Map<Shelved['row'], number>()
  for (const { row, units } of lines) taken.set(row, exact((taken.get(row) ?? 0) + units))
  const outgoing = isOutgoing(type)
  if (outgoing)
    for (const { row, goods } of lines)
      if (taken.get(row)! > row.sale_stock) refuse(`“${goods.title}”库存不足，可出库 ${row.sale_stock}`)

  // Taken after the last check, so a refused document uses up no id.
  const document_id = shop.nextId()
  const { has_exchangerate, exchangerate_pennoro_type, exchangerate_coin = '', exchangerate_rate } = shop.settings
  const paper: Paper = { remark, lines: {} }
  if (has_exchangerate)
    paper.rate = { type: Number(exchangerate_pennoro_type), coin: exchangerate_coin, rate: Number(exchangerate_rate) }
  // Undefined for the main shop and for merchants, who skip the keepOwn step below.
  const store = shop.stores.find(({ id }) => id === holder)
  for (const line of lines) {
    const { goods, row, units } = line
    const bought = type === moved.inbound
    if (store && bought) keepOwn(store, goods)
    changeStock(shop, row, outgoing ? -units : units, { type, document_id, time })
    // What was paid follows the quantity as typed, not as converted; this typed hides the
    // parameter of the same name.
    const [typed, paid] = [number(line.stock), number(line.price) * number(line.stock)]
    // it may have been bought by another unit than the shelves count
    const price = units === typed ? text(line.price) : money(paid / units)
    paper.lines[row.id] = { remark: text(line.remark), ...(bought && { price, paid }) }
  }
  shop.papers[document_id] = paper
  return document_id
}

/**
 * The type is fixed by the route, not by the request. A missing list becomes an empty one, which
 * postDocument refuses.
 */
const post = (type: number) => (call: Call) => {
  const { shop, query } = call
  postDocument(shop, holderOf(call), type, (query.stock_list ?? []) as Typed[], text(query.remark))
}

/**
 * The first list takes the types below moved.sold except the opening stock, so it depends on the
 * numeric order of the type codes.
 */
export const documents: Area = {
  seed(shop) {
    // postDocument writes into this object, so it must exist before any seed posts a document.
    shop.papers = {}
  },
  routes: [
    answers(getStockList, call => documentList(call, type => type !== moved.opening && type < moved.sold)),
    answers(getDeliveryList, call => documentList(call, isOutgoing)),
    answers(getStockDetail, detail),
    answers(setStockAdd, post(moved.inbound)),
    answers(setStockDelivery, post(moved.outbound)),
    answers(setStockBreakage, post(moved.breakage)),
  ],
}
