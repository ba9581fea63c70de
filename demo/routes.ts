import type { IncomingHttpHeaders } from 'node:http'
import type { Order } from './order/order'
import type { Account, Platform, Session } from './sessions'
import type { Shop, Store } from './shop'
import type { SocketClient } from './socket'

/** Where the browser has the platform; a server in front tells whether it is reached over HTTPS. */
export const originOf = ({ host, 'x-forwarded-proto': scheme = 'http' }: IncomingHttpHeaders) => `${scheme}://${host}`

/** The query of a GET, the JSON body or the form fields of a POST. */
export type Params = Record<string, unknown>

export interface OpenCall {
  platform: Platform
  session: Session
  query: Params
  headers: IncomingHttpHeaders
  file?: { name: string; type: string; bytes: Buffer }
  /** the connection that a SOCKET request came on, and what its frame says of it */
  client?: SocketClient
  meta?: Record<string, string>
}

export interface Call extends OpenCall {
  account: Account
  shop: Shop
  /** the store that the session has entered */
  store?: Store
  /** those that may be seen here: a merchant's, a store's, or all */
  orders: Order[]
}

/** SOCKET stands for a request over one of the platform's sockets; its query is the frame's body. */
export type Path = `${'GET' | 'POST' | 'SOCKET'} /${string}`

/** What an endpoint answers beside `error` 0. */
export type Routes<C extends OpenCall = Call> = Record<Path, (call: C) => object | void>

/** One area of the platform: its records in every shop, and its endpoints. */
export interface Area {
  seed?: (shop: Shop, size: Size) => void
  routes?: Routes
  /** endpoints that work without sign-in */
  open?: Routes<OpenCall>
  /** endpoints that need an account and no shop */
  signedIn?: Routes<Omit<Call, 'shop' | 'orders'>>
}

/** Tests get a small shop that is quick to make, people and the bench a large one. */
export type Size = 'small' | 'large'

export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message)
  }
}

/** Ends the call as a real server would: a code and a text for the person. */
export function refuse(message: string, code = 1): never {
  throw new Refusal(message, code)
}

/** A file or a picture in place of a JSON reply. */
export class FileReply {
  constructor(
    readonly type: string,
    readonly content: string | Buffer,
  ) {}
}

export const text = (value: unknown) => (value == null ? '' : String(value))
export const number = (value: unknown, fallback = 0) =>
  Number.isFinite(Number(value)) && value !== '' && value != null ? Number(value) : fallback

export function find<T extends { id: number | string }>(list: T[], id: unknown, missing = '记录不存在或已被删除'): T {
  return list.find(one => String(one.id) === text(id)) ?? refuse(missing)
}

/** One page of a list, as most endpoints answer it. */
export function rows<T>(list: T[], query: Params) {
  const size = number(query.pagesize, 20)
  const start = (number(query.page, 1) - 1) * size
  return {
    list: list.slice(start, start + size),
    count: list.length,
    total: list.length,
    pageCount: Math.ceil(list.length / size),
  }
}
