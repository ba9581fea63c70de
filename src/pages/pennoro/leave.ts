import { addOverlay } from '@/platform/overlays'
import { navigateBack, topPage, usePage } from '@/platform/pages'
import { showModal } from '@/utils/feedback'
import { onScopeDispose } from 'vue'

/** Whoever goes back from a page is asked once while something would be lost. */
export function useLeaveQuestion(loses: () => string | false) {
  const page = usePage()
  let asking = false

  async function ask() {
    const content = loses()
    if (asking || !content) return
    asking = true
    const { confirm } = await showModal({ title: '提示', content, confirmText: '离开', cancelText: '继续填写' })
    asking = false
    if (confirm && topPage.value === page) await navigateBack()
  }
  onScopeDispose(addOverlay(ask, () => topPage.value === page && !!loses()))
}
