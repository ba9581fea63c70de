import { toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { isLost, sending } from '@/api/endpoint'
import type { Adds, Reply, Success } from '@/api/endpoint'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { failureText, showToast } from '@/utils/feedback'
import { isOn } from '@/utils/flags'
import {
  ask,
  findOut,
  followUp,
  isUnanswered,
  lostText,
  outcomeOf,
  readQuietly,
  search,
  tellLost,
} from '@/utils/outcome'
import type { Found } from '@/utils/outcome'
import { ApiStatus, sessionEnded } from '@/utils/request'

/** Whether a change was made; an answer with fields has to be rebuilt from the reading. */
export type Made<T> = (object extends T ? boolean | T : false | T) | undefined

interface Sending<T, P, E> {
  /** what is sent, for the dialogs: 余额 +50. It names nobody, since it is kept. */
  name: (sent: NoInfer<E>) => string
  /** the record that is changed, where changes of another one need not wait for it */
  about?: MaybeRefOrGetter<unknown>
  /** the server's parameters, where they are others than the entries */
  request?: (entries: E) => P
  /** an earlier change has counted after all: reads the page anew */
  refresh?: () => unknown
  /** sends, and answers what the server asks: send => sendOrAsk(rule, send) */
  via?: (send: (extra?: object) => Promise<Reply<T>>) => Promise<Reply<T>>
  /** for a queue of customers: what became of an earlier entry is told in passing, and the next one is sent on */
  passing?: boolean
}

interface Looking<T, L, E> {
  /** Reads where the change shows. It uses only what was sent, and after a restart no names, numbers and addresses. */
  look: (sent: NoInfer<E>) => Promise<Reply<L>>
  /** true for what is new, or has moved by exactly what was sent; false while all is as before; else undefined */
  made: (before: NoInfer<L>, now: NoInfer<L>, sent: NoInfer<E>) => Made<T>
  /** what the page has read since its last change, in place of the look before */
  known?: (sent: NoInfer<E>) => L | undefined
}

export type OnceOptions<T, P, L, E> = Sending<T, P, E> &
  (Looking<T, L, E> | { [key in keyof Looking<T, L, E>]?: never })

/** A change whose answer is missing, and how the record stood just before. */
interface Doubt<L, E> {
  sent: E
  label: string
  before?: L
}

const secret = /password|payment_?code|pay_?code|auth_?code/i
const personal = /mobile|phone|address|(^|_)(nick|real|user)?name$|realname|nickname|id_?card/i

/** A copy of a record without the fields of such names, at any depth. */
function without<T>(fields: RegExp, record: T): T {
  return JSON.parse(
    JSON.stringify(record ?? null, (key, value: unknown) => (fields.test(key) ? undefined : value)),
  ) as T
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** What has been sent last for each kind of change, while it may still arrive; it ends with the run of the app. */
const doubts = new Map<string, Doubt<unknown, unknown>>()
/** What has counted last of each kind, and the page that sent it. */
const counted = new Map<string, { sent: unknown; reply: Reply<unknown>; by: object }>()
/** The changes without an answer that are asked for although nobody waits. */
const followed = new Set<string>()
/** One change after the other, whichever page sends it. */
const queues = new Map<string, Promise<unknown>>()
// a call that met the end of its session never ends
sessionEnded.on(() => queues.clear())

/**
 * Sends a change that must count once: sent twice, it counts twice. After a lost answer it finds out what the change
 * did before anything can be sent again, also after a restart. A success is always that of the entries of this call.
 */
export function useOnce<T extends object, P extends object, L extends object = object, E = P>(
  change: Adds<T, P>,
  options: OnceOptions<T, P, L, E>,
): (entries: E) => Promise<Reply<T>> {
  const { name, about, request, refresh, via = send => send(), passing = false } = options
  const { look, made, known } = options as Partial<Looking<T, L, E>>
  const by = {}

  function keyOf() {
    const { uid, shopId, storeId, isMultistore } = getGlobalStore()
    const address = change.route.replace(/^\w+ /, '')
    return ['once', uid, shopId, isOn(isMultistore) ? storeId : 0, address, toValue(about) ?? ''].join(' ')
  }

  /** What is stored tells of a change without an answer; in the same run its whole entries are known. */
  function openDoubt(key: string) {
    const stored = storage.get<Doubt<L, E>>(key)
    return stored && ((doubts.get(key) as Doubt<L, E> | undefined) ?? stored)
  }

  function keep(key: string, doubt: Doubt<L, E>) {
    doubts.set(key, doubt)
    storage.set(key, { ...doubt, sent: without(personal, doubt.sent) })
  }

  function judge({ before, sent }: Doubt<L, E>, now: Reply<L>): Found<T> {
    if (isUnanswered(now)) return { is: 'unknown' }
    if (now.error !== 0) return { is: 'unclear', message: failureText(now) }
    const found = before && made!(before, now, sent)
    if (found === undefined) return { is: 'unclear' }
    return found
      ? { is: 'made', reply: { error: 0, ...(found === true ? {} : (found as T)) } as Success<T> }
      : { is: 'missing' }
  }

  const readNow = (sent: E) => readQuietly(() => look!(sent))
  const lookFor = (doubt: Doubt<L, E>) => async (): Promise<Found<T>> =>
    !look ? { is: 'unclear' } : judge(doubt, await readNow(doubt.sent))

  /** The change is no longer open. It stays in mind, since it may arrive even later. */
  function close(key: string, doubt: Doubt<L, E>, found: Found<T>) {
    storage.remove(key)
    doubts.set(key, found.is === 'unclear' ? { ...doubt, before: undefined } : doubt)
  }

  /** Before anything else leaves, what became of the change before; false when this one is not to be sent. */
  async function settle(key: string, sent: E, label: string): Promise<boolean> {
    const earlier = openDoubt(key)
    if (!earlier) return true
    const found = await findOut(earlier.label, lookFor(earlier))
    if (found.is === 'unknown') {
      void follow(key)
      return false
    }
    close(key, earlier, found)
    if (found.is === 'made') void refresh?.()
    if (isSame(without(personal, earlier.sent), without(personal, sent))) return true
    const past = `之前的${outcomeOf(earlier.label, found)}`
    if (!passing) return ask(`${past}。这次的“${label}”还没有提交，现在提交吗？`, '提交', '取消')
    showToast(past)
    return true
  }

  async function attempt(key: string, entries: E, atTap: unknown): Promise<Reply<T>> {
    const sent = without(secret, entries)
    const label = name(entries)
    // somebody left while it was under way, came back and took it for lost
    const last = counted.get(key)
    const isRepeated = !passing && last && last !== atTap && last.by !== by && isSame(last.sent, sent)
    if (isRepeated && !(await asksAgain(label, { is: 'made' }))) return last.reply as Reply<T>
    if (!(await settle(key, sent, label))) return {}

    const doubtful = doubts.get(key) as Doubt<L, E> | undefined
    const read = doubtful ? undefined : known?.(sent)
    const now: Reply<L> | undefined = read ? { error: 0, ...read } : look && (await readNow(sent))
    if (now && isUnanswered(now)) {
      if (isLost(now)) showToast(`网络异常，“${label}”没有提交`)
      return {}
    }
    if (doubtful && isSame(doubtful.sent, sent)) {
      const found: Found<T> = now ? judge(doubtful, now) : { is: 'unclear' }
      // with a queue waiting, only what is known to be there already is worth a question
      const counts = found.is === 'made' || (found.is === 'unclear' && !passing)
      if (counts && !(await asksAgain(doubtful.label, found))) {
        if (found.is !== 'made') return {}
        doubts.delete(key)
        return found.reply
      }
    }
    return send(key, entries, { sent, label, before: now?.error === 0 ? now : undefined })
  }

  const asksAgain = (label: string, found: Pick<Found<T>, 'is'>) =>
    ask(`之前的${outcomeOf(label, found)}，还要再提交一次吗？`, '再提交一次', '不用了')

  async function send(key: string, entries: E, doubt: Doubt<L, E>): Promise<Reply<T>> {
    const params = request ? request(entries) : (entries as unknown as P)
    keep(key, doubt)
    const reply = await via(extra => change[sending]({ ...params, ...extra }))
    // the person works elsewhere by now: it is settled when this place is open again
    if (reply.error === ApiStatus.LEFT) return reply
    const found = isLost(reply) ? await findOut(doubt.label, lookFor(doubt)) : undefined
    if (found?.is === 'unknown') {
      void follow(key)
      return {}
    }
    if (!found || found.is === 'made') {
      storage.remove(key)
      doubts.delete(key)
      const answer = found ? found.reply : reply
      if (answer.error === 0) counted.set(key, { sent: doubt.sent, reply: answer, by })
      return answer
    }
    close(key, doubt, found)
    if (passing) showToast(lostText(doubt.label, found))
    else await tellLost(doubt.label, found)
    return {}
  }

  function inTurn<R>(key: string, run: () => Promise<R>): Promise<R> {
    const turn = (queues.get(key) ?? Promise.resolve()).then(run)
    const ended = turn.then(
      () => {},
      () => {},
    )
    queues.set(key, ended)
    void ended.then(() => queues.get(key) === ended && queues.delete(key))
    return turn
  }

  /** Tells what became of a change that nobody waits for, as one that the app was closed upon. */
  async function tellEarlier(key: string, earlier: Doubt<L, E>) {
    const found = await search(lookFor(earlier))
    // another window may have settled it
    if (found.is === 'unknown' || !storage.get(key)) return found
    close(key, earlier, found)
    if (found.is === 'made' || passing) showToast(`上次的${outcomeOf(earlier.label, found)}`)
    else void tellLost(earlier.label, found)
    if (found.is === 'made') void refresh?.()
    return found
  }
  async function follow(key: string) {
    if (followed.has(key)) return
    followed.add(key)
    const missing: Found<T> = { is: 'missing' }
    await followUp(
      () => !!storage.get(key),
      () =>
        inTurn(key, async () => {
          const earlier = openDoubt(key)
          return earlier ? tellEarlier(key, earlier) : missing
        }),
    )
    followed.delete(key)
  }
  async function tellAtOpening() {
    const key = keyOf()
    const earlier = openDoubt(key)
    if (!earlier || queues.has(key)) return
    const found = await inTurn(key, () => tellEarlier(key, earlier))
    if (found.is === 'unknown') await follow(key)
  }
  void tellAtOpening()

  return entries => {
    const key = keyOf()
    const atTap = counted.get(key)
    return inTurn(key, () => attempt(key, entries, atTap))
  }
}
