import type { GoodsRecord } from '@/api/goods'
import { isNumber } from '@/utils'
import { choicesOf } from '@/utils/codes'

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

export const stockChanges = choicesOf({ to: '修改库存数量', add: '添加库存', minus: '减少库存' })
export const priceChanges = choicesOf({ equal: '修改金额', formula: '公式计算' })
export const priceKinds = choicesOf({ price: '售卖价', original_price: '划线价', cost_price: '成本价' })
export const operators = choicesOf({ add: '+', minus: '-', times: 'x', divide: '÷' })
export const units = choicesOf({ yuan: '元', percent: '%' })
export const roundings = choicesOf({
  0: '保留',
  1: '抹分',
  2: '抹角',
  3: '四舍五入到分',
  4: '四舍五入到角',
  5: '四舍五入到元',
})

export function batchFault(kind: BatchKind, { stock, price }: Batch): string | undefined {
  if (kind === 'stock') return isNumber(stock) ? undefined : '请输入目标数值'
  return isNumber(price) ? undefined : '请输入金额'
}

/** The text that the server reads, its keys in this order. */
export function batchText(kind: BatchKind, batch: Batch, add_ids: GoodsRecord['id'][]): string {
  const { update_type, stock, price_exp, price, price_type, price_from, price_op, price_unit, price_tail } = batch
  const prices = { price_exp, price, price_type, price_from, price_op, price_unit, price_tail }
  return JSON.stringify(
    kind === 'stock'
      ? { type: 'update_stock', ids: { update_type, stock }, add_ids }
      : { type: 'update_prices', ids: prices, add_ids },
  )
}
