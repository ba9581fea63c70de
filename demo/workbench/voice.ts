/*
 * Keeps the voice reminders of a shop and tells a client which clips to play now. `seed` gives
 * each shop its counters and settings, which the routes then read or change. When asked for
 * reminders, a route gathers the present reasons of each kind, compares them with those the
 * session got last time, and sends a clip if one is new.
 */
import { getVoiceReminder, getVoiceReminderIsShow, getVoiceReminderOpen, setCustomerTime } from '../../src/api/voice'
import type { OfferedReminders, ReminderClip, ReminderKey } from '../../src/api/voice'
import { shortGoods } from '../goods/manage'
import { answers, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'

declare module '../shop' {
  interface Shop {
    voice: OfferedReminders
    /** how often each kind had a reason so far; one more makes its clip due */
    reminders: Record<ReminderKey, number>
  }
}

declare module '../sessions' {
  interface Session {
    /** what this session has been reminded of */
    heard?: Partial<Record<ReminderKey, string[]>>
  }
}

const names: Record<ReminderKey, string> = {
  orderPay: '订单付款通知',
  stockWarning: '库存预警通知',
  service: '客服消息未读通知',
  activist: '维权订单通知',
  expediting: '催发货通知',
  deliverWaterBucketSubmit: '水押金退款申请通知',
}
const keys = Object.keys(names) as ReminderKey[]

/** Reasons that lie in the shop's own records. */
const standing: Partial<Record<ReminderKey, (call: Call) => string[]>> = {
  // The greatest text of payment time and id stands for the latest payment; the id tells apart two
  // orders paid at the same moment.
  orderPay: ({ orders }) => [
    orders.map(order => `${order.pay_time} ${order.id}`).reduce((a, b) => (a > b ? a : b), ''),
  ],
  // One reason for each goods, so another one running short is news, while one that recovers is
  // not.
  stockWarning: call => shortGoods(call).map(goods => String(goods.id)),
}

/**
 * By shop id; a shop that isn't listed is offered no kind at all.
 */
const offered: Record<number, ReminderKey[]> = { 101: keys, 102: ['orderPay', 'service'] }

export const voice: Area = {
  seed(shop) {
    shop.reminders = {
      orderPay: 1,
      stockWarning: 1,
      service: 1,
      activist: 1,
      expediting: 1,
      deliverWaterBucketSubmit: 1,
    }
    shop.voice = {
      ...Object.fromEntries(keys.map(key => [key, offered[shop.id]?.includes(key) ? 1 : 0])),
      blank_path: '/attachment/clips/blank.mp3',
      customer_interval: 10,
    }
  },

  routes: [
    answers(getVoiceReminderIsShow, ({ shop }) => ({ setting: shop.voice })),

    answers(getVoiceReminderOpen, ({ shop, query }) => {
      if (!shop.voice[text(query.key) as ReminderKey]) refuse('店铺未开通该提醒')
    }),

    answers(setCustomerTime, ({ shop, query }) => {
      // The fallback -1 is not among the choices, so a missing interval is refused while a plain 0
      // is accepted.
      if (![0, 5, 10, 30].includes(number(query.customer_interval, -1))) refuse('请选择发送间隔')
      shop.voice.customer_interval = number(query.customer_interval)
    }),

    answers(getVoiceReminder, call => {
      const { shop, session, query } = call
      const heard = (session.heard ??= {})
      const list = keys.flatMap((key): ReminderClip[] => {
        // A kind that is skipped keeps what was heard of it.
        if (!query[key] || !shop.voice[key]) return []
        const before = heard[key] ?? []
        // The shop's id is part of the reason, so a session that changes from shop 101 to 102 is
        // reminded anew even at equal counters.
        const reasons = [`${shop.id} ${shop.reminders[key]}`, ...(standing[key]?.(call) ?? [])]
        // Replaces the old reasons instead of adding to them: goods that recovered and run short
        // again are told again.
        heard[key] = reasons
        // On the first request nothing was heard yet and the counter is always a reason, so the
        // clip is due.
        if (reasons.every(one => before.includes(one))) return []
        const clip = { url: `/attachment/clips/${key}.mp3`, name: names[key], client_key: key }
        // The clip is repeated as often as asked: `orderPayNum=3` gives three entries, no number
        // gives one.
        return Array<ReminderClip>(number(query[`${key}Num`], 1)).fill(clip)
      })
      return { list }
    }),
  ],
}
