import type { Paging, Reply, Rows, Scalar } from '@/api/endpoint'
import type { SortLine } from '@/api/sortation'
import type { PagedList } from '@/composables/usePagedList'
import { showToast } from '@/utils/feedback'

/**
 * The rows of all pages, read afresh, or a failure: never a part of them. Where rows have moved from one page to
 * another meanwhile, one would be missing.
 */
export async function allRows<Row extends { id: Scalar }, P extends object>(
  load: (params: P & Paging) => Promise<Reply<Rows<Row>>>,
  params: P,
  quiet = false,
): Promise<Reply<Rows<Row>>> {
  const rows = new Map<string, Row>()
  for (let page = 1; ; page++) {
    const reply = await load({ ...params, page, pagesize: 100 })
    if (reply.error !== 0) return reply
    reply.list.forEach((row, at) => rows.set(String(row.id ?? `${page}.${at}`), row))
    const count = Number(reply.count ?? rows.size)
    if (rows.size === count) return { error: 0, list: [...rows.values()], count }
    if (reply.list.length && rows.size < count) continue
    const message = '分拣内容有变化，请重试'
    if (!quiet) showToast(message)
    return { error: 1, message }
  }
}

/**
 * Notes which orders a page shows, and tells whether others have come in since: nobody has picked for them. Where the
 * page doesn't hold all of them as they are now, it knows at least how many there are.
 */
export function ordersShown(lines: SortLine[], { finished, blocks }: PagedList<unknown>, count: Scalar) {
  const shown = new Set(lines.map(line => String(line.order_id)))
  const holdsAll = finished && !blocks.some(block => block.stale)
  return (now: SortLine[]) => {
    const orders = [...new Set(now.map(line => String(line.order_id)))]
    return holdsAll ? orders.some(id => !shown.has(id)) : orders.length > Number(count)
  }
}
