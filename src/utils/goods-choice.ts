import type { Scalar } from '@/api/endpoint'
import type { AttachGroup, AttachItem, ChoiceItem, ChoiceOption, ChoiceSpec } from '@/api/goods'
import { isOn, isOne, sameId } from './flags'

/**
 * What is chosen of a goods before it is sold: one item of each spec, and add-ons. The cashier and the orders that
 * staff place for a member share these rules; where they differ, the caller says so.
 */

/** The item of each spec, in the order of the specs; empty where none is chosen yet. */
export type SpecChoice = (ChoiceItem | undefined)[]

type Spec = Pick<ChoiceSpec, 'items'>

const keyOf = (ids: Scalar[]) => ids.map(String).sort().join()

/** The option that the chosen items make, once every spec has one. */
export function optionOf<Option extends ChoiceOption>(options: Option[], choice: SpecChoice): Option | undefined {
  const items = choice.filter(item => item !== undefined)
  if (!items.length || items.length < choice.length) return undefined
  const wanted = keyOf(items.map(item => item.id))
  return options.find(option => keyOf(String(option.specs).split(',')) === wanted)
}

/**
 * The ids that would complete a combination which is not sold. With one spec they don't depend on the choice, and
 * `single` names the field that lists them.
 */
export function hiddenItems(specs: Spec[], choice: SpecChoice, single: 'hidden_option' | 'h_option') {
  if (specs.length === 1) return new Set(specs[0]!.items.flatMap(item => item[single] ?? []).map(String))
  const items = choice.filter(item => item !== undefined)
  const chosen = new Set(items.map(item => String(item.id)))
  return new Set(
    items
      .flatMap(item => item.hidden_option ?? [])
      .map(combination => String(combination).split(','))
      .filter(ids => ids.filter(id => chosen.has(id)).length === specs.length - 1)
      .flatMap(ids => ids.filter(id => !chosen.has(id))),
  )
}

/** The ids that, with what is chosen of the other specs, make an option without stock. */
export function soldOutItems(specs: Spec[], options: ChoiceOption[], choice: SpecChoice) {
  const ids = specs.flatMap((spec, at) =>
    spec.items.filter(item => {
      const option = optionOf(
        options,
        specs.map((_, index) => (index === at ? item : choice[index])),
      )
      return option && Number(option.stock) <= 0
    }),
  )
  return new Set(ids.map(item => String(item.id)))
}

/** A chosen add-on. What else the caller keeps on one stays there. */
export interface AddOnPick {
  attach_id: Scalar
  attach_item_id: Scalar
  /** how many, for each unit of the goods unless the group says otherwise */
  total: number
}

/** A goods' own groups name themselves by `attach_id`. */
type Group = Omit<AttachGroup, 'id'> & { id?: Scalar }
const groupId = ({ attach_id, id }: Group) => (attach_id ?? id)!

const isLimited = (item: AttachItem) => !isOne(item.stock_type)

export const isSoldOut = (item: AttachItem) => isLimited(item) && Number(item.stock ?? 0) <= 0

export const pickOf = <One extends AddOnPick>(picks: One[], group: Group, item: AttachItem) =>
  picks.find(pick => sameId(pick.attach_id, groupId(group)) && sameId(pick.attach_item_id, item.id))

const firstCount = ({ select, select_num }: AttachItem) => (isOn(select) && Number(select_num)) || 1

const newPick = (group: Group, item: AttachItem, total = firstCount(item)): AddOnPick => ({
  attach_id: groupId(group),
  attach_item_id: item.id,
  total,
})

/** A tap on an add-on: it comes or goes, and in a group for one item it takes the place of the other. */
export function toggleAddOn(picks: AddOnPick[], group: Group, item: AttachItem): AddOnPick[] {
  const old = pickOf(picks, group, item)
  // one that was chosen beforehand can always go
  if (!old && isSoldOut(item)) return picks
  const one = !isOn(group.multi)
  const rest = picks.filter(pick => (one ? !sameId(pick.attach_id, groupId(group)) : pick !== old))
  return old ? rest : [...rest, newPick(group, item)]
}

/**
 * A tap on the minus or plus of an add-on, which chooses it first; `steps` then counts it at once as well. `short`
 * tells that there is no stock for one more.
 */
export function stepAddOn(picks: AddOnPick[], group: Group, item: AttachItem, step: number, steps: boolean) {
  const known = pickOf(picks, group, item)
  const chosen = known ? picks : toggleAddOn(picks, group, item)
  const old = pickOf(chosen, group, item)
  if (!old || (!known && !steps)) return { picks: chosen, short: false }
  const total = Math.max(old.total + step, 1)
  const short = step > 0 && isLimited(item) && total > Number(item.stock ?? 0)
  return { picks: short ? chosen : chosen.map(pick => (pick === old ? { ...old, total } : pick)), short }
}

/**
 * What the groups choose in advance: one of each, unless they are `counted` as a tap would; without stock only where
 * `soldOut` ones may stand there.
 */
export const defaultAddOns = (groups: Group[], { counted = false, soldOut = false } = {}): AddOnPick[] =>
  groups
    .filter(group => isOne(group.status) && isOn(group.attach_item_id))
    .flatMap(group =>
      group.items
        .filter(item => sameId(item.id, group.attach_item_id) && (soldOut || !isSoldOut(item)))
        .map(item => newPick(group, item, counted ? firstCount(item) : 1)),
    )

/** A group in force that has to be chosen from, and isn't. */
export const lacksAddOn = (groups: Group[], picks: AddOnPick[]) =>
  groups.some(
    group => isOne(group.must) && isOne(group.status) && !picks.some(pick => sameId(pick.attach_id, groupId(group))),
  )
