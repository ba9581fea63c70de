/*
 * Turns the reply for one order into labelled rows, one list for each section of the order's
 * details. A condition that fails leaves a falsy entry in the list instead of a row, so whoever
 * reads a list has to skip those. Codes are compared through `is`, because they come as strings as
 * well as numbers. The builders keep no state of their own, but a row that leads to a member gets
 * its tap handler from `memberWay`, which looks at the global store and the user's rights when the
 * row is built.
 */
import type { CarrierNotice, DetailOrder, FormAnswer, OrderDetailReply, Promoter } from '@/api/order-detail'
import { dispatchType, goodsKind, orderStatus, orderType, payType } from '@/api/order-codes'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { bucketOperations } from '@/components/biz/buckets'
import { phoneMark, placeMark } from '@/components/biz/marks'
import { is, isOn, isOne, sameId } from '@/utils/flags'
import { multiplyDecimals } from '@/utils/money'
import { memberWay, openOrder } from './links'

/** Neither waiting for anything to be paid, sent or received. */
const hasEnded = ({ status }: DetailOrder) => !is(status, orderStatus.unpaid, orderStatus.paid, orderStatus.sent)

/**
 * The row stays readable where the member can't be opened: `memberWay` gives no handler without an
 * id or without the right to manage members, and a handler that only shows a toast for a merchant.
 */
const memberRow = (label: string, id?: number, name?: string): InfoRow => ({
  label,
  value: name,
  empty: '-',
  onTap: memberWay(id),
})

const phoneRow = (label: string, { buyer_mobile: number }: DetailOrder): InfoRow => ({
  label,
  value: number,
  empty: '-',
  mark: phoneMark(number),
})

/**
 * `carrierNotice` sets the type to 'carrier' unless the reply brings its own, so the first label
 * speaks of a supplier in each case but 'supplier'.
 */
export function noticeRows(notice: CarrierNotice): RowList {
  // With the source 'goods' the three settlement rows turn into `false`, which leaves shop,
  // contact and phone.
  const prices = notice.source !== 'goods'
  return [
    { label: notice.type === 'supplier' ? '带货商：' : '供货商：', value: notice.shop_name, empty: '-' },
    { label: '联系人：', value: notice.contacts_name, empty: '-' },
    { label: '联系电话：', value: notice.contacts_mobile, empty: '-', mark: phoneMark(notice.contacts_mobile) },
    prices && { label: '结算金额：', value: notice.settlement_price, empty: '-' },
    prices && { label: '供货价：', value: notice.supplier_price, empty: '-' },
    prices && { label: '供货运费：', value: notice.supplier_dispatch_price, empty: '-' },
  ]
}

/** Where the order comes from and how it was paid. */
export function orderRows(reply: OrderDetailReply, inStore: boolean): RowList {
  const { order, bookease_parent_order: parent, friends_pay_member: payer } = reply
  const { stream_info: stream, offline_transfer: transfer, store } = order
  const transferred = is(order.pay_type, payType.transfer)
  // The voucher is a single picture while a row takes a list. Without one the list is empty rather
  // than holding an undefined entry, and the row has '-' to fall back on.
  const voucher = transfer?.transfer_voucher_thumb
  // Rows without `empty` have nothing to show when their value is missing, while those with '-'
  // keep their place. A payment text of '-' counts as no payment method, so that row is left out
  // altogether. The last row needs an ended pickup order, and a closed order counts as ended too.
  return [
    { label: '订单编号：', value: order.order_no, copy: true },
    is(order.order_type, orderType.serviceFee) &&
      parent && { label: '总订单编号：', value: parent.order_no, onTap: () => openOrder(parent.id) },
    { label: '订单类型：', value: order.type_text },
    { label: '订单来源：', value: order.create_from_text, slot: 'source' },
    stream && { label: '直播订单', value: '直播订单' },
    stream && { label: '下单直播间', value: stream.stream_name, empty: '-' },
    { label: '快速购买渠道名：', value: order.quick_channel_name },
    order.pay_type_text !== '-' && { label: '支付方式：', value: order.pay_type_text, slot: 'payment' },
    payer && memberRow('好友代付：', payer.id, payer.nickname),
    transferred && { label: '支付凭证：', pictures: voucher ? [voucher] : [], empty: '-' },
    transferred && { label: '备注：', value: transfer?.remark, empty: '-' },
    isOne(store?.is_store) && !inStore && { label: '下单门店：', value: store?.store?.store_name, empty: '-' },
    hasEnded(order) &&
      is(order.dispatch_type, dispatchType.pickup) &&
      !is(order.type, goodsKind.service) && { label: '核销员：', value: order.self_mention_info?.name, empty: '-' },
  ]
}

function stayRows({ intake_data: stay }: OrderDetailReply): RowList {
  // The defaults cover a missing record and undefined fields, but not fields that are null. With
  // total 2 and the guests ['甲', ''] the rows read 2间, 入住人1：甲 and 入住人2 with '-', as guests are
  // numbered from 1.
  const { total = 0, user = [], mobile, start_date = '', end_date = '', night = 0 } = stay ?? {}
  return [
    { label: '预订房间数：', value: `${total}间` },
    ...user.map((name, index) => ({ label: `入住人${index + 1}：`, value: name, empty: '-' })),
    { label: '联系电话：', value: mobile, empty: '-' },
    { label: '入住时间：', value: `${start_date} - ${end_date} 共${night}晚` },
  ]
}

/** How the order reaches the buyer. Bookings and services have sections of their own. */
function deliveryRows(order: DetailOrder): RowList {
  const { type, dispatch_type, address_info: place, deliver_water: water } = order
  // Rooms and gift packages do reach this function, but nothing is sent to them: a room can still
  // get its pickup number, and a gift package gets name and phone from the last two rows.
  const sent = !is(type, goodsKind.booking, goodsKind.room, goodsKind.giftpackage)
  const receiver = order.present_info?.present_send_receive
  // Without a water record this is NaN, and NaN > 0 is false, so the floor row drops out with no
  // further check.
  const floor = Number(water?.layer_floor)
  const delivered = is(dispatch_type, dispatchType.city) ? order.city_distribution_type_text : order.dispatch_type_text
  // An order by collection code keeps its delivery method, but has no receiver, address or phone
  // to show.
  const received = sent && !is(order.order_type, orderType.collectionCode)
  return [
    sent && { label: '配送方式：', value: delivered, empty: '-' },
    isOne(order.is_present) && receiver && memberRow('收礼会员：', receiver.id, receiver.nickname),
    is(type, goodsKind.water) && isOne(water?.need_layer) && floor > 0 && { label: '需要上楼：', value: `${floor}层` },
    is(dispatch_type, dispatchType.pickup, dispatchType.city) && {
      label: '取单号：',
      value: `#${order.gen_num ?? ''}`,
    },
    received && { label: '收货人：', value: order.buyer_name, empty: '-' },
    received && {
      label: '收货地址：',
      value: order.address_full,
      empty: '-',
      mark: placeMark(place, order.buyer_name),
    },
    received && phoneRow('手机号码：', order),
    { label: '邮政编码：', value: place?.overseas_postcode },
    is(type, goodsKind.giftpackage) && { label: '姓名：', value: order.buyer_name, empty: '-' },
    is(type, goodsKind.giftpackage) && phoneRow('手机号：', order),
  ]
}

/** Who bought, what they asked for, and how they get it. */
export function buyerRows(reply: OrderDetailReply): RowList {
  const { order } = reply
  const { type, order_type, expect_send_time: expected } = order
  // The line break belongs to the time, so the remark starts on a line of its own only when a time
  // is there. City delivery with 明天 and the remark 快点 gives "配送时间：明天\n快点"; any other dispatch type
  // speaks of a pickup time.
  const time = expected && `${is(order.dispatch_type, dispatchType.city) ? '配送时间' : '自提时间'}：${expected}\n`
  // A room gets its stay rows and the delivery rows as well. A booking or a service skips the
  // delivery rows, and a service fee adds nothing at all after the buyer's remark.
  return [
    memberRow('买家：', order.member_id, order.member_nickname),
    { label: '买家备注：', value: `${time || ''}${order.remark_buyer || '-'}` },
    is(type, goodsKind.booking) && { label: '预约时间：', value: order.order_goods?.[0]?.option_title, empty: '-' },
    ...(is(type, goodsKind.room) ? stayRows(reply) : []),
    ...(is(type, goodsKind.booking) || is(order_type, orderType.service, orderType.serviceFee)
      ? []
      : deliveryRows(order)),
    is(order_type, orderType.service) && { label: '客户姓名：', value: order.buyer_name, empty: '-' },
    is(order_type, orderType.service) && phoneRow('手机号：', order),
  ]
}

/** The receiver as a text to be passed on, where there is an address. */
export function addressText({ type, address_full: address, buyer_name, buyer_mobile }: DetailOrder): string {
  // The empty text means that there is nothing to pass on. An address of blanks counts as none,
  // while a missing name or phone only becomes '-'.
  if (!address?.trim() || is(type, goodsKind.room, goodsKind.service)) return ''
  return `收件人：${buyer_name || '-'}\n收货地址：${address}\n手机号：${buyer_mobile || '-'}`
}

/**
 * These kinds take one answer, so further values in the list are ignored. The kinds in `between`
 * join theirs, and the ranges use non-breaking spaces so that the gap around the tilde isn't
 * collapsed in HTML.
 */
const single = ['idCardNo', 'time', 'select', 'radio', 'date', 'text', 'textarea']
const between: Record<string, string> = {
  timeRange: '\u00a0\u00a0~\u00a0\u00a0',
  dateRange: '\u00a0\u00a0~\u00a0\u00a0',
  city: ',',
  checkbox: ',',
}

/** The buyer's answers in a form that belongs to the goods. */
export const answerRows = (answers: FormAnswer[]): RowList =>
  answers.map(({ title: label, type, value }) => {
    // The value may be a list, a single value or missing. Wrapping and flattening makes 'x' into
    // ['x'], leaves ['甲', '乙'] as it is and turns null into []. Blank answers are dropped, so ' '
    // ends up as 未填写, but a 0 stays. A kind that no branch knows keeps its label and loses its
    // value.
    const given = [value ?? []].flat().filter(one => String(one).trim())
    if (type === 'image') return { label, pictures: given, empty: '未上传' }
    if (single.includes(type)) return { label, value: given[0], empty: '未填写' }
    return type in between
      ? { label, value: given.join(between[type]), empty: '未选择' }
      : { label, value: '', empty: '' }
  })

/**
 * The fallbacks use `||`, so an empty string or a numeric 0 shows as '-', whereas the string
 * '0.00' is kept.
 */
const promoterRow = (label: string, { nickname, mobile, commission }: Promoter): InfoRow => ({
  label,
  value: `${nickname || '-'} ${mobile || '-'}\n佣金：￥${commission || '-'}`,
})

/** Who earns from the order. */
export function commissionRows({ commission: earned }: OrderDetailReply): RowList {
  // A status of -1 gives no section at all, just like a missing record.
  if (!earned || is(earned.commission_status, -1)) return []
  // The status is an index here: 0 is 待入账, 1 is 已入账, and a number beyond them falls back to '-'.
  // The list of named people depends on `commission_type`, the three levels only on being present.
  return [
    { label: '佣金状态：', value: ['待入账', '已入账'][earned.commission_status], empty: '-' },
    ...(isOne(earned.commission_type) ? (earned.commission ?? []) : []).map(one => promoterRow(`${one.name}：`, one)),
    earned.agent_level1 && promoterRow('一级分销商：', earned.agent_level1),
    earned.agent_level2 && promoterRow('二级分销商：', earned.agent_level2),
    earned.agent_level3 && promoterRow('三级分销商：', earned.agent_level3),
  ]
}

/** The empty buckets that came back with a delivery of water, once it has ended. */
export function bucketRows({ status, deliver_water: water }: DetailOrder): RowList {
  if (!water || !is(status, orderStatus.finished)) return []
  const { bucket_count, bucket, retrieve_bucket_count: back = 0, retrieve_bucket_operate: operation } = water
  // With 5 buckets due and 3 returned, 2 are missing; at 12.50 each that makes ¥25.
  const missing = bucket_count - back
  // No match means that nothing has been settled yet, and the row then says that the customer
  // still has to pay.
  const settled = bucketOperations.find(one => sameId(one.id, operation))
  return [
    { label: '实际取桶：', value: `${back}桶` },
    { label: '应补桶数：', value: `${missing}桶` },
    { label: '应补金额：', value: `¥${multiplyDecimals(missing, bucket.price)}` },
    { label: '操作：', value: settled?.name ?? '需要补桶，客户将在订单页中自主进行支付' },
    { label: '说明：', value: water.retrieve_bucket_describe, empty: '-' },
  ]
}

/**
 * The assertion on `water` relies on `isOn` having turned down a missing record first, so the
 * order of the conditions matters.
 */
export const hasBuckets = ({ type, deliver_water: water }: DetailOrder) =>
  is(type, goodsKind.water) && isOn(water) && Number(water!.bucket_count) > 0

export function timeRows(order: DetailOrder): RowList {
  // The zero date stands for a time that was never set. It is blanked, as a non-empty string would
  // keep '-' from showing.
  const finished = order.finish_time === '0000-00-00 00:00:00' ? '' : order.finish_time
  return [
    { label: '下单时间：', value: order.create_time, empty: '-' },
    !is(order.status, orderStatus.unpaid) && { label: '付款时间：', value: order.pay_time, empty: '-' },
    hasEnded(order) && { label: '收货时间：', value: finished, empty: '-' },
  ]
}
