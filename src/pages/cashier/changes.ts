import { ref } from 'vue'
import type { Reply } from '@/api/endpoint'
import { turns } from '@/platform/turns'
import { sessionEnded } from '@/utils/request'

/** Counts the changes of the statement that have ended, whichever page sent them: an older reading lacks the latest. */
export const ended = ref(0)

/** The same person may sell on another phone: a reading tells only for a moment what stood there before a change. */
export const isFresh = (readAt: number) => performance.now() - readAt < 3000

let next = turns()
// whoever signs in next waits for nothing
sessionEnded.on(() => (next = turns()))

/**
 * Changes the open statement, one change after the other. What follows one, such as reading the statement anew, ends
 * before the next begins.
 */
export function inTurn<T>(change: () => Promise<Reply<T>>, then?: (reply: Reply<T>) => unknown): Promise<Reply<T>> {
  const answer = next(change).finally(() => ended.value++)
  if (then) next(async () => then(await answer)).catch(() => {})
  return answer
}

/** What needs the statement as it is after all changes so far, and before any later one. */
export const afterChanges = <T>(run: () => Promise<T>): Promise<T> => next(run)
