import { onBeforeUnmount, onMounted, ref } from 'vue'

/** px that the finger has to go, of which the indicator follows half */
const enough = 120

/**
 * Pulling a list down from its top. `pulled` tells how far, from 0 to 1; at 1 letting go runs `run`, and `busy` holds
 * until that has ended.
 */
export function usePull(scrollerOf: () => Element | null | undefined, run: () => Promise<unknown>) {
  const pulled = ref(0)
  const busy = ref(false)
  let start: Touch | undefined
  let scroller: Element | null | undefined

  function begin({ touches }: TouchEvent) {
    start = touches.length === 1 && !busy.value && scroller!.scrollTop <= 0 ? touches[0] : undefined
  }

  function move({ touches }: TouchEvent) {
    if (!start) return
    const down = touches[0]!.clientY - start.clientY
    const aside = Math.abs(touches[0]!.clientX - start.clientX)
    // a finger that goes up or sideways first wants something else
    if (scroller!.scrollTop > 0 || (!pulled.value && (down < 0 || aside > down))) start = undefined
    pulled.value = start ? Math.min(Math.max(down / enough, 0), 1) : 0
  }

  async function end(event: TouchEvent) {
    const full = event.type === 'touchend' && pulled.value === 1
    start = undefined
    pulled.value = 0
    if (!full) return
    busy.value = true
    await run()
    busy.value = false
  }

  const listeners = { touchstart: begin, touchmove: move, touchend: end, touchcancel: end }
  const each = (call: 'addEventListener' | 'removeEventListener') =>
    Object.entries(listeners).forEach(([name, listener]) =>
      scroller?.[call](name, listener as EventListener, { passive: true }),
    )
  onMounted(() => {
    scroller = scrollerOf()
    each('addEventListener')
  })
  onBeforeUnmount(() => each('removeEventListener'))
  return { pulled, busy }
}
