import { reactive } from 'vue'
import { chatSide, customerSendWechatMessage } from '@/api/customer'
import type { ChatMessage } from '@/api/customer'
import { createChannel } from '@/platform/channel'
import { ApiStatus, sessionEnded } from '@/utils/request'
import { askChat } from './commands'
import type { ChatTarget } from './commands'
import { faceTokensToWechat } from './faces'
import { isStored, isTwin } from './messages'
import type { ChatRow } from './messages'

/**
 * What an agent has written in a session and its member doesn't have yet. It outlives the chat's page: what is on its
 * way arrives all the same, and what did not stands there with its mark when the session is opened again.
 */
export interface Outbox {
  /** sent, in this order */
  rows: ChatRow[]
  /** stored messages of this client that are accounted for: any other one is a row whose answer was lost */
  known: Set<string>
  /** the latest message has left, or never will */
  turn: Promise<unknown>
}

/** The server has stored a message of this client, by its session. */
export const messageStored = createChannel<string>()

const boxes = reactive(new Map<string, Outbox>())
/** What was typed for a member and not sent, by the member: it goes on in the next session when this one ends. */
export const drafts = reactive(new Map<string, string>())
sessionEnded.on(() => [boxes, drafts].forEach(all => all.clear()))

export function outboxOf(session: string): Outbox {
  if (!boxes.has(session)) boxes.set(session, { rows: [], known: new Set(), turn: Promise.resolve() })
  return boxes.get(session)!
}

/** Something that was written there has not arrived. */
export const hasUnsent = (session: string) =>
  !!boxes.get(session)?.rows.some(row => row.state === 'failed' && !row.withdrawn)

export const targetOf = ({ session_id, to_user }: ChatRow): ChatTarget => ({ session: session_id, member: to_user })

/** Takes a delivered or abandoned message out of the outbox. */
export function settle(row: ChatRow) {
  delete row.state
  const box = outboxOf(row.session_id)
  box.rows = box.rows.filter(one => one !== row)
}

/** Repeats a stored message through the WeChat official account. Until that is known to have worked it bears a mark. */
export async function mirror(row: ChatRow) {
  row.state = 'sending'
  const text = row.msg_type === 'text' ? faceTokensToWechat(String(row.body.text)) : undefined
  const { error } = await customerSendWechatMessage({ message_id: row.id, ...(text !== undefined && { text }) })
  if (error === 0) return settle(row)
  row.state = 'failed'
  row.isUnsure = error === undefined || error === ApiStatus.LEFT
}

/** The server has stored a message. `isWechat`: the member reads it in WeChat. */
export async function arrive(row: ChatRow, { id, create_time }: ChatMessage, isWechat: boolean) {
  if (isStored(row)) return
  outboxOf(row.session_id).known.add(String(id))
  // the phone's clock may be wrong
  Object.assign(row, { id: String(id), create_time: create_time ?? row.create_time })
  delete row.file
  messageStored.emit(row.session_id)
  if (row.withdrawn) {
    settle(row)
    await askChat('withdraw_message', { message_id: row.id }, targetOf(row))
  } else if (row.isMirrored || isWechat) await mirror(row)
  else settle(row)
}

/**
 * The latest messages of a session as the server has stored them, as rows: one whose answer was lost is the row that
 * waited for it. What was taken back meanwhile is not among them.
 */
export function recognise(session: string, stored: ChatMessage[]): ChatRow[] {
  const box = outboxOf(session)
  const rows = stored.flatMap((message): ChatRow[] => {
    if (message.client_type !== chatSide.staff || box.known.has(String(message.id))) return [message]
    box.known.add(String(message.id))
    const row = box.rows.find(one => !isStored(one) && isTwin(one, message))
    if (!row) return [message]
    void arrive(row, message, message.from === 'wechat_message')
    return row.withdrawn ? [] : [row]
  })
  // what was taken back and has not arrived by now never will
  box.rows = box.rows.filter(row => !row.withdrawn || row.state === 'sending')
  return rows
}
