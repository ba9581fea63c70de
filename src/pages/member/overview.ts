import type { MemberTile, NamedFigure } from '@/api/member-overview'
import type { Stat } from '@/components/base/StatGrid.vue'

export const tileStats = (tiles: MemberTile[] = []): Stat[] =>
  tiles.map(({ identity, title, unit, today }) => ({
    key: identity,
    label: unit ? `${title}(${unit})` : title,
    value: today ?? '',
  }))

/** Two figures of who is there and two of who buys; they have their room before they arrive. */
export function memberStats({ active, pay }: { active?: NamedFigure[]; pay?: NamedFigure[] } = {}): Stat[] {
  return [active?.[0], active?.[1], pay?.[0], pay?.[1]].map((figure, key) => ({
    key,
    label: figure?.name ?? '',
    value: figure?.value ?? '',
  }))
}
