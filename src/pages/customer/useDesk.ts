import { computed, ref, shallowRef, watch } from 'vue'
import { customerGetHistorySessions, customerGetOnlineChannels, customerGetSessions, workStatus } from '@/api/customer'
import type { ChatSession } from '@/api/customer'
import { useHandOff } from '@/composables/useHandOff'
import { useInsistent } from '@/composables/useInsistent'
import { usePageTimers } from '@/composables/usePageTimers'
import { askChat, isEcho, isForAgent } from '@/components/customer/commands'
import { chatReceived, enterChat, isOnScreen } from '@/components/customer/presence'
import { messageStored } from '@/components/customer/outbox'
import { tickWaiting } from '@/components/customer/waiting'
import { chooseStatus } from '@/components/customer/work-status'
import type { Choice } from '@/components/customer/work-status'
import { onPageShow } from '@/platform/pages'
import { useGlobalStore } from '@/store'
import { showModal } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { inManner } from '@/utils/request'
import { useRouter } from '@/utils/router'
import { applyPushedMessage, isOnPc, markRead, mergeCurrentSessions, unreadOf } from './sessions'

export type DeskTab = 'current' | 'history'

/** The agent's desk: the connection's state, the sessions and what waits, kept up to date while the page lives. */
export function useDesk() {
  const store = useGlobalStore()
  const router = useRouter()
  const { give, take } = useHandOff()
  const { after, every } = usePageTimers()

  const tab = ref<DeskTab>('current')
  /** absent until they were loaded */
  const current = shallowRef<ChatSession[]>()
  const history = shallowRef<ChatSession[]>()
  const queued = ref<number>()
  /** why the person can't answer members, when the server says so */
  const refusal = ref<string>()

  const connected = computed(() => store.serverConnected)
  const away = computed(() => store.customerManualClick === 'leave')
  const onPc = computed(() => isOnPc(store.onlineChannels))
  const hasNotice = computed(() => Number(store.customerSettings.system?.order_notice) > 0)

  /** for each list that is on its way, the sessions that were written to since it was asked for */
  let asked: Set<string>[] = []

  async function loadCurrent() {
    const heard = new Set<string>()
    asked.push(heard)
    const reply = await customerGetSessions()
    if (reply.error !== 0) return false
    // a later question may have been answered before this one
    if (!asked.includes(heard)) return true
    asked = asked.slice(asked.indexOf(heard) + 1)
    current.value = mergeCurrentSessions(current.value ?? [], reply.sessions, heard)
    store.unreadMessageCount = unreadOf(current.value)
    // what was missed before them is in the next answer, which may be on its way
    if (heard.size && !asked.length) after(1000, () => void inManner({ quiet: true }, loadCurrent))
    return true
  }

  async function loadHistory() {
    const reply = await customerGetHistorySessions()
    if (reply.error === 0) history.value = reply.sessions
    return reply.error === 0
  }

  const load = useInsistent(() => (tab.value === 'current' ? loadCurrent() : loadHistory()))

  async function openSessionChat(id: string, is_wechat_message?: 0 | 1) {
    const query = { id, ...(is_wechat_message && { is_wechat_message }) }
    await router.push({ path: '/pages/apps/customer/chat', query })
  }

  /** A session that the chat page wants to go on with; one that isn't there yet waits for the next load. */
  async function openHandedSession() {
    const wanted = take('goto_customer_session')
    if (!wanted) return
    const { session_id, member_id, is_wechat_message } = wanted
    // the other list may be the one on screen
    if (!session_id && tab.value !== 'current') await loadCurrent()
    const id = session_id ?? current.value?.find(row => sameId(row.member_id, member_id))?.id
    if (id) await openSessionChat(id, is_wechat_message)
    else give('goto_customer_session', { session_id, member_id, is_wechat_message })
  }

  async function refresh() {
    void ask()
    if (await load()) await openHandedSession()
  }

  async function enter() {
    const reply = await enterChat()
    if (reply.error !== undefined) refusal.value = reply.error === 0 ? undefined : (reply.message ?? '')
    if (reply.error === 0 && connected.value) await refresh()
  }

  /** What is counted while the agent looks on. */
  async function ask() {
    if (refusal.value !== undefined) return
    if (!connected.value) {
      const reply = await customerGetOnlineChannels({}, false)
      if (reply.error === 0 && !connected.value) store.onlineChannels = reply.channels
      return
    }
    const count = async (command: 'get_queue_sessions_count' | 'get_new_order_count') => {
      const reply = await askChat(command, {}, { quiet: true })
      return reply.error === 0 ? Number(reply.record.body.count ?? 0) : undefined
    }
    const notice = hasNotice.value && store.customerInfo.id ? count('get_new_order_count') : undefined
    queued.value = (await count('get_queue_sessions_count')) ?? queued.value
    store.newOrderCount = (await notice) ?? store.newOrderCount
  }

  function receive(message: Parameters<typeof applyPushedMessage>[1]) {
    if (!isForAgent(message) || isEcho(message)) return
    const next = applyPushedMessage(current.value ?? [], message)
    const { session_id = '', uri_type } = message
    if (uri_type === 'message') asked.forEach(heard => heard.add(String(session_id)))
    // the chat above shows it already
    if (current.value || next.rows.length)
      current.value = isOnScreen(session_id) ? markRead(next.rows, session_id) : next.rows
    if (next.reload) void load()
  }

  async function choose(choice: Choice) {
    const before = store.customerManualClick
    if (connected.value && choice === before) return
    if (choice !== 'leave') {
      const told = await chooseStatus(choice)
      if (!connected.value) await enterChat()
      else if (told && before === 'busy') void Promise.all([load(), loadHistory()])
      return
    }
    if (!connected.value) return
    const content = '当前PC端客服状态为在线或忙碌，是否要同时将PC端客服置为离线?'
    const all = onPc.value && (await showModal({ title: '提示', content, confirmText: '是', cancelText: '否' })).confirm
    if (!(await chooseStatus('leave', all))) return
    if (all) store.onlineChannels = []
    current.value = history.value = undefined
  }

  onPageShow(() => void enter())
  watch(connected, on => {
    queued.value = undefined
    if (on) void refresh()
  })
  watch(tab, () => void load())
  chatReceived.on(receive)
  // a picture may still have been on its way when its chat was left
  messageStored.on(session => isOnScreen(session) || void load())
  every(3000, ask)
  every(1000, () => {
    if (current.value) current.value = tickWaiting(current.value)
  })

  const working = computed(() => connected.value && !away.value)
  const status = computed(() => {
    const { work_status } = store.customerInfo
    if (!connected.value) return workStatus.offline
    return work_status === workStatus.online || work_status === workStatus.busy ? work_status : workStatus.offline
  })

  function open(session: ChatSession) {
    if (tab.value === 'current') current.value = markRead(current.value ?? [], session.id)
    return openSessionChat(session.id)
  }

  return {
    ...{ tab, current, history, queued, refusal },
    ...{ connected, working, away, onPc, status, hasNotice },
    ...{ load, open, openSessionChat, choose },
  }
}
