import { nextTick } from 'vue'
import type { Failure, Reply } from '@/api/endpoint'
import { getGoodsList } from '@/api/pennoro'
import type { DraftLine, Holder, StockGoods } from '@/api/pennoro'
import { lastTouch } from '@/platform/feedback'
import { topPage } from '@/platform/pages'
import { getGlobalStore } from '@/store'
import type { DraftKind } from '@/store/state'
import { failureText, showToast } from '@/utils/feedback'
import { isBlank } from '@/utils/flags'
import { isRefused } from '@/utils/outcome'
import { inManner } from '@/utils/request'
import { asSeen } from '@/utils/seen'
import { lineKey } from './draft'

/** The lines of a draft say what their holder has in stock. Others take from it and add to it meanwhile. */

type Shelf = Reply<{ list: StockGoods[] }>

type Point = (line?: DraftLine) => void

/** Posts the draft of a document with an eye on the shelf; `point` shows a line that has changed since it was written. */
export type ByShelf = <T>(scope: Holder, point: Point, post: () => Promise<Reply<T>>) => Promise<Reply<T>>

const keyOf = (goods: StockGoods) => lineKey(goods, 'stocktaking')
const nameOf = ({ title, option_title }: StockGoods) => `“${[title, option_title].filter(Boolean).join(' ')}”`

/** Of a few goods each is looked up by its code, as a scan does; the whole shelf takes its time on a weak signal. */
const few = 5

async function readShelf(lines: DraftLine[], scope: Holder): Promise<Shelf> {
  const read = (keywords: string) => getGoodsList({ page: 1, pagesize: 99999, keywords, ...scope })
  const codes = [...new Set(lines.map(({ product_sn, goods_code }) => product_sn || goods_code))]
  if (codes.length > few || !codes.every(Boolean)) return read('')
  const replies = await Promise.all(codes.map(read))
  const list: StockGoods[] = []
  for (const reply of replies) {
    if (reply.error !== 0) return reply
    list.push(...reply.list)
  }
  // a code may be another one by now
  return lines.every(line => list.some(goods => keyOf(goods) === keyOf(line))) ? { error: 0, list } : read('')
}

/** Lines take the stock of their goods, and keep what was typed; those are answered whose stock has moved. */
function takeStock(lines: DraftLine[], shelf: StockGoods[]) {
  const now = new Map(shelf.map(goods => [keyOf(goods), goods]))
  return lines.flatMap(line => {
    const { real_stock: is, sale_stock } = now.get(keyOf(line)) ?? {}
    const was = line.real_stock
    if (isBlank(is)) return []
    Object.assign(line, { real_stock: is, sale_stock })
    return isBlank(was) || Number(is) === Number(was) ? [] : [{ line, was, is }]
  })
}

function putFirst(draft: DraftKind, lines: DraftLine[], point: Point) {
  const { pennoro } = getGlobalStore()
  pennoro[draft] = [...lines, ...pennoro[draft].filter(line => !lines.includes(line))]
  void nextTick(() => point(lines[0]))
}

/**
 * A goods may have been deleted meanwhile: the platform refuses it without its name. Without `point` the lines stay
 * where they are.
 */
function tellMissing(draft: DraftKind, sent: DraftLine[], shelf: StockGoods[], refusal: Failure, point?: Point) {
  const there = new Set(shelf.map(keyOf))
  const missing = getGlobalStore().pennoro[draft].filter(line => sent.includes(line) && !there.has(keyOf(line)))
  if (!missing.length) return
  if (point) putFirst(draft, missing, point)
  showToast(`${failureText(refusal)}。${missing.map(nameOf).join('、')}已不在商品列表中`)
}

/**
 * Where the platform refuses a document, its lines take the stock of which the refusal may speak, once it was read: the
 * whole shelf may take long, and what was refused can be corrected meanwhile.
 */
export function moveStock(draft: DraftKind): ByShelf {
  let last = 0
  return async (scope, point, post) => {
    const mine = ++last
    const page = topPage.value

    async function explain(refusal: Failure) {
      const touch = lastTouch()
      const lines = [...getGlobalStore().pennoro[draft]]
      const shelf = await inManner({ quiet: true }, () => readShelf(lines, scope))
      // what is sent again gets an answer of its own
      if (shelf.error !== 0 || mine !== last) return
      takeStock(lines, shelf.list)
      // somebody may type elsewhere by now; here nothing moves under a finger or a key
      if (topPage.value === page)
        tellMissing(draft, lines, shelf.list, refusal, lastTouch() === touch ? point : undefined)
    }

    const reply = await post()
    if (reply.error !== 0 && isRefused(reply)) void explain(reply)
    return reply
  }
}

/**
 * Posts a count if the stock is still as its lines say: it takes the place of what the books say, and what was sold and
 * taken in since it was begun would be gone.
 */
export const countAsSeen: ByShelf = (scope, point, post) => {
  const draft = 'stocktaking'
  const { pennoro } = getGlobalStore()
  let shelf: StockGoods[] = []

  function moved({ list }: { list: StockGoods[] }) {
    shelf = list
    const [first, ...others] = takeStock(pennoro[draft], list)
    if (!first) return undefined
    putFirst(
      draft,
      [first, ...others].map(({ line }) => line),
      point,
    )
    if (others.length) return `${others.length + 1}款商品的库存有变动，已排在最前，请核对后再盘点`
    return `${nameOf(first.line)}的库存已由${first.was}变为${first.is}，请核对后再盘点`
  }

  async function send() {
    const reply = await post()
    if (reply.error !== 0 && isRefused(reply)) tellMissing(draft, pennoro[draft], shelf, reply, point)
    return reply
  }
  return asSeen(() => readShelf(pennoro[draft], scope), moved, send)
}
