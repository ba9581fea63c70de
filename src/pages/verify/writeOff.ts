import type { Reply } from '@/api/endpoint'
import { useAction } from '@/composables/useAction'
import type { ActionOptions } from '@/composables/useAction'
import { useHandOff } from '@/composables/useHandOff'
import { usePageTimers } from '@/composables/usePageTimers'
import { pause } from '@/utils'
import { failureText, showModal, showToast } from '@/utils/feedback'
import { isRefused, isUnanswered, readQuietly } from '@/utils/outcome'
import { useRouter } from '@/utils/router'
import type { VerifyLookupResult } from '@/utils/verify'

/** What the desk found for the code. Without it, as in a window that was opened anew, the page goes back at once. */
export function useFound<T>(code: string, pick: (found: VerifyLookupResult) => T | undefined): T | undefined {
  const found = useHandOff().take('verifyLookup')
  const record = code && found ? pick(found) : undefined
  if (!record) void useRouter().back()
  return record
}

/**
 * Reads anew what is to be written off. What was used up elsewhere leads back to the desk, with the reason; until then
 * the page stays covered, or a second tap would ask at the desk about it.
 */
export function useReadAgain<R>(read: () => Promise<Reply<R>>): () => Promise<Reply<R>> {
  const { backAfter } = usePageTimers()
  return async () => {
    const reply = await read()
    if (reply.error === 0 || isUnanswered(reply)) return reply
    showToast(failureText(reply))
    // a busy platform refuses too, for a moment: what was weighed and counted here stays
    await pause(600)
    if (isRefused(await readQuietly(read))) await backAfter(0)
    return reply
  }
}

interface WriteOffOptions extends Pick<ActionOptions<[], object>, 'check' | 'refused'> {
  ask: string
  /** tells of the success; both buttons of its dialog leave the page */
  done: string
  showCancel?: boolean
}

/** A write-off: a question, a call that finds out what a lost answer has done, and the way back to the desk. */
export function useWriteOff(
  send: () => Promise<Reply<object>>,
  { ask, done, showCancel = false, ...options }: WriteOffOptions,
) {
  const { backAfter } = usePageTimers()
  return useAction(send, {
    ...options,
    ask,
    async then() {
      await showModal({ title: '提示', content: done, showCancel, icon: 'success' })
      await backAfter(0)
    },
  })
}
