import { getPerms } from '@/api/core'
import type { Failure } from '@/api/endpoint'
import { shopSwitch, storeSwitch } from '@/api/shop'
import { reLaunch } from '@/platform/pages'
import { alone, storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { initialState } from '@/store/state'
import type { GlobalState, LoginInfo } from '@/store/state'
import { forgetPermissions, permissionMap, storePermissions } from './access'
import type { PermissionMaps } from './access'
import { isOn } from './flags'
import { inManner, sessionEnded, settleFirst } from './request'
import { followSession, isLeft, keepStanding } from './windows'

/**
 * The shop context: who is signed in, which shop and store the app works in, and what is allowed there. Only this
 * module writes it, store and storage together, after the server has agreed.
 */
const places = ['shopId', 'storeId', 'isMultistore', 'isVerification', 'storeName', 'storeInfo', 'shopName'] as const
export type Context = Pick<GlobalState, (typeof places)[number] | 'isMerch'>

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

/** The server and the rights have agreed: from now on the app works there. */
export function workIn(context: Partial<Context>, rights: Partial<PermissionMaps>) {
  dropDrafts()
  // its workbench asks for its own
  const { settings, checkstandAssBasic } = initialState()
  Object.assign(getGlobalStore(), { settings, checkstandAssBasic })
  storePermissions(rights)
  write(context)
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
/** The move of the session that has not ended yet. */
export const underWay = () => running

/**
 * Moves the session. Every other call waits until it has ended in one place with the app; a step that answers a
 * failure has lost the session's way, which the next call looks for again, in the next run of the app too. What
 * another window has begun ends first.
 */
export function move(step: (unsure: boolean) => Promise<Failure | undefined>) {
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
export async function returnToOpenShop(): Promise<Failure | undefined> {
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
