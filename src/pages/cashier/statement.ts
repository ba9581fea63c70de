import { computed, onScopeDispose, shallowRef } from 'vue'
import { delGoods, getConfirm, getEntryOrdersCount, updateGoodsNum } from '@/api/cashier'
import type { CashierStatement, StatementGoodsLine } from '@/api/cashier'
import type { Reply } from '@/api/endpoint'
import { useLatest } from '@/composables/useLatest'
import { usePageTimers } from '@/composables/usePageTimers'
import { topPage, usePage } from '@/platform/pages'
import { withLoading } from '@/utils/feedback'

/** What the operator has open at the counter. The server counts it, and only its latest answer is shown. */
export function useStatement() {
  const page = usePage()
  const { backAfter } = usePageTimers()
  const statement = shallowRef<CashierStatement>()
  const lines = computed(() => statement.value?.order.goods_info ?? [])
  const held = useLatest(() => getEntryOrdersCount())
  const heldCount = computed(() => Number(held.reply.value?.data.count ?? 0))
  let latest = 0

  /** A failed read leaves the page, unless it only makes sure what is there. */
  async function read({ quiet = false, stay = false } = {}) {
    const mine = ++latest
    const answer = getConfirm(undefined, !stay)
    const reply = await (quiet || stay || topPage.value !== page ? answer : withLoading(answer, undefined, false))
    if (mine !== latest) return
    if (reply.error === 0) statement.value = reply.data
    else if (!stay) await backAfter(1000)
  }

  /** After a refused or lost change the page shows what is true, below the text that tells of it. */
  async function change<T>(call: Promise<Reply<T>>): Promise<Reply<T>> {
    const reply = await call
    if (reply.error !== 0) await Promise.all([read({ stay: true }), held.load()])
    return reply
  }

  return { statement, lines, heldCount, read, readHeld: () => held.load(), change }
}

/** A burst of taps on any of the lines is one step of the last one. It goes out when no tap has followed for 500 ms. */
export function useQuantity({ change, read }: Pick<ReturnType<typeof useStatement>, 'change' | 'read'>) {
  let pending: (() => Promise<Reply<object>>) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let running: Promise<boolean> | undefined

  function drop() {
    clearTimeout(timer)
    const send = pending
    pending = undefined
    return send
  }

  /** Sends what waits, and ends when the statement has been read anew; false after a refusal. */
  function flush(): Promise<boolean> {
    const send = drop()
    if (!send) return running ?? Promise.resolve(true)
    const mine = (running ?? Promise.resolve()).then(async () => {
      const reply = await change(send())
      if (reply.error === 0) await read()
      if (running === mine) running = undefined
      return reply.error === 0
    })
    running = mine
    return mine
  }

  function step({ goods_id: goodsId, option_id: optionId, total }: StatementGoodsLine, up: boolean) {
    drop()
    const line = { goodsId, optionId }
    const removes = !up && Math.trunc(Number(total)) === 1
    pending = () => (removes ? delGoods(line) : updateGoodsNum({ ...line, type: up ? 'inc' : 'dec' }))
    timer = setTimeout(() => void flush(), 500)
  }

  // whoever leaves the page has meant the tap all the same
  onScopeDispose(() => void drop()?.())
  return { step, flush, drop }
}
