import { useBackClose } from './useBackClose'
import { useCover } from './useCover'

/** What slides over its page, and is closed by the back key. Answers whether another one lies above it. */
export function useSheet(shown: () => boolean, close: () => void) {
  useBackClose(shown, close)
  return useCover(shown)
}
