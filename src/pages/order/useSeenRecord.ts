import type { Reply, Success } from '@/api/endpoint'
import { readAnew } from '@/composables/useWholeRecord'
import { deepClone } from '@/utils'
import { same } from '@/utils/changes'
import { showToast } from '@/utils/feedback'

/**
 * A form about money or an address, where the changes of two people can't be put together. What has changed since it
 * was shown is shown anew in place of what was typed, and waits for another tap.
 */
export function useSeenRecord<R>(call: () => Promise<Reply<R>>, show: (reply: Success<R>) => void, name: string) {
  let seen: Success<R>

  function take(reply: Success<R>) {
    seen = deepClone(reply)
    show(reply)
  }

  /** What the page shows: the load of `useDetail`. */
  async function load(): Promise<Reply<R>> {
    const reply = await call()
    if (reply.error === 0) take(reply)
    return reply
  }

  async function save<S>(send: () => Promise<Reply<S>>): Promise<Reply<S>> {
    const now = await readAnew(call)
    if (now.error !== 0) return now
    if (same(now, seen)) return send()
    take(now)
    showToast(`${name}已被修改，请核对后再提交`)
    return { error: 1 }
  }

  return { load, save }
}
