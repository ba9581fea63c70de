import { get } from './endpoint'
import type { EndpointOptions } from './endpoint'

/** A link that the shop's settings put on the store tab. */
export interface ShopLink {
  imgUrl?: string
  text?: string
  linkType: string
  /** a web address */
  wechatLink?: string
  nativeWxId?: string
  nativeWxPath?: string
  /** a phone number, or a place */
  linkUrl?: string | MapTarget
  copytext?: string
  content?: string
}

export interface MapTarget {
  /** 1 opens the phone's map, anything else the shop site's page */
  navType?: number | string
  title?: string
  address?: string
  address_lat?: number | string
  address_lng?: number | string
}

export interface ShopData {
  shop: {
    name: string
    logo?: string
    unread_message?: number
    app_qrcode_login?: number
    merch?: { name: string } | null
  }
  goal?: string
  apps: Record<string, unknown>
  notice: { is_open?: number; id?: number; title?: string }
  center_thumbs?: ShopLink[]
  custom_button?: ShopLink[]
  wap_url?: string
}

export interface RealtimeItem {
  title: string
  unit?: string
  today: number | string
  yday: number | string
}

export interface BacklogItem {
  identity: string
  title: string
  /** -1 means unlimited */
  count: number | string
  app?: string
  app_name?: string
  assistant_route?: string
}

export interface TradeData {
  data?: { days?: string[]; datas?: (number | string)[] }
  all: { identity: string; title: string }[]
  item?: { title: string; unit?: string }
  total: number | string
}

export interface GoodsRank {
  goods_id: number
  title: string
  total: number
  amount: string
}

export interface MemberRank {
  member_id: number
  avatar?: string
  nickname?: string
  realname?: string
  mobile?: string
  amount: string
}

export interface StoreRank {
  store_name: string
  amount: string
}

export interface StoreFigures {
  real_price: string
  pay_price: string
  pay_order_count: number
  pay_goods_count: number
  pay_member_count: number
}

export type StorePeriod = 'today' | 'yesterday' | '7day'

const quiet = { toast: false }
/** The reply is a list of its own. */
const whole: EndpointOptions<{ data: unknown[] }> = { lists: ['data'] }

export const dashboardGetShopData = get<{ has_customer?: number; data: ShopData }>(
  '/shop/manage/dashboard/index-new/get-shop-data',
)
export const dashboardGetRealtimesData = get<{ data: RealtimeItem[] }>(
  '/shop/manage/dashboard/index-new/get-realtimes-data',
  whole,
)
export const dashboardGetBlacklogsData = get<{ data: BacklogItem[] }, { is_assistant: 1 }>(
  '/shop/manage/dashboard/index-new/get-backlogs-data',
  whole,
)
export const dashboardGetTradeData = get<TradeData, { days: number; type: string }>(
  '/shop/manage/dashboard/index-new/get-trade-data',
  { lists: ['all'] },
)
export const dashboardGetGoodsRank = get<{ data: GoodsRank[] }, { days: number; sort: 'amount' | 'total' }>(
  '/shop/manage/dashboard/index-new/get-goods-rank',
  whole,
)
export const dashboardGetMemberRank = get<{ data: MemberRank[] }, { days: number }>(
  '/shop/manage/dashboard/index-new/get-member-rank',
  whole,
)
export const dashboardGetStoreRank = get<{ data: StoreRank[] }, { days: number }>(
  '/shop/manage/dashboard/index-new/get-store-rank',
  { ...whole, ...quiet },
)
export const dashboardGetAdv = get<{ pop?: { id: number; thumb?: string } }>(
  '/shop/manage/dashboard/index-new/get-adv',
  quiet,
)
export const storeStatistic = get<StoreFigures, { type?: StorePeriod }>('/shop/apps/store/store/store-statistic/detail')
