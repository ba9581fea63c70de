import { addCollectionGoods, addGoods, collectionLine, getConfirm, updateGoodsNum } from '@/api/cashier'
import type { AddGoods, LineOf, StatementGoodsLine } from '@/api/cashier'
import { extract } from '@/api/endpoint'
import type { Reply, Scalar } from '@/api/endpoint'
import { useOnce } from '@/composables/useOnce'
import { isOn, isOne, sameId } from '@/utils/flags'
import { hasGained } from '@/utils/readings'

/** With its title, for what is said of it, and the count that the sheet of its line has begun with. */
export type NamedGoods = AddGoods & { title: string; opened?: Scalar }
export interface Collection {
  price: string
  collection_remark: string
}
interface Titled<T> {
  title: string
  line: T
}
type Step = LineOf & { type: 'inc' | 'dec' }
type Line = Omit<StatementGoodsLine, 'title' | 'price'>

export const lineOf = <L extends Line>(lines: L[], goodsId: unknown, optionId: unknown) =>
  lines.find(line => sameId(line.goods_id, goodsId) && Number(line.option_id || 0) === Number(optionId || 0))

/** What tells one state of a line from another. */
const stateOf = (line?: Line) =>
  line &&
  [
    Number(line.total),
    Number(line.change_price_unit || 0),
    line.collection_remark ?? '',
    ...(line.attach ?? []).map(one => `${one.attach_item_id}x${one.total}`).sort(),
  ].join()

/**
 * Whether goods have reached the statement, by its lines before and now; undefined when they don't say. A line that
 * was replaced and looks as before may be sent again: it is replaced once more.
 */
export function wasAdded(before: Line[], now: Line[], add: AddGoods): boolean | undefined {
  const [goodsId, optionId] = [add.goodsId ?? add.delGoodsId, add.optionId]
  const [was, is] = [before, now].map(lines => lineOf(lines, goodsId, optionId))
  // a service is sold by itself: it takes the place of what stood there
  if (isOn(add.order_checkstand_type)) return Number(is?.total) === Number(add.num)
  const replaces = isOne(add.isChangeGoods) && was === lineOf(before, add.delGoodsId, add.delOptionId)
  const wanted = (replaces ? 0 : Number(was?.total ?? 0)) + Number(add.num)
  if (stateOf(was) === stateOf(is)) return false
  return Number(is?.total) === wanted || undefined
}

/** The same for an amount without goods, which stands on a line of its own. */
export function wasCollected(before: Line[], now: Line[], add: Collection) {
  const count = (lines: Line[]) =>
    lines.filter(
      line =>
        line.type === collectionLine &&
        Number(line.price_unit) === Number(add.price) &&
        (line.collection_remark ?? '') === add.collection_remark,
    ).length
  const more = count(now) - count(before)
  return more === 1 || (more ? undefined : false)
}

/** A count that was stepped up or down by one. */
export function wasStepped(before: Line[], now: Line[], { goodsId, optionId, type }: Step) {
  const [was, is] = [before, now].map(lines => lineOf(lines, goodsId, optionId)?.total ?? 0)
  return hasGained(was, is, type === 'inc' ? 1 : -1)
}

/** What stands on a statement, as far as it tells one state from another. */
export const readLines = (lines: StatementGoodsLine[] = []) => ({
  lines: lines.map(
    ({ type, goods_id, option_id, total, price_unit, change_price_unit, collection_remark, attach }) => ({
      ...{ type, goods_id, option_id, total, price_unit, change_price_unit, collection_remark },
      attach: attach?.map(({ attach_id, attach_item_id, total: count }) => ({
        attach_id,
        attach_item_id,
        total: count,
      })),
    }),
  ),
})
type Reading = ReturnType<typeof readLines>
type Answer = Reply<object>

/** What the changes need of the page that shows the statement. */
interface Host {
  /** sends in turn */
  change: (call: () => Promise<Answer>, then?: () => unknown) => Promise<Answer>
  /** a line as it stands now */
  current?: (line: Partial<LineOf>) => Promise<StatementGoodsLine | undefined>
  /** what it has read since the last change */
  known?: () => Reading | undefined
  refresh?: () => unknown
}

/**
 * Changes of the statement that add up, each made once. A queue is waiting: after a lost answer the next one is sent on,
 * and what became of the one before is told in passing.
 */
export function useAdding({ change, current, known, refresh }: Host) {
  const look = (type?: Scalar) =>
    extract(getConfirm(type ? { order_checkstand_type: type } : undefined, false), ({ data }) =>
      readLines(data.order.goods_info),
    )
  const usual = { known, refresh, passing: true }
  const add = useOnce(addGoods, {
    ...usual,
    name: ({ title }) => title,
    request: ({ line }: Titled<AddGoods>) => line,
    keep: ['line'],
    look: ({ line }) => look(line.order_checkstand_type),
    made: (before, now, { line }) => wasAdded(before.lines, now.lines, line),
  })
  const collect = useOnce(addCollectionGoods, {
    ...usual,
    name: ({ price }) => `直接收款 ￥${price}`,
    keep: ['price', 'collection_remark'],
    look: () => look(),
    made: (before, now, sent) => wasCollected(before.lines, now.lines, sent),
  })
  const count = useOnce(updateGoodsNum, {
    ...usual,
    name: ({ title, line }) => `${title} ${line.type === 'inc' ? '+1' : '-1'}`,
    request: ({ line }: Titled<Step>) => line,
    keep: ['line'],
    look: () => look(),
    made: (before, now, { line }) => wasStepped(before.lines, now.lines, line),
  })

  /** A count that nobody has touched stays what it is by now: more may have been scanned since the sheet opened. */
  async function put({ title, opened, ...line }: NamedGoods) {
    const replaced = { goodsId: line.delGoodsId, optionId: line.delOptionId }
    const now = sameId(line.num, opened) ? await current?.(replaced) : undefined
    return add({ title, line: { ...line, num: now?.total ?? line.num } })
  }
  return {
    add: (line: NamedGoods, then?: () => unknown) => change(() => put(line), then),
    collect: (line: Collection) => change(() => collect(line)),
    count: ({ title, ...line }: Step & { title: string }) => count({ title, line }),
  }
}
