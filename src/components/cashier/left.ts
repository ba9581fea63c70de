import type { Scalar } from '@/api/endpoint'
import { storage } from '@/platform/storage'
import { pause } from '@/utils'
import { sameId } from '@/utils/flags'
import { sessionEnded } from '@/utils/request'
import { keyHere } from '@/utils/windows'

interface Left<P> {
  payment: P
  since: number
}

const day = 24 * 3600 * 1000
const followed = new Set<string>()
// a question that met the end of its session never ends
sessionEnded.on(() => followed.clear())

/** The payments of one kind that nobody waits for any more, though their customers may still pay. */
export function leftOf<P>(kind: 'payments' | 'collections', idOf: (payment: P) => Scalar) {
  const key = () => keyHere(`left_${kind}`)
  const read = (place: string) =>
    (storage.get<Left<P>[]>(place) ?? []).filter(({ since }) => Math.abs(Date.now() - since) < day)

  /**
   * Asks for ten minutes, as long as the same person works in the same place, until the answer is true: the money has
   * come, which somebody has read, or can't come any more. What is left then is asked for when its page opens again.
   */
  async function follow(payment: P, ask: () => Promise<boolean>) {
    const place = key()
    const name = `${place} ${idOf(payment)}`
    if (followed.has(name)) return
    followed.add(name)
    const isThis = (one: Left<P>) => sameId(idOf(one.payment), idOf(payment))
    if (!read(place).some(isThis)) storage.set(place, [...read(place), { payment, since: Date.now() }])
    for (let times = 120; times > 0 && place === key(); times--) {
      if (await ask()) {
        storage.set(
          place,
          read(place).filter(one => !isThis(one)),
        )
        break
      }
      await pause(5000)
    }
    followed.delete(name)
  }

  return { all: () => read(key()).map(({ payment }) => payment), follow }
}
