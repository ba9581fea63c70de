/*
 * Takes a single typed amount from a customer, apart from the cashier's statement. The amount must
 * be entered first, since choosing a member and creating the order both read the account's
 * collection. Creating places an order and a counter sale and opens a payment, which the later
 * routes pay, poll or cancel. Confirming drops the collection, so the next customer starts afresh.
 */
import {
  checkstandAddCollectionGoods,
  checkstandCancelOrder,
  checkstandCreate,
  checkstandGetMember,
  checkstandPay,
  checkstandPayConfirm,
  checkstandPayStatus,
  checkstandPaySuccess,
  collected,
  withdrawn,
} from '../../src/api/checkstand'
import { merchantOf, soldBy } from '../merch/merchants'
import { enterOrder } from '../order/books'
import { placeOrder } from '../order/order'
import { cents, money } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { askWallet, cancelPayment, lookAt, openPayment, paymentOf } from './payments'
import { closeSale, paySale } from './sale'
import type { CounterSale } from './sale'

/** What a person collects beside the cashier's statement: one amount, of one member or of nobody. */
interface Collection {
  /**
   * The account that typed the amount; each has at most one collection.
   */
  uid: number
  price: string
  /**
   * 0 while no member has been chosen.
   */
  member_id: number
}

declare module '../shop' {
  interface Shop {
    collections: Collection[]
  }
}

const collectionOf = ({ shop, account }: Call) =>
  shop.collections.find(one => one.uid === account.uid) ?? refuse('请先输入收款金额')

const paymentAt = (call: Call) => paymentOf(call, 'console')

/** Paid in full by the customer: an order of its own, of one line without goods. */
function collect(call: Call) {
  const { shop, store, account } = call
  // Refuses when the account has entered no amount, before anything is created.
  const { price, member_id } = collectionOf(call)
  const member = member_id ? find(shop.members, member_id, '会员不存在或已被删除') : undefined
  // goods_id 0 marks that no goods stand behind the line; the collected amount is its unit price,
  // with a total of 1.
  const line = {
    ...{
      id: shop.nextId(),
      goods_id: 0,
      option_id: 0,
      title: '直接收款',
      thumb: '',
      option_title: '',
      type: 1,
      total: 1,
    },
    ...{ can_send_count: 1, price_unit: price, refund_status: 0, refund_id: 0 },
  }
  const order = placeOrder(shop, [line], {
    ...{ dispatch_type: 2, create_from: 6, member_id: member?.id ?? 0, remark_buyer: '' },
    ...{ member_nickname: member?.nickname ?? '散客', buyer_name: member?.realname ?? '散客' },
    buyer_mobile: member?.mobile ?? '',
    store_id: store?.id ?? 0,
    ...soldBy(merchantOf(call)),
  })
  enterOrder(shop, order)
  const due = cents(price)
  const nothing = { statement: '', lines: [], coupons: [], credit: 0, balance: 0 }
  // The whole amount is still open, and there are no coupons, points or balance to settle with it.
  const sale: CounterSale = { order, uid: account.uid, rest: due, ...nothing }
  shop.counterSales.push(sale)
  return openPayment(call, {
    id: order.id,
    type: 'console',
    due,
    // A paySale without a result means that the sale can't be paid any more, which becomes a
    // refusal; void drops the result otherwise.
    book: by => void (paySale(shop, sale, by) || refuse('该订单已关闭')),
    close: () => closeSale(sale),
  })
}

export const quickCollection: Area = {
  seed(shop) {
    shop.collections = []
  },

  routes: [
    /** One amount at a time: the next takes its place. */
    answers(checkstandAddCollectionGoods, ({ shop, account, query }) => {
      const price = text(query.price)
      // The pattern allows digits with up to two decimals and so keeps out signs and exponents;
      // the second test refuses zero.
      if (!/^\d+(\.\d{0,2})?$/.test(price) || !(number(price) > 0)) refuse('请输入正确的收款金额')
      // Removes only this account's amount, so several cashiers can collect side by side. The new
      // entry starts with member 0 and thereby forgets the member chosen before.
      shop.collections = shop.collections.filter(one => one.uid !== account.uid)
      shop.collections.push({ uid: account.uid, price: money(number(price)), member_id: 0 })
    }),

    /** The member's id comes in the field of the mobile number. */
    answers(checkstandGetMember, call => {
      // The collection is looked up first, so without an amount this refuses before the member is
      // searched.
      collectionOf(call).member_id = find(call.shop.members, call.query.mobile, '会员不存在').id
    }),

    answers(checkstandCreate, call => {
      const { id, due } = collect(call)
      return { data: { order: { id, pay_price: money(due / 100) } } }
    }),

    answers(checkstandPay, call => askWallet(paymentAt(call), text(call.query.payment_code))),

    answers(checkstandPayStatus, call => {
      const payment = paymentAt(call)
      // Comes before the state is read, so that a change it makes is already in the answer.
      lookAt(payment)
      return { order: { id: payment.id, status: { open: 0, paid: collected, cancelled: withdrawn }[payment.state] } }
    }),

    answers(checkstandPayConfirm, ({ shop, account }) => {
      shop.collections = shop.collections.filter(one => one.uid !== account.uid)
    }),

    answers(checkstandPaySuccess, call => {
      // Changes nothing and answers only whether the payment has arrived, by refusing if it
      // hasn't.
      if (paymentAt(call).state !== 'paid') refuse('订单未支付')
    }),

    answers(checkstandCancelOrder, call => cancelPayment(paymentAt(call))),
  ],
}
