import { shallowRef } from 'vue'
import type { Reply, Success } from '@/api/endpoint'
import { navigateBack } from '@/platform/pages'
import { withLoading } from '@/utils/feedback'
import { usePageTimers } from './usePageTimers'

export interface DetailOptions {
  /** the page needs it, and goes back at once without it */
  id: unknown
  /** how long the server's text stays readable before a failed page goes back */
  delay?: number
}

/** The record of a page: it draws after the first success, and goes back when there is nothing to draw. */
export function useDetail<T>(load: () => Promise<Reply<T>>, { id, delay = 1500 }: DetailOptions) {
  const { backAfter } = usePageTimers()
  const detail = shallowRef<Success<T>>()

  async function reload() {
    const reply = await withLoading(load())
    if (reply.error === 0) detail.value = reply
    else if (!detail.value) await backAfter(delay)
  }

  if (id) void reload()
  else void navigateBack()
  return { detail, reload }
}
