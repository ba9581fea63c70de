/*
 * Plays the server for the demo shop. On loading, it merges the routes of all areas into three
 * tables: open to anybody, for a signed-in account, and for an account inside a shop. A platform
 * then holds the accounts, sessions and shops; `handle` logs a call, applies a fault if one is
 * queued for the route, and lets `answer` find the route and check session, shop and rights. A
 * refusal becomes an ordinary reply with an error code, while other errors are thrown on.
 */
import { areas } from './areas'
import { questions } from './account/recovery'
import { merchantOf } from './merch/merchants'
import { mayCall } from './rights'
import { Refusal, refuse } from './routes'
import type { Answer, Area, Call, OpenCall, Routes, Size } from './routes'
import { hashPassword, Interruption } from './sessions'
import type { Fault, LoggedCall, Platform, Session } from './sessions'
import { createShops } from './shop'

export type { Platform } from './sessions'

export const demoPassword = 'demo123'
export const demoAnswer = '杭州'

/**
 * The position sets uid, avatar, mobile and union id, so a new person belongs at the end: one put
 * in between would renumber those after it.
 */
const people: [account: string, username: string, is_merch?: number][] = [
  ['owner', '林晓（店主）'],
  ['clerk', '小周（核销员）'],
  ['cashier', '阿梅（收银员）'],
  ['newcomer', '新员工'],
  ['merchant', '程老板（商户）', 1],
  ['agent', '小雅（客服）'],
]

/** Two areas that answer the same endpoint are a mistake of the demo shop, told before anybody wonders. */
const answered = new Set<string>()

/**
 * All three tables share `answered`, so a path may stand in only one of them; a second one throws
 * as soon as the module loads.
 */
const merged = <C extends OpenCall>(pick: (area: Area) => Routes<C> | undefined) =>
  new Map<string, Answer<C>['answer']>(
    areas.flatMap(area => {
      const routes = pick(area) ?? []
      for (const { path } of routes) {
        if (answered.has(path)) throw new Error(`two areas of the demo shop answer ${path}`)
        answered.add(path)
      }
      return routes.map(({ path, answer }) => [path, answer] as const)
    }),
  )

const routes = {
  open: merged(area => area.open),
  signedIn: merged(area => area.signedIn),
  shop: merged(area => area.routes),
}

export function createPlatform(size: Size = 'small'): Platform {
  const passwordHash = hashPassword(demoPassword)
  const answerHash = hashPassword(demoAnswer)
  const faults = new Map<string, Fault[]>()
  let sessions = 0

  const platform: Platform = {
    accounts: people.map(([account, username, is_merch = 0], index) => ({
      uid: index + 1,
      account,
      username,
      avatar: `demo/face-${index + 1}.svg`,
      is_merch,
      passwordHash,
      open_unionid: `union-${index + 1}`,
      open_nickname: username,
      apple_openid: index ? '' : 'apple-1',
      apple_account: '',
      apple_unionid: index ? '' : 'apple-1',
      mobile: `1380000000${index + 1}`,
      email: `${account}@demo.test`,
      question: questions[0]!,
      answerHash,
    })),
    sessions: new Map(),
    shops: createShops(
      areas.flatMap(area => area.seed ?? []),
      size,
    ),
    calls: [],
    files: new Map(),
    outbox: [],
    qrLogins: new Map(),
    clients: [],

    next(route, fault) {
      // A fault for a mistyped route would wait for ever unnoticed, so it is turned down at once.
      if (!answered.has(route)) throw new Error(`nobody in the demo shop answers ${route}`)
      faults.set(route, [...(faults.get(route) ?? []), fault])
    },

    openSession(uid, shopId, storeId) {
      // The counter keeps two ids apart that are made within the same millisecond.
      const session = { id: `demo-${Date.now().toString(36)}-${++sessions}`, uid, shopId, storeId }
      platform.sessions.set(session.id, session)
      return session
    },

    async handle(route, call) {
      const logged: LoggedCall = { route, query: call.query, meta: call.meta }
      const log = call.client?.calls ?? platform.calls
      log.push(logged)
      // Each call uses up one queued fault. 'answer' stands for no fault: with 'answer' and then
      // 'lose' queued, the first call passes and the second loses its reply.
      const next = faults.get(route)?.shift()
      const fault = next === 'answer' ? undefined : next
      const carryOut = async () => {
        logged.reply = (await answer(platform, route, call)) as Record<string, unknown>
      }
      // The caller sees a dropped connection now, yet the work is done later. Nobody waits for it
      // then, so its errors are caught here.
      if (typeof fault === 'object' && 'late' in fault) {
        setTimeout(() => carryOut().catch(console.error), fault.late)
        throw new Interruption('drop')
      }
      // These faults strike before the work, so nothing has changed; 'lose' and 'cut' strike after
      // it, when the change is made and only the reply is missing.
      if (fault && fault !== 'lose' && fault !== 'cut') throw new Interruption(fault)
      await carryOut()
      if (fault) throw new Interruption(fault === 'cut' ? 'cut' : 'drop')
      return logged.reply
    },
  }
  return platform
}

/** Only the platform gives session ids: one that it doesn't know, or that has ended, is none. */
const sessionOf = (platform: Platform, id: string): Session => platform.sessions.get(id) ?? { id: '' }

async function answer(platform: Platform, route: string, call: Omit<OpenCall, 'platform' | 'session'>) {
  const session = call.client?.session ?? sessionOf(platform, String(call.headers['session-id'] ?? ''))
  const open = { ...call, platform, session }
  try {
    // Open routes come before the search for an account, since they have to answer without one.
    const free = routes.open.get(route)
    if (free) return reply(await free(open))
    const account = platform.accounts.find(one => one.uid === session.uid)
    if (!account) refuse('登录已失效，请重新登录', -10000)
    const personal = routes.signedIn.get(route)
    if (personal) return reply(await personal({ ...open, account }))
    const inShop = routes.shop.get(route) ?? refuse(`演示平台没有接口 ${route}`, 404)
    const shop = platform.shops.find(one => one.id === session.shopId) ?? refuse('请先选择店铺')
    // a call of the app names its shop; a test that asks the platform itself has no host
    if (call.headers.host && call.headers['shop-id'] !== String(shop.id)) refuse('店铺信息有误，请重新选择店铺')
    shop.operator = account.username
    const place = { account, shop, store: shop.stores.find(store => store.id === session.storeId) }
    if (!mayCall(route, place)) refuse('您没有该操作的权限')
    return reply(await inShop({ ...open, ...place, orders: ordersOf(place) } satisfies Call))
  } catch (error) {
    // The refusal's own fields come last, so they can replace the empty `data`.
    if (error instanceof Refusal) return { error: error.code, message: error.message, data: null, ...error.fields }
    throw error
  }
}

/**
 * A merchant is narrowed to its own orders before any store counts. Without merchant or store this
 * is the shop's own list, otherwise a filtered copy: an order pushed onto that wouldn't reach the
 * shop.
 */
function ordersOf(place: Pick<Call, 'account' | 'shop' | 'store'>) {
  const { shop, store } = place
  const merchant = merchantOf(place)
  if (merchant) return shop.orders.filter(order => order.merch_id === merchant.shop_id)
  return store ? shop.orders.filter(order => order.store_id === store.id) : shop.orders
}

/**
 * Plain objects get the success fields, which their own `error` or `message` override; nothing
 * becomes a bare success. Arrays and class instances pass unwrapped.
 */
const reply = (payload: object | void) =>
  payload && Object.getPrototypeOf(payload) !== Object.prototype ? payload : { error: 0, message: '', ...payload }
