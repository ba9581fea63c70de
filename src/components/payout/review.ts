import type { Reply, Scalar, Success } from '@/api/endpoint'
import { is } from '@/utils/flags'
import { useOnce } from '@/composables/useOnce'
import { payoutStatus } from './actions'

/** What the withdrawals of rewards and of commissions have in common. */
interface Withdrawal {
  status?: Scalar
  type?: Scalar
  final_commission?: Scalar
  alipay?: string
  realname?: string
  bank_name?: string
  bank_card?: string
}

type Of = { id: Scalar }

/** The steps of a review: after a lost answer the state of the withdrawal tells whether one was made. */
export const reviewSteps =
  <T extends object>(
    id: Scalar,
    read: (of: Of, loud?: boolean) => Promise<Reply<T>>,
    withdrawalOf: (reply: Success<T>) => Withdrawal,
  ) =>
  (change: (of: Of) => Promise<Reply<object>>, name: string, to: string) =>
    useOnce(() => change({ id }), {
      name: () => name,
      about: `提现 ${id}`,
      look: () => read({ id }),
      made: (_, reply) => is(withdrawalOf(reply).status, to),
    })

export const payoutState = ({ final_commission, status }: Withdrawal) => ({
  sum: final_commission,
  paid: is(status, payoutStatus.paid),
  at: String(status),
})

/** Where the money goes, as a person compares it before a payout. */
export const payeeOf = (of: Withdrawal) => [of.type, of.alipay, of.realname, of.bank_name, of.bank_card]
