import { toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { inManner } from '@/utils/request'
import { usePageTimers } from './usePageTimers'

interface Patience {
  /** ms until it is repeated, each time twice as long up to `longest` */
  pause?: number
  longest?: number
  /** the first failure has nothing to say either */
  quiet?: MaybeRefOrGetter<boolean>
}

/** ms for one try: a reading that hangs must not keep the next one waiting. */
const timeout = 10000

/**
 * A reading that must not fail: after a pause it is repeated, without a word, until it was answered or the page closes.
 * A new call takes over from one that is still trying, which then answers false.
 */
export function useInsistent(
  read: () => Promise<boolean>,
  { pause = 2000, longest = pause, quiet = false }: Patience = {},
) {
  const { wait } = usePageTimers()
  let latest = 0

  return async function insist(): Promise<boolean> {
    const mine = ++latest
    for (let tries = 0; !(await inManner({ quiet: toValue(quiet) || tries > 0, timeout }, read)); tries++) {
      await wait(Math.min(pause * 2 ** tries, longest))
      if (mine !== latest) return false
    }
    return true
  }
}
