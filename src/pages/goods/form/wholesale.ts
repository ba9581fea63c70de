import type { Scalar, StairPrices, WholesaleLevelRule, WholesalerLevel } from '@/api/goods-form'
import { sameId } from '@/utils/flags'
import { is } from './model'
import type { GoodsEditForm } from './model'
import { stairKey, stairsOf } from './options'

/** Without options each level has one row of prices; a level that is new, or still has rows by option, begins empty. */
export function prepareRules({ goods, wholesaler_goods: wholesale }: GoodsEditForm, levels: WholesalerLevel[]) {
  if (!is(goods.has_option, 0)) return
  wholesale.rule = levels.map(({ id, title }) => {
    const known = wholesale.rule.find(one => Number(one.id) === Number(id))
    const row = known && !Array.isArray(known.rule) ? known.rule : {}
    const prices = stairsOf(wholesale).map(stair => [stairKey(stair), row[stairKey(stair)] ?? ''])
    return { ...known, id, title: known?.title ?? title, rule: { ...row, ...Object.fromEntries(prices) } }
  })
}

/** One price for all stairs of all levels. */
export function fillAll(rules: WholesaleLevelRule[], stairs: number[], price: Scalar) {
  for (const { rule } of rules) for (const stair of stairs) (rule as StairPrices)[stairKey(stair)] = price
}

/** Each level's prices for all of its options; one that was left empty empties the options' too. */
export function fillOptions(rules: WholesaleLevelRule[], stairs: number[], levels: Record<string, StairPrices>) {
  for (const { id, rule } of rules) {
    const prices = levels[String(id)]
    if (!prices || !Array.isArray(rule)) continue
    for (const row of rule) for (const stair of stairs) row[stairKey(stair)] = prices[stairKey(stair)] ?? ''
  }
}

/** The level that the grid shows first. */
export const firstLevel = (levels: WholesalerLevel[]) =>
  (levels.find(level => sameId(level.id, 0)) ?? levels[0])?.id ?? '0'
