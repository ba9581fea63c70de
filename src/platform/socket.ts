export interface SocketEvents {
  onOpen(): void
  onMessage(bytes: Uint8Array): void
  /** once, for a connection that ended or never came about; not after the app's own `close` */
  onClose(): void
  onError(error: unknown): void
}

export interface Socket {
  readonly isOpen: boolean
  send(bytes: Uint8Array<ArrayBuffer>): void
  close(): void
}

/** Opens a WebSocket for binary messages. */
export function connect(url: string, events: SocketEvents, timeout = 60000): Socket {
  let socket: WebSocket | undefined
  let over = false

  function close() {
    over = true
    clearTimeout(limit)
    socket?.close()
  }

  /** An event that comes after the end is nobody's business any more. */
  const live =
    <A extends unknown[]>(listener: (...args: A) => void) =>
    (...args: A) => {
      if (!over) listener(...args)
    }

  const ended = live(() => {
    close()
    events.onClose()
  })
  const failed = live((error: unknown) => {
    events.onError(error)
    ended()
  })

  const limit = setTimeout(failed, timeout, new Error('timeout'))
  try {
    socket = new WebSocket(url)
    socket.binaryType = 'arraybuffer'
    socket.onopen = live(() => {
      clearTimeout(limit)
      events.onOpen()
    })
    socket.onmessage = live(({ data }: MessageEvent<ArrayBuffer | string>) =>
      events.onMessage(typeof data === 'string' ? new TextEncoder().encode(data) : new Uint8Array(data)),
    )
    socket.onerror = failed
    socket.onclose = ended
  } catch (error) {
    setTimeout(failed, 0, error)
  }

  return {
    get isOpen() {
      return !over && socket?.readyState === WebSocket.OPEN
    },
    send: bytes => socket?.send(bytes),
    close,
  }
}
