import type { Scalar } from '@/api/endpoint'
import type { Filming, Side } from '@/platform/shell'
import { pad } from '@/utils/dates'

/** Something that was said, ready to be drawn. */
export interface LiveCommentItem {
  id: number
  badges: string[]
  name: string
  tone?: string
  content: string
}

/** What somebody in the audience has just done. */
export interface AudienceEvent {
  type: string
  name: string
}

/** What the server tells of a room, of either kind. */
export interface RoomState {
  status: Scalar
  /** whom the host logs in as */
  host: Scalar
  shop_id: Scalar
  title: string
  thumb: string
  description: string
  start_time: string
  /** minutes before its time at which it may begin */
  start_early: number
  true_start_time: string
  push_url: string
  live_websocket: string
  online: Scalar
  watch_num: Scalar
  like_num: Scalar
}

/** The open room and how it is filmed; the socket reads its address here. */
export interface LiveRoom extends RoomState {
  id: Scalar
  beauty: number
  whiteness: number
  /** a place in `resolutions` */
  mode: number
  device: Side
  torch: boolean
  remoteMirror: boolean
  enableMic: boolean
  /** shows how much leaves the phone */
  speed: boolean
  netSpeed: Scalar
}

export const newRoom = (id: Scalar): LiveRoom => ({
  id,
  status: '',
  host: '',
  shop_id: '',
  title: '',
  thumb: '',
  description: '',
  start_time: '',
  start_early: 0,
  true_start_time: '',
  push_url: '',
  live_websocket: '',
  online: 0,
  watch_num: 0,
  like_num: 0,
  beauty: 5,
  whiteness: 5,
  mode: 1,
  device: 'front',
  torch: false,
  remoteMirror: true,
  enableMic: true,
  speed: false,
  netSpeed: '-',
})

export const resolutions = [
  { name: '标清', value: 'SD' },
  { name: '高清', value: 'HD' },
  { name: '超清', value: 'FHD' },
] as const

export const filmingOf = (room: LiveRoom): Filming => ({
  resolution: resolutions[room.mode]!.value,
  beauty: room.beauty,
  whiteness: room.whiteness,
  microphone: room.enableMic,
  mirrored: room.remoteMirror,
})

/** The milliseconds of a time that the server or the phone wrote; NaN for none. */
export const timeOf = (text = '') => (/^0{4}/.test(text) ? NaN : new Date(text.replaceAll('-', '/')).getTime())

/** The seconds until the room may begin; 0 from then on. */
export function waitOf({ start_time, start_early }: Pick<LiveRoom, 'start_time' | 'start_early'>, now: number) {
  const left = (timeOf(start_time) - start_early * 60000 - now) / 1000
  return left > 0 ? left : 0
}

/** "1天02小时03分04秒": hours and days only where there are some. */
export function countdown(left: number) {
  const total = Math.floor(left)
  if (total < 1) return '0秒'
  const days = Math.floor(total / 86400)
  const hours = Math.floor(total / 3600) % 24
  return [
    days ? `${days}天` : '',
    hours ? `${pad(hours)}小时` : '',
    total < 60 ? '' : `${pad(Math.floor(total / 60) % 60)}分`,
    `${pad(total % 60)}秒`,
  ].join('')
}

/** How long the room is on air, "01:00:59". */
export function clock(since: number, now: number) {
  const total = Math.max(0, Math.floor((now - since) / 1000)) || 0
  return [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60].map(pad).join(':')
}

/** How long it was on air; nothing where a time is missing. */
export function formatDuration(start?: string, end?: string) {
  const total = Math.floor((timeOf(end) - timeOf(start)) / 1000)
  if (!(total >= 0)) return ''
  return `${Math.floor(total / 3600)}小时${Math.floor(total / 60) % 60}分钟${total % 60}秒`
}

/** Of a list that has grown too long only the newest stay. */
export const keepNewest = <T>(list: T[], most: number, rest: number) => (list.length > most ? list.slice(-rest) : list)
