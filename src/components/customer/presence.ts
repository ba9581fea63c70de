import { onScopeDispose } from 'vue'
import { customerInit, hasCustomer } from '@/api/customer'
import type { CustomerChat } from '@/api/customer'
import { getGlobalStore } from '@/store'
import { customerChat } from '@/store/state'
import { showModal, showToast } from '@/utils/feedback'
import { isOn, sameId } from '@/utils/flags'
import { sessionEnded } from '@/utils/request'
import { useRouter } from '@/utils/router'
import { customerSocket } from './CustomerSocket'
import type { LastingHandlers } from './handlers'

/**
 * Keeps the agent reachable in the customer-service chat while the app runs: connected, counting unread messages and
 * asking for the agent's status. Every tab bar joins; connection, reconnect and poll exist once for all of them.
 */
const bars = new Set<symbol>()
let poll: ReturnType<typeof setInterval> | undefined
let reconnect: ReturnType<typeof setTimeout> | undefined
/** the last refusal of a status request, told once and not every five seconds */
let refusal = ''

const badStatus: Record<string, string> = {
  deleted: '当前登录客服已被删除，请重新登录',
  disabled: '当前登录客服已被禁用，请重新登录',
  kickout: '当前登录的帐号已从其他地方登录',
}

const handlers: LastingHandlers = {
  onLoginNav() {
    getGlobalStore().serverConnected = true
  },
  onReceiveNav({ client_type, to_user, uri_type }) {
    const store = getGlobalStore()
    if (client_type !== 1 && uri_type === 'message' && sameId(to_user, store.uid)) store.unreadMessageCount++
  },
  onSocketCloseNav({ msg_type }) {
    const store = getGlobalStore()
    if (msg_type === 'repeat_login') {
      store.customerManualClick = 'leave'
      showToast('您当前客服账号已经在别处登录', 'bottom')
      return
    }
    store.serverConnected = false
    clearTimeout(reconnect)
    reconnect = setTimeout(connect, 3000)
  },
  onReceiveErrorNav(error) {
    console.error('CustomerListener onReceiveErrorNav:', error.message)
  },
}

function connect() {
  clearTimeout(reconnect)
  const { customerManualClick, shopId, uid } = getGlobalStore()
  if (customerManualClick !== 'leave' && !customerSocket.isChatting) customerSocket.init({ id: uid, type: 1, shopId })
}

async function leaveDesk(text: string) {
  clearInterval(poll)
  poll = undefined
  getGlobalStore().customerManualClick = 'leave'
  await showModal({ title: '客服状态', content: text, showCancel: false })
  if (!bars.size) return
  customerSocket.close()
  await useRouter().switchTab('/pages/dashboard/index')
}

function askStatus() {
  const store = getGlobalStore()
  if (!store.serverConnected) return
  const { shop_id, id, avatar, nickname } = store.customerInfo
  const body = {
    shop_id: Number(shop_id),
    from_user: Number(id),
    to_user: 0,
    avatar,
    nickname,
    body: { client_session_id: customerSocket.clientSessionId },
  }
  customerSocket.request(
    { uri: 'get_customer_status', body },
    ({ body: { status, channels } }) => {
      refusal = ''
      if (status === 'ok') store.onlineChannels = channels as string[]
      const text = badStatus[String(status)]
      if (text && poll) void leaveDesk(text)
    },
    ({ message = '' }) => {
      if (message !== refusal) showToast(message)
      refusal = message
    },
  )
}

function disconnect() {
  customerSocket.close()
  clearTimeout(reconnect)
  getGlobalStore().serverConnected = false
}

/** Another shop's or another person's connection ends before theirs begins. */
function takeIdentity({ customer, settings, uid }: CustomerChat) {
  const store = getGlobalStore()
  const { shop_id, id } = store.customerInfo
  if (!sameId(shop_id, customer.shop_id) || !sameId(id, customer.id)) disconnect()
  Object.assign(store, {
    customerInfo: customer,
    customerSettings: { ...customerChat().customerSettings, ...settings },
    unreadMessageCount: customer.unread_message_count ?? 0,
    uid,
  })
}

async function start(bar: symbol) {
  if (!bars.has(bar)) return
  const store = getGlobalStore()
  const answer = await hasCustomer()
  if (answer.error !== 0 || !bars.has(bar)) return
  store.hasCustomer = true
  poll ??= setInterval(askStatus, 5000)
  const reply = await customerInit()
  if (!bars.has(bar)) return
  if (reply.error === 0) {
    takeIdentity(reply)
    customerSocket.setLastingEvents(handlers)
    connect()
  } else if ('uid' in reply) store.uid = Number(reply.uid)
}

function leave(bar: symbol) {
  bars.delete(bar)
  if (bars.size) return
  clearInterval(poll)
  poll = undefined
}

/** For a tab bar: the agent is present while at least one lives, and stays connected until the logout. */
export function useChatPresence() {
  const { customerInfo, isMultistore, shopId } = getGlobalStore()
  // the shop that has been opened may have no chat that would take its place
  if (!sameId(customerInfo.shop_id, shopId)) disconnect()
  if (isOn(isMultistore)) return
  const bar = Symbol()
  bars.add(bar)
  onScopeDispose(() => leave(bar))
  // behind the calls that the page itself shows
  setTimeout(start, 0, bar)
}

sessionEnded.on(() => {
  bars.forEach(leave)
  clearTimeout(reconnect)
  customerSocket.reset()
  Object.assign(getGlobalStore(), customerChat())
})
