/*
 * Answers the two requests of a member's page: the full record, and the figures of its trade. Both
 * look up the member first and then compute their reply from the lists of the shop, without
 * storing a result. The record starts from the row that the member list shows and adds counts,
 * card, groups, inviter and form answers. The trade figures are drawn from the orders that the
 * call hands over, while the groups are drawn from shop.orders.
 */
import { memberDetail, memberGetTrade } from '../../src/api/member-detail'
import type { HeldCard as HeldCardRecord, MemberDetailRecord, TradeReply } from '../../src/api/member-detail'
import { money, sum } from '../random'
import { answers, find } from '../routes'
import type { Area } from '../routes'
import type { Order } from '../order/order'
import { kept } from '../order/refund-money'
import type { Shop } from '../shop'
import { agentRecord } from './agents'
import { couponStatus } from './coupons'
import { formOf } from './forms'
import { lastView, memberRow, openidOf } from './list'
import type { Member } from './member'
import { usableCards } from './time-cards'
import { vehicleOf } from './vehicles'

const ordersOf = (orders: Order[], { id }: Member) => orders.filter(order => order.member_id === id)

/**
 * The member keeps just the ids of card and option, so name, price and days are read from the
 * shop's present cards. Cutting end_time to 10 characters leaves the date, and an endless card's
 * empty text stays empty.
 */
function heldCard(shop: Shop, { card }: Member): HeldCardRecord | undefined {
  if (!card) return undefined
  const { name, option } = find(shop.memberCards, card.card_id)
  const { price, days, is_forever } = find(option, card.option_id)
  return { name, price, is_forever, card_days: days, end_time: card.end_time.slice(0, 10), is_try: card.is_try ?? 0 }
}

/** The groups that a member falls into by itself. */
function groupsOf(shop: Shop, member: Member) {
  // Orders without a pay_time don't count as bought. A member with exactly one paid order is
  // therefore in neither the first group, which needs two, nor the last, which needs none.
  const bought = ordersOf(shop.orders, member).filter(order => order.pay_time).length
  const groups: [name: string, belongs: boolean][] = [
    ['复购会员', bought > 1],
    ['储值会员', Number(member.balance) >= 1000],
    ['未消费会员', !bought],
  ]
  return groups.filter(([, belongs]) => belongs).map(([name]) => ({ name }))
}

/**
 * Counts are taken afresh at each call, so they follow coupons and cards as these are given or
 * used. For coupons just status 1 counts, which leaves out used, expired and passed-on ones. An
 * app that the shop lacks is reported as 0.
 */
function detailOf(shop: Shop, member: Member): MemberDetailRecord {
  const { apps } = shop
  // Without a detail the default address is empty, even if province or city are filled in.
  const { address } = member
  const inviter = shop.members.find(one => one.id === member.agent_id)
  const of = (one: { member_id: number }) => one.member_id === member.id
  return {
    ...memberRow(shop, member),
    mobile_verified: member.mobile_verified,
    is_black: member.is_black,
    balance_freeze: member.balance_freeze,
    coupon_count: shop.coupons.filter(one => of(one) && couponStatus(one) === 1).length,
    gift_card_num: shop.giftCards.filter(of).length,
    timegoods_num: usableCards(shop, member.id).length,
    has_exchange: apps.exchange ?? 0,
    has_timegoods: apps.timegoods ?? 0,
    has_merch: apps.merch ?? 0,
    has_teambonus: apps.teambonus ?? 0,
    member_card_plugin: apps.membercard ?? 0,
    member_card_power: apps.membercard ?? 0,
    member_card_info: heldCard(shop, member),
    tags: shop.memberTags.filter(tag => member.tag_ids.includes(Number(tag.id))),
    portrait: groupsOf(shop, member),
    sex: member.sex,
    birthday: member.birthday,
    remark: member.remark,
    openid: openidOf(member),
    create_time: member.create_time,
    default_address: address.detail && [address.province, address.city, address.area, address.detail].join(''),
    inviter: inviter?.nickname,
    invitee_num: shop.members.filter(one => one.agent_id === member.id).length,
    commission: agentRecord(shop, member),
    form_data: formOf(shop, member),
    store_member_basic: shop.settings.has_tamsel ? vehicleOf(shop, member) : undefined,
  }
}

/** The same orders that the order list shows of the member. */
function tradeOf(all: Order[], member: Member): TradeReply {
  const orders = ordersOf(all, member)
  // Sorting as text puts the latest time last as long as all times share one fixed format with the
  // year first. A member without orders gets an empty text here.
  const last =
    orders
      .map(order => order.create_time)
      .sort()
      .at(-1) ?? ''
  // Here refunded is summed in cents and divided once at the end: 1250 and 500 give 1750, shown as
  // 17.50. Without orders the reply shows a dash as the last order time, while lastView is handed
  // the empty text.
  return {
    statistics: {
      order_money: sum(orders.map(kept)),
      order_count: orders.length,
      refund_count: orders.filter(order => order.order_goods.some(line => line.refund_status)).length,
      refund_money: money(orders.reduce((total, { refunded = 0 }) => total + refunded, 0) / 100),
    },
    last_order_time: last || '-',
    last_view_time: lastView(member, last),
  }
}

export const memberDetails: Area = {
  routes: [
    answers(memberDetail, ({ shop, query }) => ({
      data: detailOf(shop, find(shop.members, query.id, '会员不存在或已被删除')),
    })),
    answers(memberGetTrade, ({ shop, orders, query }) =>
      tradeOf(orders, find(shop.members, query.member_id, '会员不存在或已被删除')),
    ),
  ],
}
