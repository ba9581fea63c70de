import { computed } from 'vue'
import type { Reply, Success } from '@/api/endpoint'
import { useNeeded } from './useNeeded'

/** What a page offers to choose from. It is absent until there is an answer: nobody may read that there is nothing. */
export function useChoices<T, Item>(read: () => Promise<Reply<T>>, listOf: (reply: Success<T>) => Item[] | undefined) {
  const { reply, refused, load } = useNeeded(read)
  void load()
  return computed(() => (reply.value ? (listOf(reply.value) ?? []) : refused.value ? [] : undefined))
}
