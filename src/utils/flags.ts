/** Whether a flag of the server is on: 0, "0", "", null, false and a missing key are off. */
export const isOn = (flag: unknown) => !!flag && flag !== '0'

/** Whether a flag is exactly 1, as number or text. */
export const isOne = (flag: unknown) => flag === 1 || flag === '1'

/** Ids come as numbers and as texts. */
export const sameId = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** Whether a code of the server is one of these. Codes come as numbers and as texts, and a missing one is none. */
export const is = (code: unknown, ...codes: (number | string)[]) => codes.some(one => sameId(code, one))

/** Whether a reply holds a record: an empty one may come as null or as an empty list. */
export const hasRecord = <T>(record: T): record is NonNullable<T> =>
  typeof record === 'object' && record !== null && Object.keys(record).length > 0

export const isBlank = (text: unknown) => !String(text ?? '').trim()

/** Whether a value has moved on since; undefined when it is not known from before and now. */
export const hasMoved = (before: unknown, now: unknown) =>
  before === undefined || now === undefined ? undefined : !sameId(before, now)

/** Null means the same as missing: without it the defaults of whoever reads a reply hold. */
export function dropNulls<T extends object>(record: T): T {
  for (const [key, value] of Object.entries(record)) {
    if (value === null && !Array.isArray(record)) Reflect.deleteProperty(record, key)
    else if (value && typeof value === 'object') dropNulls(value as object)
  }
  return record
}
