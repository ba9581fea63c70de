// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { shell } from '@/platform/shell'
import type { PushMessage } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { initPush, setBadgeNumber } from './push'

vi.mock('@/api/account', () => ({ pushTokenSet: vi.fn() }))

let badge = 0
shell.badge = { get: () => badge, set: count => (badge = count) }

// No number is passed, so "change" sets the default 0. On Android the count starts from 0: "add"
// gives 1, and "minus" gives -1, which is raised to 0.
test.each([
  ['ios', 4, 'add', 5],
  ['ios', 4, 'minus', 3],
  ['ios', 0, 'minus', 0],
  ['android', 4, 'add', 1],
  ['android', 4, 'minus', 0],
  ['ios', 4, 'change', 0],
] as const)('on %s a badge of %i after "%s" is %i', (platform, before, operation, after) => {
  Object.assign(shell, { platform })
  badge = before
  setBadgeNumber(operation)
  expect(badge).toBe(after)
})

test('iOS shows a message that arrives while the app is in front', async () => {
  const shown = vi.fn()
  let receive: (message: PushMessage) => void = () => {}
  shell.push = {
    id: 'service',
    enable() {},
    clientInfo: async () => ({ id: 'service', clientid: 'phone' }),
    onClick() {},
    // Keeps the listener that `initPush` registers, so that the test can play the phone's part.
    onReceive: listener => (receive = listener),
    createLocal: shown,
  }
  await initPush()
  const arrives = (message: PushMessage) => {
    receive(message)
    // The listener returns nothing to wait for and loads the notifications by a dynamic import;
    // without this wait the platform would be switched before the message is handled.
    return vi.dynamicImportSettled()
  }
  shell.platform = 'ios'
  // Comes before `isLogin` is stored, so it must be missing from the calls below.
  await arrives({ type: 'receive', title: '给已退出的人', payload: {} })
  storage.set('isLogin', true)
  const payload = '{"id":1,"body":"请尽快发货"}'
  shell.platform = 'android'
  await arrives({ type: 'receive', title: '新订单', payload })
  shell.platform = 'ios'
  await arrives({ type: 'click', title: '新订单', payload })
  await arrives({ type: 'receive', title: '新订单', payload })
  // An empty title gives way to the payload's own, and a payload object is passed on as JSON text.
  await arrives({ type: 'receive', title: '', payload: { title: '退款' } })
  expect(shown.mock.calls).toEqual([
    [{ title: '新订单', content: '请尽快发货', payload, cover: false }],
    [{ title: '退款', content: '', payload: '{"title":"退款"}', cover: false }],
  ])
})
