// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { ChatMessage } from '@/api/customer'
import { addOlder, addRow, catchUp, chatMedia, findRow, localId, removeRow, senderOf, settle } from './messages'
import type { ChatRow, RowPage } from './messages'

const message = (id: string, create_time: number, fields: Partial<ChatRow> = {}): ChatRow => ({
  id,
  session_id: 's',
  msg_type: 'text',
  client_type: 2,
  create_time,
  body: { text: id },
  ...fields,
})
const own = (text: string, create_time: number, fields: Partial<ChatRow> = {}) =>
  message(localId(), create_time, { client_type: 1, body: { text }, state: 'sending', ...fields })
const texts = (pages: RowPage[]) =>
  [...pages].reverse().flatMap(page => page.rows.map(row => row.body.text ?? row.msg_type))
const talk = (...rows: ChatRow[]) => {
  const pages: RowPage[] = []
  rows.forEach(row => addRow(pages, row))
  return pages
}

test('older pages come in front, and nothing stands twice', () => {
  const pages: RowPage[] = []
  addRow(pages, message('5', 50))
  addOlder(pages, [message('4', 40), message('5', 50)])
  addOlder(pages, [message('3', 30), message('4', 40)])
  for (let i = 6; i < 70; i++) addRow(pages, message(String(i), i * 10))
  expect(texts(pages).slice(0, 5)).toEqual(['3', '4', '5', '6', '7'])
  expect(Math.max(...pages.map(page => page.rows.length))).toBe(30)
  expect(new Set(pages.map(page => page.page)).size).toBe(pages.length)
})

test('a time stands before a message only after a long silence, and goes with it', () => {
  const now = new Date(2027, 0, 1, 9, 5)
  const pages = talk(message('a', 1000))
  addRow(pages, message('b', 61000), now)
  addRow(pages, message('c', 121001), now)
  expect(texts(pages)).toEqual(['a', 'b', '09:05', 'c'])
  removeRow(pages, 'c')
  expect(texts(pages)).toEqual(['a', 'b'])
})

test('after a lost connection own messages take their ids, others come in and what was withdrawn goes', () => {
  const sent = own('到了', 120)
  const lost = own('没到', 121)
  const undone = own('撤回', 122)
  const pages = talk(message('1', 100), message('2', 110), sent, lost)
  const before = new Set(['1', '2'])
  addRow(pages, message('9', 130))
  const stored: ChatMessage[] = [
    message('1', 100),
    message('3', 121, { client_type: 1, body: { text: '到了' } }),
    message('4', 122, { client_type: 1, body: { text: '撤回' } }),
    message('5', 125),
  ]
  const late = catchUp(pages, stored, before, new Set([undone]))
  expect(texts(pages)).toEqual(['1', '到了', '没到', '9', '5'])
  expect(findRow(pages, '3')).toMatchObject({ body: { text: '到了' } })
  expect([sent.state, lost.state]).toEqual([undefined, 'sending'])
  expect(late.map(one => one.id)).toEqual(['4'])
})

test('two equal messages are two', () => {
  const [first, second] = [own('好', 120), own('好', 121)]
  const pages = talk(first, second)
  catchUp(pages, [message('7', 120, { client_type: 1, body: { text: '好' } })], new Set())
  expect([first.id, first.state, second.state]).toEqual(['7', undefined, 'sending'])
  settle(second, '8')
  expect(texts(pages)).toEqual(['好', '好'])
})

test('pictures get their address, those of WeChat through the platform', () => {
  const settings = { attachment_root: 'https://cdn.shop/', shop: { name: '禾木', logo: 'logo.png' } }
  expect(['a/b.png', '/static/b.png', 'http://x.cn/b.png', ''].map(path => chatMedia(path, settings))).toEqual([
    'https://cdn.shop/a/b.png',
    '/static/b.png',
    'http://x.cn/b.png',
    '',
  ])
  const foreign = 'https://mmbiz.qpic.cn/a?b=1&c=2'
  expect(chatMedia(foreign, settings)).toMatch(/get-qr-code\?img_url=https%3A%2F%2Fmmbiz.qpic.cn%2Fa%3Fb%3D1%26c%3D2$/)
  expect(chatMedia('https://evil.cn/mmbiz.qpic.cn', settings)).toBe('https://evil.cn/mmbiz.qpic.cn')
  expect(senderOf(message('1', 1, { is_robot: '1' }), settings)).toEqual({
    nickname: '禾木',
    avatar: 'https://cdn.shop/logo.png',
  })
})
