import type { Reply } from '@/api/endpoint'
import { useAction } from '@/composables/useAction'
import type { ActionOptions } from '@/composables/useAction'
import { useHandOff } from '@/composables/useHandOff'
import { usePageTimers } from '@/composables/usePageTimers'
import { showModal } from '@/utils/feedback'
import { withKnownOutcome } from '@/utils/outcome'
import type { OutcomeOptions } from '@/utils/outcome'
import { useRouter } from '@/utils/router'
import type { VerifyLookupResult } from '@/utils/verify'

/** What the desk found for the code. Without it, as in a window that was opened anew, the page goes back at once. */
export function useFound<T>(code: string, pick: (found: VerifyLookupResult) => T | undefined): T | undefined {
  const found = useHandOff().take('verifyLookup')
  const record = code && found ? pick(found) : undefined
  if (!record) void useRouter().back()
  return record
}

interface WriteOffOptions<R> extends OutcomeOptions<R>, Pick<ActionOptions<[], object>, 'check' | 'mask' | 'refused'> {
  ask: string
  /** tells of the success; both buttons of its dialog leave the page */
  done: string
  showCancel?: boolean
}

/** A write-off that counts once: a question, the call, and the way back to the desk. */
export function useWriteOff<R>(
  send: () => Promise<Reply<object>>,
  { lookup, made, ask, done, showCancel = false, ...options }: WriteOffOptions<R>,
) {
  const { backAfter } = usePageTimers()
  const known = withKnownOutcome(send, { lookup, made })
  return useAction(() => known(), {
    ...options,
    ask: () => (known.isUnknown() ? undefined : ask),
    async then() {
      await showModal({ title: '提示', content: done, showCancel, icon: 'success' })
      await backAfter(0)
    },
  })
}
