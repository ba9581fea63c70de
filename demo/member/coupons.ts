import { memberSendCouponList, sendCoupon } from '../../src/api/member'
import { memberGetCouponList } from '../../src/api/member-assets'
import type { ChatCoupon } from '../../src/api/customer'
import type { VerifyCoupon } from '../../src/api/verify'
import { moment } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import { merchantOf } from '../merch/merchants'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

/** A coupon in a member's hands. It is good until its end, or until it has been used. */
export interface Coupon extends VerifyCoupon {
  id: number
  /** 16 characters, to be shown at the counter */
  code: string
  member_id: number
  /** how the member got it */
  from_text: string
  create_time: string
  end_time: string
  used_time: string
  /** the member has passed it on to somebody else */
  passed_on?: boolean
}

declare module '../shop' {
  interface Shop {
    /** what the shop has to give away */
    couponStock: ChatCoupon[]
    coupons: Coupon[]
  }
}

type Given = VerifyCoupon & Partial<Pick<ChatCoupon, 'expiry_fixed_time' | 'expire_text'>>

/** As the coupon says: some days from now, or a date. */
function endOf({ expiry_fixed_time, expire_text }: Given) {
  if (expire_text && !Number(expiry_fixed_time)) return `${expire_text.to} 23:59:59`
  return moment(Date.now() + Number(expire_text?.to ?? 30) * 86400000)
}

/** Puts a coupon into a member's hands. */
export function giveCoupon(shop: Shop, member_id: number, coupon: Given, change: Partial<Coupon> = {}): Coupon {
  const { title, type, amount, enough } = coupon
  const given: Coupon = {
    id: shop.nextId(),
    code: shop.random.digits(16),
    member_id,
    title,
    type,
    amount,
    enough,
    from_text: '后台赠送',
    create_time: moment(),
    end_time: endOf(coupon),
    used_time: '',
    ...change,
  }
  shop.coupons.push(given)
  return given
}

const stock: [title: string, type: number, amount: string, enough: string, stock: number][] = [
  ['满百立减券', 0, '20.00', '100.00', 120],
  ['会员日折扣券', 1, '8.5', '50.00', 30],
  ['新人无门槛券', 0, '5.00', '0.00', 3],
  ['水果专享券', 0, '8.00', '39.00', 0],
  ['鲜果满减券', 0, '6.00', '49.00', 40],
]

/** 1 good, 2 used, 3 expired, 4 passed on. */
export function couponStatus({ used_time, end_time, passed_on }: Coupon) {
  if (passed_on) return 4
  if (used_time) return 2
  return end_time < moment() ? 3 : 1
}

/** A merchant gives away and takes its own, the shop's people those of all. */
export function mayHandle(call: Pick<Call, 'shop' | 'account'>, { title }: Pick<Coupon, 'title'>) {
  const merchant = merchantOf(call)
  return !merchant || call.shop.couponStock.find(one => one.title === title)?.merch?.name === merchant.name
}

const listed = (value: unknown) => (Array.isArray(value) ? value : text(value).split(',')).filter(one => text(one))

export const coupons: Area = {
  seed(shop) {
    shop.coupons = []
    const year = new Date().getFullYear()
    shop.couponStock = stock.map(([title, type, amount, enough, stock], index) => ({
      id: shop.id * 100 + index + 1,
      title,
      type,
      amount,
      enough,
      stock,
      // the first is good for a week from the day on which it is given
      expiry_fixed_time: index ? 0 : 1,
      expire_text: index ? { from: `${year}-01-01`, to: `${year}-12-31` } : { from: '0', to: '7' },
      // the last two are a merchant's
      ...(index > 2 && shop.merchants[0] && { merch: { name: shop.merchants[0].name } }),
    }))
  },

  routes: [
    answers(memberSendCouponList, call => {
      const { shop, query } = call
      const list = shop.couponStock.filter(one => mayHandle(call, one) && one.title.includes(text(query.keywords)))
      return { list, count: list.length }
    }),

    /** A member's coupons in one of their states, the newest first. */
    answers(memberGetCouponList, ({ shop, query }) => {
      const found = shop.coupons
        .filter(one => text(one.member_id) === text(query.member_id) && couponStatus(one) === number(query.status, 1))
        .map(one => {
          const { title, from_text, type, amount, enough, create_time } = one
          return { title, from_text, type, amount, enough, create_time, status: couponStatus(one) }
        })
      return rows(found.reverse(), query)
    }),

    /** All or none: ids and counts stand in the same order. */
    answers(sendCoupon, call => {
      const { shop, query } = call
      const members = listed(query.member_id).map(id => find(shop.members, id, '会员不存在'))
      const counts = listed(query.coupon_count)
      const given = listed(query.coupon_id).map((id, at) => {
        const coupon = find(shop.couponStock, id, '优惠券不存在')
        if (!mayHandle(call, coupon)) refuse('该优惠券不属于当前店铺')
        const count = number(counts[at])
        if (!Number.isInteger(count) || count < 1) refuse('请填写优惠券数量')
        if (count * members.length > Number(coupon.stock)) refuse(`${coupon.title}库存不足`)
        return { coupon, count }
      })
      if (!members.length) refuse('请选择会员')
      if (!given.length) refuse('请选择优惠券')
      for (const { coupon, count } of given) {
        coupon.stock = Number(coupon.stock) - count * members.length
        for (const member of members) for (let one = 0; one < count; one++) giveCoupon(shop, member.id, coupon)
      }
    }),
  ],
}
