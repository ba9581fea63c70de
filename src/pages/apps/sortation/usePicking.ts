import { reactive } from 'vue'
import { extract } from '@/api/endpoint'
import type { Reply, Scalar } from '@/api/endpoint'
import { manageOrderBatchExecute, manageOrderExecute, orderSortDetail } from '@/api/sortation'
import type { SortLine, SortMode } from '@/api/sortation'
import { onPageShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { sameId } from '@/utils/flags'
import { isWeighed } from '@/utils/weighed'
import { full, ownUnit, picked, pickOf } from './lines'

/** What the lines of a page share while they are picked. */
export interface Picking {
  /** in which weights are shown and typed */
  unit: string
  /** the line whose quantity is being typed, and whether its sheet is open */
  line?: SortLine
  typing: boolean
  edit(line: SortLine): void
  close(): void
  /**
   * Sets what was picked of a line, or all of it. `line` is a function, since a reload replaces the record while the
   * call runs.
   */
  send(line: () => SortLine, value?: Scalar): Promise<Reply<object>>
  /** all of these lines, or none */
  sendAll(lines: SortLine[]): Promise<Reply<object>>
  /** reads the page anew, whether the pick is `done` or was refused */
  after(done: boolean): unknown
  /**
   * A reading that a pick has overtaken shows what was before it: it is repeated, unless the same one has been asked for
   * anew since.
   */
  read<T>(load: () => Promise<T>, what?: object): Promise<T>
}

const chosenUnit = () => storage.get<string>('unitType') || ownUnit

/** All of a line. What a colleague has weighed since it was read stays. */
async function fullNow(line: SortLine): Promise<Reply<{ value: Scalar }>> {
  if (!isWeighed(line)) return { error: 0, value: full(line) }
  return extract(orderSortDetail({ id: line.order_id }), ({ order_goods }) => ({
    value: full({ ...line, ...order_goods.find(one => sameId(one.id, line.order_goods_id)) }),
  }))
}

/** The last pick of each line, on its page or in the sheet of a scanned code. */
const sent = new Map<string, Promise<Reply<object>>>()

/**
 * Picking in one of the four views of the orders. `after` follows each pick, refused ones too: a colleague may have
 * picked, and an order may be gone.
 */
export function usePicking(type: SortMode, after: (done: boolean) => unknown): Picking {
  let picks = 0
  const latest = new Map<string, Promise<unknown>>()
  const picking: Picking = reactive({
    unit: chosenUnit(),
    line: undefined,
    typing: false,
    edit(line: SortLine) {
      picking.line = line
      picking.typing = true
    },
    close() {
      picking.typing = false
    },
    async send(line: () => SortLine, typed?: Scalar) {
      const id = String(line().order_goods_id)
      const before = sent.get(id)
      const now = typed === undefined ? await fullNow(line()) : { error: 0 as const, value: typed }
      if (now.error !== 0) return now
      const since = sent.get(id)
      // what was typed or weighed while the line was read counts
      if (since !== before) return since!
      const { value } = now
      const sending = manageOrderExecute({ data: pickOf(line(), value), type })
      sent.set(id, sending)
      const reply = await sending
      picks++
      if (reply.error === 0) Object.assign(line(), picked(line(), value))
      return reply
    },
    async sendAll(lines: SortLine[]) {
      const reply = await manageOrderBatchExecute({ data: lines.map(line => pickOf(line, full(line))), type })
      picks++
      if (reply.error === 0) lines.forEach(line => Object.assign(line, picked(line, full(line))))
      return reply
    },
    after,
    read<T>(load: () => Promise<T>, what = {}) {
      const key = JSON.stringify(what)
      async function ask(): Promise<T> {
        const before = picks
        const reply = await load()
        if (before === picks) return reply
        const since = latest.get(key)
        return since === mine ? ask() : (since as Promise<T>)
      }
      const mine = ask()
      latest.set(key, mine)
      return mine
    },
  })
  onPageShow(() => (picking.unit = chosenUnit()))
  return picking
}
