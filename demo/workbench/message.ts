import type { MessageRecord, MessageSubject } from '../../src/api/message'
import { moment } from '../random'
import { find, rows } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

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

function drafts(shop: Shop, index: number): Draft {
  const order = shop.orders[index]!
  const goods = [...shop.goods].sort((a, b) => a.stock - b.stock)[Math.floor(index / 4)]!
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

export const ownMessages = ({ shop, account }: Pick<Call, 'shop' | 'account'>) =>
  shop.messages.filter(message => message.uid === account.uid)

export const message: Area = {
  seed(shop) {
    shop.messages = shop.staff.flatMap(({ uid }) =>
      Array.from({ length: 26 }, (_, index) => ({
        ...drafts(shop, index),
        id: shop.nextId(),
        uid,
        create_time: moment(Date.now() - (index * 5 + 1) * 3600000),
        read: index < 3 ? 0 : 1,
      })),
    )
  },

  routes: {
    'GET /shop/apps/manageapp/manage/message/list': call =>
      rows(
        ownMessages(call).map(({ id, title, body, create_time, read }) => ({ id, title, body, create_time, read })),
        call.query,
      ),

    'GET /shop/apps/manageapp/manage/message/detail': call => {
      const found = find(ownMessages(call), call.query.id, '消息不存在或已被删除')
      found.read = 1
      const { title, create_time, body, data } = found
      return { title, create_time, body: `<p>${body}。</p><p>请尽快处理，以免影响顾客体验。</p>`, data }
    },

    'GET /shop/apps/manageapp/manage/message/clear': ({ shop, account }) => {
      shop.messages = shop.messages.filter(one => one.uid !== account.uid)
    },
  },
}
