import { extract, isLost } from '@/api/endpoint'
import type { Reply, Success } from '@/api/endpoint'
import { closeNotice, cover } from '@/platform/feedback'
import { givenUp } from '@/platform/http'
import { pause } from '.'
import { showModal, showToast } from './feedback'
import { sameId } from './flags'
import { ApiStatus, inManner, sessionEnded, transportFailure } from './request'

/** What a look tells of a change whose answer was lost. */
export type Found<T> =
  | { is: 'made'; reply: Success<T> }
  | { is: 'missing' | 'unknown'; message?: undefined }
  | { is: 'unclear'; message?: string }

const outcomes = { made: '已经成功', missing: '没有成功', unclear: '可能已经成功', unknown: '还不知道是否成功' }
export const outcomeOf = (label: string, { is }: Pick<Found<unknown>, 'is'>) => label + outcomes[is]

/** Also when nobody works any more where the question was asked. */
export const isUnanswered = (reply: Reply<unknown>) => isLost(reply) || reply.error === ApiStatus.LEFT

/** The platform has answered, and didn't do it. */
export const isRefused = (reply: Reply<unknown>) => reply.error !== 0 && !isUnanswered(reply)

/** A reading that waits for nobody: a question that is repeated must not hold the line. */
export async function readQuietly<T>(look: () => Promise<Reply<T>>): Promise<Reply<T>> {
  let timer: ReturnType<typeof setTimeout> | undefined
  // one that makes several calls has an end too
  const late = new Promise<Reply<T>>(resolve => {
    timer = setTimeout(() => resolve(transportFailure(new Error('timeout'))), 60000)
  })
  const answer = await Promise.race([inManner({ quiet: true, timeout: 8000 }, look), late])
  clearTimeout(timer)
  return answer
}

/** Pauses between the looks for what a lost call has done: a slow server may still be at work. */
const pauses = [0, 1000, 1500, 2500, 5000]

/** Looks until something is found, or nothing for as long as a slow server may take. */
export async function search<T>(look: () => Promise<Found<T>>): Promise<Found<T>> {
  let unanswered = 0
  for (const ms of pauses) {
    await pause(ms)
    const found = await look()
    unanswered = found.is === 'unknown' ? unanswered + 1 : 0
    if (unanswered > 1 || found.is === 'made' || found.is === 'unclear') return found
  }
  return { is: unanswered ? 'unknown' : 'missing' }
}

/** With the session ends all that was waited for in it: nobody goes on with it on the sign-in page, or for the next person. */
async function unlessEnded<T>(step: Promise<T>): Promise<T> {
  let hasEnded = false
  const stopListening = sessionEnded.once(() => (hasEnded = true))
  const answer = await step
  stopListening()
  return hasEnded ? new Promise<never>(() => {}) : answer
}

/** Covers the page until it is known what became of a change, or nobody waits for it any more. */
export async function findOut<T>(label: string, find: () => Promise<Found<T>>): Promise<Found<T>> {
  let givesUp = false
  let stopListening = () => {}
  const stopped = new Promise<Found<T>>(resolve => {
    stopListening = givenUp.once(() => {
      givesUp = true
      resolve({ is: 'unknown' })
    })
  })
  closeNotice()
  // whoever waits here has waited for the answer before
  const end = cover('正在查询结果...', 2000)
  const found = await unlessEnded(Promise.race([find(), stopped]))
  end()
  stopListening()
  if (givesUp) showToast(`还不知道${label}是否成功，有结果后会告诉您`)
  if (found.is !== 'unknown' || givesUp) return found
  const content = `网络中断，还不知道${label}是否成功。`
  const asked = showModal({ title: '提示', content, confirmText: '查询结果', cancelText: '稍后' })
  const { confirm } = await unlessEnded(asked)
  return confirm ? findOut(label, find) : found
}

/** Asks now and then for what nobody waits for, until it is settled; first after `first` ms. */
export async function followUp(settle: () => Promise<boolean>, first = 3000) {
  for (let round = 0; round < 60; round++) {
    await pause(round ? (round < 10 ? 3000 : 12000) : first)
    if (await settle()) return
  }
}

/** Tells that a change did not count, or that nobody can tell. */
export function lostText(label: string, found: Found<unknown>) {
  const told = found.is === 'missing' ? '没有成功' : '可能已经成功，请先查看记录'
  return `网络中断，${label}${told}。${found.is === 'unclear' ? (found.message ?? '') : ''}`
}
export const tellLost = (label: string, found: Found<unknown>) =>
  showModal({ title: '提示', content: lostText(label, found), showCancel: false })

/**
 * Whether a record is still there. A refused look alone proves nothing, since a busy server refuses too: the list, in
 * which it is searched for by name, has to be without it.
 */
export async function seek(
  id: unknown,
  look: () => Promise<Reply<object>>,
  list: () => Promise<Reply<{ list: { id?: unknown }[] }>>,
): Promise<Reply<{ exists: boolean }>> {
  const reply = await look()
  if (reply.error === 0) return { error: 0, exists: true }
  if (isUnanswered(reply)) return reply
  return extract(list(), ({ list: rows }) => ({ exists: rows.some(row => sameId(row.id, id)) }))
}
