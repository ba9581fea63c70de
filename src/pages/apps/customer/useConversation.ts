/*
 * Loads one chat session with its messages and keeps both current through socket messages,
 * requests and reconnects. `open` reads the session first, then its newest page; afterwards
 * `receive` adds what the socket brings, and `more` fetches older pages. When the connection
 * changes, the ids on the page are remembered, and `renew` fetches what was missed since. Until
 * that has succeeded, `read` marks nothing as read. Nearly every step depends on `session`, which
 * stays undefined until `load` has filled it.
 */
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import {
  chatSide,
  chatStatus,
  customerGetMemberStatus,
  customerGetMessages,
  customerGetOneSession,
  customerGetSettings,
} from '@/api/customer'
import type { ChatMessage, ChatSession } from '@/api/customer'
import { onAppReturn } from '@/composables/onAppReturn'
import { useInsistent } from '@/composables/useInsistent'
import { usePageTimers } from '@/composables/usePageTimers'
import { askChat, isEcho, isForAgent } from '@/components/customer/commands'
import type { ChatSocketCommand } from '@/components/customer/commands'
import { addNotice, addOlder, addRow, catchUp, findRow, idsOf, removeRow, whole } from '@/components/customer/messages'
import type { ChatRow, RowPage } from '@/components/customer/messages'
import { outboxOf, recognise } from '@/components/customer/outbox'
import { chatReceived, enterChat } from '@/components/customer/presence'
import { isAppHidden } from '@/platform/app'
import { navigateBack, onPageHide, onPageShow, topPage, usePage } from '@/platform/pages'
import { useGlobalStore } from '@/store'
import { failureText, showToast, whileOpening } from '@/utils/feedback'
import { isOn, isOne, sameId } from '@/utils/flags'
import { customerSocket } from '@/utils/socket/CustomerSocket'
import type { SocketMessage } from '@/utils/socket/frames'

/** The conversation with one member: its messages, kept up to date whatever the connection does. */
export function useConversation(id: string) {
  const store = useGlobalStore()
  const page = usePage()
  const { after, every } = usePageTimers()

  const session = ref<ChatSession>()
  const pages = ref<RowPage[]>([])
  // An empty cursor means that nothing has been loaded yet or, together with `finished`, that
  // nothing older is left.
  const older = reactive({ loading: false, failed: false, finished: false, cursor: '' })
  const state = reactive({
    /** the session could not be read */
    failed: false,
    memberTypes: false,
    status: chatStatus.none as number,
    colleague: '',
    /** what the page says of it */
    connection: '' as '' | 'failed' | 'connected',
  })

  const connected = computed(() => store.serverConnected)
  const ended = computed(() => isOne(session.value?.is_end))
  // Built anew for each request, because the member is known only once the session has loaded.
  const target = () => ({ session: id, member: session.value?.member_id, quiet: true })
  // A page beneath another one, or in a hidden app, does not count as seen.
  const isShown = () => topPage.value === page && !isAppHidden()

  /** A request about this session; what the server refuses stands among the messages. */
  async function ask(command: ChatSocketCommand, content: object | null = {}) {
    const reply = await askChat(command, content, target())
    // A refusal has an error number and becomes a notice; a lost answer has none, so its outcome
    // is open and only a toast tells of it.
    if (reply.error) addNotice(pages.value, failureText(reply))
    else if (reply.error === undefined) showToast(failureText(reply))
    return reply
  }

  // what is unread

  let unread = 0
  /** The ids on the page when the connection broke. What came after them has to be there before anything counts as read. */
  let before: Set<string> | undefined
  function read() {
    // What is held back here stays in `unread`, and a later call takes it along: on page show, on
    // app return or after catching up.
    if (!isShown() || ended.value || !session.value || !connected.value || before) return
    // The shared count may be lower than this one: 2 less 3 gives 0, not -1. Setting `unread` to 0
    // keeps the same messages from being subtracted twice.
    store.unreadMessageCount = Math.max(0, store.unreadMessageCount - unread)
    unread = 0
    void askChat('set_read', null, target())
  }

  onPageShow(() => {
    store.currentSessionId = id
    read()
  })
  const leave = () => {
    // Another conversation may have put its own id here already, and that one has to stay.
    if (store.currentSessionId === id) store.currentSessionId = ''
  }
  onAppReturn(read)
  onPageHide(leave)
  onScopeDispose(leave)

  // the messages

  /** What was taken back may still be in a list that was asked for before. */
  const gone = new Set<string>()
  const present = (rows: ChatRow[]) => rows.filter(row => !gone.has(String(row.id)))

  /** Takes a message back; what it answers puts it there again. */
  function remove(message: string) {
    // The id is noted before the row goes, so that `present` keeps it out of lists still on their
    // way. The returned function undoes both.
    gone.add(message)
    const putBack = removeRow(pages.value, message)
    return () => {
      gone.delete(message)
      putBack()
    }
  }

  async function loadPage(is_history: 0 | 1) {
    const first = !older.cursor
    older.loading = true
    older.failed = false
    const reply = await customerGetMessages({ last_id: older.cursor, session_id: id, is_history })
    older.loading = false
    older.failed = reply.error !== 0
    if (reply.error !== 0) return
    const { last_id, pageSize } = reply
    const list = reply.list.map(whole)
    older.cursor = last_id || ''
    // A short page ends the history only from the second one on. With a `pageSize` of 20, a first
    // page of 12 goes on as long as there is a cursor.
    older.finished = !older.cursor || (!first && list.length < pageSize)
    addOlder(pages.value, present(first ? recognise(id, list) : list))
    if (!first) return
    if (!pages.value.length) pages.value.push({ page: 1, rows: [], stale: false })
    // Messages still in the outbox are not among the stored ones, so reopening the conversation
    // would lose sight of them.
    const waiting = outboxOf(id).rows.filter(row => !row.withdrawn && !findRow(pages.value, row.id))
    waiting.forEach(row => addRow(pages.value, row))
  }

  const more = async () => {
    // A failure stops the automatic loading; calling `loadPage` directly clears it and tries the
    // same cursor again.
    if (session.value && !older.loading && !older.finished && !older.failed) await loadPage(0)
  }

  /** Whether the session still is this agent's to answer. */
  async function checkStatus() {
    if (!session.value) return
    const reply = await customerGetMemberStatus({ member_id: session.value.member_id }, false)
    if (reply.error !== 0 || !session.value) return
    state.status = Number(reply.chat_status)
    // A session that a colleague serves counts as ended here, which also stops `read`.
    if (state.status === chatStatus.other) session.value.is_end = 1
    state.colleague = reply.chat_customer ?? ''
  }

  async function load() {
    state.failed = false
    const entered = await enterChat()
    if (entered.error !== 0) showToast(failureText(entered))
    // If entering failed, its reply takes the place of the session's, so one check below handles
    // both failures.
    const reply = entered.error === 0 ? await customerGetOneSession({ id }) : entered
    state.failed = reply.error !== 0
    if (reply.error !== 0 || !('session' in reply)) return
    const { list, ...record } = reply.session
    session.value = record
    const { is_end } = record
    customerSocket.origins.set(id, record)
    customerSocket.sessionId = id
    unread = Number(record.count || 0)
    // An ended session asks for history and also learns who serves the member now.
    await Promise.all([loadPage(isOne(is_end) ? 1 : 0), isOne(is_end) && checkStatus()])
    // The list that came with the session is used only when the first page brought no rows.
    if (list?.length && !pages.value[0]?.rows.length) addOlder(pages.value, list.map(whole))
    read()
  }
  // Kept so that `renew` can wait for a load still running instead of working beside it.
  let loaded: Promise<void> = Promise.resolve()
  const open = () => whileOpening((loaded = load()))

  // after a lost connection

  async function readMissed(loud = false) {
    if (!older.cursor && older.failed) await loadPage(0)
    // An empty set from the time of the break gives nothing to meet, so the ids now on the page
    // are used.
    const known = before?.size ? before : idsOf(pages.value)
    const stored: ChatMessage[] = []
    // Walks back from the newest page until it meets a known message. With 1 to 10 known, 18
    // stored and pages of 5, it reads 14–18, then 9–13, and stops; putting each page in front
    // keeps the order.
    for (let last_id = ''; ;) {
      const reply = await customerGetMessages({ last_id, session_id: id, is_history: 0 }, loud)
      // `before` is still set at this point, so nothing counts as read until a later attempt
      // succeeds.
      if (reply.error !== 0) return false
      const list = reply.list.map(whole)
      stored.unshift(...list)
      last_id = reply.last_id
      const touches = !known.size || list.some(message => known.has(String(message.id)))
      if (touches || !last_id || list.length < reply.pageSize) break
    }
    const missed = catchUp(pages.value, present(recognise(id, stored)), known)
    // the connection has begun with a count of them
    unread += missed.filter(message => message.client_type === chatSide.member).length
    before = undefined
    read()
    return true
  }

  const renew = useInsistent(async () => {
    await loaded
    const reply = await customerGetOneSession({ id }, false)
    if (reply.error === 0 && session.value) {
      const { is_end, is_online } = reply.session
      Object.assign(session.value, { is_end, is_online })
      // a colleague may serve the member by now
      await checkStatus()
    }
    // The missed messages are fetched even if the session was not, but only both together count as
    // done.
    return (await readMissed()) && reply.error === 0
  })

  watch(
    connected,
    on => {
      if (!session.value) return
      state.memberTypes = false
      // `??=` keeps the ids of the first break. If the connection drops again before catching up,
      // the gap still starts there.
      before ??= idsOf(pages.value)
      if (on) {
        void renew()
        if (!state.connection) return
        state.connection = 'connected'
        // A new break within the 1.5 seconds has set 'failed', which must not be wiped.
        after(1500, () => state.connection === 'connected' && (state.connection = ''))
      } else if (store.customerManualClick !== 'leave') state.connection = 'failed'
    },
    { flush: 'sync' },
  )

  // what arrives

  const commands: Record<string, (message: SocketMessage) => unknown> = {
    typing: () => (state.memberTypes = true),
    untyping: () => (state.memberTypes = false),
    online: ({ body }) => move(body, 1, '会员进入会话'),
    offline: ({ body }) => move(body, 0, '会员离开会话'),
    stop_session() {
      // `receive` lets no command through without a session, which is what the `!` here relies on.
      session.value!.is_end = 1
      return checkStatus()
    },
    pass_session: checkStatus,
    timeout_stop_session_remind: () => (session.value!.is_timeout_remind = 1),
    withdraw_message: ({ body }) => remove(String(body.message_id)),
  }

  function move({ session_ids }: SocketMessage['body'], is_online: 0 | 1, text: string) {
    // The ids may be one value or a list: 7 becomes [7], and [7, 8] stays as it is.
    if (![session_ids].flat().some(one => sameId(one, id))) return
    session.value!.is_online = is_online
    addNotice(pages.value, text)
  }

  function receive(message: SocketMessage) {
    if (!session.value || isEcho(message)) return
    const { msg_type = '', uri_type, session_id, body } = message
    const here = sameId(session_id, id)
    // some commands name several sessions or none
    const concerns = here || !!body.session_ids || (!session_id && /typing$/.test(msg_type))
    if (isForAgent(message) && concerns) {
      if (uri_type === 'message') take(whole(message as unknown as ChatMessage))
      else void commands[msg_type]?.(message)
    }
    // Stands outside the check above, so a tip for this session shows even if the message was not
    // for the agent.
    if (here && isOn(body.tip_message)) addNotice(pages.value, String(body.tip_message))
  }

  function take(message: ChatMessage) {
    state.memberTypes = false
    // The same message can come by socket and by catching up; the second one adds no row and no
    // count.
    if (findRow(pages.value, message.id)) return
    addRow(pages.value, message)
    // `unread` grows only while the page is out of sight; otherwise `read` reports the message at
    // once.
    if (message.client_type === chatSide.member && !isShown()) unread++
    read()
  }
  chatReceived.on(receive)

  every(10000, async () => {
    const reply = await customerGetSettings({}, false)
    // Merging keeps settings that the reply leaves out, and a failed request changes nothing.
    if (reply.error === 0) store.customerSettings = { ...store.customerSettings, ...reply.settings }
  })

  if (id) void open()
  else void navigateBack()
  return {
    ...{ id, session, pages, older, state, connected, ended, target },
    ...{ open, more, loadPage, remove, checkStatus, ask },
    /** looks for what the server has stored; false when it did not answer */
    lookAgain: () => readMissed(true),
  }
}

export type Conversation = ReturnType<typeof useConversation>
