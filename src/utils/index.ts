/** Digits, with or without a fraction: no sign, no exponent. */
export const isNumber = (text: string | number) => /^\d+(\.\d+)?$/.test(String(text))

/**
 * More digits than any amount, count or weight has: a hand scanner has typed them. The shortest codes on goods have
 * eight, and no fraction. Nines alone stand for "endless": no code has the check digit for that.
 */
export const isCode = (text: string | number) => /^(?!9+$)(.*\d{9}|\d{8}$|.*\.\d{7})/.test(String(text))

/** A number that can be an amount, a count or a weight. */
export const isAmount = (text: string | number) => isNumber(text) && !isCode(text)

export const isInterger = (text: string | number) => /^\d+$/.test(String(text))

export const pause = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

/** A text of digits from 1 to 9. */
export const randomNumber = (count: number) =>
  Array.from({ length: count }, () => Math.floor(Math.random() * 9) + 1).join('')

const isPlain = (value: unknown) =>
  typeof value === 'object' && value !== null && [Object.prototype, null].includes(Object.getPrototypeOf(value))

/** Copies arrays and plain records; functions, dates and other objects are shared. */
export function deepClone<T>(value: T): T {
  if (Array.isArray(value)) return value.map(deepClone) as T
  if (!isPlain(value)) return value
  return Object.fromEntries(Object.entries(value as object).map(([key, entry]) => [key, deepClone(entry)])) as T
}

interface ThrottleOptions {
  leading?: boolean
  trailing?: boolean
}

/** Runs at most once in `wait` ms: at once when `leading`, and at the end with the latest arguments when `trailing`. */
export function throttle<A extends unknown[], R>(
  run: (...args: A) => R,
  wait: number,
  { leading = true, trailing = true }: ThrottleOptions = {},
) {
  let last = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let latest: A
  let result: R | undefined
  return (...args: A) => {
    const now = Date.now()
    if (!last && !leading) last = now
    const remaining = wait - (now - last)
    latest = args
    if (remaining <= 0 || remaining > wait) {
      clearTimeout(timer)
      timer = undefined
      last = now
      result = run(...latest)
    } else if (!timer && trailing) {
      timer = setTimeout(() => {
        last = leading ? Date.now() : 0
        timer = undefined
        result = run(...latest)
      }, remaining)
    }
    return result
  }
}
