import { getMember, getMemberInfo } from '@/api/cashier'
import type { CashierMember } from '@/api/cashier'
import { extract } from '@/api/endpoint'
import type { Adds, Reply } from '@/api/endpoint'
import type { useBoundMember } from '@/components/cashier/member'
import { useOnce } from '@/composables/useOnce'
import { sameId } from '@/utils/flags'
import { hasGained } from '@/utils/readings'

interface Gift<P> {
  name: (gift: P) => string
  /** where it shows, and by how much */
  purse: 'credit' | 'couponCount'
  amount: (gift: P) => number
  /** it was found to have arrived, and others may have been chosen since */
  arrived?: (gift: P) => void
}

interface Given<P> {
  gift: P
  /** the member's, who can be asked for by it */
  mobile?: string
}

/** Gives something to the member on the page, who is asked for just before it leaves. */
export function useGift<P extends object>(
  change: Adds<object, P>,
  { name, purse, amount, arrived }: Gift<P>,
  { member, isStill, renew }: ReturnType<typeof useBoundMember>,
) {
  const holds = ({ id, [purse]: held }: Partial<CashierMember>) => ({ id, held })
  let asked = 0
  /** nothing was waited for since */
  const isFresh = () => performance.now() - asked < 1000

  const give = useOnce(change, {
    name: ({ gift }) => name(gift),
    about: () => (member.value ? `会员 ${member.value.id}` : ''),
    request: ({ gift }: Given<P>) => gift,
    keep: ['gift'],
    // the counter may serve somebody else by now
    look: ({ mobile }) =>
      // nobody may come as null
      extract(mobile ? getMember({ info: mobile, type: 'mobile' }) : getMemberInfo(), ({ data }) => holds({ ...data })),
    made: (before, now, { gift }) =>
      sameId(before.id, now.id) ? hasGained(before.held, now.held, amount(gift)) : undefined,
    known: () => (isFresh() && member.value ? holds(member.value) : undefined),
    via: async send => (isFresh() || (await isStill()) ? send() : { error: 1 }),
    refresh({ gift }) {
      arrived?.(gift)
      renew()
    },
  })

  return async (gift: P): Promise<Reply<object>> => {
    if (!(await isStill())) return {}
    asked = performance.now()
    return give({ gift, mobile: member.value?.mobile })
  }
}
