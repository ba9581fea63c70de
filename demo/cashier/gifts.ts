/*
 * Lists the shop's own coupons and hands them to the member bound to the till. Giving works in two
 * passes: the first finds each coupon and checks its count, the second changes stock and member.
 */
import { cashierSendCoupon, getCouponList } from '../../src/api/cashier'
import type { CashierCoupon } from '../../src/api/cashier'
import { giveCoupon } from '../member/coupons'
import { answers, find, refuse, text } from '../routes'
import type { Area } from '../routes'
import { memberOf, tillOf, unitOf } from './till'

/** Coupons that the counter gives to the member who stands there. */
export const counterCoupons: Area = {
  routes: [
    answers(getCouponList, ({ shop, query }) => ({
      data: {
        list: shop.couponStock
          .filter(coupon => !coupon.merch && coupon.title.includes(text(query.keywords).trim()))
          .map(({ id, title, type, amount, enough, stock }): CashierCoupon => ({
            ...{ id, title, type, amount, stock },
            enough: Number(enough) ? `满${Number(enough)}元可用` : '无门槛',
            infiniteStock: '0',
          })),
      },
    })),

    /** All or none. */
    answers(cashierSendCoupon, call => {
      const { shop, query } = call
      const member = memberOf(shop, tillOf(call)) ?? refuse('请先选择会员')
      // A refusal in this pass comes before any stock has changed. Taking the whole stock is
      // allowed: 5 of 5 passes, 6 is refused.
      const wanted = ((query.data ?? []) as { id: number; num: number }[]).map(({ id, num }) => {
        const coupon = find(shop.couponStock, id, '优惠券不存在')
        const count = unitOf(num)
        if (count > Number(coupon.stock)) refuse(`${coupon.title}库存不足`)
        return { coupon, count }
      })
      // An empty list passes the checks above, so it is refused here.
      if (!wanted.length) refuse('请选择优惠券')
      for (const { coupon, count } of wanted) {
        coupon.stock = Number(coupon.stock) - count
        // Each piece is a coupon of its own: a count of 3 lowers the stock once by 3 and calls
        // giveCoupon three times.
        for (let one = 0; one < count; one++) giveCoupon(shop, member.id, coupon, { from_text: '收银台赠送' })
      }
    }),
  ],
}
