/*
 * Describes a count card as rows for the page and decides how many of its uses may be written off.
 * Typed text goes through usesOf first, which gives a whole number or NaN, and usesFault then
 * turns that number into a message or undefined. The card itself is only read.
 */
import type { TimeGoodsWriteOffInfo } from '@/api/verify'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { isCode } from '@/utils'
import { isOn, isOne } from '@/utils/flags'

type Card = TimeGoodsWriteOffInfo

/** The least time between two uses. */
export const intervalText = ({ time_space, cycle_time_type }: Card) =>
  `${time_space}${isOn(cycle_time_type) ? '天' : '小时'}`

export const orderRows = (card: Card): InfoRow[] => [
  { label: '订单编号：', value: card.order_no, empty: '-', copy: true },
  { label: '订单状态：', value: card.order_status_text, empty: '-' },
  { label: '订单类型：', value: card.order_type_text, empty: '-' },
  { label: '订单来源：', value: card.create_from_text, empty: '-', slot: 'channel' },
  { label: '支付方式：', value: card.pay_type_text, slot: 'payment' },
  { label: '下单门店：', value: card.store_name || card.shop_name, empty: '-' },
]

/**
 * A row that doesn't apply is left in the list as false, so whoever uses the list has to pass over
 * those entries.
 */
export function cardRows(card: Card): (InfoRow | false)[] {
  const limited = isOne(card.is_limit_times)
  // Used count and last time appear only while writeoff_times_type is off.
  const told = !isOn(card.writeoff_times_type)
  return [
    { label: '有效期至：', value: card.effective_time, empty: '-' },
    { label: '可使用：', value: limited ? card.original_times : '不限次数', empty: '-' },
    told && { label: '已使用：', value: `${card.used_times}次` },
    told && { label: '上次使用时间：', value: card.last_time, empty: '-' },
    isOn(card.time_space) && { label: '核销间隔：', value: intervalText(card) },
    limited && { label: '剩余次数：', value: card.times, empty: '-' },
  ]
}

/** The uses to write off: whole ones, and a single one where the card wants time between them. */
export const usesOf = (card: Card, typed: string | number) =>
  isOn(card.time_space) ? 1 : Math.floor(Number((!isCode(typed) && String(typed).trim()) || NaN))

export function usesFault(card: Card, uses: number): string | undefined {
  // Has to come first: NaN fails both comparisons below and would pass as a valid count.
  if (Number.isNaN(uses)) return '请输入核销次数'
  if (uses <= 0) return '核销次数需大于0'
  // The count left may itself be written off: with 3 left, 3 passes and 4 doesn't. Cards without a
  // limit skip this check.
  if (isOne(card.is_limit_times) && uses > Number(card.times)) return '核销次数需小于剩余次数'
  return undefined
}
