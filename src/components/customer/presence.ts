import { chatSide, customerInit, hasCustomer, workStatus } from '@/api/customer'
import type { CustomerChat } from '@/api/customer'
import { useInsistent } from '@/composables/useInsistent'
import { usePageTimers } from '@/composables/usePageTimers'
import { isAppHidden, onAppShow } from '@/platform/app'
import { createChannel } from '@/platform/channel'
import { getGlobalStore } from '@/store'
import { customerChat } from '@/store/state'
import { failureText, showModal, showToast } from '@/utils/feedback'
import { isOn, sameId } from '@/utils/flags'
import { ApiStatus, sessionEnded } from '@/utils/request'
import { useRouter } from '@/utils/router'
import { CUSTOMER, customerSocket } from '@/utils/socket/CustomerSocket'
import type { SocketMessage } from '@/utils/socket/frames'
import type { LastingHandlers } from '@/utils/socket/handlers'
import { askChat, isForAgent } from './commands'
import { chooseStatus, keepStatus, sendWorkStatus, statusOf } from './work-status'

/**
 * Keeps the agent reachable in the customer-service chat while the app runs: connected, counting unread messages and
 * asking for the agent's status. Tab bars and chat pages share the one connection, its reconnect and its poll.
 */
let poll: ReturnType<typeof setInterval> | undefined
let reconnect: ReturnType<typeof setTimeout> | undefined
/** the last refusal of a status request, told once and not every five seconds */
let refusal = ''
/** counts the messages of members: a number that was asked for before one of them is out of date */
let heard = 0
/** counts the people who have signed out: what was asked for one of them is dropped */
let gone = 0

/** Everything that the platform pushes to the agent, for the pages that show it. */
export const chatReceived = createChannel<SocketMessage>()

/** The session's chat is open before the agent's eyes. */
export function isOnScreen(session?: string) {
  const { currentSessionId } = getGlobalStore()
  return !!currentSessionId && sameId(session, currentSessionId) && !isAppHidden()
}

/** Inside a store there is no chat: its members write to the shop. */
const hasDesk = () => !isOn(getGlobalStore().isMultistore)

const badStatus: Record<string, string> = {
  deleted: '当前登录客服已被删除，请重新登录',
  disabled: '当前登录客服已被禁用，请重新登录',
  kickout: '当前登录的帐号已从其他地方登录',
}

const channelsOf = (channels: unknown) => (Array.isArray(channels) ? channels.map(String) : [])

/** Another client of the agent has changed the status. */
function followClient({ msg_type = '', body }: SocketMessage) {
  const store = getGlobalStore()
  const choice = ({ self_online: 'online', self_busy: 'busy', self_offline: 'leave' } as const)[msg_type]
  if (!choice) return
  const channel = String(body.channel ?? '')
  const others = store.onlineChannels.filter(one => one !== channel)
  store.onlineChannels = choice === 'leave' || !channel ? others : [...others, channel]
  const before = store.customerManualClick
  if (choice === 'leave') {
    if (isOn(body.sync_offline) && before !== 'leave') void chooseStatus('leave')
    return
  }
  keepStatus(statusOf[choice], false)
  store.customerManualClick = choice
  if (before && before !== choice) void sendWorkStatus(statusOf[choice])
}

/** The agent goes on with another phone. */
async function giveWay() {
  getGlobalStore().customerManualClick = 'leave'
  showToast('您当前客服账号已经在别处登录')
  await sendWorkStatus(workStatus.offline, false, true)
  customerSocket.close(CUSTOMER)
}

const handlers: LastingHandlers = {
  onLoginNav() {
    const store = getGlobalStore()
    const known = store.customerInfo.manual_work_status
    store.serverConnected = true
    keepStatus(known === workStatus.busy ? workStatus.busy : workStatus.online, false)
    poll ??= setInterval(askStatus, 5000)
    const choice = store.customerManualClick
    if (choice && choice !== 'leave' && statusOf[choice] !== known) void sendWorkStatus(statusOf[choice])
  },
  onReceiveNav(message) {
    const store = getGlobalStore()
    const { client_type, uri_type, session_id } = message
    if (isForAgent(message)) {
      if (uri_type === 'command') followClient(message)
      // what is on screen has been read
      else if (uri_type === 'message' && client_type !== chatSide.staff && !isOnScreen(session_id)) {
        heard++
        store.unreadMessageCount++
      }
    }
    chatReceived.emit(message)
  },
  onSocketCloseNav({ msg_type }) {
    const store = getGlobalStore()
    if (msg_type === 'repeat_login') return void giveWay()
    store.serverConnected = false
    comeBack()
  },
  onReceiveErrorNav(error) {
    console.error('CustomerListener onReceiveErrorNav:', error.message)
    comeBack()
  },
}

function comeBack() {
  clearTimeout(reconnect)
  if (hasDesk() && getGlobalStore().customerManualClick !== 'leave') reconnect = setTimeout(enterChat, 3000)
}

/** Opens the connection where there is none, unless the agent has left. */
function connect() {
  clearTimeout(reconnect)
  const { customerManualClick, shopId, uid } = getGlobalStore()
  if (hasDesk() && customerManualClick !== 'leave' && !customerSocket.isChatting)
    customerSocket.init({ id: uid, type: 1, shopId })
}

async function leaveDesk(text: string) {
  const mine = gone
  clearInterval(poll)
  poll = undefined
  getGlobalStore().customerManualClick = 'leave'
  await showModal({ title: '客服状态', content: text, showCancel: false })
  if (mine !== gone) return
  customerSocket.close(CUSTOMER)
  await useRouter().switchTab('/pages/dashboard/index')
}

async function askStatus() {
  const store = getGlobalStore()
  if (!store.serverConnected) return
  const mine = gone
  const content = { client_session_id: customerSocket.clientSessionId }
  const reply = await askChat('get_customer_status', content, { quiet: true })
  if (mine !== gone || !poll) return
  if (reply.error === 0) {
    const { status, channels } = reply.record.body
    refusal = ''
    if (status === 'ok') store.onlineChannels = channelsOf(channels)
    const text = badStatus[String(status)]
    if (text) void leaveDesk(text)
  } else if (reply.error === undefined) {
    // a line that has gone silent without an end
    if (store.serverConnected) customerSocket.close(CUSTOMER)
  } else {
    const text = failureText(reply)
    if (text !== refusal) showToast(text)
    refusal = text
  }
}

function disconnect() {
  customerSocket.close(CUSTOMER)
  clearTimeout(reconnect)
  getGlobalStore().serverConnected = false
}

/** Another shop's or another person's connection ends before theirs begins. */
function takeIdentity({ channels, uid, ...reply }: CustomerChat, isCounted: boolean) {
  const store = getGlobalStore()
  const { shop_id, id, work_status, manual_work_status } = store.customerInfo
  const none = customerChat()
  const customer = { ...none.customerInfo, ...reply.customer }
  customer.work_status = Number(customer.work_status)
  customer.manual_work_status = Number(customer.manual_work_status)
  const same = sameId(shop_id, customer.shop_id) && sameId(id, customer.id)
  if (!same) disconnect()
  const choice = store.customerManualClick
  // another client has taken the agent offline meanwhile
  if (choice && !store.serverConnected && customer.manual_work_status === 0 && manual_work_status === statusOf[choice])
    store.customerManualClick = 'leave'
  Object.assign(store, {
    // while it is connected, the app knows its own status best
    customerInfo: store.serverConnected ? { ...customer, work_status } : customer,
    customerSettings: { ...none.customerSettings, ...reply.settings },
    unreadMessageCount: same && isCounted ? store.unreadMessageCount : Number(customer.unread_message_count ?? 0),
    onlineChannels: channelsOf(channels),
    uid,
  })
}

/** Under way for a shop: whoever asks meanwhile hears the same answer. */
let entering: { shop: unknown; reply: ReturnType<typeof enter> } | undefined

/** Reads who the agent is, and connects. Without an answer it tries again for as long as it takes. */
export function enterChat() {
  const { shopId: shop } = getGlobalStore()
  if (entering && sameId(entering.shop, shop)) return entering.reply
  const mine = { shop, reply: enter(shop) }
  entering = mine
  void mine.reply.finally(() => {
    if (entering === mine) entering = undefined
  })
  return mine.reply
}

async function enter(shop: unknown) {
  clearTimeout(reconnect)
  const [mine, before] = [gone, heard]
  const reply = await customerInit()
  if (mine !== gone || !sameId(shop, getGlobalStore().shopId)) return reply
  if (reply.error === 0) {
    takeIdentity(reply, before !== heard)
    customerSocket.setLastingEvents(handlers)
    connect()
  } else if ('uid' in reply) getGlobalStore().uid = Number(reply.uid)
  else if (reply.error === undefined || reply.error === ApiStatus.LEFT) comeBack()
  return reply
}

/** For a tab bar: the agent is present from then on, and stays connected until the logout. */
export function useChatPresence() {
  const store = getGlobalStore()
  // the shop that has been opened may have no chat that would take its place, and a store has none
  if (!hasDesk() || !sameId(store.customerInfo.shop_id, store.shopId)) disconnect()
  if (!hasDesk()) return
  const ask = useInsistent(async () => {
    const reply = await hasCustomer()
    if (reply.error === 0) {
      store.hasCustomer = true
      void enterChat()
    }
    return reply.error !== undefined
  })
  // behind the calls that the page itself shows
  usePageTimers().after(0, ask)
}

/** Back from the background nobody waits for the next try. */
onAppShow(() => {
  if (hasDesk() && getGlobalStore().customerInfo.id && !getGlobalStore().serverConnected) void enterChat()
})

sessionEnded.on(() => {
  gone++
  entering = undefined
  clearInterval(poll)
  poll = undefined
  clearTimeout(reconnect)
  customerSocket.reset()
  Object.assign(getGlobalStore(), customerChat())
})
