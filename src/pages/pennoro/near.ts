import { onBeforeUnmount, onMounted, ref } from 'vue'
import type { Ref } from 'vue'

/** Documents have hundreds of lines: each is drawn when it first comes near the screen. */
export function useNear(element: Readonly<Ref<HTMLElement | null>>): Ref<boolean> {
  const near = ref(false)
  let watcher: IntersectionObserver | undefined
  onMounted(() => {
    watcher = new IntersectionObserver(
      changes => {
        if (!changes.some(change => change.isIntersecting)) return
        near.value = true
        watcher!.disconnect()
      },
      { root: element.value!.closest('[data-scroller]'), rootMargin: `${innerHeight}px 0px` },
    )
    watcher.observe(element.value!)
  })
  onBeforeUnmount(() => watcher?.disconnect())
  return near
}
