import { onScopeDispose, ref } from 'vue'

/**
 * Lifts a sheet above the phone's keyboard while one of its fields has the focus, and keeps that field in sight. It
 * sinks a moment later, so that the tap that took the focus away still meets what it was meant for.
 */
export function useLift(height = 300) {
  const lift = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined

  /** As a listener of a whole form it leaves the sheet in its place for all that isn't typed. */
  function raise(event?: Event) {
    if (event?.target instanceof Element && !event.target.matches('input, textarea')) return
    clearTimeout(timer)
    lift.value = height
    timer = setTimeout(() => document.activeElement?.scrollIntoView({ block: 'nearest' }), 250)
  }

  function lower() {
    clearTimeout(timer)
    timer = setTimeout(() => (lift.value = 0), 150)
  }

  onScopeDispose(() => clearTimeout(timer))
  return { lift, raise, lower }
}
