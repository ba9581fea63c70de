import { shallowReactive } from 'vue'
import type { Application, Right, StorePower } from '@/api/rights'
import { storage } from '@/platform/storage'
import { isOn } from './flags'

type Underscored<Id extends string> = Id extends `${infer Head}.${infer Rest}` ? `${Head}_${Underscored<Rest>}` : Id

/** What a person may be allowed to do: the server's id with "_" in place of each dot. */
export type Permission = Underscored<Right>
export type PermissionMap = Partial<Record<Permission, unknown>>
export type StorePermission = Underscored<StorePower>

export interface PermissionMaps {
  user_perms: PermissionMap
  /** what the shop leaves to the store */
  store_perms: Partial<Record<StorePermission, unknown>>
  app_perms: Partial<Record<Application, unknown>>
}
const keys = ['user_perms', 'store_perms', 'app_perms'] as const

const stored = (key: keyof PermissionMaps) => storage.get<Record<string, unknown>>(key) ?? {}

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

export function permissionMap(list: Record<string, unknown> | null | undefined): Record<string, unknown> {
  return Object.fromEntries(Object.entries(list ?? {}).map(([id, flag]) => [id.replaceAll('.', '_'), flag]))
}

export const can = (permission: Permission) => isOn(permissions.user_perms[permission])
export const storeCan = (permission: StorePermission) => isOn(permissions.store_perms[permission])
export const hasApp = (application: Application) => isOn(permissions.app_perms[application])
