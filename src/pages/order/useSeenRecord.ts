import type { Reply, Success } from '@/api/endpoint'
import { deepClone } from '@/utils'
import { same } from '@/utils/changes'
import { asSeen } from '@/utils/seen'

/**
 * A page whose record can't be put together from the changes of two people: money, an address, what is to be shipped.
 * What has moved since it was shown is shown anew, and waits for another tap. `show` runs at the first load too, and
 * decides what stays of what was typed. A function in place of the name tells what has moved, if anything that counts.
 */
export function useSeenRecord<R>(
  call: () => Promise<Reply<R>>,
  show: (reply: Success<R>) => void,
  name: string | ((now: Success<R>, seen: Success<R>) => string),
) {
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

  function moved(now: Success<R>) {
    const what = typeof name === 'function' ? name(now, seen) : !same(now, seen) && name
    if (!what) return undefined
    take(now)
    return `${what}已变更，请核对后再提交`
  }

  const save = <S>(send: () => Promise<Reply<S>>): Promise<Reply<S>> => asSeen(call, moved, send)

  return { load, save }
}
