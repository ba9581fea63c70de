/**
 * Makes a queue: each step begins when the one before has ended, whatever became of that. With a limit in ms, one that
 * has not ended in time holds nobody up.
 */
export function turns(usual?: number) {
  let last: Promise<unknown> = Promise.resolve()
  return <T>(step: () => Promise<T> | T, ms = usual): Promise<T> => {
    const limit = () => new Promise<never>((_, reject) => setTimeout(reject, ms, new Error('timeout')))
    const turn = last.then(() => (ms ? Promise.race([step(), limit()]) : step()))
    last = turn.catch(() => {})
    return turn
  }
}
