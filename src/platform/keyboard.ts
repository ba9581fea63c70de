import { shallowRef } from 'vue'

/** How much of the window's lower end the phone's keyboard covers, in px. */
export const keyboardHeight = shallowRef(0)

const viewport = window.visualViewport

function measure() {
  const covered = innerHeight - viewport!.height - viewport!.offsetTop
  keyboardHeight.value = viewport!.scale === 1 ? Math.max(0, covered) : 0
}
viewport?.addEventListener('resize', measure)
viewport?.addEventListener('scroll', measure)

/** The tap that ends the typing may be one on a button: what was corrected is to be seen before it counts. */
export function dropTap() {
  const drop = (tap: Event) => {
    tap.stopPropagation()
    tap.preventDefault()
  }
  addEventListener('click', drop, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', drop, true), 300)
}
