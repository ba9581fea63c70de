import type { EventEmitter } from 'node:events'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import type { RawData, WebSocket } from 'ws'
import { Interruption } from './sessions'
import type { LoggedCall, Platform, Session } from './sessions'

/** The chat's address holds the ticket of a signed-in session. */
const addresses = /^\/websocket(?:_(livestream|live))?(?:\/([\w-]+))?_json$/

/** A message that the platform sends of its own accord. */
export interface Push {
  uri_type?: 'command' | 'message'
  msg_type: string
  body?: Record<string, unknown>
  [field: string]: unknown
}

/** Bytes of a frame; whoever sends more is cut off. */
const longest = 1 << 20

type Kind = 'customer' | 'live' | 'livestream'

/** What travels in Base64 of a text message. */
const coveredFields: Record<Kind, string[]> = { customer: ['text'], livestream: ['name', 'content'], live: [] }

function sealed(record: Push, kind: Kind): Push {
  if (record.msg_type !== 'text') return record
  const covered = coveredFields[kind].map(field => [
    field,
    Buffer.from(String(record.body?.[field] ?? '')).toString('base64'),
  ])
  return { ...record, body: { ...record.body, ...Object.fromEntries(covered) } }
}

const coded = (fields: object) =>
  Object.entries(fields)
    .map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`)
    .join('&')

/** One open socket of the app. */
export class SocketClient {
  /** who has logged in on it, and to which shop; the app may have gone on to another since */
  session?: Session
  /** tells one person's devices apart */
  clientSessionId = ''
  roomId = 0
  /** its requests, oldest first */
  readonly calls: LoggedCall[] = []

  constructor(
    readonly kind: Kind,
    readonly ticket: string,
    private readonly socket: WebSocket,
  ) {}

  send(uri: string, meta: object, record?: object) {
    const body = record ? encodeURIComponent(JSON.stringify(record)) : ''
    const frame = { seq: '0', mtype: 1, uri, meta: coded(meta), body_codec: 106, body, xfer_pipe: [] }
    this.sendBytes(JSON.stringify(frame))
  }

  sendBytes(text: string) {
    this.socket.send(Buffer.from(text))
  }

  push(record: Push) {
    this.send('/push', {}, sealed({ uri_type: 'command', body: {}, ...record }, this.kind))
  }

  drop() {
    this.socket.terminate()
  }
}

interface Request {
  uri: string
  meta: string
  body: string
}

async function answer(platform: Platform, client: SocketClient, data: RawData) {
  const { uri, meta, body } = JSON.parse(String(data)) as Request
  // written as it is, without any coding
  const told = Object.fromEntries(meta.split('&').map(piece => [piece.split('=')[0], piece.replace(/^.*?=/, '')]))
  const { msg_type = '', msg_id = '' } = told
  const call = {
    meta: told,
    query: JSON.parse(body) as Record<string, unknown>,
    headers: { 'session-id': client.session?.id },
    client,
  }
  const reply = await platform.handle(`SOCKET ${uri}`, call).catch((error: unknown) => {
    if (!(error instanceof Interruption)) throw error
    if (error.fault === 'drop') client.drop()
    return typeof error.fault === 'string' ? undefined : error.fault.body
  })
  if (!reply || uri === '/heartbeat') return
  const { error, message, record, ...fields } = reply as Record<string, unknown> & { record?: Push }
  if (error) {
    const refusal = JSON.stringify({ code: error, message, reason: '' })
    client.send(uri, { msg_type, msg_id, 'X-Reply-Error': refusal })
  } else if (uri === '/auth/verify') client.send(uri, {})
  else {
    const answered = record ? sealed(record, client.kind) : { msg_type, uri_type: 'command', body: fields }
    client.send(uri, { msg_type, msg_id }, answered)
  }
}

/** Opens the platform's sockets on the server that also serves its endpoints; answers what closes them. */
export function serveSockets(server: EventEmitter, platform: Platform) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: longest })
  const take = (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    // any page of the same browser may name any address
    const found = addresses.exec((request.url ?? '').split('?')[0]!)
    if (!found) return
    sockets.handleUpgrade(request, stream, head, socket => {
      const client = new SocketClient((found[1] as Kind | undefined) ?? 'customer', found[2] ?? '', socket)
      platform.clients.push(client)
      socket.on('message', data => answer(platform, client, data).catch(console.error))
      // a frame that is no frame, or too large, ends its own connection only
      socket.on('error', error => console.error('socket', error.message))
      socket.on('close', () => platform.clients.splice(platform.clients.indexOf(client), 1))
    })
  }
  server.on('upgrade', take)
  return () => {
    server.off('upgrade', take)
    platform.clients.forEach(client => client.drop())
  }
}
