import type { GiftpackageItem } from '@/api/order-detail'
import { isTooEarly } from '@/utils/gift'

interface GiftState {
  text: string
  tone: 'warning' | 'success' | 'danger'
  /** there is something left to use */
  usable?: true
}

const states: Record<number, GiftState> = {
  0: { text: '未核销', tone: 'warning', usable: true },
  1: { text: '已核销', tone: 'success' },
  2: { text: '部分核销', tone: 'warning', usable: true },
}

export const giftState = ({ status }: GiftpackageItem): GiftState =>
  states[status] ?? { text: '已过期', tone: 'danger' }

/** Why a gift can't be used now. `refund` is the after-sale state of its package. */
export function giftFault(gift: GiftpackageItem, refund: string | number, now?: Date): string | undefined {
  if (Number(refund) > 0) return '该礼品已退款或正在售后，不能核销'
  return isTooEarly(gift, now) ? '该礼品没有到核销时间' : undefined
}
