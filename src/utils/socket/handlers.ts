import type { SocketMessage, SocketMeta, SocketReplyError } from './frames'

/** The connection ended, or the server tells of a login elsewhere, which leaves the connection open. */
export interface SocketClose {
  msg_type?: 'repeat_login'
}

/** Of the tab bar: they stay while the pages that use the socket come and go. */
export interface LastingHandlers {
  onLoginNav?: () => void
  onReceiveNav?: (message: SocketMessage, meta: SocketMeta) => void
  /** only while no page handles the close */
  onSocketCloseNav?: (close: SocketClose) => void
  onSocketErrorNav?: (error: unknown) => void
  onReceiveErrorNav?: (error: SocketReplyError) => void
}

/** Of the page that uses the socket at the moment. */
export interface SocketHandlers extends LastingHandlers {
  onSocketOpen?: () => void
  onSocketClose?: (close: SocketClose) => void
  onSocketError?: (error: unknown) => void
  onReceiveError?: (code: unknown, message: string, reason: string) => void
  onReceive?: (message: SocketMessage, meta: SocketMeta) => void
  onLogin?: () => void
}

const replaced = ['onSocketOpen', 'onSocketClose', 'onSocketError', 'onReceiveError', 'onLogin'] as const

/** The next user's handlers take over: those of the page before end, whether or not there are new ones. */
export function takeOver(known: SocketHandlers, handlers: SocketHandlers) {
  for (const name of replaced) delete known[name]
  Object.assign(known, Object.fromEntries(Object.entries(handlers).filter(([, handler]) => handler)))
}
