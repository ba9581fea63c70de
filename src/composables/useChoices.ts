import { computed } from 'vue'
import type { Reply, Success } from '@/api/endpoint'
import { useInsistent } from './useInsistent'
import { useLatest } from './useLatest'

/**
 * What a page offers to choose from, asked for until there is an answer. It is absent until then: nobody may read that
 * there is nothing.
 */
export function useChoices<T, Item>(read: () => Promise<Reply<T>>, listOf: (reply: Success<T>) => Item[] | undefined) {
  const { reply, failed, lost, load } = useLatest(read)
  const ask = useInsistent(
    async () => {
      await load()
      return !lost.value
    },
    { longest: 10000 },
  )
  void ask()
  return computed(() => {
    if (reply.value) return listOf(reply.value) ?? []
    return failed.value && !lost.value ? [] : undefined
  })
}
