import type { MemberRecord } from '@/api/member'
import { onPageShow } from '@/platform/pages'
import { getGlobalStore } from '@/store'

/** What one page hands to another, by kind. Each pair of pages adds its own kind. */
export interface HandOffs {
  /** the answer of /pages/member/list to a page that opened it with the action "select" or "backstage" */
  selectMember: { member: MemberRecord }
}

type Kind = keyof HandOffs
type Slot = Record<string, unknown> | null

/**
 * The one slot between a page and the one above it: `give` before opening or going back, `take` in the page that
 * was opened, `onAnswer` in the opener. Records pass by reference. Each time the opener is shown the slot is emptied.
 */
export function useHandOff() {
  const store = getGlobalStore()

  function give<K extends Kind>(kind: K, payload: HandOffs[K]) {
    store.tempData = { [kind]: true, ...(payload as object) }
  }

  function take<K extends Kind>(kind: K): HandOffs[K] | undefined {
    const slot = store.tempData as Slot
    if (!slot?.[kind]) return undefined
    store.tempData = null
    return slot as HandOffs[K]
  }

  function onAnswer(answers: { [K in Kind]?: (payload: HandOffs[K]) => void }) {
    onPageShow(() => {
      for (const kind of Object.keys(answers) as Kind[]) {
        const payload = take(kind)
        if (payload) (answers[kind] as ((payload: unknown) => void) | undefined)?.(payload)
      }
      store.tempData = null
    })
  }

  return { give, take, onAnswer }
}
