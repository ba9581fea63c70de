import { computed, inject, onScopeDispose, shallowReactive, watch } from 'vue'
import { dialogAbove, notice } from '@/platform/feedback'
import { pageKey, topPage } from '@/platform/pages'
import type { Page } from '@/platform/pages'
import { getGlobalStore } from '@/store'

/** In the order of opening. Those of a page below another one wait with it. */
const covers = shallowReactive<{ page?: Page }[]>([])
const topCover = computed(() => covers.findLast(({ page }) => !page || page === topPage.value))
watch(topCover, cover => getGlobalStore().setModal(!!cover), { flush: 'sync' })

/** Whether something lies over the page on screen. What opens by itself waits until nothing does. */
export const isCovered = () => !!topCover.value || dialogAbove.value || notice.value?.mask === 'action'

/**
 * What lies over its page: while it is there the page stands still, and neither a key nor a screen reader reaches what
 * it covers. (`aria-modal` would silence the toasts as well.) Answers whether another one lies above it.
 */
export function useCover(shown: () => boolean) {
  const own = { page: inject(pageKey, undefined) }

  function hold(on: boolean) {
    const at = covers.indexOf(own)
    if (on && at < 0) covers.push(own)
    else if (!on && at >= 0) covers.splice(at, 1)
  }

  watch(shown, hold, { immediate: true })
  onScopeDispose(() => hold(false))
  return computed(() => covers.includes(own) && topCover.value !== own)
}
