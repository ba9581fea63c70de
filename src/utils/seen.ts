import type { Reply, Success } from '@/api/endpoint'
import { pause } from '.'
import { failureText, showToast } from './feedback'
import { inManner } from './request'

/**
 * A record just before something is sent. Without it nothing leaves, and its text says why. It may take as long as the
 * change itself: whoever doesn't want to wait can stop it.
 */
export async function readAnew<R>(read: () => Promise<Reply<R>>): Promise<Reply<R>> {
  const reply = await inManner({ quiet: true }, read)
  if (reply.error === 0) return reply
  const message = failureText(reply)
  showToast(message)
  return { error: 1, message }
}

/**
 * Sends what the person has seen, and nothing else. `moved` compares a reading made just before with the page. Where
 * they differ it shows the new state and says what has moved: nothing leaves, and another tap sends what is shown then.
 */
export async function asSeen<R, T>(
  read: () => Promise<Reply<R>>,
  moved: (now: Success<R>) => string | false | undefined,
  send: () => Promise<Reply<T>>,
): Promise<Reply<T>> {
  const now = await readAnew(read)
  if (now.error !== 0) return now
  const message = moved(now)
  if (!message) return send()
  showToast(message)
  // the second of two quick taps would send what nobody has read
  await pause(400)
  return { error: 1, message }
}
