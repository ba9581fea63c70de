import { adds, get, post } from './endpoint'
import type { Scalar } from './endpoint'

/** The quick collection has a statement and an order of its own, apart from the cashier's. */
export type Wallet = 'wechat' | 'alipay'

/** `status` of its order */
export const collected = 3
export const withdrawn = -1

interface Choices {
  coupon_id: 0
  credit: 0
  remove_zero: 0
}
interface OrderPayment {
  order_id: Scalar
  pay_type: Wallet
  type: 'order'
}

const api = '/shop/apps/checkstand/console'
/** Of calls that are sent again, or that nobody waits for. */
const brief = { timeout: 8000 }

export const checkstandAddCollectionGoods = post<object, { price: string; from: 'assistant' }>(
  `${api}/statements/add-collection-goods`,
)
/** The member's id travels as `mobile`. */
export const checkstandGetMember = post<object, { type: 'member'; mobile: Scalar }>(`${api}/member/get-member`)
export const checkstandCreate = post<
  { data: { order: { id: Scalar; pay_price: Scalar } } },
  Choices & { gift_data: object }
>(`${api}/statements/create`, { about: 'data' })
export const checkstandPay = adds<object, OrderPayment & { payment_code: string }>(`${api}/pay/index`, {
  toast: false,
})
export const checkstandPayStatus = get<{ order?: { status: Scalar } }, OrderPayment>(`${api}/pay/get-status`, brief)
export const checkstandPayConfirm = post<object, Choices>(`${api}/statements/confirm`, brief)
export const checkstandPaySuccess = get<object, { order_id: Scalar }>(`${api}/pay/pay-success`, brief)
export const checkstandCancelOrder = post<object, { order_id: Scalar }>(`${api}/statements/cancel-order`, brief)
