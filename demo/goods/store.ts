import type { StoreGoodsRecord } from '../../src/api/goods'
import { money } from '../random'
import { find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Store } from '../shop'
import type { Goods } from './goods'

interface OwnAmounts {
  self_price: string
  self_stock: number
}

/** What a store has changed on a goods of the head office. */
interface StoreGoods extends OwnAmounts {
  price_type: number
  stock_type: number
  status: number
  dispatch_mode: StoreGoodsRecord['dispatch_mode']
  options: Record<string, OwnAmounts>
}

declare module '../shop' {
  interface Store {
    goods?: Record<number, StoreGoods>
  }
}

/** Stores sell at the head office's price unless they keep their own; every third goods has its own price and stock. */
function ownOf(store: Store, goods: Goods): StoreGoods {
  store.goods ??= {}
  const apart = goods.id % 3 === 0 ? 1 : 0
  return (store.goods[goods.id] ??= {
    price_type: apart,
    stock_type: apart,
    self_price: goods.price,
    self_stock: Math.floor(goods.stock / 2),
    status: goods.status ? 1 : 0,
    dispatch_mode: { ...store.dispatch_mode },
    options: {},
  })
}

/** The goods as the store's customers see it. */
export function inStore(store: Store, goods: Goods) {
  const own = ownOf(store, goods)
  const shown = {
    ...goods,
    price: own.price_type ? own.self_price : goods.price,
    stock: own.stock_type ? own.self_stock : goods.stock,
    status: own.status,
  }
  return { goods: shown, own, self: goods.supplier === 'supply' ? 2 : 0 }
}

function reach({ shop, store, query }: Call) {
  if (!store) refuse('请先选择门店')
  const goods = find(shop.goods, query.goods_id, '商品不存在或已被删除')
  return { store, goods, own: ownOf(store, goods) }
}

const amounts = (one: Record<string, unknown>): OwnAmounts => {
  const [price, stock] = [number(one.self_price), number(one.self_stock)]
  if (price < 0 || stock < 0) refuse('价格和库存不能小于0')
  return { self_price: money(price), self_stock: stock }
}

export const storeGoods: Area = {
  routes: {
    'GET /shop/apps/store/store/goods/edit': call => {
      const { store, goods, own } = reach(call)
      const { price_type, stock_type, self_price, self_stock, status, dispatch_mode } = own
      const record: StoreGoodsRecord = {
        goods_id: goods.id,
        goods_type: goods.type,
        has_option: goods.options.length ? 1 : 0,
        price: goods.price,
        stock: goods.stock,
        is_pennoro_open: 0,
        ...{ price_type, stock_type, self_price, self_stock, status, dispatch_mode },
      }
      return { data: record, store: { dispatch_mode: store.dispatch_mode }, dispatch_list: [], sale_switch: 1 }
    },

    'GET /shop/apps/store/store/goods/get-goods-option': call => {
      const { goods, own } = reach(call)
      return {
        data: goods.options.map(({ id, title, price, stock }) => ({
          id,
          title,
          price,
          stock,
          ...(own.options[id] ?? { self_price: price, self_stock: stock }),
        })),
      }
    },

    'POST /shop/apps/store/store/goods/save': call => {
      const { own } = reach(call)
      own.status = number(call.query.status)
      own.dispatch_mode = call.query.dispatch_mode as StoreGoods['dispatch_mode']
    },

    'POST /shop/apps/store/store/goods/edit-goods': call => {
      const { goods, own } = reach(call)
      const options = (call.query.options ?? []) as Record<string, unknown>[]
      if (!goods.options.length) Object.assign(own, amounts(call.query))
      for (const option of options) {
        const { id } = find(goods.options, option.option_id, '规格不存在')
        own.options[id] = amounts(option)
      }
      own.dispatch_mode = call.query.dispatch_mode as StoreGoods['dispatch_mode']
      if (text(call.query.has_option) !== (goods.options.length ? '1' : '0')) refuse('商品规格已变更，请刷新后重试')
    },
  },
}
