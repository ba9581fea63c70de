/*
 * Turns an order into what the confirm page shows: the main button, the chosen options, and rows
 * about buckets, address, order and buyer. The order's type is first mapped to a variant, and the
 * button, the options and the buyer rows branch on it. The functions share no state and change
 * nothing in the order, so they can be called in any order. Rows carry their own label and, where
 * given, the text that stands in for an empty value.
 */
import type { VerifyLine, VerifyOrder } from '@/api/verify'
import { dispatchType, goodsKind, orderStatus, sorting } from '@/api/order-codes'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { monthDay } from '@/utils/dates'
import { formRows } from '@/utils/form-rows'
import { is } from '@/utils/flags'

/**
 * The kinds of goods that the page treats differently; pickup takes whatever has no entry in the
 * table below.
 */
type Variant = 'booking' | 'hotel' | 'service' | 'water' | 'pickup'

/**
 * Object keys are text, so a type of 10 and one of '10' find the same entry.
 */
const variants: Record<string, Variant> = {
  [goodsKind.booking]: 'booking',
  [goodsKind.room]: 'hotel',
  [goodsKind.service]: 'service',
  [goodsKind.water]: 'water',
}

export const variantOf = (order: Pick<VerifyOrder, 'type'>): Variant => variants[order.type] ?? 'pickup'

/** What the main button does: hand over, take empty buckets back first, or wait for sorting. */
export function footerOf(order: VerifyOrder): { title: string; action?: 'verify' | 'buckets' } | undefined {
  // Bookings, stays and services return before the sorting check, so an unsorted state never holds
  // them back.
  const variant = variantOf(order)
  if (variant === 'booking') return { title: '确认到店', action: 'verify' }
  if (variant === 'hotel') return { title: '确认入住', action: 'verify' }
  if (variant === 'service') return { title: '确认核销', action: 'verify' }
  if (is(order.sortation_in_progress, ...sorting.unfinished)) return { title: '订单未分拣完成' }
  // Null or missing counts become 0, and so does any other kind of goods, which then goes straight
  // to the handover.
  const buckets = variant === 'water' ? Number(order.deliver_water?.bucket_count ?? 0) : 0
  if (!buckets) return { title: '确认提货', action: 'verify' }
  // A finished water order that still has buckets due gets no button at all. With no buckets due
  // it has already returned above, finished or not.
  return is(order.status, orderStatus.finished) ? undefined : { title: '确认提货', action: 'buckets' }
}

/**
 * Drops empty parts first, so that no stray spaces remain.
 */
const joined = (...texts: (string | null | undefined)[]) => texts.filter(Boolean).join(' ')

/** What was chosen of the goods, in one or two lines. */
export function optionsOf(order: VerifyOrder, line: VerifyLine): string[] {
  const { option_title: option, booking_option_title: slot, option_name: name } = line
  // Both entries are built before one is picked, so monthDay also receives the missing dates of
  // orders that are no stay.
  const lines = {
    hotel: [joined(`${monthDay(order.intake_start_date)}  - ${monthDay(order.intake_end_date)}`, name || option)],
    booking: [joined(slot), joined(option, slot)],
  }
  // The cast hides that service, water and pickup have no entry; for these the lookup gives
  // undefined and the option and name are joined. The filter removes blank lines: a booking
  // without a slot keeps just its option.
  return (lines[variantOf(order) as keyof typeof lines] ?? [joined(option, name)]).filter(Boolean)
}

/** The buckets that the customer buys or brings back. */
export function bucketInfo({ status, deliver_water: water }: VerifyOrder): InfoRow[] {
  // Orders without water data have no bucket rows.
  if (!water) return []
  const { bucket, member_need_bucket: bought, bucket_count: due, retrieve_bucket_count: back = 0 } = water
  // Comparisons with a missing number are false, so such a row is left out. With 3 due and 2
  // brought back, the return row reads x3 until the order is finished and x2 afterwards.
  return [
    ...(bucket && bought > 0 ? [{ label: '桶押金：', value: `${bucket.title} ¥${bucket.price} x${bought}` }] : []),
    ...(due > 0 || back > 0
      ? [{ label: '空桶归还：', value: `${bucket?.title ?? ''} x${is(status, orderStatus.finished) ? back : due}` }]
      : []),
  ]
}

export const formInfo = (form: unknown): InfoRow[] =>
  formRows(form).map(({ title, value }) => ({ label: `${title}：`, value, empty: '-' }))

export function addressOf(order: VerifyOrder): string {
  const info = order.address_info
  // Each part falls back on its own, and an empty text counts as missing too, so one address may
  // mix both sources. Parts missing in both add nothing.
  return [
    info?.province || order.address_province,
    info?.city || order.address_city,
    info?.area || order.address_area,
    info?.detail || order.address_detail,
  ].join('')
}

/** What the server means by a refused booking. */
export const bookingFaults: Record<number, string> = { 2: '预约码已使用', 3: '预约码已过期', 4: '订单自提失败' }

/**
 * The time of payment is left out while the order is unpaid. The buyer is added here for a stay
 * because buyerInfo lists the guests instead.
 */
export function orderInfo(order: VerifyOrder): InfoRow[] {
  return [
    { label: '订单编号：', value: order.order_no, empty: '-', copy: true },
    { label: '订单状态：', value: order.status_text, empty: '-' },
    { label: '订单类型：', value: order.type_text, empty: '-' },
    { label: '订单来源：', value: order.create_from_text, empty: '-', slot: 'source' },
    { label: '支付方式：', value: order.pay_type_text },
    { label: '下单时间：', value: order.create_time, empty: '-' },
    ...(is(order.status, orderStatus.unpaid) ? [] : [{ label: '付款时间：', value: order.pay_time, empty: '-' }]),
    ...(variantOf(order) === 'hotel' ? [{ label: '买家：', value: order.member_nickname, empty: '-' }] : []),
  ]
}

export function buyerInfo(order: VerifyOrder): InfoRow[] {
  if (variantOf(order) !== 'hotel') {
    // Without an expected time this stays empty and the filter below drops it, leaving the remark
    // alone with no leading line break.
    const expected =
      order.expect_send_time &&
      `${is(order.dispatch_type, dispatchType.city) ? '配送时间' : '自提时间'}：${order.expect_send_time}`
    return [
      { label: '买家：', value: order.member_nickname, empty: '-' },
      { label: '手机号码：', value: order.buyer_mobile, empty: '-' },
      { label: '买家备注：', value: [expected, order.remark_buyer].filter(Boolean).join('\n'), empty: '-' },
    ]
  }
  // The defaults cover missing fields, and the empty object covers a stay without intake data,
  // which then shows no guest rows.
  const { user = [], mobile = '' } = order.intake_info ?? {}
  // Nights are counted from the lines of the order, while the number of rooms comes from the first
  // line alone: two lines with a total of 3 read as two nights and three rooms.
  return [
    { label: '入住时间：', value: monthDay(order.intake_start_date) },
    { label: '离店时间：', value: monthDay(order.intake_end_date) },
    { label: '入住天数：', value: `共${order.order_goods.length}晚` },
    { label: '房间数：', value: order.order_goods[0]?.total, empty: '-' },
    ...user.map((name, index) => ({ label: `入住人${index + 1}：`, value: name, empty: '-' })),
    { label: '手机号：', value: mobile, empty: '-' },
  ]
}
