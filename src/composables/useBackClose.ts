import { inject, onScopeDispose, watch } from 'vue'
import { addOverlay } from '@/platform/overlays'
import { pageKey, topPage } from '@/platform/pages'

/** The back key closes what a page shows above itself before it leaves the page. */
export function useBackClose(shown: () => boolean, close: () => void) {
  const page = inject(pageKey, undefined)
  let remove = () => {}
  watch(
    shown,
    on => {
      remove()
      remove = on ? addOverlay(close, () => !page || topPage.value === page) : () => {}
    },
    { immediate: true },
  )
  onScopeDispose(() => remove())
}
