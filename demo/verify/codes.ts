/*
 * Fills a demo shop with what a customer can show at the counter, and lists codes to try in
 * `shop.sampleCodes`, with a note where the state matters. `seedCodes` empties the shop's lists,
 * then runs the seeders, which build records, push them and report codes through one shared
 * `sample` callback. Goods and members are picked from the shop, so they have to be there before.
 * Kinds that depend on an application are seeded only if `shop.apps` has it. Cards and gifts hold
 * their order itself, not its id, so a later refund of the order is seen through them.
 */
import type { OrderStaff } from '../../src/api/order'
import { goodsKind } from '../../src/api/order-codes'
import type { VerifyTicket } from '../../src/api/verify'
import { giveCoupon } from '../member/coupons'
import { enterOrder } from '../order/books'
import { createLine, finishOrder, payOrder, placeOrder, sendOrder } from '../order/order'
import type { Order, OrderLine } from '../order/order'
import { daysAgo, moment } from '../random'
import type { Shop } from '../shop'

/** What customers show at the counter besides orders and coupons. An empty `used_time` means that it is still good. */
export interface WaterTicket extends VerifyTicket {
  id: number
  /** "WT" and 12 digits */
  code: string
  member_id: number
  end_time: string
  used_time: string
}

/** A count or time card, bought with the order. */
export interface TimeCard {
  id: number
  /** 10 characters */
  code: string
  order: Order
  member_id: number
  store_id: number
  image: string
  name: string
  option_name: string
  /**
   * Last moment of use, compared as text with `moment()`.
   */
  effective_time: string
  /**
   * 1 makes each use count `times` down; with 0 `times` stays as it is and only `used_times`
   * grows.
   */
  is_limit_times: number
  original_times: number
  /** uses left */
  times: number
  used_times: number
  /**
   * Set at each use; the wait of `time_space` is measured from here.
   */
  last_time: string
  /** the least time between two uses, in days when `cycle_time_type` is 1, else in hours */
  time_space: number
  cycle_time_type: number
}

/**
 * `item` leads back to the gift, whose `codes` hold this code again. That is a cycle, so pick
 * fields before turning one into JSON.
 */
export interface GiftCode {
  id: number
  /** begins with "LB" */
  used_write_off_code: string
  status: 0 | 1
  item: GiftItem
}

/** One gift of a package; the order's `giftpackage_order` says when it may be used. */
export interface GiftItem {
  id: number
  order: Order
  title: string
  thumb: string
  /** where its codes may be written off */
  store_ids: number[]
  codes: GiftCode[]
  /** why it can't be written off now */
  blocked: string
}

/** A code to try at the desk. */
export interface SampleCode {
  code: string
  kind: string
  note: string
}

/**
 * Merges the lists into `Shop` for the type checker only; they have no value until `seedCodes` has
 * run.
 */
declare module '../shop' {
  interface Shop {
    waterTickets: WaterTicket[]
    timeCards: TimeCard[]
    gifts: GiftItem[]
    /** who serves the booked services */
    serviceStaff: OrderStaff[]
    sampleCodes: SampleCode[]
  }
}

const hour = 3600000
const day = 24 * hour
/**
 * A negative distance gives a past time: `ahead(-day)` is this time yesterday.
 */
const ahead = (time: number) => moment(Date.now() + time)

/**
 * Turns `{ 人数: '2 人' }` into the text `[{"title":"人数","value":"2 人"}]`, in the order of the keys.
 */
const form = (rows: Record<string, string>) =>
  JSON.stringify(Object.entries(rows).map(([title, value]) => ({ title, value })))

/** Orders that wait at the counter, each of another kind. */
function seedOrders(shop: Shop, sample: (kind: string, code: string, note?: string) => void) {
  // Counts the orders made here, to give each its own time.
  let age = 0
  // A line for the goods at place `at` among those of one type. The shop must have that many goods
  // of the type, or reading `options` fails.
  function line(type: number, total = 1, change: Partial<OrderLine> = {}, at = 0): OrderLine {
    const goods = shop.goods.filter(one => one.type === type)[at]!
    const [first] = goods.options
    // Goods without options get option 0 and their own price.
    const option = { option_id: first?.id ?? 0, option_title: '', price_unit: first?.price ?? goods.price }
    // `change` comes last, so it wins over both the created line and the option.
    return Object.assign(createLine(shop, goods, total), option, change)
  }
  // Places, pays and enters an order, then reports its code. The order is returned so that a
  // caller can still finish, send or backdate it.
  function order(kind: string, note: string, lines: OrderLine[], change: Partial<Order> = {}, pay_type = '10') {
    // The first order is 7 minutes old, the second 14, and so on; each is paid 40 seconds after it
    // was placed.
    const placed = Date.now() - ++age * 7 * 60000
    const one = placeOrder(shop, lines, { dispatch_type: 2, ...change }, placed)
    payOrder(one, pay_type, placed + 40000)
    enterOrder(shop, one)
    sample(kind, one.finish_code, note)
    return one
  }
  const pickup = (note: string, change: Partial<Order> = {}) =>
    order('自提订单', note, [line(1, 1, { option_title: '标准装' }, shop.random.int(0, 6))], change)

  order(
    '自提订单',
    '',
    [
      line(1, 2),
      line(
        1,
        1,
        {
          attach: [{ id: 1, name: '礼品袋', price: '2.00', buy_total: 1 }],
          attach_order_info: [{ id: 1, attach_item_info: { name: '礼品袋', price: '2.00' }, buy_count: 1 }],
          added_price: '2.00',
        },
        5,
      ),
    ],
    {
      extra_price_package: { coupon: '10.00', credit: '1.20' },
      expect_send_time: ahead(2 * hour),
      remark_buyer: '麻烦多给一个袋子',
    },
  )
  // The first line is 2 pieces of 0.5, so 1 by weight. Handing over 0.6 leaves 0.4 to be paid
  // back.
  order('称重商品', '按实际重量退差价', [
    line(18, 2, { weight: 0.5, weight_total: 1, sortation_weight_count: null }),
    line(18, 1, { sortation_weight_count: '1.25' }, 1),
    line(1, 1, {}, 3),
  ])
  // The desk asks before it hands this one over, until the request carries
  // `not_synchronize_wxapp`.
  pickup('微信同步失败，需确认', { wxapp_sync_fails: true })
  // Only finished here. Its log entry is made later, when the seed in verify.ts goes through the
  // finished orders.
  finishOrder(pickup('已核销'))
  if (shop.apps.sortation) pickup('分拣未完成', { sortation_in_progress: 1 })
  // Needs a second store. Looking the code up anywhere but in that store asks for a confirmation
  // first.
  if (shop.stores[1]) pickup(`在${shop.stores[1].store_name}自提，需确认`, { store_id: shop.stores[1].id })

  const address_info = {
    province: '浙江省',
    city: '杭州市',
    area: '滨江区',
    detail: '江南大道 228 号',
    lat: 30.2084,
    lng: 120.2119,
  }
  // `option_title` holds the hours and `booking_option_title` the court; the booking history reads
  // them in these roles.
  const booked = { title: '网球场预约', option_title: '18:00-19:00', booking_option_title: '2 号场' }
  if (shop.apps.booking) {
    // `code_count` is also the number of pieces on the line, so both agree.
    const booking = (note: string, code_count: number) =>
      order('预约到店', note, [line(9, code_count, booked)], {
        type: '9',
        order_type: '10',
        address_info: { ...address_info, name: shop.name, opening_day_text: '周一至周日 09:00-22:00' },
        booking_message_type: 2,
        booking_info: { code_type: 1, code_count, data_form: JSON.stringify(form({ 姓名: '王晓芸', 人数: '2 人' })) },
      })
    booking('可用 3 次', 3)
    // Yesterday's last second has passed whatever the time is now, so the desk answers that the
    // code has expired.
    booking('已过期', 1).booking_end_time = `${daysAgo(1)} 23:59:59`
  }
  if (shop.apps.hotel) {
    // A negative argument counts forward: tonight and tomorrow night, with the departure on the
    // day after. Two nights at 328.00 make 656.00, less 30.00 for the member 626.00.
    const nights = [0, 1].map(night => ({ date: daysAgo(-night), price: '328.00', total: 1 }))
    const stay = order(
      '酒店入住',
      '',
      nights.map(() => line(10, 1, { option_title: '含双早' })),
      {
        type: '10',
        order_type: '16',
        intake_start_date: daysAgo(0),
        intake_end_date: daysAgo(-2),
        intake_info: { user: ['王晓芸', '李志远'], mobile: '13800138000' },
        room_price_detail: { date: nights, subtotal: '656.00', total: '626.00' },
        extra_price_package: { member_price: '30.00' },
      },
    )
    // The desk refuses orders whose status is still `paid`, so the stay is sent right after its
    // payment.
    sendOrder(stay)
  }
  if (shop.apps.bookease) {
    // `account` stays null until someone from `shop.serviceStaff` is assigned.
    const service = order('预约服务', '', [line(19)], {
      type: '19',
      order_type: '24',
      dispatch_type: 1,
      dispatch_type_text: '上门服务',
      address_info,
      bookease_specific: {
        id: shop.nextId(),
        status_text: '待服务',
        start_time: ahead(hour),
        account: null,
        data_form: form({ 空调台数: '2 台', 备注: '挂机，客厅与主卧各一台，楼下可停车' }),
      },
    })
    sendOrder(service)
  }
  if (shop.apps.deliverwater) {
    // Three bottles, with `bucket_count` empty ones to give back; the rest need a new bucket at
    // 30.00. With 2 that is one bucket and 30.00, with 3 none and 0.00, with 0 three and 90.00.
    // More than 3 would turn the price negative.
    const water = (note: string, dispatch_type: number, bucket_count: number) =>
      order('送水订单', note, [line(22, 3)], {
        type: '21',
        order_type: '35',
        dispatch_type,
        deliver_water: {
          sale_type: 'online',
          bucket: { title: '18.9L 水桶', price: '30.00', thumb: 'demo/goods-14.svg' },
          member_need_bucket: 3 - bucket_count,
          deliver_water_bucket_price: `${(3 - bucket_count) * 30}.00`,
          need_layer: 0,
          layer_floor: 0,
          deliver_water_layer_price: '0.00',
          bucket_count,
        },
      })
    water('应还空桶 2 个', 2, 2)
    sendOrder(water('同城配送，应还空桶 3 个', 3, 3))
    water('没有空桶要还', 2, 0)
  }
}

/** A card that came with an order; a new one has all its uses. */
export function createCard(shop: Shop, order: Order, change: Partial<TimeCard> = {}): TimeCard {
  // Image and name come from the first line, so the order must have one.
  const [line] = order.order_goods
  // `change` is spread last and may replace any default, even `id` or `code`. A caller that
  // changes `times` should change `used_times` too, to keep their sum at `original_times`.
  const card: TimeCard = {
    id: shop.nextId(),
    code: `8${shop.random.digits(9)}`,
    order,
    member_id: order.member_id,
    store_id: 0,
    image: line!.thumb,
    name: line!.title,
    option_name: '60 分钟',
    effective_time: ahead(300 * day),
    is_limit_times: 1,
    original_times: 10,
    times: 10,
    used_times: 0,
    last_time: '',
    time_space: 0,
    cycle_time_type: 0,
    ...change,
  }
  shop.timeCards.push(card)
  return card
}

function seedCards(shop: Shop, sample: (kind: string, code: string, note?: string) => void) {
  const goods = shop.goods.find(one => one.type === goodsKind.timeCard)!
  // A card from an order finished 40 days ago. 3 uses left and 7 made add up to the 10 it began
  // with, the last of them six days back.
  const card = (note: string, change: Partial<TimeCard> = {}) => {
    const order = placeOrder(shop, [createLine(shop, goods, 1)], { type: '7' }, Date.now() - 40 * day)
    payOrder(order, '10', Date.now() - 40 * day)
    finishOrder(order, Date.now() - 40 * day)
    enterOrder(shop, order)
    const used = { times: 3, used_times: 7, last_time: ahead(-6 * day), ...change }
    sample('计次时卡', createCard(shop, order, used).code, note)
  }
  card('剩余 3 次')
  // One day of rest, and the last use was six days ago, so it can be used now.
  card('不限次数，每天一次', { is_limit_times: 0, time_space: 1, cycle_time_type: 1 })
  // Here the 24 are hours, as `cycle_time_type` stays 0. The last use was one hour ago, so the
  // desk refuses.
  card('间隔不足', { time_space: 24, last_time: ahead(-hour) })
  card('已过期', { effective_time: ahead(-day) })
}

function seedGifts(shop: Shop, sample: (kind: string, code: string, note?: string) => void) {
  const goods = shop.goods.find(one => one.type === goodsKind.giftpackage)!
  // A shop without stores writes gifts off itself, under its own id.
  const stores = shop.stores.length ? shop.stores.map(store => store.id) : [shop.id]
  const titles = ['明前龙井 50g', '手工茶点一份', '双人茶席体验']
  // One order with a gift for each note, at most three, since titles are taken by position. By
  // default the time of use began yesterday.
  const gift = (notes: string[], start = -day) => {
    const order = placeOrder(shop, [createLine(shop, goods, 1)], { type: '13' }, Date.now() - 3 * day)
    payOrder(order, '10', Date.now() - 3 * day)
    order.giftpackage_order = {
      time_type: 1,
      start_effective_time: ahead(start),
      end_effective_time: ahead(30 * day),
      list: [],
    }
    enterOrder(shop, order)
    notes.forEach((note, index) => {
      const title = titles[index]!
      // The first gift is good in one store only, the others in all of them.
      const item: GiftItem = {
        id: shop.nextId(),
        order,
        title,
        thumb: goods.thumb,
        store_ids: index ? stores : stores.slice(0, 1),
        codes: [],
        blocked: '',
      }
      // Filled after the gift exists, because each code points back to it. The third gift gets two
      // codes.
      item.codes = Array.from({ length: index === 2 ? 2 : 1 }, () => ({
        id: shop.nextId(),
        used_write_off_code: `LB${shop.random.digits(10)}`,
        status: 0,
        item,
      }))
      shop.gifts.push(item)
      item.codes.forEach(code => sample('礼包', code.used_write_off_code, `${title}${note && `，${note}`}`))
    })
    // The last gift pushed; callers that change it pass a single note, so it is the only one of
    // its order.
    return shop.gifts.at(-1)!
  }
  gift(['', '多家门店可用', '两个核销码'])
  // Its time begins in two days, so the desk refuses it until then.
  gift(['未到使用时间'], 2 * day)
  gift(['售后中']).blocked = '该礼品正在售后，暂不能核销'
  gift(['已核销']).codes[0]!.status = 1

  // Package orders that were in the shop before get one gift each, so that they have something to
  // show. It is blocked and not among the sample codes. The filter runs once, before the first
  // push.
  for (const order of shop.orders.filter(one => one.type === '13' && !shop.gifts.some(({ order }) => order === one))) {
    const item: GiftItem = {
      id: shop.nextId(),
      order,
      title: titles[0]!,
      thumb: goods.thumb,
      store_ids: stores,
      codes: [],
      blocked: '该礼品正在售后，暂不能核销',
    }
    item.codes = [{ id: shop.nextId(), used_write_off_code: `LB${shop.random.digits(10)}`, status: 0, item }]
    shop.gifts.push(item)
  }
}

/** Codes of every kind, among them some that the desk refuses or asks about. */
export function seedCodes(shop: Shop) {
  const { random } = shop
  // Emptied before the seeders push, so a second run doesn't add to the first.
  shop.sampleCodes = []
  shop.waterTickets = []
  shop.timeCards = []
  shop.gifts = []
  shop.serviceStaff = ['张师傅', '李师傅', '陈阿姨', '小林'].map((name, index) => ({
    id: shop.nextId(),
    name,
    mobile: `1370000${1001 + index}`,
    avatar: `demo/face-${index + 5}.svg`,
  }))
  const sample = (kind: string, code: string, note = '') => shop.sampleCodes.push({ kind, code, note })
  // A ticket or coupon for a random member, good for 20 more days unless `change` says otherwise.
  const owned = (change: { used_time?: string; end_time?: string }) => ({
    id: shop.nextId(),
    member_id: random.pick(shop.members).id,
    end_time: ahead(20 * day),
    used_time: '',
    ...change,
  })

  seedOrders(shop, sample)
  const coupon = (title: string, type: number, amount: string, note = '', change = {}) => {
    // The member is passed on by itself; `times` keeps the rest, the new id included.
    const { member_id, ...times } = owned(change)
    const { code } = giveCoupon(shop, member_id, { title, type, amount, enough: '100.00' }, times)
    sample('优惠券', code, `${title}${note && `，${note}`}`)
  }
  coupon('满百立减', 0, '20.00')
  coupon('会员日八五折', 1, '8.5')
  // A used one also gets an entry in the log, made by the seed in verify.ts.
  coupon('新人券', 0, '10.00', '已使用', { used_time: ahead(-2 * day) })
  coupon('节日券', 0, '15.00', '已过期', { end_time: ahead(-day) })

  if (shop.apps.deliverwater)
    for (const [note, change] of [
      ['', {}],
      ['已使用', { used_time: ahead(-day) }],
    ] as const) {
      const ticket = { title: '桶装饮用水 18.9L 水票', thumb: 'demo/goods-14.svg' }
      shop.waterTickets.push({ ...owned(change), ...ticket, code: `WT${random.digits(12)}` })
      sample('电子水票', shop.waterTickets.at(-1)!.code, note)
    }
  if (shop.apps.timegoods) seedCards(shop, sample)
  if (shop.apps.giftpackage) seedGifts(shop, sample)
}
