/*
 * Derives the texts on an order's card from its record: tags, labelled rows, the total with its
 * freight, and whether a foreign price exists. Each function reads the order alone and keeps no
 * state, so they can be called in any order. Codes are compared through is, while isOn decides
 * which tags appear. Rows that do not apply come back as false, for the caller to skip.
 */
import type { OrderRecord } from '@/api/order'
import { dispatchType, goodsKind, orderStatus, orderType } from '@/api/order-codes'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { is, isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'

export interface CardTag {
  text: string
  plain?: boolean
}

/**
 * An order type without an entry here gets no activity tag.
 */
const activities: Record<string, string> = {
  [orderType.flashSale]: '秒杀',
  [orderType.group]: '拼团',
  [orderType.exchange]: '兑换',
  [orderType.bargain]: '砍价',
  [orderType.presale]: '预售',
  [orderType.community]: '社区团购',
  [orderType.live]: '直播带货',
  [orderType.wholesale]: '批发',
  [orderType.chain]: '接龙',
  [orderType.booking]: '预约',
  [orderType.form]: '表单',
  [orderType.collectionCode]: '当面付',
  [orderType.luckyGroup]: '幸运团购',
  [orderType.memberCard]: '会员卡',
  [orderType.knowledge]: '知识付费',
  [orderType.service]: '预约服务',
  [orderType.water]: '送水',
}

/** The marks beside the order's number. `source` is the kind of orders that the list was opened for. */
export function cardTags(order: OrderRecord, source = ''): CardTag[] {
  const knowledge = is(order.order_type, orderType.knowledge)
  // Left out where the list was opened for knowledge orders, which the tag would not tell apart.
  const activity = knowledge && source === 'knowledge' ? undefined : activities[order.order_type]
  // Pairs of a condition and its tag, in display order. The activity may be undefined here despite
  // the assertion, but then its condition is off and the filter drops the tag.
  const tags: [unknown, CardTag][] = [
    [order.merch, { text: '多商户' }],
    [activity, { text: activity!, plain: knowledge }],
    [order.is_thirdmedicine, { text: '含处方药', plain: true }],
    [order.commission, { text: '分销订单' }],
    [order.is_carrier_order, { text: '带货' }],
  ]
  return tags.filter(([on]) => isOn(on)).map(([, tag]) => tag)
}

function dispatchText(order: OrderRecord) {
  if (!is(order.type, goodsKind.virtual)) return order.dispatch_type_text
  // Number makes '1' and 1 alike. A missing value becomes NaN, finds no key and falls back to
  // redemption in the shop.
  return { 1: '自动发货', 2: '手动发货' }[Number(order.auto_delivery)] ?? '到店核销使用'
}

export function cardRows(order: OrderRecord): (InfoRow | false)[] {
  const pickup = is(order.dispatch_type, dispatchType.pickup)
  const city = is(order.dispatch_type, dispatchType.city)
  const ended = is(order.status, orderStatus.finished, orderStatus.closed)
  // An empty gen_num is passed on as it is, so no lone '#' is shown; a number such as 12 becomes
  // '#12'.
  return [
    { label: '订单状态：', value: order.status_text, tone: ended ? 'muted' : 'primary' },
    { label: '商户名称：', value: order.merch?.name },
    { label: '买家昵称：', value: order.member_nickname },
    !is(order.type, goodsKind.service) && { label: '配送方式：', value: dispatchText(order) },
    pickup && { label: '自提时间：', value: order.expect_send_time },
    city && { label: '配送时间：', value: order.expect_send_time, empty: '' },
    (pickup || city) && { label: '取单号：', value: order.gen_num && `#${order.gen_num}` },
    { label: '快速购买渠道名：', value: order.quick_channel_name },
  ]
}

/** What the order costs, and how much of it is freight. */
export function cardTotal({ status, order_type, pay_price, pay_type, dispatch_price }: OrderRecord) {
  const freight = is(order_type, orderType.service) ? '上门费' : '运费'
  // The freight is named only above zero, so '0.00' and a missing price both give an empty text.
  // It is printed as it came, so '20.00' keeps its decimals.
  return {
    label: is(status, orderStatus.unpaid) ? '应付' : '实付',
    amount: payAmount(pay_price, pay_type),
    freight: Number(dispatch_price) > 0 ? `(含${freight}:￥${dispatch_price})` : '',
  }
}

/** Whether the order has a price in New Zealand dollars; -1 stands for none. */
export const hasForeignPrice = ({ NZD_price: price }: OrderRecord) =>
  price !== undefined && price !== null && price !== '' && Number(price) !== -1
