import { reactive } from 'vue'
import { getSettings } from '@/api/core'
import { initialState } from './state'
import type { SystemInfo } from './state'
import { voiceActions } from './voice'

export const defaultStyle = '#1F6DED'

const state = reactive(initialState())

const actions = {
  setModal(open: boolean) {
    state.isModal = open
  },
  systemInfoUpdate(info: SystemInfo | null = null) {
    state.systemInfo = info
  },
  /** Loads the platform's settings once; `settings_inited` false asks for them anew. */
  async getSettings() {
    if (state.settings.settings_inited) return
    const reply = await getSettings()
    state.hasNetWorkPerm = reply.error === 0
    if (reply.error !== 0) return
    const settings = { ...reply.settings, settings_inited: true }
    Object.assign(state, {
      settings,
      checkstandAssBasic: settings.checkstand_ass_basic ?? null,
      isSingleSite: settings.is_single_site ?? 0,
      attachmentRoot: settings.attachment_root ?? '',
      baseUrl: settings.baseUrl ?? '',
      hasCustomer: settings.has_customer ?? null,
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
