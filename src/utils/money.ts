import { payType } from '@/api/order-codes'
import { is } from './flags'
const fraction = (value: number | string) => String(value).split('.')[1]?.length ?? 0

/** Adds amounts and quantities as the decimals they are written as: 0.1 and 0.2 make 0.3. */
export function sumDecimals(...values: (number | string)[]): number {
  const scale = 10 ** Math.max(0, ...values.map(fraction))
  return values.reduce<number>((sum, value) => sum + Math.round(Number(value) * scale), 0) / scale
}

/** Multiplies as decimals: 3 times 0.1 is 0.3. */
export function multiplyDecimals(one: number | string, other: number | string): number {
  const digits = fraction(one) + fraction(other)
  return Number((Number(one) * Number(other)).toFixed(Math.min(digits, 20)))
}

/** An order's amount as the server sends it. Exchange coins, the pay type 280, are no money. */
export const payAmount = (amount: number | string | undefined, type?: number | string) =>
  is(type, payType.coins) ? `${amount ?? ''}兑换币` : `￥${amount ?? ''}`
