import { nextTick } from 'vue'
import type { Reply } from '@/api/endpoint'
import { getGoodsList } from '@/api/pennoro'
import type { DraftLine, InventoryScope, StockGoods } from '@/api/pennoro'
import { getGlobalStore } from '@/store'
import { isBlank } from '@/utils/flags'
import { asSeen } from '@/utils/seen'
import { lineKey } from '../draft'

/** A count takes the place of what the books say: what was sold and taken in since it was begun would be gone. */

type Shelf = Reply<{ list: StockGoods[] }>
type Scope = Pick<InventoryScope, 'search_key' | 'search_id'>

const keyOf = (goods: StockGoods) => lineKey(goods, 'stocktaking')

/** Of a few goods each is looked up by its code, as a scan does; the whole shelf takes its time on a weak signal. */
const few = 5

async function readShelf(lines: DraftLine[], scope: Scope): Promise<Shelf> {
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

/** Lines whose stock has moved take the new one and come on top; what was typed stays. */
function takeStock(shelf: StockGoods[]) {
  const { pennoro } = getGlobalStore()
  const now = new Map(shelf.map(goods => [keyOf(goods), goods]))
  const moved = pennoro.stocktaking.flatMap(line => {
    const { real_stock: is, sale_stock } = now.get(keyOf(line)) ?? {}
    const was = line.real_stock
    if (isBlank(was) || isBlank(is) || Number(is) === Number(was)) return []
    return [{ line, was, is, sale_stock }]
  })
  for (const { line, is, sale_stock } of moved) Object.assign(line, { real_stock: is, sale_stock })
  const lines = moved.map(({ line }) => line)
  if (lines.length) pennoro.stocktaking = [...lines, ...pennoro.stocktaking.filter(line => !lines.includes(line))]
  return moved
}

/** Posts the count of the draft if the stock is still as its lines say. */
export function countAsSeen<T>(scope: Scope, point: (line?: DraftLine) => void, post: () => Promise<Reply<T>>) {
  function moved({ list }: { list: StockGoods[] }) {
    const [first, ...others] = takeStock(list)
    if (!first) return undefined
    const { line, was, is } = first
    void nextTick(() => point(line))
    if (others.length) return `${others.length + 1}款商品的库存有变动，已排在最前，请核对后再盘点`
    return `“${[line.title, line.option_title].filter(Boolean).join(' ')}”的库存已由${was}变为${is}，请核对后再盘点`
  }
  return asSeen(() => readShelf(getGlobalStore().pennoro.stocktaking, scope), moved, post)
}
