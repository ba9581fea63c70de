import { toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { inManner } from './request'

export interface Patience {
  /** ms from one try to the next, each time twice as long up to `longest` */
  pause?: number
  longest?: number
  /** the first failure has nothing to say either */
  quiet?: MaybeRefOrGetter<boolean>
}

/** ms for one try: a reading that hangs must not keep the next one waiting, and most often the next one arrives. */
const limits = { first: 5000, later: 10000 }

/**
 * A reading that must not fail: it is repeated, without a word, until `read` tells that it was answered. A new call
 * takes over from one that is still trying, which then answers false.
 */
export function insistent(
  read: () => Promise<boolean>,
  wait: (ms: number) => Promise<unknown>,
  { pause = 2000, longest = pause, quiet = false }: Patience = {},
) {
  let latest = 0

  return async function insist(): Promise<boolean> {
    const mine = ++latest
    for (let tries = 0; ; tries++) {
      const next = performance.now() + Math.min(pause * 2 ** tries, longest)
      const manner = { quiet: toValue(quiet) || tries > 0, timeout: tries ? limits.later : limits.first }
      if (await inManner(manner, read)) return true
      await wait(next - performance.now())
      if (mine !== latest) return false
    }
  }
}
