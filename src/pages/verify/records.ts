import type { OrderVerifyRecord, UsedBy, VerifyRecordKind, VerifyStatistics } from '@/api/verify'
import { goodsKind } from '@/api/order-codes'
import type { Application } from '@/api/rights'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { monthDay } from '@/utils/dates'
import { is, isOn } from '@/utils/flags'

export interface HistoryEntry {
  kind: VerifyRecordKind
  title: string
  path: string
}

const menu: [kind: VerifyRecordKind, title: string, page: string, app?: Application, shopOnly?: boolean][] = [
  ['selffetch', '自提核销记录', 'record'],
  ['timegoods', '计次时商品核销记录', 'record', 'timegoods'],
  ['bookingGoods', '预约到店商品核销记录', 'record', 'booking'],
  ['coupon', '优惠券', 'coupon'],
  ['hotel', '酒店入住核销', 'record', 'hotel', true],
  ['giftpackage', '礼包商品核销记录', 'giftpackage', 'giftpackage', true],
  ['bookease', '预约服务核销', 'record', 'bookease'],
  ['deliverwater', '电子水票核销记录', 'ticket', 'deliverwater'],
]

/** The histories that the shop's applications fill. Two of them are the shop's alone, not a store's. */
export const historyMenu = (hasApp: (app: Application) => boolean, inStore: boolean): HistoryEntry[] =>
  menu
    .filter(([, , , app, shopOnly]) => (!app || hasApp(app)) && !(shopOnly && inStore))
    .map(([kind, title, page]) => ({ kind, title, path: `/pages/verify/history-${page}` }))

export interface Counter {
  name: string
  value: number | string
}

const counters: [name: string, ...fields: (keyof VerifyStatistics)[]][] = [
  ['今日核销', 'today'],
  ['7日核销', 'seven', 'day_7'],
  ['14日核销', 'fourteen', 'day_14'],
  ['30日核销', 'thirty', 'day_30'],
]

/** The four counters under their names; a kind without a unit counts nothing that has one. */
export const statistics = (figures: VerifyStatistics = {}, unit = '单'): Counter[] =>
  counters.map(([name, ...fields]) => ({
    name: unit ? `${name}（${unit}）` : name,
    value: fields.map(field => figures[field]).find(isOn) ?? 0,
  }))

/** Who used a coupon or a water ticket, and who took it. */
export const usageRows = (record: UsedBy): InfoRow[] => [
  { label: '使用人：', value: record.nickname || record.realname || record.mobile },
  { label: '核销门店：', value: record.store_name },
  { label: '核销员：', value: record.verify_user },
  { label: '核销时间：', value: record.used_time },
]

/** A hotel stay tells its nights, a picked-up order its buyer. */
export function orderRows(record: OrderVerifyRecord): InfoRow[] {
  if (!is(record.type, goodsKind.room))
    return [
      { label: '核销时间：', value: record.create_time },
      { label: '姓名：', value: record.buyer_name },
      { label: '联系电话：', value: record.buyer_mobile },
    ]
  const { writeoff_time, intake_start_date, intake_end_date, order_goods = [] } = record
  return [
    { label: '核销时间：', value: writeoff_time },
    { label: '入住时间：', value: `${monthDay(intake_start_date)} - ${monthDay(intake_end_date)}` },
    { label: '入住天数：', value: `${order_goods.length}晚` },
  ]
}

/** What was paid in New Zealand dollars, where the order has such an amount. */
export const foreignPrice = ({ NZD_price }: OrderVerifyRecord) =>
  NZD_price === undefined || NZD_price === null || Number(NZD_price) === -1 ? '' : `NZD $${NZD_price}`
