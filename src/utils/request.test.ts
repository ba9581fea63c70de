// @vitest-environment happy-dom
import { afterAll, expect, test, vi } from 'vitest'
import type { HttpCall, HttpReply } from '@/platform/http'

vi.useFakeTimers()
vi.spyOn(console, 'error').mockImplementation(() => {})
afterAll(() => void vi.useRealTimers())

test('a platform that answers later than a question may take is heard at the next try', async () => {
  const limits: number[] = []
  const http = ({ timeout = 0 }: HttpCall) =>
    new Promise<HttpReply>((resolve, reject) => {
      limits.push(timeout)
      // Whichever timer ends first settles the promise: under a limit of 8000 the call fails, from
      // 12000 on the answer comes through.
      setTimeout(() => reject(new Error('timeout')), timeout)
      setTimeout(() => resolve({ statusCode: 200, headers: {}, data: { error: 0 } }), 12000)
    })
  Object.assign(window, { shell: { platform: 'web', http } })
  const [{ request }, { state }] = await Promise.all([import('./request'), import('@/store/state')])
  // With a session id at hand no call for one is made, which would add an entry to `limits`.
  state.sessionId = 's'
  const ask = async (url: string) => {
    const reply = request({ url, timeout: 8000 }, false)
    await vi.advanceTimersByTimeAsync(30000)
    return await reply
  }
  expect([await ask('status'), await ask('status'), await ask('another')]).toMatchObject([
    { code: 500 },
    { error: 0 },
    { error: 0 },
  ])
  // The first try took 8000, so the second may take 16000; it is answered after 12000, which gives
  // even another address 24000.
  expect(limits).toEqual([8000, 16000, 24000])
})
