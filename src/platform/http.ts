import { createChannel } from './channel'
import { shell } from './shell'

/** Nobody waits any longer: the calls under way end without an answer. */
export const givenUp = createChannel()

/** What the phone does can't be ended from here: it goes on, but nobody has to wait for it. */
export function unlessGivenUp<T>(step: Promise<T>): Promise<T> {
  let stopListening = () => {}
  const stopped = new Promise<never>((_, reject) => {
    stopListening = givenUp.once(() => reject(new Error('given up')))
  })
  return Promise.race([step, stopped]).finally(stopListening)
}

export interface HttpCall {
  url: string
  method?: 'GET' | 'POST'
  headers?: Record<string, string>
  /** the query of a GET, the JSON body of a POST or a form with files */
  data?: object
  timeout?: number
}

export interface HttpReply {
  statusCode: number
  headers: Record<string, string>
  /** the parsed JSON, or the text where it is none */
  data: unknown
}

/** Headers that a browser does not let a page set. */
const reserved = /^cookie$/i

function queryText(data: object) {
  return Object.entries(data)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(
      ([key, value]) =>
        `${encodeURIComponent(key)}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))}`,
    )
    .join('&')
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Sends a request under a time limit; any HTTP status is a reply, an Error means that none came. */
export async function send(url: string, options: RequestInit, timeout: number): Promise<HttpReply> {
  const limit = new AbortController()
  const timer = setTimeout(() => limit.abort('timeout'), timeout)
  const stopListening = givenUp.once(() => limit.abort('given up'))
  try {
    const response = await fetch(url, { ...options, signal: limit.signal })
    return {
      statusCode: response.status,
      headers: Object.fromEntries(response.headers),
      data: parse(await response.text()),
    }
  } catch (error) {
    throw limit.signal.aborted
      ? new Error(String(limit.signal.reason))
      : new Error(error instanceof TypeError ? 'Network Error' : String(error))
  } finally {
    clearTimeout(timer)
    stopListening()
  }
}

export function http({ url, method = 'GET', headers = {}, data = {}, timeout = 60000 }: HttpCall): Promise<HttpReply> {
  if (shell.http) return unlessGivenUp(shell.http({ url, method, headers, data, timeout }))
  const query = method === 'GET' ? queryText(data) : ''
  return send(
    query ? url + (url.includes('?') ? '&' : '?') + query : url,
    {
      method,
      headers: Object.fromEntries(Object.entries(headers).filter(([name]) => !reserved.test(name))),
      // with a cache the browser holds a repeated call back while the first one has no answer
      cache: 'no-store',
      body: method === 'GET' ? undefined : data instanceof FormData ? data : JSON.stringify(data),
    },
    timeout,
  )
}
