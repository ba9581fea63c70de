/*
 * Keeps a shop's envelope activities in a list, answers the calls that list, add, show, change and
 * promote them, and serves the page behind their link. No status is stored: `statusOf` works it
 * out from the clock whenever it is needed, so an activity starts and ends without anything being
 * written. What a form sends has to pass `checked` before it reaches the list. The link that
 * `getPromotion` builds carries the shop and the activity, which the page then looks up again.
 */
import { getActivityList, getAddInfo, getInfo, getPromotion, setAddInfo, setInfo } from '../../src/api/bonuspacket'
import type { RedEnvelopeActivity } from '../../src/api/bonuspacket'
import { moment } from '../random'
import { FileReply, answers, answersAt, find, originOf, refuse, rows, text } from '../routes'
import type { Area, Params } from '../routes'
import type { Shop } from '../shop'
import { qrAddress } from '../pictures'

/** Points that the shop gives away for a while, in envelopes that people open. */
type Envelope = Omit<RedEnvelopeActivity, 'id'> & {
  /**
   * A number here, because the next id is reckoned from the highest one.
   */
  id: number
  /** was ended by hand */
  stopped?: boolean
}

declare module '../shop' {
  interface Shop {
    /** the newest first */
    envelopes: Envelope[]
  }
}

/**
 * The keys are the channel names that `checked` accepts; the numbers are only passed on to the
 * client.
 */
const client_channel = { pc: 0, wap: 1, wechat: 1, wxapp: 1, baidu: 0, uapp: 1, dyapp: 0 }
const default_share_image = 'demo/banner-1.svg'
const words: Record<number, string> = { 0: '未开始', 1: '进行中', [-1]: '已结束', [-2]: '已失效' }
const day = 86400000
const timeOf = (time: string) => new Date(time).getTime()

/**
 * Being ended by hand outweighs the times, so the last seed is -2 although its 20 remaining days
 * would make it 1. The start belongs to the running time, the end does not.
 */
function statusOf({ start_time, end_time, stopped }: Envelope) {
  if (stopped) return -2
  if (Date.now() < timeOf(start_time)) return 0
  return Date.now() < timeOf(end_time) ? 1 : -1
}

/**
 * Days from now. The four give one activity for each status: 0, 1, -1 and -2.
 */
const seeds: [title: string, from: number, to: number, stopped?: boolean][] = [
  ['周末积分雨', 2, 9],
  ['会员日拼手气红包', -3, 12],
  ['开学季固定积分红包', -40, -10],
  ['新店开业红包', -60, 20, true],
]

/**
 * The second seed, `count` 1, gets type 1, 120 envelopes and a limit of 4300.
 */
const rulesOf = (count: number) => ({
  type: 'bonuspacket',
  red_type: count % 2 ? 1 : 2,
  red_count: String(100 + count * 20),
  red_limit: String(5000 - count * 700),
  red_title: '积分红包',
  red_sub_title: '',
  red_button: '抢',
  share_switch: 1,
  wxapp_share_image_diy: 0,
  wxapp_share_image: '',
})

/** What people have seen of an activity that is running. */
const fixed = ['red_type', 'red_count', 'red_limit', 'red_title', 'red_button'] as const

/**
 * Picks the fields by name, so an `id` or `stopped` in the query is dropped and can't overwrite
 * the stored one when `setInfo` assigns the result.
 */
function checked(query: Params): Omit<Envelope, 'id'> {
  const activity = query as unknown as Envelope
  const { title, start_time, end_time, weekdays, time_interval, client_type, extra_data, rules } = activity
  if (!text(title).trim()) refuse('请输入活动标题')
  // Put as "not later" on purpose: an unreadable time is NaN, every comparison with it is false,
  // and so it is refused too.
  if (!(timeOf(end_time) > timeOf(start_time))) refuse('活动结束时间必须晚于开始时间')
  if (!client_type?.length || client_type.some(key => !(key in client_channel))) refuse('活动渠道不正确')
  // Lets '1' and '120' through, but not '0', '012' or '1.5'. Missing rules fail here as well, so
  // the next line can read them directly.
  if (!/^[1-9]\d*$/.test(text(rules?.red_count))) refuse('红包个数必须是大于0的整数')
  if (!(Number(rules.red_limit) > 0)) refuse('红包额度必须大于0')
  return { title, start_time, end_time, weekdays, time_interval, client_type, extra_data, rules }
}

const envelopeOf = (shop: Shop, id: unknown) => find(shop.envelopes, id, '活动不存在')

/**
 * Writes the four signs as character references, so a title like a<b shows as typed instead of
 * being read as part of the page.
 */
const safe = (words: string) => words.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

export const bonusPackets: Area = {
  seed(shop) {
    shop.envelopes = seeds.map(([title, from, to, stopped], at) => ({
      id: 54 - at,
      title,
      start_time: moment(Date.now() + from * day),
      end_time: moment(Date.now() + to * day),
      weekdays: [1, 2, 3, 4, 5, 6, 7],
      time_interval: [['08:00', '22:00']],
      client_type: ['wap', 'wxapp'],
      extra_data: { open_switch: 0, list: [{ title: '积分商城' }] },
      rules: rulesOf(at),
      stopped,
    }))
  },

  routes: [
    answers(getActivityList, ({ shop, query }) => {
      if (query.type !== 'integralredenvelope') refuse('活动类型不正确')
      const list = shop.envelopes.map(one => {
        const { id, title, start_time, end_time } = one
        return { id, title, start_time, end_time, status: statusOf(one), status_text: words[statusOf(one)] }
      })
      return { data: rows(list, query) }
    }),
    answers(getAddInfo, () => ({
      default_share_image,
      client_channel,
      default_extra_data: { list: [{ title: '积分商城' }, { title: '店铺首页' }] },
    })),
    answers(setAddInfo, ({ shop, query }) => {
      // Starts from 50, so an empty list gives 51; after the seeds, whose highest id is 54, comes
      // 55.
      const id = Math.max(50, ...shop.envelopes.map(one => one.id)) + 1
      shop.envelopes.unshift({ ...checked(query), id })
    }),
    answers(getInfo, ({ shop, query }) => {
      const activity = envelopeOf(shop, query.id)
      return { data: { ...activity, status: statusOf(activity) }, default_share_image, client_channel }
    }),
    answers(setInfo, ({ shop, query }) => {
      const activity = envelopeOf(shop, query.id)
      const status = statusOf(activity)
      // Both ended by time and ended by hand are below zero.
      if (status < 0) refuse('活动已结束，不能修改')
      const next = checked(query)
      // Compares as text, so a count of 120 equals '120' and a form sent back unchanged passes.
      const seen = ({ start_time, rules }: typeof next) =>
        JSON.stringify([start_time, ...fixed.map(field => text(rules[field]))])
      // While it runs, the title or the end time may still change, but raising `red_count` from
      // 120 to 200 is refused. Before the start everything is open.
      if (status === 1 && seen(next) !== seen(activity)) refuse('活动已开始，开始时间和红包规则不能修改')
      Object.assign(activity, next)
    }),
    answers(getPromotion, ({ shop, query, headers }) => {
      const { id, client_type } = envelopeOf(shop, query.id)
      const origin = originOf(headers)
      const address = `${origin}/api/demo/envelope?shop=${shop.id}&id=${id}`
      // A channel that the activity was not meant for gets an empty address.
      const on = (channel: string, found: string) => (client_type.includes(channel) ? found : '')
      const code = (of: string) => origin + qrAddress(of)
      return {
        wap_url: on('wap', address),
        qrcode_url: on('wap', code(address)),
        wx_app_qrcode: on('wxapp', code(`pages/sales/integralredenvelope/index?id=${id}`)),
        baidu_app_qrcode: '',
      }
    }),
  ],

  open: [
    /** What a customer sees who follows the link. */
    answersAt('GET /api/demo/envelope', ({ platform, query }) => {
      // The shop comes from the link and is looked up among all shops of the platform; the
      // activity must then be one of that shop's.
      const activity = envelopeOf(find(platform.shops, query.shop, '店铺不存在'), query.id)
      const { red_title, red_sub_title, red_button } = activity.rules
      // Empty only while the activity runs, and then the button is shown; otherwise this sentence
      // takes its place.
      const closed = statusOf(activity) === 1 ? '' : `<p>活动${words[statusOf(activity)]}</p>`
      return new FileReply(
        'text/html; charset=utf-8',
        `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${safe(activity.title)}</title>
<body style="margin:0;min-height:100vh;display:grid;place-content:center;gap:16px;text-align:center;font-family:sans-serif;background:#c8322b;color:#ffe9c4">
<h1>${safe(red_title)}</h1><p>${safe(red_sub_title)}</p>${closed || `<p style="font-size:40px">${safe(red_button)}</p>`}</body></html>`,
      )
    }),
  ],
}
