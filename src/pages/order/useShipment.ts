import type { Reply } from '@/api/endpoint'
import { orderDetail, orderSendGet, orderSendSubmit } from '@/api/order'
import type { ShipLine, ShipmentBody } from '@/api/order-shipping'
import { orderStatus } from '@/api/order-codes'
import { useAction } from '@/composables/useAction'
import type { ActionOptions } from '@/composables/useAction'
import { useOnce } from '@/composables/useOnce'
import { is } from '@/utils/flags'
import { resendRules, sendOrAsk } from '@/utils/resend'
import { useWayBack } from './links'

interface ShipmentOptions extends Pick<ActionOptions<[], object>, 'check' | 'ask'> {
  id: string
  request: () => ShipmentBody
  /** the units of each line that have left the shop once the shipment has */
  sent: () => Pick<ShipLine, 'id' | 'send_count'>[]
}

interface Shipment {
  order: string
  body: ShipmentBody
  wanted: Pick<ShipLine, 'id' | 'send_count'>[]
}

/** How far an order has left the shop: all of it, or so many of each line. */
async function readShipped(id: string): Promise<Reply<{ left: boolean; counts: Record<string, number> }>> {
  const [now, lines] = await Promise.all([orderDetail({ id }, false), orderSendGet(id, false)])
  if (now.error !== 0) return now
  if (!is(now.order.status, orderStatus.paid))
    return { error: 0, left: Number(now.order.status) > Number(orderStatus.paid), counts: {} }
  if (lines.error !== 0) return lines
  const counts = lines.order_goods.map(line => [line.id, Number(line.send_count ?? 0)])
  return { error: 0, left: false, counts: Object.fromEntries(counts) as Record<string, number> }
}

/** Ships an order and goes back. Nothing is shipped twice, even when the answer is lost. */
export function useShipment({ id, request, sent, ...options }: ShipmentOptions) {
  const leave = useWayBack(id)
  const send = useOnce(orderSendSubmit, {
    name: () => '发货',
    about: `订单 ${id}`,
    keep: ['order', 'wanted'],
    request: ({ body }: Shipment) => ({ ...body }),
    look: ({ order }) => readShipped(order),
    made(before, now, { wanted }) {
      if (now.left) return !before.left
      const hasLeft = ({ id, send_count }: Shipment['wanted'][0]) => now.counts[id] === Number(send_count)
      if (wanted.length && wanted.every(hasLeft)) return true
      return JSON.stringify(before) === JSON.stringify(now) ? false : undefined
    },
    via: again => sendOrAsk(resendRules.skipWxappSync, again),
    refresh: leave,
  })
  return useAction(() => send({ order: id, body: request(), wanted: sent() }), {
    ...options,
    success: '操作成功',
    then: leave,
  })
}
