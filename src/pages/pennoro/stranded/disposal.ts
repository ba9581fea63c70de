/*
 * Puts stranded goods back on the shelf or discards them, and words the documents that come of it.
 * A page starts from `disposalLine`, lets its fields be edited and hands the line to the function
 * that `useDisposal` returns. That one posts it through `useOnce`, together with the order number
 * and the holder, by which the goods can be found again if the answer is lost.
 */
import { getAwaitList, postawaitEnter } from '@/api/pennoro'
import type { StockDocument, StrandedGoods } from '@/api/pennoro'
import { movementType } from '@/api/pennoro'
import { extract } from '@/api/endpoint'
import type { Scalar } from '@/api/endpoint'
import type { RowList } from '@/components/base/InfoRows.vue'
import { useOnce } from '@/composables/useOnce'
import { is, sameId } from '@/utils/flags'
import { sumDecimals } from '@/utils/money'
import { isWeighed } from '@/utils/weighed'
import { kilogram, piecesOf } from '../draft'
import { row, signed } from '../rows'
import { useInventoryScope } from '../scope'

/** What becomes of stranded goods: back on the shelf, or thrown away. */
export const disposal = { discard: 0, putBack: 1 } as const
export type Disposal = (typeof disposal)[keyof typeof disposal]
export const disposalWord = { [disposal.discard]: '废弃', [disposal.putBack]: '入库' }

/**
 * The whole line is posted as it stands, as the only entry of the request's `list`.
 */
export interface DisposalLine {
  id: Scalar
  /** as typed, in `diy_unit` where the goods is weighed */
  stock: string
  remark: string
  diy_unit: string
  /** the kind of goods */
  rowType: Scalar
}

/** All of it, unless it has to be weighed first. */
export const disposalLine = (goods: StrandedGoods): DisposalLine => ({
  id: goods.id,
  stock: isWeighed(goods) ? '' : String(goods.stock),
  remark: '',
  diy_unit: isWeighed(goods) ? kilogram : '',
  rowType: goods.type,
})

/** Disposes of one stranded goods: what is left of it tells what became of a lost answer. */
export function useDisposal(goods: () => StrandedGoods, type: Disposal, refresh: () => unknown) {
  const { query, owner } = useInventoryScope()
  // `look` and `made` work from `line`, `order` and `scope` alone, so they don't depend on what
  // `goods()` gives by then.
  const send = useOnce(postawaitEnter, {
    name: ({ line }) => `滞留${disposalWord[type]} ${line.stock}${line.diy_unit}`,
    about: () => `滞留商品 ${goods().id}`,
    keep: ['line', 'order', 'scope'],
    request: ({ line }: { line: DisposalLine; order: string; scope: object }) => ({
      ...{ type, is_bath: false, remark: '', max_stock: goods().stock, list: [line] },
      ...owner.value,
    }),
    // The order number narrows the list and the id picks the row. A row that isn't listed counts
    // as 0 left, which is how a complete disposal looks.
    look: ({ line, order, scope }) =>
      extract(getAwaitList({ page: 1, pagesize: 99999, ...scope, keywords: order }, false), ({ list }) => ({
        left: Number(list.find(one => sameId(one.id, line.id))?.stock ?? 0),
      })),
    // With 5 before and 2 disposed of, 5 left means it wasn't made, 3 that it was, and 4 leaves it
    // open, as something else has changed the stock.
    made(before, now, { line }) {
      // `piecesOf` takes the kind of goods as `type`, which the line carries as `rowType`. A
      // weight typed in another unit has to be in kilograms before it is subtracted.
      const [, units] = piecesOf([{ ...line, type: line.rowType }])
      // The comparison is exact, and plain subtraction would miss it: 0.3 - 0.1 gives
      // 0.19999999999999998.
      return before.left === now.left ? false : sumDecimals(before.left, -units) === now.left || undefined
    },
    refresh,
  })
  return (line: DisposalLine) => send({ line, order: goods().order_no, scope: query.value })
}

/**
 * Other types, and a number of 0, give an empty text.
 */
export const disposedChange = ({ type, goods_num }: StockDocument) =>
  (is(type, movementType.strandedIn) && signed('+', goods_num)) ||
  (is(type, movementType.discarded) && signed('-', goods_num)) ||
  ''

export const disposedRows = (paper: StockDocument): RowList => [
  row('业务类型：', paper.type_text),
  row('处理商品款数：', paper.goods_count),
  row('处理商品件数：', paper.goods_num),
  row('处理商品重量(称重商品)：', Number(paper.goods_weight) ? paper.goods_weight : ''),
  row('操作人：', paper.name),
  row('操作时间：', paper.create_time),
]
