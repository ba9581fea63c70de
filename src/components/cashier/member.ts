import { computed } from 'vue'
import { delStatmember, getMemberInfo, getMemberReceive } from '@/api/cashier'
import type { CashierMember } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import type { Reply, Scalar } from '@/api/endpoint'
import { useInsistent } from '@/composables/useInsistent'
import { useLatest } from '@/composables/useLatest'
import { createChannel } from '@/platform/channel'
import { onPageShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { showToast } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { sessionEnded } from '@/utils/request'
import { keyHere } from '@/utils/windows'

/** What stood on the statement has been paid: from now on it is the next customer's. */
export const saleEnded = createChannel()

/** A sale whose member leaves the counter, until the platform has said who is bound then. */
interface Release {
  /** Others may have been served since: only this member is let go, nobody when empty. */
  only?: Scalar
}
let releasing: Promise<boolean> | undefined
// a call that met the end of its session never ends
sessionEnded.on(() => (releasing = undefined))

async function letGo(key: string, { only }: Release, loud: boolean) {
  const bound = only === undefined ? undefined : await getMemberInfo(undefined, loud)
  if (bound && bound.error !== 0) return false
  // nobody may come as null
  if (!bound || sameId({ ...bound.data }.id || '', only)) {
    if (isLost(await delStatmember({}, loud))) return false
    const { forcedMemberbind: memberId } = getGlobalStore()
    if (memberId && isLost(await getMemberReceive({ memberId }, loud))) return false
  }
  storage.remove(key)
  return true
}

/**
 * After a sale the next customer is another one, unless the counter was opened for one member. The sale begins it, and
 * whoever serves the next one waits for it. False means that nobody knows yet who is bound.
 */
export async function releaseMember(ended?: Release): Promise<boolean> {
  const key = keyHere('leaving_member')
  if (ended) storage.set(key, ended)
  const release = storage.get<Release>(key)
  if (!release) return true
  return (releasing ??= letGo(key, release, !ended).finally(() => (releasing = undefined)))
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
  const { reply, lost, load } = useLatest(async (quiet: boolean): Promise<Awaited<ReturnType<typeof getMemberInfo>>> =>
    (await releaseMember()) ? getMemberInfo(undefined, !quiet) : {},
  )
  const member = computed<CashierMember | undefined>(() => {
    const found = reply.value?.data
    return found?.id ? found : undefined
  })
  let newest: Promise<boolean> | undefined
  /** Whether there was an answer. Whoever waits for an earlier reading gets that of the newest. */
  function ask(quiet: boolean): Promise<boolean> {
    const mine: Promise<boolean> = load(quiet).then(isRead => (mine === newest ? isRead : newest!))
    return (newest = mine)
  }
  // less and less often, and quietly: what was told meanwhile stays readable
  const renew = useInsistent(() => ask(true), { pause: 3000, longest: 60000, quiet: true })
  /** A page without an answer would offer neither the member nor to choose one. */
  async function read() {
    if (!(await ask(false)) && lost.value) void renew()
  }

  let isRead = false
  /** Whether the member on the page is bound by now. If not, the page shows who is. */
  async function isAsShown() {
    const shown = member.value?.id
    isRead = await ask(true)
    return isRead && sameId(member.value?.id, shown)
  }
  function explain() {
    if (!isRead) return '没有读到会员信息，还没有提交，请重试'
    return member.value ? `会员已换成“${member.value.nickName}”，请核对后再操作` : '会员已退出，请重新选择'
  }

  /** Just before something is booked: whether it would be this member's. */
  async function isStill() {
    const still = await isAsShown()
    if (!still) showToast(explain())
    return still
  }

  onPageShow(read)
  return {
    member,
    /** known to be nobody */
    isNobody: computed(() => !!reply.value && !member.value),
    read,
    renew: () => void renew(),
    isStill,
    /** what a payment asks of its page */
    person: { isAsShown, explain },
  }
}
