import type { Scalar } from '@/api/endpoint'
import type { StairPrices, WholesaleLevelRule, WholesalerGoods, WholesalerLevel } from '@/api/goods-form'
import { is, sameId } from '@/utils/flags'
import type { GoodsEditForm } from './model'
import { keyOf, optionPrices, stairKey, stairsOf } from './options'

/**
 * Each level has its prices: one row, or with options one an option. What is new begins empty, and so does a level
 * whose prices are of the other kind.
 */
export function prepareRules(
  { goods, options, wholesaler_goods: wholesale }: GoodsEditForm,
  levels: WholesalerLevel[],
) {
  const stairs = stairsOf(wholesale)
  const single = (rule?: WholesaleLevelRule['rule']) => {
    const row = Array.isArray(rule) ? {} : { ...rule }
    for (const stair of stairs) row[stairKey(stair)] ??= ''
    return row
  }
  const byOption = (rule?: WholesaleLevelRule['rule']) => {
    const rows = Array.isArray(rule) ? rule : []
    const ids = new Set(rows.map(row => String(row.option_id)))
    return options.every(option => ids.has(String(keyOf(option)))) ? rows : optionPrices(rows, options, stairs)
  }
  wholesale.rule = levels.map(({ id, title }) => {
    const known = wholesale.rule.find(one => Number(one.id) === Number(id))
    const rule = (is(goods.has_option, 0) ? single : byOption)(known?.rule)
    return { ...known, id, title: known?.title ?? title, rule }
  })
}

/** A quantity from which on a price counts, with its place among those before; a new one had none. */
export interface Stair {
  from: Scalar
  was?: number
}

/** Prices belong to their stair: they move with it, and go when it goes. */
export function setStairs(wholesale: WholesalerGoods, stairs: Stair[]) {
  const known = stairsOf(wholesale).length
  const moved = <Row extends StairPrices>(row: Row): Row => {
    const others = Object.entries(row).filter(([key]) => !key.startsWith(stairKey('')))
    const prices = stairs.map(({ was = known }, at) => [
      stairKey(at + 1),
      was < known ? (row[stairKey(was + 1)] ?? '') : '',
    ])
    return Object.fromEntries([...others, ...prices]) as Row
  }
  for (const level of wholesale.rule) level.rule = Array.isArray(level.rule) ? level.rule.map(moved) : moved(level.rule)
  wholesale.stair_set = stairs.map(stair => stair.from)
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
