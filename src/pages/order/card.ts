import type { OrderRecord } from '@/api/order'
import { goodsKind, orderStatus, orderType } from '@/api/order-codes'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { is, isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'

export interface CardTag {
  text: string
  plain?: boolean
}

const activities: Record<number, string> = {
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
  18: '会员卡',
  19: '知识付费',
  24: '预约服务',
  35: '送水',
}

/** The marks beside the order's number. `source` is the kind of orders that the list was opened for. */
export function cardTags(order: OrderRecord, source = ''): CardTag[] {
  const kind = Number(order.order_type)
  const activity = kind === 19 && source === 'knowledge' ? undefined : activities[kind]
  const tags: [unknown, CardTag][] = [
    [order.merch, { text: '多商户' }],
    [activity, { text: activity!, plain: kind === 19 }],
    [order.is_thirdmedicine, { text: '含处方药', plain: true }],
    [order.commission, { text: '分销订单' }],
    [order.is_carrier_order, { text: '带货' }],
  ]
  return tags.filter(([on]) => isOn(on)).map(([, tag]) => tag)
}

function dispatchText(order: OrderRecord) {
  if (!is(order.type, goodsKind.virtual)) return order.dispatch_type_text
  return { 1: '自动发货', 2: '手动发货' }[Number(order.auto_delivery)] ?? '到店核销使用'
}

export function cardRows(order: OrderRecord): (InfoRow | false)[] {
  const dispatch = Number(order.dispatch_type)
  const ended = [3, -1].includes(Number(order.status))
  return [
    { label: '订单状态：', value: order.status_text, tone: ended ? 'muted' : 'primary' },
    { label: '商户名称：', value: order.merch?.name },
    { label: '买家昵称：', value: order.member_nickname },
    !is(order.type, goodsKind.service) && { label: '配送方式：', value: dispatchText(order) },
    dispatch === 2 && { label: '自提时间：', value: order.expect_send_time },
    dispatch === 3 && { label: '配送时间：', value: order.expect_send_time, empty: '' },
    (dispatch === 2 || dispatch === 3) && { label: '取单号：', value: order.gen_num && `#${order.gen_num}` },
    { label: '快速购买渠道名：', value: order.quick_channel_name },
  ]
}

/** What the order costs, and how much of it is freight. */
export function cardTotal({ status, order_type, pay_price, pay_type, dispatch_price }: OrderRecord) {
  const freight = is(order_type, orderType.service) ? '上门费' : '运费'
  return {
    label: is(status, orderStatus.unpaid) ? '应付' : '实付',
    amount: payAmount(pay_price, pay_type),
    freight: Number(dispatch_price) > 0 ? `(含${freight}:￥${dispatch_price})` : '',
  }
}

/** Whether the order has a price in New Zealand dollars; -1 stands for none. */
export const hasForeignPrice = ({ NZD_price: price }: OrderRecord) =>
  price !== undefined && price !== null && price !== '' && Number(price) !== -1
