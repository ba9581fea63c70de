/*
 * Gives the staff their messages, kept in one list on the shop where uid tells whose each one is.
 * Seeding invents them from the orders, goods and chats that concern a person, so these and the
 * staff must be there before. From then on each paid order puts a new message at the front for
 * everyone it concerns. The routes reach messages through ownMessages, so a person lists, opens
 * and clears only what is visible to them at that moment.
 */
import { messageClear, messageGetDetail, messageGetList } from '../../src/api/message'
import type { MessageRecord, MessageSubject } from '../../src/api/message'
import type { Chat } from '../customer/chats'
import { onPaid } from '../order/books'
import type { Order } from '../order/order'
import { moment } from '../random'
import { answers, find, rows } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop, StaffRight } from '../shop'

interface Message extends MessageRecord {
  /** whom it is for */
  uid: number
  data: MessageSubject
}

declare module '../shop' {
  interface Shop {
    messages: Message[]
  }
}

/**
 * Title, body and data are required; whatever else a draft brings, such as an order's create_time,
 * replaces the value that seeding would set.
 */
type Draft = Pick<Message, 'title' | 'body' | 'data'> & Partial<Message>

const ofOrder = ({ id, order_no, buyer_name, pay_price, create_time }: Order): Draft => ({
  title: '新订单提醒',
  body: `${buyer_name} 下单 ${pay_price} 元，订单号 ${order_no}`,
  data: { type: 'order', order_id: id },
  create_time,
})

const ofChat = ({ id, member }: Chat): Draft => ({
  title: '客户等待回复',
  body: `${member.nickname} 正在等待客服回复`,
  data: { type: 'customer', session_id: id },
})

function drafts({ orders, goods: all, chats }: ReturnType<typeof newsFor>, index: number): Draft {
  // the newest, and then some from ever longer ago
  const apart = Math.min(Math.ceil(orders.length / 10), 60)
  // Three messages in a row share a turn. With 240 orders apart is 24, so indexes 3 to 5 use order
  // 24 and indexes 6 to 8 order 48, and the remainder wraps around at the end. Neither list may be
  // empty, as a remainder by 0 finds no entry.
  const turn = Math.floor(index / 3)
  const order = orders[(turn * apart) % orders.length]!
  const goods = all[turn % all.length]!
  // The slice adds one chat or none, so there are four choices or three. With a single chat, index
  // 0 chooses among four and index 1 among three.
  const choices: Draft[] = [
    ofOrder(order),
    {
      title: '库存预警',
      body: `「${goods.title}」库存仅剩 ${goods.stock} ${goods.unit}，请及时补货`,
      data: { type: 'goods', goods_id: goods.id },
    },
    ...chats.slice(index % 3, (index % 3) + 1).map(ofChat),
    {
      title: '平台维护通知',
      body: '今晚 02:00 至 03:00 平台例行维护，期间可能短暂无法下单',
      data: { type: 'platform' },
    },
  ]
  return choices[index % choices.length]!
}

/**
 * Undefined means that the person does not run a merchant's shop, and the callers then apply the
 * rules for the shop's own staff.
 */
const merchantFor = ({ merchants }: Shop, { uid }: StaffRight) => merchants.find(one => one.uid === uid)?.shop_id

/** The orders of where a person works. */
const concerns = (shop: Shop, right: StaffRight, { merch_id, store_id }: Order) => {
  const merchant = merchantFor(shop, right)
  // Being a merchant goes first and limits the person to that merchant's orders. Otherwise a
  // manager is concerned by every order, and others by those of the stores listed in their rights.
  return merchant ? merch_id === merchant : right.manager || store_id in right.stores
}

/** What a person is told of: own orders, goods, those that run out first, and the customers whom the person serves. */
function newsFor(shop: Shop, right: StaffRight) {
  const merchant = merchantFor(shop, right)
  // The goods are filtered into a new array before sorting, so the shop's own list keeps its
  // order.
  return {
    orders: shop.orders.filter(order => concerns(shop, right, order)),
    goods: shop.goods
      .filter(one => !merchant || one.merch?.shop_id === merchant)
      .sort((one, other) => one.stock - other.stock),
    chats: shop.chats.filter(({ agent, state }) => agent === right.uid && state === 'live'),
  }
}

/** Without those of orders that belong elsewhere; a store has no chat. */
export const ownMessages = ({ shop, account, store, orders }: Pick<Call, 'shop' | 'account' | 'store' | 'orders'>) =>
  shop.messages.filter(
    ({ uid, data }) =>
      uid === account.uid &&
      (data.type !== 'order' || orders.some(order => order.id === data.order_id)) &&
      (data.type !== 'customer' || !store),
  )

function announce(shop: Shop, order: Order) {
  const told = shop.staff.filter(right => concerns(shop, right, order))
  // The time of the announcement has to come after the spread, because ofOrder brings the order's
  // own create_time.
  const news = { ...ofOrder(order), create_time: moment(), read: 0 }
  // Everyone gets a separate copy with its own id, so one person's reading does not mark it as
  // read for the others.
  shop.messages.unshift(...told.map(({ uid }) => ({ ...news, id: shop.nextId(), uid })))
}

export const message: Area = {
  seed(shop) {
    onPaid(shop, order => announce(shop, order))
    shop.messages = shop.staff.flatMap(right => {
      const news = newsFor(shop, right)
      // The times lie 1, 6, 11 and so on hours back, but a draft about an order brings its own.
      // Hence the sorting comes afterwards, and only then are the three newest left unread.
      return Array.from({ length: 26 }, (_, index) => ({
        create_time: moment(Date.now() - (index * 5 + 1) * 3600000),
        ...drafts(news, index),
        id: shop.nextId(),
        uid: right.uid,
      }))
        .sort((one, other) => other.create_time.localeCompare(one.create_time))
        .map((one, index) => ({ ...one, read: index < 3 ? 0 : 1 }))
    })
  },

  routes: [
    answers(messageGetList, call =>
      rows(
        ownMessages(call).map(({ id, title, body, create_time, read }) => ({ id, title, body, create_time, read })),
        call.query,
      ),
    ),

    answers(messageGetDetail, call => {
      // ownMessages hands out the stored objects, not copies, so marking one as read also lowers
      // the unread count on the dashboard.
      const found = find(ownMessages(call), call.query.id, '消息不存在或已被删除')
      found.read = 1
      const { title, create_time, body, data } = found
      return { title, create_time, body: `<p>${body}。</p><p>请尽快处理，以免影响顾客体验。</p>`, data }
    }),

    answers(messageClear, call => {
      const own = ownMessages(call)
      // Only what the person can see now is removed. A chat message that is hidden while working
      // in a store stays in the list.
      call.shop.messages = call.shop.messages.filter(one => !own.includes(one))
    }),
  ],
}
