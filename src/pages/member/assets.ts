/*
 * Prepares the figures of a member's page: what the member holds, the car data, the tabs and the
 * trade statistics. Each function derives its result from the record and the viewer alone, without
 * keeping state, so it can be called again whenever either changes.
 */
import type { MemberDetailRecord, TradeReply } from '@/api/member-detail'
import type { RowList } from '@/components/base/InfoRows.vue'
import type { Stat } from '@/components/base/StatGrid.vue'
import { isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'

/** What the member holds; the key of each is the page that tells more. A store sees less of it. */
export function assetsOf(member: MemberDetailRecord, { inStore, cars }: { inStore: boolean; cars: boolean }): Stat[] {
  // `shown` is added to Stat for this list only and is read by the filter at the end.
  const assets: (Stat & { shown?: boolean })[] = [
    {
      key: '/pages/finance/balance/water',
      label: '余额',
      value: member.balance ?? 0,
      note: isOn(member.balance_freeze) ? '冻结' : '',
      still: inStore && !cars,
    },
    { key: '/pages/finance/credit/water', label: '积分', value: member.credit ?? 0, still: inStore },
    { key: '/pages/member/coupon-list', label: '优惠券', value: member.coupon_count ?? 0, still: inStore },
    {
      key: '/pages/apps/exchange/giftcard-sales-record',
      label: '礼品卡',
      value: member.gift_card_num ?? 0,
      shown: isOn(member.has_exchange) && !inStore,
    },
    {
      key: '/pages/member/time-log',
      label: '计次时',
      value: member.timegoods_num ?? 0,
      shown: isOn(member.has_timegoods),
    },
  ]
  // An asset without `shown` stays; only an explicit false drops it, as for gift cards in a store.
  return assets.filter(asset => asset.shown ?? true)
}

export const carRows = (member: MemberDetailRecord, plate: () => unknown, frame: () => unknown): RowList => [
  { label: '车牌号', value: member.store_member_basic?.license_number || '暂无', onTap: plate },
  { label: '车架号', value: member.store_member_basic?.frame_number || '暂无', onTap: frame },
]

/**
 * Each tab has a fixed value, so 3 and 4 keep their meaning whichever tabs are present. In a store
 * hasMerchants has no effect.
 */
export function tabsOf(inStore: boolean, hasMerchants: boolean) {
  const tabs = [
    { value: 1, title: '基本信息' },
    { value: 2, title: '交易信息' },
  ]
  if (!inStore) tabs.push({ value: 3, title: '分销信息' })
  if (!inStore && hasMerchants) tabs.push({ value: 4, title: '推广员' })
  return tabs
}

export function tradeFigures(trade?: TradeReply): Stat[] {
  // Before the statistics arrive each figure falls back to a dash. A real 0 is kept, because ??
  // replaces only null and undefined.
  const { order_money, order_count, refund_count, refund_money } = trade?.statistics ?? {}
  return [
    { label: '消费金额', value: payAmount(order_money ?? '-'), still: true },
    { label: '订单数', value: order_count ?? '-' },
    { label: '售后订单数', value: refund_count ?? '-', still: true },
    { label: '退款金额', value: payAmount(refund_money ?? '-'), still: true },
  ]
}
