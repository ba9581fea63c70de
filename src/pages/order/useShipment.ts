import type { Reply } from '@/api/endpoint'
import { orderDetail, orderSendGet, orderSendSubmit } from '@/api/order'
import type { ShipLine } from '@/api/order-shipping'
import { orderStatus } from '@/api/order-codes'
import { useAction } from '@/composables/useAction'
import type { ActionOptions } from '@/composables/useAction'
import { is } from '@/utils/flags'
import { withKnownOutcome } from '@/utils/outcome'
import { resendRules, sendOrAsk } from '@/utils/resend'
import { useWayBack } from './links'

interface ShipmentOptions extends Pick<ActionOptions<[], object>, 'check' | 'ask' | 'mask'> {
  id: string
  request: () => object
  /** the units of each line that have left the shop once the shipment has */
  sent: () => Pick<ShipLine, 'id' | 'send_count'>[]
}

/** Ships an order and goes back. Nothing is shipped twice, even when the answer is lost. */
export function useShipment({ id, request, sent, ...options }: ShipmentOptions) {
  async function lookup(): Promise<Reply<{ shipped: boolean }>> {
    const now = await orderDetail({ id }, false)
    if (now.error !== 0) return now
    if (!is(now.order.status, orderStatus.paid)) return { error: 0, shipped: Number(now.order.status) > 1 }
    const form = await orderSendGet(id, false)
    if (form.error !== 0) return form
    const counts = new Map(form.order_goods.map(line => [line.id, Number(line.send_count)]))
    const wanted = sent()
    return { error: 0, shipped: !!wanted.length && wanted.every(line => counts.get(line.id)! >= line.send_count!) }
  }

  const send = withKnownOutcome(
    () => sendOrAsk(resendRules.skipWxappSync, extra => orderSendSubmit({ ...request(), ...extra })),
    { lookup, made: ({ shipped }) => shipped },
  )
  return useAction(() => send(), { ...options, success: '操作成功', then: useWayBack(id) })
}
