import { onScopeDispose } from 'vue'
import { navigateBack, topPage, usePage } from '@/platform/pages'
import { pause } from '@/utils'

/** Timers that end with the page that started them; one that is started later never runs. */
export function usePageTimers() {
  const page = usePage()
  const stops = new Set<() => void>()
  let closed = false

  function keep(stop: () => void) {
    if (closed) stop()
    stops.add(stop)
    return () => {
      stop()
      stops.delete(stop)
    }
  }

  function after(ms: number, run: () => void) {
    const timer = setTimeout(() => {
      stop()
      run()
    }, ms)
    const stop = keep(() => clearTimeout(timer))
    return stop
  }

  /** A round is left out while the last one waits for its answer: a slow line would only get more to carry. */
  function every(ms: number, run: () => unknown) {
    let running = false
    const timer = setInterval(async () => {
      if (running) return
      running = true
      try {
        await run()
      } finally {
        running = false
      }
    }, ms)
    return keep(() => clearInterval(timer))
  }

  const wait = (ms: number) => new Promise<void>(resolve => after(ms, resolve))

  /**
   * Leaves the page after a while, unless it is covered or closed then; `count` pages at once. It ends in any case, since
   * others may wait for it.
   */
  async function backAfter(ms: number, count = 1) {
    await pause(ms)
    if (!closed && topPage.value === page) await navigateBack(count)
  }

  onScopeDispose(() => {
    closed = true
    stops.forEach(stop => stop())
  })
  return { after, every, wait, backAfter }
}
