import { chatSide } from '@/api/customer'
import type { ChatMessage, ChatSession } from '@/api/customer'
import { previewOf } from '@/components/customer/messages'
import { tickWaiting } from '@/components/customer/waiting'
import { isOne, sameId } from '@/utils/flags'
import type { SocketMessage } from '@/utils/socket/frames'

/** Who wrote last stands on top. */
const sorted = (rows: ChatSession[]) =>
  [...rows].sort((a, b) => Number(b.last_message_time ?? 0) - Number(a.last_message_time ?? 0))

/**
 * The sessions as the server had them when it was asked. One that is known keeps what was changed here, such as the
 * mark that it has been read, unless messages have arrived without the list's knowledge. `heard` are the sessions that
 * were written to meanwhile: of them the page knows more.
 */
export function mergeCurrentSessions(
  current: ChatSession[],
  received: ChatSession[],
  heard = new Set<string>(),
): ChatSession[] {
  const isHeard = ({ id }: ChatSession) => heard.has(String(id))
  const begun = current.filter(row => isHeard(row) && !received.some(session => sameId(session.id, row.id)))
  const rows = received.map(session => {
    const known = current.find(row => sameId(row.id, session.id))
    if (!known) return { ...session, list_time: '' }
    if (isHeard(known)) return known
    const { message, count, is_online = known.is_online, last_time, last_message_time } = session
    const missed = Number(last_message_time) > Number(known.last_message_time)
    return { ...known, message, count, is_online, ...(missed && { last_time, last_message_time }) }
  })
  const place = (row: ChatSession) => {
    const at = current.findIndex(known => sameId(known.id, row.id))
    return at < 0 ? current.length : at
  }
  return sorted(tickWaiting([...rows, ...begun].sort((a, b) => place(a) - place(b))))
}

export const unreadOf = (rows: ChatSession[]) => rows.reduce((sum, { count }) => sum + Number(count || 0), 0)

const answered = { last_time: '', list_time: '', is_timeout_remind: 0, count: 0 } as const

/** The session was opened: nothing in it is unread or waits. */
export const markRead = (rows: ChatSession[], id: string) =>
  rows.map(row => (sameId(row.id, id) ? { ...row, ...answered } : row))

/** A message of a session, in the list of sessions. Only a member's one can begin a row: it says whose it is. */
export function receiveMessage(rows: ChatSession[], message: ChatMessage): ChatSession[] {
  const { session_id, create_time, nickname = '', avatar, from, channel, from_user = '' } = message
  const fromMember = message.client_type === chatSide.member
  const fresh = { message: previewOf(message), last_message_time: create_time }
  if (rows.some(row => sameId(row.id, session_id)))
    return sorted(
      rows.map(row => {
        if (!sameId(row.id, session_id)) return row
        if (!fromMember) return { ...row, ...fresh, ...answered }
        return { ...row, ...fresh, last_time: row.last_time || create_time, count: Number(row.count || 0) + 1 }
      }),
    )
  if (!fromMember) return rows
  const session: ChatSession = {
    ...{ id: session_id, member_id: from_user, nickname, avatar, from, channel },
    ...{ ...fresh, count: 1, last_time: create_time, list_time: '1s' },
    ...{ is_end: 0, is_online: 1, is_timeout_remind: 0 },
  }
  return sorted([...rows, session])
}

const presence: Record<string, 0 | 1> = { online: 1, offline: 0 }
const reloading = ['pass_session', 'refresh_sessions', 'stop_session', 'withdraw_message']

/** What the server tells the agent changes the list, or asks for a new one. */
export function applyPushedMessage(rows: ChatSession[], item: SocketMessage): { rows: ChatSession[]; reload: boolean } {
  const { uri_type, msg_type = '', body } = item
  if (uri_type === 'message') {
    const next = receiveMessage(rows, item as unknown as ChatMessage)
    return { rows: next, reload: next === rows }
  }
  const is_online = presence[msg_type]
  if (is_online === undefined) return { rows, reload: reloading.includes(msg_type) }
  const ids = [body.session_ids ?? []].flat()
  const moved = rows.map(row => (ids.some(id => sameId(id, row.id)) ? { ...row, is_online } : row))
  return { rows: moved, reload: false }
}

/** An agent's computer: any client that isn't this app. */
export const isOnPc = (channels: string[]) => channels.some(channel => !channel.includes('assistant'))

/** How far a row has moved to the left under the finger, and where it rests: the button behind it has its room. */
export const swipeWidth = 98
export const swipeOffset = (distance: number) => (distance > 20 ? Math.min(distance, swipeWidth) : 0)
export const swipeRest = (distance: number) => (distance > swipeWidth / 2 ? swipeWidth : 0)

export const hasLeft = (session: ChatSession) => session.is_online !== undefined && !isOne(session.is_online)
