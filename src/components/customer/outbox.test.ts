// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { ChatMessage } from '@/api/customer'
import type { Reply } from '@/api/endpoint'
import { sessionEnded } from '@/utils/request'
import { localId } from './messages'
import type { ChatRow } from './messages'
import { arrive, hasUnsent, mirror, outboxOf, recognise } from './outbox'

/**
 * vi.mock is lifted above the imports, so what its factories use has to be hoisted along with it.
 */
const socket = vi.hoisted(() => ({ withdrawn: [] as unknown[] }))
const wechat = vi.hoisted(() => ({ reply: {} as Reply<object>, sent: [] as object[] }))
vi.mock('./commands', () => ({
  askChat: (_: string, { message_id }: { message_id: string }) => socket.withdrawn.push(message_id),
}))
// The rest of the module stays real, as the outbox needs chatSide from it.
vi.mock('@/api/customer', async load => ({
  ...(await load<object>()),
  customerSendWechatMessage: async (message: object) => {
    wechat.sent.push(message)
    return wechat.reply
  },
}))

const stored = (id: string, text: string, fields: Partial<ChatMessage> = {}): ChatMessage => ({
  ...{ id, session_id: 's', msg_type: 'text', client_type: 1, client_session_id: 'here' },
  ...{ create_time: 100, body: { text }, ...fields },
})

function say(text: string, fields: Partial<ChatRow> = {}) {
  const box = outboxOf('s')
  // by a clock that is an hour ahead
  box.rows.push({ ...stored(localId(), text, { create_time: 3700 }), state: 'failed', ...fields })
  // Read back from the reactive box instead of returning the object that went in: settle finds a
  // row by identity, and the proxy is not the same object.
  return box.rows.at(-1)!
}
const shown = (...messages: ChatMessage[]) => recognise('s', messages).map(({ id, body }) => [id, body.text])

beforeEach(() => {
  // Empties the boxes, known ids included, so no test sees the messages of another.
  sessionEnded.emit()
  Object.assign(wechat, { reply: { error: 0 }, sent: [] })
  socket.withdrawn = []
})

test('a message whose answer was lost is found once, and no older one of the same words is taken for it', async () => {
  // With nothing waiting, message 1 is merely noted as known. That keeps it from being taken for a
  // later row with the same words.
  expect(shown(stored('1', '好'), stored('2', '在吗', { client_type: 2 }))).toHaveLength(2)
  const [first, second] = [say('好'), say('好')]
  // Message 1 is known and 3 comes from another client session, so both rows go on waiting.
  shown(stored('1', '好'), stored('3', '好', { client_session_id: 'computer' }))
  expect(hasUnsent('s')).toBe(true)
  shown(stored('1', '好'), stored('4', '好'))
  // The oldest waiting row takes the message, and with it the server's time in place of the wrong
  // clock's.
  expect([first, second]).toMatchObject([{ id: '4', create_time: 100 }, { state: 'failed' }])
  expect(first.state).toBeUndefined()
  await arrive(second, stored('5', '好'), false)
  expect(outboxOf('s').rows).toEqual([])
  // The same words once more: 5 was accounted for by arrive, so this row stays unsent.
  say('好')
  shown(stored('5', '好'))
  expect(hasUnsent('s')).toBe(true)
})

test('what was taken back goes when it turns out to have arrived', () => {
  say('写错了', { withdrawn: true })
  say('没到', { withdrawn: true })
  expect(hasUnsent('s')).toBe(false)
  // Message 6 is the first row, so it is left out and withdrawn on the server. The second row has
  // no match and is dropped when recognise ends.
  expect(shown(stored('6', '写错了'), stored('7', '你好'))).toEqual([['7', '你好']])
  expect(socket.withdrawn).toEqual(['6'])
  expect(outboxOf('s').rows).toEqual([])
})

test('a message for WeChat keeps its mark until it is known to have gone out there', async () => {
  // A reply without an error code leaves open whether the message went out, so the row is marked
  // as unsure. Error 1 is a plain refusal.
  wechat.reply = {}
  const row = say('好的[EM:微笑]')
  shown(stored('8', '好的[EM:微笑]', { from: 'wechat_message' }))
  // recognise doesn't wait for the repeat through WeChat, so the mark appears a little later.
  await vi.waitFor(() => expect(row).toMatchObject({ state: 'failed', isUnsure: true }))
  wechat.reply = { error: 1 }
  await mirror(row)
  expect(row).toMatchObject({ state: 'failed', isUnsure: false })
  wechat.reply = { error: 0 }
  await mirror(row)
  expect(row.state).toBeUndefined()
  // Each attempt carries the stored id, not the local one, and the face as WeChat's code.
  expect(wechat.sent).toEqual(Array(3).fill({ message_id: '8', text: '好的/::)' }))
})
