import {
  getDelGoodsList,
  getGoodsList,
  getGoodsLog,
  getRecycleGoodsList,
  inventoryHomeInfo,
  stockList,
} from '../../src/api/pennoro'
import type { StockGoods, StockHolders } from '../../src/api/pennoro'
import { isWeighed } from '../goods/goods'
import type { Goods, Option } from '../goods/goods'
import { picture } from '../goods/manage'
import { exact } from '../goods/stock'
import type { Movement, StockRow } from '../goods/stock'
import { holderOf } from '../merch/merchants'
import { money } from '../random'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { parcelOf, parcelShelves } from './parcels'
import { strandedUnits } from './stranded'

declare module '../goods/goods' {
  interface Goods {
    /** too large for the boxes in which stock is moved */
    bulky?: boolean
  }
}

/** A goods, or one of its options, on somebody's shelf. */
export interface Shelved {
  row: StockRow
  goods: Goods
  option?: Option
}

/** The kinds of goods that lie on shelves. */
const kinds: Record<string, string> = { 1: '实体商品', 8: '批发商品', 18: '称重商品', 22: '水票商品' }

/** What a holder has of these goods, the newest first. */
export const shelvesOf = (all: Goods[], holder: number): Shelved[] =>
  all
    .flatMap(goods =>
      goods.stockRows.flatMap(row => {
        if (row.holder !== holder) return []
        const option = goods.options.find(one => one.id === row.option_id)
        return !option && (row.option_id || goods.options.length) ? [] : [{ row, goods, option }]
      }),
    )
    .reverse()

/** All that the shop has ever had on a shelf, by the row's id. */
export function shelfIndex({ goods, deletedGoods }: Shop): Map<number, Shelved> {
  const all = [...goods, ...deletedGoods].flatMap(one =>
    one.stockRows.map(row => {
      const option = one.options.find(({ id }) => id === row.option_id)
      return [row.id, { row, goods: one, option }] as const
    }),
  )
  return new Map(all)
}

/** What documents and lists say of a goods. */
export function describe(call: Call, { goods, option }: Pick<Shelved, 'goods' | 'option'>) {
  const { price, cost_price, goods_code, product_sn } = option ?? goods
  return {
    goods_id: goods.id,
    option_id: option?.id ?? 0,
    title: goods.title,
    thumb: picture(goods.thumb, call),
    option_title: option?.title ?? '',
    type_text: kinds[goods.type] ?? '',
    goods_price: price,
    cost_price,
    goods_code,
    product_sn,
  }
}

export const stockGoods = (call: Call, shelved: Shelved): StockGoods => ({
  ...describe(call, shelved),
  id: shelved.row.id,
  type: shelved.goods.type,
  real_stock: shelved.row.real_stock,
  sale_stock: shelved.row.sale_stock,
  size_type: shelved.goods.bulky ? 1 : 0,
  diy_unit: isWeighed(shelved.goods) ? '' : shelved.goods.unit,
})

/** A goods is found by a part of its name, and by its whole code or barcode, also by those of all its options. */
export function isNamed({ goods, option }: Pick<Shelved, 'goods' | 'option'>, word: unknown) {
  const asked = text(word).trim()
  const codes = [goods, option].flatMap(one => (one ? [one.goods_code, one.product_sn] : []))
  return !asked || goods.title.includes(asked) || codes.includes(asked)
}

/** Whether a time lies in the span that a list is narrowed down to; either end may be open. */
export function isWithin(time: string, { create_time }: Params) {
  const [from = '', until = ''] = create_time ? (JSON.parse(text(create_time)) as string[]) : []
  return (!from || time >= from) && (!until || time <= until)
}

export const costOf = ({ goods, option }: Pick<Shelved, 'goods' | 'option'>) => Number((option ?? goods).cost_price)

export function warehouseOf({ stores, merchants }: Shop, holder: number) {
  const store = stores.find(({ id }) => id === holder)
  return store?.store_name ?? merchants.find(({ shop_id }) => shop_id === holder)?.name ?? '主商城'
}

const kilograms: Record<string, number> = { 千克: 1, 斤: 0.5, 吨: 1000, 克: 0.001 }

/** A quantity as the shelves count it: what is weighed in kilograms, whatever unit it was typed in. */
export function quantityOf(goods: Goods, stock: unknown, unit: unknown) {
  const typed = number(stock, NaN)
  if (!(typed >= 0)) refuse(`请填写“${goods.title}”的数量`)
  return isWeighed(goods) ? exact(typed * (kilograms[text(unit)] ?? 1)) : typed
}

/** Whom to ask in a store. */
const people = ['周凯', '许静', '沈悦']

const listed = (call: Call, all: Goods[]) => {
  const { query } = call
  // what goes from one holder to another is chosen from the sender's shelves
  const between = text(query.is_store) === 'true'
  const sender = number(query.store_out_id)
  if (between && call.store && sender && sender !== call.store.id) refuse('只能从本门店调出商品')
  const holder = between ? sender : holderOf(call)
  const packed = text(query.package_id) ? parcelShelves(call.shop, parcelOf(call, query.package_id)) : undefined
  // what stands on several lines of a package is one goods
  const shelves = packed ? [...new Map(packed.map(one => [one.row, one])).values()] : shelvesOf(all, holder)
  const found = shelves.filter(
    one =>
      isNamed(one, query.keywords) &&
      (!text(query.type) || text(one.goods.type) === text(query.type)) &&
      isWithin(one.goods.create_time, query),
  )
  const page = rows(found, query)
  return { ...page, list: page.list.map(one => stockGoods(call, one)), type_list: kinds }
}

const signed = ({ change }: Movement) => ({ act_type: change < 0 ? 1 : 0, change_stock: Math.abs(change) })

export const stock: Area = {
  routes: [
    answers(inventoryHomeInfo, call => {
      const holder = holderOf(call)
      const all = shelvesOf(call.shop.goods, holder)
      const total = (each: (one: Shelved) => number) => all.reduce((sum, one) => sum + each(one), 0)
      const [real, sale] = [total(({ row }) => row.real_stock), total(({ row }) => row.sale_stock)]
      return {
        total: {
          count: new Set(all.map(({ goods }) => goods)).size,
          real_stock: exact(real),
          sale_stock: exact(sale),
          deliver_stock: exact(real - sale),
          retention_stock: exact([...strandedUnits(call.shop, holder).values()].reduce((sum, units) => sum + units, 0)),
          cost_price: money(total(one => one.row.real_stock * costOf(one))),
        },
      }
    }),

    answers(stockList, ({ shop, account }): StockHolders => ({
      shop: { contact_name: '林晓', contact_phone: '13800000001' },
      store_list: shop.stores.map(({ id, store_name, first_image, mobile }, at) => ({
        ...{ id, store_name, logo: first_image },
        contact_name: people[at % 3]!,
        contact_phone: mobile,
      })),
      merch_list: shop.merchants.map(({ shop_id, uid, name, logo, contact_name, contact_tel }) => ({
        // to its own people a merchant's shop is the one that they have opened
        shop_id: uid === account.uid ? shop.id : shop_id,
        ...{ name, logo, contact_name, contact_tel },
      })),
    })),

    answers(getGoodsList, call =>
      listed(
        call,
        call.shop.goods.filter(({ status }) => status >= 0),
      ),
    ),
    answers(getRecycleGoodsList, call =>
      listed(
        call,
        call.shop.goods.filter(({ status }) => status < 0),
      ),
    ),
    answers(getDelGoodsList, call => listed(call, call.shop.deletedGoods)),

    answers(getGoodsLog, call => {
      const { shop, query } = call
      const one = shelfIndex(shop).get(number(query.id)) ?? refuse('商品不存在或已被删除')
      holderOf({ ...call, query: ownerQuery(shop, one.row.holder) })
      const { title, ...facts } = describe(call, one)
      const { id, real_stock, sale_stock, holder } = one.row
      const found = shop.movements
        .filter(move => move.row_id === id && numberOf(move).includes(text(query.stock_no).trim()))
        .reverse()
      const page = rows(found, query)
      return {
        goods_info: {
          ...facts,
          ...{ goods_title: title, real_stock, sale_stock },
          warehouse: warehouseOf(shop, holder),
          deliver_stock: exact(real_stock - sale_stock),
          retention_stock: strandedUnits(shop, holder).get(id) ?? 0,
        },
        ...page,
        list: page.list.map(move => ({
          ...{ id: move.id, old_stock: move.old_stock, new_stock: move.new_stock, create_time: move.create_time },
          ...signed(move),
          stock_no: numberOf(move),
          type_text: movementNames[move.type] ?? '',
          manage_name: move.manage_name,
        })),
      }
    }),
  ],
}

/** How a call names a holder: for records that only their own people and the main shop's may see. */
export const ownerQuery = ({ stores }: Shop, holder: number): Params =>
  stores.some(({ id }) => id === holder) ? { store_id: holder } : { shop_id: holder || '' }

export const movementNames: Record<number, string> = {
  0: '期初库存',
  1: '手动入库',
  2: '进货入库',
  3: '盘盈入库',
  4: '退货入库',
  5: '撤回发货',
  6: '滞留入库',
  7: '调拨入库',
  8: '调拨退回',
  9: '进货退回',
  10: '换货入库',
  20: '销售出库',
  21: '手动出库',
  22: '进货出库',
  23: '盘亏出库',
  24: '库存报损',
  25: '调拨出库',
  26: '滞留报废',
  99: '修改库存',
}

/** Each document has a number of its own; what was changed without one goes by the movement's. */
export const numberOf = ({ id, document_id, create_time }: Pick<Movement, 'id' | 'document_id' | 'create_time'>) =>
  `KC${create_time.slice(2, 10).replaceAll('-', '')}${String(document_id ?? id).padStart(7, '0')}`

export const findShelved = (shop: Shop, holder: number) => {
  const all = new Map(shelvesOf(shop.goods, holder).map(one => [text(one.row.id), one]))
  return (id: unknown) => all.get(text(id)) ?? refuse('所选商品不在当前商品库')
}
