import { computed } from 'vue'
import type { Reply } from '@/api/endpoint'
import { useInsistent } from './useInsistent'
import { useLatest } from './useLatest'

/**
 * A reading that its page can't do without: after a lost answer it is asked for until there is one, without a word from
 * the start when it is `quiet`. `refused` tells that the platform has answered, and has none.
 */
export function useNeeded<T>(read: () => Promise<Reply<T>>) {
  const { reply, failed, lost, load: ask } = useLatest(read)
  let isQuiet = false
  const insist = useInsistent(
    async () => {
      await ask()
      return !lost.value
    },
    { pause: 1000, longest: 10000, quiet: () => isQuiet },
  )
  function load(quiet = false) {
    isQuiet = quiet
    return insist()
  }
  return { reply, refused: computed(() => failed.value && !lost.value), load }
}
