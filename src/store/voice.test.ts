// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { getVoiceReminder } from '@/api/voice'
import type { ReminderClip } from '@/api/voice'
import type { BackgroundAudioEvents } from '@/platform/audio'
import { notice } from '@/platform/feedback'
import { getGlobalStore } from '.'
import { voice } from './voice'

/**
 * The handlers that the store passed on last; the tests call them in place of a real player.
 */
let events: BackgroundAudioEvents
const played: string[] = []

// Vitest lifts the mocks above the imports, so `events` and `played` may be used only inside
// functions that run later.
vi.mock('@/api/voice', () => ({ getVoiceReminder: vi.fn() }))
vi.mock('@/platform/audio', () => ({
  takeBackgroundAudio(taken: BackgroundAudioEvents) {
    events = taken
    return { play: ({ name }: ReminderClip) => played.push(name) }
  },
}))

const store = getGlobalStore()
const clips = (...names: string[]): ReminderClip[] =>
  names.map(name => ({ name, url: `/${name}`, client_key: 'orderPay' }))
/**
 * Counts for the next poll alone; later ones fall back to the empty list set in `beforeEach`.
 */
const due = (...list: ReminderClip[]) => vi.mocked(getVoiceReminder).mockResolvedValueOnce({ error: 0, list })

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(getVoiceReminder).mockReset().mockResolvedValue({ error: 0, list: [] })
  // Ends the loop of the test before and replaces the settings, so `orderPay` can be switched on
  // only after it.
  voice.resetVoice()
  store.voiceSetting.orderPay = true
  voice.changeVoiceSwitch()
  // Emptied last, because switching on has already played the silent clip.
  played.length = 0
})

test('due clips play one after the other, then the silent one loops again', async () => {
  due(...clips('A', 'B', 'C'))
  await vi.advanceTimersByTimeAsync(5000)
  // A plays while the list holds silent, B, C. The ends drop one entry each: B, C, then the
  // refilled silent clip twice.
  for (let i = 0; i < 4; i++) events.onEnded()
  expect(played).toEqual(['A', 'B', 'C', '通知', '通知'])
})

test('a change of the settings keeps the clips that wait, but not those of a switch that went off', async () => {
  store.voiceSetting.stockWarning = true
  due(...clips('A', 'B'), { name: 'stock', url: '/stock', client_key: 'stockWarning' })
  await vi.advanceTimersByTimeAsync(5000)
  store.voiceSetting.stockWarning = false
  voice.changeVoiceSwitch()
  events.onEnded()
  events.onEnded()
  expect(played).toEqual(['A', 'B', '通知'])
})

test('the poll starts anew with each change and ends with the last switch', async () => {
  await vi.advanceTimersByTimeAsync(4000)
  // Eight seconds pass in all, but never five since the last change.
  voice.changeVoiceSwitch()
  await vi.advanceTimersByTimeAsync(4000)
  expect(getVoiceReminder).not.toHaveBeenCalled()

  let answer: (reply: object) => void = () => {}
  vi.mocked(getVoiceReminder).mockReturnValueOnce(new Promise(resolve => (answer = resolve as typeof answer)))
  await vi.advanceTimersByTimeAsync(1000)
  store.voiceSetting.orderPay = false
  // Off and on again raises the loop count, so the open question belongs to a loop that has ended.
  voice.changeVoiceSwitch()
  store.voiceSetting.orderPay = true
  voice.changeVoiceSwitch()
  played.length = 0
  answer({ error: 0, list: clips('late') })
  // Advancing by nothing still lets the resolved promise run its course.
  await vi.advanceTimersByTimeAsync(0)
  expect(played).toEqual([])
  voice.resetVoice()
  await vi.advanceTimersByTimeAsync(20000)
  // Without a player both handlers return at once.
  events.onEnded()
  events.onStop()
  expect(played).toEqual([])
  expect(getVoiceReminder).toHaveBeenCalledOnce()
})

test('a stopped player starts again, a failed one says why', () => {
  events.onStop()
  expect(played).toEqual(['通知'])
  events.onError({ errCode: 10003 })
  expect(notice.value?.title).toBe('文件错误')
  expect(played).toEqual(['通知'])
})
