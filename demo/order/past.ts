/*
 * Fills a shop with a made-up order history. Special orders, one for each kind and stage in a
 * round, are joined by randomly drawn ordinary orders and by sales of the merchants, then all are
 * sorted by time and entered into the shop. An order is first placed and then led through payment,
 * shipment and completion by the same functions from the order module. The shop's own orders draw
 * from one shared random generator, so adding, removing or moving a draw changes the orders that
 * come after it.
 */
import { dispatchType, orderStatus } from '../../src/api/order-codes'
import { isWeighed } from '../goods/goods'
import { enterOrder } from './books'
import { allow, createLine, finishOrder, pack, payOrder, placeOrder, price, sendOrder } from './order'
import type { Order, OrderLine } from './order'
import { soldBy } from '../merch/merchants'
import type { Merchant } from '../merch/merchants'
import { createRandom, day, daysAgo, money } from '../random'
import { refundAndClose } from './refund-money'
import { afterSaleKinds } from './refund-past'
import type { Size } from '../routes'
import type { Shop } from '../shop'

/**
 * The point at which a seeded order stops. A later stage passes through the earlier ones, so a
 * finished order is paid first, while a closed one may never have been paid.
 */
type Stage = 'open' | 'paid' | 'sent' | 'finished' | 'closed'

/** An order out of the ordinary, and the stages in which it is met. */
export interface Kind {
  /**
   * A round of seeding creates one order for each stage listed, so anyStage yields four.
   */
  stages: Stage[]
  /** type of the goods that it holds */
  goods?: number
  /**
   * Handed to payOrder. When it is missing, advance draws a method, and an order that stays open
   * never uses it, so such a kind sets its pay_type through change instead.
   */
  pay_type?: string
  /**
   * Laid over the drawn defaults when the order is placed, so it is in force before payment and
   * shipment.
   */
  change: Partial<Order>
  /** what only a paid order has */
  then?: (order: Order, shop: Shop) => void
}

const anyStage: Stage[] = ['open', 'paid', 'sent', 'finished']

/** Extras bought with the goods, and the buyer's answers to their form. */
function addExtras(order: Order) {
  Object.assign(order.order_goods[0]!, {
    attach_order_info: [
      { id: 1, attach_item_info: { name: '礼品袋', price: '2.00' }, buy_count: 1 },
      { id: 2, attach_item_info: { name: '贺卡', price: '0.00' }, buy_count: 2 },
    ],
    goodsForm: {
      content: [
        { type: 'text', title: '贺卡留言', value: '生日快乐' },
        { type: 'checkbox', title: '口味', value: ['少糖', '无坚果'], show_value: ['少糖', '无坚果'] },
      ],
    },
  })
}

/** Five units of its goods. */
function takeFive(order: Order): OrderLine {
  // Total and sendable units have to rise together, and the price is worked out again for the new
  // total. This suits an order of which nothing has been sent yet, so packing comes afterwards.
  const line = Object.assign(order.order_goods[0]!, { total: 5, can_send_count: 5 })
  if (isWeighed(line)) line.weight_total = 5
  price(order)
  return line
}

const kinds: Kind[] = [
  { stages: anyStage, change: { order_type: '1', extra_price_package: { seckill: '5.00' } } },
  {
    stages: ['paid', 'finished'],
    change: { order_type: '2', groups_success: 1, extra_price_package: { groups: '3.00' } },
  },
  { stages: ['paid'], change: { order_type: '2', groups_success: 2 } },
  { stages: ['paid', 'finished'], change: { order_type: '3' }, pay_type: '280' },
  { stages: ['paid', 'finished'], change: { order_type: '4' } },
  { stages: ['open'], change: { order_type: '5', deposit_is_pay: 0, balance_payment_is_pay: 0 } },
  { stages: ['open'], change: { order_type: '5', deposit_is_pay: 1, balance_payment_is_pay: 0 } },
  { stages: ['paid', 'finished'], change: { order_type: '6', dispatch_type: 2 } },
  { stages: ['sent', 'finished'], change: { order_type: '7' } },
  { stages: ['paid', 'finished'], change: { order_type: '8', type: '8' } },
  { stages: ['paid', 'finished'], change: { order_type: '9' } },
  { stages: ['finished'], change: { order_type: '11' } },
  { stages: ['finished'], change: { order_type: '12', dispatch_type: 2, create_from: 2, facepay_code_id: 1 } },
  { stages: ['paid'], change: { order_type: '15', groups_success: 2 } },
  { stages: ['finished'], goods: 14, change: { order_type: '18', type: '14' } },
  { stages: ['finished'], goods: 14, change: { order_type: '19', type: '14' } },
  { stages: ['sent', 'finished'], change: { order_type: '30' } },

  { stages: ['paid', 'finished'], goods: 2, change: { type: '2', auto_delivery: '2' } },
  { stages: ['paid', 'finished'], goods: 2, change: { type: '2', auto_delivery: '0', dispatch_type: 2 } },
  { stages: ['finished'], goods: 3, change: { type: '3' } },
  { stages: ['finished'], goods: 7, change: { type: '7' } },
  { stages: ['finished'], goods: 9, change: { type: '9', order_type: '10', dispatch_type: 2 } },
  {
    stages: ['paid', 'finished'],
    goods: 10,
    change: {
      type: '10',
      order_type: '16',
      dispatch_type: 2,
      dispatch_type_text: '到店入住',
      intake_start_date: daysAgo(-2),
      intake_end_date: daysAgo(-3),
    },
    /** a stay that has ended lies behind its order */
    then(order) {
      // A paid stay keeps its dates ahead of today. For a finished one they are moved to the day
      // of completion and the day after.
      if (order.status !== orderStatus.finished) return
      order.intake_start_date = order.finish_time.slice(0, 10)
      // Counting from noon keeps the result on the next day even where a clock change makes that
      // day an hour shorter or longer.
      order.intake_end_date = day(new Date(`${order.intake_start_date}T12:00`).getTime() + 86400000)
    },
  },
  { stages: ['paid', 'finished'], goods: 19, change: { type: '19', order_type: '24', dispatch_price: '20.00' } },
  { stages: ['finished'], goods: 22, change: { type: '22' } },

  { stages: ['paid', 'sent'], change: {}, pay_type: '3', then: order => (order.pay_time = '') },
  { stages: ['open'], change: { pay_type: '370', pay_type_text: '线下转账' } },
  { stages: ['finished'], change: {}, pay_type: '30' },
  { stages: anyStage, change: { merch_id: 90001 } },
  { stages: ['paid', 'finished'], change: { merch_id: 90002 } },
  { stages: ['paid', 'finished'], change: { is_carrier_order: 1 } },
  { stages: ['open', 'paid'], change: { is_supplier_order: 1 } },
  { stages: ['paid'], change: { dispatch_type: 3, city_distribution_status: 1 } },
  { stages: ['sent', 'finished'], change: { dispatch_type: 3, city_distribution_type: 2 } },
  { stages: ['paid'], goods: 18, change: { sortation_in_progress: 0 } },
  { stages: ['paid'], change: { wxapp_sync_fails: true } },
  { stages: ['paid', 'finished'], change: { is_thirdmedicine: 1, commission: { level: 1 } } },
  { stages: ['finished'], change: { NZD_price: '13.80' } },
  { stages: ['paid'], change: {}, then: addExtras },

  { stages: ['paid'], change: {}, then: order => pack(order, { [takeFive(order).id]: 2 }) },
  {
    stages: ['paid'],
    goods: 18,
    change: {},
    // Three of the five units are laid ready, so the shipping form accepts at most 3 although 5
    // still wait.
    then: order => Object.assign(takeFive(order), { sortation_count: 3, sortation_weight_count: '2.85' }),
  },
  { stages: ['paid'], change: { limit_distribution: { create_order_switch: 1 } } },
  { stages: ['paid'], change: { limit_distribution: { create_order_switch: 0 }, is_visul_gift: 1 } },
  ...afterSaleKinds,
]

/** Moves a placed order on to a stage, with a likely time for each step. */
function advance(shop: Shop, order: Order, stage: Stage, placed: number, pay_type?: string) {
  const { random } = shop
  // Minutes count from placement and are capped at the present, so a fresh order gets no step in
  // the future. An order placed 10 minutes ago and due to be sent after 60 is sent now. The ranges
  // below do not overlap, which keeps payment, shipment and completion in sequence.
  const after = (minutes: number) => Math.min(Date.now(), placed + minutes * 60000)
  // About three in ten closed orders are paid first, so the closing step meets both paid and
  // unpaid ones.
  if (stage !== 'open' && (stage !== 'closed' || random.chance(0.3)))
    payOrder(order, pay_type ?? random.weighted([['10', 7] as const, ['2', 2], ['20', 1]]), after(random.int(1, 15)))
  // The status is read after payment and not assumed from the stage, so an order that has already
  // moved past paid is not sent again.
  const sends = order.status === orderStatus.paid && (stage === 'sent' || stage === 'finished')
  if (sends) sendOrder(order, after(random.int(60, 1200)))
  if (stage === 'finished' && order.status !== orderStatus.finished) finishOrder(order, after(random.int(1500, 4000)))
  if (stage === 'closed') refundAndClose(shop, order)
}

/** What somebody has to sell: the shop itself, or one of its merchants. */
const wares = (shop: Shop, types: number[], merchant?: Merchant) =>
  shop.goods.filter(({ type, merch }) => types.includes(type) && merch?.shop_id === merchant?.shop_id)

function specialOrder(shop: Shop, { change, goods = 1, pay_type, then }: Kind, stage: Stage, placed: number): Order {
  const { random } = shop
  // Kinds without a merch_id find no merchant, and wares then compares undefined with undefined,
  // which selects the shop's own goods.
  const merchant = shop.merchants.find(one => one.shop_id === change.merch_id)
  const ware = random.pick(wares(shop, [goods], merchant))
  // The change is cloned because orders are edited in place later: a shared nested object would
  // alter other orders of the same kind. Fields of soldBy come last and win over those of the
  // kind.
  const order = placeOrder(
    shop,
    [createLine(shop, ware, goods === 1 ? random.int(1, 3) : 1)],
    { create_from: random.int(0, 9), ...structuredClone(change), ...soldBy(merchant) },
    placed,
  )
  advance(shop, order, stage, placed, pay_type)
  // Runs once the stage is reached, since some of these steps need the status or the finishing
  // time. Calling allow last lets it see what they have changed.
  then?.(order, shop)
  allow(order)
  return order
}

function ordinaryOrder(shop: Shop, placed: number, merchant?: Merchant): Order {
  const { random } = shop
  const physical = wares(shop, [1, 18], merchant)
  const count = random.weighted([[1, 6] as const, [2, 3], [3, 1]])
  const lines = Array.from({ length: count }, () => createLine(shop, random.pick(physical), random.int(1, 3)))
  // Needed before the order exists, because freight and coupon both depend on the value of the
  // goods.
  const goodsPrice = lines.reduce((sum, line) => sum + Number(line.price_unit) * line.total, 0)
  const dispatch_type = random.weighted([[1, 4] as const, [2, 4], [3, 2]])
  // Pickup is free and city delivery costs 5. Otherwise goods for 98.90 pay 8 and goods for 99 pay
  // nothing.
  const freight =
    dispatch_type === dispatchType.pickup ? 0 : dispatch_type === dispatchType.city ? 5 : goodsPrice < 99 ? 8 : 0
  // The coupon of 10.00 is drawn only above 100, so it cannot exceed the goods. A store is drawn
  // just for the shop's own orders, with 0 as one of the choices, and a merchant's order keeps 0.
  const order = placeOrder(
    shop,
    lines,
    {
      dispatch_type,
      create_from: random.weighted([[1, 6] as const, [0, 2], [2, 1], [5, 0.5], [6, 0.5], [9, 0.5]]),
      dispatch_price: money(freight),
      extra_price_package: goodsPrice > 100 && random.chance(0.3) ? { coupon: '10.00' } : {},
      store_id: shop.stores.length && !merchant ? random.pick([0, ...shop.stores.map(store => store.id)]) : 0,
      remark_buyer: random.chance(0.15) ? random.pick(['请尽快送达', '放门口即可', '麻烦多给一个袋子']) : '',
      ...soldBy(merchant),
    },
    placed,
  )
  // After five days few orders should still be waiting. The weights for an old one sum to 10.8
  // with 9 for finished, about 83 percent, and none stays open. Pickup orders never stop at sent.
  const old = Date.now() - placed > 5 * 86400000
  const stage = random.weighted<Stage>([
    ['open', old ? 0 : 1],
    ['paid', old ? 0.3 : 4],
    ['sent', dispatch_type === dispatchType.pickup ? 0 : old ? 0.5 : 3],
    ['finished', old ? 9 : 2],
    ['closed', 1],
  ])
  advance(shop, order, stage, placed)
  return order
}

/** What merchants have sold, drawn apart from the shop's own trade, which stays as it is without them. */
function merchantsPast(shop: Shop, count: number, days: number): Order[] {
  // A counter of its own leaves the shop's numbering alone. For shop 101 the first id is 1005001.
  let id = shop.id * 10000 - 5000
  // The copy is shallow: goods, stores and merchants are the shop's own objects, and only the
  // generator and the counter are separate. A top-level field set on the copy would not reach the
  // shop.
  const apart = { ...shop, random: createRandom(shop.id + 90000), nextId: () => ++id }
  // The exponent pulls orders towards the present: a draw of 0.5 becomes about 0.38, which is 7.6
  // days ago within 20 days instead of 10.
  const placed = () => Date.now() - apart.random.next() ** 1.4 * days * 86400000
  // Merchants without goods are left out, as there would be nothing to pick for their orders.
  const sellers = shop.merchants.filter(({ shop_id }) => shop.goods.some(({ merch }) => merch?.shop_id === shop_id))
  return sellers.flatMap(merchant => Array.from({ length: count }, () => ordinaryOrder(apart, placed(), merchant)))
}

/** A few weeks of trade, newest first: mostly ordinary orders, and every other kind in each of its stages. */
export function seedPast(shop: Shop, size: Size) {
  const { random } = shop
  const special = kinds.flatMap(kind => kind.stages.map(stage => ({ kind, stage })))
  const [count, days] = size === 'large' ? [shop.id === 101 ? 5000 : 600, 60] : [60, 20]
  // A large history gives about a fifth of its orders to special ones, rounded up to full rounds:
  // 600 orders and 100 pairs of kind and stage would make 2 rounds. In a small one shop 101 gets a
  // single round and the others none.
  const repeat = size === 'large' ? Math.ceil((count * 0.2) / special.length) : shop.id === 101 ? 1 : 0
  const placed = (within = days) => Date.now() - random.next() ** 1.4 * within * 86400000
  const waits = (stage: Stage) => stage === 'open' || stage === 'paid'

  // Orders that still wait for the buyer or the shop are placed within the last 3 days, the rest
  // across the whole period.
  const past = Array.from({ length: repeat }, () => special)
    .flat()
    .map(({ kind, stage }) => specialOrder(shop, kind, stage, placed(waits(stage) ? 3 : days)))
  // Special orders count towards the total of a large history but come on top of a small one. The
  // merchants' orders are extra in both.
  const ordinary = size === 'large' ? count - past.length : count
  for (let i = 0; i < ordinary; i++) past.push(ordinaryOrder(shop, placed()))
  past.push(...merchantsPast(shop, size === 'large' ? 150 : 12, days))
  shop.orders = []
  // Entering starts with the oldest order, so the list has to be emptied and sorted before the
  // first one goes in.
  past.sort((a, b) => a.create_time.localeCompare(b.create_time)).forEach(order => enterOrder(shop, order))
}
