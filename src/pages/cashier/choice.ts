import type {
  CashierAddOnGroup,
  CashierAddOnItem,
  CashierGoodsDetail,
  CashierOption,
  StatementAddOn,
} from '@/api/cashier'
import { isOn, isOne, sameId } from '@/utils/flags'

/** One item id per spec, empty where none is chosen yet. */
export type Picked = string[]

/** The option that is made of a whole choice. */
export const matchOf = ({ option = [] }: CashierGoodsDetail, picked: Picked): CashierOption | undefined =>
  picked.every(Boolean) ? option.find(one => one.specs === picked.join(',')) : undefined

const isOut = (option?: CashierOption) => !!option && Number(option.stock) <= 0

/** Items that make, with what is chosen in all other specs, an option without stock. */
export function disabledItems(goods: CashierGoodsDetail, picked: Picked): string[] {
  if (picked.length < 2) return []
  return (goods.specs ?? []).flatMap(({ items }, at) =>
    items
      .map(item => String(item.id))
      .filter(id =>
        isOut(
          matchOf(
            goods,
            picked.map((one, spec) => (spec === at ? id : one)),
          ),
        ),
      ),
  )
}

/** A tap on such an item changes nothing. */
export const isRefused = (goods: CashierGoodsDetail, picked: Picked, id: string) =>
  disabledItems(goods, picked).includes(id) || (goods.option ?? []).some(one => one.specs === id && isOut(one))

/** Items that are not offered with what is chosen. */
export function hiddenItems({ specs = [] }: CashierGoodsDetail, picked: Picked): string[] {
  const items = specs.flatMap(spec => spec.items)
  if (specs.length < 2) return items.flatMap(item => (item.hidden_option ?? []).map(String))
  return items
    .filter(item => picked.includes(String(item.id)))
    .flatMap(item => item.hidden_option ?? [])
    .flatMap(combination => {
      const others = String(combination)
        .split(',')
        .filter(id => !picked.includes(id))
      return others.length === 1 ? others : []
    })
}

/** What a goods takes along from the start. */
export const defaultAddOns = ({ additional_specs = [] }: CashierGoodsDetail): StatementAddOn[] =>
  additional_specs
    .filter(group => isOne(group.status) && isOn(group.attach_item_id))
    .flatMap(group => group.items.filter(item => sameId(item.id, group.attach_item_id) && !isSoldOut(item)).slice(0, 1))
    .map(item => ({ attach_id: item.attach_id, attach_item_id: item.id, total: 1 }))

export const isSoldOut = ({ stock, stock_type }: CashierAddOnItem) => !Number(stock) && !isOne(stock_type)

const isOf = (item: CashierAddOnItem) => (one: StatementAddOn) =>
  sameId(one.attach_item_id, item.id) && sameId(one.attach_id, item.attach_id)

export const chosenOf = (chosen: StatementAddOn[], item: CashierAddOnItem) => chosen.find(isOf(item))

/** A tap on an add-on. */
export function toggle(chosen: StatementAddOn[], group: CashierAddOnGroup, item: CashierAddOnItem): StatementAddOn[] {
  if (isSoldOut(item)) return chosen
  const held = chosenOf(chosen, item)
  if (held) return chosen.filter(one => one !== held)
  const total = isOn(item.select) && isOn(item.select_num) ? Number(item.select_num) : 1
  const others = isOn(group.multi) ? chosen : chosen.filter(one => !sameId(one.attach_id, group.attach_id))
  return [...others, { attach_id: item.attach_id, attach_item_id: item.id, total }]
}

/** One more or one less of an add-on, which is taken first; `short` tells that there are no more. */
export function step(chosen: StatementAddOn[], group: CashierAddOnGroup, item: CashierAddOnItem, by: number) {
  const taken = chosenOf(chosen, item) ? chosen : toggle(chosen, group, item)
  const held = chosenOf(taken, item)
  if (!held) return { chosen: taken, short: false }
  const total = Math.max(1, Number(held.total) + by)
  if (by > 0 && !isOne(item.stock_type) && total > Number(item.stock)) return { chosen: taken, short: true }
  return { chosen: taken.map(one => (one === held ? { ...one, total } : one)), short: false }
}

/** A group from which something has to be taken, and nothing is. */
export const isLacking = ({ additional_specs = [] }: CashierGoodsDetail, chosen: StatementAddOn[]) =>
  additional_specs.some(
    group => isOne(group.must) && isOne(group.status) && !chosen.some(one => sameId(one.attach_id, group.attach_id)),
  )
