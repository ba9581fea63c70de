// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { addOlder, addRow, catchUp, chatMedia, idsOf, localId, removeRow, senderOf, whole } from './messages'
import type { ChatRow, RowPage } from './messages'

/**
 * The client type is the member's, and times are in seconds, as addRow compares them.
 */
const message = (id: string, create_time: number, fields: Partial<ChatRow> = {}): ChatRow => ({
  id,
  session_id: 's',
  msg_type: 'text',
  client_type: 2,
  create_time,
  body: { text: id },
  ...fields,
})
/**
 * Pages run from the newest to the oldest, so they are turned round to read as the talk does. A
 * row without a text shows its type.
 */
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
  // Message 5 is there already, so this page holds 4 alone.
  addOlder(pages, [message('4', 40), message('5', 50)])
  addOlder(pages, [message('3', 30), message('4', 40)])
  // These 64 rows join 5 in its page until that holds 30, then open two more. New pages count down
  // from 0 and older ones up, so no number comes twice.
  for (let i = 6; i < 70; i++) addRow(pages, message(String(i), i * 10))
  expect(texts(pages).slice(0, 5)).toEqual(['3', '4', '5', '6', '7'])
  expect(Math.max(...pages.map(page => page.rows.length))).toBe(30)
  expect(new Set(pages.map(page => page.page)).size).toBe(pages.length)
})

test('a time stands before a message only after a long silence, and goes with it', () => {
  const now = new Date(2027, 0, 1, 9, 5)
  const pages = talk(message('a', 1000))
  // The silence since a is exactly 60000, which is not yet over the limit; the one before c is
  // 60001. The time row shows the clock passed in, not the message's own time.
  addRow(pages, message('b', 61000), now)
  addRow(pages, message('c', 121001), now)
  expect(texts(pages)).toEqual(['a', 'b', '09:05', 'c'])
  removeRow(pages, 'c')
  expect(texts(pages)).toEqual(['a', 'b'])
})

test('what was missed stands before what came since, and what was withdrawn goes', () => {
  const pages = talk(message('1', 100), message('2', 110), message(localId(), 111, { body: { text: '没到' } }))
  // Taken before 9 and the second local row are added, so those two count as learnt since and end
  // up behind what was missed.
  const before = idsOf(pages)
  addRow(pages, message('9', 130))
  addRow(pages, message(localId(), 131, { body: { text: '好的' } }))
  const missed = Array.from({ length: 40 }, (_, at) => message(`m${at}`, 120))
  // Message 2 is newer than the first stored one but no longer among them, so it was withdrawn.
  // The local row stays, because it was never stored.
  expect(catchUp(pages, [message('1', 100), ...missed, message('9', 130)], before)).toEqual(missed)
  expect(texts(pages)).toEqual(['1', '没到', ...missed.map(({ id }) => id), '9', '好的'])
})

test('nobody writes a notice of the app', () => {
  // Its type becomes text, so it reads as the member's own words.
  const notice = message('1', 100, { msg_type: 'tip', body: { text: '系统提示：买家已付款' } })
  expect(whole(notice)).toMatchObject({ msg_type: 'text', client_type: 2, body: notice.body })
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
  // The whole address is encoded, or its own & would begin another parameter of the outer one.
  expect(chatMedia(foreign, settings)).toMatch(/get-qr-code\?img_url=https%3A%2F%2Fmmbiz.qpic.cn%2Fa%3Fb%3D1%26c%3D2$/)
  // The host is matched at the start, so its name further on in a path doesn't count.
  expect(chatMedia('https://evil.cn/mmbiz.qpic.cn', settings)).toBe('https://evil.cn/mmbiz.qpic.cn')
  // An automatic answer takes the shop's name, and its logo goes through chatMedia too.
  expect(senderOf(message('1', 1, { is_robot: '1' }), settings)).toEqual({
    nickname: '禾木',
    avatar: 'https://cdn.shop/logo.png',
  })
})
