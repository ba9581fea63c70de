import { getDate } from '@/utils/dates'

export type RangeKind = 'today' | 'yesterday' | 'today7' | 'today15' | 'today30' | 'custom'

/** First and last day, counted from today. */
const spans: Record<Exclude<RangeKind, 'custom'>, [label: string, first: number, last: number]> = {
  today: ['今日', 0, 0],
  yesterday: ['昨日', -1, -1],
  today7: ['近7日', -6, 0],
  today15: ['近15日', -14, 0],
  today30: ['近30日', -29, 0],
}

export const shopKinds: RangeKind[] = ['today', 'yesterday', 'today7', 'custom']
export const storeKinds: RangeKind[] = ['today7', 'today15', 'today30', 'custom']

export const kindLabel = (kind: RangeKind) => (kind === 'custom' ? '自定义日期' : spans[kind][0])

/** The days that a page shows. */
export interface DateRange {
  current: RangeKind
  start: string
  end: string
  text: string
}

export function rangeOf(current: RangeKind, start = '', end = ''): DateRange {
  if (current === 'custom') return { current, start, end, text: `${start} ~ ${end}` }
  const [text, first, last] = spans[current]
  return { current, start: getDate(first), end: getDate(last), text }
}

/** How far two dates lie apart. */
export const daysBetween = (start: string, end: string) =>
  Math.abs(Math.round((new Date(end).getTime() - new Date(start).getTime()) / 86400000))

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** the answer of the date filter to the page that opened it */
    dateChange: { value: RangeKind; start: string; end: string; sortIndex: string }
  }
}
