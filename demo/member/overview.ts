/*
 * Works out the figures of the member overview on each request: today's tiles against yesterday's,
 * buyer totals, and two trends by day. Small readers each take a date and return one number; the
 * tiles call them for two days, and trend calls them for every day of its span. Members come from
 * membersOf and purchases from the orders of the call.
 */
import {
  memberIndexActivePurchaseData,
  memberIndexConsumeTrendData,
  memberIndexNewTrendData,
  memberIndexRealTime,
} from '../../src/api/member-overview'
import type { Order } from '../order/order'
import { compared } from '../order/overview'
import { cents, daysAgo, money, moment } from '../random'
import { answers, number } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { figures, lastDays, paidOrders, today, yesterday } from '../workbench/figures'
import { rechargeKinds } from './ledger'
import { membersOf } from './list'
import type { Member } from './member'

/**
 * Matches by the leading text of the time, so the date must be written just as create_time begins.
 */
const joined = (members: Member[], date: string) => members.filter(one => one.create_time.startsWith(date)).length

/**
 * Adds up in whole cents and divides once at the end, so that fractions don't pile up rounding
 * errors.
 */
const recharged = (shop: Shop, date: string) =>
  money(
    shop.ledger
      .filter(one => one.purse === 'balance' && rechargeKinds.includes(one.kind) && one.create_time.startsWith(date))
      .reduce((sum, one) => sum + cents(one.change_value), 0) / 100,
  )

const bought = (orders: Order[], date: string) => figures(paidOrders(orders, date))

/**
 * The total is the sum of the days, so a member counted on two days counts twice in it.
 */
const trend = (days: string[], read: (date: string) => number) => {
  const datas = days.map(read)
  return { data: { days, datas }, total: datas.reduce((sum, one) => sum + one, 0) }
}

/** Counts members, orders and ledger, and holds nothing of its own. */
export const memberOverview: Area = {
  routes: [
    answers(memberIndexRealTime, call => {
      const { shop, orders } = call
      const members = membersOf(call)
      const tile = (identity: string, title: string, unit: string, read: (date: string) => number | string) => ({
        identity,
        title,
        unit,
        ...compared(read(today()), read(yesterday())),
      })
      return {
        update_time: moment(),
        data: [
          tile('new_member', '新增会员', '个', date => joined(members, date)),
          tile('pay_member', '消费会员', '人', date => bought(orders, date).members),
          tile('pay_money', '消费金额', '元', date => bought(orders, date).amount),
          tile('recharge_money', '充值金额', '元', date => recharged(shop, date)),
        ],
      }
    }),

    answers(memberIndexActivePurchaseData, call => {
      const { orders } = call
      // One id for each paid order, repeats included; orders without a member id are dropped. The
      // callers below remove repeats or count them.
      const buyers = (from: string) =>
        paidOrders(orders, from, today())
          .map(order => order.member_id)
          .filter(Boolean)
      const ever = buyers('0000-00-00')
      // Orders per member: ids 7, 7, 9 give two buyers ever, one of whom came back.
      const times = new Map<number, number>()
      for (const id of ever) times.set(id, (times.get(id) ?? 0) + 1)
      return {
        data: {
          active: [
            { name: '会员总数', value: membersOf(call).length },
            { name: '近7天消费会员', value: new Set(buyers(daysAgo(6))).size },
          ],
          pay: [
            { name: '累计消费会员', value: times.size },
            { name: '复购会员', value: [...times.values()].filter(count => count > 1).length },
          ],
        },
      }
    }),

    answers(memberIndexNewTrendData, call => {
      // Looked up once, so that the days of the trend all count in the same list.
      const members = membersOf(call)
      return trend(lastDays(number(call.query.days, 7)), date => joined(members, date))
    }),

    answers(memberIndexConsumeTrendData, ({ orders, query }) =>
      trend(lastDays(number(query.days, 7)), date => bought(orders, date).members),
    ),
  ],
}
