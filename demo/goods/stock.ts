import type { Area } from '../routes'
import type { Shop } from '../shop'
import type { Goods } from './goods'

/** What a holder has of a goods, or of one of its options. */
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

declare module '../shop' {
  interface Shop {
    stock: StockRow[]
  }
}

/**
 * Adds to a row's stock, or takes from it. Every change comes through here: what the shop itself has to sell stands
 * with the goods and the option too.
 */
export function changeStock(shop: Shop, row: StockRow, real: number, sale = real) {
  row.real_stock += real
  row.sale_stock += sale
  const goods = shop.goods.find(one => one.id === row.goods_id)
  if (goods && !row.holder) offer(goods, row.option_id, sale)
}

function offer(goods: Goods, optionId: number, units: number) {
  const option = goods.options.find(one => one.id === optionId)
  goods.stock += units
  if (option) option.stock += units
}

/**
 * What is sold leaves the shelves, or is only claimed until it is sent: `real` is 0 then. What lies on no shelf has
 * no row.
 */
export function takeStock(
  shop: Shop,
  { goods, option_id, holder = 0 }: { goods: Goods; option_id: number; holder?: number },
  units: number,
  real = units,
) {
  const row = shop.stock.find(one => one.goods_id === goods.id && one.option_id === option_id && one.holder === holder)
  goods.sales += units
  if (row) changeStock(shop, row, -real, -units)
  else offer(goods, option_id, -units)
}

/** Things that lie on a shelf: sold by the piece, in bulk, or by weight. */
const kept = [1, 8, 18, 22]

export const stock: Area = {
  seed(shop) {
    const holders = [0, ...shop.stores.map(store => store.id)]
    const lots = shop.goods
      .filter(goods => kept.includes(goods.type))
      .flatMap(({ id, stock, options }) =>
        options.length
          ? options.map(option => ({ goods_id: id, option_id: option.id, stock: option.stock }))
          : [{ goods_id: id, option_id: 0, stock }],
      )
    shop.stock = holders.flatMap((holder, at) =>
      lots.map(({ stock, ...lot }, index) => {
        const left = Math.floor(stock / (at + 1))
        return { id: shop.id * 10000 + at * 1000 + index + 1, ...lot, holder, real_stock: left, sale_stock: left }
      }),
    )
  },
}
