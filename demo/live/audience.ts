/*
 * Turns what viewers do in a room into new figures on that room and into messages for the phones
 * that host it. `audience` gives a function bound to one room, and `gather` calls it again and
 * again on random timers for as long as a host is connected. A stop or close from the back office
 * takes its own way through `order`. All of them write to the same `Room` objects that the shop's
 * list holds, so whoever asks for the room's details next sees the same figures.
 */
import { answersAt } from '../routes'
import type { Area } from '../routes'
import type { Platform } from '../sessions'
import type { Shop } from '../shop'
import type { Push } from '../socket'
import { anchorComment, end, livestreamComment } from './rooms'
import type { Room } from './rooms'

/** The phones that run a room; one that another has taken it over from hears nothing more. */
export const hostsOf = ({ clients }: Platform, room: Room) =>
  clients.filter(
    ({ kind, roomId, session, replaced }) =>
      !replaced && kind === room.kind && roomId === room.id && session?.shopId === room.shop_id,
  )

type Doing = 'come' | 'leave' | 'write' | 'like' | 'add' | 'buy' | 'concern' | 'share'

const colours = ['yellow', 'red', 'green', 'blue']

/** A room's audience: who does what. The room's figures follow, and its hosts hear of it. */
export function audience(platform: Platform, room: Room) {
  // Hosts are looked up at each message, so a phone that has joined or been replaced since the
  // last one is treated rightly.
  const tell = (msg_type: string, body: Push['body']) =>
    hostsOf(platform, room).forEach(client => client.push({ msg_type, body }))
  const count = () => tell('online', { Online: room.online, WatchCount: room.watch_num })

  // `what` is the text for `write` and the number of likes for `like`; the other doings ignore it.
  return (name: string, does: Doing, what: string | number = '') => {
    if (does === 'write') {
      // Level and colour hang on the length of the name, so one name keeps both: three characters
      // give Lv3 and blue, four give no level and yellow.
      const level = name.length % 4
      const said = { name, content: String(what), level: level ? `Lv${level}` : '', color: colours[level]! }
      room.said.push(said)
      tell('text', { ...(room.kind === 'live' ? anchorComment(said) : livestreamComment(said)) })
    } else if (does === 'like') {
      // Zero, nothing, or what is no number counts as one like.
      room.like_num += Number(what) || 1
      tell('click_like', { clickNum: room.like_num })
    } else if (does === 'leave') {
      room.online = Math.max(0, room.online - 1)
      count()
    } else {
      if (does === 'come') {
        room.online++
        room.watch_num++
        count()
      }
      // Somebody who comes causes two messages, the new count and this one; the other doings that
      // get here change no figure.
      tell('dynamic', { type: does, name })
    }
  }
}

/** The back office stops a room for now, or for good. */
export function order(platform: Platform, room: Room, what: 'stop_live' | 'close_live') {
  // The status is set before the hosts hear of it. 105 is a pause that `liveContinue` can lift,
  // while `end` also clears the viewers and notes the time.
  if (what === 'close_live') end(room)
  else room.status = 105
  hostsOf(platform, room).forEach(client => client.push({ msg_type: what }))
}

const names = ['林小满', '阿哲', '橘子汽水', '山野', '月半弯', '爱吃鱼的猫', '王阿姨', '小城故事']
const words = [
  '主播好！',
  '这个还有货吗？',
  '多少钱一斤呀',
  '上次买的很好吃，再来两份',
  '可以发顺路的门店自提吗？',
  '镜头近一点看看',
  '已下单，记得送保温袋',
  '保质期到什么时候？',
]

/**
 * Rooms that already have a chain of timers: a second host must not start another, or the audience
 * would act twice as often.
 */
const lively = new WeakSet<Room>()

/** In the demo shop an audience comes, writes, likes, buys and leaves while somebody is there to see it. */
export function gather(platform: Platform, shop: Shop, room: Room) {
  if (!shop.lively || lively.has(room)) return
  lively.add(room)
  const { random } = shop
  const act = audience(platform, room)
  // Each step sets the next timer only after it has acted, so a room has one pending at most.
  // `unref` lets the process exit while one is waiting.
  const next = () =>
    void setTimeout(
      () => {
        // With the last host gone the chain ends, and the room must leave the set, or a later
        // `gather` would find it there and do nothing.
        if (!hostsOf(platform, room).length) return void lively.delete(room)
        const does = random.weighted<Doing>([
          ['come', 4],
          ['write', 9],
          ['like', 8],
          ['add', 2],
          ['buy', 1],
          ['concern', 1],
          ['share', 1],
          ['leave', 3],
        ])
        act(random.pick(names), does, does === 'like' ? random.int(1, 9) : random.pick(words))
        next()
      },
      random.int(300, 1700),
    ).unref()
  next()
}

export const liveAudience: Area = {
  routes: [
    answersAt('SOCKET /chat/get_online_member', ({ shop, client, query }) => {
      // Ids are compared strictly, so a `room_id` that came as text finds no room, and then
      // nothing is pushed.
      const room = shop.rooms.find(one => one.kind === 'live' && one.id === query.room_id)
      if (room) client!.push({ msg_type: 'online', body: { Online: room.online, WatchCount: room.watch_num } })
    }),
  ],
}
