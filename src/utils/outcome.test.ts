// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { Reply } from '@/api/endpoint'
import { modals, notice } from '@/platform/feedback'
import { withKnownOutcome } from './outcome'

const lost = { msg: '网络异常', code: 500 }
const used = { error: 1, message: '已使用' } as const
const left = (count: number) => ({ error: 0 as const, left: count })
/**
 * One answer for each of the five pauses in `search`, so that it runs to its end and finds the
 * change missing.
 */
const still = Array<Reply<{ left: number }>>(5).fill(left(3))

beforeEach(() => void vi.useFakeTimers())

/** Plays the answers in turn and takes the marked button of every dialog. */
function play(changes: Reply<object>[], lookups: Reply<{ left: number }>[], buttons: boolean[] = []) {
  const change = vi.fn(async () => changes.shift()!)
  // `run` is made once and shared by the calls of `act`, so a second attempt can depend on how the
  // first one ended. The change counts as made once fewer than 3 are left.
  const run = withKnownOutcome(change, { lookup: async () => lookups.shift()!, made: now => now.left < 3 })
  const told: string[] = []
  async function act() {
    // A marker of its own, since undefined is a result the tests expect.
    let error: number | 'waits' | undefined = 'waits'
    void run().then(reply => (error = reply.error))
    while (error === 'waits') {
      // Fake time moves on in steps of 500 ms, so the pauses cost no real waiting and a dialog is
      // answered soon after it opens.
      await vi.advanceTimersByTimeAsync(500)
      if (!modals[0]) continue
      told.push(modals[0].content!)
      modals[0].answer(buttons.shift() ?? true)
    }
    return error
  }
  return { act, change, told }
}

// The list of errors holds one entry for each attempt, the last column the dialogs' texts. In the
// refusal case the second attempt gets `used`, yet a look then finds 2 left, so it ends as a
// success.
test.each<[string, Reply<object>[], Reply<{ left: number }>[], (number | undefined)[], string[]]>([
  ['an answer that arrives is passed on', [{ error: 0 }, used], [], [0, 1], []],
  ['a slow server is waited for', [lost], [left(3), left(3), left(2)], [0], []],
  ['what never arrived is told', [lost], still, [undefined], ['网络中断，“刚才的操作”没有成功。']],
  [
    'refused after a lost answer, it has counted',
    [lost, used],
    [...still, left(2)],
    [undefined, 0],
    ['网络中断，“刚才的操作”没有成功。'],
  ],
  [
    'a record that is refused tells why',
    [lost],
    [used],
    [undefined],
    ['网络中断，“刚才的操作”可能已经成功，请先查看记录。已使用'],
  ],
])('%s', async (_, changes, lookups, errors, texts) => {
  const { act, told } = play(changes, lookups)
  const answers: unknown[] = []
  while (answers.length < errors.length) answers.push(await act())
  expect([answers, told]).toEqual([errors, texts])
})

test('while the outcome is unknown nothing is sent again', async () => {
  // The buttons ask for the result once more, then put it off. The second attempt ends with 0
  // because a look finds 2 left, while the change itself is still called only once.
  const { act, change } = play([lost], [lost, lost, lost, lost, left(2)], [true, false])
  expect([await act(), await act()]).toEqual([undefined, 0])
  expect(change).toHaveBeenCalledTimes(1)
})

test('a search that nobody waits for goes on, and tells what it finds', async () => {
  const { act } = play([lost], [lost, lost, lost, lost, left(2)], [false])
  expect(await act()).toBeUndefined()
  // The attempt has already been answered, so the result comes as a notice instead of a dialog.
  await vi.advanceTimersByTimeAsync(8000)
  expect(notice.value?.title).toBe('“刚才的操作”已经成功')
})
