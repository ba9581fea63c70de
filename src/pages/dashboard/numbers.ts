const units: [digits: number, unit: string, power: number][] = [
  [7, '万', 4],
  [8, '千万', 7],
  [11, '亿', 8],
  [12, '千亿', 11],
  [15, '万亿', 12],
  [16, '千万亿', 15],
]

/** Shortens a large count: 12345 gives 1.23万. */
export function bigNumberTransform(count: number): string {
  if (count < 1000) return String(count)
  const digits = Math.trunc(count).toString().length
  if (digits === 4) return `${Math.trunc(count / 1000)}千`
  const row = units.find(([most]) => digits <= most)
  if (!row) return ''
  const [, unit, power] = row
  const divisor = 10 ** power
  return (count % divisor ? (count / divisor).toFixed(2) : count / divisor) + unit
}

/** A backlog's count as the workbench shows it: -1 has no limit, five digits and more are shortened. */
export function backlogCount(count: number | string): string {
  if (Number(count) === -1) return '无限制'
  const text = String(count)
  return text.split('.')[0]!.length >= 5 ? bigNumberTransform(Number(count)) : text
}
