import { scryptSync, timingSafeEqual } from 'node:crypto'
import type { OpenCall, Params } from './routes'
import type { Shop } from './shop'
import type { SocketClient } from './socket'

export interface Account {
  uid: number
  account: string
  username: string
  avatar: string
  is_merch: number
  passwordHash: string
  /** the WeChat and Apple sign-ins that the account is bound to */
  open_unionid: string
  open_nickname: string
  apple_openid: string
  apple_account: string
  apple_unionid: string
  mobile: string
  email: string
  /** the question that a person who forgot the password answers */
  question: string
  answerHash: string
}

export interface Session {
  id: string
  uid?: number
  shopId?: number
  storeId?: number
  /** the id has stood in an address, where others may have read it */
  exposed?: boolean
}

export interface LoggedCall {
  /** method and path, as in the routes */
  route: string
  query: Params
  /** of a request over a socket */
  meta?: Record<string, string>
  reply?: Record<string, unknown>
}

/**
 * What a test has the next call of a route meet. 'lose' carries the call out, and its answer never arrives; 'cut' does
 * the same without a first byte, after which a browser sends the call again by itself. `late` breaks the connection and carries the call out so many milliseconds later. 'answer' is for one before those.
 */
export type Fault = 'answer' | 'drop' | 'lose' | 'cut' | 'hang' | { late: number } | { status?: number; body: unknown }

export const hashPassword = (password: string) => scryptSync(password, 'demo', 32, { N: 1024 }).toString('base64')

export const passwordFits = (account: Account, password: unknown) =>
  timingSafeEqual(Buffer.from(hashPassword(String(password ?? ''))), Buffer.from(account.passwordHash))

export interface Platform {
  accounts: Account[]
  sessions: Map<string, Session>
  shops: Shop[]
  /** every call and its answer, oldest first */
  calls: LoggedCall[]
  /** stored files by their path under /attachment/, with the name that each had on the phone */
  files: Map<string, { type: string; bytes: Buffer; name: string }>
  /** text messages and mails that were sent, oldest first */
  outbox: { to: string; text: string }[]
  /** the open sockets of the app's users */
  clients: SocketClient[]
  /** codes with which the back office offers to sign in, and the account that has confirmed each */
  qrLogins: Map<string, Account['uid'] | undefined>
  /** has the next call of a route fail, hang or answer something else */
  next(route: string, fault: Fault): void
  openSession(uid?: number, shopId?: number, storeId?: number): Session
  handle(route: string, call: Omit<OpenCall, 'platform' | 'session'>): Promise<unknown>
}

/** A test's fault, carried to the server that knows how to drop or hold a connection. */
export class Interruption extends Error {
  constructor(readonly fault: Exclude<Fault, 'answer' | 'lose' | { late: number }>) {
    super('fault')
  }
}

/** Ends a person's sessions, or one of them: their ids answer nothing any more. */
export function endSessions(platform: Platform, which: (session: Session) => boolean) {
  for (const session of platform.sessions.values()) if (which(session)) platform.sessions.delete(session.id)
}
