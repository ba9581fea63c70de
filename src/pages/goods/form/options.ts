import type { Scalar } from '@/api/endpoint'
import type {
  GoodsOption,
  GoodsSpec,
  GoodsSpecItem,
  StairPrices,
  WholesaleLevelRule,
  WholesaleOptionPrice,
  WholesalerGoods,
} from '@/api/goods-form'
import { goodsKind } from '@/api/order-codes'
import { randomNumber } from '@/utils'
import { is } from '@/utils/flags'
import type { FormGoods } from './model'
import { isType } from './model'

export const newSpec = (): GoodsSpec => ({ id: `new_spec_${Date.now()}`, title: '', items: [] })
export const newItemId = () => `new_spec_item_${randomNumber(6)}`

/** The values of one option, one a spec, and the key under which the option keeps its data. */
export type Combination = GoodsSpecItem[] & { specs: string }

/** Every combination of one value of each spec, the first spec varying slowest; of none or more than three specs none. */
export function combination(lists: GoodsSpecItem[][]): Combination[] {
  if (!lists.length || lists.length > 3) return []
  const combined = lists.reduce<GoodsSpecItem[][]>(
    (all, items) => all.flatMap(one => items.map(item => [...one, item])),
    [[]],
  )
  return combined.map(items => Object.assign(items, { specs: items.map(item => item.id ?? '').join(',') }))
}

function newOption({ id = '', shop_id }: Partial<FormGoods>, items: Combination): GoodsOption {
  const titles = items.map(item => item.title ?? '')
  return {
    id: '',
    shop_id,
    goods_id: id,
    specs: items.specs,
    title: titles.join('+').replace(/\+$/, ''),
    option_title: titles,
    price: 0,
    original_price: 0,
    cost_price: 0,
    stock: 0,
    stock_warning: 0,
    sales: 0,
    goods_code: '',
    product_sn: '',
    weight: 0,
    volume: 0,
    thumb: '',
    virtual_card_id: 0,
    hidden_option: 0,
    default_option: 0,
    display_order: 0,
    extend_option_id: 0,
    supplier_option_id: 0,
    sum_price: 0,
  }
}

export const stairKey = (stair: number | '') => `starting_number_${stair}`
export const stairsOf = (wholesale: WholesalerGoods) => wholesale.stair_set.map((_, index) => index + 1)

/** What an option is found by: the server's id, or its key while it has none. */
export const keyOf = (option: Pick<GoodsOption, 'id' | 'specs'>): Scalar => option.id || option.specs

/** Wholesale prices of a level by option, in the options' order. Those that the options had before are kept. */
export function optionPrices(
  rule: WholesaleLevelRule['rule'],
  options: GoodsOption[],
  stairs: number[],
  before = options,
): WholesaleOptionPrice[] {
  const keys = new Map(before.map(option => [String(option.specs), String(keyOf(option))]))
  const rows = new Map(Array.isArray(rule) ? rule.map(row => [String(row.option_id), row]) : [])
  return options.map(option => {
    const row: StairPrices | undefined = rows.get(keys.get(String(option.specs)) ?? '')
    const prices = stairs.map(stair => [stairKey(stair), Number(row?.[stairKey(stair)]) ? row![stairKey(stair)] : ''])
    return {
      option_id: keyOf(option),
      option_price: option.price,
      option_title: option.title,
      ...Object.fromEntries(prices),
    } as WholesaleOptionPrice
  })
}

/**
 * The options after the specs have changed: those whose key stays keep all their data but the title, the others begin
 * anew. A wholesale goods with options gets its rows of prices with them.
 */
export function goodsEditUpdateOptions<W extends WholesalerGoods | undefined>(
  goods: FormGoods,
  old: GoodsOption[],
  specs: GoodsSpec[],
  wholesaler_goods: W,
) {
  const known = new Map(old.map(option => [String(option.specs), option]))
  const options = combination(specs.map(spec => spec.items ?? [])).map(items => {
    const fresh = newOption(goods, items)
    return { ...fresh, ...known.get(items.specs), title: fresh.title }
  })
  if (wholesaler_goods && isType(goods, goodsKind.wholesale) && is(goods.has_option, 1)) {
    const stairs = stairsOf(wholesaler_goods)
    wholesaler_goods.rule = wholesaler_goods.rule.map(level => ({
      ...level,
      rule: optionPrices(level.rule, options, stairs, old),
    }))
  }
  return { options, wholesaler_goods }
}
