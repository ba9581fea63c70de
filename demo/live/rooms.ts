/*
 * Keeps a shop's live rooms in memory and answers the calls that list, show, open, resume and
 * close them. Both kinds of room share one list and one shape but count their statuses
 * differently, so each route first looks its room up by kind. Seeding lays the rooms around the
 * present moment; from then on `begin` and `end` set the status together with the times that
 * belong to it. Routes check the status before they change anything, so a refused call leaves the
 * room as it was.
 */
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
  streamLog,
} from '../../src/api/live'
import type { AnchorComment, LivestreamComment } from '../../src/api/live'
import { merchantOf } from '../merch/merchants'
import { moment } from '../random'
import { answers, find, number, originOf, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'

/** A live room of the shop, run by an anchor or as a livestream. */
export interface Room {
  kind: 'live' | 'livestream'
  id: number
  shop_id: number
  /** `liveStatus` or `livestreamStatus` of the app */
  status: number
  title: string
  thumb: string
  description: string
  start_time: string
  start_early: number
  true_start_time: string
  end_time: string
  goods_total: number
  online: number
  watch_num: number
  like_num: number
  /** what was said, the oldest first */
  said: { name: string; content: string; level: string; color: string }[]
}

declare module '../shop' {
  interface Shop {
    rooms: Room[]
  }
}

/**
 * Marks a room that has not begun; `begin` compares with it. It is no valid date either, so
 * `played` comes to zero for it.
 */
const never = '0000-00-00 00:00:00'
const minute = 60000

/**
 * Negative minutes put the start in the past. What `rest` holds wins over the reckoned fields,
 * because it is spread last.
 */
type Plan = [status: number, title: string, minutesFromNow: number, rest?: Partial<Room>]

/**
 * The first room starts in 5 minutes, within its 10 minutes of early entry, so it can be opened at
 * once; the second, 190 minutes away, is still refused.
 */
const anchorRooms: Plan[] = [
  [102, '周五囤货夜：粮油干货专场', 5],
  [102, '有机高原燕麦片家庭分享装含坚果果干混合早餐新品首发', 190],
  [101, '早市鲜菜直播间', -42],
  [105, '水果一刻钟', -75],
  [106, '厨房好物，边做边聊', -30],
  [103, '会员日回馈专场', -2890],
  [104, '清仓特卖', -4400],
  [107, '节前备货答疑', -7300],
  [108, '深夜零食铺', -8700],
]

const livestreams: Plan[] = [
  [2, '新店探店：带你逛滨江店', -3],
  [3, '产地连线：橙子熟了', -55],
  [1, '春茶上新', -1500],
  [1, '亲子烘焙课', -3000],
]

const openings: Room['said'] = [
  { name: '橘子汽水', content: '来了来了', level: 'Lv2', color: 'yellow' },
  { name: '山野', content: '今天有什么优惠？', level: 'Lv5', color: 'blue' },
]

function roomsOf(shop: Shop, kind: Room['kind'], plans: Plan[], first: number): Room[] {
  return plans.map(([status, title, minutes, rest], at) => {
    const start = Date.now() + minutes * minute
    // Neither 102, 107 nor 2 has begun, so they get no true start and zero figures. 107 is not
    // over either and has no end time.
    const begun = ![102, 107, 2].includes(status)
    // A finished room at index 5 began 2 minutes after its planned start and ended 69 minutes
    // after it, so it played for 1 hour and 7 minutes.
    const over = [103, 104, 108, 1].includes(status)
    return {
      kind,
      id: first + at,
      shop_id: shop.id,
      status,
      title,
      thumb: `demo/goods-${(at % 12) + 1}.svg`,
      description: at % 3 ? '' : '满 99 元包邮，直播间下单另送保温袋。前一百名下单的会员再送一张五元券。',
      start_time: moment(start),
      start_early: 10,
      true_start_time: begun ? moment(start + 2 * minute) : never,
      end_time: over ? moment(start + (64 + at) * minute) : '',
      goods_total: 6 + at * 3,
      online: begun && !over ? 23 + at : 0,
      watch_num: begun ? 310 + at * 17 : 0,
      like_num: begun ? 57 + at * 101 : 0,
      said: begun && !over ? [...openings] : [],
      ...rest,
    }
  })
}

/** "1小时2分钟5秒" */
function played({ true_start_time, end_time }: Room) {
  // A missing start or end makes the difference NaN, which becomes 0. For 3725 seconds the parts
  // are 1 hour, 62 % 60 = 2 minutes and 5 seconds.
  const total = Math.round((new Date(end_time).getTime() - new Date(true_start_time).getTime()) / 1000) || 0
  return `${Math.floor(total / 3600)}小时${Math.floor(total / 60) % 60}分钟${total % 60}秒`
}

/** A merchant's rooms are its own, and the demo's merchants have none. */
const seen = (call: Call, kind: Room['kind']) =>
  merchantOf(call) ? [] : call.shop.rooms.filter(room => room.kind === kind)
/**
 * Searches only what the caller may see, so a room of the other kind, or any room for a merchant,
 * counts as not there.
 */
const roomOf = (call: Call, kind: Room['kind'], id = call.query.id) => find(seen(call, kind), id, '直播间不存在')

/** The newest comments, as the room's kind words them. */
export const anchorComment = (said: Room['said'][number]): AnchorComment => said
export const livestreamComment = ({ name, content, level }: Room['said'][number]): LivestreamComment => ({
  name,
  content,
  member_level: level,
  isStreamer: false,
})

const statistic = (room: Room) => ({
  watch_num_online: room.online,
  watch_num: room.watch_num,
  like_count: room.like_num,
})

const rowOf = ({ id, status, title, start_time, goods_total }: Room) => ({ id, status, title, start_time, goods_total })

/**
 * Blanks `said`, since each detail route adds the last 50 comments in its own wording. Replacing
 * the first `http` turns `https` into `wss` as well.
 */
const shared = ({ headers }: Call, { kind, ...room }: Room) => ({
  ...room,
  said: undefined,
  push_url: `rtmp://push.demo.test/live/${room.shop_id}-${room.id}`,
  live_websocket: `${originOf(headers).replace('http', 'ws')}/websocket_${kind}`,
})

function begin(room: Room, status: number) {
  // Only the first start is noted: a room resumed after a pause keeps it, and the pause counts as
  // time played.
  if (room.true_start_time === never) room.true_start_time = moment()
  room.status = status
}

/**
 * Viewers drop to 0, while the totals of visits and likes stay for the statistics.
 */
export function end(room: Room) {
  Object.assign(room, { status: room.kind === 'live' ? 103 : 1, end_time: moment(), online: 0 })
}

const moved = '直播间状态已变化，请重新进入'

export const liveRooms: Area = {
  seed(shop, size) {
    // A large shop gets 40 finished livestreams, one a day going back: number 40 began 4500
    // minutes ago, number 39 began 5940 minutes ago.
    const past = Array.from({ length: size === 'large' ? 40 : 0 }, (_, at): Plan => [
      1,
      `往期直播 ${40 - at}`,
      -4500 - at * 1440,
    ])
    // Anchor rooms take the ids from 71 to 79 and livestreams those from 171, so the two kinds
    // don't collide. Without the app the list is empty but still there for the routes to filter.
    shop.rooms = shop.apps.livestream
      ? [...roomsOf(shop, 'live', anchorRooms, 71), ...roomsOf(shop, 'livestream', [...livestreams, ...past], 171)]
      : []
  },

  routes: [
    answers(anchorLiveList, call => rows(seen(call, 'live').map(rowOf), call.query)),
    answers(anchorLiveDetail, call => {
      const room = roomOf(call, 'live')
      return { ...shared(call, room), play_times: played(room), comment: room.said.slice(-50).map(anchorComment) }
    }),
    answers(anchorLiveOpen, call => {
      const room = roomOf(call, 'live')
      if (room.status !== 102) refuse(moved)
      // A room planned for 20:00 with `start_early` 10 can be opened from 19:50.
      if (Date.now() < new Date(room.start_time).getTime() - room.start_early * minute) refuse('未到开播时间')
      begin(room, 101)
    }),
    answers(liveContinue, call => {
      const room = roomOf(call, 'live')
      // The caller must name the status it last saw. If the back office has paused the room
      // meanwhile, 101 no longer matches 105 and the call is refused.
      if (![101, 105, 106].includes(room.status) || number(call.query.status) !== room.status) refuse(moved)
      begin(room, 101)
    }),
    answers(anchorLiveClose, call => {
      const room = roomOf(call, 'live')
      if (![101, 105, 106].includes(room.status)) refuse('直播已结束')
      end(room)
    }),
    answers(anchorLiveError, call => {
      const room = roomOf(call, 'live')
      // Only a running room becomes interrupted; a late report must not overwrite a pause or an
      // end.
      if (room.status === 101) room.status = 106
    }),

    answers(liveList, call => rows(seen(call, 'livestream').map(rowOf), call.query)),
    answers(liveDetail, call => {
      const room = roomOf(call, 'livestream')
      return {
        data: {
          ...shared(call, room),
          manage_uid: 900 + call.account.uid,
          statistic: statistic(room),
          comment_list: room.said.slice(-50).map(livestreamComment),
        },
      }
    }),
    answers(streamLog, call => ({
      data: { statistic: statistic(roomOf(call, 'livestream', call.query.stream_id)) },
    })),
    // both take a repetition
    answers(liveOpen, call => {
      const room = roomOf(call, 'livestream')
      if (room.status === 1) refuse('直播已结束，请新建直播间')
      begin(room, 3)
    }),
    answers(liveClose, call => {
      const room = roomOf(call, 'livestream')
      if (room.status === 2) refuse('直播尚未开始')
      // A second close does nothing, so the first end time stands.
      if (room.status === 3) end(room)
    }),
  ],
}

/** The room that somebody logs in to. */
export const enteredRoom = (shop: Shop, kind: string, id: unknown, uid: unknown) => {
  const room = shop.rooms.find(one => one.kind === kind && text(one.id) === text(id)) ?? refuse('直播间不存在')
  // An anchor comes with the number -1. A livestream's host comes with the `manage_uid` from
  // `liveDetail`, which is 900 plus the account's uid: 907 for uid 7.
  if (kind === 'live' ? uid !== -1 : number(uid) <= 900) refuse('您不是该直播间的主播')
  return room
}
