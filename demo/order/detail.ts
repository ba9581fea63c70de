import { orderDetail as orderDetailEndpoint, orderMakeDispatchLog } from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import type { CarrierNotice, DetailOrder, OrderDetailReply, OrderPackage } from '../../src/api/order-detail'
import { bookingOf } from './booking'
import { addressOf } from './order'
import type { Order, Package } from './order'
import { cardsOf, giftsOf } from './cards'
import { orderRow, switches } from './list'
import { cityMethods } from './package'
import { money } from '../random'
import { answers, find } from '../routes'
import type { Area, Call } from '../routes'
import { servicesOf } from './service'
import type { Shop } from '../shop'

type Extras = Partial<OrderDetailReply> & { also?: Partial<DetailOrder> }

const supplier: CarrierNotice = { shop_name: '云仓优选', contacts_name: '沈经理', contacts_mobile: '13800004321' }
const prices = ({ pay_price, dispatch_price }: Order): CarrierNotice => ({
  settlement_price: money(Number(pay_price) * 0.12),
  supplier_price: money(Number(pay_price) * 0.88),
  supplier_dispatch_price: dispatch_price,
})

export const supplierOf = (order: Order): CarrierNotice => ({ ...supplier, ...prices(order) })

/** What only orders of some kinds have. */
const extras: [kind: (order: Order) => unknown, give: (order: Order, shop: Shop) => Extras][] = [
  [
    one => one.is_carrier_order,
    one => ({ is_carrier_order: 1, supplier_data: supplier, settlement_data: prices(one) }),
  ],
  [
    one => one.is_supplier_order,
    one => ({ is_carrier_order: 1, supplier_data: { ...supplier, type: 'supplier' }, settlement_data: prices(one) }),
  ],
  [
    one => one.commission,
    ({ pay_price }) => ({
      commission: {
        commission_status: 0,
        commission_type: 1,
        commission: [{ name: '推广员', nickname: '橘子汽水', mobile: '13700002211', commission: '2.00' }],
        agent_level1: { nickname: '山野有雾', mobile: '13700003322', commission: money(Number(pay_price) * 0.05) },
        agent_level2: null,
        agent_level3: null,
      },
    }),
  ],
  [one => one.order_type === '7', () => ({ also: { stream_info: { stream_name: '周末鲜果专场' } } })],
  [
    one => one.order_type === '1',
    ({ id, order_goods }) => {
      const gift = {
        ...order_goods[0]!,
        id: -id,
        title: '随单赠品 帆布袋',
        thumb: 'demo/goods-11.svg',
        option_title: '',
      }
      return { also: { gift_data: [{ id: 1, gift_data: { goods: [{ goods_info: gift, send_count: 1 }] } }] } }
    },
  ],
  [one => one.order_type === '9', () => ({ also: { quick_channel_name: '社区团长群' } })],
  [
    one => one.order_type === '4',
    (_, shop) => {
      const { id, nickname, avatar } = shop.members[3]!
      return { friends_pay_member: { id, nickname, avatar } }
    },
  ],
  [
    one => one.order_type === '6',
    (_, shop) => {
      const { id, nickname } = shop.members[5]!
      return { also: { is_present: 1, present_info: { present_send_receive: { id, nickname } } } }
    },
  ],
  [
    one => one.order_type === '11',
    () => ({
      order_form_data: {
        form: { name: '团建报名表' },
        content: [
          { type: 'text', title: '单位名称', value: '滨江实验小学' },
          { type: 'checkbox', title: '忌口', value: ['香菜', '花生'], show_value: ['香菜', '花生'] },
        ],
      },
      order_goods_form_data: {
        1: {
          content: [
            { title: '刻字内容', type: 'textarea', value: '毕业快乐\n2026 届 3 班' },
            { title: '送达日期', type: 'dateRange', value: ['2026-06-20', '2026-06-22'] },
            { title: '参考图片', type: 'image', value: ['demo/goods-8.svg', 'demo/goods-9.svg'] },
            { title: '身份证号', type: 'idCardNo', value: '' },
          ],
        },
      },
    }),
  ],
  [
    one => one.pay_type === '370',
    () => ({ also: { offline_transfer: { transfer_voucher_thumb: 'demo/banner-2.svg', remark: '对公账户转账' } } }),
  ],
  [
    one => one.type === '2' && Number(one.status) > 1.5 && !one.auto_delivery_content,
    () => ({ also: { auto_delivery_content: [{ content: '兑换码：KX7P-2Q9M-LT4D\n请在 7 天内使用' }] } }),
  ],
  [
    one => one.order_type === '5' && one.deposit_is_pay,
    () => ({ also: { cash_pledge: [{ name: '定金', payPrice: '10.00' }] } }),
  ],
]

function stayOf({ order_goods, intake_info, buyer_name, buyer_mobile, ...order }: Order) {
  const { intake_start_date: start_date = '', intake_end_date: end_date = '' } = order
  return {
    total: order_goods[0]!.total,
    user: intake_info?.user ?? [buyer_name],
    mobile: intake_info?.mobile ?? buyer_mobile,
    start_date,
    end_date,
    night: Math.round((Date.parse(end_date) - Date.parse(start_date)) / 86400000),
  }
}

/** What the goods of an order bring along. */
const ofKind: Record<string, (shop: Shop, order: Order) => Partial<OrderDetailReply>> = {
  7: cardsOf,
  9: bookingOf,
  10: (_, order) => ({ intake_data: stayOf(order) }),
  19: servicesOf,
}

/** A package as its order's page gets it, with its units in either of the two forms that the platform knows. */
function packageRow(order: Order, one: Package): OrderPackage {
  const { order_goods_ids: units, ...own } = one
  const under = order.status === orderStatus.paid || order.status === orderStatus.sent
  return {
    ...own,
    order_id: order.id,
    order_goods_ids: one.id % 2 ? JSON.stringify(units) : Object.keys(units).join(','),
    order_goods: order.order_goods
      .filter(line => line.id in units)
      .map(line => ({ ...line, send_total: units[line.id]!, weight_send: one.order_goods_weight[line.id] })),
    edit_able: under ? 1 : 0,
    cancel_able: under ? 1 : 0,
    status_text: '已发货',
  }
}

/** What is not in a package yet. Water is listed whole: its packages are not shown. */
const waiting = ({ type, packages, order_goods }: Order) =>
  type === '21' || !packages.length
    ? order_goods
    : order_goods
        .filter(line => line.can_send_count)
        .map(line => ({
          ...line,
          total: line.can_send_count,
          weight_total: line.can_send_count * Number(line.weight ?? 0),
        }))

function detailOf(shop: Shop, order: Order): OrderDetailReply {
  const { also, ...more }: Extras = Object.assign(
    {},
    ...extras.filter(([is]) => is(order)).map(([, give]) => give(order, shop)),
  )
  const place = shop.stores.find(store => store.id === order.store_id)
  const keeper = shop.writeOffs.find(one => one.of === order)
  return {
    order: {
      ...orderRow(order),
      address_full: addressOf(shop, order),
      city_distribution_type_text: cityMethods.find(({ type }) => type === (order.city_distribution_type ?? 0))?.name,
      store: { is_store: place ? 1 : 0, store: place ?? null },
      self_mention_info: keeper ? { name: keeper.user } : null,
      goods_waits: order.order_goods,
      ...(order.giftpackage_order && {
        giftpackage_order: { ...order.giftpackage_order, list: giftsOf(shop, order) },
      }),
      ...also,
    },
    merch: order.merch,
    goods_waits: waiting(order),
    package_send: order.packages.map(one => packageRow(order, one)),
    ...ofKind[order.type]?.(shop, order),
    ...switches,
    ...more,
  }
}

/** What a store's desk has handed over can be read there, whichever store has sold it. */
const handedOver = ({ shop, store }: Call) =>
  shop.writeOffs.flatMap(({ of, store_id }) => (store_id === store?.id && 'order_no' in of ? [of] : []))

export const orderDetail: Area = {
  routes: [
    answers(orderDetailEndpoint, call =>
      detailOf(call.shop, find([...call.orders, ...handedOver(call)], call.query.id, '订单不存在或已被删除')),
    ),

    answers(orderMakeDispatchLog, ({ orders, query }) => {
      const order = find(orders, query.order_id, '订单不存在')
      const steps = [
        { status_text: '骑手已取货', create_time: order.send_time },
        { status_text: '配送单已接单', create_time: order.send_time },
      ]
      return { express: steps, order_number: `PT${order.order_no.slice(-12)}`, gen_num: order.gen_num }
    }),
  ],
}
