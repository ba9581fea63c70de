import { usePageTimers } from './usePageTimers'

/**
 * A reading that must not fail: after a pause it is repeated until it was answered, or until the page closes. A new
 * call takes over from one that is still trying. It answers whether its own try was the one that succeeded.
 */
export function useInsistent(read: (isFirst: boolean) => Promise<boolean>, pause = 2000) {
  const { wait } = usePageTimers()
  let latest = 0

  return async function insist(): Promise<boolean> {
    const mine = ++latest
    for (let isFirst = true; !(await read(isFirst)); isFirst = false) {
      await wait(pause)
      if (mine !== latest) return false
    }
    return mine === latest
  }
}
