/*
 * Fills a shop with sample conversations and builds the goods and order cards that they show.
 * seedTalk picks a member with an order, opens a chat and plays one of the scripted talks through
 * record, so the messages look like those sent later. Because record also counts unread messages,
 * live and ended chats are reset after their talk is written. The seed needs shop.agents to be
 * filled before it runs.
 */
import type { ChatContent } from '../../src/api/customer'
import type { Goods } from '../goods/goods'
import type { Member } from '../member/member'
import { soldBy } from '../merch/merchants'
import type { Order } from '../order/order'
import type { Area, Size } from '../routes'
import type { Shop } from '../shop'
import { openChat, record, seconds } from './chats'
import type { Chat, Visitor } from './chats'

/**
 * Splits at the decimal point: "12.50" gives 12 and 50, "12" gives 12 and 0.
 */
const parts = (price: string) => {
  const [price1 = '0', price2 = '0'] = price.split('.')
  return { price1, price2 }
}

export const goodsCard = ({ id, title, thumb, price }: Goods) => ({ id, title, thumb, ...parts(price) })

const orderCard = ({ id, order_no, order_goods, pay_price, status, status_text }: Order) => ({
  ...{ id, order_no, status, status_text },
  ...{ title: order_goods[0]?.title, thumb: order_goods[0]?.thumb },
  ...parts(pay_price),
})

const latestOf = ({ orders }: Shop, { id }: Member) =>
  orders.find(one => one.member_id === id && one.order_goods.length)

/** Customers ask about their own orders only, and some have none. */
export function showOrder(visitor: Visitor) {
  const order = latestOf(visitor.shop, visitor.member)
  if (order) visitor.say('order', { order: orderCard(order) })
}

/**
 * The side has the meaning of client_type: 1 for staff, 2 for the member. A function is used where
 * the content depends on the shop or the member's order.
 */
type Line = [side: 1 | 2, text: string | ((shop: Shop, order: Order) => [kind: string, body: ChatContent])]

const talks: Line[][] = [
  [
    [2, '你好，请问今天下单什么时候能到？'],
    [1, '您好[EM:微笑] 下午 4 点前下单当天送到。'],
    [2, shop => ['goods', { goods: goodsCard(shop.goods[0]!) }]],
    [2, '这款牛奶是最近的日期吗？'],
    [1, '是的，本周刚到货，保质期 6 个月。'],
    [2, '好的，那我买两箱[EM:OK]'],
  ],
  [
    [2, '我的订单怎么还没有发货'],
    [2, (_, order) => ['order', { order: orderCard(order) }]],
    [1, '抱歉让您久等了，仓库正在打包，今天一定发出。'],
    [2, '谢谢'],
  ],
  [
    [2, '苹果有几个磕坏了'],
    [2, () => ['image', { image: 'demo/goods-5.svg', image_width: 600, image_height: 600 }]],
    [1, '非常抱歉，给您补一张优惠券，下次购买可以直接抵扣。'],
    [1, shop => ['coupon', { coupon: shop.couponStock[0] }]],
    [2, () => ['voice', { voice: 'clips/service.mp3', duration: 2 }]],
  ],
]

const questions = ['店里几点关门？', '能开发票吗', '洗衣液还有活动吗？', '上次的积分怎么还没到账', '可以送到公司吗']
const answers = [
  '您好，营业到晚上 10 点。',
  '可以的，订单完成后在订单详情里申请。',
  '有的，本周第二件半价[EM:耶]',
  '稍等，我帮您查一下。',
]

/** A talk of any length, a line every few minutes until now. */
export function fill(shop: Shop, chat: Chat, count: number, step = 90) {
  // With 5000 messages 90 seconds apart, the first lies 450000 seconds or 125 hours back, and the
  // last 90 seconds before now.
  const from = seconds() - count * step
  for (let i = 0; i < count; i++) {
    const side = i % 2 ? 1 : 2
    // Shifting i pairs a question with its answer: 0 and 1 both use entry 0, 2 and 3 entry 1. The
    // number in brackets makes each text unique within the talk.
    const text = `${(side === 1 ? answers : questions)[(i >> 1) % 4]}（${i + 1}）`
    record(shop, chat, { client_type: side, msg_type: 'text', body: { text }, create_time: from + i * step })
  }
  // record has raised unread with every question, so the talk is marked as read at the end.
  Object.assign(chat, { unread: 0, waiting: undefined })
}

const accesses = (shop: Shop, order: Order): Chat['access'][] => {
  const goods_info = order.order_goods.map(({ thumb, title, price_unit: price }) => ({ thumb, title, price }))
  return [
    {
      ...{ channel_text: '微信小程序', from_text: '商品详情', from: 'goods' },
      from_data: goodsCard(shop.goods[0]!),
    },
    {
      ...{ channel_text: '公众号', from_text: '订单详情', from: 'order', merch: soldBy(shop.merchants[0]).merch },
      from_data: { title: '我的订单', order: { id: order.id, order_no: order.order_no, goods_info } },
    },
    { channel_text: 'H5', from_text: '店铺首页', from: 'index', from_data: { title: '店铺首页' } },
  ]
}

function seedTalk(shop: Shop, at: number, fields: Partial<Chat>) {
  // Ended chats lie days back: number 3 began 90.2 hours ago. Number 0 of the others began 12
  // minutes ago, enough for six lines a minute apart to end in the past.
  const hours = fields.state === 'ended' ? 30 + at * 20 : at * 0.3
  const start = seconds() - Math.floor((hours + 0.2) * 3600)
  // Different numbers give different members, so nobody gets two open chats. At least at + 1 of
  // the first 30 members must have an order with goods.
  const member = shop.members.slice(0, 30).filter(one => latestOf(shop, one))[at]!
  const order = latestOf(shop, member)!
  const chat = openChat(shop, member, { start, access: accesses(shop, order)[at % 3], ...fields })
  shop.chats.push(chat)
  talks[at % talks.length]!.forEach(([client_type, said], line) => {
    const [msg_type, body] = typeof said === 'string' ? ['text', { text: said }] : said(shop, order)
    record(shop, chat, { client_type, msg_type, body, create_time: start + line * 60 })
  })
  return chat
}

export const chatSeed: Area = {
  seed(shop: Shop, size: Size) {
    shop.chats = []
    shop.wechatOutbox = []
    shop.lively = size === 'large'
    const [agent] = shop.agents
    // Without agents the shop keeps its empty lists.
    if (!agent) return
    const live = [0, 1, 2].map(at => seedTalk(shop, at, { agent: agent.uid, state: 'live', online: at < 2 }))
    live.forEach(chat => Object.assign(chat, { unread: 0, waiting: undefined }))
    for (const at of [3, 4, 5]) seedTalk(shop, at, { agent: agent.uid, state: 'ended', unread: 0, online: false })
    if (size === 'large') {
      fill(shop, live[2]!, 5000)
      // These keep agent 0 and their unread count, as they still wait for somebody to take them.
      for (const at of [6, 7]) seedTalk(shop, at, { state: 'queued' })
    }
    // The unread: 0 passed to seedTalk is set before the lines are recorded, so it has to be set
    // again here.
    shop.chats
      .filter(chat => chat.state === 'ended')
      .forEach(chat => Object.assign(chat, { unread: 0, waiting: undefined }))
  },
}
