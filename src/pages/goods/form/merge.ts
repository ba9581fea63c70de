import { same } from '@/utils/changes'
import type { Clash } from '@/utils/changes'
import type { GoodsPage } from './load'

/** Without their ids, which new ones get by a save. */
const specsOf = ({ form }: GoodsPage) =>
  form.specs.map(({ title, items }) => [title, items.map(item => [item.title, item.thumb])])

/** What two people have changed in ways that don't fit together. */
export function goodsClosed(now: GoodsPage, read: GoodsPage, mine: GoodsPage) {
  const both = (of: (page: GoodsPage) => unknown) =>
    !same(of(now), of(read)) && !same(of(mine), of(read)) && !same(of(mine), of(now))
  const prices = both(({ form }) => form.wholesaler_goods.rule)
  const stairs = ({ form }: GoodsPage) => [form.wholesaler_goods.stair_set, form.goods.has_option]
  if (both(specsOf)) return '商品规格已被修改，请重新打开后再编辑'
  // their keys are their places, which a save of one's own moves
  if (both(({ gifts }) => gifts.map(gift => ({ ...gift, key: '' })))) return '礼包商品已被修改，请重新打开后再编辑'
  return prices && !same(stairs(mine), stairs(now)) && '批发价设置已被修改，请重新打开后再编辑'
}

/** Pieces come and go while a form is open: whoever has typed a stock sees what it is by now. */
export function stockQuestion(clashes: Clash[]) {
  const moved = clashes.filter(({ field }) => field === 'stock' || field === 'self_stock')
  if (!moved.length) return undefined
  const lines = moved.map(({ field, read, mine, now }) => {
    const option = 'has_option' in now ? '' : `“${String(now.title)}”的`
    return `${option}库存已由${String(read[field])}变为${String(now[field])}，您填写的是${String(mine[field])}。`
  })
  return `${lines.join('')}仍按您填写的保存吗？`
}
