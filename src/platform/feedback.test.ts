// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { notice, toast } from './feedback'

beforeEach(() => void vi.useFakeTimers())

test.each([
  [150, '操作成功'],
  [900, '网络异常'],
])('a failed read speaks over a success only if somebody went on after it: a touch %i ms later', (ms, title) => {
  toast({ title: '操作成功' })
  vi.advanceTimersByTime(ms)
  dispatchEvent(new Event('pointerdown'))
  toast({ title: '网络异常', fault: 'read' })
  expect(notice.value?.title).toBe(title)
})
