import { currentRoute, startOver } from '@/platform/pages'
import { storage, windowStorage } from '@/platform/storage'
import { state } from '@/store/state'
import { showModal } from './feedback'
import { isOn, sameId } from './flags'

/**
 * The windows of a browser share one session. Each works for the person, shop and store that it shows: once another
 * one has moved the session, it starts anew where that stands now, before anything else leaves it.
 */
const key = 'standing'
let mine = ''
const stored = () => storage.get<string>(key) ?? ''

/** Notes where this window stands, after the shop context has been read or written. */
export function keepStanding() {
  const { sessionId, shopId, storeId, isMultistore } = state
  const place = [sessionId, shopId, isOn(isMultistore) && storeId].join()
  storage.set(key, isOn(storage.get('isLogin')) ? place : '')
  mine = stored()
}

/** Where nobody has signed in yet, the window only waits for somebody on these pages. */
const waiting = /^pages\/(index\/index|account\/login)$/
export const isLeft = () => stored() !== mine && (!!mine || waiting.test(currentRoute()))

/** Names in the storage what one person has open in one shop, or in one of its stores. */
export function keyHere(name: string) {
  const { shopId, storeId, isMultistore, loginInfo } = state
  return [name, shopId, isOn(isMultistore) ? storeId : 0, loginInfo.uid].join('_')
}

const forms = { payment: 'due', collection: 'price' }
/** Where a payment is kept until it has ended; its page takes it up again. */
export const openPaymentKey = (kind: keyof typeof forms) => keyHere(`open_${kind}`)

interface Farewell {
  uid: number
  /** the payments that were open, each with its shop */
  open: string[]
}

function openPayments() {
  const name = isOn(state.isMultistore) ? state.storeName : state.shopName
  const shop = name ? `“${name}”` : '刚才的店铺'
  return Object.entries(forms).flatMap(([kind, sum]) => {
    const payment = storage.get<Record<string, string>>(openPaymentKey(kind as keyof typeof forms))
    return payment ? `${shop}有一笔 ￥${payment[sum]} 的收款还没有结束，请回到该店铺的收银页面核对。` : []
  })
}

let leaving: Promise<never> | undefined
/** Nothing that waits for this goes on. */
export function followSession(): Promise<never> {
  // what an earlier start had to say may not have been read yet
  if (isOn(state.shopId) && !windowStorage.get(key))
    windowStorage.set(key, { uid: state.loginInfo.uid, open: openPayments() } satisfies Farewell)
  return (leaving ??= startOver())
}

/** Says once why the window has started anew. */
export async function explainStart() {
  const before = windowStorage.get<Farewell>(key)
  if (!before) return
  const reason = !isOn(storage.get('isLogin'))
    ? '登录已在另一个窗口结束。'
    : sameId(before.uid, state.loginInfo.uid)
      ? '您在另一个窗口切换了店铺，这里也随之切换，未提交的内容没有保留。'
      : '另一个窗口登录了其他帐号，这里也随之切换。'
  await showModal({
    title: '提示',
    content: [reason, ...before.open].join('\n'),
    showCancel: false,
    confirmText: '知道了',
  })
  windowStorage.remove(key)
}
