// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createPusher } from './pusher'
import { shell } from './shell'
import type { Filming, Live } from './shell'

const done: string[] = []
const filming: Filming = { resolution: 'HD', beauty: 5, whiteness: 5, microphone: true, mirrored: true }
const does = (what: string) => async () => void done.push(what)
const quiet = { onSpeed: () => {}, onState: () => {}, onError: () => {} }

/**
 * `phone` is spread last, so a command given there replaces the usual one and then leaves no entry
 * in `done`.
 */
function filmWith(phone: Partial<Live> = {}) {
  const preview = async (on: boolean) => void done.push(on ? 'show' : 'hide')
  const usual = { start: does('start'), stop: does('stop'), change: does('change'), turn: does('turn') }
  shell.live = { listen: () => {}, isRefused: async () => false, torch: does('torch'), preview, ...usual, ...phone }
  return createPusher(() => null, quiet)
}

beforeEach(() => {
  vi.useFakeTimers()
  // Emptied in place, since the commands push to this same array.
  done.length = 0
})

test('a command that the phone never answers keeps no stream alive', async () => {
  // Neither promise ever settles, and neither command logs, so the expected list holds just the
  // start and the shutdown.
  const pusher = filmWith({ torch: () => new Promise(() => {}), change: () => new Promise(() => {}) })
  await pusher.start('rtmp://room', filming)
  pusher.torch(true).catch(() => {})
  for (let beauty = 0; beauty < 9; beauty++) pusher.change({ ...filming, beauty }).catch(() => {})
  pusher.close()
  await vi.advanceTimersByTimeAsync(10000)
  expect(done).toEqual(['start', 'stop', 'hide'])
})

test('whoever is back before the phone has stopped sees the camera', async () => {
  const pusher = filmWith({ stop: () => new Promise(resolve => setTimeout(resolve, 1500)) })
  await pusher.start('rtmp://room', filming)
  // Not awaited: the stop needs 1500 ms of the fake clock, which moves only below, so waiting here
  // would hang. `show` thus comes while the stop is still running.
  void pusher.stop(false)
  void pusher.show()
  await vi.advanceTimersByTimeAsync(2000)
  // Just the last entry counts; whether the preview was hidden in between is left open.
  expect(done.at(-1)).toBe('show')
})
