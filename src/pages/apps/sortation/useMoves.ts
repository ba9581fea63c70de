import { ref, watch } from 'vue'
import type { SortLine } from '@/api/sortation'

/**
 * Counts how often lines have moved, as a colleague's do that are finished. For `v-surface`: the next tap was meant for
 * what stood there before, and must not pick another line.
 */
export function useMoves(lines: () => SortLine[]) {
  const moves = ref(0)
  watch(
    () => lines().map(line => String(line.order_goods_id)),
    (now, before) => before.some((id, at) => now[at] !== id) && moves.value++,
  )
  return moves
}
