import { changeStock, exact, goodsEver, levelStock, moved, offer, ownerOf, rowOf } from '../goods/stock'
import type { StockRow } from '../goods/stock'
import { keepsOwn } from '../goods/store'
import { isWeighed } from '../goods/goods'
import type { Goods } from '../goods/goods'
import { refuse } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { follow } from './order'
import type { Order, OrderLine, Package } from './order'

declare module './order' {
  interface OrderLine {
    /** what the books have noted of the line: taken from what can be sold, and from the shelves */
    claimed?: number
    gone?: number
    /** whose shelf it is taken from */
    holder?: number
  }
  interface Package {
    /** somebody has compared its content with the order, and it has left */
    checked?: boolean
  }
}

/** Units as the shelves count them: what is sold by weight in kilograms. */
export const amountOf = (line: OrderLine, units: number) => (isWeighed(line) ? units * Number(line.weight) : units)

/** What reached the buyer with some units of a line: of what is weighed it may have been less than was ordered. */
export function reachedWith(line: OrderLine, units: number) {
  const { total, can_send_count, unsent = 0, replaced = 0, weight_send = 0 } = line
  if (!isWeighed(line)) return units
  return exact((units * (weight_send + amountOf(line, replaced))) / (total - can_send_count - unsent + replaced))
}

/** Packed and still in the house: where parcels are checked, they leave with their check. */
export const isAtDoor = ({ apps }: Shop, { status }: Order, { express_sn, checked }: Package) =>
  !!apps.pennoro && !!express_sn && !checked && (status === '1' || status === '2')

/**
 * What a line takes from the stock in the order's state. Paying claims it; sending or handing over takes it from the
 * shelves; closing, a refund before it was sent and a recalled parcel give it back.
 */
export function heldBy(shop: Shop, order: Order, line: OrderLine) {
  const { status, packages } = order
  if (status === '0') return { claimed: 0, gone: 0 }
  const { id, total, can_send_count: waiting, unsent = 0, replaced = 0 } = line
  const sent = isWeighed(line) ? (line.weight_send ?? 0) : total - waiting - unsent
  const packed = packages
    .filter(one => isAtDoor(shop, order, one))
    .reduce((sum, one) => sum + (one.order_goods_weight[id] ?? amountOf(line, one.order_goods_ids[id] ?? 0)), 0)
  const left = sent + amountOf(line, replaced)
  const claimed = status === '-1' ? left : left + amountOf(line, waiting)
  return { claimed: exact(claimed), gone: exact(left - packed) }
}

/**
 * Whose shelf a line is taken from, and goes back to: a store's where it keeps a stock of its own, else that of the
 * goods' owner.
 */
export function shelfOf(shop: Shop, { store_id }: Order, line: OrderLine, goods: Goods) {
  if (line.holder !== undefined) return line.holder
  const store = shop.stores.find(one => one.id === store_id)
  return store && keepsOwn(store, goods) ? store.id : ownerOf(goods)
}

/** Refuses an order that would claim more than there is where it is taken from. */
export function checkShelves(shop: Shop, order: Order, lines = order.order_goods) {
  const left = new Map<object, number>()
  for (const line of lines) {
    const goods = goodsEver(shop, line.goods_id)
    if (!goods) continue
    const holder = shelfOf(shop, order, line, goods)
    const row = holder === ownerOf(goods) ? undefined : rowOf(shop, goods, line.option_id, holder)
    const shelf = row ?? goods.options.find(({ id }) => id === line.option_id) ?? goods
    const stock = left.get(shelf) ?? ('sale_stock' in shelf ? shelf.sale_stock : shelf.stock)
    const units = amountOf(line, line.total)
    if (units > stock) refuse(`${line.title}库存不足，仅剩${stock}${goods.unit}`)
    left.set(shelf, exact(stock - units))
  }
}

/** Books what the order's state takes beyond what is noted, or gives back. */
export function bookStock(shop: Shop, order: Order, time?: string) {
  // the past is booked in one go, when all goods are there
  if (!shop.movements) return
  let document_id: number | undefined
  for (const line of order.order_goods) {
    const { claimed, gone } = heldBy(shop, order, line)
    const [sale, real] = [exact((line.claimed ?? 0) - claimed), exact((line.gone ?? 0) - gone)]
    const goods = goodsEver(shop, line.goods_id)
    if (goods && claimed && !line.claimed) goods.sales += line.total
    Object.assign(line, { claimed, gone })
    if (!goods || !(sale || real)) continue
    const row = rowOf(shop, goods, line.option_id, (line.holder = shelfOf(shop, order, line, goods)))
    if (real) document_id ??= shop.nextId()
    if (row)
      changeStock(
        shop,
        row,
        real,
        { type: real < 0 ? moved.sold : moved.orderReturn, order_id: order.id, document_id, time },
        sale,
      )
    else offer(goods, line.option_id, sale)
  }
}

type Hear = (order: Order) => void
const hearers = new WeakMap<Shop, Hear[]>()

/** Has somebody hear of each order of a shop that is paid from now on. */
export const onPaid = (shop: Shop, hear: Hear) => void hearers.set(shop, [...(hearers.get(shop) ?? []), hear])

/**
 * The only way into the shop's orders: at its place by time. From then on the stock follows the order's state, and who
 * waits for orders hears of it once it is paid.
 */
export function enterOrder(shop: Shop, order: Order): Order {
  const place = shop.orders.findIndex(one => one.create_time <= order.create_time)
  shop.orders.splice(place < 0 ? shop.orders.length : place, 0, order)
  let told = false
  const heed = () => {
    bookStock(shop, order)
    if (told || !order.pay_time) return
    told = true
    // what was paid before the books were opened is no news
    if (shop.movements) hearers.get(shop)?.forEach(hear => hear(order))
  }
  follow(order, heed)
  heed()
  return order
}

const choices = ({ options }: Goods) => (options.length ? options.map(({ id }) => id) : [0])
const movedAt = ({ send_time, finish_time, pay_time, create_time }: Order) =>
  send_time || finish_time || pay_time || create_time

/** Opens the books with what lay on the shelves before the past orders, and books these one after the other. */
export const books: Area = {
  seed(shop) {
    shop.movements = []
    const past = shop.orders.toSorted((one, other) => movedAt(one).localeCompare(movedAt(other)))
    const shares = shop.goods
      .filter(goods => !ownerOf(goods))
      .flatMap(goods =>
        shop.stores.flatMap((store, at) =>
          choices(goods).flatMap(option_id => {
            const row = rowOf(shop, goods, option_id, store.id)
            const { stock } = goods.options.find(one => one.id === option_id) ?? goods
            return row ? { row, share: Math.floor(stock / (at + 2)) } : []
          }),
        ),
      )

    const taken = new Map<StockRow, number>()
    for (const order of past)
      for (const line of order.order_goods) {
        const goods = goodsEver(shop, line.goods_id)
        if (!goods) continue
        const { claimed } = heldBy(shop, order, line)
        const holder = shelfOf(shop, order, line, goods)
        const row = rowOf(shop, goods, line.option_id, holder)
        if (row && holder !== ownerOf(goods)) taken.set(row, (taken.get(row) ?? 0) + claimed)
        else offer(goods, line.option_id, claimed)
      }

    const opening = { type: moved.opening, time: past[0]?.create_time }
    for (const goods of shop.goods) levelStock(shop, goods, opening)
    for (const { row, share } of shares) changeStock(shop, row, share + (taken.get(row) ?? 0), opening)
    for (const order of past) bookStock(shop, order, movedAt(order))
  },
}
