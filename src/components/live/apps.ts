import { extract } from '@/api/endpoint'
import type { Paging, Reply, Rows, Scalar } from '@/api/endpoint'
import {
  anchorLiveClose,
  anchorLiveDetail,
  anchorLiveError,
  anchorLiveList,
  anchorLiveOpen,
  liveClose,
  liveContinue,
  liveDetail,
  liveList,
  liveOpen,
  livestreamStatus,
  liveStatus,
  streamLog,
} from '@/api/live'
import type { AnchorComment, LiveRoomRow, LivestreamComment, LivestreamStatistic } from '@/api/live'
import { textFromBase64 } from '@/utils/base64'
import { isOn } from '@/utils/flags'
import { LIVE, LIVESTREAM } from '@/utils/socket/CustomerSocket'
import type { SocketKind } from '@/utils/socket/CustomerSocket'
import { formatDuration } from './room'
import type { LiveCommentItem, RoomState } from './room'

export type Said = Omit<LiveCommentItem, 'id'>

export interface LiveResult {
  duration: string
  figures: { label: string; value: Scalar }[]
}

/** What tells the rooms of anchors and those of livestreams apart; all else is one console. */
export interface LiveApp {
  kind: SocketKind
  /** of each status its name and how it is marked */
  states: Record<number, [text: string, look: string]>
  /** names that the list gives in another way */
  rowTexts?: Record<number, string>
  /** from the list these lead to the console, all others to the result */
  open: number[]
  /** the server takes these for on air, even if the stream has faltered */
  onAir: number[]
  /** the start button for each status; any other resumes */
  buttons: Record<number, string>
  list: (params: Paging) => Promise<Reply<Rows<LiveRoomRow>>>
  load: (id: Scalar) => Promise<Reply<{ room: Partial<RoomState>; comments: Said[] }>>
  result: (id: Scalar) => Promise<Reply<LiveResult>>
  start: (room: { id: Scalar; status: Scalar }) => Promise<Reply<object>>
  close: (id: Scalar) => Promise<Reply<object>>
  /** tells the server of a stream that has broken off; such a room is only on air while it is on screen */
  report?: (id: Scalar) => Promise<Reply<object>>
  /** asks for the figures, where the audience's connection doesn't bring them */
  count?: (id: Scalar) => Promise<Reply<{ figures: Figures }>>
  /** a comment as it comes in */
  hear: (body: object) => Said
  comments: { most: number; rest: number; shown: number; pause: number }
}

type Figures = Pick<RoomState, 'online' | 'watch_num' | 'like_num'>

const anchorSaid = ({ level, name = '', color, content = '' }: AnchorComment): Said => ({
  badges: level ? [level] : [],
  name: `${name} `,
  tone: color,
  content,
})

export const anchorApp: LiveApp = {
  kind: LIVE,
  states: {
    [liveStatus.live]: ['开播中', 'danger'],
    [liveStatus.waiting]: ['待直播', 'success'],
    [liveStatus.ended]: ['已结束', 'grey'],
    [liveStatus.banned]: ['禁播', 'grey'],
    [liveStatus.paused]: ['暂停中', 'success'],
    [liveStatus.broken]: ['异常', 'warning'],
    [liveStatus.expired]: ['已过期', 'grey'],
    [liveStatus.timedOut]: ['超时中止', 'grey'],
  },
  rowTexts: { [liveStatus.timedOut]: '超时终止' },
  open: [liveStatus.live, liveStatus.waiting, liveStatus.paused, liveStatus.broken],
  onAir: [liveStatus.live, liveStatus.broken],
  buttons: { [liveStatus.waiting]: '开始直播', [liveStatus.paused]: '继续直播' },
  list: anchorLiveList,
  load: id =>
    extract(anchorLiveDetail({ id }), ({ comment, start_early, ...room }) => ({
      room: { ...room, start_early: Number(start_early) || 0, host: -1 },
      comments: comment.map(anchorSaid),
    })),
  result: id =>
    extract(anchorLiveDetail({ id }), ({ play_times = '', watch_num = '', like_num = '' }) => ({
      duration: play_times,
      figures: [
        { label: '观看人数', value: watch_num },
        { label: '获赞次数', value: like_num },
      ],
    })),
  start: ({ id, status }) =>
    Number(status) === liveStatus.waiting ? anchorLiveOpen({ id }) : liveContinue({ id, status }),
  close: id => anchorLiveClose({ id }),
  report: id => anchorLiveError({ id }),
  hear: anchorSaid,
  comments: { most: 300, rest: 100, shown: 300, pause: 1000 },
}

const livestreamSaid = ({ member_level, name = '', content = '', isStreamer }: LivestreamComment): Said => ({
  badges: isOn(isStreamer) ? ['主播'] : member_level ? [member_level] : [],
  name: `${name}： `,
  content,
})

const livestreamFigures = ({ watch_num_online, watch_num, like_count }: LivestreamStatistic = {}): Figures => ({
  online: watch_num_online ?? 0,
  watch_num: watch_num ?? 0,
  like_num: like_count ?? 0,
})

export const livestreamApp: LiveApp = {
  kind: LIVESTREAM,
  states: {
    [livestreamStatus.live]: ['开播中', 'danger'],
    [livestreamStatus.waiting]: ['待直播', 'success'],
    [livestreamStatus.ended]: ['已结束', 'grey'],
  },
  open: [livestreamStatus.live, livestreamStatus.waiting],
  onAir: [livestreamStatus.live],
  buttons: { [livestreamStatus.waiting]: '开始直播', [livestreamStatus.live]: '继续直播' },
  list: liveList,
  load: id =>
    extract(liveDetail({ id }), ({ data: { statistic, comment_list, manage_uid = '', ...room } }) => ({
      room: { ...room, ...livestreamFigures(statistic), host: manage_uid },
      comments: Object.values(comment_list ?? []).map(livestreamSaid),
    })),
  result: id =>
    extract(liveDetail({ id }), ({ data: { true_start_time, end_time, statistic } }) => ({
      duration: formatDuration(true_start_time, end_time),
      figures: [
        { label: '观看人数', value: statistic?.watch_num ?? 0 },
        { label: '点赞', value: statistic?.like_count ?? 0 },
      ],
    })),
  start: ({ id }) => liveOpen({ id }),
  close: id => liveClose({ id }),
  count: id => extract(streamLog({ stream_id: id }), ({ data }) => ({ figures: livestreamFigures(data.statistic) })),
  hear: ({ name, content, ...said }: LivestreamComment) =>
    livestreamSaid({
      ...said,
      name: textFromBase64(String(name ?? '')),
      content: textFromBase64(String(content ?? '')),
    }),
  comments: { most: 105, rest: 105, shown: 99, pause: 200 },
}
