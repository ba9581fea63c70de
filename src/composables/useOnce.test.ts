// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { sending } from '@/api/endpoint'
import type { Adds, Reply } from '@/api/endpoint'
import { modals, notice } from '@/platform/feedback'
import { givenUp } from '@/platform/http'
import { useOnce } from './useOnce'

/** A member's purse behind a line that a test breaks: what arrives adds up. */
const purse = { balance: 0 }
const lost = { msg: '网络异常', code: 500 }
type Way = 'answered' | 'lost' | 'dropped' | { late: number }
let ways: Way[] = []
let looks: ('answered' | 'lost' | 'refused')[] = []
let sent = 0

const recharge: Adds<object, { amount: number }> = {
  route: 'POST /recharge',
  async [sending]({ amount }) {
    sent++
    const way = ways.shift() ?? 'answered'
    const add = () => void (purse.balance += amount)
    if (typeof way === 'object') setTimeout(add, way.late)
    else if (way !== 'dropped') add()
    return way === 'answered' ? { error: 0 } : lost
  },
}
const look = async (): Promise<Reply<{ balance: number }>> => {
  const fault = looks.shift()
  if (fault === 'refused') return { error: 1, message: '没有权限' }
  return fault === 'lost' ? lost : { error: 0, balance: purse.balance }
}
const open = (looking = true, change = recharge) =>
  useOnce(change, {
    name: ({ amount }) => `余额 +${amount}`,
    ...(looking && {
      look,
      made: (before: { balance: number }, now: { balance: number }, { amount }: { amount: number }) =>
        now.balance === before.balance ? false : now.balance === before.balance + amount || undefined,
    }),
  } as Parameters<typeof useOnce<object, { amount: number }, { balance: number }>>[1])

let told: string[] = []
/** Sends, lets the time pass, and answers each dialog with the next of the buttons, or confirms it. */
async function tap(send: ReturnType<typeof open>, amount: number, ...buttons: boolean[]) {
  let error: number | 'waits' | undefined = 'waits'
  void send({ amount }).then(reply => (error = reply.error))
  for (let ms = 0; error === 'waits' && ms < 60000; ms += 500) {
    await vi.advanceTimersByTimeAsync(500)
    if (!modals[0]) continue
    told.push(modals[0].content!)
    modals[0].answer(buttons.shift() ?? true)
  }
  return error
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  purse.balance = 0
  ;[ways, looks, told, sent] = [[], [], [], 0]
})

test('what is answered counts as often as it is sent', async () => {
  const send = open()
  expect([await tap(send, 50), await tap(send, 50)]).toEqual([0, 0])
  expect([purse.balance, told]).toEqual([100, []])
})

test.each<[string, Way, number | undefined, number, string[]]>([
  ['the answer was lost', 'lost', 0, 50, []],
  ['the server was slow', { late: 4000 }, 0, 50, []],
  ['it never arrived', 'dropped', undefined, 0, ['网络中断，“余额 +50”没有成功。']],
])('%s: the record tells', async (_, way, error, balance, texts) => {
  ways = [way]
  expect(await tap(open(), 50)).toBe(error)
  expect([purse.balance, told]).toEqual([balance, texts])
})

test('a server slower than the search: the repetition asks, and declining it is the success', async () => {
  const send = open()
  ways = [{ late: 13000 }]
  expect(await tap(send, 51)).toBeUndefined()
  await vi.advanceTimersByTimeAsync(5000)
  expect(await tap(send, 51, false)).toBe(0)
  expect(told[1]).toBe('之前的“余额 +51”已经成功，还要再提交一次吗？')
  expect([purse.balance, sent]).toEqual([51, 1])
  expect(await tap(send, 51)).toBe(0)
  expect(purse.balance).toBe(102)
})

test('without an answer to the look before, nothing leaves', async () => {
  looks = ['lost']
  expect(await tap(open(), 50)).toBeUndefined()
  expect([sent, notice.value?.title]).toEqual([0, '网络异常，“余额 +50”没有提交'])
})

test('after 稍后 other entries wait for what became of the first, and are never told as done for them', async () => {
  const send = open()
  ways = ['lost']
  looks = ['answered', 'lost', 'lost']
  expect(await tap(send, 50, false)).toBeUndefined()
  expect(await tap(send, 20, false)).toBeUndefined()
  expect(told.at(-1)).toBe('之前的“余额 +50”已经成功。这次的“余额 +20”还没有提交，现在提交吗？')
  expect(purse.balance).toBe(50)
  expect(await tap(send, 20)).toBe(0)
  expect(purse.balance).toBe(70)
})

test('what was open when the app closed is settled when its page opens again', async () => {
  ways = ['lost']
  looks = ['answered', 'lost', 'lost']
  await tap(open(), 60, false)
  open()
  await vi.advanceTimersByTimeAsync(100)
  expect(notice.value?.title).toBe('上次的“余额 +60”已经成功')
  expect(localStorage).toHaveLength(0)
})

test('where nothing shows the change, only its repetition asks', async () => {
  const send = open(false)
  ways = ['lost']
  expect(await tap(send, 70)).toBeUndefined()
  expect(told).toEqual(['网络中断，“余额 +70”可能已经成功，请先查看记录。'])
  expect(await tap(send, 70, false)).toBeUndefined()
  expect(sent).toBe(1)
  expect(await tap(send, 70, true)).toBe(0)
  expect(sent).toBe(2)
})

test('a refused look does not stop the change, and whoever stops waiting can leave', async () => {
  looks = ['refused']
  expect(await tap(open(), 80)).toBe(0)
  ways = ['dropped']
  const reply = tap(open(), 81)
  await vi.advanceTimersByTimeAsync(3000)
  givenUp.emit()
  expect(await reply).toBeUndefined()
  expect(told).toEqual([])
})

test('whoever stops waiting works on, and is told once the line is back', async () => {
  const send = open(true, { ...recharge, route: 'POST /followed' })
  ways = ['lost']
  looks = ['answered', 'lost', 'lost', 'lost', 'lost']
  expect(await tap(send, 90, false)).toBeUndefined()
  expect(told).toEqual(['网络中断，还不知道“余额 +90”是否成功。'])
  await vi.advanceTimersByTimeAsync(8000)
  expect(notice.value?.title).toBe('上次的“余额 +90”已经成功')
  expect([purse.balance, sent, localStorage.length]).toEqual([90, 1, 0])
})

test('what was left under way and is entered again on a new page counts once, unless it is meant', async () => {
  let answer = () => {}
  const slow: typeof recharge = {
    route: 'POST /slow',
    async [sending](params) {
      const reply = await recharge[sending](params)
      await new Promise<void>(resolve => (answer = resolve))
      return reply
    },
  }
  const page = () => useOnce(slow, { name: ({ amount }) => `余额 +${amount}` })
  void page()({ amount: 50 })
  await vi.advanceTimersByTimeAsync(1000)
  const again = tap(page(), 50, false)
  answer()
  expect(await again).toBe(0)
  expect([purse.balance, told]).toEqual([50, ['之前的“余额 +50”已经成功，还要再提交一次吗？']])
})
