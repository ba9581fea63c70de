import type { Adds, Reply, Scalar, Success } from '@/api/endpoint'
import { extract } from '@/api/endpoint'
import { useOnce } from '@/composables/useOnce'
import { same } from '@/utils/changes'
import { asSeen } from '@/utils/seen'

interface Remittance {
  id: Scalar
  /** 1 notes what was paid by hand */
  manual: 0 | 1
}

/** How far a payout has come. It is kept while an answer is missing, so it names nobody. */
interface PayoutState {
  sum?: Scalar
  /** the money is with the payee, or on its way */
  paid: boolean
  at: string
}

interface PayoutOptions<T, P> {
  id: Scalar
  read: (of: { id: Scalar }, loud?: boolean) => Promise<Reply<T>>
  /** what is on the screen */
  shown: () => Success<T> | undefined
  /** who gets it and how, as a person compares them */
  terms: (reply: T) => unknown[]
  state: (reply: T) => PayoutState
  /** reads the page anew */
  refresh: () => unknown
  /** what is sent, where the server has other names for it */
  request?: (of: Remittance) => P
}

/**
 * Pays out once, and only what the screen shows: just before the money moves the record is read, and where its sum or
 * its payee has changed the page shows the new ones and waits for another tap.
 */
export function usePayout<T extends object, P extends object = Remittance>(
  change: Adds<object, P>,
  { id, read, shown, terms, state, refresh, request = of => of as Remittance & P }: PayoutOptions<T, P>,
) {
  const seenOf = (reply?: T) => reply && [state(reply).sum, state(reply).at, ...terms(reply)]
  function moved(now: T) {
    if (same(seenOf(now), seenOf(shown()))) return undefined
    return state(now).paid ? '已经打款，无需再次操作' : '打款信息已变更，请核对后再打款'
  }

  const pay = useOnce(change, {
    name: ({ amount }) => `打款 ￥${amount}`,
    about: `申请 ${id}`,
    keep: ['id'],
    request: ({ id, manual }: Remittance & { amount: Scalar }) => request({ id, manual }),
    look: ({ id }): Promise<Reply<PayoutState>> => extract(read({ id }, false), state),
    made: (before, now) => (now.at === before.at ? false : now.paid || undefined),
    known() {
      const seen = shown()
      return seen && state(seen)
    },
    via: send => asSeen(() => read({ id }), moved, send),
    refresh,
  })
  return (manual: 0 | 1) => {
    const reply = shown()
    return pay({ id, manual, amount: (reply && state(reply).sum) ?? '' })
  }
}
