import { getSettings } from '@/api/core'
import { ApiStatus } from '@/utils/request'
import { state } from './state'
import type { SystemInfo } from './state'
import { voiceActions } from './voice'

export const defaultStyle = '#1F6DED'

const actions = {
  setModal(open: boolean) {
    state.isModal = open
  },
  systemInfoUpdate(info: SystemInfo | null = null) {
    state.systemInfo = info
  },
  /** Loads the platform's settings once; `settings_inited` false asks for them anew. */
  async getSettings(): Promise<void> {
    if (state.settings.settings_inited) return
    const reply = await getSettings()
    // another shop or store was entered meanwhile, which may have settings of its own
    if (reply.error === ApiStatus.LEFT) return actions.getSettings()
    state.hasNetWorkPerm = reply.error === 0
    if (reply.error !== 0) return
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
  },
}

const store = Object.assign(state, actions, voiceActions(state))

/** The one global store, for pages and widgets. */
export function useGlobalStore() {
  return store
}

/** The same store for code outside of components. */
export function getGlobalStore() {
  return store
}
