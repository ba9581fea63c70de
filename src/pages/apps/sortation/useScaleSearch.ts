import { ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import { bluetooth } from '@/platform/bluetooth'
import { getGlobalStore } from '@/store'

/** How long a scale is looked for, in ms. */
const patience = 10000

/** Scales that didn't answer when they were to be linked by themselves: nobody waits for them again in this run. */
export const silentScales = new Set<string>()

/** Looks for scales nearby; what is found is told by `bluetoothListChange`. */
export function useScaleSearch() {
  const { after } = usePageTimers()
  const searching = ref(false)
  let stopTimer = () => {}
  let searches = 0
  /** false: the page was left, maybe before its search had begun */
  let wanted = false

  async function stop() {
    searches++
    wanted = false
    stopTimer()
    await bluetooth?.stop().catch(() => {})
    searching.value = false
  }

  /** Answers whether the search has begun; `only` one device is looked for without asking anybody. */
  async function start(only?: string): Promise<boolean> {
    const mine = ++searches
    wanted = true
    stopTimer()
    const begun = await bluetooth?.discover(only).catch(() => undefined)
    if (!begun) return false
    if (mine !== searches) {
      if (!wanted) void bluetooth?.stop().catch(() => {})
      return false
    }
    getGlobalStore().bluetoothList = []
    searching.value = true
    const end = () => mine === searches && void stop()
    stopTimer = after(patience, end)
    void begun.ended?.then(end)
    return true
  }

  return { searching, start, stop }
}
