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
