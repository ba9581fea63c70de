import type { VoiceSetting } from '@/store/state'
import { get, post } from './endpoint'

export type ReminderKey =
  'orderPay' | 'stockWarning' | 'service' | 'activist' | 'expediting' | 'deliverWaterBucketSubmit'

/** What a shop offers to remind of: a flag for each kind. */
export interface OfferedReminders extends Partial<Record<ReminderKey, number | boolean>> {
  /** address of the silent clip */
  blank_path: string
  /** minutes between reminders of unread customer messages */
  customer_interval: number
}

export interface ReminderClip {
  url: string
  name: string
  /** the switch that the clip belongs to; the silent clip has none */
  client_key?: ReminderKey
}

export const getVoiceReminderIsShow = get<{ setting: OfferedReminders }>('/shop/manage/voice/voice-reminder/get', {
  about: 'setting',
})
/** Answers whether the person may switch this reminder, on or off. */
export const getVoiceReminderOpen = get<object, { key: ReminderKey }>('/shop/manage/voice/voice-reminder/open')
export const setCustomerTime = post<object, { customer_interval: number }>(
  '/shop/manage/voice/voice-reminder/customer-set',
)
/** The clips that are due now. */
export const getVoiceReminder = post<{ list?: ReminderClip[] }, VoiceSetting>('/shop/manage/voice/voice-reminder', {
  toast: false,
  timeout: 8000,
})
