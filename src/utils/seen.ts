import type { Reply, Success } from '@/api/endpoint'
import { failureText, showToast } from './feedback'
import { readQuietly } from './outcome'

/** A record just before something is sent. Without it nothing leaves, and its text says why. */
export async function readAnew<R>(read: () => Promise<Reply<R>>, timeout?: number): Promise<Reply<R>> {
  const reply = await readQuietly(read, timeout)
  if (reply.error === 0) return reply
  showToast(failureText(reply))
  return { error: 1 }
}

/**
 * Sends what the person has seen, and nothing else. `moved` compares a reading made just before with the page. Where
 * they differ it shows the new state and says what has moved: nothing leaves, and another tap sends what is shown then.
 * A reading that is long has its own `timeout`, in ms.
 */
export async function asSeen<R, T>(
  read: () => Promise<Reply<R>>,
  moved: (now: Success<R>) => string | false | undefined,
  send: () => Promise<Reply<T>>,
  timeout?: number,
): Promise<Reply<T>> {
  const now = await readAnew(read, timeout)
  if (now.error !== 0) return now
  const text = moved(now)
  if (!text) return send()
  showToast(text)
  return { error: 1 }
}
