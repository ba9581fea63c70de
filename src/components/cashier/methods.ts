import type { PaySetting } from '@/api/cashier'
import { isOne } from '@/utils/flags'
import type { Means } from './payment'

type Method = keyof PaySetting

/** How a customer may pay, and the buttons that begin it. */
export const payMethods: Record<Method, { name: string; buttons: [text: string, means: Means][] }> = {
  scan: {
    name: '微信/支付宝扫码',
    buttons: [
      ['输入付款码', 'typed'],
      ['扫码', 'scan'],
    ],
  },
  pay_code: { name: '出示收款码', buttons: [['出示二维码', 'codes']] },
  cash: { name: '现金支付', buttons: [['付款', 'cash']] },
  balance: { name: '余额支付', buttons: [['付款', 'balance']] },
  other_pay: { name: '其他线下方式', buttons: [['付款', 'other']] },
  member_code: { name: '会员自主扫码支付', buttons: [['出示二维码', 'member']] },
}

/** Those of a page that the shop offers, in the page's order. */
export const offeredMethods = (methods: Method[], payment: PaySetting) =>
  methods.filter(method => isOne(payment[method]?.type))

/** What a method costs more or less: the percentage as the server writes it, with its sign. */
export function rateText(method: Method, payment: PaySetting) {
  const rate = Number(payment[method]?.rate)
  return rate && method !== 'member_code' ? `(${rate > 0 ? '加收' : '立减'}${payment[method]!.rate}%)` : ''
}
