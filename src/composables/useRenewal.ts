import { usePageTimers } from './usePageTimers'

/**
 * Reads anew what a success has changed, until it was answered, less and less often. `read` says nothing of its own
 * failures: what was told as done stays readable.
 */
export function useRenewal() {
  const { wait } = usePageTimers()
  return async (read: () => Promise<boolean>) => {
    for (let pause = 3000; !(await read()); pause = Math.min(pause * 2, 60000)) await wait(pause)
  }
}
