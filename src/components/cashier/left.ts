import type { Scalar } from '@/api/endpoint'
import { storage } from '@/platform/storage'
import { sameId } from '@/utils/flags'
import { sessionEnded } from '@/utils/request'
import { keyHere } from '@/utils/windows'
import type { OpenPayment } from './payment'

/** Nobody waits for it any more, though its customer may still pay. */
interface Left {
  payment: OpenPayment
  since: number
}

const key = () => keyHere('left_payments')
const day = 24 * 3600 * 1000
const read = (place: string) =>
  (storage.get<Left[]>(place) ?? []).filter(({ since }) => Math.abs(Date.now() - since) < day)
const followed = new Set<Scalar>()
// a question that met the end of its session never ends
sessionEnded.on(() => followed.clear())

export const leftPayments = () => read(key()).map(({ payment }) => payment)

/**
 * Asks for ten minutes, as long as the same person works in the same place, until the answer is true: the money has
 * come, or can't come any more. What is left then is asked for when the counter opens again.
 */
export async function follow(payment: OpenPayment, ask: () => Promise<boolean>) {
  const place = key()
  const { order_id } = payment.payment
  if (followed.has(order_id)) return
  followed.add(order_id)
  const isThis = (one: Left) => sameId(one.payment.payment.order_id, order_id)
  if (!read(place).some(isThis)) storage.set(place, [...read(place), { payment, since: Date.now() }])
  for (let times = 120; times > 0 && place === key(); times--) {
    if (await ask()) {
      storage.set(
        place,
        read(place).filter(one => !isThis(one)),
      )
      break
    }
    await new Promise(resolve => setTimeout(resolve, 5000))
  }
  followed.delete(order_id)
}
