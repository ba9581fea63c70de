import type { Wallet } from '@/api/checkstand'

/** The wallet that a customer's payment code belongs to. */
export function classifyPaymentCode(code: string): Wallet | undefined {
  const begin = Number(code.slice(0, 2))
  if (code.length === 18 && begin >= 10 && begin <= 15) return 'wechat'
  if (code.length >= 16 && code.length <= 24 && begin >= 25 && begin <= 30) return 'alipay'
  return undefined
}
