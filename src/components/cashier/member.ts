import { computed } from 'vue'
import { delStatmember, getMemberInfo, getMemberReceive } from '@/api/cashier'
import type { CashierMember } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import type { Reply, Scalar } from '@/api/endpoint'
import { useLatest } from '@/composables/useLatest'
import { useRenewal } from '@/composables/useRenewal'
import { createChannel } from '@/platform/channel'
import { onPageShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { showToast } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { keyHere } from '@/utils/windows'

/** What stood on the statement has been paid: from now on it is the next customer's. */
export const saleEnded = createChannel()

/** The sale whose member leaves the counter, until the platform has said that nobody is bound any more. */
interface Release {
  order: string
  open?: boolean
}
let releasing: Promise<boolean> | undefined

async function letGo(key: string, { order }: Release, loud: boolean) {
  if (isLost(await delStatmember({}, loud))) return false
  const { forcedMemberbind: memberId } = getGlobalStore()
  if (memberId && isLost(await getMemberReceive({ memberId }, loud))) return false
  storage.set(key, { order })
  return true
}

/**
 * After a sale the next customer is another one, unless the counter was opened for one member. The sale's page names
 * its order, which lets go once, however often that page opens; whoever serves the next one waits for it. False means
 * that nobody knows yet who is bound.
 */
export async function releaseMember(order = ''): Promise<boolean> {
  const key = keyHere('released_member')
  const last = storage.get<Release>(key)
  const release = order && last?.order !== order ? { order, open: true } : last
  if (!release?.open) return true
  storage.set(key, release)
  return (releasing ??= letGo(key, release, !order).finally(() => (releasing = undefined)))
}

/** The member comes to what the operator has open at the counter. */
export async function bindMember(memberId: Scalar): Promise<Reply<object>> {
  return (await releaseMember()) ? getMemberReceive({ memberId }) : {}
}

/**
 * The member bound to what the operator has open at the counter, or nobody. The server knows it, and it is the same on
 * all pages of the counter and all phones of the operator. A failed read keeps the member that was shown.
 */
export function useBoundMember() {
  const { reply, load } = useLatest(async (quiet: boolean): Promise<Awaited<ReturnType<typeof getMemberInfo>>> =>
    (await releaseMember()) ? getMemberInfo(undefined, !quiet) : {},
  )
  const member = computed<CashierMember | undefined>(() => {
    const found = reply.value?.data
    return found?.id ? found : undefined
  })
  const renew = useRenewal(() => load(true))

  /** Just before something is booked: whether it would be this member's. If not, the page shows whose. */
  async function isStill() {
    const shown = member.value?.id
    if (!(await load(true))) {
      showToast('没有读到会员信息，还没有提交，请重试')
      return false
    }
    const now = member.value
    if (sameId(now?.id, shown)) return true
    showToast(now ? `会员已换成“${now.nickName}”，请核对后再操作` : '会员已退出，请重新选择')
    return false
  }

  onPageShow(() => void load(false))
  return {
    member,
    /** known to be nobody */
    isNobody: computed(() => !!reply.value && !member.value),
    read: () => load(false),
    renew: () => void renew(),
    isStill,
  }
}
