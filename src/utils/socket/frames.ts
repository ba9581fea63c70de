import { textFromBase64 } from '@/utils/base64'
import { BufferBigEndian } from '@/utils/BufferBigEndian'
import { dropNulls } from '@/utils/flags'

/** The record that travels in both directions, as the UTF-8 bytes of its JSON text. */
export interface SocketFrame {
  seq: string
  mtype: number
  uri: string
  meta: string
  body_codec: number
  body: string
  xfer_pipe: unknown[]
}

/** The decoded meta of a received frame; an answer repeats the request's `msg_type` and `msg_id`. */
export type SocketMeta = Record<string, string> & { msg_type: string; msg_id: string }

export interface SocketMessage {
  body: Record<string, unknown>
  msg_type?: string
  uri_type?: 'command' | 'message'
  session_id?: string
  client_type?: number
  to_user?: number | string
  [field: string]: unknown
}

export interface SocketReplyError {
  code?: number
  message?: string
  reason?: string
  [field: string]: unknown
}

export interface ReceivedFrame {
  uri: string
  meta: SocketMeta
  /** the server refuses the login or a request */
  error?: SocketReplyError
  message?: SocketMessage
}

export const bodyCodec = { login: 115, json: 106 }

const errorKey = 'X-Reply-Error'

export function encodeFrame({ uri, meta = '', codec = bodyCodec.json, body }: FrameParts) {
  const frame: SocketFrame = {
    seq: '0',
    mtype: 1,
    uri,
    meta,
    body_codec: codec,
    body: JSON.stringify(body),
    xfer_pipe: [],
  }
  const buffer = new BufferBigEndian()
  buffer.pushStringWithUtf8(JSON.stringify(frame))
  return buffer.toUint8Array()
}

export interface FrameParts {
  uri: string
  meta?: string
  codec?: number
  body: object
}

function readMeta(text: string): SocketMeta {
  const pairs = text
    .split('&')
    .map(piece => piece.split('='))
    .filter(([key]) => key)
  return {
    msg_type: '',
    msg_id: '',
    ...Object.fromEntries(pairs.map(([key = '', value = '']) => [decodeURIComponent(key), decodeURIComponent(value)])),
  }
}

/** Line breaks inside of texts come as they are, which JSON does not allow; a chat text itself comes in Base64. */
function readMessage(coded: string): SocketMessage | undefined {
  if (!coded) return undefined
  const json = decodeURIComponent(coded).replaceAll('\r', '\\r').replaceAll('\n', '\\n')
  const message = JSON.parse(json) as SocketMessage | null
  if (!message) return undefined
  if (message.client_type) message.client_type = Number(message.client_type)
  const body = dropNulls({ ...message.body })
  if (message.msg_type === 'text' && body.text) body.text = textFromBase64(String(body.text))
  return { ...message, body }
}

/** Reads a received frame; throws when it is malformed. */
export function decodeFrame(bytes: Uint8Array): ReceivedFrame {
  const frame = JSON.parse(new TextDecoder().decode(bytes)) as SocketFrame
  const { uri, body } = frame
  const text = frame.meta || ''
  const meta = readMeta(text)
  const at = text.indexOf(errorKey)
  if (at >= 0) {
    const error = JSON.parse(decodeURIComponent(text.slice(at + errorKey.length + 1))) as SocketReplyError
    return { uri, meta, error }
  }
  return { uri, meta, message: uri === '/auth/verify' ? undefined : readMessage(body) }
}
