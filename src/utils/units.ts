/** Grams of each unit that is known. */
export const unitGramFactors: Record<string, number> = {
  克: 1,
  g: 1,
  千克: 1000,
  kg: 1000,
  公斤: 1000,
  斤: 500,
  oz: 28.349,
  Ib: 453.592,
}

export const isKnownUnit = (unit: unknown) => Object.hasOwn(unitGramFactors, String(unit))

/** A weight in another unit, to three decimals at most. Less than a gram is nothing. */
export function unitConversion(value: number | string, fromUnit: string, toUnit: string, withUnit = false): string {
  const unit = withUnit ? toUnit : ''
  if (fromUnit === toUnit) return `${value}${unit}`
  if (Number(value) < 1 && ['克', 'g'].includes(fromUnit)) return `0${unit}`
  if (!isKnownUnit(fromUnit) || !isKnownUnit(toUnit)) throw new Error('无效的单位')
  const grams = Number(value) * unitGramFactors[fromUnit]!
  return `${grams < 1 ? 0 : Number((grams / unitGramFactors[toUnit]!).toFixed(3))}${unit}`
}
