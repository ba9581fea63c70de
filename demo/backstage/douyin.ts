/*
 * Redeems Douyin coupons, either directly or for goods by way of an order, and keeps a record of
 * each redemption. A coupon is found by its code, claim checks the wanted units and hands back the
 * step that subtracts them, and record then files the write-off. The lists and details of past
 * redemptions are limited to the place that asks. Coupons with members keep two counts, the
 * coupon's own and one for each member, and both go down together.
 */
import {
  dyCalculate,
  dyCouponSend,
  dyExchange,
  dyPostSubmit,
  dyWriteOffDetail,
  dyWriteOffList,
  getDyGoodsList,
  getStore,
} from '../../src/api/douyin'
import type { DyCoupon, DyWriteOffDetail } from '../../src/api/douyin'
import { merchantOf, placeOf } from '../merch/merchants'
import { createRandom, daysAgo, moment, money } from '../random'
import { nameIn } from '../member/choices'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import { calculate, goodsRows, pickupPoints, submit } from './orders'

/** A coupon that a customer bought on Douyin, and what is left on it. */
interface Coupon extends DyCoupon {
  id: number
  /**
   * Units left. At 0 the coupon stays in the list, but couponOf no longer gives it out.
   */
  count: number
  /** what it can be redeemed for */
  goods_ids: number[]
  /** member to the units of each, where not everybody may redeem it */
  members?: Map<number, number>
}

interface WriteOff extends DyWriteOffDetail {
  id: number
  /**
   * The account that redeemed it; the list can be filtered by it.
   */
  uid: number
  /** where: 0 is the shop itself, else a store or a merchant */
  place: number
}

declare module '../shop' {
  interface Shop {
    dyCoupons: Coupon[]
    /** newest first */
    dyWriteOffs: WriteOff[]
  }
}

function couponOf(call: Call, id: unknown = call.query.id): Coupon {
  const { shop, query } = call
  const coupon = shop.dyCoupons.find(one => one.code === text(query.code))
  // Somebody acting for a merchant may not redeem the shop's coupons, even with a valid code.
  if (coupon && merchantOf(call)) refuse('该抖音券不属于当前店铺')
  // An unknown code and a used-up coupon get the same answer.
  if (!coupon?.count) return refuse('抖音券不存在或已使用')
  // Without an id the code alone is enough; with one, both have to mean the same coupon.
  return id === undefined || text(id) === text(coupon.id) ? coupon : refuse('抖音券信息有误，请重新查询')
}

function couponReply({ shop }: Call, one: Coupon): DyCoupon {
  // The members are taken out because a Map does not survive JSON; they go back as member_list
  // with each one's units.
  const { members, ...more } = one
  const coupon = { ...more, goods_ids: undefined }
  if (!members) return coupon
  // nobody redeems for a member who has been deleted
  const list = shop.members.flatMap(member => {
    const count = members.get(member.id)
    // Tests for undefined and not for 0, so a member who has used up all units is still listed.
    if (count === undefined) return []
    const { id, avatar, come_from, nickname, realname, mobile, level_id, balance, credit } = member
    const level_name = nameIn(shop.memberLevels, level_id)
    return { id, avatar, come_from, nickname, realname, mobile, level_id, level_name, balance, credit, count }
  })
  return { ...coupon, member_list: list }
}

/** Uses up units of a coupon, those of one member where it belongs to some. */
function claim(call: Call, coupon: Coupon) {
  const count = number(call.query.count)
  const member = number(call.query.member_id)
  // Turns away 0, negative numbers, fractions and whatever is not a number.
  if (!Number.isInteger(count) || count < 1) refuse('核销数量不正确')
  // A limit_count of 0 or none means no limit. With a limit of 2, a count of 3 is refused however
  // many are left.
  if (coupon.type === '3' && Number(coupon.limit_count) && count > Number(coupon.limit_count))
    refuse(`单次最多使用${coupon.limit_count}张`)
  if (count > coupon.count) refuse(`核销数量超过券的剩余数量（${coupon.count}份）`)
  // For a coupon without members the optional call skips its argument too, so find does not run
  // and no member has to be chosen. Otherwise an unknown member is refused here.
  const own = coupon.members?.get(find(call.shop.members, member, '请选择核销会员').id)
  if (coupon.members && own === undefined) refuse('请选择核销会员')
  if (own !== undefined && count > own) refuse(`核销数量超过该会员的可核销数量（${own}份）`)
  // Nothing has changed up to here. The caller runs this once the rest has succeeded: with 3 units
  // on the coupon and 2 for the member, a count of 1 leaves 2 and 1.
  return () => {
    coupon.count -= count
    if (own !== undefined) coupon.members!.set(member, own - count)
  }
}

function record(call: Call, coupon: Coupon, order_no = '') {
  const { shop, store, account, query } = call
  const count = number(query.count)
  // Added at the front to keep the newest first. Title, price and names are copied, so the record
  // does not depend on later changes to them.
  shop.dyWriteOffs.unshift({
    id: shop.nextId(),
    uid: account.uid,
    place: placeOf(call),
    type: coupon.type,
    coupon_title: coupon.title,
    writeoff_time: moment(),
    writeoff_count: count,
    price: money(Number(coupon.price) * count),
    nickname: shop.members.find(one => text(one.id) === text(query.member_id))?.nickname ?? '',
    order_no,
    shop_name: store?.store_name ?? shop.name,
    verify: account.username,
  })
}

/** In the shop all, in a store and for a merchant their own. */
function recordsOf(call: Call) {
  const place = placeOf(call)
  return call.shop.dyWriteOffs.filter(one => !place || one.place === place)
}

export const douyin: Area = {
  seed(shop) {
    // Both lists are set before the check for the app, so that the handlers find arrays in shops
    // without it as well.
    shop.dyCoupons = []
    shop.dyWriteOffs = []
    if (!shop.apps.dycoupon) return
    const random = createRandom(shop.id + 23)
    // Finds goods by the start of their titles, so titles that the shop lacks just add no id.
    const goods = (...titles: string[]) =>
      shop.goods.filter(one => titles.some(title => one.title.startsWith(title))).map(one => one.id)
    const seed = (
      note: string,
      type: string,
      title: string,
      price: string,
      count: number,
      more: Partial<Coupon> = {},
    ) => {
      const code = random.digits(15)
      // Valid from 20 days ago to 40 days ahead, with dots in place of the dashes.
      const [start_time, end_time] = [20, -40].map(days => daysAgo(days).replaceAll('-', '.')) as [string, string]
      // The extras come last and may replace the code or the goods set above them.
      const coupon = {
        id: shop.nextId(),
        code,
        type,
        title,
        price,
        count,
        start_time,
        end_time,
        goods_ids: [],
        ...more,
      }
      shop.dyCoupons.push(coupon)
      // Takes the code from the finished coupon, because the extras may have replaced the drawn
      // one.
      shop.sampleCodes.push({ kind: '抖音券', code: coupon.code, note })
    }
    const cake = goods('海盐芝士蛋糕', '手工全麦吐司', '抹茶千层', '影视会员月卡')
    // Needs at least two members, so the members have to be seeded before this area.
    const [one, two] = shop.members.map(member => member.id)
    seed('团购券，可换商品', '4', '烘焙双人下午茶', '88.00', 3, { goods_ids: cake })
    // The members' units, 2 and 1, add up to the 3 of the coupon.
    seed('团购券，指定会员', '4', '下午茶好友套餐', '66.00', 3, {
      goods_ids: cake,
      members: new Map([
        [one!, 2],
        [two!, 1],
      ]),
    })
    seed('代金券，单次最多 2 张', '3', '50 元代金券', '45.00', 5, { limit_count: 2 })
    seed('代金券，不限张数', '3', '10 元代金券', '9.00', 6, { limit_count: 0 })
    seed('团购券，到店服务', '1', '肩颈放松 60 分钟', '128.00', 1)
    seed('团购券，二维码为链接', '1', '洗车一次', '19.90', 1, {
      code: `https://coupon.demo.shop/s?t=${random.digits(6)}&shop_id=9#${random.digits(4)}`,
    })
    seed('已使用', '1', '洗剪吹一次', '39.90', 0)

    // Past records for the first five coupons in turn, each a day older than the one before, which
    // keeps the newest first. They do not lower the coupons' counts.
    shop.dyWriteOffs = Array.from({ length: 26 }, (_, index) => {
      const { type, title, price } = shop.dyCoupons[index % 5]!
      const count = random.int(1, 3)
      const member = random.pick(shop.members)
      // Index 10 gives the time 11:20:00, since 10 % 9 is 1 and 10 % 10 is 0. The uid and the name
      // in verify alternate together.
      return {
        id: shop.nextId(),
        uid: (index % 2) + 1,
        place: 0,
        type,
        coupon_title: title,
        writeoff_time: `${daysAgo(index + 1)} 1${index % 9}:20:0${index % 10}`,
        writeoff_count: count,
        price: money(Number(price) * count),
        nickname: member.nickname,
        order_no: '',
        shop_name: shop.name,
        verify: index % 2 ? '小周（核销员）' : '林晓（店主）',
      }
    })
  },

  routes: [
    answers(dyExchange, call => ({ data: couponReply(call, couponOf(call)) })),

    answers(dyCouponSend, call => {
      const coupon = couponOf(call)
      // Checks and subtracts in one go, as no order has to succeed in between.
      claim(call, coupon)()
      record(call, coupon)
    }),

    answers(getDyGoodsList, call => {
      const coupon = find(call.shop.dyCoupons, call.query.id, '抖音券不存在或已使用')
      return goodsRows(call, one => coupon.goods_ids.includes(one.id))
    }),

    answers(dyCalculate, call => calculate(call, true)),

    answers(dyPostSubmit, call => {
      // Here the coupon's id comes as dycoupon_id. The fallback is a string and not undefined,
      // because undefined would bring in the default of query.id.
      const coupon = couponOf(call, call.query.dycoupon_id ?? '')
      const lines = (call.query.goods_info ?? []) as { goods_id: unknown; total: unknown }[]
      if (lines.some(line => !coupon.goods_ids.includes(Number(line.goods_id)))) refuse('该券不能兑换所选商品')
      // Each unit of the coupon pays for one unit of goods: lines of 2 and 1 need a count of 3.
      const units = lines.reduce((sum, line) => sum + number(line.total), 0)
      if (units !== number(call.query.count)) refuse('核销数量与商品数量不一致')
      // The claim is checked before the order is made but used only afterwards. A refused claim
      // leaves no order behind, and a refused order costs no units.
      const use = claim(call, coupon)
      const order = submit(call, true)
      use()
      record(call, coupon, order.order_no)
      return { order: { id: order.id } }
    }),

    answers(getStore, pickupPoints),

    answers(dyWriteOffList, call => {
      const { query, platform } = call
      const own = recordsOf(call)
      const [from = '', until = ''] = (query.writeoff_time ?? []) as string[]
      // An empty filter lets all records pass. Times are compared as text, which works while the
      // bounds are written like the stored times, from year down to second.
      const found = own.filter(
        one =>
          (!text(query.uid) || text(one.uid) === text(query.uid)) &&
          one.coupon_title.includes(text(query.coupon_title)) &&
          (!from || one.writeoff_time >= from) &&
          (!until || one.writeoff_time <= until),
      )
      const { list, pageCount } = rows(found, query)
      // Built from all records of the place and not from the filtered ones, so the choice of
      // people does not shrink when a filter is set.
      const known = new Set(own.map(one => one.uid))
      const manage_list = platform.accounts
        .filter(one => known.has(one.uid))
        .map(({ uid: id, username: name }) => ({ id, name }))
      return { page: number(query.page, 1), pageCount, data: { list: list.map(listRow) }, manage_list }
    }),

    answers(dyWriteOffDetail, call => ({
      data: find(recordsOf(call), call.query.id),
    })),
  ],
}

/**
 * Leaves out who redeemed and where, which the detail call gives.
 */
const listRow = ({ id, type, coupon_title, writeoff_time, writeoff_count, price }: WriteOff) => ({
  id,
  type,
  coupon_title,
  writeoff_time,
  writeoff_count,
  price,
})
