// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useAction } from './useAction'

/**
 * `run` is given no position, so this event alone tells where the finger was.
 */
const touch = (clientX: number, clientY: number) =>
  window.dispatchEvent(new PointerEvent('pointerdown', { clientX, clientY }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('what has succeeded rests for the second tap of the same finger, and for nobody else', async () => {
  const { run, busy } = useAction(async () => ({ error: 0 }) as const)
  touch(100, 100)
  await run()
  touch(104, 98)
  // Only 4 and 2 pixels away, so still the same finger.
  expect(await run()).toBe(false)

  // the next row
  touch(100, 160)
  // A tap 60 pixels lower ends the rest at once, without the clock moving.
  expect(busy.value).toBe(false)
  expect(await run()).toBe(true)
  vi.advanceTimersByTime(399)
  expect(busy.value).toBe(true)
  vi.advanceTimersByTime(1)
  expect(busy.value).toBe(false)
})
