import { storeGoodsEditGet, storeGoodsEditSave, storeGoodsEditSet, storeGoodsGetOption } from '../../src/api/goods'
import type { StoreGoodsRecord } from '../../src/api/goods'
import { money } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop, Store } from '../shop'
import type { Goods, Option } from './goods'
import { changeStock, exact, moved, rowOf } from './stock'

/** What a store has changed on a goods of the head office. Its own stock is that of the store's row. */
interface StoreGoods {
  /** 1 where its own price counts here, or its own stock */
  price_type: number
  stock_type: number
  self_price: string
  status: number
  dispatch_mode: StoreGoodsRecord['dispatch_mode']
  /** own prices by option */
  options: Record<string, string>
}

declare module './goods' {
  interface Goods {
    /** of the store that has made it and sells it alone */
    store_id?: number
  }
}

declare module '../shop' {
  interface Store {
    goods?: Record<number, StoreGoods>
  }
}

/** Stores sell at the head office's price unless they keep their own; every third goods has its own price and stock. */
function ownOf(store: Store, goods: Goods): StoreGoods {
  store.goods ??= {}
  const apart = !goods.store_id && goods.id % 3 === 0
  const keeps = apart && goods.stockRows.some(row => row.holder === store.id)
  return (store.goods[goods.id] ??= {
    price_type: apart ? 1 : 0,
    stock_type: keeps ? 1 : 0,
    self_price: goods.price,
    status: goods.status ? 1 : 0,
    dispatch_mode: { ...store.dispatch_mode },
    options: {},
  })
}

/** The store sells from a stock of its own, not from the head office's. */
export const keepsOwn = (store: Store, goods: Goods) => ownOf(store, goods).stock_type === 1

/** From now on it does: a delivery has come to it. */
export const keepOwn = (store: Store, goods: Goods) => void (ownOf(store, goods).stock_type = 1)

/** What the store itself has to sell; a service is never counted apart. */
const ownStock = (store: Store, goods: Goods, option_id = 0) =>
  goods.stockRows.find(row => row.holder === store.id && row.option_id === option_id)?.sale_stock ?? 0

/** The head office's goods and the store's own. */
export const soldIn = (store: Store, { store_id }: Goods) => !store_id || store_id === store.id

/** The goods as the store's customers see it. */
export function inStore(store: Store, goods: Goods) {
  const own = ownOf(store, goods)
  const options = goods.options.map(option => ({
    ...option,
    price: own.price_type ? (own.options[option.id] ?? option.price) : option.price,
    stock: own.stock_type ? ownStock(store, goods, option.id) : option.stock,
  }))
  const stock = options.length ? options.reduce((sum, option) => sum + option.stock, 0) : ownStock(store, goods)
  const shown = {
    ...goods,
    options,
    price: own.price_type ? own.self_price : goods.price,
    stock: own.stock_type ? exact(stock) : goods.stock,
    status: own.status,
  }
  if (goods.store_id) return { goods, own, self: 1 }
  return { goods: shown, own, self: goods.supplier === 'supply' ? 2 : 0 }
}

function reach({ shop, store, query }: Call) {
  if (!store) refuse('请先选择门店')
  const goods = find(shop.goods, query.goods_id, '商品不存在或已被删除')
  return { store, goods, own: ownOf(store, goods) }
}

function amounts(one: Record<string, unknown>) {
  const [price, stock] = [number(one.self_price), number(one.self_stock)]
  if (price < 0 || stock < 0) refuse('价格和库存不能小于0')
  return { price: money(price), stock }
}

function setStock(shop: Shop, store: Store, goods: Goods, stock: number, option_id = 0) {
  const row = rowOf(shop, goods, option_id, store.id)
  if (row) changeStock(shop, row, exact(stock - row.sale_stock), { type: moved.edited })
}

/** A goods of the head office is put on and off the store's own shelf. */
export const setShelf = (store: Store, goods: Goods, status: number) => (ownOf(store, goods).status = status)

/** What a batch changes on a goods of the head office is the store's own price or stock from then on. */
export function changeInStore(shop: Shop, store: Store, goods: Goods, change: (one: Goods | Option) => Partial<Goods>) {
  const own = ownOf(store, goods)
  const { goods: shown } = inStore(store, goods)
  const changes = (shown.options.length ? shown.options : [shown]).map((one: Goods | Option, index) => {
    const { price, stock, ...others } = change(one)
    if (Object.keys(others).length) refuse('门店只能修改售卖价')
    amounts({ self_price: price, self_stock: stock })
    const option = shown.options[index]?.id
    if (stock !== undefined && !rowOf(shop, goods, option, store.id)) refuse(`${goods.title}使用统一库存，门店不能修改`)
    return () => {
      if (stock !== undefined) setStock(shop, store, goods, stock, option)
      if (stock !== undefined) own.stock_type = 1
      if (price === undefined) return
      own.price_type = 1
      if (option) own.options[option] = price
      if (!index) own.self_price = price
    }
  })
  return () => changes.forEach(apply => apply())
}

export const storeGoods: Area = {
  routes: [
    answers(storeGoodsEditGet, call => {
      const { store, goods, own } = reach(call)
      const { price_type, stock_type, self_price, status, dispatch_mode } = own
      const record: StoreGoodsRecord = {
        goods_id: goods.id,
        goods_type: goods.type,
        has_option: goods.options.length ? 1 : 0,
        price: goods.price,
        stock: goods.stock,
        is_pennoro_open: 0,
        self_stock: ownStock(store, goods),
        ...{ price_type, stock_type, self_price, status, dispatch_mode },
      }
      return { data: record, store: { dispatch_mode: store.dispatch_mode }, dispatch_list: [], sale_switch: 1 }
    }),

    answers(storeGoodsGetOption, call => {
      const { store, goods, own } = reach(call)
      return {
        data: goods.options.map(({ id, title, price, stock }) => ({
          ...{ id, title, price, stock },
          self_price: own.options[id] ?? price,
          self_stock: ownStock(store, goods, id),
        })),
      }
    }),

    answers(storeGoodsEditSave, call => {
      const { own } = reach(call)
      own.status = number(call.query.status)
      own.dispatch_mode = call.query.dispatch_mode as StoreGoods['dispatch_mode']
    }),

    answers(storeGoodsEditSet, call => {
      const { store, goods, own } = reach(call)
      if (text(call.query.has_option) !== (goods.options.length ? '1' : '0')) refuse('商品规格已变更，请刷新后重试')
      if (goods.options.length) {
        const options = ((call.query.options ?? []) as Record<string, unknown>[]).map(option => ({
          id: find(goods.options, option.option_id, '规格不存在').id,
          ...amounts(option),
        }))
        for (const { id, price, stock } of options) {
          own.options[id] = price
          setStock(call.shop, store, goods, stock, id)
        }
        own.self_price = own.options[goods.options[0]!.id] ?? own.self_price
      } else {
        const { price, stock } = amounts(call.query)
        own.self_price = price
        setStock(call.shop, store, goods, stock)
      }
      own.dispatch_mode = call.query.dispatch_mode as StoreGoods['dispatch_mode']
    }),
  ],
}
