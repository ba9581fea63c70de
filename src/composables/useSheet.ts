import { inject, onScopeDispose, watch } from 'vue'
import { pageKey, topPage } from '@/platform/pages'
import { getGlobalStore } from '@/store'
import { useBackClose } from './useBackClose'

/** The sheets that are open on the page on top. */
let open = 0

/**
 * What slides over its page: the back key closes it, and the page below stands still until the last one has closed.
 * A page above has none of that.
 */
export function useSheet(shown: () => boolean, close: () => void) {
  const page = inject(pageKey, undefined)
  let holds = false

  function hold(on: boolean) {
    if (on === holds) return
    holds = on
    open += on ? 1 : -1
    getGlobalStore().setModal(open > 0)
  }

  useBackClose(shown, close)
  watch(() => shown() && (!page || topPage.value === page), hold, { immediate: true })
  onScopeDispose(() => hold(false))
}
