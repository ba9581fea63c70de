import { pauseUnit } from '@/api/goods-form'
import type { OrderDetailReply, TimeGoodsCard } from '@/api/order-detail'
import { isCode } from '@/utils'
import { is, isOn, isOne } from '@/utils/flags'

/** A count or time card as it reads in its order. */
export function cardTexts(card: TimeGoodsCard): string[] {
  const uses = isOne(card.writeoff_times_type) ? `${card.used_times}次/${card.original_times}次` : '不限次数'
  const unit = is(card.cycle_time_type, pauseUnit.hour) ? '小时' : '天'
  return [
    `次数：${uses} 间隔：${Number(card.time_space) === 0 ? '不限' : card.time_space + unit}`,
    `到期时间：${card.effective_time}`,
  ]
}

/** What is left of all cards of the order. */
export function cardsLeft({ time_goods_card: cards }: OrderDetailReply): string {
  const { infinite, surplus, original } = cards?.statistics ?? {}
  if (isOn(infinite)) return '不限次数'
  return surplus === undefined ? '' : `剩${surplus}次/共${original}次`
}

export const usesLeft = (card: TimeGoodsCard) => (isOne(card.is_limit_times) ? Number(card.times) : Infinity)

/** A typed number of uses: a whole one, and no more than are left. What is none, the sheet refuses as 0. */
export function takeUses(card: TimeGoodsCard, typed: string | number): { count: number; fault?: string } {
  const count = isCode(typed) ? 0 : Math.floor(Number(typed))
  if (count > usesLeft(card)) return { count: usesLeft(card), fault: '超过核销次数' }
  return { count: count || 0 }
}
