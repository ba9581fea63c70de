import { pushTokenSet } from '@/api/account'
import { closeQuestions } from '@/platform/feedback'
import { currentRoute } from '@/platform/pages'
import { shell } from '@/platform/shell'
import type { Push, PushClient, PushMessage } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { turns } from '@/platform/turns'
import { getGlobalStore } from '@/store'
import { isSignedIn } from '../context'
import { enterShop, enterStore, readyToMove } from '../entering'
import { withCover } from '../feedback'
import { isOn, sameId } from '../flags'
import { useRouter } from '../router'
import { setBadgeNumber } from './push'

/** What a notification carries: where it belongs, and the page that it opens. */
export interface PushPayload {
  /** absent in notifications that the app has nothing to do with */
  id?: number | string
  shop_id?: number | string
  store_id?: number | string
  url?: string
  title?: string
  body?: string
}

const workbench = 'pages/dashboard/index'

/** The phone hands a payload over as a record or as its JSON text. */
function read(payload: unknown): PushPayload {
  if (typeof payload !== 'string') return (payload as PushPayload | null) ?? {}
  try {
    return (JSON.parse(payload) as PushPayload | null) ?? {}
  } catch {
    return {}
  }
}

let opening: ReturnType<typeof setTimeout>

/** Opens the notification's page above a fresh workbench. */
export function jumpUrl({ url }: PushPayload) {
  if (!url) return
  const router = useRouter()
  const open = () => currentRoute() === workbench && void router.push(url)
  function success() {
    clearTimeout(opening)
    opening = setTimeout(open, 1000)
  }
  void router.replaceAll({ path: `/${workbench}`, query: { success } })
}

/** Only who has worked in a store follows a notification into one. */
function isStoreDue({ store_id }: PushPayload) {
  const { isMultistore, storeInfo } = getGlobalStore()
  return !!storeInfo.id && Number(store_id) > 0 && !(isOn(isMultistore) && sameId(storeInfo.id, store_id))
}

/**
 * Follows a message into another shop, then calls back. Whoever may not work in the shop itself gets to the store that
 * the message is about.
 */
async function switchShop(shopId: number | string, done?: () => void, storeId: number | string = 0) {
  const intoStore = () => enterStore(storeId, { shopId, needsRight: true })
  const otherwise = Number(storeId) > 0 ? intoStore : undefined
  if (await withCover(() => enterShop(shopId, { needsRight: true, otherwise }))) done?.()
}

/** Follows a message into a store, of another shop too. */
async function switchStore(storeId: number | string, done?: () => void, shopId = getGlobalStore().shopId) {
  if (await withCover(() => enterStore(storeId, { shopId, needsRight: true }))) done?.()
}

/** A tapped notification leads to its shop, its store and its page; after a logout it is nobody's any more. */
async function follow(payload: PushPayload) {
  if (!payload.id || !isSignedIn()) return
  setBadgeNumber('change')
  if (!(await readyToMove())) return
  const { shop_id = 0, store_id = 0, url } = payload
  const isHere = Number(getGlobalStore().shopId) === Number(shop_id) && !isStoreDue(payload)
  if (isHere && !url) return
  // confirmed later, a question would be answered for the next place
  closeQuestions()
  // no page of the place that was left may stay open
  const arrive = () => (url ? jumpUrl(payload) : void useRouter().replaceAll(`/${workbench}`))
  // shop and store at once: whoever gets no answer from the store would stand between the two
  if (isHere) arrive()
  else if (isStoreDue(payload)) await switchStore(store_id, arrive, shop_id)
  else await switchShop(shop_id, arrive, store_id)
}

const inTurn = turns()
export const openNotification = (payload: unknown) => inTurn(() => follow(read(payload)))

/** While the app is in front, iOS shows no message by itself. */
export function announce(push: Push, { type, title, payload }: PushMessage) {
  if (shell.platform !== 'ios' || type !== 'receive' || !isSignedIn()) return
  const { title: own, body = '' } = read(payload)
  const text = typeof payload === 'string' ? payload : JSON.stringify(payload)
  push.createLocal({ title: own ?? title, content: body, payload: text, cover: false })
}

const deviceName = (push: Push) => shell.vendor || push.id

async function clientInfo(push: Push): Promise<PushClient> {
  const known = storage.get<PushClient>('pushClientInfo')
  if (known?.id === push.id) return known
  const info = { ...(await push.clientInfo()), deviceVendor: deviceName(push) }
  storage.set('pushClientInfo', info)
  return info
}

/** Links this device with the signed-in account. */
export async function setPushToken(push: Push) {
  const { clientid } = await clientInfo(push)
  await pushTokenSet({ app_token: clientid, app_device: deviceName(push) })
}
