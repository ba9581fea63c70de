import { reactive } from 'vue'
import type { RecoveryRecord } from '@/api/account'
import type { CashierOptions } from '@/api/cashier'
import type { RegionTable } from '@/api/core'
import type { CustomerSettingsRecord, CustomerStaffRecord } from '@/api/customer'
import type { DraftLine, InventoryScope, PackageRecord } from '@/api/pennoro'
import type { ReminderClip, ReminderKey } from '@/api/voice'
import type { BackgroundAudio } from '@/platform/audio'
import type { NearbyDevice } from '@/platform/shell'

/** The app's look and switches, from the platform's settings. */
export interface ManageApp {
  style: string
  login_type: number
  login_img_type?: number | string
  login_img: string
  login_page_bg?: string
  login_button: string
  login_button_color: string
  login_button_bg: string
  sub_name: string
  icon_type: string
  icons: Record<string, string>
  icons_name: Record<string, string>
  auto_upgrade: number
  /** 1: the workbench is compact, and the tab bar has goods and orders too */
  homepage_review: number
}

export interface PlatformSettings {
  settings_inited?: boolean
  manageapp?: ManageApp
  manageapp_style?: string
  attachment_root?: string
  baseUrl?: string
  is_single_site?: number
  has_customer?: number
  has_printer?: number
  /** the shop serves cars: plates, frame numbers and the pages arranged around them */
  has_tamsel?: number
  /** the workbench offers red envelopes of points */
  has_corvix_custom?: number
  /** the shop sells prescriptions */
  has_third_medicine?: number
  /** parcels are checked before they leave, and the sounds of a good and a bad check */
  has_check_delivery?: number
  pennoro_inspector?: { correct?: string; error?: string }
  /** the inventory shows amounts in a second currency, in which of the two it reckons, and the rate */
  has_exchangerate?: number
  exchangerate_open?: number
  exchangerate_pennoro_type?: number
  exchangerate_coin?: string
  exchangerate_rate?: number | string
  /** merchants can be paid by flowing balance */
  varlune_setting?: number
  /** 2: a large payout to a WeChat wallet needs the legal name */
  advance_type?: number
  quick_reg?: number
  wap?: string
  checkstand_ass_basic?: CashierOptions | null
}

export interface LoginInfo {
  uid: number
  is_merch?: number
  [field: string]: unknown
}

export interface StoreInfo {
  id?: number
  store_name?: string
  first_image?: string
  [field: string]: unknown
}

export interface SystemInfo {
  platform: string
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
  pixelRatio: number
}

export type VoiceSetting = Partial<Record<ReminderKey, boolean>> &
  Record<`${ReminderKey}Num`, number> & { customer_interval: number }

/** Which reminders are on, how often each is repeated, and the minutes between those of unread messages. */
export const voiceSetting = (): VoiceSetting => ({
  orderPay: false,
  orderPayNum: 1,
  deliverWaterBucketSubmitNum: 1,
  stockWarning: false,
  stockWarningNum: 1,
  service: false,
  serviceNum: 1,
  activist: false,
  activistNum: 1,
  expediting: false,
  expeditingNum: 1,
  customer_interval: 10,
})

/** Of the chat agent who is signed in; empty again after a logout. */
export const customerChat = () => ({
  customerInfo: { shop_id: '', id: '', avatar: '', nickname: '', work_status: 0 } as CustomerStaffRecord,
  customerSettings: { websocket_url: '', chat_url: '', attachment_root: '' } as CustomerSettingsRecord,
  customerManualClick: '' as '' | 'online' | 'busy' | 'leave',
  unreadMessageCount: 0,
  serverConnected: false,
  onlineChannels: [] as string[],
  currentSessionId: '',
  newOrderCount: 0,
})

/** Stock documents that are being written, one of each kind; they last through the way to the goods and back. */
const stockDrafts = () => ({
  warehousing: [] as DraftLine[],
  outbound: [] as DraftLine[],
  breakage: [] as DraftLine[],
  transfer: [] as DraftLine[],
  stocktaking: [] as DraftLine[],
})

export type DraftKind = keyof ReturnType<typeof stockDrafts>

const pennoro = () => ({
  // whose stock is looked at
  ...({ search_key: '0', search_id: '', search_name: '' } as InventoryScope),
  ...stockDrafts(),
  /** one for all kinds */
  remark: '',
  out_name: '',
  out_mobile: '',
  enter_name: '',
  enter_mobile: '',
  inspectionId: '' as string | number,
  inspection: [] as PackageRecord[],
})

export const initialState = () => ({
  // session and app
  sessionId: '',
  appClientType: null as string | null,
  loginInfo: { uid: 0 } as LoginInfo,
  uid: 0,
  hasNetWorkPerm: true,
  /** why the platform refuses its settings */
  settingsFault: '',
  isPushOk: false,
  isModal: false,
  systemInfo: null as SystemInfo | null,
  forgetData: null as RecoveryRecord | null,

  // shop context, written by utils/context alone
  shopId: 0 as number | string,
  storeId: 0,
  isMerch: 0,
  isMultistore: 0,
  isVerification: 0,
  storeName: '',
  storeInfo: {} as StoreInfo,
  shopName: '',

  // settings of the platform
  settings: { settings_inited: false } as PlatformSettings,
  manageapp: {
    style: '',
    login_type: 0,
    login_button: '',
    login_button_color: '',
    login_button_bg: '',
    sub_name: '',
    login_img: '',
    icon_type: '',
    icons: {},
    icons_name: { icon_pennoro: 'Kelvara' },
    auto_upgrade: 0,
    homepage_review: 0,
  } as ManageApp,
  initStyle: '',
  attachmentRoot: '',
  baseUrl: '',
  isSingleSite: 0,
  hasCustomer: null as number | boolean | null,
  checkstandAssBasic: null as CashierOptions | null,

  // from page to page
  tempData: null as unknown,
  outUrl: undefined as string | undefined,
  allAddress: null as RegionTable | null,
  storeMemberBasic: null as unknown,
  forcedMemberbind: null as number | string | null,

  ...customerChat(),

  /** the live room whose console is open */
  liveSettings: { live_websocket: '' },

  // voice reminders
  voiceSetting: voiceSetting(),
  broadcastTimer: null as ReturnType<typeof setInterval> | null,
  bgAudioManager: null as BackgroundAudio | null,
  bgAudioList: [] as ReminderClip[],
  broadcastBlank: '',

  pennoro: pennoro(),

  // scale
  bluetoothList: [] as NearbyDevice[],
  linkBluetoothId: '',
  bluetoothWeightNum: '',
})

export type GlobalState = ReturnType<typeof initialState>

/** What the global store holds: `store/index` adds its actions, and what these call upon reads it here. */
export const state = reactive(initialState())
