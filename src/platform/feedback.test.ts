// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { cover, notice, toast, uncover } from './feedback'

beforeEach(() => void vi.useFakeTimers())

// A toast counts as being read until a touch comes 400 ms or more after it appeared: 150 is too
// soon, 900 is enough.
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

test('an action covers the page until it has ended, whatever is told meanwhile', () => {
  const end = cover('请稍后...')
  toast({ title: '网络异常' })
  expect(notice.value).toMatchObject({ title: '网络异常', mask: 'action' })
  // The toast's 2000 ms are over, so the cover's indicator returns and its 8000 ms start anew.
  vi.advanceTimersByTime(2000)
  expect(notice.value).toMatchObject({ kind: 'loading', mask: 'action' })
  vi.advanceTimersByTime(8000)
  expect(notice.value?.long).toBe(true)
  uncover()
  expect(notice.value).toBeUndefined()
  const next = cover('请稍后...')
  // `uncover` has already dropped this cover, so its late end must leave the next one standing.
  end()
  expect(notice.value?.mask).toBe('action')
  next()
  expect(notice.value).toBeUndefined()
})
