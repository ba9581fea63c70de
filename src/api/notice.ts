/*
 * Requests the shop's notices, either as a paged list typed without the HTML content or singly
 * with it.
 */
import { get, listed } from './endpoint'
import type { Of, Paging, Rows } from './endpoint'

export interface NoticeRecord {
  id: number
  /** 1 stands above the others */
  is_top: number
  title: string
  description: string
  create_time: string
  thumb: string
}

export interface Notice extends NoticeRecord {
  /** HTML */
  content: string
}

export const noticeGetList = get<Rows<NoticeRecord>, Paging>('/shop/manage/site/notice/list', listed)
/**
 * The notice sits under `data` in the reply, the same key that `about` names.
 */
export const noticeGetDetail = get<{ data: Notice }, Of>('/shop/manage/site/notice/get', { about: 'data' })
