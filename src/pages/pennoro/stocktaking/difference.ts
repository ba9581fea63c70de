/*
 * Turns the figures of a stock count into labelled rows. A difference arrives as a size without a
 * sign, next to a code for its direction, and `differenceRow` joins the two into signed, coloured
 * text. The rows of a whole count are put together from shared groups, while those of a single
 * line stand on their own.
 */
import type { Scalar } from '@/api/endpoint'
import { countDifference } from '@/api/pennoro'
import type { CountDocument, CountLine } from '@/api/pennoro'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { is } from '@/utils/flags'
import { row } from '../rows'

const { none, gain } = countDifference

/** What a count has found more or less; the server's figures have no sign. */
export function differenceRow(label: string, type: Scalar, size: Scalar, plus = '+', minus = '-'): InfoRow {
  // The code decides alone: here `size` isn't looked at, and the row gets no sign and no tone.
  if (is(type, none)) return { label, value: '0' }
  // Any code but these two reads as a loss: size 3 becomes "+3" for a gain and "-3" otherwise.
  const more = is(type, gain)
  return { label, value: `${more ? plus : minus}${size}`, tone: more ? 'success' : 'danger' }
}

/**
 * Pieces and money each have their own direction, so one may be a gain while the other is a loss.
 * Only the pieces drop the plus: a gain of 3 reads "3".
 */
const totals = ({ type, check_num, price_type, check_price }: CountDocument) => [
  differenceRow('盈亏总数：', type, check_num, ''),
  differenceRow('盈亏总金额：', price_type, check_price, '+¥', '-¥'),
]

const people = (count: CountDocument) => [
  row('盘点人：', count.name),
  row('联系方式：', count.mobile),
  row('操作人：', count.user_name),
]

const kind = (count: CountDocument) => [
  row('商品库：', count.warehouse),
  row('业务类型：', '库存盘点'),
  row('商品款数：', count.goods_num),
]

export const countRows = (count: CountDocument): RowList => [
  ...kind(count),
  row('盘前商品件数：', count.old_new),
  row('盘后商品件数：', count.new_num),
  ...totals(count),
  ...people(count),
  row('操作时间：', count.create_time),
]

export const countInfo = (count: CountDocument): RowList => [
  ...kind(count),
  row('盘前件数：', count.old_new),
  row('盘后件数：', count.new_num),
  ...totals(count),
  ...people(count),
]

/**
 * Unlike the totals, a line has one direction for both its pieces and its cost.
 */
export const countFigures = (line: CountLine): RowList => [
  { label: '盘前数量', value: line.old_stock },
  { label: '盘后数量', value: line.new_stock },
  differenceRow('盈亏数量', line.type, line.check_num),
  differenceRow('盈亏成本金额', line.type, line.check_price, '+¥', '-¥'),
]
