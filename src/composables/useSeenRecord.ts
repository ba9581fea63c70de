import type { Reply, Success } from '@/api/endpoint'
import { deepClone } from '@/utils'
import { same } from '@/utils/changes'
import { asSeen } from '@/utils/seen'

/**
 * A page whose record can't be put together from the changes of two people: money, an address, what is to be shipped.
 * What has moved since it was shown is shown anew, and waits for another tap. `show` runs at the first load too, and
 * decides what stays of what was typed. `parts` names what people see or rely on, and nothing else: a field that
 * differs with each reply would refuse for ever.
 */
export function useSeenRecord<R>(
  call: () => Promise<Reply<R>>,
  show: (reply: Success<R>) => void,
  parts: (reply: Success<R>) => Record<string, unknown>,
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
    const before = parts(seen)
    const others = Object.entries(parts(now)).filter(([name, part]) => !same(part, before[name]))
    if (!others.length) return undefined
    take(now)
    return `${others.map(([name]) => name).join('和')}已变更，请核对后再提交`
  }

  const save = <S>(send: () => Promise<Reply<S>>): Promise<Reply<S>> => asSeen(call, moved, send)

  return { load, save }
}
