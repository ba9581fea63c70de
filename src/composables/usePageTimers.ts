import { onScopeDispose } from 'vue'
import { navigateBack, onPageHide } from '@/platform/pages'

/** Timers that end with the page that started them. */
export function usePageTimers() {
  const stops = new Set<() => void>()

  function keep(stop: () => void) {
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

  function every(ms: number, run: () => void) {
    const timer = setInterval(run, ms)
    return keep(() => clearInterval(timer))
  }

  let stopBack = () => {}
  /** Leaves the page after a while, unless another page has covered it by then. */
  function backAfter(ms: number) {
    stopBack()
    return new Promise<void>(resolve => {
      stopBack = after(ms, () => resolve(navigateBack()))
    })
  }
  onPageHide(() => stopBack())

  onScopeDispose(() => stops.forEach(stop => stop()))
  return { after, every, backAfter, wait: (ms: number) => new Promise<void>(resolve => after(ms, resolve)) }
}
