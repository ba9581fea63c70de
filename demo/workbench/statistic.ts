/*
 * Answers the statistics requests of the demo's workbench out of the orders and write-offs that a
 * call carries. A route picks paid orders by day or by span, reduces them with `figures` or ranks
 * them with `rank`, and renames the result to the fields of its reply. Days travel as zero-padded
 * year-month-day strings, so spans are compared as plain text. No state is kept between calls:
 * each reply is worked out anew.
 */
import {
  TradeDataByDateGet,
  staticticGetData,
  staticticGetGoodsData,
  staticticGetTopGoods,
  staticticGetTopMember,
  staticticGetTotalPrice,
  storeAchievementSort,
  storeDetailGetData,
} from '../../src/api/statistic'
import { storeStatistic } from '../../src/api/dashboard'
import type { StoreFigures } from '../../src/api/dashboard'
import { daysOf, figures, paidOrders, rank, today, yesterday } from './figures'
import { goodsEver } from '../goods/stock'
import { memberEver } from '../member/member'
import type { Order } from '../order/order'
import { daysAgo, money, sum } from '../random'
import { kept } from '../order/refund-money'
import { answers, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'

/**
 * The keys matter beyond the reply: the totals of `TradeDataByDateGet` add these counts up by the
 * same names.
 */
function dayFigures(orders: Order[]) {
  const { amount, orders: count, goods, members } = figures(orders)
  return {
    order_pay_price: amount,
    order_pay_count: count,
    goods_paid_count: goods,
    order_member_pay_count: members,
  }
}

/**
 * `real_price` is the amount that `figures` works out, `pay_price` the plain sum of the orders'
 * own field, so the two may differ. The keys are also what `storeDetailGetData` accepts as
 * `screen_condition`.
 */
function storeFigures(paid: Order[]): StoreFigures {
  const { amount, orders: count, goods, members } = figures(paid)
  return {
    real_price: amount,
    pay_price: sum(paid.map(order => order.pay_price)),
    pay_order_count: count,
    pay_goods_count: goods,
    pay_member_count: members,
  }
}

/**
 * The form is tested first because the comparison of the two days relies on it: text of equal
 * length with padded months sorts by time, so month 09 comes before 10. The same day twice is a
 * valid span of one day.
 */
function range(start: unknown, end: unknown): [start: string, end: string] {
  const days = [text(start), text(end)] as [string, string]
  if (!days.every(date => /^\d{4}-\d\d-\d\d$/.test(date))) refuse('请选择日期')
  if (days[0] > days[1]) refuse('开始日期不能晚于结束日期')
  return days
}

const chosen = ({ orders, query }: Call) => paidOrders(orders, ...range(query.start, query.end))
/**
 * These queries send their span under the literal keys `time[0]` and `time[1]`, not as a nested
 * array.
 */
const period = (query: Params) => range(query['time[0]'], query['time[1]'])

export const statistic: Area = {
  routes: [
    answers(staticticGetTotalPrice, ({ orders }) => ({
      all_order_price: figures(paidOrders(orders, '', today())).amount,
    })),

    answers(staticticGetData, ({ orders, query }) => {
      // A single day goes to `paidOrders` here, without an end; any number but 0 in `is_yesterday`
      // picks yesterday.
      const day = figures(paidOrders(orders, number(query.is_yesterday) ? yesterday() : today()))
      return { order_pay_price: day.amount, order_pay_count: day.orders, order_member_count: day.members }
    }),

    answers(staticticGetGoodsData, ({ orders, query }) => ({
      data: { goods_paid_count: figures(paidOrders(orders, text(query.date))).goods },
    })),

    /** The rows stand at the top level, under their numbers. */
    answers(staticticGetTopGoods, call => {
      // Lines without a goods id are dropped first, or they would be ranked together as if they
      // were one goods. The slice below takes the head of the ranking.
      const top = rank(
        chosen(call).flatMap(order => order.order_goods.filter(line => line.goods_id)),
        line => line.goods_id,
        line => line.total,
      )
      // Spreading an array into an object makes its indexes keys: two goods give `0` and `1`
      // beside the two flags.
      return {
        ...top.slice(0, number(call.query.limit, 50)).map(([goods_id, pay_number_count]) => {
          // A goods that isn't found keeps its place and its count, with an empty title and
          // picture.
          const goods = goodsEver(call.shop, goods_id)
          return { goods_id, title: goods?.title ?? '', thumb: goods?.thumb ?? '', pay_number_count }
        }),
        is_merch: 0,
        is_multistore: 0,
      }
    }),

    answers(staticticGetTopMember, call => {
      // Orders without a member have nobody to be ranked under. `kept` is turned into a number so
      // that `rank` can add it up.
      const top = rank(
        chosen(call).filter(order => order.member_id),
        order => order.member_id,
        order => Number(kept(order)),
      )
      return {
        ...top.slice(0, number(call.query.limit, 50)).map(([id, amount]) => {
          const member = memberEver(call.shop, id)
          return { id, nickname: member?.nickname ?? '', avatar: member?.avatar ?? '', pay_price: money(amount) }
        }),
        is_merch: 0,
        is_multistore: 0,
      }
    }),

    answers(TradeDataByDateGet, ({ orders, query }) => {
      // Figures are made for the whole span before a page is cut from it, so the totals don't
      // change with the page.
      const all = daysOf(...range(query.start, query.end)).map(
        date => [date, dayFigures(paidOrders(orders, date))] as const,
      )
      // Adds up the counts of the days, so a member who paid on two days counts as 2 in the total.
      const total = (field: 'order_pay_count' | 'goods_paid_count' | 'order_member_pay_count') =>
        all.reduce((count, [, day]) => count + day[field], 0)
      return {
        data: Object.fromEntries(rows(all, { page: query.page, pagesize: query.pageSize }).list),
        total: {
          order_pay_price: sum(all.map(([, day]) => day.order_pay_price)),
          order_pay_count: total('order_pay_count'),
          goods_paid_count: total('goods_paid_count'),
          order_member_pay_count: total('order_member_pay_count'),
        },
      }
    }),

    answers(storeStatistic, ({ orders, query }) => {
      // Six days back and today together make the seven days.
      const from = { today: today(), yesterday: yesterday(), '7day': daysAgo(6) }[text(query.type)] ?? ''
      // Yesterday has to end on itself; the other spans run up to today.
      return storeFigures(paidOrders(orders, from, query.type === 'yesterday' ? from : today()))
    }),

    answers(storeDetailGetData, ({ orders, query }) => {
      const dates = daysOf(...period(query))
      const field = text(query.screen_condition) as keyof StoreFigures
      // `??` lets a figure of 0 stand and refuses only a name that is no field of the figures.
      const values = dates.map(date => storeFigures(paidOrders(orders, date))[field] ?? refuse('没有这项数据'))
      // The list runs the other way round than the two parallel arrays; `reverse` turns only the
      // freshly mapped copy, so `dates` keeps its order.
      return {
        overview_data_list: dates.map((date, index) => ({ date, [field]: values[index]! })).reverse(),
        overview_data: { date: dates, [field]: values },
      }
    }),

    /** Who handed over how many orders, and of what amount. */
    answers(storeAchievementSort, ({ platform, shop, store, query }) => {
      const [start, end] = period(query)
      // Both end days count. The `pay_price` test leaves out write-offs of things without such a
      // field, and without a store in the call those of all stores are taken.
      const done = shop.writeOffs.flatMap(({ of, time, user, store_id }) => {
        const day = time.slice(0, 10)
        return 'pay_price' in of && day >= start && day <= end && (!store || store_id === store.id)
          ? [{ user, amount: Number(kept(of)) }]
          : []
      })
      // A map keeps the order in which it was filled, so its keys are the ranking itself.
      const amounts = new Map(
        rank(
          done,
          one => one.user,
          one => one.amount,
        ),
      )
      // A weight of 1 makes the sum a count: three orders handed over give 3. Both maps are built
      // from `done` and so have the same names, which the `!` below relies on.
      const counts = new Map(
        rank(
          done,
          one => one.user,
          () => 1,
        ),
      )
      const order = query.sort === 'order_count' ? counts : amounts
      // Keywords are looked for in name and phone number joined by a space, before the page is
      // cut, so a search covers all names.
      const found = [...order.keys()]
        .map(name => ({
          name,
          contact: platform.accounts.find(account => account.username === name)?.mobile ?? '',
          order_count: counts.get(name)!,
          order_price: money(amounts.get(name)!),
        }))
        .filter(({ name, contact }) => `${name} ${contact}`.includes(text(query.keywords)))
      return { list: rows(found, query).list }
    }),
  ],
}
