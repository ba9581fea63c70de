import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { delGoods, getConfirm, getEntryOrdersCount } from '@/api/cashier'
import type { CashierStatement, LineOf, StatementGoodsLine } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import type { Reply } from '@/api/endpoint'
import { releaseMember, saleEnded } from '@/components/cashier/member'
import { useLatest } from '@/composables/useLatest'
import { usePageTimers } from '@/composables/usePageTimers'
import { topPage, usePage } from '@/platform/pages'
import { withLoading } from '@/utils/feedback'
import { lineOf, readLines } from './added'
import type { useAdding } from './added'
import { ended, inTurn, isFresh } from './changes'

/** What the operator has open at the counter. The server counts it, and only its latest answer is shown. */
export function useStatement() {
  const page = usePage()
  const { after, backAfter } = usePageTimers()
  const statement = shallowRef<CashierStatement>()
  const lines = computed(() => statement.value?.order.goods_info ?? [])
  const held = useLatest(() => getEntryOrdersCount())
  const heldCount = computed(() => Number(held.reply.value?.data.count ?? 0))
  let latest = 0
  let reading: Promise<unknown> = Promise.resolve()
  /** the changes that had ended before the latest reading was asked for, and before the one that is shown */
  let [asked, seen] = [-1, -1]
  const isCurrent = () => seen === ended.value
  let readAt = 0

  async function ask(quiet: boolean): Promise<Awaited<ReturnType<typeof getConfirm>>> {
    return (await releaseMember()) ? getConfirm(undefined, !quiet) : {}
  }

  /** What was never read, or is refused, leaves the page; after a broken line the statement is asked for again. */
  async function readOnce(quiet: boolean, silent: boolean) {
    const mine = ++latest
    const now = (asked = ended.value)
    const began = performance.now()
    const answer = ask(silent)
    const reply = await (quiet || topPage.value !== page ? answer : withLoading(answer, undefined, false))
    if (mine !== latest) return
    if (reply.error === 0) {
      statement.value = reply.data
      seen = now
      readAt = began
    } else if (isLost(reply) && (seen >= 0 || silent)) after(2000, () => mine === latest && void read({ silent: true }))
    else if (!silent) await backAfter(1000)
  }

  /** `quiet` shows no indicator, `silent` no text of a failure either: what was told before stays readable. */
  function read({ quiet = false, silent = false } = {}) {
    return (reading = readOnce(quiet || silent, silent))
  }

  /** Another statement is open by now: nothing of the one before may be tapped any more. */
  function readNext() {
    statement.value = undefined
    return read({ silent: true })
  }

  /** What follows a success is about the statement as it is then; after a failure the page shows what is true. */
  const change = <T>(call: () => Promise<Reply<T>>, then?: () => unknown) =>
    inTurn(call, ({ error }) => (error === 0 ? then?.() : Promise.all([read({ silent: true }), held.load()])))

  /** In its turn: whether the page shows all that was changed before, here or on another page. */
  async function isComplete() {
    await reading
    if (!isCurrent()) await read({ quiet: true })
    return isCurrent()
  }

  /** In its turn: a line as all changes before have left it. */
  const current = async ({ goodsId, optionId }: Partial<LineOf>) =>
    (await isComplete()) ? lineOf(lines.value, goodsId, optionId) : undefined

  /** Another page has added goods, or a payment that was put aside has come in. */
  function follow() {
    if (asked === ended.value || topPage.value !== page) return
    void read({ silent: true })
    void held.load()
  }
  watch(ended, () => after(0, follow))
  saleEnded.on(() => {
    ended.value++
    statement.value = undefined
  })

  /** What stands on the statement before the next change, where that is known. */
  const known = () => (isCurrent() && isFresh(readAt) ? readLines(lines.value) : undefined)

  return {
    statement,
    lines,
    heldCount,
    read,
    readNext,
    readHeld: () => held.load(),
    change,
    isComplete,
    current,
    known,
  }
}

/** A burst of taps on any of the lines is one step of the last one. It goes out when no tap has followed for 500 ms. */
export function useQuantity({
  change,
  read,
  current,
  count,
}: Pick<ReturnType<typeof useStatement>, 'change' | 'read' | 'current'> & Pick<ReturnType<typeof useAdding>, 'count'>) {
  let pending: (() => Promise<Reply<object>>) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let running: Promise<boolean> | undefined

  function drop() {
    clearTimeout(timer)
    const send = pending
    pending = undefined
    return send
  }

  /** Sends what waits; false after a refusal. */
  function flush(): Promise<boolean> {
    const send = drop()
    if (!send) return running ?? Promise.resolve(true)
    const mine = change(send, () => read()).then(({ error }) => error === 0)
    running = mine
    void mine.then(() => running === mine && (running = undefined))
    return mine
  }

  /** The last unit takes its line along, unless there are more by now. */
  async function takeLast(step: Parameters<typeof count>[0]) {
    const now = await current(step)
    if (!now) return { error: 0 as const }
    const { goodsId, optionId } = step
    return Number(now.total) > 1 ? count(step) : delGoods({ goodsId, optionId })
  }

  function step({ goods_id: goodsId, option_id: optionId, title, total }: StatementGoodsLine, up: boolean) {
    drop()
    const change = { goodsId, optionId, title, type: up ? 'inc' : 'dec' } as const
    pending = () => (!up && Math.trunc(Number(total)) === 1 ? takeLast(change) : count(change))
    timer = setTimeout(() => void flush(), 500)
  }

  // whoever leaves the page has meant the tap all the same
  onScopeDispose(() => {
    const send = drop()
    if (send) void inTurn(send)
  })
  return { step, flush, drop }
}
