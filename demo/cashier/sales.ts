/*
 * Turns the till's open statement into an order with a payment, and books or cancels that payment.
 * Both opening routes go through open, which places the sale and hands the payment its check,
 * close and book steps. Booking leaves the reward on the sale, where the success route reads it
 * once the payment is paid. A payment opened for the member's code also carries the statement's
 * number, by which it is found again to be cancelled.
 */
import { cancelOrder, createOrder, getPaySuccess, getQrcodeMember, qrcodeMemberCancel } from '../../src/api/cashier'
import type { PaySuccess, SettleOptions } from '../../src/api/cashier'
import { giveCoupon } from '../member/coupons'
import { changePurse } from '../member/ledger'
import { cents, moment } from '../random'
import { answers, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { cancelPayment, openPayment, payCode, paymentOf } from './payments'
import { checkFunds, closeSale, paySale, placeSale, saleOf } from './sale'
import type { CounterSale } from './sale'
import { memberOf, statementOf } from './till'

declare module './sale' {
  interface CounterSale {
    /** what the purchase has earned its member */
    reward?: PaySuccess
  }
}

/** A sale earns a member 10 points for each 100 yuan, and from 200 on a coupon too. */
function reward(shop: Shop, { order }: CounterSale): PaySuccess {
  const member = memberOf(shop, order)
  const price = cents(order.pay_price)
  // Full hundreds count: 250.00 is 25000 cents, so 2 x 10 = 20 points, while 99.99 earns nothing.
  const credit = Math.floor(price / 10000) * 10
  if (!member || !credit) return { gift: null, prize: null }
  changePurse(shop, member, 'credit', credit, { kind: 'gift', remark: '消费奖励' })
  const given = price >= 20000 ? shop.couponStock[2] : undefined
  if (given) giveCoupon(shop, member.id, given, { from_text: '满赠' })
  return {
    gift: given ? { coupon: [{ title: given.title, enough_text: '无门槛', sendCount: 1 }] } : null,
    prize: { credit },
  }
}

/** The open statement becomes an order that waits for its money. */
function open(call: Call, options: Partial<SettleOptions>) {
  const { shop, account } = call
  const sale = placeSale(call, options)
  // Read now and kept for book, since the till has a new statement once the sale is paid.
  const { remark } = statementOf(call)
  return openPayment(call, {
    id: sale.order.id,
    type: 'order',
    due: sale.rest,
    check: by => checkFunds(shop, sale, by),
    close: () => closeSale(sale),
    book(by) {
      // A sale that can't be paid any more stops here, before a reward or remark is written.
      if (!paySale(shop, sale, by)) refuse('该订单已关闭')
      sale.reward = reward(shop, sale)
      if (!remark) return
      sale.order.remarks = [{ id: shop.nextId(), name: account.username, create_time: moment(), remark }]
      sale.order.remark_num = 1
    },
  })
}

/** The end of a sale: its order, or its payment by the member alone. */
export const sales: Area = {
  routes: [
    answers(createOrder, call => ({
      data: { order_id: open(call, call.query as Partial<SettleOptions>).id },
    })),

    answers(cancelOrder, call => cancelPayment(paymentOf(call, 'order'))),

    answers(getQrcodeMember, call => {
      if (text(call.query.statementsNo) !== statementOf(call).no) refuse('结算单已变更，请刷新后重试')
      const payment = Object.assign(open(call, {}), { offer: text(call.query.statementsNo) })
      return { data: { id: payment.id, url: payCode(call, payment, 'wechat') } }
    }),

    answers(qrcodeMemberCancel, ({ shop, account, query }) => {
      const no = text(query.statementsNo)
      // The newest match wins, and an empty number matches nothing. Without a match the cancel
      // passes silently.
      const offer = shop.payments.findLast(one => no && one.offer === no && one.uid === account.uid)
      if (offer) cancelPayment(offer)
    }),

    answers(getPaySuccess, call => {
      if (paymentOf(call, 'order').state !== 'paid') refuse('订单未支付')
      return { data: saleOf(call.shop, call.query.order_id).reward }
    }),
  ],
}
