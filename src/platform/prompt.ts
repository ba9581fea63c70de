import { shallowRef } from 'vue'
import { addOverlay } from './overlays'

/** A view that covers the app until it answers, or is left without an answer. */
export function createPrompt<T>() {
  /** set while the view is open */
  const answer = shallowRef<(value?: T) => void>()

  const ask = () =>
    new Promise<T | undefined>(resolve => {
      const close = (value?: T) => {
        removeOverlay()
        answer.value = undefined
        resolve(value)
      }
      const removeOverlay = addOverlay(close)
      answer.value = close
    })

  return { answer, ask }
}
