/*
 * Describes a change of stock or price for many goods, from the cells of its form to the text that
 * is sent, and judges afterwards whether it took effect. The batch holds the fields of both kinds,
 * and the kind decides which of them are shown, checked and sent. To judge the result, the amounts
 * of the first goods are read before and after the sending, and the two readings are compared. The
 * comparison has three answers: true, false, and undefined when the amounts prove nothing.
 */
import { extract } from '@/api/endpoint'
import type { Reply, Scalar } from '@/api/endpoint'
import { getGoodDetail, storeGoodsEditGet, storeGoodsGetOption } from '@/api/goods'
import type { GoodsRecord } from '@/api/goods'
import type { CellList } from '@/components/base/cells'
import type { Permission } from '@/utils/access'
import { isAmount } from '@/utils'
import { choicesOf } from '@/utils/codes'
import { isOn } from '@/utils/flags'

/** A change of many goods at once. The server counts the new stock and prices. */
export const newBatch = () => ({
  update_type: 'to',
  stock: '',
  price_exp: 'equal',
  price: '',
  price_type: 'price',
  price_from: 'price',
  price_op: 'add',
  price_unit: 'yuan',
  price_tail: '0',
})

export type Batch = ReturnType<typeof newBatch>
export type BatchKind = 'stock' | 'price'

const priceKinds = choicesOf({ price: '售卖价', original_price: '划线价', cost_price: '成本价' })
/** Cost prices are for those who may see or change them. */
const pricesFor = (cost: boolean) => priceKinds.filter(kind => cost || kind.id !== 'cost_price')

const stockCells: CellList<Batch> = [
  {
    title: '修改库存：',
    field: 'update_type',
    choices: choicesOf({ to: '修改库存数量', add: '添加库存', minus: '减少库存' }),
    sheetTitle: '修改库存',
  },
  { title: '目标数值：', star: true, field: 'stock', input: 'whole', placeholder: '请填写目标数值' },
]

/**
 * Without a formula the extra cells stay in the list as false. The price to change offers the cost
 * price to those who may manage costs, while the starting point of a formula asks merely for the
 * right to view them.
 */
const priceCells = (formula: boolean, can: (permission: Permission) => boolean): CellList<Batch> => [
  {
    title: '修改价格：',
    field: 'price_exp',
    choices: choicesOf({ equal: '修改金额', formula: '公式计算' }),
    sheetTitle: '修改价格',
  },
  { title: '要修改的价格', field: 'price_type', choices: pricesFor(can('goods_costmanage')), sheetTitle: '价格类型' },
  formula && {
    title: '计算起点',
    field: 'price_from',
    choices: pricesFor(can('goods_costview')),
    sheetTitle: '价格类型',
  },
  formula && {
    title: '运算',
    field: 'price_op',
    choices: choicesOf({ add: '+', minus: '-', times: 'x', divide: '÷' }),
    sheetTitle: '类型',
  },
  {
    title: '金额',
    star: true,
    field: 'price',
    input: 'decimal',
    placeholder: '请填写',
    unit: formula ? '' : '元',
  },
  formula && {
    title: '单位',
    field: 'price_unit',
    choices: choicesOf({ yuan: '元', percent: '%' }),
    sheetTitle: '类型',
  },
  formula && {
    title: '精度处理：',
    field: 'price_tail',
    choices: choicesOf({
      0: '保留',
      1: '抹分',
      2: '抹角',
      3: '四舍五入到分',
      4: '四舍五入到角',
      5: '四舍五入到元',
    }),
    sheetTitle: '精度处理',
  },
]

export const batchCells = (kind: BatchKind, { price_exp }: Batch, can: (permission: Permission) => boolean) =>
  kind === 'stock' ? stockCells : priceCells(price_exp === 'formula', can)

export const batchName = (kind: BatchKind, count: number) =>
  `${kind === 'stock' ? '修改库存' : '修改价格'}（${count}件商品）`

/**
 * Looks at the one amount that belongs to the kind, so whatever was typed for the other kind can't
 * block the sending.
 */
export function batchFault(kind: BatchKind, { stock, price }: Batch): string | undefined {
  if (kind === 'stock') return isAmount(stock) ? undefined : '请输入目标数值'
  return isAmount(price) ? undefined : '请输入金额'
}

/** The text that the server reads, its keys in this order. */
export function batchText(kind: BatchKind, batch: Batch, add_ids: GoodsRecord['id'][]): string {
  // The key ids holds the change itself and add_ids the goods: adding 10 to goods 1 gives
  // {"type":"update_stock","ids":{"update_type":"add","stock":"10"},"add_ids":[1]}.
  const { update_type, stock, price_exp, price, price_type, price_from, price_op, price_unit, price_tail } = batch
  const prices = { price_exp, price, price_type, price_from, price_op, price_unit, price_tail }
  return JSON.stringify(
    kind === 'stock'
      ? { type: 'update_stock', ids: { update_type, stock }, add_ids }
      : { type: 'update_prices', ids: prices, add_ids },
  )
}

/** What is sent, with the goods that shows whether it has counted. */
export interface SentBatch {
  kind: BatchKind
  batch: Batch
  ids: GoodsRecord['id'][]
  /** the first goods: with options, or of the head office, where a store changes its own price and stock */
  options: boolean
  /**
   * Chooses the store's own endpoints in firstAmounts; options matters there only when this is
   * set.
   */
  apart: boolean
}

type Amounts = Partial<Record<'price' | 'original_price' | 'cost_price' | 'stock', Scalar>>

const amountsOf = ({ price, original_price, cost_price, stock }: Amounts): Amounts => ({
  price,
  original_price,
  cost_price,
  stock,
})

/** The amounts of the first goods, or of its first option. */
export function firstAmounts({ ids, options, apart }: SentBatch): Promise<Reply<Amounts>> {
  // One goods stands for the whole batch, so ids must not be empty.
  const goods_id = ids[0]!
  // The first option goes before the goods' own amounts, which are read when there is no option.
  if (!apart)
    return extract(getGoodDetail({ goods_id }), reply => amountsOf(reply.options?.[0] ?? (reply.goods as Amounts)))
  if (options)
    return extract(storeGoodsGetOption({ goods_id }), ({ data: [one] }) => ({
      price: one?.self_price,
      stock: one?.self_stock,
    }))
  // A store's own amount applies while its flag is on, else the general one. Price and stock have
  // separate flags.
  return extract(storeGoodsEditGet({ goods_id }), ({ data }) => ({
    price: isOn(data.price_type) ? data.self_price : data.price,
    stock: isOn(data.stock_type) ? data.self_stock : data.stock,
  }))
}

/** Whether a batch has counted. Goods are sold meanwhile, and one that already was as it should be tells nothing. */
export function hasCounted(before: Amounts, now: Amounts, { kind, batch }: SentBatch): boolean | undefined {
  const field = kind === 'stock' ? 'stock' : (batch.price_type as keyof Amounts)
  // All three become numbers, so that '20' and '20.00' are equal. An amount that wasn't in the
  // reply becomes NaN.
  const [was, is, by] = [before[field], now[field], kind === 'stock' ? batch.stock : batch.price].map(Number)
  const moved = is! - was!
  // An unknown amount on either side can't decide anything, as with a cost price, which the
  // readings for a store don't contain.
  if (Number.isNaN(moved)) return undefined
  const way = kind === 'stock' ? batch.update_type : batch.price_exp
  // For a target of 10: 10 before tells nothing, 120 to 10 is true, 120 to 120 is false, and 120
  // to 50 is undecided because something else has moved it.
  if (way === 'to' || way === 'equal') return was === by ? undefined : is === by || (moved ? undefined : false)
  if (!moved) return false
  // Sales can hide part of what was added, so any rise counts. A fall may be sales alone or sales
  // on top of the addition.
  if (way === 'add') return moved > 0 || undefined
  // A drop smaller than the amount may be sales alone: with 10 to take away, 120 to 109 counts and
  // 120 to 119 doesn't decide. What remains is a formula, whose result isn't worked out here, so
  // any move counts.
  return way === 'minus' ? -moved >= by! || undefined : true
}
