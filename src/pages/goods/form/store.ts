/*
 * Describes and checks the form in which a store sets its own price and stock for goods of the
 * head office, and shapes what is sent on saving. Goods with options carry the amounts on each
 * option, goods without on themselves, and both the check and the payload branch on has_option.
 * The choice between shared and own amounts is read from the goods even when options are checked.
 */
import type { DispatchModes, StoreGoodsOption, StoreGoodsRecord } from '@/api/goods'
import { goodsKind } from '@/api/order-codes'
import { numberFault } from '@/components/base/cells'
import type { CellList } from '@/components/base/cells'
import { firstBroken } from '@/utils/codes'
import { is, isOn } from '@/utils/flags'

/**
 * The type fields and is_pennoro_open are optional here, so that options can go through the same
 * cells as the goods.
 */
type Amounts = Pick<StoreGoodsRecord, 'price' | 'stock' | 'self_price' | 'self_stock'> &
  Partial<Pick<StoreGoodsRecord, 'price_type' | 'stock_type' | 'is_pennoro_open'>>

/** A goods of the head office in a store, with its options where it has some. */
export interface StoreGoodsForm {
  goods: StoreGoodsRecord
  options: StoreGoodsOption[]
}

/** The head office's price and stock beside the store's own; which of them count is marked. */
export const amountCells = (
  { price_type, stock_type, is_pennoro_open }: Amounts,
  inventory = isOn(is_pennoro_open),
): CellList<Amounts> => [
  { title: '统一价格', field: 'price', input: 'decimal', unit: '元', locked: true, strong: is(price_type, 0) },
  { title: '独立价格', field: 'self_price', input: 'decimal', unit: '元', strong: is(price_type, 1) },
  { title: '统一库存', field: 'stock', input: 'decimal', unit: '件', locked: true, strong: is(stock_type, 0) },
  {
    title: '独立库存',
    field: 'self_stock',
    input: 'decimal',
    counted: true,
    unit: '件',
    locked: inventory,
    strong: is(stock_type, 1),
  },
]

/** Only goods that travel have ways to the buyer. */
export const travels = ({ goods_type, dispatch_mode }: StoreGoodsRecord) =>
  !!dispatch_mode &&
  (goods_type === '' || goods_type == null || is(goods_type, goodsKind.physical) || is(goods_type, goodsKind.wholesale))

/**
 * Zero is a value, not a gap: 0 and '0' pass, while null, undefined and mere spaces count as
 * blank.
 */
const blank = (value: unknown) => !String(value ?? '').trim()
/**
 * Missing modes count the same as modes that are all off.
 */
const noWay = (modes?: DispatchModes) => !Object.values(modes ?? {}).some(isOn)

/**
 * Returns the first message, or undefined when nothing is wrong. Gaps come first, then a missing
 * way of delivery for goods that travel, and last the numbers themselves, checked against the
 * amount cells.
 */
export function storeGoodsFault({ goods, options }: StoreGoodsForm, read?: StoreGoodsForm): string | undefined {
  // An own amount is required only where the goods use it: with price_type 1 and stock_type 0, an
  // empty self_price is reported and an empty self_stock is let through.
  const lacks = (one: Pick<Amounts, 'self_price' | 'self_stock'>, what: string): [boolean, string][] => [
    [is(goods.price_type, 1) && blank(one.self_price), `请填写${what}独立价格`],
    [is(goods.stock_type, 1) && blank(one.self_stock), `请填写${what}独立库存`],
  ]
  return (
    firstBroken([
      ...(isOn(goods.has_option) ? options.flatMap(option => lacks(option, '完整')) : lacks(goods, '')),
      [travels(goods) && noWay(goods.dispatch_mode), '请选择物流方式'],
    ]) ??
    (isOn(goods.has_option) ? options : [goods])
      .map(one => numberFault<Amounts>(one, amountCells(one), read))
      .find(Boolean)
  )
}

/** The store's own price and stock, for the second step of a save. */
export function ownAmounts(goods_id: string, { goods, options }: StoreGoodsForm) {
  const { has_option, dispatch_mode, self_price, self_stock } = goods
  const common = { goods_id, has_option, dispatch_mode }
  // With options the goods' own self_price and self_stock are left out and each option sends its
  // pair instead, so a payload never holds both forms.
  if (!isOn(has_option)) return { ...common, self_price, self_stock }
  const own = options.map(option => ({
    option_id: option.id,
    self_price: option.self_price,
    self_stock: option.self_stock,
  }))
  return { ...common, options: own }
}
