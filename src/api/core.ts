import type { PlatformSettings } from '@/store/state'
import { get, post } from './endpoint'

/** Codes and names of the regions, each level keyed by the code above it. */
export interface RegionTable {
  country: Record<string, string>
  provinces: Record<string, string>
  citys: Record<string, Record<string, string>>
  areas: Record<string, Record<string, string>>
}

/** Dotted permission ids of the server. */
export type ServerPerms = Record<string, unknown>

export const getPerms = get<{ prems: ServerPerms; store_perms: ServerPerms }>('/shop/manage/perm/get')
export const getStorePermsInfo = get<{ power: ServerPerms }>('/shop/apps/store/store/index/power')
export const getAppPerms = post<{ list: Record<string, unknown> }>('/shop/apps/manage/perm/has')
export const getSettings = get<{ settings: PlatformSettings }>('/api/site/settings/get')
export const getAllAddress = get<RegionTable>('/shop/manage/address/region/get-all')
