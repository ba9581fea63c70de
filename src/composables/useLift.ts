import { computed, onScopeDispose, ref, watch } from 'vue'
import { keyboardHeight, leastHeight } from '@/platform/keyboard'

/**
 * Lifts a sheet above the phone's keyboard while one of its fields has the focus, and keeps that field in sight. It
 * sinks a moment later, so that the tap that took the focus away still meets what it was meant for.
 */
export function useLift() {
  const raised = ref(false)
  const lift = computed(() => (raised.value ? Math.max(leastHeight, keyboardHeight.value) : 0))
  let timer: ReturnType<typeof setTimeout> | undefined

  function showField() {
    clearTimeout(timer)
    timer = setTimeout(() => document.activeElement?.scrollIntoView({ block: 'nearest' }), 250)
  }

  /** As a listener of a whole form it leaves the sheet in its place for all that isn't typed. */
  function raise(event?: Event) {
    if (event?.target instanceof Element && !event.target.matches('input, textarea')) return
    raised.value = true
    showField()
  }

  function lower() {
    clearTimeout(timer)
    timer = setTimeout(() => (raised.value = false), 150)
  }

  // the keyboard comes after the focus, and may grow while it is open
  watch(lift, height => height && showField())
  onScopeDispose(() => clearTimeout(timer))
  return { lift, raise, lower }
}
