/** With two digits at least. */
export const pad = (value: number | string) => String(value).padStart(2, '0')

/** A time as text, by default as the server writes it. A doubled letter pads to two digits; hours run from 0 to 23. */
export function format(time: Date, pattern = 'yyyy-MM-dd hh:mm:ss') {
  const parts: Record<string, number> = {
    M: time.getMonth() + 1,
    d: time.getDate(),
    h: time.getHours(),
    m: time.getMinutes(),
    s: time.getSeconds(),
  }
  return pattern
    .replace(/y+/, year => String(time.getFullYear()).slice(-Math.max(year.length, 2)))
    .replace(/([Mdhms])\1?/g, (letters, letter: string) =>
      letters.length > 1 ? pad(parts[letter]!) : `${parts[letter]}`,
    )
}

/** The date that lies so many days from today. */
export function getDate(days: number, now = new Date()) {
  return format(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days), 'yyyy-MM-dd')
}

/** Start and end of today (0), yesterday (1) or the last 7 or 30 days with today. */
export function quickDateRange(days: 0 | 1 | 7 | 30, now = new Date()): [start: string, end: string] {
  const dayBefore = (count: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - count)
  const [first, last] = days === 1 ? [1, 1] : [Math.max(days - 1, 0), 0]
  return [format(dayBefore(first), 'yyyy-MM-dd 00:00:00'), format(dayBefore(last), 'yyyy-MM-dd 23:59:59')]
}

/** "03月05日" from a date that the server wrote. */
export function monthDay(date = '') {
  const [, month = '', day = ''] = date.split(/\D+/)
  return `${pad(month)}月${pad(day)}日`
}

/** "3-5" for a day of this year; another year's day keeps its year. */
export function dayLabel(date: string, now = new Date()): string {
  const [year, month, day] = date.split('-').map(Number)
  return year === now.getFullYear() ? `${month}-${day}` : date
}
