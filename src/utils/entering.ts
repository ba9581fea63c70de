import { getAppPerms, getPerms, getStorePermsInfo } from '@/api/core'
import { isLost } from '@/api/endpoint'
import { shopSwitch, storeSwitch } from '@/api/shop'
import { prepare } from '@/platform/pages'
import { getGlobalStore } from '@/store'
import type { StoreInfo } from '@/store/state'
import { permissionMap } from './access'
import type { PermissionMap, PermissionMaps } from './access'
import { move, returnToOpenShop, underWay, workIn } from './context'
import type { Context } from './context'
import { showToast } from './feedback'
import { isOn, sameId } from './flags'

/** The ways into a shop and a store, for whoever is signed in. */

const mayWork = (perms: PermissionMap) => isOn(perms.apps_index_view) || isOn(perms.apps_manageapp_view)

interface Rights {
  shopId: number | string
  /** the shop's applications are not known yet */
  newShop: boolean
  inStore: boolean
}

/**
 * Reads what is allowed where the session has moved. Without the person's rights nobody can work there; a server may
 * refuse the other two, which then allow nothing.
 */
async function askRights({ shopId, newShop, inStore }: Rights): Promise<Partial<PermissionMaps> | undefined> {
  const none = { error: 1 } as const
  const [person, apps, store] = await Promise.all([
    getPerms(undefined, true, shopId),
    newShop ? getAppPerms(undefined, true, shopId) : none,
    inStore ? getStorePermsInfo(undefined, true, shopId) : none,
  ])
  if (person.error !== 0 || apps.error === undefined || store.error === undefined) return undefined
  return {
    user_perms: permissionMap(inStore ? person.store_perms : person.prems),
    ...(newShop && { app_perms: apps.error === 0 ? (apps.list ?? {}) : {} }),
    ...(inStore && { store_perms: store.error === 0 ? permissionMap(store.power) : {} }),
  }
}

interface Target {
  shopId: number | string
  storeId?: number | string
  /** the list's row of the store, which is kept where there is one */
  row?: StoreInfo
  /** the person needs the right to work there */
  needsRight?: boolean
  /** another way, for whoever is refused here */
  otherwise?: () => Promise<boolean>
}

/**
 * Waits for a move that is under way, and loads the workbench's code: without it a page of the shop that was left would
 * stay open in the next one.
 */
export async function readyToMove() {
  const isReady = await prepare('/pages/dashboard/index')
  while (underWay()) await underWay()
  return isReady
}

/** Moves the session and the app together, or neither: false when the server or the rights refuse. */
async function enter({ shopId, storeId, row, needsRight = false, otherwise }: Target): Promise<boolean> {
  if (!(await readyToMove())) return false
  const { shopId: open } = getGlobalStore()
  let entered = false
  let refused = false

  await move(async unsure => {
    const newShop = unsure || !storeId || !sameId(shopId, open)
    const context: Partial<Context> = { shopId, isMultistore: 0 }
    if (newShop) {
      const shop = await shopSwitch({ id: shopId, enter_flag: 1 }, true, open)
      refused = shop.error !== 0 && !isLost(shop)
      if (shop.error !== 0) return isLost(shop) || unsure ? returnToOpenShop() : undefined
      Object.assign(context, { isVerification: shop.is_verification ?? 0, shopName: '' })
    }
    if (storeId) {
      const store = await storeSwitch({ id: storeId }, true, shopId)
      if (store.error !== 0) return returnToOpenShop()
      const storeInfo = row ?? store.store
      const { id = storeId, store_name: storeName = '' } = storeInfo
      Object.assign(context, { isMultistore: 1, storeId: Number(id), storeName, storeInfo })
    }
    const rights = await askRights({ shopId, newShop, inStore: !!storeId })
    if (!rights || (needsRight && !mayWork(rights.user_perms!))) {
      const failure = await returnToOpenShop()
      refused = !!rights && !failure
      if (refused && !otherwise) showToast('暂无权限访问')
      return failure
    }
    workIn(context, rights)
    entered = true
    return undefined
  })
  return refused && otherwise ? otherwise() : entered
}

export const enterShop = (shopId: number | string, options: Partial<Target> = {}) => enter({ shopId, ...options })

/** Without a shop, the store is one of the open shop. */
export const enterStore = (storeId: number | string, options: Partial<Target> = {}) =>
  enter({ shopId: getGlobalStore().shopId, storeId, ...options })
