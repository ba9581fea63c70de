import type { OrderGoodsLine, OrderRecord, OrderStatus } from '../src/api/order'
import { money, moment } from './random'
import type { Area } from './routes'
import type { Shop } from './shop'

export interface Order extends OrderRecord {
  member_id: number
  /** 0 is the shop itself */
  store_id: number
  order_goods: (OrderGoodsLine & { goods_id: number })[]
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

function createOrder(shop: Shop, age: number): Order {
  const { random } = shop
  const placed = Date.now() - age
  const member = random.pick(shop.members)
  const dispatch_type = random.weighted([
    [1, 4],
    [2, 4],
    [3, 2],
  ])
  const old = age > 5 * 86400000
  const status = random.weighted<OrderStatus>([
    ['0', old ? 0 : 1],
    [dispatch_type === 2 ? '1.5' : '1', old ? 0.3 : 4],
    ['2', dispatch_type === 2 ? 0 : old ? 0.5 : 3],
    ['3', old ? 9 : 2],
    ['-1', 1],
  ])
  const physical = shop.goods.filter(one => one.type === 1 || one.type === 18)
  const lines = Array.from(
    {
      length: random.weighted([
        [1, 6],
        [2, 3],
        [3, 1],
      ]),
    },
    () => {
      const goods = random.pick(physical)
      const total = random.int(1, 3)
      const weighed = goods.type === 18
      return {
        id: shop.nextId(),
        goods_id: goods.id,
        title: goods.title,
        thumb: goods.thumb,
        option_title: weighed ? '' : random.pick(['', '标准装', '家庭装']),
        total,
        price_unit: goods.price,
        type: goods.type,
        ...(weighed && { unit: goods.unit, weight_total: total, weight_send: status === '3' ? total : 0 }),
        refund_status: 0,
        refund_id: 0,
      }
    },
  )
  const goodsPrice = lines.reduce((sum, line) => sum + Number(line.price_unit) * line.total, 0)
  const freight = dispatch_type === 2 ? 0 : dispatch_type === 3 ? 5 : goodsPrice < 99 ? 8 : 0
  const coupon = goodsPrice > 100 && random.chance(0.3) ? 10 : 0
  const unpaid = status === '0' || (status === '-1' && random.chance(0.7))
  const pay_type = unpaid
    ? '0'
    : random.weighted([
        ['10', 7],
        ['2', 2],
        ['20', 1],
      ])
  const create_from = random.weighted([
    [1, 6],
    [0, 2],
    [2, 1],
    [5, 0.5],
    [6, 0.5],
    [9, 0.5],
  ])
  const kind = lines.some(line => line.type !== 18) ? '1' : '18'
  const order = {
    id: shop.nextId(),
    order_no: `SN${moment(placed).replace(/\D/g, '')}${random.digits(4)}`,
    status,
    type: '1',
    type_text: goodsKinds[1]!,
    order_type: '0',
    pay_type,
    pay_type_text: payTypes[pay_type]!,
    dispatch_type,
    dispatch_type_text: dispatchTypes[dispatch_type]!,
    create_from,
    create_from_text: channels[create_from]!,
    create_time: moment(placed),
    pay_time: unpaid ? '' : moment(placed + random.int(10, 900) * 1000),
    pay_price: money(goodsPrice + freight - coupon),
    dispatch_price: money(freight),
    price_original: money(goodsPrice),
    change_price: '0.00',
    extra_price_package: coupon ? { coupon: money(coupon) } : {},
    member_id: member.id,
    store_id: shop.stores.length ? random.pick([0, ...shop.stores.map(store => store.id)]) : 0,
    member_nickname: member.nickname,
    buyer_name: member.realname,
    buyer_mobile: member.mobile,
    remark_buyer: random.chance(0.15) ? random.pick(['请尽快送达', '放门口即可', '麻烦多给一个袋子']) : '',
    gen_num: dispatch_type === 1 ? '' : String(random.int(1, 300)),
    merch: null,
    order_goods: lines,
    remark_num: 0,
    groups_success: 0,
    sortation_in_progress: 0,
    has_weight_goods: kind === '18' ? 1 : 0,
    city_distribution_status: 0,
  } as unknown as Order
  allow(order)
  return order
}

export const order: Area = {
  /** A few weeks of trade, newest first. */
  seed(shop, size) {
    const { random } = shop
    const [count, days] = size === 'large' ? [shop.id === 101 ? 5000 : 600, 60] : [60, 20]
    const ages = Array.from({ length: count }, () => random.next() ** 1.4 * days * 86400000)
    shop.orders = ages.sort((a, b) => a - b).map(age => createOrder(shop, age))
    for (const one of shop.orders)
      if (one.pay_time)
        for (const line of one.order_goods) {
          const goods = shop.goods.find(goods => goods.id === line.goods_id)
          if (goods) goods.sales += line.total
        }
  },
}
