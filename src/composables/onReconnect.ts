import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { topPage, usePage } from '@/platform/pages'

/** The device is online again while this page is on screen. */
export function onReconnect(run: () => void) {
  const page = usePage()
  onScopeDispose(onNetworkChange(connected => connected && topPage.value === page && run()))
}
