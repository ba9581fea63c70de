import type { Scalar } from '@/api/endpoint'
import type { DraftLine, PostedGoods } from '@/api/pennoro'
import { isBlank } from '@/utils/flags'
import { piecesOf } from './draft'

/** Documents of one size are many: what is in them tells whose they are. */

/** What tells a goods from the others, wherever it is shown. Any of them may be empty. */
const marks = ['title', 'option_title', 'goods_code', 'product_sn'] as const
type Marks = Partial<Pick<PostedGoods, (typeof marks)[number]>>

/** A line of a posted document. */
export type PostedLine = Marks & { goods_title?: string; quantity: Scalar }

/** Of a line that is sent what its document will show. */
export type SentGoods = Marks & Pick<DraftLine, 'type' | 'stock' | 'diy_unit'>

export const sentGoods = ({ type, stock, diy_unit, ...line }: DraftLine): SentGoods => ({
  ...{ type, stock, diy_unit },
  ...Object.fromEntries(marks.map(mark => [mark, line[mark]])),
})

function isSameGoods(one: Marks, other: Marks) {
  const shared = marks.filter(mark => !isBlank(one[mark]) && !isBlank(other[mark]))
  return shared.length > 0 && shared.every(mark => String(one[mark]).trim() === String(other[mark]).trim())
}

/** A weight is shown as it was typed, or in kilograms. */
const isAsMuch = (line: SentGoods, { quantity }: PostedLine) =>
  [Number(line.stock), piecesOf([line])[1]].includes(Number(quantity))

/** Whether a document holds just what was sent. */
export const holds = (posted: PostedLine[], sent: SentGoods[]) =>
  posted.length === sent.length &&
  sent.every(line =>
    posted.some(one => isSameGoods(line, { ...one, title: one.title || one.goods_title }) && isAsMuch(line, one)),
  )
