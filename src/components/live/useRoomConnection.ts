import { onScopeDispose, ref, shallowRef } from 'vue'
import { onReconnect } from '@/composables/onReconnect'
import { usePageTimers } from '@/composables/usePageTimers'
import { customerSocket, LIVE } from '@/utils/socket/CustomerSocket'
import type { SocketMessage } from '@/utils/socket/frames'
import type { LiveApp, Said } from './apps'
import { keepNewest } from './room'
import type { AudienceEvent, LiveCommentItem, LiveRoom } from './room'

interface Listeners {
  /** the shop's back office stops the room for now, or for good */
  onOrder: (order: 'stop_live' | 'close_live') => void
  /** connected again: what was said and done meanwhile has been missed */
  onBack: () => void
}

/** How long a connection that broke is left alone, and how long somebody's doing stays on screen. */
const pause = 3000
/** How long a login may take. */
const patience = 8000

/** The connection on which an audience is heard. A burst of comments changes the page once. */
export function useRoomConnection(app: LiveApp, room: LiveRoom, { onOrder, onBack }: Listeners) {
  const { after, every } = usePageTimers()
  const connected = ref(false)
  /** the room was opened on another device, which hears the audience from then on */
  const taken = ref(false)
  const comments = shallowRef<LiveCommentItem[]>([])
  const event = shallowRef<AudienceEvent>()

  let lastId = 0
  const { most, rest, pause: beat } = app.comments
  const numbered = (said: Said) => ({ ...said, id: ++lastId })
  let heard: LiveCommentItem[] = []
  let likes = 0
  let beats = 0
  let stopBeat = () => {}
  let stopAsking = () => {}
  let stopTrying = () => {}
  let stopEvent = () => {}

  function show() {
    if (app.kind === LIVE && beats++ % 3 === 0) room.like_num = likes
    if (!heard.length) return
    comments.value = keepNewest([...comments.value, ...heard], most, rest)
    heard = []
  }

  /** Before the server is asked for the comments: its answer replaces them, but for what is heard meanwhile. */
  function renew() {
    const since = lastId
    return (said: Said[]) => {
      const isNew = ({ id, name, content }: LiveCommentItem) =>
        id > since && !said.some(one => one.name === name && one.content === content)
      const late = [...comments.value, ...heard].filter(isNew)
      heard = []
      comments.value = [...said.map(numbered), ...late]
    }
  }

  function receive({ msg_type, body }: SocketMessage) {
    if (msg_type === 'text') return void heard.push(numbered(app.hear(body)))
    if (app.kind !== LIVE) return
    if (msg_type === 'click_like') likes = Number(body.clickNum) || 0
    else if (msg_type === 'online') {
      room.online = Number(body.Online) || 0
      room.watch_num = Number(body.WatchCount) || 0
    } else if (msg_type === 'dynamic') {
      event.value = { type: String(body.type), name: String(body.name ?? '') }
      stopEvent()
      stopEvent = after(pause, () => (event.value = undefined))
    } else if (msg_type === 'stop_live' || msg_type === 'close_live') onOrder(msg_type)
  }

  const [shop_id, room_id] = [() => Number(room.shop_id), () => Number(room.id)]
  const askOnline = () =>
    customerSocket.request({
      uri: '/chat/get_online_member',
      body: { id: 0, shop_id: shop_id(), room_id: room_id(), msg_type: 'online' },
    })

  /** The connection is no good any more, whether it has ended or not: another one takes its place. */
  function replace() {
    connected.value = false
    stopAsking()
    stopTrying()
    if (taken.value) return
    customerSocket.close(app.kind)
    stopTrying = after(pause, () => connect(true))
  }

  function connect(again = false) {
    stopAsking()
    stopTrying()
    stopTrying = after(patience, replace)
    connected.value = taken.value = false
    /** how often the count was asked for since anything was heard */
    let asked = 0
    customerSocket.init({
      id: Number(room.host),
      type: 1,
      shopId: shop_id(),
      roomId: room_id(),
      socketType: app.kind,
      onLogin() {
        stopTrying()
        connected.value = true
        beats = 0
        stopBeat()
        stopBeat = every(beat, show)
        // a round that waited for the answer would never tell a dead line
        if (app.kind === LIVE) stopAsking = every(5000, () => void (asked++ < 3 ? askOnline() : replace()))
        if (again) onBack()
      },
      onReceive(message) {
        asked = 0
        receive(message)
      },
      onReceiveError() {
        asked = 0
        // before the login nothing else is asked for
        if (!connected.value) replace()
      },
      onSocketClose({ msg_type }) {
        taken.value ||= msg_type === 'repeat_login'
        replace()
      },
    })
  }

  /** The device is online again: the old connection may be dead without knowing it. */
  onReconnect(() => {
    if (!room.shop_id || taken.value) return
    customerSocket.close(app.kind)
    connect(true)
  })
  onScopeDispose(() => customerSocket.close())

  return {
    connected,
    taken,
    comments,
    event,
    renew,
    /** The room has the phone's connection for itself. */
    open() {
      customerSocket.close()
      connect()
    },
  }
}
