import { getAppPerms, getPerms, getStorePermsInfo } from '@/api/core'
import { isLost } from '@/api/endpoint'
import type { Failure } from '@/api/endpoint'
import { shopSwitch, storeSwitch } from '@/api/shop'
import { prepare, reLaunch } from '@/platform/pages'
import { alone, storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { initialState } from '@/store/state'
import type { GlobalState, LoginInfo, StoreInfo } from '@/store/state'
import { forgetPermissions, permissionMap, storePermissions } from './access'
import type { PermissionMap, PermissionMaps } from './access'
import { showToast } from './feedback'
import { isOn, sameId } from './flags'
import { inManner, sessionEnded, settleFirst } from './request'
import { followSession, isLeft, keepStanding } from './windows'

/**
 * The shop context: who is signed in, which shop and store the app works in, and what is allowed there. Only this
 * module writes it, store and storage together, after the server has agreed.
 */
const places = ['shopId', 'storeId', 'isMultistore', 'isVerification', 'storeName', 'storeInfo', 'shopName'] as const
type Context = Pick<GlobalState, (typeof places)[number] | 'isMerch'>

function write(context: Partial<Context>) {
  Object.assign(getGlobalStore(), context)
  Object.entries(context).forEach(([key, value]) => storage.set(key, value))
  keepStanding()
}

/** The shop's name, once the shop has told it. */
export const nameShop = (shopName: string) => write({ shopName })

/** What was begun in one shop or store is nothing for the next. */
function dropDrafts() {
  const { hasCustomer, forcedMemberbind, storeMemberBasic, pennoro } = initialState()
  Object.assign(getGlobalStore(), { hasCustomer, forcedMemberbind, storeMemberBasic, pennoro })
}

function closeShop() {
  const start = initialState()
  Object.assign(getGlobalStore(), Object.fromEntries(places.map(key => [key, start[key]])))
  storage.remove(...places)
  forgetPermissions()
  dropDrafts()
  keepStanding()
}

/** While it is stored a switch has begun and not ended: the session may stand elsewhere than the app. */
const mark = 'isSwitching'
const isUnsure = () => isOn(storage.get(mark))
let running: Promise<Failure | undefined> | undefined

/**
 * Moves the session. Every other call waits until it has ended in one place with the app; a step that answers a
 * failure has lost the session's way, which the next call looks for again, in the next run of the app too. What
 * another window has begun ends first.
 */
function move(step: (unsure: boolean) => Promise<Failure | undefined>) {
  running = alone('session', async () => {
    if (isLeft()) return followSession()
    const unsure = isUnsure()
    storage.set(mark, true)
    let stopListening = () => {}
    const signedOut = new Promise<undefined>(resolve => (stopListening = sessionEnded.once(() => resolve(undefined))))
    const failure = await Promise.race([step(unsure), signedOut])
    stopListening()
    if (!failure) storage.remove(mark)
    return failure
  }).finally(() => (running = undefined))
  return running
}

/** Takes the session back to where the app works. When the server refuses that, no shop is open any more. */
async function returnToOpenShop(): Promise<Failure | undefined> {
  const { shopId, storeId, isMultistore } = getGlobalStore()
  if (!shopId) return undefined
  const soon = <T>(call: () => T) => inManner({ timeout: 8000 }, call)
  const shop = await soon(() => shopSwitch({ id: shopId, enter_flag: 1 }, true, shopId))
  const inStore = shop.error === 0 && isOn(isMultistore)
  const back = inStore ? await soon(() => storeSwitch({ id: storeId }, true, shopId)) : shop
  if (back.error === undefined) return back
  if (back.error !== 0) {
    closeShop()
    void reLaunch('/pages/shop/list')
  }
  return undefined
}

const findWay = () => move(async unsure => (unsure ? returnToOpenShop() : undefined))

settleFirst(() => (isLeft() ? followSession() : (running ?? (isUnsure() ? findWay() : undefined))))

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
  while (running) await running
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
    dropDrafts()
    // its workbench asks for its own
    const { settings, checkstandAssBasic } = initialState()
    Object.assign(getGlobalStore(), { settings, checkstandAssBasic })
    storePermissions(rights)
    write(context)
    entered = true
    return undefined
  })
  return refused && otherwise ? otherwise() : entered
}

export const enterShop = (shopId: number | string, options: Partial<Target> = {}) => enter({ shopId, ...options })

/** Without a shop, the store is one of the open shop. */
export const enterStore = (storeId: number | string, options: Partial<Target> = {}) =>
  enter({ shopId: getGlobalStore().shopId, storeId, ...options })

/** Reads anew what the person may do where they work; without an answer the known rights hold. */
export async function getUserPerms() {
  const place = () => places.slice(0, 3).map(key => getGlobalStore()[key])
  const asked = place()
  const reply = await getPerms(undefined, false)
  // rights of a place that was left meanwhile are nothing for the next
  if (reply.error !== 0 || running || !place().every((one, at) => one === asked[at])) return
  const inStore = isOn(getGlobalStore().isMultistore)
  storePermissions({ user_perms: permissionMap(inStore ? reply.store_perms : reply.prems) })
}

/** Signs whoever has signed in into store and storage. The server sends no record of somebody it knew already. */
export function keepLogin(record?: LoginInfo) {
  storage.set('sessionId', getGlobalStore().sessionId)
  storage.set('isLogin', true)
  if (!record) return keepStanding()
  storage.set('loginInfo', record)
  Object.assign(getGlobalStore(), { loginInfo: record, uid: record.uid })
  write({ isMerch: record.is_merch ?? 0 })
}

/** The next person on this phone finds nothing of the one before; what another window has stored is theirs. */
sessionEnded.on(() => {
  if (isLeft()) return void followSession()
  storage.remove('isLogin', 'loginInfo', 'isMerch', 'sessionId', mark)
  closeShop()
  const { loginInfo, uid, isMerch, tempData } = initialState()
  Object.assign(getGlobalStore(), { loginInfo, uid, isMerch, tempData })
})

export const isSignedIn = () => isOn(storage.get('isLogin'))

/** Whoever has signed in and chosen a shop goes straight to the workbench. */
export const hasOpenShop = () => isSignedIn() && isOn(storage.get('shopId'))

/** Whoever is signed in starts where they work, or by choosing a shop; others on the entry page. */
export function firstPage() {
  if (!isSignedIn()) return undefined
  return hasOpenShop() ? '/pages/dashboard/index' : '/pages/shop/list'
}

/** Brings the stored context back when the app starts: from then on the window works for what it shows. */
export function restoreContext() {
  const store = getGlobalStore()
  const loginInfo = storage.get<LoginInfo>('loginInfo')
  if (loginInfo) Object.assign(store, { loginInfo, uid: loginInfo.uid })
  // nobody else needs to go on with the session of an earlier run
  if (isSignedIn()) store.sessionId = storage.get<string>('sessionId') ?? ''
  const read = <K extends keyof Context>(key: K) => storage.get<Context[K]>(key)
  Object.assign(store, {
    shopId: read('shopId') ?? 0,
    shopName: read('shopName') ?? '',
    storeId: read('storeId') ?? 0,
    isMerch: read('isMerch') ?? 0,
    isMultistore: read('isMultistore') ?? 0,
    isVerification: read('isVerification') ?? 0,
  })
  if (isOn(store.isMultistore))
    Object.assign(store, { storeName: read('storeName') ?? '', storeInfo: read('storeInfo') ?? {} })
  keepStanding()
}
