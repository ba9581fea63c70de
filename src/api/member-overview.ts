import { get } from './endpoint'
import type { Scalar } from './endpoint'
import type { OrderDays } from './order'

/** A figure of today beside yesterday's. */
export interface MemberTile {
  identity: string
  title: string
  unit?: string
  today: Scalar
  /** "-" when there is nothing to compare with */
  percent?: Scalar
}

export interface NamedFigure {
  name: string
  value: Scalar
}

export interface MemberTrend extends OrderDays {
  /** of all days */
  total: Scalar
}

const analyze = '/shop/manage/member/analyze'

export const memberIndexRealTime = get<{ update_time: string; data: MemberTile[] }>(`${analyze}/real-time-data`, {
  lists: ['data'],
})
export const memberIndexActivePurchaseData = get<{ data: { active: NamedFigure[]; pay: NamedFigure[] } }>(
  `${analyze}/active-purchase-data`,
)
export const memberIndexNewTrendData = get<MemberTrend, { days: number }>(`${analyze}/new-trend-data`)
export const memberIndexConsumeTrendData = get<MemberTrend, { days: number }>(`${analyze}/consume-trend-data`)
