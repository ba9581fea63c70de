import { get, listed } from './endpoint'
import type { Of, Paging, Rows } from './endpoint'

export interface MessageRecord {
  id: number
  title: string
  body: string
  create_time: string
  read: number
}

/** What a message is about: an order, an item of goods, a chat, or nothing that can be opened. */
export interface MessageSubject {
  type?: string
  goods_id?: number | string
  order_id?: number | string
  session_id?: number | string
}

export interface MessageDetail {
  title: string
  create_time: string
  /** HTML */
  body: string
  data: MessageSubject
}

export const messageGetList = get<Rows<MessageRecord>, Paging>('/shop/apps/manageapp/manage/message/list', listed)
export const messageGetDetail = get<MessageDetail, Of>('/shop/apps/manageapp/manage/message/detail')
export const messageClear = get('/shop/apps/manageapp/manage/message/clear')
