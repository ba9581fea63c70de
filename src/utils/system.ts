import { computed } from 'vue'
import { onResize } from '@/platform/app'
import { shell } from '@/platform/shell'
import { getGlobalStore } from '@/store'

/** Sizes of the window and the platform's name, kept in step with the window. */
export function useSystemInfo() {
  const store = getGlobalStore()
  if (!store.systemInfo) {
    const read = () =>
      store.systemInfoUpdate({
        platform: shell.platform,
        windowWidth: Math.min(innerWidth, 540),
        windowHeight: innerHeight,
        statusBarHeight: shell.statusBarHeight,
        pixelRatio: devicePixelRatio,
      })
    read()
    onResize(read)
  }
  return { systemInfo: computed(() => store.systemInfo!) }
}
