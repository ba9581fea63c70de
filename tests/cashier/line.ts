import { connect } from '@/api/endpoint'
import type { ApiReply, TransportFailure } from '@/utils/request'
import { createPlatform } from '../../demo/platform'
import type { Platform } from '../../demo/platform'

/**
 * What the next calls of a route meet: it never arrives, or after 12 s, or twice, its answer is lost or never ends, or it
 * is refused.
 */
export type LineFault = 'drop' | 'late' | 'repeat' | 'lose' | 'hang' | 'refuse'

let platform: Platform | undefined
let session = ''
const faults = new Map<string, LineFault[]>()

/** The app's calls in a test without a browser reach a demo platform, at whose counter nothing has happened yet. */
export function openLine() {
  platform ??= createPlatform()
  session = platform.openSession(1, 101).id
  const shop = platform.shops[0]!
  Object.assign(shop, { payments: [], takings: [], counterSales: [], tills: [], collections: [] })
  faults.clear()
  platform.calls.length = 0
  const { calls } = platform
  return {
    shop,
    fail: (route: string, ...met: LineFault[]) => void faults.set(route, met),
    asked: (route: string) => calls.filter(call => call.route === route).length,
    /** in cents */
    money: () => shop.takings.map(({ amount }) => amount),
  }
}

export const isQuiet = () => false
export const ApiStatus = { OK: 0, USER_NOT_LOGIN: -10000, LEFT: -20000 }

interface Call {
  url: string
  method: string
  params?: object
  timeout?: number
}

export async function request({ url, method, params, timeout = Infinity }: Call): Promise<ApiReply | TransportFailure> {
  const route = `${method} ${url}`
  const fault = faults.get(route)?.shift()
  const lost: TransportFailure = { msg: '网络异常', code: 500 }
  if (fault === 'drop') return lost
  if (fault === 'refuse') return { error: 1, message: '请稍后重试' }
  if (fault === 'late') await new Promise(resolve => setTimeout(resolve, 12000))
  const arrive = () => platform!.handle(route, { query: { ...params }, headers: { 'session-id': session } })
  if (fault === 'repeat') await arrive()
  const reply = await arrive()
  if (fault === 'hang') return new Promise(resolve => timeout < Infinity && setTimeout(() => resolve(lost), timeout))
  return fault === 'lose' ? lost : (reply as ApiReply)
}

connect({ request, isQuiet, say: () => {} })

/** Timers as a page gives them. */
export const timers = {
  every(ms: number, run: () => void) {
    const timer = setInterval(run, ms)
    return () => clearInterval(timer)
  },
  after(ms: number, run: () => void) {
    const timer = setTimeout(run, ms)
    return () => clearTimeout(timer)
  },
}
