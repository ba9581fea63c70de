// @vitest-environment happy-dom
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { sending } from '@/api/endpoint'
import type { Adds, Reply } from '@/api/endpoint'
import { closeFeedback, modals, notice } from '@/platform/feedback'
import { givenUp } from '@/platform/http'
import { sessionEnded } from '@/utils/request'
import { useOnce } from './useOnce'

/**
 * `useOnce` between a platform that lists what has counted, a line that loses and delays, and a person who does
 * anything in any order. A fault is told with the fewest steps that lead to it, and what was read on the way.
 * MODEL_RUNS=5000 npx vitest run useOnce.model tries more orders.
 */
const runs = Number(process.env.MODEL_RUNS ?? 2000)

/** When a change counts and when its call ends, in ms; only `plain` has an answer. */
const ways: Record<string, { counts?: number; ends: number }> = {
  plain: { counts: 100, ends: 200 },
  lost: { counts: 100, ends: 200 },
  slow: { counts: 5000, ends: 200 },
  late: { counts: 14000, ends: 200 },
  tardy: { counts: 30000, ends: 200 },
  dropped: { ends: 200 },
  hanging: { counts: 100, ends: 200000 },
}
const unanswered = { msg: '网络异常', code: 500 }
const looks = 100

interface Change {
  amount: number
  tapped: number
  lost?: boolean
  counted?: number
  /** its page has told the success */
  done?: boolean
  /** the last that was said of it */
  told?: { as: string; at: number }
  /** another one has left since */
  past?: boolean
}

async function live(steps: string[]) {
  const faults: string[] = []
  const story: string[] = []
  const begun = Date.now()
  const note = (text: string) => void story.push(`${((Date.now() - begun) / 1000).toFixed(1)} ${text}`)
  const fault = (text: string) => (faults.push(text), note(`!! ${text}`))
  localStorage.clear()
  sessionEnded.emit()
  const line = { ways: [] as string[], unread: 0 }
  const changes: Change[] = []
  const counted = () => changes.filter(one => one.counted)
  let [starts, tapped, busy] = [0, 0, false]

  /** What became of the one before has to be known to whoever sends the next. */
  function leave(change: Change) {
    if (changes.some(one => one.tapped === change.tapped)) fault('one tap is sent twice')
    for (const one of changes) {
      const isTold = !!one.told && (!one.counted || (/已经成功/.test(one.told.as) && one.told.at <= change.tapped))
      // a look on its way can't know of what comes meanwhile
      const isNew = one.counted && Date.now() - one.counted <= looks && one.told
      if (one.lost && !one.past && !isTold && !isNew) fault(`+${change.amount} leaves without a word of +${one.amount}`)
      one.past = true
    }
    changes.push(change)
  }

  const recharge: Adds<object, { amount: number }> = {
    route: 'POST /recharge',
    [sending]: ({ amount }) =>
      new Promise(resolve => {
        const [change, way, run]: [Change, string, number] = [{ amount, tapped }, line.ways.shift() ?? 'plain', starts]
        note(`+${amount} leaves, ${way}`)
        leave(change)
        const { counts, ends } = ways[way]!
        if (counts) setTimeout(() => (note(`+${amount} has counted`), (change.counted = Date.now())), counts)
        change.lost = way !== 'plain'
        // an app that was closed hears no answer
        const end = () => run === starts && resolve(change.lost ? unanswered : { error: 0 })
        setTimeout(end, ends)
        givenUp.once(() => ((change.lost = true), end()))
      }),
  }
  async function look(): Promise<Reply<{ sums: number[] }>> {
    const [sums, run] = [counted().map(one => one.amount), starts]
    await new Promise(resolve => setTimeout(resolve, looks))
    if (run !== starts) return new Promise(() => {})
    return line.unread-- > 0 ? unanswered : { error: 0, sums }
  }
  const open = () =>
    useOnce(recharge, {
      name: ({ amount }) => `余额 +${amount}`,
      keep: ['amount'],
      look,
      made: (before, now, { amount }) => now.sums.slice(before.sums.length).includes(amount),
    })
  let send = open()

  /** Two with the same entries are one to whoever reads of them. */
  function tell(amount: number, as: string) {
    const alike = changes.filter(one => one.amount === amount)
    const hasCounted = ({ counted = Infinity }: Change) => Date.now() - counted > looks
    if (as === '已经成功' && !alike.some(one => one.counted)) fault(`+${amount} has not counted`)
    if (as === '没有成功' && alike[0] && alike.every(hasCounted)) fault(`+${amount} has counted`)
    for (const one of alike) one.told = { as, at: Date.now() }
  }
  function hear(text = '') {
    if (text) note(`“${text}”`)
    if (busy && text.startsWith('上次的')) fault('it is told beside the tap that asks for it')
    const [, amount, as] = /\+(\d+)”(可能已经成功|已经成功|没有成功)/.exec(text) ?? []
    if (as) tell(Number(amount), as)
  }
  const ears = [
    watch(
      () => notice.value?.kind === 'toast' && notice.value.title,
      text => hear(text || ''),
      { flush: 'sync' },
    ),
    watch(() => modals.at(-1)?.content, hear, { flush: 'sync' }),
  ]

  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  const isCovered = () => busy || !!modals[0]
  function tap(amount: number) {
    if (isCovered()) return
    note(`taps +${amount}`)
    ;[busy, tapped] = [true, Date.now()]
    const run = starts
    void send({ amount }).then(({ error }) => {
      if (run !== starts) return
      busy = false
      if (error !== 0) return
      note(`+${amount} is a success`)
      const change = changes.find(one => one.amount === amount && one.counted && !one.done)
      if (change) change.done = true
      else fault(`+${amount} is a success more often than it has counted`)
      tell(amount, '已经成功')
    })
  }
  const deeds: Record<string, () => void> = {
    tap: () => tap(50),
    other: () => tap(20),
    yes: () => modals[0]?.answer(true),
    no: () => modals[0]?.answer(false),
    stop: () => notice.value?.long && !modals[0] && (note('waits no longer'), givenUp.emit()),
    restart() {
      note('starts anew')
      starts++
      busy = false
      sessionEnded.emit()
      send = open()
    },
    unread: () => (line.unread = 2),
  }
  for (const step of steps) {
    if (ways[step]) line.ways.push(step)
    else deeds[step]?.()
    await pass(300 + 1000 * Number(/\d+/.exec(step) ?? 0))
  }

  // in the end all is well again, and nothing may be in the way of the next change
  Object.assign(line, { ways: [], unread: 0 })
  const calm = async () => {
    for (let s = 0; s < 300 && isCovered(); s++) {
      modals[0]?.answer(true)
      if (s === 30) deeds.stop!()
      await pass(1000)
    }
    if (isCovered()) fault('it waits without end')
  }
  await calm()
  await pass(60000)
  await calm()
  for (let tries = 0; tries < 3 && !counted().some(one => one.amount === 7); tries++) {
    tap(7)
    await pass(1000)
    await calm()
  }
  if (!counted().some(one => one.amount === 7)) fault('the next change is blocked')
  if (localStorage.length) fault('something is kept')
  ears.forEach(stop => stop())
  closeFeedback()
  vi.clearAllTimers()
  return { faults, story }
}

/** The same orders each time. */
let seed = 1
function random(below: number) {
  seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0
  return Math.floor((seed / 2 ** 32) * below)
}

const usual =
  'tap tap tap tap tap other other other yes yes yes no stop stop restart restart unread wait1 wait5 wait12 wait60'
const all = [...usual.split(' '), ...Object.keys(ways), 'lost', 'late', 'dropped']

/** Orders that have gone wrong before. */
const earlier = [
  'tardy tap wait5 stop tap wait12 yes wait60 tap',
  'slow tap restart tap',
  'tardy tap wait12 yes unread tap wait60 tap',
  'tardy tap wait5 stop other wait12 yes wait60 other',
]

beforeAll(() => void vi.useFakeTimers())
afterAll(() => void vi.useRealTimers())

test('whatever happens in whatever order, each change counts once, and what is told of it is true', async () => {
  const orders = Array.from({ length: runs }, () =>
    Array.from({ length: 3 + random(9) }, () => all[random(all.length)]!),
  )
  for (let steps of [...earlier.map(order => order.split(' ')), ...orders]) {
    if (!(await live(steps)).faults.length) continue
    for (let at = 0; at < steps.length;) {
      const fewer = steps.toSpliced(at, 1)
      if ((await live(fewer)).faults.length) steps = fewer
      else at++
    }
    expect.fail([steps.join(' '), ...(await live(steps)).story].join('\n'))
  }
}, 3600000)
