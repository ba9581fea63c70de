// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { sending } from '@/api/endpoint'
import type { Adds, Reply } from '@/api/endpoint'
import { modals, notice } from '@/platform/feedback'
import { givenUp } from '@/platform/http'
import { state } from '@/store/state'
import { sessionEnded } from '@/utils/request'
import { useOnce } from './useOnce'

/** A member's purse behind a line that a test breaks: what arrives adds up. */
const purse = { balance: 0 }
/**
 * It has no `error` at all, unlike a refusal, whose `error` is a number other than 0.
 */
const lost = { msg: '网络异常', code: 500 }
/**
 * `answered` and `lost` both add to the purse, `dropped` adds nothing, and `late` adds after that
 * many ms, though its caller gets the lost reply at once.
 */
type Way = 'answered' | 'lost' | 'dropped' | { late: number }
let ways: Way[] = []
/**
 * Each look takes one from the front, also the look before sending; once the list is empty, looks
 * are answered.
 */
let looks: ('answered' | 'lost' | 'refused')[] = []
let sent = 0

interface Entries {
  amount: number
  password?: string
  mobile?: string
}
const recharge: Adds<object, Entries> = {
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
const refresh = vi.fn()
const open = (change: Adds<object, Entries> = recharge, passing = false) =>
  useOnce(change, {
    passing,
    name: ({ amount }) => `余额 +${amount}`,
    about: '会员 12',
    keep: ['amount'],
    look,
    // From 0 with +50 sent: 0 now is false, 50 is true, and 70 is undefined, since others must
    // have had a part in it.
    made: (before, now, { amount }) =>
      now.balance === before.balance ? false : now.balance === before.balance + amount || undefined,
    refresh,
  })
/** One of which nothing tells whether it was made. */
const openBlind = () => useOnce(recharge, { name: ({ amount }) => `余额 +${amount}` })

let told: string[] = []
/** Sends, lets the time pass, and answers each dialog with the next of the buttons, or confirms it. */
async function tap(send: ReturnType<typeof open>, entries: number | Entries, ...buttons: boolean[]) {
  // `waits` tells a call that has not ended from one that ended with `{}`, whose error is
  // undefined.
  let error: number | 'waits' | undefined = 'waits'
  void send(typeof entries === 'number' ? { amount: entries } : entries).then(reply => (error = reply.error))
  // Dialogs open between timers, so time passes in small steps; after 60 s of fake time a call
  // that hangs gives `waits` instead of blocking the test.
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
  // The maps of open changes and taps belong to the module and outlive a test. This empties them;
  // emitted without clearing the storage, it plays a restart of the app.
  sessionEnded.emit()
  refresh.mockClear()
})

test('what is answered counts as often as it is sent', async () => {
  const send = open()
  expect([await tap(send, 50), await tap(send, 50)]).toEqual([0, 0])
  expect([purse.balance, told]).toEqual([100, []])
})

// An undefined error is the reply `{}`: nothing is confirmed, and a dialog has said why.
test.each<[string, Way, number | undefined, number, string[]]>([
  ['the answer was lost', 'lost', 0, 50, []],
  ['the server was slow', { late: 4000 }, 0, 50, []],
  ['it never arrived', 'dropped', undefined, 0, ['网络中断，会员 12 的“余额 +50”没有成功。']],
])('%s: the record tells', async (_, way, error, balance, texts) => {
  ways = [way]
  expect(await tap(open(), 50)).toBe(error)
  expect([purse.balance, told]).toEqual([balance, texts])
})

// At 13 s the change arrives after the search has given up, and the 5 s that follow let it in
// before the next tap looks again.
test('one that arrives after it was told as failed counts once, whatever is entered by then', async () => {
  const send = open()
  ways = [{ late: 13000 }, { late: 13000 }]
  expect(await tap(send, 50)).toBeUndefined()
  await vi.advanceTimersByTimeAsync(5000)
  // The same entries have the same fingerprint, so the success that is found becomes the answer of
  // this tap, and `sent` stays 1.
  expect(await tap(send, 50)).toBe(0)
  expect(told.pop()).toBe('之前提交的会员 12 的“余额 +50”已经成功。没有再次提交。')
  expect([purse.balance, sent]).toEqual([50, 1])

  expect(await tap(send, 20)).toBeUndefined()
  await vi.advanceTimersByTimeAsync(5000)
  // 28 is not 20, so the success found belongs to the earlier change alone: this tap sends
  // nothing, and `refresh` gets the earlier entries. The next tap sends, and 70 becomes 98.
  expect(await tap(send, 28)).toBeUndefined()
  expect(told.pop()).toBe(
    '之前提交的会员 12 的“余额 +20”已经成功。这次的会员 12 的“余额 +28”还没有提交，请核对后再提交。',
  )
  expect([purse.balance, refresh.mock.calls]).toEqual([70, [[{ amount: 20 }]]])
  expect(await tap(send, 28)).toBe(0)
  expect(purse.balance).toBe(98)
})

test('one that was told as failed and arrives late counts once, also after the app was started anew', async () => {
  ways = [{ late: 13000 }]
  expect(await tap(open(), 50)).toBeUndefined()
  sessionEnded.emit()
  await vi.advanceTimersByTimeAsync(5000)
  const send = open()
  // The fingerprint is not stored, so after a restart even the same amount passes for another
  // change. This tap tells of the earlier one, and the next adds the second 50.
  expect(await tap(send, 50)).toBeUndefined()
  expect(told.pop()).toMatch(/^之前提交的会员 12 的“余额 \+50”已经成功。这次的/)
  expect([await tap(send, 50), purse.balance, localStorage.length]).toEqual([0, 100, 0])
})

// A queue rebuilds the fingerprint from the stored label and kept entries, so the same amount is
// recognised after a restart and takes over the first one's success. The scan after that finds the
// place free and counts anew.
test('what a queue sends again after a restart, while the first is looked for, counts once', async () => {
  const scan = () => open(recharge, true)
  ways = [{ late: 3000 }]
  void scan()({ amount: 10 })
  await vi.advanceTimersByTimeAsync(1000)
  sessionEnded.emit()
  expect([await tap(scan(), 10), purse.balance]).toEqual([0, 10])
  expect([await tap(scan(), 10), purse.balance]).toEqual([0, 20])
})

test('what a colleague has done days later is nobody’s lost change', async () => {
  ways = ['dropped']
  expect(await tap(open(), 50)).toBeUndefined()
  sessionEnded.emit()
  // Past a day, a change that was told as failed is dropped without a look. Otherwise the
  // colleague's +50 would pass for it, and the new one would not leave.
  vi.setSystemTime(Date.now() + 48 * 3600 * 1000)
  purse.balance += 50
  expect(await tap(open(), 50)).toBe(0)
  expect([told.length, purse.balance, localStorage.length]).toEqual([1, 100, 0])
})

test('what another window has settled meanwhile leaves nothing behind', async () => {
  ways = ['dropped']
  // The cleared storage stands for the other window. When the failure is to be noted, the stored
  // id is gone, so the change is not written back.
  setTimeout(() => localStorage.clear(), 3000)
  expect(await tap(open(), 50)).toBeUndefined()
  expect(localStorage).toHaveLength(0)
})

test('without an answer to the look before, nothing leaves', async () => {
  // This is the look before sending: without its balance nobody could tell later whether the
  // change was made.
  looks = ['lost']
  expect(await tap(open(), 50)).toBeUndefined()
  expect([sent, notice.value?.title]).toEqual([0, '网络异常，会员 12 的“余额 +50”没有提交'])
})

test('after 稍后 nothing else leaves until the first is known, and its success is nobody else’s', async () => {
  const send = open()
  ways = ['lost']
  // The first look is the one before sending. The two lost ones leave the outcome open, and the
  // button `false` puts the question off.
  looks = ['answered', 'lost', 'lost']
  expect(await tap(send, 50, false)).toBeUndefined()
  expect(await tap(send, 20)).toBeUndefined()
  expect([purse.balance, sent]).toEqual([50, 1])
  expect(await tap(send, 20)).toBe(0)
  expect(purse.balance).toBe(70)
})

test('what was open when the app closed is told when its page opens again, and nothing personal was kept', async () => {
  ways = ['lost']
  looks = ['answered', 'lost', 'lost']
  await tap(open(), { amount: 60, password: 'geheim', mobile: '13800138000' }, false)
  expect(Object.values({ ...localStorage }).join()).toContain('余额 +60')
  expect(Object.values({ ...localStorage }).join()).not.toMatch(/geheim|13800138000/)
  // the app starts anew
  sessionEnded.emit()
  // No tap is needed: opening finds the stored change and follows it without a pause. It is told
  // in a dialog, not a toast, because it was sent before the restart.
  open()
  await vi.advanceTimersByTimeAsync(100)
  expect(modals[0]?.content).toBe('上次的会员 12 的“余额 +60”已经成功。')
  modals[0]?.answer(true)
  expect([localStorage.length, refresh.mock.calls.length]).toEqual([0, 1])
})

// Without `look` the outcome stays unclear, so the place is freed only after a second warning, and
// the third tap sends.
test('where nothing shows the change, it is told once more before it can leave again', async () => {
  const send = openBlind()
  ways = ['lost']
  expect(await tap(send, 70)).toBeUndefined()
  expect(told.pop()).toBe('网络中断，“余额 +70”可能已经成功，请先查看记录。')
  expect(await tap(send, 70)).toBeUndefined()
  expect([sent, told.pop()]).toEqual([
    1,
    '之前提交的“余额 +70”可能已经成功。这次的“余额 +70”还没有提交，请核对后再提交。',
  ])
  expect([await tap(send, 70), sent]).toEqual([0, 2])
})

test('a refused look does not stop the change, and whoever stops waiting can leave', async () => {
  looks = ['refused']
  expect(await tap(open(), 80)).toBe(0)
  ways = ['dropped']
  // Not awaited here, so that the waiting can be given up while the search still runs.
  const reply = tap(open(), 81)
  await vi.advanceTimersByTimeAsync(3000)
  givenUp.emit()
  expect(await reply).toBeUndefined()
  expect(told).toEqual([])
})

test('whoever stops waiting works on and is told once the line is back, in the same shop only', async () => {
  const send = open()
  ways = ['lost']
  looks = ['answered', 'lost', 'lost']
  expect(await tap(send, 90, false)).toBeUndefined()
  expect(told).toEqual(['网络中断，还不知道会员 12 的“余额 +90”是否成功。'])
  const { shopId } = state
  state.shopId = 7
  await vi.advanceTimersByTimeAsync(60000)
  expect(refresh).not.toHaveBeenCalled()
  // The shop is part of what `here` is compared with: elsewhere the search stops, and back in the
  // shop the change is followed at once, so 500 ms are enough.
  state.shopId = shopId
  await vi.advanceTimersByTimeAsync(500)
  expect(notice.value?.title).toBe('上次的会员 12 的“余额 +90”已经成功')
  expect([purse.balance, sent, localStorage.length]).toEqual([90, 1, 0])
})

test('a change that met the end of its session blocks nothing', async () => {
  const never: typeof recharge = { route: 'POST /never', [sending]: () => new Promise(() => {}) }
  // This call never ends, and the next tap at the same place would wait for its turn behind it if
  // the end of the session did not clear the turns.
  void open(never)({ amount: 10 })
  await vi.advanceTimersByTimeAsync(1000)
  sessionEnded.emit()
  localStorage.clear()
  expect(await tap(open({ ...recharge, route: 'POST /never' }), 10)).toBe(0)
})

test.each<[string, (Reply<object> | 'late')[], (number | undefined)[], string[]]>([
  ['an answer that arrives is passed on', [{ error: 0 }, { error: 1 }], [0, 1], []],
  ['one that never arrived is told, and can be made again', [lost, { error: 0 }], [undefined, 0], ['没有成功']],
  ['one that arrived late is not made again', ['late'], [undefined, 0], ['没有成功', '已经成功。没有再次提交']],
])('a step: %s', async (_, answers, errors, texts) => {
  let isUsed = false
  const change = vi.fn(async (): Promise<Reply<object>> => {
    const answer = answers.shift()!
    if (answer === 'late') setTimeout(() => (isUsed = true), 13000)
    return answer === 'late' ? lost : answer
  })
  // Made once for all taps: the place of a step is numbered for each call of `useOnce`, so a
  // second one would know nothing of the first.
  const use = useOnce(change, {
    name: () => '核销',
    look: async () => ({ error: 0 as const, isUsed }),
    // A step reads nothing before it leaves, so there is no earlier reading to compare with, and
    // the record itself has to show the change.
    made: (_, now) => now.isUsed,
  })
  const replies: unknown[] = []
  while (replies.length < errors.length) {
    replies.push(await tap(() => use(), 0))
    // Lets the late one arrive between the taps, so that the second finds `isUsed` true and
    // doesn't call `change` again.
    await vi.advanceTimersByTimeAsync(5000)
  }
  expect(replies).toEqual(errors)
  expect(told.length).toBe(texts.length)
  texts.forEach((text, index) => expect(told[index]).toContain(text))
})
