import { insistent } from '@/utils/insistent'
import type { Patience } from '@/utils/insistent'
import { usePageTimers } from './usePageTimers'

/** A reading of a page that is repeated until it was answered or the page closes. */
export const useInsistent = (read: () => Promise<boolean>, patience?: Patience) =>
  insistent(read, usePageTimers().wait, patience)
