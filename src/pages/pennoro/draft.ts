import type { Scalar } from '@/api/endpoint'
import type { DraftLine, StockGoods } from '@/api/pennoro'
import { numberFault } from '@/components/base/cells'
import { getGlobalStore } from '@/store'
import type { DraftKind } from '@/store/state'
import { isAmount } from '@/utils'
import { isBlank } from '@/utils/flags'
import { multiplyDecimals, sumDecimals } from '@/utils/money'
import { unitGramFactors } from '@/utils/units'
import { isWeighed } from '@/utils/weighed'
import type { DocumentKind } from './documents'

/** The lines of a stock document while it is written. */

/** Where a line's quantity is a weight, its unit is one of these. */
export const weightUnits = ['千克', '斤', '吨', '克']
export const kilogram = '千克'
const grams: Record<string, number> = { ...unitGramFactors, 吨: 1_000_000 }
/** How many of a unit are a kilogram. */
const perKilogram = (unit: string) => 1000 / (grams[unit] ?? 1000)
/** What a scanned amount is in the unit of its line: weights are scanned in kilograms. */
const rateOf = (line: Pick<DraftLine, 'type' | 'diy_unit'>) => (isWeighed(line) ? perKilogram(line.diy_unit) : 1)
/** A price, where so many units become one. */
const priceOf = (price: Scalar, units: number) =>
  units === 1 || isBlank(price) ? price : multiplyDecimals(price, units)

/** Half a piece is none. */
export const quantityInput = (goods: Pick<StockGoods, 'type'>) => (isWeighed(goods) ? 'decimal' : 'whole')

/**
 * What tells a line from the others. What goes from one holder to another is named by its goods: it lies on the shelves
 * of each under an id of its own.
 */
export const lineKey = ({ id, goods_id, option_id }: StockGoods, draft: DraftKind) =>
  `${draft === 'transfer' ? goods_id : id}/${option_id ?? ''}`

/** What was typed, as a number; what is none counts nothing. */
const quantity = (typed: Scalar | null | undefined) => Number(typed) || 0
type Amount = Pick<DraftLine, 'type' | 'stock' | 'diy_unit'>
const inKilograms = ({ stock, diy_unit }: Amount) => multiplyDecimals(quantity(stock), 1 / perKilogram(diy_unit))

/** A goods that comes new into a draft. */
export const newLine = (goods: StockGoods, draft: DraftKind): DraftLine => ({
  ...goods,
  stock: '',
  price: draft === 'warehousing' ? goods.goods_price : '',
  buy_price: draft === 'transfer' ? goods.goods_price : '',
  remark: '',
  diy_unit: isWeighed(goods) ? kilogram : goods.diy_unit,
})

/** What the sender of a transfer has of a goods that wasn't chosen from its shelves. */
export const forgetStock = (line: DraftLine) => void Object.assign(line, { real_stock: '', sale_stock: '' })

type Rules = Pick<DocumentKind, 'draft' | 'price' | 'units'>

/** A scan without a sheet has the number 0. */
const hasPrice = (line: DraftLine, price: 'price' | 'buy_price') => line[price] !== 0 && !isBlank(line[price])

/** A line without a price gets that of its goods. */
function fillPrice(line: DraftLine, { price }: Rules) {
  if (price && !hasPrice(line, price)) line[price] = line.goods_price
}

/** The line that a draft has of a goods already. */
export const lineOf = (lines: DraftLine[], goods: StockGoods, { draft }: Pick<Rules, 'draft'>) =>
  lines.find(line => lineKey(line, draft) === lineKey(goods, draft))

/** What was typed for a goods already, as the sheet of its next scan begins. */
export function typedBefore(lines: DraftLine[], goods: StockGoods, rules: Rules) {
  const line = lineOf(lines, goods, rules)
  return line && { price: priceOf(line.price, rateOf(line)), remark: line.remark }
}

/**
 * Puts a scanned goods on top. One that is there already takes the new quantity into its own, and what was typed in the
 * scan's sheet; false where what was typed on the page is no quantity, and stays as it is. One that somebody types into
 * stays in its place: a field that moves loses the next key.
 */
export function addLine(lines: DraftLine[], scanned: DraftLine, rules: Rules, stays = false) {
  const known = lineOf(lines, scanned, rules)
  const readable = !known || isBlank(known.stock) || isAmount(String(known.stock).trim())
  if (known && readable) {
    const rate = rateOf(known)
    known.stock = sumDecimals(quantity(known.stock), multiplyDecimals(quantity(scanned.stock), rate))
    if (rules.price && hasPrice(scanned, rules.price)) known[rules.price] = priceOf(scanned[rules.price], 1 / rate)
    known.remark = scanned.remark || known.remark
  } else if (!known) {
    if (isWeighed(scanned) && rules.units) scanned.diy_unit = kilogram
    fillPrice(scanned, rules)
  }
  if (known && !stays) lines.splice(lines.indexOf(known), 1)
  if (!known || !stays) lines.unshift(known ?? scanned)
  return readable
}

/** Two kinds of documents share their lines: one that counts in kilograms only takes the other's weights as such. */
export function takeOver(lines: DraftLine[], rules: Rules) {
  for (const line of lines) {
    fillPrice(line, rules)
    if (!isWeighed(line)) continue
    const known = weightUnits.includes(line.diy_unit)
    if (rules.units && known) continue
    if (known && line.diy_unit !== kilogram && !isBlank(line.stock)) line.stock = inKilograms(line)
    line.diy_unit = kilogram
  }
}

/**
 * Takes out of a draft what has been posted of it. What came to a line since is left over; a count of a shelf that has
 * changed since stays whole.
 */
export function takeOut(posted: DraftLine[], { draft }: Pick<DocumentKind, 'draft'>) {
  const { pennoro } = getGlobalStore()
  pennoro[draft] = pennoro[draft].flatMap(line => {
    const one = posted.find(other => lineKey(other, draft) === lineKey(line, draft))
    if (!one) return line
    const amount = isWeighed(line) ? inKilograms : ({ stock }: Amount) => quantity(stock)
    const more = sumDecimals(amount(line), -amount(one))
    if (draft === 'stocktaking') return more ? line : []
    return more > 0 ? { ...line, stock: multiplyDecimals(more, rateOf(line)) } : []
  })
}

export const countOf = (lines: Pick<DraftLine, 'stock'>[]) => sumDecimals(...lines.map(({ stock }) => quantity(stock)))

/** Pieces beside which weights are not counted, and with them in kilograms: servers count in both ways. */
export const piecesOf = (lines: Amount[]): [pieces: number, all: number] => {
  const pieces = countOf(lines.filter(line => !isWeighed(line)))
  return [pieces, sumDecimals(pieces, ...lines.filter(isWeighed).map(inKilograms))]
}

export const amountOf = (lines: DraftLine[], price: NonNullable<DocumentKind['price']>) =>
  sumDecimals(...lines.map(line => multiplyDecimals(quantity(line.stock), quantity(line[price]))))

export interface DraftFault {
  text: string
  /** the first line that it is about */
  line?: DraftLine
}

/** What stands against posting a draft. Quantities are judged first, over all lines. */
export function draftFault(lines: DraftLine[], kind: DocumentKind): DraftFault | undefined {
  if (!lines.length) return { text: '请添加商品' }
  const { quantity, price } = kind
  const fields = [
    { field: 'stock', title: quantity.title, missing: quantity.missing },
    ...(price ? [{ field: price, title: priceTitle, missing: `请填写${priceTitle}` }] : []),
  ] as const
  for (const { field, title, missing } of fields) {
    const open = lines.find(line => isBlank(line[field]))
    if (open) return { text: missing, line: open }
    for (const line of lines) {
      const text = numberFault(line, [{ title, field, input: field === 'stock' ? quantityInput(line) : 'decimal' }])
      if (text) return { text, line }
    }
  }
  return undefined
}
export const priceTitle = '单件采购金额'

/** After a document was posted: its lines, the remark, and whom a transfer names. */
export function clearDraft(draft: DraftKind) {
  const { pennoro } = getGlobalStore()
  Object.assign(pennoro, { [draft]: [], remark: '' })
  if (draft === 'transfer') clearContacts()
}

/** Each time one of the two lists is shown that transfers and purchases begin in. */
export const clearContacts = () =>
  void Object.assign(getGlobalStore().pennoro, { out_name: '', out_mobile: '', enter_name: '', enter_mobile: '' })
