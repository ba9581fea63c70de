import { getSettings } from '@/api/core'
import { isLost } from '@/api/endpoint'
import { pause } from '@/utils'
import { insistent } from '@/utils/insistent'
import { ApiStatus } from '@/utils/request'
import { state } from './state'
import type { SystemInfo } from './state'

export const defaultStyle = '#1F6DED'

/** Without them the cashier lacks buttons and purchases their currency: they are asked for until there is an answer. */
const askSettings = insistent(
  async () => {
    const reply = await getSettings()
    // another shop or store was entered meanwhile, which may have settings of its own
    if (reply.error === ApiStatus.LEFT) return false
    state.hasNetWorkPerm = reply.error === 0
    state.settingsFault = reply.error ? (reply.message ?? '') : ''
    if (reply.error !== 0) return !isLost(reply)
    const settings = { ...reply.settings, settings_inited: true }
    Object.assign(state, {
      settings,
      checkstandAssBasic: settings.checkstand_ass_basic ?? null,
      isSingleSite: settings.is_single_site ?? 0,
      attachmentRoot: settings.attachment_root ?? '',
      baseUrl: settings.baseUrl ?? '',
      // what the open shop has said of itself holds
      hasCustomer: state.hasCustomer ?? settings.has_customer ?? null,
      manageapp: settings.manageapp ?? state.manageapp,
    })
    state.initStyle = state.manageapp.style || settings.manageapp_style || defaultStyle
    return true
  },
  pause,
  { pause: 1000, longest: 10000, quiet: true },
)

const actions = {
  setModal(open: boolean) {
    state.isModal = open
  },
  systemInfoUpdate(info: SystemInfo | null = null) {
    state.systemInfo = info
  },
  /**
   * Loads the platform's settings once; `settings_inited` false asks for them anew. It ends with the platform's answer,
   * or answers false when a later call goes on asking.
   */
  async getSettings(): Promise<boolean> {
    return !!state.settings.settings_inited || askSettings()
  },
}

const store = Object.assign(state, actions)

/** The one global store, for pages and widgets. */
export function useGlobalStore() {
  return store
}

/** The same store, for plain functions too. */
export function getGlobalStore() {
  return store
}
