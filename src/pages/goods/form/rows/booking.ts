/*
 * Turns the booking rules and the service record of a goods into rows of label and text.
 * bookingRows lays the record over a set of defaults and takes in the rows of bookingDays, while
 * serviceRows and bookingPlace describe the service and its address. Weekdays and periods may come
 * as lists or as text, and small readers bring both to one form before the rows are made. A false
 * entry in a result stands for a row that does not apply. The records themselves are only read.
 */
import type { Scalar } from '@/api/endpoint'
import type { BookeaseData, BookingRuleData } from '@/api/goods-form'
import { goodsKind } from '@/api/order-codes'
import type { RowList } from '@/components/base/InfoRows.vue'
import { showToast } from '@/utils/feedback'
import { format } from '@/utils/dates'
import { is } from '@/utils/flags'
import type { FormGoods } from '../model'
import { isType } from '../model'
import { memberPriceText } from './sell'

/**
 * The position is the day's number in booking_week, with 0 for Sunday as in Date.getDay, so the
 * order must stay.
 */
const weekdays = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

/**
 * Names the chosen weekdays: '1,3' gives 星期一;星期三. A week that is null or left out means all seven
 * days, and a number outside 0 to 6 has no name and drops out.
 */
function weekdayNames(week: BookingRuleData['booking_week']) {
  const days = week == null ? weekdays.map((_, day) => day) : Array.isArray(week) ? week : String(week).split(',')
  return days
    .map(day => weekdays[Number(day)])
    .filter(Boolean)
    .join(';')
}

/**
 * The periods come as a list or as its JSON text. Empty text, text that cannot be parsed and JSON
 * that is no list all give an empty list, so callers can map over the result without a check.
 */
function periods({ booking_time }: BookingRuleData): { booking_time: string }[] {
  if (Array.isArray(booking_time)) return booking_time
  try {
    const list: unknown = JSON.parse(booking_time || '[]')
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

/** Days chosen one by one: those to come, or all that have periods when none is left. */
function chosenDays(rules: BookingRuleData, now: Date) {
  // With slashes the day is read as local midnight, whereas a bare day with hyphens would be read
  // as UTC. Today's midnight is already past at nine in the morning, so today drops out and
  // tomorrow stays.
  const ahead = (rules.selectDay ?? []).filter(day => new Date(day.replaceAll('-', '/')) > now)
  return ahead.length ? ahead : periods(rules).map(period => period.booking_time)
}

/**
 * A day that is not set stays empty, so a range without an end still shows its start and the ～
 * sign.
 */
const dayText = (day?: string) => (day ? format(new Date(day.replaceAll('-', '/')), 'yyyy-MM-dd') : '')

/** When a booking can be made, and what its price goes by. */
export function bookingDays(rules: BookingRuleData, now = new Date()): RowList {
  // Type 1 is a range with weekdays and type 2 a list of single days; each has its own row below,
  // and the other is left out.
  const ranged = is(rules.booking_day_type, 1)
  const byDay = is(rules.booking_type, 1)
  const days = chosenDays(rules, now)
  // The price mode looks at booking_price_type first: 0 is one price whatever the booking type.
  // Otherwise booking_type 2 means prices by period, and anything else prices by day.
  return [
    { label: '可预约日期', value: ranged ? '选择时间' : '自选日期' },
    ranged && {
      label: '选择时间',
      value: `${dayText(rules.booking_start_day)} ～ ${dayText(rules.booking_end_day)} ${weekdayNames(rules.booking_week)}`,
    },
    is(rules.booking_day_type, 2) && { label: '自选时间', value: `已选择: ${days.length}天：${days.join('；')}` },
    { label: '预约模式', value: byDay ? '按天预约' : '按时间段预约' },
    {
      label: '价格模式',
      value: is(rules.booking_price_type, 0) ? '统一售价' : is(rules.booking_type, 2) ? '按时间段设置' : '按天设置',
    },
  ]
}

/**
 * Stands in for keys that the record leaves out. A key that is present wins even when it holds
 * null, because the record is spread over these.
 */
const defaults = {
  booking_type: 1,
  sell_limit: 0,
  booking_early: 0,
  booking_time_range: 0,
  cancel_booking: '0',
  cancel_booking_time: 0,
  expir_booking: '0',
  notice_booking: 0,
  show_sell: '0',
  show_sell_count: 0,
  booking_message_type: '1',
  booking_message_field: [{ title: '' }],
  booking_button_text: '',
  booking_desc_type: '0',
  booking_desc_title: '',
  booking_desc: '',
}

/** Who renders a booked service, where and for how long. */
export function serviceRows(service: BookeaseData, goods: FormGoods): RowList {
  const inStore = is(service.service_store, 1)
  // A record without an address_type counts as 0, the address of the stores. The two address rows
  // and the store row below depend on this choice.
  const ownAddress = !is(service.address_type ?? 0, 0)
  const names = (list: { name: string }[] = []) => list.map(one => one.name).join('、')
  // Type 1 is hours and 2 is days; every other value, a missing one included, is minutes. A
  // duration of 90 with type 0 reads 90分钟.
  const unit = { 1: '小时', 2: '天' }[Number(service.duration_type)] ?? '分钟'
  const ways = [is(service.service_door, 1) && '上门服务', inStore && '到店服务'].filter(Boolean).join('、')
  return [
    { label: '服务类目', value: service.category_text, empty: '' },
    { label: '规格类型', value: is(goods.has_option, 0) ? '单规格' : '多规格' },
    { label: '服务时长', value: `${service.duration_num ?? ''}${unit}` },
    { label: '服务方式', value: ways, empty: '' },
    is(service.service_door, 1) && { label: '上门模板', value: service.template_name, empty: '' },
    inStore && { label: '服务门店地址', value: ownAddress ? '自定义地址' : '使用门店地址' },
    inStore && ownAddress && { label: '自定义地址', value: service.address_info, empty: '' },
    inStore &&
      !ownAddress && {
        label: '适用门店',
        value: is(service.store_type ?? 0, 0) ? '全部门店' : names(service.store_list),
        empty: '',
      },
    { label: '服务人员', value: names(service.account_list), empty: '' },
  ]
}

/** The rules of a booking, which only the back office changes. */
export function bookingRows(record: BookingRuleData, goods: FormGoods): RowList {
  const rules = { ...defaults, ...record } as typeof defaults & BookingRuleData
  const service = isType(goods, goodsKind.service)
  const off = (flag: Scalar) => is(flag, 0)
  const notice = is(rules.booking_desc_type, 1)
  // 0 asks for no information, 1 for one form per booking, and any other value for one form per
  // order. With the default '1', a record that says nothing shows one per booking.
  const forms = { 0: '不启用', 1: '每个预约提交一份' }[Number(rules.booking_message_type)] ?? '每单提交一份'
  // The rows split by kind: a service shows its number of periods and the sign-in rule, other
  // bookings their options, limit per order and expiry. The days are listed for every service, but
  // for other goods only while they have no options.
  return [
    { label: '参与会员权益', value: memberPriceText(goods.join_member_discount) },
    !service && {
      label: '规格类型',
      value: off(goods.has_option) ? '无' : '多规格',
      // The row can be tapped but changes nothing; it only tells that the options cannot be edited
      // here.
      onTap: () => showToast('暂时不支持修改'),
    },
    service && { label: '一次可预约时段数量', value: rules.time_frame_num as Scalar, empty: '' },
    service && { label: '签到超时后', value: is(rules.sign_booking, 1) ? '自动退款' : '不退款' },
    ...(service || off(goods.has_option) ? bookingDays(record) : []),
    !service && { label: '每单限购', value: `每单最多可预约 ${rules.sell_limit} 个` },
    { label: '提前预约', value: `提前 ${rules.booking_early} 小时预约` },
    { label: '预约日期范围', value: `限制选择并购买 ${rules.booking_time_range} 天以内的时间` },
    {
      label: '取消预约',
      value: off(rules.cancel_booking)
        ? '不允许取消'
        : `服务开始 ${rules.cancel_booking_time} 小时之前，允许取消并自动退款`,
    },
    !service && { label: '预约码过期后', value: off(rules.expir_booking) ? '不退款' : '自动退款' },
    {
      label: '预约提醒',
      value: `预约开始时间前 ${rules.notice_booking} 小时提醒（0即为不提醒，此功能需要您启用消息通知中的预约提醒通知）`,
    },
    { label: '详情显示销量', value: off(rules.show_sell) ? '隐藏' : '显示' },
    { label: '虚拟销量', value: rules.show_sell_count },
    { label: '信息提交', value: forms },
    { label: '信息项', value: rules.booking_message_field.map(item => `${item.title}; `).join(''), empty: '' },
    { label: '预约按钮文字', value: rules.booking_button_text, empty: '' },
    { label: '购买须知', value: off(rules.booking_desc_type) ? '不启用' : '启用' },
    notice && { label: '购买须知标题', value: rules.booking_desc_title, empty: '' },
    notice && { label: '购买须知内容', value: rules.booking_desc, empty: '', long: true },
  ]
}

/** Where a booking takes place. Inside a shop with stores the main shop names none. */
export function bookingPlace({ address_type = 0, store_type = 0 }: BookeaseData, mainWithStores: boolean): RowList {
  const own = !is(address_type, 0)
  // The store row needs the stores' address and is left out for a main shop with stores. With an
  // address of its own, only the first row remains.
  return [
    { label: '地址设置', value: own ? '自定义地址' : '使用门店地址' },
    !own && !mainWithStores && { label: '适用门店', value: is(store_type, 0) ? '全部门店' : '部分门店' },
  ]
}
