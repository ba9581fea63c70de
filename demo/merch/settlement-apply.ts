/*
 * Shows a merchant what it can settle and takes its application for a settlement. Each answer
 * first finds the merchant behind the call, so the main shop is refused here. The overview is
 * counted once and kept on the merchant until it is refreshed, while the lists and the application
 * go back to the orders and card uses themselves. An application checks everything before it marks
 * the covered rows with its id and enters the settlement in the shop. Sums are in cents until they
 * are shown.
 */
import {
  merchApplySettlement,
  merchApplySettlementInfo,
  merchSettlementData,
  merchSettlementDataRefresh,
} from '../../src/api/merch-settlement'
import type { SettlementApplyPayee, MerchSettlementOverview } from '../../src/api/merch-settlement'
import type { Order } from '../order/order'
import { orderTypes } from '../order/order'
import { day, daysAgo, moment, money } from '../random'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { merchantOf } from './merchants'
import type { Merchant } from './merchants'
import { dueOf, settleable, settleableUses, settledSums } from './settlement'
import type { Settlement } from './settlement'
import { collectorOf, priceOrders, priceUses, settles } from './settlement-prices'
import type { Amounts } from './settlement-prices'
import { balanceOf } from './split'

declare module './merchants' {
  interface Merchant {
    /** what it may settle, as it was counted last */
    overview?: MerchSettlementOverview
  }
}

/** The merchant itself: nobody else asks for its money. */
const myself = (call: Call) => merchantOf(call) ?? refuse('只有商户可以申请结算')

/** The whole last month or week. */
function spanOf(search: unknown): [from: string, until: string] {
  const today = new Date()
  if (search === 'month') {
    const [year, month] = [today.getFullYear(), today.getMonth()]
    // Date carries over by itself: in January month - 1 is last December, and day 0 is the last
    // day of the month before. In March 2024 this gives 2024-02-01 and 2024-02-29.
    return [day(new Date(year, month - 1, 1)), day(new Date(year, month, 0))]
  }
  // Counts from Monday as 0, where getDay has Sunday as 0. On a Wednesday it is 2, so last week
  // runs from 9 days ago, a Monday, to 3 days ago, a Sunday.
  const weekday = (today.getDay() + 6) % 7
  // Two empty texts set no bound in within.
  return search === 'week' ? [daysAgo(weekday + 7), daysAgo(weekday + 1)] : ['', '']
}

function within(query: Params) {
  const spans = [[text(query['time[0]']), text(query['time[1]'])], spanOf(query.time_search)]
  // A time has to fit both the dates that were sent and the named span. Only its day is held
  // against the end: "2024-05-31 18:00:00" is greater than "2024-05-31" as text, and the last day
  // would drop out.
  return (time: string) => spans.every(([from, until]) => time >= from! && (!until || time.slice(0, 10) <= until))
}

/** The whole sums go with each page of rows. */
function ordersToSettle(shop: Shop, my: Merchant, query: Params) {
  const kind = number(query.type, settles.goods)
  const all = settleable(shop, my, kind)
  const fits = within(query)
  const found = all.filter(
    one =>
      // nobody leaves out what was given back after it had been settled
      one.settled ||
      (fits(one.finish_time || one.pay_time) &&
        (!text(query.order_type) || one.order_type === text(query.order_type)) &&
        (!text(query.settle_type) || text(collectorOf(one, my)) === text(query.settle_type))),
  )
  // Taken from all orders rather than those found, so the choice of types doesn't shrink once a
  // filter is set.
  const kinds = [...new Set(all.map(one => one.order_type))].sort()
  const { list } = rows(found, query)
  // The count, the prices and the ids cover everything found; only the list is cut to a page.
  return {
    data: {
      list: list.map(({ id, order_no, pay_price, finish_time }: Order) => ({ id, order_no, pay_price, finish_time })),
      total: found.length,
      count: found.length,
      order_type_list: kinds.map(key => ({ key, name: orderTypes[key]! })),
      price_package: found.length ? priceOrders(my, found, my.settle_percent).prices : [],
      order_ids: found.map(({ id }) => id),
    },
  }
}

function usesToSettle(shop: Shop, my: Merchant, query: Params) {
  const fits = within(query)
  const uses = settleableUses(shop, my).filter(one => fits(one.time))
  const { expected, count } = priceUses(uses)
  // times_all adds up the times of each use and may exceed the number of rows. id_all holds the
  // ids of the uses, id_all_send those of the cards they belong to.
  return {
    data: { total: uses.length, count: uses.length },
    money_all: money(expected / 100),
    times_all: count,
    id_all: uses.map(({ id }) => id),
    id_all_send: uses.map(({ of }) => of.id),
  }
}

const shopsBanks = ['江南银行', '钱塘农商银行', '西湖储蓄银行'].map(name => ({ name }))

/** The ways in which the merchant can be paid: as its terms say, or as the shop has it for everyone. */
function waysOf({ withdraw_type, withdraw_wechat, withdraw_alipay, withdraw_bank, withdraw_banks }: Merchant) {
  // As long as withdraw_type is 0 the merchant's own switches are ignored: one with withdraw_bank
  // 0 can still be paid by bank.
  if (!withdraw_type) return { withdraw_wechat: 1, withdraw_alipay: 1, withdraw_bank: 1, bank_list: shopsBanks }
  return { withdraw_wechat, withdraw_alipay, withdraw_bank, bank_list: withdraw_banks }
}

function payeeOf(my: Merchant, sent: Partial<SettlementApplyPayee>): SettlementApplyPayee {
  const ways = waysOf(my)
  const way = number(sent.withdraw_type)
  // An unknown way yields undefined and one that is switched off yields 0, so both are refused.
  // Way 4 can't be asked for; it is set below for merchants settled by balance.
  const offered = { 1: ways.withdraw_bank, 2: ways.withdraw_wechat, 3: ways.withdraw_alipay }[way]
  if (!offered) refuse('不支持该结算方式')
  // Copied field by field, so nothing else that was sent gets into the settlement.
  const payee = {
    withdraw_type: way,
    card_type: number(sent.card_type, 1),
    member_id: number(sent.member_id),
    name: text(sent.name),
    realname: text(sent.realname),
    bank_name: text(sent.bank_name),
    bank_address: text(sent.bank_address),
    card_no: text(sent.card_no),
    alipay: text(sent.alipay),
  }
  if (way === 1 && !/^\d{8,30}$/.test(payee.card_no)) refuse('银行卡号格式不正确')
  // what flows as balance needs no account
  return my.settle_type === 3 ? { ...payee, withdraw_type: 4 } : payee
}

export const newSettlement = (
  fields: Pick<Settlement, 'id' | 'merchant' | 'kind' | 'payee'> & Partial<Settlement>,
): Settlement => {
  const { id, merchant, kind, create_time = moment() } = fields
  // For "2024-05-17 09:30:12" and id 9403 the number is JS24051709309403: the digits from the
  // year's last two down to the minute, then the id's last four. The rate is copied, so that later
  // terms don't change this settlement. Given fields come last and replace these defaults.
  return {
    withdraw_no: `JS${create_time.replace(/\D/g, '').slice(2, 12)}${String(id).slice(-4)}`,
    status: 0,
    rate: kind === settles.timing ? '0' : merchant.settle_percent,
    create_time,
    agree_time: '',
    pay_time: '',
    log_status: 0,
    log_error_info: '',
    reason: '',
    ...fields,
  }
}

function countAnew(shop: Shop, my: Merchant): MerchSettlementOverview {
  const yuan = (amount: number) => money(amount / 100)
  const { goods, credit, uses } = dueOf(shop, my)
  const earned = ({ expected, count }: Amounts) => ({ can_withdraw: yuan(expected), order_count: count })
  const { waiting, paid, agreed, refused } = settledSums(shop, [my])
  // withdraw_rate is the merchant's percentage at the time of counting, while a settlement keeps
  // the rate it was made with.
  return {
    calculate_time: moment(),
    order: { ...earned(goods), time_goods_price: yuan(uses.expected), time_goods_times: uses.count },
    credit_order: earned(credit),
    check: {
      withdraw_price: yuan(waiting.expected),
      order_count: waiting.count,
      can_withdraw: yuan(waiting.payout),
      cate_price: yuan(waiting.commission),
      withdraw_rate: my.settle_percent,
    },
    wait: {
      withdraw_price: yuan(paid.expected),
      order_count: paid.count,
      agree_price: yuan(agreed.expected),
      agree_order_count: agreed.count,
      wait_withdraw_price: yuan(paid.payout),
      cate_price: yuan(paid.commission),
      not_withdraw_price: yuan(refused.expected),
      not_order_count: refused.count,
    },
  }
}

/** The merchant's own side. */
export const settlementApply: Area = {
  routes: [
    answers(merchSettlementDataRefresh, call => {
      const my = myself(call)
      my.overview = countAnew(call.shop, my)
    }),

    answers(merchSettlementData, call => {
      const my = myself(call)
      const { available, pending } = balanceOf(call.shop, my.shop_id)
      // Counted only when there is none yet. An application doesn't touch it, so the sums stay as
      // old as calculate_time says until a refresh.
      my.overview ??= countAnew(call.shop, my)
      const sharing = { available_amount: money(available / 100), pending_amount: money(pending / 100) }
      // The sharing balance is read for each call and added to the reply only, not to the stored
      // overview.
      return { settings: { ...my.overview, sharing } }
    }),

    answers(merchApplySettlementInfo, call => {
      const [my, { shop, query }] = [myself(call), call]
      const found = number(query.time_goods) ? usesToSettle(shop, my, query) : ordersToSettle(shop, my, query)
      return { ...found, info: { withdraw_info: waysOf(my) } }
    }),

    /** The platform counts anew what it is asked for; the sums that were sent don't count. */
    answers(merchApplySettlement, call => {
      const [my, { shop, query }] = [myself(call), call]
      const kind = number(query.withdraw_order_type)
      // Splitting an empty text gives one empty id, which the filter drops so that the check for
      // no ids works.
      const ids = text(query.ids).split(',').filter(Boolean)
      const payee = payeeOf(my, (query.apply_type ?? {}) as Partial<SettlementApplyPayee>)
      const timing = kind === settles.timing
      const free = timing ? settleableUses(shop, my) : settleable(shop, my, kind)
      const [covered, others] = [true, false].map(wanted => free.filter(({ id }) => ids.includes(text(id)) === wanted))
      if (!ids.length) refuse('没有可结算的订单')
      // Fewer rows than ids means that one is not free, is not this merchant's or was sent twice.
      // Orders settled before that are due again after a refund can't be left out, or the merchant
      // would put off giving money back.
      if (covered!.length < ids.length || others!.some(one => 'settled' in one))
        refuse('部分订单已申请结算或发生售后，请重新计算')

      const one = newSettlement({ id: shop.nextId(), merchant: my, kind, payee })
      const { expected } = timing
        ? priceUses(settleableUses(shop, my).filter(({ id }) => ids.includes(text(id))))
        : priceOrders(my, covered as Order[], one.rate)
      // Earlier sums are taken off, so this can be negative: a settled order of 50.00 since
      // refunded in full counts -5000, and with a new one of 30.00 the total is -2000.
      if (expected <= 0) refuse('没有可结算的金额')
      // The limit is in yuan and holds for the sum before the shop's share: with a limit of 100
      // and 5 percent, 100.00 passes though 95.00 is paid out.
      if (my.withdraw_type && expected < number(my.withdraw_limit) * 100)
        refuse(`最低结算额度为 ${my.withdraw_limit} 元`)
      // where settlements need no review it waits for its payout at once
      if (my.check_type && !my.check_settle) Object.assign(one, { status: 1, agree_time: one.create_time })
      // From here on the shop's records change, so every refusal has to come before.
      for (const each of covered!) each.settlement_id = one.id
      shop.settlements.unshift(one)
      return { id: one.id }
    }),
  ],
}
