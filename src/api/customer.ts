import { get } from './endpoint'

/** A staff member as an agent of the customer-service chat. */
export interface CustomerStaff {
  id: number | string
  shop_id: number | string
  avatar: string
  nickname: string
  /** 0 offline, 1 online, 2 busy */
  work_status: number
  /** the status that the agent chose last */
  manual_work_status?: number
  unread_message_count?: number
  [field: string]: unknown
}

export interface CustomerSettings {
  websocket_url: string
  chat_url: string
  /** what turns a stored path into an address */
  attachment_root: string
  [field: string]: unknown
}

export interface CustomerChat {
  customer: CustomerStaff
  settings?: CustomerSettings
  /** on which the agent is online */
  channels: string[]
  /** the agent's user id */
  uid: number
}

/** `error` 0 says that the shop runs the customer-service chat. */
export const hasCustomer = get('/shop/manage/dashboard/has-customer')
export const customerInit = get<CustomerChat>('/shop/apps/customer/customer/init', { toast: false, about: 'customer' })
