import { get, post } from './endpoint'
import type { Of } from './endpoint'
import type { SendableCoupon } from './member'

export { memberSendCouponList as customerGetCoupons, sendCoupon as customerSendCoupon } from './member'

type Id = number | string
/** The server writes flags as numbers or texts. */
type Flag = number | string

export const workStatus = { offline: 0, online: 1, busy: 2 } as const
export type WorkStatus = (typeof workStatus)[keyof typeof workStatus]

/** Which side a message comes from. */
export const chatSide = { staff: 1, member: 2 } as const

/** A staff member as an agent of the customer-service chat. */
export interface CustomerStaffRecord {
  /** of the agent, not of the user */
  id: Id
  shop_id: Id
  avatar: string
  nickname: string
  work_status: number
  /** the status that the agent chose last */
  manual_work_status?: number
  /** how many sessions the agent takes at once */
  access?: Id
  /** the agent's own QR code */
  qrcode?: string
  image_width?: number
  image_height?: number
  unread_message_count?: number
  [field: string]: unknown
}

export interface CustomerSettingsRecord {
  websocket_url: string
  chat_url: string
  /** what turns a stored path into an address */
  attachment_root: string
  /** who speaks in automatic answers */
  shop?: { name?: string; logo?: string }
  system?: SystemSettings
  [field: string]: unknown
}

export interface SystemSettings {
  /** the desk shows reminders of new orders */
  order_notice?: Flag
  /** 0: nobody is told that the other one types */
  input_status?: Flag
  receive_wechat?: Flag
  [field: string]: unknown
}

/** How waiting members are handed out. */
export interface AssignSettings {
  choose?: Flag
  /** 1 evenly, 0 to whoever has the most room */
  rule?: Flag
  priority?: Flag
  /** 1 the newest first, 0 who has waited longest */
  queue?: Flag
  not_bind_customer?: Flag
  [field: string]: unknown
}

export interface CustomerChat {
  customer: CustomerStaffRecord
  settings?: CustomerSettingsRecord
  /** on which the agent is online */
  channels: string[]
  /** the agent's user id */
  uid: number
}

export interface ChatGoods {
  id?: Id
  title?: string
  thumb?: string
  /** whole yuan, and the decimals */
  price1?: Id
  price2?: Id
  merch?: { name?: string } | null
}

export interface ChatOrder extends ChatGoods {
  order_no?: string
  /** -1 cancelled */
  status?: Id
  status_text?: string
}

export interface ChatCoupon extends SendableCoupon {
  /** above 0: valid for some days after it was received */
  expiry_fixed_time?: Id
  expire_text?: { from?: string; to?: string }
}

export interface ChatContent {
  text?: string
  image?: string
  image_width?: number
  image_height?: number
  voice?: string
  duration?: number
  goods?: ChatGoods
  order?: ChatOrder
  coupon?: ChatCoupon
  /** a notice beside the message */
  tip_message?: string
  [field: string]: unknown
}

export type ChatKind = 'text' | 'image' | 'voice' | 'goods' | 'order' | 'coupon'

export interface ChatMessage {
  id: string
  session_id: string
  msg_type: string
  from_user?: Id
  to_user?: Id
  client_type?: number
  client_session_id?: string
  /** unix seconds */
  create_time?: number
  nickname?: string
  avatar?: string
  /** "wechat_message" came through the WeChat official account */
  from?: string
  channel?: string
  is_robot?: Flag
  /** what the lists show of a kind that the app doesn't know */
  message?: string
  body: ChatContent
}

export interface ChatSession {
  id: string
  member_id: Id
  nickname: string
  avatar?: string
  /** where the member came from, as the code of a channel badge */
  channel?: string
  from?: string
  /** unread messages */
  count: number
  /** the last message, in short */
  message: string
  /** unix seconds of the first message that waits for an answer, or empty */
  last_time?: number | ''
  last_message_time?: number
  /** how long the member has been waiting, as text */
  list_time?: string
  is_online?: Flag
  is_end?: Flag
  is_timeout_remind?: Flag
  list?: ChatMessage[]
}

/** A member who waits for an agent. */
export interface QueuedSession {
  id: string
  avatar?: string
  channel?: string
  member_nickname: string
  list_time?: string
  message?: string
  count?: number
}

export interface NewOrderReminder {
  id: Id
  order_no: string
  create_time: string
  goods_thumb: string
  goods_title: string
  goods_count: Id
  pay_price: string
  merch?: { name: string } | null
}

export interface OrderAccess {
  id?: Id
  order_no?: string
  goods_info?: { thumb?: string; title?: string; price?: Id }[]
}

/** Where a member came from, and with what in mind. */
export interface SessionAccessInfo {
  start_time?: string
  channel_text?: string
  from_text?: string
  merch?: { name?: string } | null
  /** "goods", "order" or something else */
  from?: string
  from_data?: (ChatGoods & { order?: OrderAccess }) | null
}

export interface MemberCard {
  id?: Id
  avatar?: string
  nickname?: string
  mobile?: string
  level_name?: string
}

/** An agent who could take a session over. */
export interface OnlineAgent {
  uid: Id
  nickname: string
  avatar?: string
  work_status: number
  /** sessions being served */
  chat_online: number
  access: number
}

/** A merchant of the mall, whose agents can take a session over. */
export interface ChatMerchant {
  shop_id: Id
  name: string
  logo?: string
  desc?: string
}

/** What the agent can do about a session that has ended. */
export const chatStatus = { none: 0, mine: 1, other: 2, ended: 3 } as const

type OfMember = { member_id: Id }

const customer = '/shop/apps/customer/customer/'
const manage = '/shop/apps/customer/manage/'

/** ms for an answer to a question that is asked again anyway */
const timeout = 10000

/** `error` 0 says that the shop runs the customer-service chat. */
export const hasCustomer = get('/shop/manage/dashboard/has-customer', { timeout })
export const customerInit = get<CustomerChat>(`${customer}init`, { toast: false, timeout, about: 'customer' })
export const customerGetOneSession = get<{ session: ChatSession }, Of>(`${customer}get-one-session`, {
  timeout,
  about: 'session',
})
export const customerGetSettings = get<{ settings: CustomerSettingsRecord & { assign?: AssignSettings } }>(
  `${customer}get-settings`,
  { timeout, about: 'settings' },
)
export const customerGetMessages = get<
  { list: ChatMessage[]; last_id: string; pageSize: number },
  { session_id: Id; last_id: string; is_history: 0 | 1 }
>(`${customer}get-messages`, { timeout, lists: ['list'] })
export const customerGetSessions = get<{ sessions: ChatSession[] }>(`${customer}get-sessions`, {
  timeout,
  lists: ['sessions'],
})
export const customerGetHistorySessions = get<{ sessions: ChatSession[] }>(`${customer}get-history-sessions`, {
  timeout,
  lists: ['sessions'],
})
export const customerGetQueueSessions = get<{ sessions: QueuedSession[] }>(`${customer}get-queue-sessions`, {
  lists: ['sessions'],
})
export const customerSearchSessions = post<{ sessions: ChatSession[] }, { keywords: string }>(
  `${customer}search-sessions`,
  { lists: ['sessions'] },
)
export const customerGetMemberStatus = get<{ chat_status: number; chat_customer?: string }, OfMember>(
  `${customer}get-member-status`,
)
export const customerSendWechatMessage = post<object, { message_id: Id; text?: string }>(
  `${customer}send-wechat-message`,
)
export const customerGetOnlineChannels = get<{ channels: string[] }>(`${customer}get-online-channels`, {
  timeout,
  lists: ['channels'],
})

export const customerSetAssignSettings = post<object, AssignSettings>(`${manage}settings/assign/set`)
export const customerSetSystemSettings = post<object, SystemSettings>(`${manage}settings/system/set`)
export const customerGetNewOrderList = get<
  { list: NewOrderReminder[]; count: number },
  { page_size: number; last_order_id: Id }
>(`${manage}order/list`, {
  lists: ['list'],
})
export const customerClearNewOrderList = post(`${manage}order/clear`)
export const customerGetMemberAccess = get<SessionAccessInfo, OfMember & { session_id: Id }>(
  `${manage}session/member/get-access`,
)
export const customerGetMemberInfo = get<{ basic: MemberCard }, OfMember>(`${manage}session/member/get-info`)
export const customerGetList = get<
  { list: OnlineAgent[]; merch_list?: ChatMerchant[] },
  { only_online: 1; shop_id: Id }
>(`${manage}customer/list`, {
  lists: ['list'],
})
