import { ref } from 'vue'
import type { Failure, Reply, Success } from '@/api/endpoint'
import type { ModalOptions } from '@/platform/feedback'
import { topPage } from '@/platform/pages'
import { afterSecondTap } from '@/platform/taps'
import { lostFile, showFault, showModal, showToast, withCover } from '@/utils/feedback'

export interface ActionOptions<A extends unknown[], T> {
  /** the first rule that the input breaks, as its text; with it a file that was not stored is one too */
  check?: (...args: A) => string | false | undefined
  /** a question before the call; a text stands in a dialog titled "提示" */
  ask?: string | ModalOptions | ((...args: A) => string | ModalOptions | undefined)
  /** it refuses, or takes something away: the question's button is red */
  danger?: boolean | ((...args: A) => boolean | undefined)
  /**
   * The page is covered while the call runs, with the usual text or this one. Without it others go on meanwhile, and
   * what follows may close, empty or leave nothing.
   */
  mask?: boolean | string
  /** the text that tells of the success */
  success?: string | ((...args: A) => string | undefined)
  /** what follows the success; the action stays busy until it has ended, also when it leaves the page */
  then?: (reply: Success<T>, ...args: A) => unknown
  /** what follows a refusal by the server, or an answer that got lost: the record may stand otherwise by now */
  refused?: (reply: Failure) => unknown
}

/** In this time a second tap of the same finger may still come: it must not speak over the success. */
const sameTap = 400

/**
 * An action that never runs twice: `busy` holds from the tap until the call and what follows it have ended. After a
 * refusal the server's text stays readable and everything typed is kept.
 */
export function useAction<A extends unknown[], T>(
  call: (...args: A) => Promise<Reply<T>>,
  { check, ask, danger, mask = true, success, then, refused }: ActionOptions<A, T> = {},
) {
  const busy = ref(false)
  let tapped = 0

  async function attempt(...args: A): Promise<boolean> {
    const page = topPage.value
    const wrong = check && (check(...args) || lostFile())
    if (wrong) {
      showFault(wrong)
      return false
    }
    const question = typeof ask === 'function' ? ask(...args) : ask
    if (question) {
      const dialog = typeof question === 'string' ? { title: '提示', content: question } : question
      const red = typeof danger === 'function' ? danger(...args) : danger
      if (!(await showModal({ ...(red && { confirmColor: 'var(--danger)' }), ...dialog })).confirm) return false
      tapped = performance.now()
    }
    const reply = await withCover(() => call(...args), mask)
    if (reply.error !== 0) {
      await refused?.(reply)
      return false
    }
    const told = typeof success === 'function' ? success(...args) : success
    if (told) showToast(topPage.value === page ? told : `“${page?.title}”：${told}`)
    await then?.(reply, ...args)
    return true
  }

  async function run(...args: A): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    tapped = performance.now()
    const page = topPage.value
    let done = false
    try {
      done = await attempt(...args)
      return done
    } finally {
      // on another page that tap meets what has just appeared, which takes none yet
      const rest = done && topPage.value === page ? tapped + sameTap - performance.now() : 0
      if (rest > 0) afterSecondTap(rest, () => (busy.value = false))
      else busy.value = false
    }
  }

  return { run, busy }
}
