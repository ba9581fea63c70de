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
interface OpenChange {
  /** tells it from what another window has sent since; absent where nothing is stored */
  id?: number
  /** the person, shop and store that it was sent for */
  here: string
  label: string
  /** the entries; after a restart only those that were kept */
  sent: unknown
  /** what was read before it left */
  before?: object
  /** the same for the same change sent again; after a restart only a queue has it */
  fingerprint?: string
  /** when somebody was told that nothing has come of it, or that nobody can tell */
  told?: number
  /** it has counted */
  reply?: Success<object>
  /** it is looked for although nobody waits */
  followed?: boolean
}

/** Each kind of change has one place for each record, which holds the open one. */
const places = new Map<string, OpenChange>()
/** The last tap that deals with a place: the next one waits for it, and `follow` gives way. */
const taps = new Map<string, Promise<unknown>>()
// a call that met the end of its session never ends
sessionEnded.on(() => [places, taps].forEach(all => all.clear()))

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
 * Sends a change that must count once, and finds out what became of it when the answer is lost. Where an earlier one is
 * still open in the same place:
 *
 * 1. That one is looked for first, and a dialog tells what became of it.
 * 2. The new one then waits for another tap. If the earlier one had the same entries and has counted, this is the answer.
 * 3. It leaves at once only where the earlier one was told as failed before, and still has not arrived.
 *
 * A queue (`passing`) waits for no other tap: the new one leaves as soon as it is known what became of the earlier one.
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
  const fingerprintOf = (label: string, sent: unknown) => label + JSON.stringify(passing ? keptOf(sent) : sent)

  /** The open change of a place. The storage decides: another window may have settled this one, and sent the next. */
  function currentAt(key: string): OpenChange | undefined {
    const stored = adds && storage.get<OpenChange>(key)
    let open = places.get(key)
    if (adds && (!open || open.id !== stored?.id)) {
      open = stored && { ...stored, here: keyHere('') }
      if (open && passing) open.fingerprint = fingerprintOf(open.label, open.sent)
    }
    if (open) places.set(key, open)
    else places.delete(key)
    if (!open?.told || Date.now() - open.told < aDay) return open
    close(key, open)
    return undefined
  }

  /** It holds the place from now on, also after the app was started anew. */
  function hold(key: string, open: OpenChange) {
    places.set(key, open)
    if (!adds) return
    const { id = Date.now(), label, before, told } = open
    storage.set(key, { id, label, sent: keptOf(open.sent), before, told })
    open.id = storage.get<OpenChange>(key)?.id
  }

  /** Frees the place, unless another change has taken it. */
  function close(key: string, open: OpenChange) {
    if (places.get(key) !== open) return
    places.delete(key)
    if (adds && storage.get<OpenChange>(key)?.id === open.id) storage.remove(key)
    open.id = undefined
  }

  /** Looks once for what became of it. */
  async function judge({ here, reply, sent, before }: OpenChange): Promise<Found<T>> {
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
  function doubt(key: string, open: OpenChange) {
    open.told = Date.now()
    // another window may have settled it
    if (currentAt(key) === open) hold(key, open)
  }

  async function tellFailed(key: string, open: OpenChange, found: Found<T>) {
    doubt(key, open)
    if (passing) showToast(lostText(open.label, found))
    else await tellLost(open.label, found)
  }

  /** Nobody waits any longer for what became of it: it is told once that is known, unless a tap deals with it. */
  async function follow(key: string, open: OpenChange, pause?: number) {
    if (open.followed) return
    open.followed = true
    await followUp(async () => {
      if (open.here !== keyHere('')) return true
      const found = await search(() => judge(open))
      if (currentAt(key) !== open || open.told || open.reply) return true
      if (found.is === 'unknown' || taps.has(key)) return false
      if (found.is !== 'made') {
        void tellFailed(key, open, found)
        return true
      }
      close(key, open)
      const isSentHere = !!open.fingerprint && !passing
      // nothing is stored any more, but this window keeps the place: its page may still show the entries
      if (isSentHere) places.set(key, Object.assign(open, { reply: found.reply }))
      const news = `上次的${outcomeOf(open.label, found)}`
      // after a restart no page shows that it was made, and somebody may be about to make it again
      if (isSentHere || passing) showToast(news)
      else void showModal({ title: '提示', content: `${news}。`, showCancel: false })
      void refresh?.(open.sent as Kept<E, F>)
      return true
    }, pause)
    open.followed = false
  }

  function unsent({ label }: OpenChange, reply: Reply<unknown> = {}): Reply<T> {
    if (isLost(reply)) showToast(`网络异常，${label}没有提交`)
    return {}
  }

  /** Tells what became of the earlier change. The answer is the next one's too; without one, that may leave now. */
  async function settle(key: string, earlier: OpenChange, next: OpenChange): Promise<Reply<T> | undefined> {
    const find = () => (earlier.told ? judge(earlier) : search(() => judge(earlier)))
    const found = await findOut(earlier.label, find)
    if (found.is === 'unknown') {
      earlier.told = undefined
      void follow(key, earlier)
      return unsent(next)
    }
    const isAgain = earlier.fingerprint === next.fingerprint
    if (found.is === 'missing') {
      if (earlier.told) return undefined
      doubt(key, earlier)
    } else close(key, earlier)
    const answer: Reply<T> = found.is === 'made' && isAgain ? found.reply : {}
    const past = `之前提交的${outcomeOf(earlier.label, found)}`
    const rest = answer.error === 0 ? '没有再次提交' : `这次的${next.label}还没有提交，请核对后再提交`
    if (passing) showToast(past)
    else await showModal({ title: '提示', content: `${past}。${rest}。`, showCancel: false })
    // it may lead away from what the dialog speaks of
    if (found.is === 'made' && !earlier.reply && !isAgain) void refresh?.(earlier.sent as Kept<E, F>)
    return passing && answer.error !== 0 ? undefined : answer
  }

  /** The place is taken at the moment of the call: what `via` refuses has never left. */
  async function send(key: string, next: OpenChange): Promise<Reply<T>> {
    const entries = next.sent as E
    if (typeof change === 'function') {
      hold(key, next)
      return change(entries)
    }
    const params = request ? request(entries) : (entries as unknown as P)
    return via(extra => {
      hold(key, next)
      return change[sending]({ ...params, ...extra })
    })
  }

  /** Looks, sends, and finds out what a lost answer has done. */
  async function leave(key: string, next: OpenChange): Promise<Reply<T>> {
    const page = topPage.value
    const sent = next.sent as Kept<E, F>
    const read = known?.(sent)
    const before = !read && adds && look ? await inManner({ quiet: true }, () => look(sent)) : undefined
    if (before && isUnanswered(before)) return unsent(next, before)
    next.before = read ?? (before?.error === 0 ? before : undefined)
    const reply = await send(key, next)
    if (!isLost(reply)) {
      // the person works elsewhere by now: it is settled when this place is open again
      if (reply.error === ApiStatus.LEFT) places.delete(key)
      else close(key, next)
      return reply
    }
    const found: Found<T> =
      topPage.value === page ? await findOut(next.label, () => search(() => judge(next))) : { is: 'unknown' }
    if (found.is === 'made') {
      close(key, next)
      return found.reply
    }
    if (found.is === 'unknown') void follow(key, next)
    else await tellFailed(key, next, found)
    return {}
  }

  /** Tells what became of a change that the app was closed upon, once it is known whose page this is. */
  function tellEarlier(key: string, before?: string) {
    const earlier = currentAt(key)
    // it was told, and a page that has just opened holds none of its entries
    if (earlier?.reply && !before) close(key, earlier)
    else if (earlier && !taps.has(key) && !earlier.told && !earlier.reply) void follow(key, earlier, 0)
  }
  if (adds) watch(keyOf, tellEarlier, { immediate: true })

  return async entries => {
    const key = keyOf()
    const whom = toValue(about)
    const label = `${whom ? `${whom} 的` : ''}“${name(entries)}”`
    // what was there at the tap, whatever is typed meanwhile
    const sent: unknown = adds ? JSON.parse(JSON.stringify(entries)) : entries
    const next: OpenChange = { here: keyHere(''), label, sent, fingerprint: fingerprintOf(label, entries) }
    return withCover(
      () =>
        inTurn(key, async () => {
          const earlier = currentAt(key)
          return (earlier && (await settle(key, earlier, next))) ?? leave(key, next)
        }),
      false,
    )
  }
}
