import { getAppPerms, getPerms, getStorePermsInfo } from '@/api/core'
import { shopSwitch, storeSwitch } from '@/api/shop'
import { reLaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import type { GlobalState, LoginInfo, StoreInfo } from '@/store/state'
import { permissionMap, storePermissions } from './access'
import type { PermissionMap } from './access'
import { showToast, withLoading } from './feedback'
import { isOn } from './flags'

/**
 * The shop context: which shop and store the app works in, and what is allowed there. Only this module writes it,
 * store and storage together, after the server has agreed.
 */
type Context = Pick<
  GlobalState,
  'shopId' | 'storeId' | 'isMerch' | 'isMultistore' | 'isVerification' | 'storeName' | 'storeInfo'
>

function write(context: Partial<Context>) {
  Object.assign(getGlobalStore(), context)
  Object.entries(context).forEach(([key, value]) => storage.set(key, value))
}

async function getShopAppPerms(): Promise<PermissionMap> {
  const reply = await getAppPerms()
  return reply.error === 0 ? (reply.list ?? {}) : {}
}

async function askUserPerms(inStore: boolean) {
  const reply = await getPerms()
  const perms = reply.error === 0 ? permissionMap(inStore ? reply.store_perms : reply.prems) : {}
  return { perms, answered: reply.error !== undefined }
}

/** Reads anew what the person may do where they work; without an answer the known rights hold. */
export async function getUserPerms() {
  const { perms, answered } = await askUserPerms(isOn(getGlobalStore().isMultistore))
  if (answered) storePermissions({ user_perms: perms })
}

async function getStorePerms(): Promise<PermissionMap> {
  const reply = await getStorePermsInfo()
  return reply.error === 0 ? permissionMap(reply.power) : {}
}

const mayWork = (perms: PermissionMap) => isOn(perms.apps_index_view) || isOn(perms.apps_manageapp_view)

/**
 * The server's session has moved to a place without rights: take it back to where the app still works. When that
 * fails too, no shop is open any more, and no page of one may stay.
 */
async function returnToOpenShop() {
  const { shopId, storeId, isMultistore } = getGlobalStore()
  if (!shopId) return
  const shop = await shopSwitch({ id: shopId, enter_flag: 1 })
  const store = shop.error === 0 && isOn(isMultistore) ? await storeSwitch({ id: storeId }) : shop
  if (store.error === 0) return
  closeShop()
  await reLaunch('/pages/shop/list')
}

/** Without an answer about the rights, the text of that failure stays on screen. */
async function refuseEntry(answered: boolean) {
  await returnToOpenShop()
  if (answered) showToast('暂无权限访问')
  return false
}

export interface EntryTest {
  /** the person needs the right to work there */
  needsRight?: boolean
}

/** Moves the session and the app into a shop; false when the server or the rights refuse. */
export async function enterShop(id: number | string, { needsRight = false }: EntryTest = {}): Promise<boolean> {
  const reply = await shopSwitch({ id, enter_flag: 1 })
  if (reply.error !== 0) return false
  const [app_perms, { perms: user_perms, answered }] = await Promise.all([getShopAppPerms(), askUserPerms(false)])
  if (needsRight && !mayWork(user_perms)) return refuseEntry(answered)
  storePermissions({ app_perms, user_perms })
  write({ isVerification: reply.is_verification ?? 0, isMultistore: 0, shopId: id })
  return true
}

/** Moves the session and the app into a store of the open shop. The list's row of the store is kept where there is one. */
export async function enterStore(
  id: number | string,
  { needsRight = false, row }: EntryTest & { row?: StoreInfo } = {},
): Promise<boolean> {
  const reply = await storeSwitch({ id })
  if (reply.error !== 0) return false
  const [store_perms, { perms: user_perms, answered }] = await Promise.all([getStorePerms(), askUserPerms(true)])
  if (needsRight && !mayWork(user_perms)) return refuseEntry(answered)
  const storeInfo = row ?? reply.store
  storePermissions({ store_perms, user_perms })
  write({ isMultistore: 1, storeName: storeInfo.store_name ?? '', storeInfo, storeId: Number(storeInfo.id ?? id) })
  return true
}

/** Follows a message into another shop, then calls back. */
export async function switchShop(shopId: number | string, done?: () => void) {
  if (await withLoading(enterShop(shopId))) done?.()
}

export async function switchStore(storeId: number | string, done?: () => void) {
  if (await withLoading(enterStore(storeId))) done?.()
}

/** Signs the record of a sign-in into store and storage. The shop of whoever worked here before is closed. */
export function keepLogin(record: LoginInfo) {
  closeShop()
  storage.set('isLogin', true)
  storage.set('loginInfo', record)
  Object.assign(getGlobalStore(), { loginInfo: record, uid: record.uid })
  write({ isMerch: record.is_merch ?? 0 })
}

function closeShop() {
  storage.remove('shopId', 'isMultistore', 'storeName', 'storeInfo')
  Object.assign(getGlobalStore(), { shopId: 0, storeId: 0, isMultistore: 0, storeName: '', storeInfo: {} })
}

/** Whoever has signed in and chosen a shop goes straight to the workbench. */
export const hasOpenShop = () => isOn(storage.get('isLogin')) && isOn(storage.get('shopId'))

/** After a logout no shop is open. */
export function leaveShop() {
  closeShop()
  storage.remove('isMerch')
  getGlobalStore().isMerch = 0
}

/** Brings the stored context back each time the app comes to the foreground; true when somebody is signed in. */
export function restoreContext(): boolean {
  const store = getGlobalStore()
  const loginInfo = storage.get<LoginInfo>('loginInfo')
  if (loginInfo) Object.assign(store, { loginInfo, uid: loginInfo.uid })
  const read = <K extends keyof Context>(key: K) => storage.get<Context[K]>(key)
  Object.assign(store, {
    shopId: read('shopId') ?? 0,
    storeId: read('storeId') ?? 0,
    isMerch: read('isMerch') ?? 0,
    isMultistore: read('isMultistore') ?? 0,
    isVerification: read('isVerification') ?? 0,
  })
  if (isOn(store.isMultistore))
    Object.assign(store, { storeName: read('storeName') ?? '', storeInfo: read('storeInfo') ?? {} })
  return !!loginInfo
}
