/*
 * Models a shop's orders and moves them through their states, from placing and paying to sending,
 * finishing or closing. Each of these functions changes the order in place and ends with `allow`,
 * which derives the status text and the permitted actions from the status. `price` works out the
 * totals from the lines. The seed uses the same functions to build a past trade, so it needs the
 * shop's goods and members, and its stores if any, to be there already.
 */
import type { OrderStatus } from '../src/api/order'
import type { VerifyLine, VerifyOrder } from '../src/api/verify'
import type { Goods } from './goods'
import { cents, money, moment } from './random'
import type { Area } from './routes'
import type { Shop } from './shop'

export interface OrderLine extends VerifyLine {
  goods_id: number
}

export interface Order extends Omit<VerifyOrder, 'order_id'> {
  member_id: number
  /** 0 is the shop itself */
  store_id: number
  /** the code that the buyer shows at the counter */
  finish_code: string
  /**
   * Empty until the order gets there, like `pay_time` and `send_time`.
   */
  finish_time: string
  send_time: string
  order_goods: OrderLine[]
  /** the WeChat mini program can't be told of its shipment: the platform asks before it goes on without */
  wxapp_sync_fails?: boolean
  /** until when a booking can be used */
  booking_end_time?: string
}

declare module './shop' {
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
}

export const dispatchTypes: Record<number, string> = { 1: '快递', 2: '自提', 3: '同城配送' }

/**
 * `create_from` is the index into this list, so the order of entries matters and 'APP' has to
 * stand at both 3 and 8.
 */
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

/** What the order's state allows. Whoever changes the state calls this again. */
export function allow(order: Order) {
  const { status } = order
  // The flags are 1 or 0, not booleans.
  const is = (...states: OrderStatus[]) => (states.includes(status) ? 1 : 0)
  Object.assign(order, {
    status_text: statusText[status],
    pay_able: is('0'),
    close_able: is('0'),
    change_price_able: is('0'),
    send_able: is('1'),
    selffetch_able: is('1.5'),
    receive_able: is('2'),
    can_refund_once: is('1', '1.5'),
    can_pay_balance: 0,
  })
}

/** Takes a line into an order, as it is sold today. */
export function createLine(shop: Shop, goods: Goods, total: number): OrderLine {
  // Goods of type 18 are sold by weight: they get no option title, and each unit counts as weight
  // 1, so three units give a `weight_total` of 3 with nothing sent yet.
  const weighed = goods.type === 18
  return {
    id: shop.nextId(),
    goods_id: goods.id,
    title: goods.title,
    thumb: goods.thumb,
    option_title: weighed ? '' : shop.random.pick(['', '标准装', '家庭装']),
    total,
    can_send_count: total,
    price_unit: goods.price,
    type: goods.type,
    ...(weighed && { unit: goods.unit, weight: 1, weight_total: total, weight_send: 0 }),
    refund_status: 0,
    refund_id: 0,
  }
}

/** The amounts of an order from its lines, freight and discounts. */
export function price(order: Order) {
  // Sums are made in cents to avoid rounding errors. Two units at 29.90 with 8.00 freight and a
  // 10.00 coupon give 5980 + 800 - 1000 = 5780, thus '57.80'. `price_original` holds the goods
  // alone, '59.80'.
  const goods = order.order_goods.reduce((sum, line) => sum + cents(line.price_unit) * line.total, 0)
  const discounts = Object.values(order.extra_price_package).reduce((sum, amount) => sum + cents(amount), 0)
  order.price_original = money(goods / 100)
  order.pay_price = money((goods + cents(order.dispatch_price) + cents(order.change_price) - discounts) / 100)
}

/** An order that a member of the shop has just placed; `change` makes it another kind of order. */
export function placeOrder(shop: Shop, lines: OrderLine[], change: Partial<Order> = {}, placed = Date.now()): Order {
  const { random } = shop
  const member = random.pick(shop.members)
  // Read from `change` first because the texts and the pickup number below depend on them.
  const { dispatch_type = 1, create_from = 1, type = '1' } = change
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
    member_id: member.id,
    store_id: 0,
    finish_code: random.digits(12),
    member_nickname: member.nickname,
    buyer_name: member.realname,
    buyer_mobile: member.mobile,
    remark_buyer: '',
    gen_num: dispatch_type === 1 ? '' : String(random.int(1, 300)),
    merch: null,
    order_goods: lines,
    remark_num: 0,
    groups_success: 0,
    has_weight_goods: lines.some(line => line.type === 18) ? 1 : 0,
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
  // Runs after `change` has been spread in, so the freight and discounts given there count, and a
  // `pay_price` given there is replaced.
  price(order)
  allow(order)
  return order
}

export function payOrder(order: Order, pay_type = '1', paid = Date.now()) {
  // Orders of types 9 and 13 have nothing to send and go straight to '2'. Of the others, pickup
  // orders wait at '1.5' and the rest at '1'.
  const waiting: Record<string, OrderStatus> = { 9: '2', 13: '2' }
  order.status = waiting[order.type] ?? (order.dispatch_type === 2 ? '1.5' : '1')
  Object.assign(order, { pay_type, pay_type_text: payTypes[pay_type], pay_time: moment(paid) })
  allow(order)
}

/** The last units have left the shop. */
export function sendOrder(order: Order, sent = Date.now()) {
  order.status = '2'
  order.send_time = moment(sent)
  // Nothing is left to send, so no line may offer units for another shipment.
  order.order_goods.forEach(line => (line.can_send_count = 0))
  allow(order)
}

export function finishOrder(order: Order, finished = Date.now()) {
  order.status = '3'
  order.finish_time = moment(finished)
  order.order_goods.forEach(line => {
    line.can_send_count = 0
    // A weight already recorded as sent stays; only an empty or zero one is taken from the total.
    if (line.type === 18) line.weight_send ||= line.weight_total
  })
  allow(order)
}

export function closeOrder(order: Order) {
  // `pay_time` stays, so an order closed after its payment can still be told from one that was
  // never paid.
  order.status = '-1'
  allow(order)
}

/** One of the weeks' ordinary orders, moved on as far as its age suggests. */
function pastOrder(shop: Shop, age: number): Order {
  const { random } = shop
  const placed = Date.now() - age
  const physical = shop.goods.filter(one => one.type === 1 || one.type === 18)
  // Pairs of value and weight: one line is drawn six times in ten, two lines three times and three
  // lines once.
  const lineCount = random.weighted([
    [1, 6],
    [2, 3],
    [3, 1],
  ])
  const lines = Array.from({ length: lineCount }, () => createLine(shop, random.pick(physical), random.int(1, 3)))
  const goodsPrice = lines.reduce((sum, line) => sum + Number(line.price_unit) * line.total, 0)
  const dispatch_type = random.weighted([
    [1, 4],
    [2, 4],
    [3, 2],
  ])
  // Pickup is free and city delivery costs 5. Courier freight is 8 below 99 and nothing from 99
  // on.
  const freight = dispatch_type === 2 ? 0 : dispatch_type === 3 ? 5 : goodsPrice < 99 ? 8 : 0
  const order = placeOrder(
    shop,
    lines,
    {
      dispatch_type,
      create_from: random.weighted([
        [1, 6],
        [0, 2],
        [2, 1],
        [5, 0.5],
        [6, 0.5],
        [9, 0.5],
      ]),
      dispatch_price: money(freight),
      extra_price_package: goodsPrice > 100 && random.chance(0.3) ? { coupon: '10.00' } : {},
      store_id: shop.stores.length ? random.pick([0, ...shop.stores.map(store => store.id)]) : 0,
      remark_buyer: random.chance(0.15) ? random.pick(['请尽快送达', '放门口即可', '麻烦多给一个袋子']) : '',
    },
    placed,
  )

  const old = age > 5 * 86400000
  // A weight of 0 rules a state out: orders older than five days are never left unpaid, and pickup
  // orders never stop at 'sent'.
  const end = random.weighted<'open' | 'paid' | 'sent' | 'finished' | 'closed'>([
    ['open', old ? 0 : 1],
    ['paid', old ? 0.3 : 4],
    ['sent', dispatch_type === 2 ? 0 : old ? 0.5 : 3],
    ['finished', old ? 9 : 2],
    ['closed', 1],
  ])
  // No step may lie in the future: for an order placed two minutes ago, a payment due after ten
  // minutes is dated now.
  const after = (minutes: number) => Math.min(Date.now(), placed + minutes * 60000)
  // Three in ten of the closed orders were paid first. Payment has to come before sending and
  // finishing, as each call overwrites the status.
  if (end !== 'open' && (end !== 'closed' || random.chance(0.3)))
    payOrder(
      order,
      random.weighted([
        ['10', 7],
        ['2', 2],
        ['20', 1],
      ]),
      after(random.int(1, 15)),
    )
  // Finished orders pass through here as well, to get their `send_time`. The ranges of minutes
  // don't overlap, so payment, shipment and finish stay in order.
  if (end === 'sent' || end === 'finished') sendOrder(order, after(random.int(60, 1200)))
  if (end === 'finished') finishOrder(order, after(random.int(1500, 4000)))
  if (end === 'closed') closeOrder(order)
  return order
}

export const order: Area = {
  /** A few weeks of trade, newest first. */
  seed(shop, size) {
    const { random } = shop
    const [count, days] = size === 'large' ? [shop.id === 101 ? 5000 : 600, 60] : [60, 20]
    // The exponent draws ages towards zero, so recent days have more orders: a draw of 0.5 becomes
    // about 0.38, or 7.6 days out of 20 instead of 10.
    const ages = Array.from({ length: count }, () => random.next() ** 1.4 * days * 86400000)
    // Ascending ages put the newest order first.
    shop.orders = ages.sort((a, b) => a - b).map(age => pastOrder(shop, age))
    // Sales count every order that was ever paid, those closed afterwards included.
    for (const one of shop.orders)
      if (one.pay_time)
        for (const line of one.order_goods) {
          const goods = shop.goods.find(goods => goods.id === line.goods_id)
          if (goods) goods.sales += line.total
        }
  },
}
