import type { Reply, Rows, Scalar } from '@/api/endpoint'
import { showToast } from '@/utils/feedback'

/**
 * The rows of all pages, read afresh, or a failure: never a part of them. Where rows have moved from one page to
 * another meanwhile, one would be missing.
 */
export async function allRows<Row extends { id: Scalar }>(
  load: (params: Record<string, unknown>) => Promise<Reply<Rows<Row>>>,
  params: object,
  quiet = false,
): Promise<Reply<{ list: Row[] }>> {
  const rows = new Map<string, Row>()
  for (let page = 1; ; page++) {
    const reply = await load({ ...params, sort_incomplete: 0, page, pagesize: 100 })
    if (reply.error !== 0) return reply
    reply.list.forEach((row, at) => rows.set(String(row.id ?? `${page}.${at}`), row))
    const count = Number(reply.count ?? rows.size)
    if (rows.size === count) return { error: 0, list: [...rows.values()] }
    if (reply.list.length && rows.size < count) continue
    const message = '分拣内容有变化，请重试'
    if (!quiet) showToast(message)
    return { error: 1, message }
  }
}
