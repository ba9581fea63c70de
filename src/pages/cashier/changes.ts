import { ref } from 'vue'
import type { Reply } from '@/api/endpoint'
import { sessionEnded } from '@/utils/request'

/** Counts the changes of the statement that have ended, whichever page sent them: an older reading lacks the latest. */
export const ended = ref(0)

let last: Promise<unknown> = Promise.resolve()
// whoever signs in next waits for nothing
sessionEnded.on(() => (last = Promise.resolve()))

/**
 * Changes the open statement, one change after the other. What follows one, such as reading the statement anew, ends
 * before the next begins.
 */
export function inTurn<T>(change: () => Promise<Reply<T>>, then?: (reply: Reply<T>) => unknown): Promise<Reply<T>> {
  const answer = last.then(change).finally(() => ended.value++)
  last = answer.then(then).catch(() => {})
  return answer
}

/** What needs the statement as it is after all changes so far, and before any later one. */
export function afterChanges<T>(run: () => Promise<T>): Promise<T> {
  const answer = last.then(run)
  last = answer.catch(() => {})
  return answer
}
