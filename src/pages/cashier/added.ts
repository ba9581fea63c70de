import { addCollectionGoods, addGoods, collectionLine, getConfirm } from '@/api/cashier'
import type { AddGoods, StatementGoodsLine } from '@/api/cashier'
import { isOne, sameId } from '@/utils/flags'
import { withKnownOutcome } from '@/utils/outcome'

type Collection = Parameters<typeof addCollectionGoods>[0] & object

const lineOf = (lines: StatementGoodsLine[], goodsId: unknown, optionId: unknown) =>
  lines.find(line => sameId(line.goods_id, goodsId) && Number(line.option_id || 0) === Number(optionId || 0))

/** What tells one state of a line from another. */
const stateOf = (line?: StatementGoodsLine) =>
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
export function wasAdded(before: StatementGoodsLine[], now: StatementGoodsLine[], add: AddGoods): boolean | undefined {
  const [goodsId, optionId] = [add.goodsId ?? add.delGoodsId, add.optionId]
  const [was, is] = [before, now].map(lines => lineOf(lines, goodsId, optionId))
  const replaces = isOne(add.isChangeGoods) && was === lineOf(before, add.delGoodsId, add.delOptionId)
  const wanted = (replaces ? 0 : Number(was?.total ?? 0)) + Number(add.num)
  if (stateOf(was) === stateOf(is)) return false
  return Number(is?.total) === wanted || undefined
}

/** The same for an amount without goods, which stands on a line of its own. */
export function wasCollected(before: StatementGoodsLine[], now: StatementGoodsLine[], add: Collection) {
  const count = (lines: StatementGoodsLine[]) =>
    lines.filter(
      line =>
        line.type === collectionLine &&
        Number(line.price_unit) === Number(add.price) &&
        (line.collection_remark ?? '') === add.collection_remark,
    ).length
  const more = count(now) - count(before)
  return more === 1 || (more ? undefined : false)
}

type Answer = Awaited<ReturnType<typeof addGoods>>
type Change = (call: () => Promise<Answer>, then?: () => unknown) => Promise<Answer>

/**
 * Puts goods and amounts on the statement, each once: after a lost answer the statement is looked at before anybody can
 * try again. `lines` answers what stood on it before.
 */
export function useAdding(change: Change, lines: () => StatementGoodsLine[]) {
  let made: (now: StatementGoodsLine[]) => boolean | undefined

  function once<P extends object>(
    call: (params: P) => Promise<Answer>,
    compare: (before: StatementGoodsLine[], now: StatementGoodsLine[], params: P) => boolean | undefined,
  ) {
    const send = withKnownOutcome(
      (params: P) => {
        const before = lines()
        made = now => compare(before, now, params)
        return call(params)
      },
      { lookup: () => getConfirm(undefined, false), made: ({ data }) => made(data.order.goods_info ?? []) },
    )
    return (params: P, then?: () => unknown) => change(() => send(params), then)
  }

  return { add: once(addGoods, wasAdded), collect: once(addCollectionGoods, wasCollected) }
}
