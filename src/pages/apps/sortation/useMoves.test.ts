// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import type { SortLine } from '@/api/sortation'
import { useMoves } from './useMoves'

test('lines that go move those behind them; what is picked or comes at the end moves none', async () => {
  const lines = (...ids: number[]) => ids.map(order_goods_id => ({ order_goods_id }) as SortLine)
  const shown = ref(lines(1, 2))
  const moves = useMoves(() => shown.value)
  shown.value = lines(1, 2, 3)
  await nextTick()
  // Both old lines kept their places; the third was only appended.
  expect(moves.value).toBe(0)
  shown.value = lines(2, 3)
  await nextTick()
  // Every place now holds another line, but one change of the list counts once.
  expect(moves.value).toBe(1)
})
