// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { ChatMessage, ChatSession } from '@/api/customer'
import { applyPushedMessage, mergeCurrentSessions, receiveMessage, swipeOffset, swipeRest, unreadOf } from './sessions'

/**
 * A neutral row: nothing unread, nobody waiting, last written to at 10. Each test names only the
 * fields it is about.
 */
const session = (id: string, fields: Partial<ChatSession> = {}): ChatSession => ({
  id,
  member_id: 1,
  nickname: id,
  count: 0,
  message: '',
  last_time: '',
  last_message_time: 10,
  is_online: 1,
  ...fields,
})
/**
 * Counts as a member's message unless `client_type` is 1, which makes it the agent's answer.
 */
const says = (text: string, create_time: number, fields: Partial<ChatMessage> = {}): ChatMessage => ({
  id: `m${create_time}`,
  session_id: 'A',
  msg_type: 'text',
  client_type: 2,
  create_time,
  body: { text },
  ...fields,
})

test('a known session keeps what was changed here, others come and go', () => {
  const current = [session('A'), session('B'), session('C', { nickname: '小满', last_message_time: 30 })]
  const received = [session('C', { count: 2, message: '在吗', last_message_time: 30 }), session('D', { count: 1 })]
  // B is gone because the server no longer lists it and nothing was heard from it. C keeps its
  // nickname 小满 though the received row says C, but takes the new count and message.
  const rows = mergeCurrentSessions(current, received)
  expect(rows.map(row => [row.id, row.nickname, row.count, row.message])).toEqual([
    ['C', '小满', 2, '在吗'],
    ['D', 'D', 1, ''],
  ])
  expect(unreadOf(rows)).toBe(3)
})

test('messages that came while the line was down bring their waiting time and place', () => {
  const current = [session('A', { last_message_time: 20 }), session('B')]
  const received = [session('A', { last_message_time: 20 }), session('B', { last_message_time: 40, last_time: 35 })]
  // B's 40 is later than the 10 known here, so it takes over 35 as its waiting time and rises. A's
  // 20 equals what is known, so its `last_time` stays empty.
  expect(mergeCurrentSessions(current, received).map(row => [row.id, row.last_time])).toEqual([
    ['B', 35],
    ['A', ''],
  ])
})

test('what was written while the list was on its way is not forgotten', () => {
  const current = [session('A', { count: 2, message: '很急', last_message_time: 20 }), session('N', { count: 1 })]
  const received = [session('A', { count: 1, message: '在吗', last_message_time: 20 }), session('B')]
  // A was heard, so its row here wins whole and the older count of 1 is ignored. N is kept though
  // the answer lacks it. N and B tie at 10, and N goes first because it already had a place in the
  // list.
  const rows = mergeCurrentSessions(current, received, new Set(['A', 'N']))
  expect(rows.map(row => [row.id, row.message, row.count])).toEqual([
    ['A', '很急', 2],
    ['N', '', 1],
    ['B', '', 0],
  ])
})

test('the first unanswered message counts the waiting, an answer ends it', () => {
  let rows = [session('B', { last_message_time: 50 }), session('A')]
  rows = receiveMessage(rows, says('在吗', 60))
  // The second message raises the count and `last_message_time`, but the waiting still runs from
  // 60.
  rows = receiveMessage(rows, says('?', 70, { msg_type: 'image', body: { image: 'a.png' } }))
  expect(rows[0]).toMatchObject({ id: 'A', count: 2, last_time: 60, last_message_time: 70, message: '[图片]' })
  rows = receiveMessage(rows, says('在的', 80, { client_type: 1 }))
  expect(rows[0]).toMatchObject({ id: 'A', count: 0, last_time: '', message: '在的' })
})

test('who is not in the list yet joins it', () => {
  const [row] = receiveMessage([], says('你好', 5, { session_id: 'N', from_user: 9, nickname: '晚风' }))
  expect(row).toMatchObject({ id: 'N', member_id: 9, nickname: '晚风', count: 1, list_time: '1s', message: '你好' })
  // An agent's own message can't begin a row, so the same array comes back, and that identity is
  // what asks for a reload.
  const own = { uri_type: 'message', ...says('您好', 5, { session_id: 'N', client_type: 1 }) } as const
  expect(applyPushedMessage([], own)).toEqual({ rows: [], reload: true })
})

test('members leave and return, and other news ask for the list anew', () => {
  const push = (msg_type: string, body = {}) =>
    applyPushedMessage([session('A'), session('B')], { uri_type: 'command', msg_type, body })
  expect(push('offline', { session_ids: ['B'] }).rows.map(row => row.is_online)).toEqual([1, 0])
  // Here `offline` names no sessions: it changes no row and still needs no reload.
  expect(['pass_session', 'stop_session', 'typing', 'offline'].map(name => push(name).reload)).toEqual([
    true,
    true,
    false,
    false,
  ])
})

// Both limits are strict: 20 doesn't move the row yet, and 49, half of 98, falls back. From 98 on
// the row stops following the finger.
test.each([
  [20, 0, 0],
  [30, 30, 0],
  [49, 49, 0],
  [50, 50, 98],
  [150, 98, 98],
])('a finger that went %d px moves a row by %d and lets it rest at %d', (distance, offset, rest) => {
  expect([swipeOffset(distance), swipeRest(distance)]).toEqual([offset, rest])
})
