import { request } from '@/utils/request'

/** Codes that the app answers in a way of its own; any other number but 0 is a plain failure. */
export type FailureCode = -20000 | -10000 | -9999 | -3 | -1 | 1 | 820000 | 910000

export type Success<T> = { error: 0; message?: string } & T

/** A refusal by the server, or a transport failure, which has `msg` and `code` in place of `error`. */
export interface Failure {
  error?: FailureCode
  message?: string
  msg?: string
  code?: number
}

export type Reply<T> = Success<T> | Failure

type Query = Record<string, unknown>

export interface EndpointOptions {
  /** off for calls whose failure the caller shows or hides itself */
  toast?: boolean
}

function endpoint<T, P extends object>(method: 'GET' | 'POST', url: string, { toast = true }: EndpointOptions) {
  return (params?: P, loud = toast, inShop?: number | string) =>
    request({ url, method, params, inShop }, loud) as Promise<Reply<T>>
}

/**
 * An endpoint as a function: the type of what it answers, then that of its parameters. A caller that shows the
 * failure of one call in a way of its own gives false after the parameters. Only the shop context names a shop.
 */
export function get<T = object, P extends object = Query>(url: string, options: EndpointOptions = {}) {
  return endpoint<T, P>('GET', url, options)
}

export function post<T = object, P extends object = Query>(url: string, options: EndpointOptions = {}) {
  return endpoint<T, P>('POST', url, options)
}

/** A page of a list. */
export interface Rows<T> {
  list: T[]
  count: number
}
