import type { IncomingHttpHeaders } from 'node:http'
import type { Endpoint, NameIn } from '../src/api/endpoint'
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
type Path = `${'GET' | 'POST' | 'SOCKET'} /${string}`

/** An endpoint, and what it answers beside `error` 0. */
export interface Answer<C extends OpenCall = Call> {
  path: Path
  answer: (call: C) => object | void
}
export type Routes<C extends OpenCall = Call> = Answer<C>[]

/** Where the app reads nothing of a reply there may be none. */
type Payload<T> = object extends T ? object | void : T
/** What the app sends: its names are known, and under each may come anything. */
type Sent<P> = { [Name in NameIn<P>]?: unknown }

/** Answers an endpoint of the app: the compiler compares address, parameters and reply with what the app expects. */
export const answers = <T extends object, P extends object, C extends OpenCall = Call>(
  { route }: Endpoint<T, P>,
  answer: (call: Omit<C, 'query'> & { query: Sent<P> }) => Payload<T>,
): Answer<C> => ({ path: route, answer: answer as Answer<C>['answer'] })

/** Answers what the app has no endpoint for: sockets, pages, uploads. */
export const answersAt = <C extends OpenCall = Call>(path: Path, answer: Answer<C>['answer']): Answer<C> => ({
  path,
  answer,
})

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
    readonly fields: object = {},
  ) {
    super(message)
  }
}

/** Ends the call as a real server would: a code and a text for the person, and what else the app reads of it. */
export function refuse(message: string, code = 1, fields?: object): never {
  throw new Refusal(message, code, fields)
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
