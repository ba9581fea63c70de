import { shallowRef } from 'vue'
import { isLost } from '@/api/endpoint'
import type { Reply, Success } from '@/api/endpoint'

/**
 * What an endpoint answered to the latest call: a reply to an earlier one comes too late, and a failed call keeps the
 * answer before. `load` tells whether its own answer is the one that counts, `failed` that there is none so far, `lost`
 * that the latest call got none: another try may.
 */
export function useLatest<A extends unknown[], T>(read: (...args: A) => Promise<Reply<T>>) {
  const reply = shallowRef<Success<T>>()
  const failed = shallowRef(false)
  const lost = shallowRef(false)
  let latest = 0

  async function load(...args: A): Promise<boolean> {
    const mine = ++latest
    const answer = await read(...args)
    if (mine !== latest) return false
    failed.value = answer.error !== 0 && !reply.value
    lost.value = isLost(answer)
    if (answer.error !== 0) return false
    reply.value = answer
    return true
  }

  return { reply, failed, lost, load }
}
