/*
 * Carries out what staff do to an order: confirm its payment, hand it over, ship, close or refund
 * it, and write off bookings and gifts. Most routes fetch the order through `orderThatMay`, which
 * reads the flags that `allow` last wrote, then check the password or the input, and only then
 * change the order. That sequence matters, because the order objects are shared and nothing here
 * rolls a change back. The changes themselves are left to helpers such as `payOrder`,
 * `closeOrder`, `handOver` and `refundAndClose`.
 */
import {
  orderBookeaseConfirm,
  orderBookingConfirmUse,
  orderBookingOnceConfirmUse,
  orderClose,
  orderFetch,
  orderFinish,
  orderGiftpackageCloseConfirm,
  orderGiftpackageWriteOffGet,
  orderGiftpackageWriteOffSubmit,
  orderPay,
  orderRefundAndClose,
} from '../../src/api/order'
import type { OrderActionFlags } from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import { checkShelves } from './books'
import { codesOf } from './booking'
import { allow, closeOrder, payOrder, sendOrder } from './order'
import type { Order } from './order'
import { passwordFits } from '../sessions'
import { kept, keptCents, refundAndClose } from './refund-money'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import { checkGift, giftCodes, giftInfo, handOver, useBooking, useGift, weigh } from '../verify/verify'

/** The order that a call names. */
export const orderOf = ({ orders, query }: Call, id = query.id) => find(orders, id, '订单不存在')

/** The order, as long as it still allows the action: someone else may have been faster. */
export function orderThatMay(call: Call, flag: keyof OrderActionFlags, id = call.query.id): Order {
  const order = orderOf(call, id)
  // The flags are as fresh as the last call of `allow`, so code that changes a status without
  // calling it would let a wrong action through here.
  return order[flag] === 1 ? order : refuse(`订单${order.status_text}，不能执行此操作，请刷新后查看`)
}

/** What the operator confirms with the own password. */
export function checkPassword({ account, query }: Call) {
  if (!text(query.password)) refuse('请输入系统登录密码')
  if (!passwordFits(account, query.password)) refuse('登录密码错误')
}

/** The platform asks before it ships an order whose shipment the WeChat mini program can't be told of. */
export function checkSync({ query }: Call, order: Order) {
  // The same call passes once it is repeated with a non-zero `not_synchronize_wxapp`.
  if (order.wxapp_sync_fails && !number(query.not_synchronize_wxapp))
    refuse('微信小程序发货信息同步失败，继续发货将不再同步，是否继续？', 820000)
}

/** Notes the empty buckets that came back with a delivery of water. */
function takeBuckets({ query }: Call, { deliver_water: water }: Order) {
  // Orders without water, and calls that don't mention buckets, go on unchanged.
  if (!water || !('retrieve_bucket_count' in query)) return
  const count = number(query.retrieve_bucket_count)
  // With 3 buckets delivered, 0 to 3 may come back; 4, -1 or 1.5 is refused before anything is
  // written.
  if (!Number.isInteger(count) || count < 0 || count > water.bucket_count) refuse('取桶个数不正确')
  Object.assign(water, {
    retrieve_bucket_count: count,
    retrieve_bucket_operate: number(query.retrieve_bucket_operate),
    retrieve_bucket_describe: text(query.retrieve_bucket_describe).slice(0, 255),
  })
}

function refundable({ status, type, order_type }: Order) {
  // Gift packages (13) get status 2 as soon as they are paid, so that status alone doesn't rule
  // out their refund; water (21) is let through as well.
  if (status === '2') return type === '13' || type === '21'
  return status === '1' || status === '1.5' || (status === '3' && order_type === '19')
}

export const orderOp: Area = {
  routes: [
    answers(orderPay, call => {
      const order = orderThatMay(call, 'pay_able')
      checkPassword(call)
      // A presale order (5) is paid in two calls. The first lands in the else branch and notes the
      // deposit; the second finds `deposit_is_pay` set and pays the balance. Any other order is
      // paid in one.
      if (order.order_type !== '5' || order.deposit_is_pay) {
        if (order.order_type === '5' && !order.can_pay_balance) refuse('还不能支付尾款')
        // Stands before the first write, so a refusal leaves the order unpaid.
        checkShelves(call.shop, order)
        if (order.order_type === '5') order.balance_payment_is_pay = 1
        payOrder(order)
      } else {
        order.deposit_is_pay = 1
        // The status stays "0", so the order can still be paid, and `allow` now raises
        // `can_pay_balance` to 1.
        allow(order)
      }
    }),

    answers(orderFinish, call => {
      const order = orderThatMay(call, 'receive_able')
      // a delivery of water is confirmed with its buckets
      if (!('retrieve_bucket_count' in call.query) || 'password' in call.query) checkPassword(call)
      takeBuckets(call, order)
      handOver(call, order)
    }),

    answers(orderFetch, call => {
      const order = orderThatMay(call, 'selffetch_able')
      // Asks before `takeBuckets` writes to the order, so a call that ends with the question has
      // changed nothing.
      checkSync(call, order)
      takeBuckets(call, order)
      weigh(call.shop, order, (call.query.order_goods_weight ?? {}) as Record<string, unknown>)
      handOver(call, order)
    }),

    answers(orderClose, call => {
      const order = orderThatMay(call, 'close_able')
      // A reason of blanks counts as none, and the order is then neither marked nor closed.
      order.remark_close_saler = text(call.query.remark).trim() || refuse('请填写关闭原因')
      closeOrder(order)
    }),

    answers(orderRefundAndClose, call => {
      const { query } = call
      const order = orderOf(call)
      if (!refundable(order)) refuse(`订单${order.status_text}，不能退款，请刷新后查看`)
      // what waits at the counter may just have been handed over
      if (order.status === orderStatus.atCounter && order.type !== '21') checkPassword(call)
      const left = keptCents(order)
      // The query gives yuan, the comparison needs whole cents: 0.29 * 100 falls just short of 29
      // in floating point, and rounding restores it. Without a price all that is left goes back,
      // which may be 0; a price of 0 that is named is refused below.
      const refund = 'refund_price' in query ? Math.round(number(query.refund_price) * 100) : left
      if ('refund_price' in query && refund <= 0) refuse('退款金额不正确')
      if (refund > left) refuse('退款金额不能大于实付金额')
      refundAndClose(call.shop, order, refund)
      order.remark_close_saler = text(query.remark_close_saler)
    }),

    answers(orderBookeaseConfirm, call => sendOrder(orderThatMay(call, 'send_able', call.query.order_id))),

    answers(orderBookingConfirmUse, call => {
      const order = orderThatMay(call, 'receive_able', call.query.order_id)
      checkPassword(call)
      handOver(call, order)
    }),

    answers(orderGiftpackageWriteOffGet, call => {
      const order = orderOf(call, call.query.order_id)
      const { time_type, start_effective_time } = order.giftpackage_order ?? refuse('该订单没有礼包')
      // Compares the objects themselves, so the gifts must point to the very order in
      // `call.orders`, not to a copy.
      const codes = giftCodes(call.shop).filter(({ item }) => item.order === order)
      const list = codes.map(code => ({
        ...giftInfo(call.shop, code),
        write_off_code: code.used_write_off_code,
        name: order.merch?.name ?? call.shop.name,
        status: code.status,
      }))
      return { setting: { time_type, start_effective_time }, list, settings: {} }
    }),

    /** All of them or none. */
    answers(orderGiftpackageWriteOffSubmit, call => {
      // Ids are looked up among the gifts of this call's orders alone, so those of other orders
      // are not found.
      const own = giftCodes(call.shop).filter(({ item }) => call.orders.includes(item.order))
      const chosen = ((call.query.write_off_data ?? []) as Params[]).map(({ id, store_id }) => ({
        code: find(own, id, '该礼品不存在'),
        store_id,
      }))
      if (!chosen.length) refuse('请选择至少一个需要核销的礼包商品')
      // Every code is checked before the first is used; in a single loop, a refusal at the third
      // would leave two already written off.
      for (const { code, store_id } of chosen) checkGift(code, store_id)
      for (const { code, store_id } of chosen) useGift(call, code, { store_id })
    }),

    answers(orderBookingOnceConfirmUse, call => {
      const { shop, query } = call
      const order = orderThatMay(call, 'receive_able', query.order_id)
      checkPassword(call)
      const code =
        codesOf(shop, order).find(one => one.verify_code === text(query.finish_code)) ?? refuse('预约码不存在')
      if (code.status) refuse('预约码已使用')
      // Uses up this one code, where `orderBookingConfirmUse` passes the whole order to
      // `handOver`.
      useBooking(call, order, [code])
    }),

    answers(orderGiftpackageCloseConfirm, call => {
      const order = orderOf(call, call.query.order_id)
      // An order may hold several gifts with several codes each: two gifts of 3 codes, 2 of them
      // used, give a count of 6 and 2 written off.
      const codes = call.shop.gifts.filter(item => item.order === order).flatMap(item => item.codes)
      return {
        pay_price: kept(order),
        giftpackage_count: codes.length,
        write_off_count: codes.filter(code => code.status).length,
      }
    }),
  ],
}
