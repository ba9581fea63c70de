import { shallowReactive } from 'vue'
import { storage } from '@/platform/storage'
import { isOn } from './flags'

/** Permission key -> flag: the server's dotted ids with "_" in place of each dot. */
export type PermissionMap = Record<string, unknown>

const keys = ['user_perms', 'store_perms', 'app_perms'] as const
export type PermissionMaps = Record<(typeof keys)[number], PermissionMap>

const stored = (key: (typeof keys)[number]) => storage.get<PermissionMap>(key) ?? {}

/** What the person, the store and the shop's applications allow. Only the shop context writes them. */
export const permissions = shallowReactive<PermissionMaps>({
  user_perms: stored('user_perms'),
  store_perms: stored('store_perms'),
  app_perms: stored('app_perms'),
})

export function storePermissions(maps: Partial<PermissionMaps>) {
  Object.assign(permissions, maps)
  keys.forEach(key => maps[key] && storage.set(key, maps[key]))
}

export function forgetPermissions() {
  Object.assign(permissions, { user_perms: {}, store_perms: {}, app_perms: {} })
  storage.remove(...keys)
}

export function permissionMap(list: Record<string, unknown> | null | undefined): PermissionMap {
  return Object.fromEntries(Object.entries(list ?? {}).map(([id, flag]) => [id.replaceAll('.', '_'), flag]))
}

export const can = (permission: string) => isOn(permissions.user_perms[permission])
export const storeCan = (permission: string) => isOn(permissions.store_perms[permission])
export const hasApp = (application: string) => isOn(permissions.app_perms[application])
