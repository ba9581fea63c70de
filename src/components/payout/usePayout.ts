import type { Adds, Reply, Scalar } from '@/api/endpoint'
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
  /** who gets it and how, as a person compares them */
  terms: (reply: T) => unknown[]
  state: (reply: T) => PayoutState
  /** reads the page anew */
  refresh: () => unknown
  /** what is sent, where the server has other names for it */
  request?: (of: Remittance) => P
}

/**
 * Pays out once, and only what was asked about: just before the money moves the record is read, and where its sum or its
 * payee has changed the page shows the new ones and waits for another tap. It takes the record that the question spoke
 * of, since the page may have read another one by the answer.
 */
export function usePayout<T extends object, P extends object = Remittance>(
  change: Adds<object, P>,
  { id, read, terms, state, refresh, request = of => of as Remittance & P }: PayoutOptions<T, P>,
) {
  let asked: T
  function moved(now: T) {
    const [was, is] = [state(asked), state(now)]
    if (is.at !== was.at) return is.paid ? '已经打款，无需再次操作' : '申请状态已变更'
    const isSame = same([is.sum, ...terms(now)], [was.sum, ...terms(asked)])
    return isSame ? undefined : '打款信息已变更，请核对后再打款'
  }

  const pay = useOnce(change, {
    name: ({ amount }) => `打款 ￥${amount}`,
    about: `申请 ${id}`,
    keep: ['id'],
    request: ({ id, manual }: Remittance & { amount: Scalar }) => request({ id, manual }),
    look: ({ id }): Promise<Reply<PayoutState>> => extract(read({ id }, false), state),
    made: (before, now) => (now.at === before.at ? false : now.paid || undefined),
    known: () => state(asked),
    via: send => asSeen(() => read({ id }), moved, send),
    refresh,
  })
  return (manual: 0 | 1, of: T) => {
    asked = of
    return pay({ id, manual, amount: state(of).sum ?? '' })
  }
}
