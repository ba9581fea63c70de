import { isLost } from '@/api/endpoint'
import type { Reply, Success } from '@/api/endpoint'
import { topPage } from '@/platform/pages'
import { showModal, withLoading } from './feedback'
import { useRouter } from './router'

export interface OutcomeOptions<L> {
  /** looks the record up as it is now, without a toast of its own */
  lookup: () => Promise<Reply<L>>
  /**
   * Whether the record shows that the change was made; undefined when it can't tell. Where the server refuses a
   * changed record, leave it out.
   */
  made?: (now: Success<L>) => boolean | undefined
}

const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })

/**
 * Makes a change that must not be made twice, such as a write-off. When its answer is lost, the record is looked up
 * before anyone can try again: if the change has counted, the call answers as a success. A record that can't be
 * changed any more, or that doesn't show what has happened, is told and its page closes.
 */
export function withKnownOutcome<A extends unknown[], T, L>(
  change: (...args: A) => Promise<Reply<T>>,
  { lookup, made = () => false }: OutcomeOptions<L>,
) {
  let unknown = false

  async function findOut(page = topPage.value): Promise<Reply<object>> {
    const now = await withLoading(lookup(), '正在查询结果...')
    unknown = isLost(now)
    if (unknown) {
      const content = '网络中断，还不知道刚才是否成功。请在网络恢复后查询结果。'
      const { confirm } = await showModal({ title: '提示', content, confirmText: '查询结果', cancelText: '稍后' })
      return confirm ? findOut(page) : {}
    }
    const counted = now.error === 0 && made(now)
    if (counted) return { error: 0 }
    if (counted === false && now.error === 0) await tell('网络中断，刚才没有成功，请重新操作。')
    else {
      await tell(
        now.error === 0 ? '网络曾中断，无法确认刚才是否成功，请先查看记录。' : `网络曾中断，现在查询到：${now.message}`,
      )
      if (topPage.value === page) await useRouter().back()
    }
    return {}
  }

  async function run(...args: A): Promise<Reply<T | object>> {
    if (unknown) return findOut()
    const page = topPage.value
    const reply = await change(...args)
    return isLost(reply) ? findOut(page) : reply
  }
  /** the next call only finds out what the last one did, so there is nothing to be asked before it */
  return Object.assign(run, { isUnknown: () => unknown })
}

/**
 * The same for a change that only shows beside how the record stood just before it, such as one more coupon: the
 * record is looked up first as well.
 */
export function withComparedOutcome<A extends unknown[], T, L>(
  change: (...args: A) => Promise<Reply<T>>,
  { lookup, made }: { lookup: () => Promise<Reply<L>>; made: (before: L, now: L) => boolean | undefined },
) {
  let before: Reply<L> = {}
  const known = withKnownOutcome(change, {
    lookup,
    made: now => (before.error === 0 ? made(before, now) : undefined),
  })

  async function run(...args: A) {
    if (!known.isUnknown()) before = await lookup()
    return known(...args)
  }
  return Object.assign(run, { isUnknown: known.isUnknown })
}
