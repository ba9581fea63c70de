import { messageClear, messageGetDetail, messageGetList } from '../../src/api/message'
import type { MessageRecord, MessageSubject } from '../../src/api/message'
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

type Draft = Pick<Message, 'title' | 'body' | 'data'>

function drafts({ orders, goods: all }: ReturnType<typeof newsFor>, index: number): Draft {
  const order = orders[index % orders.length]!
  const goods = all[Math.floor(index / 4) % all.length]!
  const choices: Draft[] = [
    {
      title: '新订单提醒',
      body: `${order.buyer_name} 下单 ${order.pay_price} 元，订单号 ${order.order_no}`,
      data: { type: 'order', order_id: order.id },
    },
    {
      title: '库存预警',
      body: `「${goods.title}」库存仅剩 ${goods.stock} ${goods.unit}，请及时补货`,
      data: { type: 'goods', goods_id: goods.id },
    },
    {
      title: '客户等待回复',
      body: `${order.member_nickname} 正在等待客服回复`,
      data: { type: 'customer', session_id: index + 1 },
    },
    {
      title: '平台维护通知',
      body: '今晚 02:00 至 03:00 平台例行维护，期间可能短暂无法下单',
      data: { type: 'platform' },
    },
  ]
  return choices[index % choices.length]!
}

/** What a person is told of: the orders and goods of where they work, those that run out first. */
function newsFor(shop: Shop, { uid, manager, stores }: StaffRight) {
  const merchant = shop.merchants.find(one => one.uid === uid)?.shop_id
  const store = manager ? undefined : Number(Object.keys(stores)[0])
  return {
    orders: shop.orders.filter(one => (merchant ? one.merch_id === merchant : !store || one.store_id === store)),
    goods: shop.goods
      .filter(one => !merchant || one.merch?.shop_id === merchant)
      .sort((one, other) => one.stock - other.stock),
  }
}

/** Without those of orders that belong elsewhere. */
export const ownMessages = ({ shop, account, orders }: Pick<Call, 'shop' | 'account' | 'orders'>) =>
  shop.messages.filter(
    ({ uid, data }) =>
      uid === account.uid && (data.type !== 'order' || orders.some(order => order.id === data.order_id)),
  )

export const message: Area = {
  seed(shop) {
    shop.messages = shop.staff.flatMap(right => {
      const news = newsFor(shop, right)
      return Array.from({ length: 26 }, (_, index) => ({
        ...drafts(news, index),
        id: shop.nextId(),
        uid: right.uid,
        create_time: moment(Date.now() - (index * 5 + 1) * 3600000),
        read: index < 3 ? 0 : 1,
      }))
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
      const found = find(ownMessages(call), call.query.id, '消息不存在或已被删除')
      found.read = 1
      const { title, create_time, body, data } = found
      return { title, create_time, body: `<p>${body}。</p><p>请尽快处理，以免影响顾客体验。</p>`, data }
    }),

    answers(messageClear, call => {
      const own = ownMessages(call)
      call.shop.messages = call.shop.messages.filter(one => !own.includes(one))
    }),
  ],
}
