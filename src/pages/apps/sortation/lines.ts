import type { Scalar } from '@/api/endpoint'
import type { SortLine, SortPick, SortPicture, SortProgress } from '@/api/sortation'
import { isAmount, isInterger } from '@/utils'
import { firstBroken } from '@/utils/codes'
import { isBlank, isOn } from '@/utils/flags'
import { isKnownUnit, unitConversion } from '@/utils/units'
import { isWeighed } from '@/utils/weighed'

/** Each goods' weight in its own unit; any other value of `unitType` is a unit for all. */
export const ownUnit = 'default'

/** A line is picked with its whole count, or with any weight. */
export const isDone = (line: SortLine) =>
  isWeighed(line)
    ? Number(line.sortation_weight_count) > 0
    : Number(line.sortation_count || 0) === Number(line.all_sortation_count)

export const isComplete = ({ sortation_count, all_sortation_count }: SortProgress) =>
  Number(sortation_count) === Number(all_sortation_count)

/** The unit in which a line is shown and typed. What can't be converted stays in its own. */
export function unitOf(line: SortLine, unit: string): string {
  if (!isWeighed(line)) return line.diy_unit ?? ''
  return unit !== ownUnit && isKnownUnit(line.unit) ? unit : (line.unit ?? '')
}

/** What has been picked of a line, or what there is to pick, with its unit. */
export function amount(line: SortLine, unit: string, part: 'picked' | 'due'): string {
  const [count, weight] =
    part === 'due'
      ? [line.all_sortation_count, line.all_sortation_weight_count]
      : [line.sortation_count, line.sortation_weight_count]
  if (!isWeighed(line)) return `${count || 0}${unitOf(line, unit)}`
  return unitConversion(weight || 0, line.unit ?? '', unitOf(line, unit), true)
}

/** A weight or a count in the goods' own unit, as the server sends them. */
export const ownAmount = (of: Pick<SortLine, 'type' | 'unit' | 'diy_unit'>, weight: Scalar, count: Scalar) =>
  isWeighed(of) ? `${weight}${of.unit ?? ''}` : `${count}${of.diy_unit ?? ''}`

/** A typed quantity as the line counts it. */
export const typedValue = (line: SortLine, typed: string, unit: string) =>
  isWeighed(line) ? unitConversion(typed, unitOf(line, unit), line.unit ?? '') : typed

export const pickFault = (line: SortLine, typed: string, unit: string) =>
  firstBroken([
    [isBlank(typed), '请填写拣货数量'],
    [!(isWeighed(line) ? isAmount : isInterger)(typed.trim()), '请填写正确的拣货数量'],
    // typed in grams a weight of kilograms would be nothing
    [Number(typed) > 0 && !Number(typedValue(line, typed, unit)), '请填写正确的拣货数量'],
    [!isWeighed(line) && Number(typed) > Number(line.all_sortation_count), '已超出应分拣数量！'],
  ])

/** The line's field that holds what was picked, with its new value. */
export const picked = (line: SortLine, value: Scalar) =>
  isWeighed(line) ? { sortation_weight_count: value } : { sortation_count: value }

/** All of a line. What a scale has weighed stays. */
export function full(line: SortLine): Scalar {
  if (!isWeighed(line)) return line.all_sortation_count
  return Number(line.sortation_weight_count) > 0 ? line.sortation_weight_count! : line.all_sortation_weight_count
}

export const pickOf = (line: SortLine, value: Scalar): SortPick => ({
  order_id: line.order_id,
  order_goods_id: line.order_goods_id,
  total: isWeighed(line) ? '' : value,
  weight_total: isWeighed(line) ? value : '',
})

export const isSupplied = (line: SortLine) => isOn(line.supply_goods)

/** Under a goods' picture: its weight or its count, as the server sends them. */
export const pictureCount = (picture: SortPicture) =>
  isWeighed(picture) ? picture.all_sortation_weight_count : picture.all_sortation_count

/** In percent with two decimals. */
export function progressOf({ sortation_count, all_sortation_count }: SortProgress): number {
  const share = Number(sortation_count) / Number(all_sortation_count)
  return Number.isFinite(share) ? Math.min(100, Number((share * 100).toFixed(2))) : 0
}
