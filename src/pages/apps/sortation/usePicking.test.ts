// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { manageOrderExecute, sortMode } from '@/api/sortation'
import type { SortLine } from '@/api/sortation'
import { usePicking } from './usePicking'

// `usePicking` registers a page hook as it is set up, and there is no page here to show.
vi.mock('@/platform/pages', async load => ({ ...(await load<object>()), onPageShow: vi.fn() }))
vi.mock('@/api/sortation', async load => ({ ...(await load<object>()), manageOrderExecute: vi.fn() }))

test('a list that is read anew after each pick never waits for more than its last reading', async () => {
  vi.mocked(manageOrderExecute).mockResolvedValue({ error: 0 })
  const picking = usePicking(sortMode.order, () => {})
  // Collects the resolvers, so that the test decides when each reading ends.
  const answers: ((rows: string) => void)[] = []
  const read = () => picking.read(() => new Promise<string>(resolve => void answers.push(resolve)), { page: 1 })
  // With a value given, `send` doesn't ask for the order's details first.
  const pick = () => picking.send(() => ({ order_goods_id: 1, type: 1 }) as SortLine, 1)
  const first = read()
  await pick()
  // A pick has ended since this reading began, and no newer one was asked for, so it is repeated
  // as the second load.
  answers[0]!('before the first pick')
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  await pick()
  const second = read()
  // The repeated reading is overtaken too, but now `second` is the latest for the same parameters:
  // `first` takes over its answer instead of loading a fourth time.
  answers[1]!('before the second pick')
  answers[2]!('after both')
  expect([await first, await second]).toEqual(['after both', 'after both'])
  expect(answers).toHaveLength(3)
})
