import { adds, get, post } from './endpoint'
import type { Paging, Rows, Scalar } from './endpoint'

/** How an activity stands. */
export const activityStatus = { waiting: 0, running: 1, ended: -1, stopped: -2 } as const

/** How the points are shared out: by luck from one budget, or the same for each envelope. */
export const envelopeKind = { lucky: 1, fixed: 2 } as const

export interface RedEnvelopeRow {
  id: Scalar
  title?: string
  start_time?: string
  end_time?: string
  status: Scalar
  /** the server's word for the status */
  status_text?: string
}

export interface EnvelopeRules {
  type: string
  red_type: Scalar
  red_count: string
  /** points in all, or in each envelope */
  red_limit: string
  red_title: string
  red_sub_title: string
  red_button: string
  share_switch: Scalar
  /** 1: a picture of the shop's own */
  wxapp_share_image_diy: Scalar
  wxapp_share_image: string
}

export interface RedEnvelopeActivity {
  /** empty for a new one */
  id: Scalar
  title: string
  start_time: string
  end_time: string
  weekdays: number[]
  time_interval: [from: string, to: string][]
  client_type: string[]
  extra_data: { open_switch: Scalar; list: unknown }
  rules: EnvelopeRules
}

export interface EnvelopeChoices {
  default_share_image?: string
  /** 1 for each channel that can be chosen */
  client_channel?: Record<string, Scalar>
}

export interface EnvelopePromotion {
  wap_url?: string
  qrcode_url?: string
  wx_app_qrcode?: string
  baidu_app_qrcode?: string
}

const manage = '/shop/apps/bonuspacket/manage'

export const getActivityList = get<{ data: Partial<Rows<RedEnvelopeRow>> }, Paging & { type: string }>(
  `${manage}/list`,
  {
    lists: ['data.list'],
  },
)
export const getAddInfo = get<EnvelopeChoices & { default_extra_data?: { list?: unknown } }>(`${manage}/add`)
export const setAddInfo = adds<object, RedEnvelopeActivity>(`${manage}/add`)
export const getInfo = get<
  EnvelopeChoices & {
    data: Partial<Omit<RedEnvelopeActivity, 'rules'>> & { status?: Scalar; rules?: Partial<EnvelopeRules> }
  },
  { id: Scalar }
>(`${manage}/edit`, { about: 'data' })
export const setInfo = post<object, RedEnvelopeActivity>(`${manage}/edit`)
export const getPromotion = get<EnvelopePromotion, { id: Scalar }>(`${manage}/generalize`)
