import { pad } from '@/utils/dates'

/**
 * The seconds between two times, and as text what they are within a day: "01:05", or in words. Units that are 0 are
 * left out, all but the seconds.
 */
export function customerCcalculateDiffTime(a: number, b: number, compact = false): [seconds: number, text: string] {
  const seconds = Math.floor(Math.abs(a - b))
  const rest = ((seconds % 31536000) % 2592000) % 86400
  const hours = Math.floor(rest / 3600)
  const minutes = Math.floor((rest % 3600) / 60)
  const [hour, minute, second] = compact ? [':', ':', minutes ? '' : 's'] : [' 时 ', ' 分 ', ' 秒 ']
  const text = [hours && pad(hours) + hour, minutes && pad(minutes) + minute, pad(rest % 60) + second]
  return [seconds, text.filter(Boolean).join('')]
}

export const unixNow = () => Date.now() / 1000

interface Waiting {
  last_time?: number | ''
  list_time?: string
}

/** How long each member has been waiting for an answer, as the second that is about to begin will show it. */
export const tickWaiting = <Row extends Waiting>(rows: Row[], now = unixNow()): Row[] =>
  rows.map(row =>
    row.last_time ? { ...row, list_time: customerCcalculateDiffTime(Number(row.last_time), now + 1, true)[1] } : row,
  )
