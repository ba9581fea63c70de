/** Repeatable chance: the same seed makes the same shop. */
export function createRandom(seed: number) {
  // Each call moves `seed` on, so the order of draws matters: one more draw changes all that
  // follow. The result is at least 0 and below 1.
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  const int = (from: number, to: number) => from + Math.floor(next() * (to - from + 1))
  return {
    next,
    int,
    chance: (share: number) => next() < share,
    pick: <T>(list: readonly T[]): T => list[int(0, list.length - 1)]!,
    /** picks by weight: pairs of a value and its share */
    weighted<T>(choices: readonly (readonly [T, number])[]): T {
      // With shares 3 and 1, a draw of 0.8 gives 3.2; taking off 3 leaves 0.2, taking off 1 falls
      // below 0, so the second is picked. The first steps in if rounding leaves none.
      let at = next() * choices.reduce((sum, [, share]) => sum + share, 0)
      return (choices.find(([, share]) => (at -= share) < 0) ?? choices[0]!)[0]
    },
    digits: (count: number) => Array.from({ length: count }, () => int(0, 9)).join(''),
  }
}

export type Random = ReturnType<typeof createRandom>

const pad = (value: number) => String(value).padStart(2, '0')

export const day = (time: Date | number = Date.now()) => {
  const date = new Date(time)
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
}

export const moment = (time: Date | number = Date.now()) => {
  const date = new Date(time)
  return `${day(date)} ${pad(date.getHours())}:${pad(date.getMinutes())}:${pad(date.getSeconds())}`
}

export const daysAgo = (count: number) => day(Date.now() - count * 86400000)

export const money = (value: number) => (Math.round(value * 100) / 100).toFixed(2)
export const cents = (amount: string) => Math.round(Number(amount) * 100)
/**
 * Adds whole cents, so fractions can't drift: '0.10' and '0.20' make 30 and then '0.30'. An empty
 * list gives '0.00'.
 */
export const sum = (amounts: string[]) => money(amounts.reduce((total, amount) => total + cents(amount), 0) / 100)
