import type { AttachChoice, GoodsPickOption, GoodsPickRow, SelectedGoodsEntry } from '@/api/backstage'
import type { AttachGroup, DispatchModes } from '@/api/goods'
import { isOn, sameId } from '@/utils/flags'
import type { AddOnPick } from '@/utils/goods-choice'
import { multiplyDecimals, sumDecimals } from '@/utils/money'
import { lineTotal } from './order'

const nowhere: DispatchModes = { express: '0', store: '0', selffetch: '0' }

/** What is charged of an add-on: so many for each unit of the goods, or so many in all. */
const charged = ({ total, increase_type }: Pick<AttachChoice, 'total' | 'increase_type'>, quantity: number) =>
  isOn(increase_type) ? total : total * quantity

export const attachChoices = (groups: AttachGroup[], picks: AddOnPick[], quantity: number): AttachChoice[] =>
  picks.flatMap(({ attach_id, attach_item_id, total }) => {
    const group = groups.find(one => sameId(one.attach_id ?? one.id, attach_id))
    const item = group?.items.find(one => sameId(one.id, attach_item_id))
    if (!group || !item) return []
    const { increase_type, multi, quantity_type } = group
    const buy_total = charged({ total, increase_type }, quantity)
    return {
      attach_id,
      attach_item_id,
      name: item.name,
      price: item.price,
      total,
      buy_total,
      increase_type,
      multi,
      quantity_type,
    }
  })

/** What is taken of a goods. */
export interface Picked {
  /** of a goods that has some */
  option?: GoodsPickOption
  quantity: number
  attach: AttachChoice[]
}

/** An entry of the order. A thing, which is carried or fetched, stands there beside others. */
export function newEntry(
  goods: GoodsPickRow,
  { option, quantity, attach }: Picked,
  isThing: boolean,
): SelectedGoodsEntry {
  const { title, dispatch_mode } = goods
  const source = option ?? goods
  return {
    ...source,
    id: option?.id ?? 0,
    goods_id: goods.id,
    has_option: option ? '1' : '0',
    name: isThing ? title : undefined,
    title: option?.title ?? (isThing ? '' : title),
    thumb: option?.thumb || goods.thumb,
    quantity,
    total: lineTotal(source.price, quantity),
    dispatch_mode: isThing ? dispatch_mode : { ...nowhere },
    attach,
  }
}

/** Add-ons of the entry before that the new choice neither names nor rules out. */
function carried(before: AttachChoice[], chosen: AttachChoice[]): AttachChoice[] {
  return before
    .filter(
      old =>
        !chosen.some(one => sameId(one.attach_item_id, old.attach_item_id) && sameId(one.attach_id, old.attach_id)) &&
        (isOn(old.multi) || !chosen.some(one => sameId(one.attach_id, old.attach_id))),
    )
    .map(old => {
      const total = isOn(old.quantity_type) ? old.total : 1
      return { ...old, total, buy_total: total }
    })
}

/** Puts a goods into the list; one that is there already grows, as far as the stock goes. */
export function addEntry(list: SelectedGoodsEntry[], entry: SelectedGoodsEntry) {
  const at = list.findIndex(one => sameId(one.goods_id, entry.goods_id) && sameId(one.id, entry.id))
  const before = list[at]
  if (!before) return void list.push(entry)
  const quantity = Math.min(before.quantity + entry.quantity, Number(entry.stock))
  const attach = [...entry.attach, ...carried(before.attach ?? [], entry.attach)].map(one => ({
    ...one,
    buy_total: charged(one, quantity),
  }))
  list[at] = { ...entry, quantity, total: lineTotal(entry.price, quantity), attach }
}

/** All that a selection costs, add-ons included. */
export const selectionTotal = (entries: SelectedGoodsEntry[]) =>
  sumDecimals(
    ...entries.flatMap(({ total, attach }) => [
      total,
      ...(attach ?? []).map(one => multiplyDecimals(one.price, one.buy_total)),
    ]),
  ).toFixed(2)

export const countOf = (entries: SelectedGoodsEntry[]) => entries.reduce((sum, { quantity }) => sum + quantity, 0)
