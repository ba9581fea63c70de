// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Paging, Reply, Rows } from '@/api/endpoint'
import { usePagedList } from './usePagedList'

type Answer = Reply<Rows<string>>

/** A list whose calls the test answers itself, in any order. */
function listOf(total: number) {
  // The tests change this object in place; reload copies it, so a new kind counts only from the
  // next reload on.
  const filter = { kind: 'a' }
  // Entries stand in the order of the calls, and each promise stays pending until its answer runs,
  // so a later request can be settled first.
  const calls: { params: Paging; answer: (reply?: Answer) => Promise<void> }[] = []
  const list = usePagedList(
    (params: Paging & typeof filter) =>
      new Promise<Answer>(resolve =>
        calls.push({
          params,
          async answer(reply) {
            const { kind, page } = params
            const first = (Number(page) - 1) * 2
            // With a total of 3, page 2 starts at 2 and has min(2, 1) = 1 row: a3.
            const rows = Array.from({ length: Math.min(2, total - first) }, (_, index) => `${kind}${first + index + 1}`)
            resolve(reply ?? { error: 0, list: rows, count: total })
            // A timer turn lets the list take in the reply before the test looks at it.
            await new Promise(done => setTimeout(done))
          },
        }),
      ),
    { pageSize: 2, params: () => filter },
  )
  return { list, calls, filter }
}

test('a new choice drops the replies to an earlier one', async () => {
  const { list, calls, filter } = listOf(3)
  void list.reload()
  filter.kind = 'b'
  void list.reload()
  await calls[1]!.answer()
  // The choice has moved on since this call, so next returns before it touches rows or loading.
  await calls[0]!.answer()
  expect(list.rows).toEqual(['b1', 'b2'])
  expect(list.loading).toBe(false)
})

test('the pages of a list belong to one choice, also when the next one is already being made', async () => {
  const { list, calls, filter } = listOf(3)
  void list.reload()
  await calls[0]!.answer()
  filter.kind = 'b'
  void list.more()
  // Ignored: the first more has set loading before its first await.
  void list.more()
  expect(calls).toHaveLength(2)
  await calls[1]!.answer()
  // Page 2 still goes out with the copied kind a, and 2 + 1 rows reach the count of 3.
  expect([list.rows, list.finished]).toEqual([['a1', 'a2', 'a3'], true])
})

test('a page that failed is asked for again, none is left out', async () => {
  const { list, calls } = listOf(5)
  void list.reload()
  await calls[0]!.answer()
  void list.more()
  await calls[1]!.answer({ error: 1, message: '系统繁忙' })
  expect([list.failed, list.rows]).toEqual([true, ['a1', 'a2']])
  // The failed page added no block, so blocks.length + 1 is 2 again; more does nothing while
  // failed is set.
  void list.retry()
  expect(calls[2]!.params.page).toBe(2)
  await calls[2]!.answer()
  expect(list.rows).toEqual(['a1', 'a2', 'a3', 'a4'])
})

test('a refresh keeps the rows until the new ones are there', async () => {
  const { list, calls } = listOf(2)
  void list.reload()
  await calls[0]!.answer()
  // Marks the block as stale, without which renew would return at once.
  list.refresh()
  void list.renew(list.blocks[0]!)
  expect(list.rows).toEqual(['a1', 'a2'])
  await calls[1]!.answer({ error: 0, list: ['a2'], count: 1 })
  expect([list.rows, list.count]).toEqual([['a2'], 1])

  // answers may overtake each other
  for (let times = 0; times < 2; times++) {
    list.refresh()
    void list.renew(list.blocks[0]!)
  }
  await calls[3]!.answer({ error: 0, list: [], count: 0 })
  // The later renewal has ended and taken the block out of renewals, so this older answer is
  // dropped.
  await calls[2]!.answer({ error: 0, list: ['a2'], count: 1 })
  expect(list.rows).toEqual([])
})

test('what counts on all rows waits for those far from the screen, and hears of a page without an answer', async () => {
  const { list, calls } = listOf(4)
  void list.reload()
  await calls[0]!.answer()
  void list.more()
  await calls[1]!.answer()
  expect(await list.settled()).toBe(true)
  list.refresh()
  void list.renew(list.blocks[0]!)
  // Block 1 is under way and no longer stale, so settled joins its renewal and asks only for page
  // 2.
  const settled = list.settled()
  expect(calls.slice(2).map(({ params }) => params.page)).toEqual([1, 2])
  await calls[2]!.answer()
  await calls[3]!.answer({})
  expect(await settled).toBe(false)
  // The block without an answer is marked stale again, which sends page 2 once more.
  const again = list.settled()
  await calls[4]!.answer({ error: 0, list: ['a4'], count: 3 })
  expect([await again, list.rows]).toEqual([true, ['a1', 'a2', 'a4']])
})

test('a list ends with its last row, however many the server sends at a time', async () => {
  const pages = [['a', 'b', 'c'], ['d', 'e'], ['f']]
  const asked: object[] = []
  const load = async (params: Paging): Promise<Answer> => {
    asked.push(params)
    return { error: 0, list: pages[Number(params.page) - 1] ?? [], count: 6 }
  }
  const list = usePagedList(load, { pageSize: 0 })
  await list.reload()
  await list.more()
  // 3 + 2 rows are short of the count of 6; the third page reaches it, and the last more asks
  // nothing.
  expect(list.finished).toBe(false)
  await list.more()
  await list.more()
  expect([list.rows.length, list.finished, asked]).toEqual([6, true, [{ page: 1 }, { page: 2 }, { page: 3 }]])
})

test('rows with gaps in their numbering are a list all the same', async () => {
  // Object.values turns such a record into rows in the order of its keys.
  const list = usePagedList(() => Promise.resolve({ error: 0, list: { 1: 'a', 3: 'b' } } as never))
  await list.reload()
  expect(list.rows).toEqual(['a', 'b'])
})
