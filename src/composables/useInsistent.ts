import { inManner } from '@/utils/request'
import { usePageTimers } from './usePageTimers'

/**
 * A reading that must not fail: after a pause it is repeated, without a word, until it was answered or the page closes.
 * A new call takes over from one that is still trying, which then answers false.
 */
export function useInsistent(read: () => Promise<boolean>, pause = 2000) {
  const { wait } = usePageTimers()
  let latest = 0

  return async function insist(): Promise<boolean> {
    const mine = ++latest
    for (let quiet = false; !(await inManner({ quiet }, read)); quiet = true) {
      await wait(pause)
      if (mine !== latest) return false
    }
    return true
  }
}
