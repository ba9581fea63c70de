import { ref, toRaw } from 'vue'
import type { Ref } from 'vue'
import { isLost } from '@/api/endpoint'
import type { Reply, Success } from '@/api/endpoint'
import { deepClone } from '@/utils'
import { mergeChanges } from '@/utils/changes'
import type { Clash } from '@/utils/changes'
import { showModal, showToast } from '@/utils/feedback'
import { readAnew } from '@/utils/seen'

interface WholeOptions<T> {
  /** why what was typed can't be saved any more, now that the record has moved on */
  closed?: (now: T, read: T, mine: T) => string | false | undefined
  /** a question about fields that were changed here and elsewhere; without one what was typed here counts */
  ask?: (clashes: Clash[]) => string | undefined
}

/**
 * A form that sends its whole record. It is read anew just before, so that what this person hasn't changed goes out as
 * it is by now, and no later reading takes away what was typed.
 */
export function useWholeRecord<R, T extends object>(
  call: () => Promise<Reply<R>>,
  read: (reply: Success<R>) => T,
  { closed, ask }: WholeOptions<T> = {},
) {
  const form = ref() as Ref<T | undefined>
  /** as this person found it, or has saved it */
  let known: T
  /** what may have been saved: its answer was lost */
  let doubtful: T | undefined
  let readings = 0

  /** Where a form begins that is there before its record, or with one that the page has read. */
  function begin(record: T): Ref<T> {
    form.value = deepClone(record)
    known = deepClone(record)
    doubtful = undefined
    return form as Ref<T>
  }

  function take(now: T, met?: (clash: Clash) => void) {
    const mine = toRaw(form.value)
    if (!mine) return begin(now)
    const found = deepClone(now)
    // what has been put back since then is a change too
    const others = doubtful ? mergeChanges(doubtful, mine, now) : now
    form.value = mergeChanges(known, mine, others, met)
    known = found
  }

  /** What the page shows: the load of `useDetail`. */
  async function load(): Promise<Reply<R>> {
    const mine = ++readings
    const reply = await call()
    if (reply.error === 0 && mine === readings) take(read(reply))
    return reply
  }

  /** What the program writes into the record, or another call has saved: no change of this form. */
  const adopt = (change: (record: T) => void) => [form.value!, known].forEach(change)

  async function save<S>(send: (record: T) => Promise<Reply<S>>): Promise<Reply<S>> {
    readings++
    const reply = await readAnew(call)
    if (reply.error !== 0) return reply
    const now = read(reply)
    const faultSince = (from = known) => closed?.(now, from, toRaw(form.value!))
    // what has moved may be what this form has sent
    const fault = faultSince() && faultSince(doubtful)
    if (fault) {
      showToast(fault)
      return { error: 1 }
    }
    const clashes: Clash[] = []
    take(now, clash => clashes.push(clash))
    const content = ask?.(clashes)
    if (content && !(await showModal({ title: '提示', content, cancelText: '返回修改' })).confirm) return { error: 1 }
    const sent = deepClone(toRaw(form.value!))
    const saved = await send(sent)
    if (saved.error === 0) known = sent
    if (saved.error === 0 || isLost(saved)) doubtful = isLost(saved) ? sent : undefined
    return saved
  }

  /** The record as this person found it, or has saved it. */
  const asRead = () => known

  return { form, begin, load, adopt, save, asRead }
}

export type WholeRecord<T extends object> = Pick<ReturnType<typeof useWholeRecord<object, T>>, 'form' | 'save'>
