import { onAppHide } from '@/platform/app'
import { connect } from '@/platform/socket'
import type { Socket } from '@/platform/socket'
import { getGlobalStore } from '@/store'
import { isOn } from '@/utils/flags'
import { hostList } from '@/utils/host'
import { bodyCodec, decodeFrame, encodeFrame } from './frames'
import type { ReceivedFrame, SocketMessage, SocketMeta, SocketReplyError } from './frames'
import { takeOver } from './handlers'
import type { LastingHandlers, SocketClose, SocketHandlers } from './handlers'

export const CUSTOMER = 'customer'
export const LIVE = 'live'
export const LIVESTREAM = 'livestream'
export type SocketKind = typeof CUSTOMER | typeof LIVE | typeof LIVESTREAM

export interface SocketOptions extends SocketHandlers {
  /** the user who logs in */
  id?: number | string
  type?: number | string
  shopId?: number | string
  socketType?: SocketKind
  roomId?: number | string
}

export interface SocketRequest {
  /** the name of a chat command, or a whole path */
  uri: string
  uriType?: 'command' | 'message'
  msgType?: string
  clientType?: number
  meta?: string
  sessionId?: string
  body?: object
}

interface Callbacks {
  success?: (message: SocketMessage, meta: SocketMeta) => void
  error?: (error: SocketReplyError, meta: SocketMeta) => void
  /** the connection is down or ends before the answer */
  lost?: () => void
}

interface Connection {
  socket: Socket
  heartbeat?: ReturnType<typeof setInterval>
  /** the server has refused the login, so the next `init` connects anew */
  refused?: boolean
  /** requests without an answer, by message type and id */
  callbacks: Map<string, Callbacks>
}

const noSession = '0'.repeat(24)
/** Bytes of a frame that a phone still reads without standing still. */
const longest = 1 << 20
const integer = (value: unknown) => parseInt(String(value), 10)

function addressOf(kind: SocketKind) {
  const { customerSettings, liveSettings } = getGlobalStore()
  const own = kind === CUSTOMER ? customerSettings.websocket_url : liveSettings.live_websocket
  const { chat: chatUrl, live: liveUrl, livestream: livestreamUrl } = hostList.production
  const address = String(own || { customer: chatUrl, live: liveUrl, livestream: livestreamUrl }[kind])
  return address.endsWith('_json') ? address : `${address}_json`
}

/**
 * The app's one socket client: a connection and a set of handlers for the customer-service chat, and for each kind of
 * live room. It never reconnects by itself.
 */
export class CustomerSocket {
  /** the kind of the last opened room: what is no chat command goes there */
  socketType: SocketKind = CUSTOMER
  /** the chat session that requests are about */
  sessionId = ''
  /** tells this run of the app from the agent's other clients */
  clientSessionId = ''
  /** how the members of the sessions that were opened write */
  readonly origins = new Map<string, { from?: string; channel?: string }>()

  private connections = new Map<SocketKind, Connection>()
  private handlers: Record<SocketKind, SocketHandlers> = { customer: {}, live: {}, livestream: {} }
  private lastId = 0

  /** The chat is connected, or on its way there. */
  get isChatting() {
    const chat = this.connections.get(CUSTOMER)
    return !!chat && !chat.refused
  }

  /** Logs in on a socket of this kind; an open one only gets the new handlers. */
  init({ id = 0, type = '', shopId = 0, socketType: kind = CUSTOMER, roomId, ...handlers }: SocketOptions) {
    takeOver(this.handlers[kind], handlers)
    if (kind !== CUSTOMER) this.socketType = kind
    const known = this.connections.get(kind)
    if (known?.socket.isOpen && !known.refused) return
    this.drop(kind)

    const person = { type, id: integer(id), shop_id: integer(shopId) }
    const connection: Connection = {
      callbacks: new Map(),
      socket: connect(addressOf(kind), {
        onOpen: () => {
          this.handlers[kind].onSocketOpen?.()
          this.login(connection, person, roomId)
        },
        onMessage: bytes => this.receive(kind, connection, bytes),
        onClose: () => {
          this.drop(kind)
          this.reportClose(kind)
        },
        onError: error => {
          console.error('WebSocket连接打开失败，请检查！', error)
          this.handlers[kind].onSocketError?.(error)
          this.handlers[kind].onSocketErrorNav?.(error)
        },
      }),
    }
    this.connections.set(kind, connection)
  }

  /** Hands the chat over to another page. */
  setEvents(handlers: SocketHandlers) {
    takeOver(this.handlers[CUSTOMER], handlers)
  }

  /** Adds the tab bar's handlers and leaves the page its own. */
  setLastingEvents(handlers: LastingHandlers) {
    Object.assign(this.handlers[CUSTOMER], handlers)
  }

  /** Sends a request; without an open connection nothing goes out. */
  request(
    options: SocketRequest,
    success?: Callbacks['success'],
    error?: Callbacks['error'],
    lost?: Callbacks['lost'],
  ) {
    const { uri, uriType = 'command', clientType = 1, meta = '', sessionId = this.sessionId, body = {} } = options
    const path = uri.startsWith('/') ? uri : `/service/${uri}`
    const connection = this.connections.get(path.startsWith('/service/') ? CUSTOMER : this.socketType)
    if (!connection?.socket.isOpen) return lost?.()

    const msgType = options.msgType || uri
    const { from = '', channel = '' } = this.origins.get(sessionId) ?? {}
    const id = (this.lastId = Math.max(Date.now(), this.lastId + 1))
    const fields = [
      `msg_type=${msgType}`,
      `uri_type=${uriType}`,
      `client_type=${clientType}`,
      `session_id=${sessionId}`,
      `from=${from}`,
      `channel=${channel}`,
      `client_session_id=${this.clientSessionId}`,
      `msg_id=${id}`,
    ]
    connection.callbacks.set(msgType + id, { success, error, lost })
    const own = meta.includes('=') ? `${meta}&` : meta
    connection.socket.send(encodeFrame({ uri: path, meta: own + fields.join('&'), body }))
  }

  /**
   * Ends the connection of one kind, or all of them. The chat's users hear of it and connect again; a live room's
   * console closed it itself.
   */
  close(only?: SocketKind) {
    const ending = [...this.connections.keys()].filter(kind => !only || kind === only)
    ending.forEach(kind => this.drop(kind))
    if (ending.includes(CUSTOMER)) this.reportClose(CUSTOMER)
  }

  /** Forgets the person who has signed out: no handler of theirs hears of the end. */
  reset() {
    this.handlers = { customer: {}, live: {}, livestream: {} }
    this.close()
    this.origins.clear()
    Object.assign(this, { socketType: CUSTOMER, sessionId: '' })
  }

  private drop(kind: SocketKind) {
    const connection = this.connections.get(kind)
    clearInterval(connection?.heartbeat)
    connection?.socket.close()
    this.connections.delete(kind)
    connection?.callbacks.forEach(({ lost }) => lost?.())
  }

  private reportClose(kind: SocketKind, close: SocketClose = {}) {
    const { onSocketClose, onSocketCloseNav } = this.handlers[kind]
    ;(onSocketClose ?? onSocketCloseNav)?.(close)
  }

  private login(connection: Connection, person: object, roomId: SocketOptions['roomId']) {
    this.clientSessionId ||= `assistant::${Date.now()}`
    const inRoom = isOn(roomId)
    const body = {
      ...person,
      session_id: inRoom ? getGlobalStore().sessionId : this.clientSessionId,
      channel: 'assistant',
      room_id: inRoom ? integer(roomId) : 0,
    }
    connection.socket.send(encodeFrame({ uri: '/auth/verify', codec: bodyCodec.login, body }))
    connection.heartbeat = setInterval(() => {
      const alive = { ...person, session_id: this.clientSessionId }
      if (!connection.socket.isOpen) clearInterval(connection.heartbeat)
      else connection.socket.send(encodeFrame({ uri: '/heartbeat', body: alive }))
    }, 30000)
  }

  private receive(kind: SocketKind, connection: Connection, bytes: Uint8Array) {
    let frame: ReceivedFrame
    try {
      if (bytes.length > longest) throw new Error('too long')
      frame = decodeFrame(bytes)
    } catch {
      return console.warn('a malformed socket message was dropped')
    }
    const { uri, meta, error, message } = frame
    const handlers = this.handlers[kind]
    const key = meta.msg_type + meta.msg_id
    const callbacks = connection.callbacks.get(key)
    connection.callbacks.delete(key)

    if (uri === '/auth/verify') {
      connection.refused = !!error
      if (error && handlers.onReceiveErrorNav) return handlers.onReceiveErrorNav(error)
      if (!error) {
        handlers.onLogin?.()
        return handlers.onLoginNav?.()
      }
    }
    if (error) {
      handlers.onReceiveError?.(error.code, error.message ?? '', error.reason ?? '')
      return callbacks?.error?.(error, meta)
    }
    if (!message) return

    const failed = isOn(message.body.error)
    if (failed) {
      handlers.onReceiveError?.(message.body.error, String(message.body.message ?? ''), '')
      callbacks?.error?.(message.body, meta)
    }
    if (message.session_id && message.session_id !== noSession) this.sessionId = message.session_id
    handlers.onReceive?.(message, meta)
    handlers.onReceiveNav?.(message, meta)
    if (!failed) callbacks?.success?.(message, meta)
    if (message.uri_type === 'command' && message.msg_type === 'repeat_login')
      this.reportClose(kind, { msg_type: 'repeat_login' })
  }
}

export const customerSocket = new CustomerSocket()

/** In the background an agent counts as away. */
onAppHide(() => {
  const store = getGlobalStore()
  if (!store.serverConnected) return
  customerSocket.close(CUSTOMER)
  store.serverConnected = false
})
