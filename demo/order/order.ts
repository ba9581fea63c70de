import type { OrderStatus } from '../../src/api/order'
import { dispatchType } from '../../src/api/order-codes'
import type { VirtualDeliveryContent } from '../../src/api/order-shipping'
import type { VerifyLine, VerifyOrder } from '../../src/api/verify'
import { isWeighed } from '../goods/goods'
import type { Goods } from '../goods/goods'
import { exact } from '../goods/stock'
import { cents, money, moment } from '../random'
import { regionTable } from '../core/regions'
import { sellerOf } from '../member/agents'
import type { Shop } from '../shop'
import { freightLeft, keptCents } from './refund-money'

export interface OrderLine extends VerifyLine {
  goods_id: number
  /** 0 where the goods has none */
  option_id: number
  /** units that sorting has laid ready */
  sortation_count?: number | null
  /** by staff, signed */
  price_change?: string
  /** what is charged with it: its add-ons and its deposit */
  added_price?: string
  /** what it has cost its buyer, in cents: written by `price` alone */
  paid?: number
}

export interface Order extends Omit<VerifyOrder, 'order_id'> {
  member_id: number
  /** 0 is the shop itself */
  store_id: number
  /** the code that the buyer shows at the counter */
  finish_code: string
  finish_time: string
  send_time: string
  order_goods: OrderLine[]
  /** the WeChat mini program can't be told of its shipment: the platform asks before it goes on without */
  wxapp_sync_fails?: boolean
  /** until when a booking can be used */
  booking_end_time?: string
  /** 0 is the shop itself */
  merch_id: number
  /** the collection code that was paid through */
  facepay_code_id?: number
  packages: Package[]
  /** the code of a country overseas */
  address_country?: string
  /** of a city delivery: the house number, and whether its receiver is a woman (1) */
  house?: string
  gender?: number
  /** nothing can be carried to its address (1), or it takes longer (0) */
  limit_distribution?: { create_order_switch: number }
  /** what virtual goods delivered */
  auto_delivery_content?: VirtualDeliveryContent[]
  /** 2 is carried by the shop's delivery application */
  city_distribution_type?: number
  remark_close_saler?: string
  /** given back when the order was closed */
  refund_price?: string
}

/** What left the shop in one piece. */
export interface Package {
  id: number
  /** line id to units */
  order_goods_ids: Record<number, number>
  /** line id to weight, where it counts */
  order_goods_weight: Record<number, number>
  /** line id to what was given back for missing weight, in cents */
  less: Record<number, number>
  /** 1 went without a carrier */
  no_express: number
  express_id: number | string
  express_name: string
  express_sn: string
  /** for the buyer */
  remark: string
  /** "0" is carried by the shop itself */
  city_distribution_type: string
  send_time: string
}

declare module '../shop' {
  interface Shop {
    orders: Order[]
  }
}

export const statusText: Record<OrderStatus, string> = {
  '0': '待付款',
  '1': '待发货',
  '1.5': '待自提',
  '2': '待收货',
  '3': '已完成',
  '-1': '已关闭',
}

export const goodsKinds: Record<string, string> = {
  1: '实体商品',
  2: '虚拟商品',
  3: '卡密商品',
  7: '计次时商品',
  8: '批发商品',
  9: '预约商品',
  10: '酒店房间',
  13: '礼包商品',
  14: '权益商品',
  19: '预约服务',
  21: '送水商品',
  22: '水票商品',
}

export const payTypes: Record<string, string> = {
  0: '未支付',
  1: '后台确认',
  2: '余额支付',
  3: '货到付款',
  10: '微信支付',
  20: '支付宝支付',
  30: '银联支付',
  280: '兑换币支付',
  370: '线下转账',
}

/** Activities and channels of sale. */
export const orderTypes: Record<string, string> = {
  0: '普通订单',
  1: '秒杀',
  2: '拼团',
  3: '兑换',
  4: '砍价',
  5: '预售',
  6: '社区团购',
  7: '直播带货',
  8: '批发',
  9: '接龙',
  10: '预约',
  11: '表单',
  12: '当面付',
  15: '幸运团购',
  16: '酒店',
  18: '会员卡',
  19: '知识付费',
  24: '预约服务',
  30: '视频号',
  35: '送水',
}

export const dispatchTypes: Record<number, string> = { 1: '快递', 2: '自提', 3: '同城配送' }

export const channels = [
  '公众号',
  '微信小程序',
  'H5',
  'APP',
  'PC',
  '代客下单',
  '收银台',
  '百度小程序',
  'APP',
  '抖音小程序',
]

export const expressCompanies = ['云雀快递', '青鸟速运', '白鹭物流', '山海邮政', '飞鱼冷链'].map((name, index) => ({
  id: index + 1,
  name,
}))

const followers = new WeakMap<Order, () => void>()

/** Has something outside the order follow each change of its state. */
export const follow = (order: Order, then: () => void) => void followers.set(order, then)

/** What the order's state allows. Whoever changes the state calls this again. */
export function allow(order: Order) {
  const { status, create_from, type } = order
  // what the counter has sold is brought back there
  const atTill = create_from === 6 && type === '1' && status === '3' && keptCents(order) > 0
  // its freight may have been forgotten when the goods were refunded
  const forgotten = status === '-1' && keptCents(order) > 0 && freightLeft(order) > 0
  const sorting = [0, 1].includes(order.sortation_in_progress ?? -1)
  const is = (...states: OrderStatus[]) => (states.includes(status) ? 1 : 0)
  Object.assign(order, {
    status_text: statusText[status],
    pay_able: is('0'),
    close_able: is('0'),
    change_price_able: is('0'),
    send_able: is('1'),
    selffetch_able: sorting ? 0 : is('1.5'),
    receive_able: is('2'),
    can_refund_once: atTill || forgotten ? 1 : is('1', '1.5'),
    can_pay_balance: order.deposit_is_pay ? is('0') : 0,
  })
  followers.get(order)?.()
}

/** Takes a line into an order, as it is sold today. */
export function createLine(shop: Shop, goods: Goods, total: number): OrderLine {
  const weighed = isWeighed(goods)
  const option = goods.options.length ? shop.random.pick(goods.options) : undefined
  return {
    id: shop.nextId(),
    goods_id: goods.id,
    option_id: option?.id ?? 0,
    title: goods.title,
    thumb: goods.thumb,
    option_title: option?.title ?? '',
    total,
    can_send_count: total,
    price_unit: option?.price ?? goods.price,
    type: goods.type,
    ...(weighed && { unit: goods.unit, weight: 1, weight_total: total, weight_send: 0 }),
    refund_status: 0,
    refund_id: 0,
  }
}

/** The counter keeps these with their sign; any other entry of `extra_price_package` is what it takes off. */
const signed = ['removezero_price', 'checkstand_discount_price', 'checkstand_rate_price']

/** A line at its list price, and what staff have changed on that, in cents. */
export const originalOf = ({ price_unit, total }: OrderLine) => cents(price_unit) * total
export const changeOf = ({ price_change = '0' }: OrderLine) => cents(price_change)

/** The amounts of an order from its lines, freight and discounts, and what each line costs of them. */
export function price(order: Order) {
  const { order_goods: lines, extra_price_package, deliver_water, dispatch_price, cash_pledge } = order
  const buckets = cents(deliver_water?.deliver_water_bucket_price ?? '0')
  const sum = (of: (line: OrderLine) => number) => lines.reduce((total, line) => total + of(line), 0)
  const worthOf = (line: OrderLine) => originalOf(line) + changeOf(line)
  const addedTo = (line: OrderLine) => cents(line.added_price ?? '0') + (line === lines[0] ? buckets : 0)
  const goods = Object.entries(extra_price_package).reduce(
    (left, [key, amount]) => left + (signed.includes(key) ? 1 : -1) * cents(amount),
    sum(worthOf),
  )
  // discounts are spread over the goods by their worth; what comes beside them stays with its line
  let [rest, worth] = [Math.max(0, goods), sum(worthOf)]
  for (const line of lines) {
    const share = worth ? Math.round((rest * worthOf(line)) / worth) : 0
    line.paid = share + addedTo(line)
    rest -= share
    worth -= worthOf(line)
  }
  // add-ons are goods too, deposits have rows of their own
  const pledged = (cash_pledge ?? []).reduce((total, one) => total + cents(one.payPrice), 0)
  const added = sum(line => cents(line.added_price ?? '0')) - pledged
  order.price_original = money((sum(originalOf) + added) / 100)
  order.change_price = money(sum(changeOf) / 100)
  order.pay_price = money((goods + sum(addedTo) + cents(dispatch_price)) / 100)
}

/** Where the goods go, if they go anywhere: to the buyer, or to the store that keeps them. */
export function addressOf(shop: Shop, order: Order): string {
  const { type, dispatch_type, store_id, address_info: home, address_country: country = '', house } = order
  if (['9', '10', '13'].includes(type)) return ''
  const place = shop.stores.find(store => store.id === store_id)
  if (dispatch_type === dispatchType.pickup)
    return place ? `${place.address}（${place.store_name}）` : `${shop.name}总店`
  return [regionTable.country[country], home?.province, home?.city, home?.area, home?.detail, house].join('')
}

/** An order that a member of the shop has just placed; `change` makes it another kind of order. */
export function placeOrder(shop: Shop, lines: OrderLine[], change: Partial<Order> = {}, placed = Date.now()): Order {
  const { random } = shop
  const member = random.pick(shop.members)
  const { dispatch_type = 1, create_from = 1, type = '1', member_id = member.id } = change
  const buyer = member_id === member.id ? member : shop.members.find(({ id }) => id === member_id)
  const order: Order = {
    id: shop.nextId(),
    order_no: `SN${moment(placed).replace(/\D/g, '')}${random.digits(4)}`,
    status: '0',
    status_text: '',
    type,
    type_text: goodsKinds[type]!,
    order_type: '0',
    pay_type: '0',
    pay_type_text: payTypes[0]!,
    dispatch_type,
    dispatch_type_text: dispatchTypes[dispatch_type]!,
    create_from,
    create_from_text: channels[create_from]!,
    create_time: moment(placed),
    pay_time: '',
    send_time: '',
    finish_time: '',
    pay_price: '0.00',
    dispatch_price: '0.00',
    price_original: '0.00',
    change_price: '0.00',
    extra_price_package: {},
    member_id,
    agent_id: sellerOf(shop, buyer),
    store_id: 0,
    merch_id: 0,
    packages: [],
    finish_code: random.digits(12),
    member_nickname: member.nickname,
    buyer_name: member.realname,
    buyer_mobile: member.mobile,
    remark_buyer: '',
    ...(dispatch_type !== dispatchType.pickup && { address_info: { ...member.address } }),
    gen_num: dispatch_type === dispatchType.express ? '' : String(random.int(1, 300)),
    merch: null,
    order_goods: lines,
    remark_num: 0,
    groups_success: 0,
    has_weight_goods: lines.some(isWeighed) ? 1 : 0,
    city_distribution_status: 0,
    pay_able: 0,
    send_able: 0,
    receive_able: 0,
    selffetch_able: 0,
    close_able: 0,
    change_price_able: 0,
    can_refund_once: 0,
    can_pay_balance: 0,
    ...change,
  }
  price(order)
  allow(order)
  return order
}

/** Where an order waits once it is paid: at the counter or for its shipment, unless its goods say otherwise. */
const waiting: Record<string, OrderStatus> = { 9: '2', 10: '1', 13: '2', 19: '1' }
/** Goods that reach the buyer with the payment. */
const atOnce = ['3', '7', '14', '22']

export function payOrder(order: Order, pay_type = '1', paid = Date.now()) {
  order.status = waiting[order.type] ?? (order.dispatch_type === dispatchType.pickup ? '1.5' : '1')
  Object.assign(order, { pay_type, pay_type_text: payTypes[pay_type], pay_time: moment(paid) })
  if (atOnce.includes(order.type) || order.order_type === '25') finishOrder(order, paid)
  allow(order)
}

/** Units that leave the shop together. What stays behind keeps the order waiting. */
export function pack(order: Order, units: Record<number, number>, how: Partial<Package> = {}, sent = Date.now()) {
  const one: Package = {
    id: Math.max(order.id * 10, ...order.packages.map(other => other.id)) + 1,
    order_goods_ids: units,
    order_goods_weight: {},
    less: {},
    no_express: 1,
    express_id: '',
    express_name: '',
    express_sn: '',
    remark: '',
    city_distribution_type: '0',
    send_time: moment(sent),
    ...how,
  }
  order.packages.push(one)
  order.send_time = one.send_time
  for (const line of order.order_goods) {
    const count = units[line.id] ?? 0
    const weight = one.order_goods_weight[line.id] ?? count * Number(line.weight ?? 0)
    if (count && isWeighed(line)) {
      one.order_goods_weight[line.id] = weight
      line.weight_send = exact((line.weight_send ?? 0) + weight)
    }
    line.can_send_count -= count
  }
  if (order.order_goods.every(line => !line.can_send_count)) order.status = '2'
  allow(order)
}

/** Goods that reach the buyer without a package. */
const carriesNothing = ['2', '10', '19']

/** All that is left leaves the shop. */
export function sendOrder(order: Order, sent = Date.now()) {
  const rest = order.order_goods.filter(line => line.can_send_count)
  const { id, name } = expressCompanies[0]!
  const express = { no_express: 0, express_id: id, express_name: name, express_sn: `YQ${order.order_no.slice(-12)}` }
  if (rest.length && order.dispatch_type !== dispatchType.pickup && !carriesNothing.includes(order.type)) {
    const units = Object.fromEntries(rest.map(line => [line.id, line.can_send_count]))
    const rider = { city_distribution_type: String(order.city_distribution_type ?? 0) }
    pack(order, units, order.dispatch_type === dispatchType.express ? express : rider, sent)
  }
  order.order_goods.forEach(line => (line.can_send_count = 0))
  order.status = '2'
  order.send_time = moment(sent)
  allow(order)
}

export function finishOrder(order: Order, finished = Date.now()) {
  order.status = '3'
  order.finish_time = moment(finished)
  order.pay_time ||= order.finish_time
  order.order_goods.forEach(line => {
    if (isWeighed(line)) line.weight_send = exact((line.weight_send ?? 0) + line.can_send_count * Number(line.weight))
    line.can_send_count = 0
  })
  allow(order)
}

export function closeOrder(order: Order) {
  order.status = '-1'
  allow(order)
}
