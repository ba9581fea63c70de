import { onScopeDispose } from 'vue'

/**
 * Gives a function that notes a change of the page's record. The list below is told once the page goes, so that people
 * find there what they have just done.
 */
export function useChangeNote(tell: () => void) {
  let changed = false
  onScopeDispose(() => changed && tell())
  return () => {
    changed = true
  }
}
