import { backstagePostSubmit } from '@/api/backstage'
import type { BackstageOrderParams, SubmitReply } from '@/api/backstage'
import type { Reply } from '@/api/endpoint'
import { orderListAll } from '@/api/order'
import type { OrderRecord } from '@/api/order'
import { withKnownOutcome } from '@/utils/outcome'

type Line = { title?: string; total?: number | string }

const contents = (lines: Line[]) =>
  lines
    .map(({ title, total }) => `${title}×${Number(total)}`)
    .sort()
    .join()

/** Between the clocks of phone and server, and until a weak line has given up. */
const tolerance = 10 * 60000

/** Whether an order in the list is the one that was sent at that time. */
export const isSent = (order: OrderRecord, sent: Pick<BackstageOrderParams, 'goods_info'>, at: number) =>
  contents(Object.values(order.order_goods ?? [])) === contents(sent.goods_info) &&
  Math.abs(Date.parse(order.create_time.replace(' ', 'T')) - at) < tolerance

/** Orders that the server has told this phone of: none of them is the one whose answer was lost. */
const known = new Set<string>()

/** Places an order once. When the answer is lost, the member's newest orders tell whether it has arrived. */
export function usePlacing() {
  let sent: BackstageOrderParams
  let at = 0
  let found: OrderRecord | undefined

  const place = withKnownOutcome(
    (order: BackstageOrderParams) => {
      sent = order
      at = Date.now()
      return backstagePostSubmit(order)
    },
    {
      lookup: () => orderListAll({ page: 1, pagesize: 20, member_id: sent.member_id, create_from: 5 }, false),
      made({ list }) {
        found = list.find(order => !known.has(String(order.id)) && isSent(order, sent, at))
        return !!found
      },
    },
  )

  return async (order: BackstageOrderParams): Promise<Reply<SubmitReply>> => {
    const reply = await place(order)
    if (reply.error !== 0) return reply
    const placed = 'order' in reply && reply.order ? reply.order : { id: found?.id ?? '' }
    known.add(String(placed.id))
    return { error: 0, order: placed }
  }
}
