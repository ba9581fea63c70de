/*
 * Requests that list shops, list the stores of one shop by its `shop_id`, switch to a shop or a
 * store, and fetch a store's codes.
 */
import type { StoreInfo } from '@/store/state'
import { get } from './endpoint'
import type { Of, Paging, Scalar, Search } from './endpoint'

export interface ShopListItem {
  id: number
  name: string
  logo?: string
  open_store?: number
  has_store?: number
}

export interface ShopStoreListItem extends StoreInfo {
  id: number
  store_name: string
  first_image?: string
  /** the row stands for the shop itself */
  is_main_tag?: number
  is_store?: number
  dispatch_mode?: { express?: number; store?: number; selffetch?: number }
}

/**
 * `shop` is optional whatever `manager` says, so test it before reading its fields; `store` is
 * required.
 */
export interface ShopStores {
  /** the person may enter the shop itself */
  manager: boolean
  shop?: ShopListItem
  store: { list: ShopStoreListItem[]; count: number; total: number; pageCount: number }
}

export interface StoreCodes {
  qrcode_url?: string
  /** the picture of the mini program's code */
  wxapp_qrcode_url?: string
  /** the store's page for customers */
  wap_url?: string
}

export const shopGetList = get<
  { list: ShopListItem[]; total: number; pageCount: number },
  Search & { source: 'assistant' }
>('/api/site/account/shops/list')
export const shopGetStoreList = get<ShopStores, Paging & { shop_id: Scalar; name?: string }>(
  '/api/site/account/shops/index/shop-info',
)
/**
 * `enter_flag` has the literal type 1, so a call that leaves it out or passes 0 doesn't compile.
 */
export const shopSwitch = get<{ is_verification?: number }, Of & { enter_flag: 1 }>('/api/site/account/shops/switch')
export const storeSwitch = get<{ store: StoreInfo }, Of>('/api/site/account/shops/switch-store')
/**
 * The codes lie one level down, under `data`, and each of them may be absent.
 */
export const getQrcode = get<{ data: StoreCodes }, { id: number }>('/shop/apps/store/manage/store/qrcode')
