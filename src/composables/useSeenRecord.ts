import type { Reply, Success } from '@/api/endpoint'
import { same } from '@/utils/changes'
import { asSeen } from '@/utils/seen'

type Parts = Record<string, unknown>

/**
 * A page whose record can't be put together from the changes of two people: money, an address, what is to be shipped.
 * What has moved since it was shown is shown anew, and waits for another tap. `show` runs at the first load too, and
 * decides what stays of what was typed. `parts` names what people see or rely on, and nothing else: a field that
 * differs with each reply would refuse for ever.
 */
export function useSeenRecord<R>(
  call: () => Promise<Reply<R>>,
  show: (reply: Success<R>) => void,
  parts: (reply: Success<R>) => Parts,
) {
  let seen: Parts
  /** what this page has sent last: where its answer was lost it may stand there by now */
  let sent: Parts | undefined

  /** What the page shows: the load of `useDetail`. */
  async function load(): Promise<Reply<R>> {
    const reply = await call()
    if (reply.error === 0) {
      seen = parts(reply)
      show(reply)
    }
    return reply
  }

  /** `mine` is the record as it will stand: where it already does, nothing is left to be sent. */
  function save(send: () => Promise<Reply<object>>, mine?: Parts): Promise<Reply<object>> {
    let stands = false

    function moved(now: Success<R>) {
      const [before, found] = [seen, parts(now)]
      seen = found
      const others = Object.keys(found).filter(name => !same(found[name], before[name]))
      if (!others.length) return undefined
      stands = same(found, mine)
      if (stands || same(found, sent)) return undefined
      show(now)
      return `${others.join('和')}已变更，请核对后再提交`
    }

    return asSeen(call, moved, async () => {
      if (stands) return { error: 0 }
      sent = mine
      return send()
    })
  }

  return { load, save }
}
