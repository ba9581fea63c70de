import type { Reply } from '@/api/endpoint'
import { orderDetail, orderSendGet, orderSendSubmit } from '@/api/order'
import type { ShipFormReply, ShipLine, ShipmentBody } from '@/api/order-shipping'
import { orderStatus } from '@/api/order-codes'
import { useAction } from '@/composables/useAction'
import type { ActionOptions } from '@/composables/useAction'
import { useDetail } from '@/composables/useDetail'
import { useOnce } from '@/composables/useOnce'
import { useSeenRecord } from '@/composables/useSeenRecord'
import { byId, same } from '@/utils/changes'
import { is } from '@/utils/flags'
import { resendRules, sendOrAsk } from '@/utils/resend'
import { useRouter } from '@/utils/router'

interface ShipmentOptions extends Pick<ActionOptions<[], object>, 'check' | 'ask'> {
  id: string
  /** as people know it */
  order_no: string
  /** draws what is to be shipped; what was typed stays as far as it still holds */
  show: (reply: ShipFormReply) => void
  /** what the page shows of the order, and what is shipped relies on */
  parts: (reply: ShipFormReply) => Record<string, unknown>
  request: () => ShipmentBody
  /** the units of each line that have left the shop once the shipment has */
  sent: () => Pick<ShipLine, 'id' | 'send_count'>[]
}

interface Shipment {
  order: string
  body: ShipmentBody
  wanted: Pick<ShipLine, 'id' | 'send_count'>[]
}

const countsOf = ({ order_goods }: ShipFormReply) => byId(order_goods, line => Number(line.send_count ?? 0))

/** How far an order has left the shop: all of it, or so many of each line. */
async function readShipped(id: string): Promise<Reply<{ left: boolean; counts: Record<string, number> }>> {
  const [now, lines] = await Promise.all([orderDetail({ id }, false), orderSendGet(id, false)])
  if (now.error !== 0) return now
  if (!is(now.order.status, orderStatus.paid))
    return { error: 0, left: Number(now.order.status) > Number(orderStatus.paid), counts: {} }
  return lines.error === 0 ? { error: 0, left: false, counts: countsOf(lines) } : lines
}

/** Ships what the page shows of an order, and goes back. Nothing is shipped twice, even when the answer is lost. */
export function useShipment({ id, order_no, show, parts, request, sent, ...options }: ShipmentOptions) {
  const { load, save } = useSeenRecord(
    () => orderSendGet(id),
    reply => {
      show(reply)
      detail.value = reply
    },
    parts,
  )
  const { detail } = useDetail(load, { id })
  const router = useRouter()
  const leave = () => router.back()
  const send = useOnce(orderSendSubmit, {
    name: () => '发货',
    about: `订单 ${order_no || id}`,
    keep: ['order', 'wanted'],
    request: ({ body }: Shipment) => ({ ...body }),
    look: ({ order }) => readShipped(order),
    known: () => ({ left: false, counts: countsOf(detail.value!) }),
    made(before, now, { wanted }) {
      if (now.left) return !before.left
      const hasLeft = ({ id, send_count }: Shipment['wanted'][0]) => now.counts[id] === Number(send_count)
      if (wanted.length && wanted.every(hasLeft)) return true
      return same(before, now) ? false : undefined
    },
    via: again => save(() => sendOrAsk(resendRules.skipWxappSync, again)),
    refresh: leave,
  })
  const { run, busy } = useAction(() => send({ order: id, body: request(), wanted: sent() }), {
    ...options,
    success: '操作成功',
    then: leave,
  })
  return { detail, run, busy }
}
