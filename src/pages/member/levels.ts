import type { Scalar } from '@/api/endpoint'
import type { Level } from '@/api/member'
import { sameId } from '@/utils/flags'

/** The levels to choose from, the member's own first and marked. */
export function levelChoices(levels: Level[] = [], current?: Scalar) {
  const own = levels.filter(level => sameId(level.id, current))
  const others = levels.filter(level => !own.includes(level))
  return [
    ...own.map(({ id, name, display = '' }) => ({ id, name: display + name, tag: '当前等级' })),
    ...others.map(({ id, name }) => ({ id, name })),
  ]
}
