import { toValue, watch } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { isLost, sending } from '@/api/endpoint'
import type { Adds, Exactly, Reply, Success } from '@/api/endpoint'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { failureText, showModal, showToast, withCover } from '@/utils/feedback'
import { findOut, followUp, isUnanswered, lostText, outcomeOf, readQuietly, search, tellLost } from '@/utils/outcome'
import type { Found } from '@/utils/outcome'
import { ApiStatus, inManner, sessionEnded } from '@/utils/request'
import { keyHere } from '@/utils/windows'

/** Whether a change was made; an answer with fields has to be rebuilt from the reading. */
export type Made<T> = (object extends T ? boolean | T : false | T) | undefined

interface Naming<E> {
  /** what is sent, for the dialogs: 余额 +50. It names nobody, since it is kept, and tells one change from another. */
  name: (entries: NoInfer<E>) => string
  /** whom or what it concerns, with its noun: 会员 12. Changes of another one need not wait for it. */
  about?: MaybeRefOrGetter<string>
}

interface Sending<T, P, E, Made> extends Naming<E> {
  /** the server's parameters, where they are others than the entries */
  request?: (entries: E) => Exactly<Made, P>
  /** sends, after asking what must hold now, and answers what the server asks: send => sendOrAsk(rule, send) */
  via?: (send: (extra?: object) => Promise<Reply<T>>) => Promise<Reply<T>>
  /** for a queue of customers: what became of an earlier entry is told in passing, and the next one is sent on */
  passing?: boolean
}

interface Looking<T, L, K> {
  /** reads where the change shows; `extract` keeps it small. After a lost answer it gets what was read before. */
  look: (sent: K, before?: NoInfer<L>) => Promise<Reply<L>>
  /** true for what is new, or has moved by exactly what was sent; false while all is as before; else undefined */
  made: (before: NoInfer<L>, now: Success<NoInfer<L>>, sent: K) => Made<T>
  /** it has counted, and what follows a success doesn't run: reads the page anew, or takes out of it what was sent */
  refresh?: (sent: K) => unknown
}

/** In the run of the app that has sent a change all of it is known, later only what was kept. */
type Kept<E, F extends keyof E> = Pick<E, F> & Partial<E>

interface Keeping<T, L, E, F extends keyof E> extends Looking<T, L, Kept<E, F>> {
  /** The entries that are stored until there is an answer: no passwords, codes, names, numbers or addresses. */
  keep: F[]
  /** in place of the look before: what the page has read just now, or shows, where `asSeen` compares it in `via` */
  known?: (sent: Kept<E, F>) => L | undefined
}

export type OnceOptions<T, P, L, E, F extends keyof E, Q> = Sending<T, P, E, Q> &
  (Keeping<T, L, E, F> | { [key in keyof Keeping<T, L, E, F>]?: never })

/** The record on the page is what stood before: only what it has become is read. */
export type StepOptions<L, E> = Naming<E> & (Looking<object, L, E> | { [key in keyof Looking<object, L, E>]?: never })

/**
 * A change that has left, and is not closed yet:
 *
 * - sent: its tap waits for the answer, which closes it;
 * - lost: there was none. The next tap looks for what became of it, and until then `follow`;
 * - told as failed (`told`): it may still arrive. The next tap looks once more, and the next change takes its place;
 * - counted (`reply`), which was told in passing: its page may still show the entries. The next tap hears of it.
 */
interface One {
  /** tells it from what another window has sent since; absent where nothing is stored */
  id?: number
  /** the person, shop and store that it was sent for */
  here: string
  label: string
  sent: unknown
  before?: object
  /** its name and entries as one text, in the run of the app that has sent them */
  entries?: string
  /** when somebody was told that nothing has come of it, or that nobody can tell */
  told?: number
  /** it has counted */
  reply?: Success<object>
  /** it is looked for although nobody waits */
  followed?: boolean
}

/** Each kind of change has, for each record, one place for one that is open. */
const open = new Map<string, One>()
/** One tap after the other deals with a place, here stands the last one; `follow` gives way to them. */
const taps = new Map<string, Promise<unknown>>()
// a call that met the end of its session never ends
sessionEnded.on(() => [open, taps].forEach(all => all.clear()))

function inTurn<T>(key: string, run: () => Promise<T>): Promise<T> {
  const turn = taps.get(key)?.then(run) ?? run()
  const end: Promise<unknown> = turn.catch(() => {}).then(() => taps.get(key) === end && taps.delete(key))
  taps.set(key, end)
  return turn
}

/** What was told as failed has arrived by then, or never will: what stands there came from others. */
const aDay = 24 * 3600 * 1000

let steps = 0

/**
 * Sends a change that must count once, and finds out what became of it when the answer is lost. What is open is settled
 * by its own name before the next one leaves, which waits for another tap unless the earlier one was told as failed, and
 * still is. A success is only ever the answer to these very entries.
 *
 * An `adds` endpoint counts again each time it arrives: the record is read just before, and what has no answer outlives
 * the app. A function only moves a record on, and its guard is its place: make it in the setup.
 */
export function useOnce<T extends object, P extends object, L extends object, Q, E = P, F extends keyof E = never>(
  change: Adds<T, P>,
  options: OnceOptions<T, P, L, E, F, Q>,
): (entries: E) => Promise<Reply<T>>
export function useOnce<L extends object, E = void>(
  change: (entries: E) => Promise<Reply<object>>,
  options: StepOptions<L, E>,
): (entries: E) => Promise<Reply<object>>
export function useOnce<T extends object, P extends object, L extends object, Q, E, F extends keyof E>(
  change: Adds<T, P> | ((entries: E) => Promise<Reply<object>>),
  given: OnceOptions<T, P, L, E, F, Q> | StepOptions<L, E>,
): (entries: E) => Promise<Reply<object>> {
  const options = given as Sending<T, P, E, Q> & Partial<Keeping<T, L, E, F>>
  const { name, about, request, via = send => send(), passing = false } = options
  const { keep = [], look, made, known, refresh } = options
  const adds = typeof change === 'function' ? undefined : change
  const step = adds ? 0 : ++steps

  function keyOf() {
    const record = toValue(about) ?? ''
    if (!adds) return `step ${step} ${record}`
    return `${keyHere('once')} ${adds.route} ${record}`
  }

  const keptOf = (sent: unknown) => Object.fromEntries(keep.map(field => [field, (sent as E)[field]]))
  /** What a queue sends is kept whole: the same goods, scanned again after a restart, are known by it. */
  const textOf = (label: string, sent: unknown) => label + JSON.stringify(passing ? keptOf(sent) : sent)

  /** What is stored holds for all windows: another one may have settled this change, and sent the next. */
  function openOne(key: string): One | undefined {
    const stored = adds && storage.get<One>(key)
    let one = open.get(key)
    if (adds && (!one || one.id !== stored?.id)) {
      one = stored && { ...stored, here: keyHere('') }
      if (one && passing) one.entries = textOf(one.label, one.sent)
    }
    if (one) open.set(key, one)
    else open.delete(key)
    if (!one?.told || Date.now() - one.told < aDay) return one
    close(key, one)
    return undefined
  }

  /** It holds the place from now on, also after the app was started anew. */
  function hold(key: string, one: One) {
    open.set(key, one)
    if (!adds) return
    const { id = Date.now(), label, before, told } = one
    storage.set(key, { id, label, sent: keptOf(one.sent), before, told })
    one.id = storage.get<One>(key)?.id
  }

  function close(key: string, one: One) {
    if (open.get(key) !== one) return
    open.delete(key)
    if (adds && storage.get<One>(key)?.id === one.id) storage.remove(key)
    one.id = undefined
  }

  async function judge({ here, reply, sent, before }: One): Promise<Found<T>> {
    // in another shop nobody would find it
    if (here !== keyHere('')) return { is: 'unknown' }
    if (reply) return { is: 'made', reply: reply as Success<T> }
    if (!look) return { is: 'unclear' }
    const now = await readQuietly(() => look(sent as Kept<E, F>, before as L | undefined))
    if (isUnanswered(now)) return { is: 'unknown' }
    if (now.error !== 0) return { is: 'unclear', message: failureText(now) }
    const found = adds && !before ? undefined : made!(before as L, now, sent as Kept<E, F>)
    if (found === undefined) return { is: 'unclear' }
    if (!found) return { is: 'missing' }
    return { is: 'made', reply: { error: 0, ...(found === true ? {} : (found as T)) } as Success<T> }
  }

  /** It was told as failed, and may still arrive, also after the app was started anew. */
  function doubt(key: string, one: One) {
    one.told = Date.now()
    // another window may have settled it
    if (openOne(key) === one) hold(key, one)
  }

  async function tellFailed(key: string, one: One, found: Found<T>) {
    doubt(key, one)
    if (passing) showToast(lostText(one.label, found))
    else await tellLost(one.label, found)
  }

  /** Nobody waits any longer for what became of it: it is told once that is known, unless a tap deals with it. */
  async function follow(key: string, one: One, pause?: number) {
    if (one.followed) return
    one.followed = true
    await followUp(async () => {
      if (one.here !== keyHere('')) return true
      const found = await search(() => judge(one))
      if (openOne(key) !== one || one.told || one.reply) return true
      if (found.is === 'unknown' || taps.has(key)) return false
      if (found.is !== 'made') {
        void tellFailed(key, one, found)
        return true
      }
      close(key, one)
      // its page may still show the entries
      if (one.entries && !passing) open.set(key, Object.assign(one, { reply: found.reply }))
      const news = `上次的${outcomeOf(one.label, found)}`
      // after a restart no page shows that it was made, and somebody may be about to make it again
      if (one.entries || passing) showToast(news)
      else void showModal({ title: '提示', content: `${news}。`, showCancel: false })
      void refresh?.(one.sent as Kept<E, F>)
      return true
    }, pause)
    one.followed = false
  }

  function unsent({ label }: One, reply: Reply<unknown> = {}): Reply<T> {
    if (isLost(reply)) showToast(`网络异常，${label}没有提交`)
    return {}
  }

  /** What is open is settled by its own name. The next one goes on only when that was told as failed before. */
  async function settle(key: string, one: One, next: One): Promise<Reply<T> | undefined> {
    const found = await findOut(one.label, () => (one.told ? judge(one) : search(() => judge(one))))
    if (found.is === 'unknown') {
      one.told = undefined
      void follow(key, one)
      return unsent(next)
    }
    const isAgain = one.entries === next.entries
    if (found.is === 'missing') {
      if (one.told) return undefined
      doubt(key, one)
    } else close(key, one)
    const answer: Reply<T> = found.is === 'made' && isAgain ? found.reply : {}
    const past = `之前提交的${outcomeOf(one.label, found)}`
    const rest = answer.error === 0 ? '没有再次提交' : `这次的${next.label}还没有提交，请核对后再提交`
    if (passing) showToast(past)
    else await showModal({ title: '提示', content: `${past}。${rest}。`, showCancel: false })
    // it may lead away from what the dialog speaks of
    if (found.is === 'made' && !one.reply && !isAgain) void refresh?.(one.sent as Kept<E, F>)
    return passing && answer.error !== 0 ? undefined : answer
  }

  async function send(key: string, one: One): Promise<Reply<T>> {
    const entries = one.sent as E
    if (typeof change === 'function') {
      hold(key, one)
      return change(entries)
    }
    const params = request ? request(entries) : (entries as unknown as P)
    return via(extra => {
      hold(key, one)
      return change[sending]({ ...params, ...extra })
    })
  }

  /** Looks, sends, and finds out what a lost answer has done. */
  async function leave(key: string, one: One): Promise<Reply<T>> {
    const page = topPage.value
    const sent = one.sent as Kept<E, F>
    const read = known?.(sent)
    const before = !read && adds && look ? await inManner({ quiet: true }, () => look(sent)) : undefined
    if (before && isUnanswered(before)) return unsent(one, before)
    one.before = read ?? (before?.error === 0 ? before : undefined)
    const reply = await send(key, one)
    if (!isLost(reply)) {
      // the person works elsewhere by now: it is settled when this place is open again
      if (reply.error === ApiStatus.LEFT) open.delete(key)
      else close(key, one)
      return reply
    }
    const found: Found<T> =
      topPage.value === page ? await findOut(one.label, () => search(() => judge(one))) : { is: 'unknown' }
    if (found.is === 'made') {
      close(key, one)
      return found.reply
    }
    if (found.is === 'unknown') void follow(key, one)
    else await tellFailed(key, one, found)
    return {}
  }

  /** Tells what became of a change that the app was closed upon, once it is known whose page this is. */
  function tellEarlier(key: string, before?: string) {
    const one = openOne(key)
    // it was told, and a page that has just opened holds none of its entries
    if (one?.reply && !before) close(key, one)
    else if (one && !taps.has(key) && !one.told && !one.reply) void follow(key, one, 0)
  }
  if (adds) watch(keyOf, tellEarlier, { immediate: true })

  return async entries => {
    const key = keyOf()
    const whom = toValue(about)
    const label = `${whom ? `${whom} 的` : ''}“${name(entries)}”`
    // what was there at the tap, whatever is typed meanwhile
    const sent: unknown = adds ? JSON.parse(JSON.stringify(entries)) : entries
    const next: One = { here: keyHere(''), label, sent, entries: textOf(label, entries) }
    return withCover(
      () =>
        inTurn(key, async () => {
          const one = openOne(key)
          return (one && (await settle(key, one, next))) ?? leave(key, next)
        }),
      false,
    )
  }
}
