import { codeQrcode, getStatus, payIndex } from '../../src/api/cashier'
import type { Payment as PaymentCall } from '../../src/api/cashier'
import { qrAddress } from '../pictures'
import { cents, money } from '../random'
import { Refusal, answers, originOf, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { CounterPayment } from './shifts'

/** Something that is paid at the counter. It becomes an order, a higher balance or a card when the money is there. */
export interface Payment {
  id: number
  type: PaymentCall['type'] | 'console'
  /** whose till it is */
  uid: number
  /** in cents, without what a balance pays beside it */
  due: number
  state: 'open' | 'paid' | 'cancelled'
  /** the statement that was offered to its member, who pays alone */
  offer?: string
  /** empty until the customer is asked */
  by: CounterPayment | ''
  /** the customer has been asked: how often the platform is still asked before the money is there */
  looks?: number
  /** refuses what can't be paid in this way, before anyone is asked for money */
  check?: (by?: CounterPayment) => unknown
  /** what the money does. Where it refuses, the money is given back */
  book: (by: CounterPayment) => void
  /** what goes when nobody pays */
  close?: () => void
}

declare module '../shop' {
  interface Shop {
    payments: Payment[]
  }
}

/** What was cancelled before stays so: a cancel whose answer was lost is sent again. */
export function cancelPayment(payment: Payment) {
  if (payment.state === 'paid') refuse('订单已支付，不能取消')
  if (payment.state === 'open') payment.close?.()
  payment.state = 'cancelled'
}

/** Takes the place of what the same person had open of this kind: nobody can pay twice for one sale. */
export function openPayment(
  { shop, account: { uid } }: Pick<Call, 'shop' | 'account'>,
  payment: Pick<Payment, 'type' | 'due' | 'check' | 'book' | 'close'> & { id?: number },
): Payment {
  const before = shop.payments.filter(one => one.uid === uid && one.type === payment.type && one.state === 'open')
  before.forEach(cancelPayment)
  const open: Payment = { id: shop.nextId(), uid, state: 'open', by: '', ...payment }
  shop.payments.push(open)
  return open
}

function checkOpen({ state, check }: Payment, by?: CounterPayment) {
  if (state === 'paid') refuse('该订单已支付')
  if (state === 'cancelled') refuse('该订单已取消')
  check?.(by)
}

/** The money is there, once. */
export function receive(payment: Payment, by: CounterPayment) {
  checkOpen(payment, by)
  payment.book(by)
  Object.assign(payment, { state: 'paid', by })
}

export function paymentOf({ shop, account, query }: Call, type = text(query.type), id = query.order_id): Payment {
  const known = shop.payments.find(one => text(one.id) === text(id) && one.type === type && one.uid === account.uid)
  return known ?? refuse('订单不存在')
}

/** The wallet behind a customer's payment code. The code itself is not kept. */
export function walletOf(code: string): CounterPayment {
  if (/^1[0-5]\d{16}$/.test(code)) return 'wechat'
  return /^(2[5-9]|30)\d{14,22}$/.test(code) ? 'ali' : refuse('付款码无效，请客户刷新后重试')
}

/** The last digit says how it ends: 0 is refused, 9 never pays, any other has paid when it is asked for again. */
export function askWallet(payment: Payment, code: string) {
  const by = walletOf(code)
  checkOpen(payment, by)
  if (code.endsWith('0')) refuse('付款码已失效，请客户刷新后重试')
  Object.assign(payment, { by, looks: code.endsWith('9') ? Infinity : 2 })
}

/** Looks whether the customer has paid. What can't be booked any more is given back and stays unpaid. */
export function lookAt(payment: Payment) {
  if (payment.state !== 'open' || payment.looks === undefined || --payment.looks) return
  try {
    receive(payment, payment.by || 'wechat')
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    cancelPayment(payment)
  }
}

function takeCash(payment: Payment, typed: string): number {
  const received = cents(typed || refuse('请输入收款金额'))
  if (!(received >= payment.due)) refuse('收款金额不能少于支付金额')
  receive(payment, 'cash')
  return received - payment.due
}

/** A code that leads a customer to the page on which the payment is made. */
export const payCode = ({ headers, shop }: Pick<Call, 'headers' | 'shop'>, { id }: Payment, by: CounterPayment) =>
  qrAddress(`${originOf(headers)}/api/demo/pay?shop=${shop.id}&id=${id}&by=${by}`)

export const payments: Area = {
  seed(shop) {
    shop.payments = []
  },

  routes: [
    answers(payIndex, call => {
      const { query } = call
      const payment = paymentOf(call)
      let change = 0
      if (query.pay_type === 'scan') askWallet(payment, text(query.payment_code).trim())
      else if (query.pay_type === 'cash') change = takeCash(payment, text(query.cash_money))
      else if (query.pay_type === 'balance' || query.pay_type === 'other') receive(payment, query.pay_type)
      else refuse('请选择支付方式')
      return { data: { order_id: payment.id, money: money(change / 100) } }
    }),

    /** The second shop has one code for both wallets. */
    answers(codeQrcode, call => {
      const payment = paymentOf(call)
      checkOpen(payment)
      const code = (by: CounterPayment) => payCode(call, payment, by)
      const one = call.shop.id === 102
      return {
        data: {
          qrcode_wechat: one ? '' : code('wechat'),
          qrcode_alipay: one ? '' : code('ali'),
          qrcode_aggregated: one ? code('wechat') : '',
        },
      }
    }),

    answers(getStatus, call => {
      const payment = paymentOf(call)
      lookAt(payment)
      if (payment.state === 'cancelled') refuse('该订单已取消，客户的付款已原路退回')
      return { data: { status: payment.state === 'paid' ? 1 : 0, id: payment.id } }
    }),
  ],
}
