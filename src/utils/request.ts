import { connect } from '@/api/endpoint'
import type { Failure } from '@/api/endpoint'
import { createChannel } from '@/platform/channel'
import { closeFeedback, hideLoading, loading as showIndicator, toast as showText } from '@/platform/feedback'
import { http } from '@/platform/http'
import type { HttpReply } from '@/platform/http'
import { currentRoute, reLaunch } from '@/platform/pages'
import { shell } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { state } from '@/store/state'
import { dropNulls, isOn } from './flags'
import { baseURL, isOwnHost } from './host'

/** What each call tells the platform. It stays as it is when the app's own version, in package.json, is raised. */
export const version = '6.4.10'
export const versionCode = 200

export const ApiStatus = {
  OK: 0,
  USER_NOT_LOGIN: -10000,
  /** the app's own: nobody works any more where the call was made */
  LEFT: -20000,
} as const

export interface RequestOptions {
  url: string
  method?: string
  params?: object
  headers?: Record<string, string>
  loading?: boolean
  /** ms until an answer is given up */
  timeout?: number
  /** for the calls that move the session: the shop in which it stands by now. All others wait until it has arrived. */
  inShop?: number | string
}

export interface ApiReply {
  error?: number
  message?: string
  data?: unknown
  [field: string]: unknown
}

export interface TransportFailure {
  msg: string
  code: 500
}

const signInPage = 'pages/account/login'
/** Whoever reads these needs no sign-in, and stays when an earlier one has ended. */
const openPages = /^pages\/(index|login|account\/(forget|agreement))\b/
const marked = /checkstand\/assistant|site\/settings\/get-checkstand-ass-set|api\/site\/settings\/get/

/** The session has ended, by a logout or on the server: whatever works for the signed-in person stops. */
export const sessionEnded = createChannel()
let ended = 0
sessionEnded.on(() => {
  ended++
  // an id that was ever known to anyone must not serve the next person
  state.sessionId = ''
  closeFeedback()
})

type Settle = () => Promise<Failure | undefined> | undefined
let settle: Settle = () => undefined

/** The session has to stand where the app works before a call leaves: the shop context sees to it, or says why not. */
export function settleFirst(by: Settle) {
  settle = by
}

/** Tells apart for whom, and for which shop or store, a call was made. */
function place() {
  const { shopId, storeId, isMultistore } = state
  return [ended, shopId, isOn(isMultistore) && storeId].join()
}

export function fullUrl(url: string) {
  return url.includes('http') ? url : baseURL + url.replace(/^\/+/, '')
}

export function transportFailure(error: unknown): TransportFailure {
  const text = error instanceof Error ? error.message : String(error)
  if (text.includes('timeout')) return { msg: '网络请求超时，请稍后', code: 500 }
  if (text === 'given up') return { msg: '已停止等待', code: 500 }
  if (/Network Error|fail abort/.test(text)) return { msg: '网络异常，请检查您的网络环境', code: 500 }
  return { msg: `网络异常：${text}`, code: 500 }
}

function recordOf(reply: HttpReply): ApiReply {
  const { data } = reply
  return data && typeof data === 'object' ? dropNulls(data as ApiReply) : { message: '服务端异常，请稍后' }
}

let bootstrap: Promise<ApiReply> | undefined

/** One session id serves all calls that start without one. */
function openSession(): Promise<ApiReply> {
  bootstrap ??= http({ url: fullUrl('shop/api/site/account/login/get-sessionid') })
    .then(reply => {
      const body = recordOf(reply)
      if (body.error === 0) state.sessionId = String(body.session_id)
      return body
    })
    .finally(() => (bootstrap = undefined))
  return bootstrap
}

/**
 * A browser sends again by itself what a broken connection has left without an answer. The app's own web server lets
 * each of these names pass once; another host might refuse the whole call for a header that it doesn't know.
 */
const nameOnce = (url: string) => isOwnHost(url) && { 'x-once': crypto.getRandomValues(new Uint32Array(4)).join('-') }

function headersOf({ headers, inShop }: RequestOptions, method: string, url: string) {
  if (!state.appClientType) {
    state.appClientType = storage.get<string>('appClientType') ?? shell.platform
    storage.set('appClientType', state.appClientType)
  }
  const shopId = String(inShop ?? (state.shopId || ''))
  return {
    'x-requested-with': 'XMLHttpRequest',
    'client-type': 'assistant',
    'system-identity': 'assistant',
    'app-client-type': state.appClientType,
    'session-id': state.sessionId,
    'ass-app-client-type': 'assistant',
    'shop-id': shopId,
    cookie: `shopId=${shopId}`,
    version,
    versionCode: String(versionCode),
    ...headers,
    ...(method === 'POST' && { 'content-type': 'application/json', ...nameOnce(url) }),
  }
}

/** The person is signed out: what they had open closes, and the sign-in page says why. */
function endSession(message = '登录已失效，请重新登录') {
  sessionEnded.emit()
  if (openPages.test(currentRoute())) return
  showText({ title: message, duration: 3000 })
  void reLaunch(`/${signInPage}`)
}

interface Manner {
  /** shows no text of a failure */
  quiet?: boolean
  /** ms until an answer is given up */
  timeout?: number
}
let manner: Manner = {}

/**
 * The calls that `run` makes before its first `await` are made in this manner, whatever they are: a load that repeats
 * itself, say. Later ones are made as usual: of `async () => { await list(); await count() }` only `list` is quiet.
 */
export function inManner<T>(how: Manner, run: () => T): T {
  const usual = manner
  manner = how
  try {
    return run()
  } finally {
    manner = usual
  }
}

/** Whether calls that are made now are to say nothing. */
export const isQuiet = () => !!manner.quiet

const never = new Promise<never>(() => {})
const left: ApiReply = { error: ApiStatus.LEFT }

/** ms that the last call took, answered or given up: of all, and of each address */
let lastTook = 0
const took = new Map<string, number>()
const longest = 60000

/**
 * ms until an answer is given up: at least twice what the call before has taken. With the same limit again and again a
 * slow platform would never be heard, and would have every question to answer several times.
 */
const patienceFor = (url: string, limit = 200000) =>
  Math.max(limit, Math.min(2 * Math.max(lastTook, took.get(url) ?? 0), longest))

/** One exchange with the server, after the session has been opened and stands where the app works. */
async function exchange(url: string, method: 'GET' | 'POST', options: RequestOptions) {
  // with a session the call leaves at once, before the page that makes it is drawn
  const opened = state.sessionId ? { error: ApiStatus.OK } : await openSession()
  if (opened.error !== ApiStatus.OK) return opened
  const asked = place()
  const settling = options.inShop === undefined ? settle() : undefined
  const unsettled = settling && (await settling)
  if (asked !== place()) return left
  if (unsettled) return unsettled as TransportFailure
  const began = performance.now()
  const reply = await http({
    url,
    method,
    headers: headersOf(options, method, url),
    // the mark goes into the caller's own record
    data: marked.test(url) ? Object.assign(options.params ?? {}, { is_checkstand_app: '1' }) : options.params,
    timeout: patienceFor(url, options.timeout),
  }).finally(() => {
    lastTook = performance.now() - began
    took.set(url, lastTook)
  })
  const body = recordOf(reply)
  if (body.error === ApiStatus.OK) body.data ??= {}
  return body
}

/**
 * Calls the platform's server. It always ends with a record, of which only `error` 0 is a success, and shows the
 * text of a failure unless `toast` is off. After a reply "not signed in" the caller does not go on at all. What was
 * asked for a person, shop or store that has been left is nobody's answer any more.
 */
export async function request(given: RequestOptions, toast = true): Promise<ApiReply | TransportFailure> {
  const options = { ...given, timeout: given.timeout ?? manner.timeout }
  const speaks = toast && !manner.quiet
  const method = (options.method ?? 'GET').toUpperCase()
  const refuse = (text: string) => {
    console.error('request', options.url, text)
    return { message: text }
  }
  if (!options.url) return refuse('未配置 Api')
  if (method !== 'GET' && method !== 'POST') return refuse(`不支持的 REQUEST METHOD:${method}`)

  const url = fullUrl(options.url)
  const asked = place()
  if (options.loading) showIndicator()
  const reply = await exchange(url, method, options).catch((error: unknown) => {
    console.error('request', url, error)
    return transportFailure(error)
  })
  if (options.loading) hideLoading()

  const signedOut = 'error' in reply && reply.error === ApiStatus.USER_NOT_LOGIN
  if (asked !== place()) return signedOut ? never : left
  if (signedOut && currentRoute() !== signInPage) {
    endSession(reply.message)
    return never
  }
  const text = 'msg' in reply ? reply.msg : reply.message
  if (speaks && text && !('error' in reply && reply.error === ApiStatus.OK))
    showText({ title: String(text), duration: 3000, fault: method === 'GET' ? 'read' : 'change' })
  return reply
}

connect({ request, isQuiet, say: text => showText({ title: text, duration: 3000 }) })
