import { shallowRef, watch } from 'vue'
import { isLost } from '@/api/endpoint'
import type { Reply, Success } from '@/api/endpoint'
import { unlessGivenUp } from '@/platform/http'
import { navigateBack, onPageShow, topPage, usePage } from '@/platform/pages'
import { showToast, whileOpening } from '@/utils/feedback'
import { inManner } from '@/utils/request'
import { usePageTimers } from './usePageTimers'

export interface DetailOptions {
  /** where it is given the page needs it, and goes back at once when it is empty */
  id?: unknown
  /** whoever may not open the page is told so, and led back */
  may?: boolean
  /** the page stays after a failure, to offer another try or an empty list */
  stay?: boolean
  /** the page is left after a later refusal too: what it worked on is closed to it now */
  leaves?: boolean
  /** loads again each time the page comes on screen */
  everyShow?: boolean
  /** no indicator while it loads, so that a text which tells why the page opened stays readable */
  quiet?: boolean
  /** how long the server's text stays readable before a failed page goes back */
  delay?: number
}

/** A read that got no answer is repeated after a while, less and less often. */
const firstPause = 3000
const longestPause = 60000
/** ms until then, where the page shows an earlier answer */
const timeout = 20000

/**
 * The record of a page: it draws after the first success, and leaves the page when that load fails. What is drawn
 * stays in use while it loads again, without an indicator, until it was answered: what an action has told is being read.
 */
export function useDetail<T>(read: () => Promise<Reply<T>>, options: DetailOptions) {
  const { may = true, stay = false, leaves = false, everyShow = false, quiet = false, delay = 1500 } = options
  const page = usePage()
  const { after, backAfter } = usePageTimers()
  const detail = shallowRef<Success<T>>()
  const failed = shallowRef(false)
  /** what is drawn may be out of date, until the reading that follows it was answered */
  const renewing = shallowRef(false)

  function load(): Promise<Reply<T>> {
    if (may) return read()
    showToast('无权限访问')
    return Promise.resolve({ error: 1 })
  }

  let loads = 0
  /** between two tries of a reading that got no answer */
  let rests = false

  async function reload(pause = 0) {
    const mine = ++loads
    rests = false
    failed.value = false
    const renews = (renewing.value = !!detail.value)
    const reading = renews ? inManner({ quiet: pause > 0, timeout }, load) : load()
    const reply = await (renews || quiet ? reading : whileOpening(reading))
    if (mine !== loads) return
    renewing.value = renews && isLost(reply)
    if (reply.error === 0) detail.value = reply
    else if (renews) {
      const next = Math.min(pause * 2 || firstPause, longestPause)
      rests = isLost(reply)
      if (rests) after(next, () => mine === loads && void reload(next))
      else if (leaves) await backAfter(delay)
    } else {
      failed.value = true
      if (!stay) await backAfter(delay)
    }
  }

  const isSettled = () => !renewing.value && !!(detail.value || failed.value)

  /**
   * Whether the page shows its record as it stands now: what takes a copy of it, such as an editor, opens after that.
   * Nothing opens for those who stop waiting, or have left the page.
   */
  async function settled(): Promise<boolean> {
    if (isSettled()) return true
    if (rests) void reload()
    const reading = new Promise(resolve => void watch(isSettled, resolve, { once: true }))
    return whileOpening(
      unlessGivenUp(reading).then(
        () => topPage.value === page,
        () => false,
      ),
    )
  }

  if ('id' in options && !options.id) void navigateBack()
  else if (everyShow) onPageShow(() => void reload())
  else void reload()
  // as a listener it would take the tap for its pause
  return { detail, failed, renewing, settled, reload: () => reload() }
}
