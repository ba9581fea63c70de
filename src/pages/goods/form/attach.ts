import type { AttachGroup } from '@/api/goods'
import { sameId } from '@/utils/flags'

/** The shop's groups with the goods' own choice ticked. A group that has gained items since is no longer whole. */
export function offered(groups: AttachGroup[], chosen: AttachGroup[]): AttachGroup[] {
  const ids = new Set(chosen.flatMap(group => group.items.map(item => String(item.id))))
  return groups.map(group => {
    const own = chosen.find(one => sameId(one.attach_id ?? one.id, group.id))
    return {
      ...group,
      checked: !!own && own.items.length === group.items.length,
      must: own?.must ?? 0,
      attach_item_id: own?.attach_item_id ?? 0,
      items: group.items.map(item => ({ ...item, checked: ids.has(String(item.id)) })),
    }
  })
}

/** A tap on the group ticks all of its items; taking the tick away unticks them only when all had one. */
export function toggleGroup(group: AttachGroup) {
  const all = group.items.every(item => item.checked)
  group.checked = !group.checked
  if (group.checked || all) group.items.forEach(item => (item.checked = group.checked))
}

export function toggleItem(group: AttachGroup, index: number) {
  const item = group.items[index]!
  item.checked = !item.checked
  group.checked = group.items.every(one => one.checked)
}

/** Groups with at least one ticked item, each with its ticked items. */
export const picked = (groups: AttachGroup[]) =>
  groups
    .map(group => ({ ...group, items: group.items.filter(item => item.checked) }))
    .filter(group => group.items.length)
