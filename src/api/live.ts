import { get, listed, post } from './endpoint'
import type { Of, Paging, Rows, Scalar } from './endpoint'

/** How the room of an anchor stands. */
export const liveStatus = {
  live: 101,
  waiting: 102,
  ended: 103,
  banned: 104,
  paused: 105,
  broken: 106,
  expired: 107,
  timedOut: 108,
} as const

/** How the room of a livestream stands. */
export const livestreamStatus = { ended: 1, waiting: 2, live: 3 } as const

/** A row of either list of rooms. */
export interface LiveRoomRow {
  id: Scalar
  status: Scalar
  title?: string
  start_time?: string
  goods_total?: Scalar
}

interface RoomRecord extends LiveRoomRow {
  shop_id?: Scalar
  thumb?: string
  description?: string
  /** of the first start; zeros before that */
  true_start_time?: string
  /** where the picture is sent */
  push_url?: string
  live_websocket?: string
}

export interface AnchorComment {
  level?: string
  name?: string
  color?: string
  content?: string
}

export interface AnchorLiveRoom extends RoomRecord {
  /** minutes before its time at which it may begin */
  start_early?: Scalar
  watch_num?: Scalar
  like_num?: Scalar
  /** how long it was on air, as a text */
  play_times?: string
  /** the latest ones */
  comment: AnchorComment[]
}

export interface LivestreamComment {
  member_level?: string
  name?: string
  content?: string
  /** the host's own */
  isStreamer?: unknown
}

export interface LivestreamStatistic {
  watch_num_online?: Scalar
  watch_num?: Scalar
  like_count?: Scalar
}

export interface LivestreamRoom extends RoomRecord {
  /** whom the host logs in as */
  manage_uid?: Scalar
  end_time?: string
  statistic?: LivestreamStatistic
  comment_list?: LivestreamComment[]
}

/** Whoever makes these calls tells of a failure. */
const silent = { toast: false }

const anchor = '/shop/apps/broadcast/manage/anchor'

export const anchorLiveList = get<Rows<LiveRoomRow>, Paging>(anchor, listed)
export const anchorLiveDetail = post<AnchorLiveRoom, Of>(`${anchor}/detail`, { lists: ['comment'] })
export const anchorLiveOpen = post<object, Of>(`${anchor}/open-live`, silent)
export const liveContinue = post<object, Of & { status: Scalar }>(`${anchor}/keep-live`, silent)
export const anchorLiveClose = post<object, Of>(`${anchor}/close-live`, silent)
/** The stream has broken off. */
export const anchorLiveError = post<object, Of>(`${anchor}/exception`, silent)

const livestream = '/shop/apps/livestream/manage'

export const liveList = get<Rows<LiveRoomRow>, Paging>(`${livestream}/index/list`, listed)
export const liveDetail = get<{ data: LivestreamRoom }, Of>(`${livestream}/console/detail`, { about: 'data' })
export const streamLog = get<{ data: { statistic?: LivestreamStatistic } }, { stream_id: Scalar }>(
  `${livestream}/console/stream-log`,
  { ...silent, timeout: 8000 },
)
export const liveOpen = post<object, Of>(`${livestream}/console/open-live`, silent)
export const liveClose = post<object, Of>(`${livestream}/console/close-live`, silent)
