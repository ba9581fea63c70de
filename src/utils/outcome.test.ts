// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import type { Reply } from '@/api/endpoint'
import { modals } from '@/platform/feedback'
import { withKnownOutcome } from './outcome'

const { back, topPage } = vi.hoisted(() => ({ back: vi.fn(), topPage: { value: 'confirm' } }))
vi.mock('./router', () => ({ useRouter: () => ({ back }) }))
vi.mock('@/platform/pages', () => ({ topPage }))

const lost = { msg: '网络异常', code: 500 }
const left = (count: number) => ({ error: 0 as const, left: count })

/** Plays the answers in turn and takes the marked button of every dialog. */
async function play(changes: Reply<object>[], lookups: Reply<{ left: number }>[], buttons: boolean[] = []) {
  const change = vi.fn(async () => changes.shift()!)
  const lookup = vi.fn(async () => lookups.shift()!)
  const run = withKnownOutcome(change, { lookup, made: now => now.left < 3 })
  const told: string[] = []
  const act = async () => {
    const reply = run()
    let done = false
    void reply.then(() => (done = true))
    while (!done) {
      await new Promise(resolve => setTimeout(resolve))
      if (!modals[0]) continue
      told.push(modals[0].content!)
      modals[0].answer(buttons.shift() ?? true)
    }
    return (await reply).error
  }
  return { act, change, lookup, told }
}

test('an answer that arrives is passed on', async () => {
  const { act, lookup } = await play([{ error: 0 }, { error: 1, message: '已使用' }], [])
  expect([await act(), await act()]).toEqual([0, 1])
  expect(lookup).not.toHaveBeenCalled()
})

test('a lost change that has counted is a success, and one that has not is told', async () => {
  const { act, told } = await play([lost, lost], [left(3), left(2)])
  expect(await act()).toBeUndefined()
  expect(told).toEqual(['网络中断，刚才没有成功，请重新操作。'])
  expect(await act()).toBe(0)
})

test('while the outcome is unknown nothing is sent again', async () => {
  const { act, change } = await play([lost], [lost, lost, left(2)], [true, false])
  expect(await act()).toBeUndefined()
  expect(await act()).toBe(0)
  expect(change).toHaveBeenCalledTimes(1)
})

test('a record that the server now refuses closes its page with the reason', async () => {
  const { act, told } = await play([lost], [{ error: 1, message: '该订单已核销' }])
  expect(await act()).toBeUndefined()
  expect(told).toEqual(['网络曾中断，现在查询到：该订单已核销'])
  expect(back).toHaveBeenCalledOnce()
})

test('whoever has left the page meanwhile is taken no further', async () => {
  back.mockClear()
  const { act, change, told } = await play([], [{ error: 1, message: '该订单已核销' }])
  change.mockImplementation(async () => {
    topPage.value = 'desk'
    return lost
  })
  await act()
  expect(told).toHaveLength(1)
  expect(back).not.toHaveBeenCalled()
})
