import type { ApiReply, RequestOptions, TransportFailure } from '@/utils/request'
import { hasRecord } from '../utils/flags'

/** What carries the calls. The demo shop reads the endpoints too, and has none. */
export interface Client {
  request(options: RequestOptions, toast?: boolean): Promise<ApiReply | TransportFailure>
  isQuiet(): boolean
  /** shows a text to the person */
  say(text: string): void
}
let client: Client
export const connect = (to: Client) => void (client = to)

/** Codes and amounts come as numbers or as texts, and stay what they came as. */
export type Scalar = string | number

/** Codes that the app answers in a way of its own; any other number but 0 is a plain failure. */
export type FailureCode = -820104 | -20000 | -10000 | -9999 | -3 | -2 | -1 | 1 | 820000 | 910000

export type Success<T> = { error: 0; message?: string } & T

/** A refusal by the server, or a transport failure, which has `msg` and `code` in place of `error`. */
export interface Failure {
  error?: FailureCode
  message?: string
  msg?: string
  code?: number
}

export type Reply<T> = Success<T> | Failure

/** A broken connection or a senseless answer: what was asked for may have been done or not. */
export const isLost = (reply: Reply<unknown>) => reply.error === undefined

/** Of an endpoint without parameters: no name is known, so that any is refused. */
type None = { none?: never }

/** One record. */
export type Of = { id: Scalar }

/** A part of a list. */
export type Paging = { page?: Scalar; pagesize?: Scalar }

/** A part of what is found in a list. */
export type Search = Paging & { keywords?: string }

/** What a list is narrowed down to. What is empty or missing stands for all. */
export type Filters<Name extends string> = Partial<Record<Name, Choice>>
type Choice = Scalar | undefined | Choice[]

/** The two ends of a span of time or of numbers. */
export type Span<Name extends string> = `${Name}[0]` | `${Name}[1]`

/** The names of all parameters, also where an endpoint takes one of several records. */
export type NameIn<P> = keyof P | (P extends unknown ? keyof P : never)

/**
 * What a function makes for an endpoint: all that it needs, and no name that it doesn't know. By itself the compiler
 * looks for surplus names only in what stands in a call. Names that only the running app knows are let through.
 */
export type Exactly<Made, P> = Made & NoInfer<P> & ([keyof Made] extends [NameIn<P>] ? unknown : Surplus<Made, P>)
type Surplus<Made, P> = string extends keyof Made ? unknown : Record<Exclude<keyof Made, NameIn<P>>, never>

export type Route = `${'GET' | 'POST'} /${string}`

/** One description of an endpoint for both sides: its address, what is sent and what is answered. */
export interface Endpoint<T extends object, P extends object> {
  readonly route: Route
  /** only for the compiler */
  readonly types?: (params: P) => T
}

/** Parameters may be left out where none is needed. */
type Given<P> = Partial<P> extends P ? [params?: P] : [params: P]

interface Call<T extends object, P extends object> extends Endpoint<T, P> {
  (...given: [...Given<P>, loud?: boolean, inShop?: number | string]): Promise<Reply<T>>
}

export interface EndpointOptions<T> {
  /** off for calls whose failure the caller shows or hides itself */
  toast?: boolean
  /** ms until an answer is given up, for a question that is repeated anyway */
  timeout?: number
  /** the lists of the reply, inner ones as "data.list": where one is missing it is empty */
  lists?: ((keyof T & string) | `${keyof T & string}.${string}`)[]
  /** the record that is asked for: a reply without it is a failure */
  about?: keyof T & string
}

/** A list with gaps in its numbering arrives as a record, and a record that holds nothing may be empty. */
function readList(record: Record<string, unknown>, [name = '', ...inner]: string[]) {
  const value = record[name]
  if (!inner.length) record[name] = Object.values(value ?? [])
  else if (value && typeof value === 'object') readList(value as Record<string, unknown>, inner)
}

function endpoint<T extends object, P extends object>(
  method: 'GET' | 'POST',
  url: `/${string}`,
  { toast = true, timeout, lists = [], about }: EndpointOptions<T>,
) {
  const call = async (params?: P, loud = toast, inShop?: number | string): Promise<Reply<T>> => {
    const { request, isQuiet, say } = client
    const speaks = loud && !isQuiet()
    const reply = (await request({ url, method, params, inShop, timeout }, loud)) as Reply<Record<string, unknown>>
    if (reply.error !== 0) return reply
    if (about && !hasRecord(reply[about])) {
      const message = '没有找到这条记录，可能已被删除'
      if (speaks) say(message)
      return { error: 1, message }
    }
    for (const path of lists) readList(reply, path.split('.'))
    return reply as Success<T>
  }
  return Object.assign(call, { route: `${method} ${url}` as Route })
}

/**
 * An endpoint as a function: the type of what it answers, then that of its parameters, if it takes any. A caller that
 * shows the failure of one call in a way of its own gives false after the parameters. Only the shop context names a shop.
 */
export function get<T extends object = object, P extends object = None>(
  url: `/${string}`,
  options: EndpointOptions<T> = {},
) {
  return endpoint<T, P>('GET', url, options) as object as Call<T, P>
}

export function post<T extends object = object, P extends object = None>(
  url: `/${string}`,
  options: EndpointOptions<T> = {},
) {
  return endpoint<T, P>('POST', url, options) as object as Call<T, P>
}

/** Sends a change whose repetition adds up. Only `useOnce` and the payments, which ask for their status, import it. */
export const sending = Symbol('sending')

/** A change that counts again each time it arrives: it can't be called, only given to `useOnce`. */
export interface Adds<T extends object, P extends object> extends Endpoint<T, P> {
  readonly [sending]: (params: P) => Promise<Reply<T>>
}

/** `adds` in place of `post` where a repetition adds up: money, stock, coupons, new records. */
export function adds<T extends object = object, P extends object = None>(
  url: `/${string}`,
  options: EndpointOptions<T> = {},
): Adds<T, P> {
  const send = endpoint<T, P>('POST', url, options)
  return { route: send.route, [sending]: params => send(params) }
}

/** Of a reply only what is needed, for readings that are kept. */
export async function extract<T, R extends object>(
  call: Promise<Reply<T>>,
  read: (reply: Success<T>) => R,
): Promise<Reply<R>> {
  const reply = await call
  return reply.error === 0 ? { error: 0, ...read(reply) } : reply
}

/** A page of a list. */
export interface Rows<T> {
  list: T[]
  count: number
}

/** Of an endpoint that answers a list. */
export const listed: EndpointOptions<{ list: unknown[] }> = { lists: ['list'] }
