/*
 * Binds statistics endpoints of the shop and its store application to the shapes of their queries
 * and answers. Each exported constant hands a path to `get`, with the answer as first type
 * argument and the query, where there is one, as second. Where rows come as a named list, `lists`
 * or `listed` goes along; the two top rankings pass neither, as their rows lie under numbered
 * keys.
 */
import { get, listed } from './endpoint'
import type { Search } from './endpoint'

/** A day's figures, or those of a range, by field. */
export type DayFigures = Record<string, string | number>

export interface TopGoods {
  goods_id: number
  title: string
  thumb?: string
  pay_number_count: number
}

export interface TopMember {
  id: number
  nickname: string
  avatar?: string
  pay_price: string
}

/** The rows stand beside `error`, under the keys "0", "1" ... */
export type TopRows<Row> = Record<string, Row | unknown>

export interface TopQuery {
  type: 4
  start: string
  end: string
  limit: number
}

export interface VerifierRank {
  name: string
  contact?: string
  order_count: number
  order_price: string
}

/**
 * The brackets belong to the key: two flat fields, not an array under `time`.
 */
type Period = { 'time[0]': string; 'time[1]': string }

export const staticticGetTotalPrice = get<{ all_order_price: string }>(
  '/shop/manage/statistics/trade/get-all-pay-price',
)
export const staticticGetData = get<DayFigures, { is_yesterday: 0 | 1 }>('/shop/manage/statistics/index')
export const staticticGetGoodsData = get<{ data: DayFigures }, { date: string }>('/shop/manage/statistics/goods/number')
/**
 * `Row | unknown` collapses to `unknown` in TypeScript, so a value read by key has to be narrowed
 * or cast before it serves as `TopGoods`.
 */
export const staticticGetTopGoods = get<TopRows<TopGoods>, TopQuery>('/shop/manage/statistics/goods/get-top-good')
export const staticticGetTopMember = get<TopRows<TopMember>, TopQuery>('/shop/manage/statistics/member/get-top-member')

export const TradeDataByDateGet = get<
  { data: Record<string, DayFigures>; total: DayFigures },
  { start: string; end: string; pageSize: number; page: 1 }
>('/shop/manage/statistics/trade')

/**
 * The list holds one row of figures for each date, while `overview_data` holds an array for each
 * field.
 */
export const storeDetailGetData = get<
  { overview_data_list: ({ date: string } & DayFigures)[]; overview_data: Record<string, (string | number)[]> },
  { screen_type: 'day'; screen_condition: string } & Period
>('/shop/apps/store/store/store-statistic/get-daily-data', { lists: ['overview_data_list'] })

export const storeAchievementSort = get<{ list: VerifierRank[] }, Search & Period & { by: 'desc'; sort: string }>(
  '/shop/apps/store/store/store-statistic/verify-rank',
  listed,
)
