import { useInsistent } from './useInsistent'

/** Reads anew what a success has changed, less and less often, and quietly: what was told as done stays readable. */
export const useRenewal = (read: () => Promise<boolean>) =>
  useInsistent(read, { pause: 3000, longest: 60000, quiet: true })
