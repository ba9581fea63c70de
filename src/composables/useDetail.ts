import { shallowRef } from 'vue'
import type { Reply, Success } from '@/api/endpoint'
import { navigateBack, onPageShow } from '@/platform/pages'
import { withLoading } from '@/utils/feedback'
import { isLost } from '@/utils/outcome'
import { usePageTimers } from './usePageTimers'

export interface DetailOptions {
  /** where it is given the page needs it, and goes back at once when it is empty */
  id?: unknown
  /** the page stays after a failure, to offer another try or an empty list */
  stay?: boolean
  /** loads again each time the page comes on screen */
  everyShow?: boolean
  /** no indicator while it loads, so that a text which tells why the page opened stays readable */
  quiet?: boolean
  /** how long the server's text stays readable before a failed page goes back */
  delay?: number
}

/**
 * The record of a page: it draws after the first success, and leaves the page when a load fails. What is drawn stays
 * in use while it loads again, without an indicator, which would hide the text of the action before.
 */
export function useDetail<T>(load: () => Promise<Reply<T>>, options: DetailOptions) {
  const { stay = false, everyShow = false, quiet = false, delay = 1500 } = options
  const { backAfter } = usePageTimers()
  const detail = shallowRef<Success<T>>()
  const failed = shallowRef(false)

  let loads = 0

  async function reload() {
    const mine = ++loads
    failed.value = false
    const reply = await (quiet || detail.value ? load() : withLoading(load()))
    if (mine !== loads) return
    failed.value = reply.error !== 0
    if (reply.error === 0) detail.value = reply
    // a broken connection takes away nothing that is there
    else if (!stay && !(detail.value && isLost(reply))) await backAfter(delay)
  }

  if ('id' in options && !options.id) void navigateBack()
  else if (everyShow) onPageShow(() => void reload())
  else void reload()
  return { detail, failed, reload }
}
