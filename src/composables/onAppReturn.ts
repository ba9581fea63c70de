import { onAppShow } from '@/platform/app'
import { topPage, usePage } from '@/platform/pages'

/** The app comes back from the background while this page is on screen. */
export function onAppReturn(run: () => void) {
  const page = usePage()
  onAppShow(() => topPage.value === page && run())
}
