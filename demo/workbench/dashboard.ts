/*
 * Answers the requests of the workbench's start page: the shop's header, today against yesterday,
 * open tasks, a trend over some days and the rankings. The routes keep no state of their own and
 * calculate at each request, mainly by picking paid orders for a range of days and then adding
 * them up or ranking them. They work on the orders that the call carries, which need not be all
 * orders of the shop. The header also reads the notices, messages and links that other areas have
 * put on the shop, so those must be seeded first.
 */
import {
  dashboardGetAdv,
  dashboardGetBlacklogsData,
  dashboardGetGoodsRank,
  dashboardGetMemberRank,
  dashboardGetRealtimesData,
  dashboardGetShopData,
  dashboardGetStoreRank,
  dashboardGetTradeData,
} from '../../src/api/dashboard'
import { figures, lastDays, paidOrders, rank, today, yesterday } from './figures'
import type { Figures } from './figures'
import { ownMessages } from './message'
import type { Order } from '../order/order'
import { daysAgo, money, sum } from '../random'
import { kept, lineLeft } from '../order/refund-money'
import { shortGoods } from '../goods/manage'
import { goodsEver } from '../goods/stock'
import { membersOf } from '../member/list'
import { memberEver } from '../member/member'
import { merchantOf, soldBy } from '../merch/merchants'
import { rightsOf } from '../rights'
import { siteOf } from './site'
import { answers, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'

/**
 * The query's type is matched against identity, and read takes that figure out of one day's
 * totals. The unit is more than a label: 元 also decides that the total is added up as money.
 */
const tradeKinds: { identity: string; title: string; unit: string; read: (day: Figures) => number | string }[] = [
  { identity: 'orderCount', title: '付款订单', unit: '单', read: day => day.orders },
  { identity: 'orderPrice', title: '成交额', unit: '元', read: day => day.amount },
  { identity: 'memberCount', title: '付款会员', unit: '人', read: day => day.members },
  { identity: 'goodsCount', title: '付款商品', unit: '件', read: day => day.goods },
]

/**
 * Today counts as one of the days, hence the minus one: for 7 days the range starts at daysAgo(6),
 * the same days that lastDays(7) lists.
 */
const recent = ({ orders, query }: Call) => paidOrders(orders, daysAgo(number(query.days, 7) - 1), today())
/**
 * The status is compared as a whole string, so orders in '1.5' are not counted among those in '1'.
 */
const waiting = (orders: Order[], status: Order['status']) => orders.filter(order => order.status === status).length

/** The shop has set itself a goal; a store and a merchant read what this month has brought so far. */
function goalOf({ shop, orders }: Call) {
  // This compares the arrays themselves, not their contents. A call that sees the whole shop must
  // carry the shop's own array; a filtered copy gets the month's turnover, even if it holds the
  // same orders.
  if (orders === shop.orders) return shop.goal
  // The first seven characters of today's date are year and month, so with -01 added the range
  // begins on the first of this month.
  return `本月已成交 ${figures(paidOrders(orders, `${today().slice(0, 7)}-01`, today())).amount} 元`
}

export const dashboard: Area = {
  routes: [
    answers(dashboardGetShopData, call => {
      const { shop, headers } = call
      // The first notice is read without a check, so there must be at least one. The links may be
      // undefined, in which case spreading them adds no fields.
      return {
        has_customer: shop.apps.customer ? 1 : 0,
        data: {
          shop: {
            // whoever works for a merchant is in the merchant's own shop
            name: merchantOf(call)?.name ?? shop.name,
            logo: `/attachment/${shop.logo}`,
            unread_message: ownMessages(call).filter(message => !message.read).length,
            app_qrcode_login: 1,
            merch: soldBy(merchantOf(call)).merch,
          },
          goal: goalOf(call),
          apps: shop.apps,
          notice: { is_open: 1, id: shop.notices[0]!.id, title: shop.notices[0]!.title },
          ...shop.links,
          wap_url: siteOf(headers.host),
        },
      }
    }),

    answers(dashboardGetRealtimesData, call => {
      const { orders } = call
      const members = membersOf(call)
      // Without an end date paidOrders takes the start for both, so each of these covers a single
      // day.
      const [now, before] = [today(), yesterday()].map(date => figures(paidOrders(orders, date)))
      const joined = (date: string) => members.filter(member => member.create_time.startsWith(date)).length
      // Takes the same figure from both days through one reader, so the two columns of a line
      // cannot differ in meaning.
      const row = (title: string, unit: string, read: (day: Figures) => number | string) => ({
        title,
        unit,
        today: read(now!),
        yday: read(before!),
      })
      // The average is the amount divided by the orders, 300 over 4 orders being 75, and a day
      // without orders gives 0 instead of dividing by zero. New members are counted from the
      // member list, not from orders, so that line is not built with row.
      return {
        data: [
          row('今日成交额', '元', day => day.amount),
          row('今日付款订单', '', day => day.orders),
          row('今日付款会员', '', day => day.members),
          row('今日付款商品', '', day => day.goods),
          row('今日客单价', '元', day => money(day.orders ? Number(day.amount) / day.orders : 0)),
          { title: '今日新增会员', unit: '', today: joined(today()), yday: joined(yesterday()) },
        ],
      }
    }),

    answers(dashboardGetBlacklogsData, call => {
      const my = rightsOf(call)
      // The route does more than lead to a page: its beginning decides below which right an entry
      // requires. An entry under a new path would therefore be shown to everybody until the check
      // knows that path.
      const backlog = [
        {
          identity: 'orderSend',
          title: '待发货订单',
          count: waiting(call.orders, '1'),
          assistant_route: '/pages/order/list?tab=1',
        },
        {
          identity: 'orderFetch',
          title: '待自提订单',
          count: waiting(call.orders, '1.5'),
          assistant_route: '/pages/order/list?tab=2',
        },
        {
          identity: 'orderPay',
          title: '待付款订单',
          count: waiting(call.orders, '0'),
          assistant_route: '/pages/order/list?tab=0',
        },
        {
          identity: 'goodsStock',
          title: '库存预警商品',
          count: shortGoods(call).length,
          // a store's list has no tab for them
          assistant_route: `/pages/goods/list${call.store ? '' : '?type=lack'}`,
        },
        { identity: 'voiceReminder', title: '语音提醒设置', count: -1, assistant_route: '/pages/voice/reminder' },
        {
          identity: 'smsBalance',
          title: '剩余短信',
          count: 12880,
          app: 'sms',
          app_name: '短信通知',
          assistant_route: '',
        },
      ]
      // nobody is led to what they may not see
      const open = ({ assistant_route: route }: { assistant_route: string }) =>
        (!route.startsWith('/pages/order') || my.can('order.view')) &&
        (!route.startsWith('/pages/goods') || my.can('goods.view'))
      // Entries outside the order and goods pages, such as the voice reminder, pass whatever
      // rights the person has.
      return { data: backlog.filter(open) }
    }),

    answers(dashboardGetTradeData, ({ orders, query }) => {
      // An unknown type is refused here, so the lines below can rely on having a kind.
      const kind = tradeKinds.find(one => one.identity === query.type) ?? refuse('没有这项数据')
      const days = lastDays(number(query.days, 7))
      // Each date is calculated by itself, also one without orders, so datas has one entry per day
      // in the same order as days.
      const datas = days.map(date => kind.read(figures(paidOrders(orders, date))))
      // Amounts are added as money strings, the other kinds as plain numbers. Members are distinct
      // only within a day: somebody who pays on three days adds three to the total.
      return {
        data: { days, datas },
        all: tradeKinds.map(({ identity, title }) => ({ identity, title })),
        item: { title: kind.title, unit: kind.unit },
        total:
          kind.unit === '元' ? sum(datas.map(String)) : datas.reduce<number>((all, value) => all + Number(value), 0),
      }
    }),

    answers(dashboardGetGoodsRank, call => {
      const { shop, query } = call
      // an amount that was typed at the counter is no goods
      const lines = recent(call).flatMap(order =>
        order.order_goods.filter(line => line.goods_id).map(line => ({ ...line, left: lineLeft(order, line) })),
      )
      // A Map keeps the order in which its entries were put in, so the ranking made by rank,
      // largest first, survives in the keys.
      const count = new Map(
        rank(
          lines,
          line => line.goods_id,
          line => line.total,
        ),
      )
      // What is left of a line is divided by 100 before it is added up, so 1250 counts as 12.5;
      // money formats the sum at the end.
      const amount = new Map(
        rank(
          lines,
          line => line.goods_id,
          line => line.left / 100,
        ),
      )
      // The chosen map only sets the order, and any sort other than total means by amount. Both
      // maps come from the same lines and so have the same keys, which lets each row read its two
      // values from either.
      const order = text(query.sort) === 'total' ? count : amount
      return {
        data: [...order.keys()].slice(0, 10).map(goods_id => ({
          goods_id,
          title: goodsEver(shop, goods_id)?.title ?? '',
          total: count.get(goods_id),
          amount: money(amount.get(goods_id) ?? 0),
        })),
      }
    }),

    answers(dashboardGetMemberRank, call => ({
      data: rank(
        recent(call).filter(order => order.member_id),
        order => order.member_id,
        order => Number(kept(order)),
      )
        .flatMap(([member_id, amount]) => {
          // A member who is not found yields an empty list, which flatMap drops. This happens
          // before the cut to ten, so the next in the ranking moves up.
          const member = memberEver(call.shop, member_id)
          if (!member) return []
          const { avatar, nickname, realname, mobile } = member
          return { member_id, avatar, nickname, realname, mobile, amount: money(amount) }
        })
        .slice(0, 10),
    })),

    answers(dashboardGetStoreRank, call => ({
      data: rank(
        recent(call).filter(order => order.store_id),
        order => order.store_id,
        order => Number(kept(order)),
      ).map(([id, amount]) => ({
        store_name: call.shop.stores.find(store => store.id === id)!.store_name,
        amount: money(amount),
      })),
    })),

    answers(dashboardGetAdv, ({ shop }) => ({
      pop: shop.id === 101 ? { id: shop.notices[1]!.id, thumb: shop.notices[1]!.thumb } : null,
    })),
  ],
}
