// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { SocketEvents } from '@/platform/socket'
import { getGlobalStore } from '@/store'
import { CustomerSocket } from './CustomerSocket'

/** The server's side of every connection that was opened. */
class Line {
  /**
   * In the order of opening, so that an index picks a connection; emptied before each test.
   */
  static all: Line[] = []
  isOpen = false
  sent: { uri: string; meta: string; body_codec: number; body: Record<string, unknown> }[] = []
  constructor(
    readonly url: string,
    readonly events: SocketEvents,
  ) {
    Line.all.push(this)
  }
  /**
   * A connection opens only when the test says so, which leaves room to look at the time before
   * it.
   */
  open() {
    this.isOpen = true
    this.events.onOpen()
  }
  send(bytes: Uint8Array) {
    // The body is JSON text inside the JSON frame, so it is parsed a second time.
    const frame = JSON.parse(new TextDecoder().decode(bytes))
    this.sent.push({ ...frame, body: JSON.parse(frame.body) })
  }
  /**
   * Only notes that the client has closed. `onClose` is not called from here: a test that needs
   * the end of the connection to be heard calls it itself.
   */
  close() {
    this.isOpen = false
  }
  answer(uri: string, meta: string, record?: object) {
    // Without a record `body` is undefined, and JSON.stringify leaves the field out of the frame.
    const body = record && encodeURIComponent(JSON.stringify(record))
    this.events.onMessage(new TextEncoder().encode(JSON.stringify({ uri, meta, body })))
  }
  /**
   * Needs at least one sent frame; the login counts as one.
   */
  get lastMeta() {
    return this.sent.at(-1)!.meta
  }
}

// Vitest lifts this above the imports. `Line` is named only inside `connect`, which runs when a
// test opens a socket, so the class exists by then.
vi.mock('@/platform/socket', () => ({ connect: (url: string, events: SocketEvents) => new Line(url, events) }))

let client: CustomerSocket
const person = { id: 7, type: 1, shopId: '101' }
/**
 * Encoding keeps any `&` or `=` of the record from being read as a border between fields of the
 * meta.
 */
const error = (record: object) => `X-Reply-Error=${encodeURIComponent(JSON.stringify(record))}`

beforeEach(() => {
  // The clock starts at 1000 for each test and moves only when told to, which makes ids such as
  // `assistant::1000` predictable.
  vi.useFakeTimers({ now: 1000 })
  Line.all = []
  client = new CustomerSocket()
  // Differs from the id that the chat makes for itself, so that a login shows which of the two it
  // carries.
  getGlobalStore().sessionId = 'http-session'
  getGlobalStore().customerSettings.websocket_url = 'ws://chat/socket'
  getGlobalStore().liveSettings.live_websocket = 'ws://live/room_json'
})

test('the chat logs in and sends heartbeats until its socket ends', () => {
  client.init(person)
  const [line] = Line.all
  expect(line!.url).toBe('ws://chat/socket_json')
  line!.open()
  const { body, ...login } = line!.sent[0]!
  expect(login).toEqual({ seq: '0', mtype: 1, uri: '/auth/verify', meta: '', body_codec: 115, xfer_pipe: [] })
  const session_id = 'assistant::1000'
  expect(body).toEqual({ type: 1, id: 7, shop_id: 101, session_id, channel: 'assistant', room_id: 0 })
  vi.advanceTimersByTime(60000)
  // Two heartbeats in 60000 ms, one every 30000; the login before them is cut off.
  expect(line!.sent.slice(1).map(frame => [frame.uri, frame.body])).toEqual(
    Array(2).fill(['/heartbeat', { type: 1, id: 7, shop_id: 101, session_id }]),
  )

  line!.close()
  line!.events.onClose()
  client.init(person)
  Line.all[1]!.open()
  vi.advanceTimersByTime(30000)
  // Still the login and two heartbeats: a timer that outlived its socket would have added a fourth
  // frame here.
  expect(line!.sent).toHaveLength(3)
  expect(Line.all[1]!.sent).toHaveLength(2)
})

test('an open socket only gets new handlers, one with a refused login is replaced', () => {
  const onLogin = vi.fn()
  client.init(person)
  Line.all[0]!.open()
  client.init({ ...person, onLogin })
  Line.all[0]!.answer('/auth/verify', '')
  expect(onLogin).toHaveBeenCalledOnce()
  expect(Line.all).toHaveLength(1)
  // The same uri as a successful login; only the error in the meta makes it a refusal.
  Line.all[0]!.answer('/auth/verify', error({ code: 1 }))
  client.init(person)
  // The first was closed after the refusal, the second is new and was never opened by the test.
  expect(Line.all.map(line => line.isOpen)).toEqual([false, false])
})

test('chat and live room keep their own sockets and handlers', () => {
  const chat = vi.fn()
  const room = vi.fn()
  client.init({ ...person, onSocketCloseNav: chat })
  client.close()
  expect(chat).toHaveBeenCalledOnce()

  client.init({ ...person, id: -1, roomId: '5', socketType: 'live', onSocketClose: room, onReceive: room })
  client.init({ ...person, onSocketCloseNav: chat })
  // The first connection belongs to the chat closed above and is skipped.
  const [, live, talk] = Line.all
  live!.open()
  talk!.open()
  expect(live!.url).toBe('ws://live/room_json')
  expect(live!.sent[0]!.body).toMatchObject({ id: -1, room_id: 5, session_id: 'http-session' })

  client.request({ uri: '/chat/get_online_member' })
  client.request({ uri: 'get_customer_status' })
  // The path with a leading slash goes out unchanged over the live socket, the bare name gets
  // `/service/` in front and goes over the chat.
  expect([live!.sent[1]!.uri, talk!.sent[1]!.uri]).toEqual(['/chat/get_online_member', '/service/get_customer_status'])
  // Pushed on the chat's line, so the room's `onReceive` must stay silent, as the last
  // expectations check.
  talk!.answer('/push', '', { msg_type: 'typing' })
  client.close('customer')
  expect([live!.isOpen, talk!.isOpen]).toEqual([true, false])
  expect(chat).toHaveBeenCalledTimes(2)
  // Without a name this ends the live socket too, yet `room` hears nothing and `chat` stays at its
  // two calls.
  client.close()
  expect(live!.isOpen).toBe(false)
  expect(room).not.toHaveBeenCalled()
  expect(chat).toHaveBeenCalledTimes(2)
})

test('each request hears its own answer, also within one millisecond', () => {
  client.init(person)
  const [line] = Line.all
  line!.open()
  const heard: unknown[] = []
  const ask = (name: string) =>
    client.request(
      { uri: 'find', meta: name === 'b' ? 'own=1' : '' },
      ({ body }) => heard.push([name, body]),
      failure => heard.push([name, 'failed', failure]),
    )
  ask('a')
  const first = line!.lastMeta
  ask('b')
  const second = line!.lastMeta
  ask('c')
  const fields = 'msg_type=find&uri_type=command&client_type=1&session_id=&from=&channel='
  // The clock stands still, so the time alone would give all three requests the same msg_id; the
  // next one gets 1001 instead. A meta of the caller's own stands in front.
  expect(first).toBe(`${fields}&client_session_id=assistant::1000&msg_id=1000`)
  expect(second).toBe(`own=1&${fields}&client_session_id=assistant::1000&msg_id=1001`)

  const refusal = { code: 3, message: '不在线', reason: '' }
  // Answers come in reverse order and share one uri, so only the meta can lead each to its
  // request. A refusal may stand in the meta, as here, or as an `error` in the body, as for `b`.
  line!.answer('/service/find', `${line!.lastMeta}&${error(refusal)}`)
  line!.answer('/service/find', second, { body: { error: 2, message: '忙' } })
  line!.answer('/service/find', first, { body: { count: 1 } })
  // A repeated answer finds nobody waiting: `heard` keeps the count of 1.
  line!.answer('/service/find', first, { body: { count: 2 } })
  expect(heard).toEqual([
    ['c', 'failed', refusal],
    ['b', 'failed', { error: 2, message: '忙' }],
    ['a', { count: 1 }],
  ])
})

test('a request hears that its connection is down or has ended before the answer', () => {
  const lost = vi.fn()
  const ask = () => client.request({ uri: 'find' }, undefined, undefined, lost)
  // No socket exists yet, so the request is reported as lost at once.
  ask()
  expect(lost).toHaveBeenCalledOnce()
  client.init(person)
  const [line] = Line.all
  line!.open()
  ask()
  line!.answer('/service/find', line!.lastMeta, { body: {} })
  ask()
  line!.close()
  line!.events.onClose()
  // One call from before the connection and one from the request still open at its end; the
  // answered request adds none.
  expect(lost).toHaveBeenCalledTimes(2)
})

test('a frame that would hold the phone up is dropped', () => {
  const onReceive = vi.fn()
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  client.init({ ...person, onReceive })
  const [line] = Line.all
  line!.open()
  // Percent-encoding turns each of these characters into nine, which makes a body of about 1.8
  // million characters.
  line!.answer('/push', '', { msg_type: 'tip', body: { tip: '长'.repeat(200000) } })
  line!.answer('/push', '', { msg_type: 'tip', body: { tip: '短' } })
  expect(onReceive.mock.calls.map(([{ body }]) => body)).toEqual([{ tip: '短' }])
  expect(warn).toHaveBeenCalledOnce()
})

test('a pushed text arrives decoded and names the session for the next request', () => {
  const onReceive = vi.fn()
  client.init({ ...person, onReceive })
  const [line] = Line.all
  line!.open()
  // btoa takes only characters of one byte, so the text is turned into UTF-8 bytes first.
  const text = btoa(String.fromCharCode(...new TextEncoder().encode('你好😀\n')))
  line!.answer('/push', 'msg_type=text', { msg_type: 'text', session_id: 's1', body: { text: `${text}\n` } })
  // This session_id does not replace `s1`, and a null body reaches the handler as an empty record.
  line!.answer('/push', '', { msg_type: 'typing', session_id: '0'.repeat(24), body: null })
  expect(onReceive.mock.calls.map(([message]) => message.body)).toEqual([{ text: '你好😀\n' }, {}])
  expect(client.sessionId).toBe('s1')

  // Written by hand because JSON.stringify would escape the line breaks. Here they stand raw
  // inside a JSON string, which JSON.parse alone refuses, and they still have to arrive unchanged.
  const raw = encodeURIComponent('{"msg_type":"tip","body":{"tip":"第一行\r\n第二行"}}')
  line!.events.onMessage(new TextEncoder().encode(JSON.stringify({ uri: '/push', meta: '', body: raw })))
  expect(onReceive.mock.lastCall![0].body).toEqual({ tip: '第一行\r\n第二行' })
})

test('a login elsewhere is told as a close and leaves the socket open', () => {
  const onSocketClose = vi.fn()
  const onSocketCloseNav = vi.fn()
  client.init({ ...person, onSocketClose, onSocketCloseNav })
  const [line] = Line.all
  line!.open()
  line!.answer('/push', '', { uri_type: 'command', msg_type: 'repeat_login' })
  expect(onSocketClose).toHaveBeenCalledWith({ msg_type: 'repeat_login' })
  expect(line!.isOpen).toBe(true)
  // An empty record takes the handlers away, so the second push leaves `onSocketCloseNav` at one
  // call.
  client.setEvents({})
  line!.answer('/push', '', { uri_type: 'command', msg_type: 'repeat_login' })
  expect(onSocketCloseNav).toHaveBeenCalledOnce()
})

test('after a logout no handler hears anything more', () => {
  const handler = vi.fn()
  client.init({ ...person, onSocketClose: handler, onSocketCloseNav: handler })
  client.reset()
  // The new login brings no handlers, so a call at the close could only come from those set before
  // the reset.
  client.init(person)
  client.close()
  expect(handler).not.toHaveBeenCalled()
})
