import { reactive, watch } from 'vue'
import { chatSide } from '@/api/customer'
import type { ChatContent, ChatKind, ChatMessage } from '@/api/customer'
import { usePageTimers } from '@/composables/usePageTimers'
import { askChat, sendToMember } from '@/components/customer/commands'
import { addNotice, addRow, isStored, localId, removeRow } from '@/components/customer/messages'
import type { ChatRow } from '@/components/customer/messages'
import { arrive, mirror, outboxOf, settle, targetOf } from '@/components/customer/outbox'
import { unixNow } from '@/components/customer/waiting'
import { useGlobalStore } from '@/store'
import { failureText, showModal, showToast } from '@/utils/feedback'
import { isOn, sameId } from '@/utils/flags'
import { uploadImage } from '@/utils/methods/upload'
import { customerSocket } from '@/utils/socket/CustomerSocket'
import { useCoupons } from './coupons'
import type { Conversation } from './useConversation'

const offline = '服务器未连接，无法操作'

/** Waits until something holds, but not for ever. */
const until = (holds: () => unknown, ms: number) =>
  new Promise<void>(resolve => {
    const go = () => {
      clearTimeout(limit)
      stop()
      resolve()
    }
    const limit = setTimeout(go, ms)
    const stop = watch(holds, on => on && go(), { flush: 'sync' })
    if (holds()) go()
  })

/**
 * What the agent sends into a conversation. It stands there at once, arrives in the order in which it was sent, bears a
 * mark when it did not, and is never sent twice without looking for it first. `mirrored`: all of it goes out through
 * the WeChat official account too.
 */
export function useSending(talk: Conversation, mirrored: boolean) {
  const { id, session, pages, state, connected, ended, target, ask, remove, checkStatus, lookAgain } = talk
  const box = outboxOf(id)
  const store = useGlobalStore()
  const { after } = usePageTimers()

  let idle: (() => void) | undefined
  function typed(text: string) {
    if (!isOn(store.customerSettings.system?.input_status ?? 1) || !connected.value || ended.value) return
    idle?.()
    idle = undefined
    void askChat(text ? 'typing' : 'untyping', null, target())
    if (text) idle = after(5000, () => typed(''))
  }

  let give: ReturnType<typeof useCoupons>
  watch(
    () => session.value?.member_id,
    member => (give = useCoupons(String(member))),
  )

  /** What must have succeeded before the message itself may go out. */
  async function prepare(row: ChatRow) {
    if (row.file) {
      // one that was taken back holds nobody up
      const reply = await Promise.race([uploadImage(row.file, false), until(() => row.withdrawn, 60000)])
      if (!reply || row.withdrawn) return false
      if (reply.error !== 0) showToast(failureText(reply))
      else {
        row.body.image = reply.data.path
        delete row.file
      }
      return reply.error === 0
    }
    if (row.msg_type !== 'coupon' || row.granted) return true
    const given = await give(row.body.coupon!.id)
    if (given === false) drop(row)
    row.granted = !!given
    return row.granted
  }

  function drop(row: ChatRow) {
    removeRow(pages.value, row.id)
    settle(row)
  }

  /** Its answer comes wrapped: the next message waits for this one to leave, and not for what it is told. */
  async function leave(row: ChatRow) {
    // whoever has taken a photo comes back to an app that is just connecting again
    await until(() => connected.value, 10000)
    // somebody else may have signed in by now
    if (row.withdrawn || !sameId(row.from_user, store.customerInfo.id)) return undefined
    return { answer: sendToMember(row.msg_type as ChatKind, { ...row.body }, { ...targetOf(row), quiet: true }) }
  }

  async function deliver(row: ChatRow) {
    const leaving = Promise.all([prepare(row), box.turn]).then(([isReady]) => (isReady ? leave(row) : undefined))
    box.turn = leaving
    const sent = await leaving
    if (!sent && row.withdrawn) return settle(row)
    const reply = await sent?.answer
    if (reply?.error === 0) {
      const { record } = reply
      return arrive(row, record as unknown as ChatMessage, isOn(record.body.need_wechat_message))
    }
    // found among the stored ones, or dropped
    if (isStored(row) || !row.state) return
    row.state = 'failed'
    if (reply?.error !== undefined) {
      addNotice(pages.value, failureText(reply))
      await checkStatus()
    } else if (reply && connected.value) await lookAgain()
  }

  /** Shows a message at once and sends it; false when there is no connection or nobody to hear it. */
  function send(kind: ChatKind, content: ChatContent, picture: Pick<ChatRow, 'file' | 'picture'> = {}) {
    if (ended.value || !session.value) return false
    if (!connected.value && !picture.file) {
      // else the page says so all the time
      if (!state.connection) showToast(offline)
      return false
    }
    const { id: from_user, nickname, avatar } = store.customerInfo
    const key = localId()
    const row = reactive<ChatRow>({
      ...{ id: key, key, session_id: id, msg_type: kind, client_type: chatSide.staff },
      ...{ client_session_id: customerSocket.clientSessionId, from_user, nickname, avatar },
      ...{ to_user: session.value.member_id, create_time: Math.floor(unixNow()), body: content },
      ...{ state: 'sending', isMirrored: mirrored, ...picture },
    })
    box.rows.push(row)
    addRow(pages.value, row)
    if (idle) typed('')
    return deliver(row)
  }

  /** Sends a message anew, unless it turns out to have arrived. */
  async function resend(row: ChatRow) {
    if (!connected.value) return showToast(offline)
    if (row.state !== 'failed') return
    if (isStored(row)) return mirrorAgain(row)
    row.state = 'sending'
    const looked = await lookAgain()
    if (isStored(row)) return
    row.state = 'failed'
    if (!looked || ended.value || row.withdrawn) return
    removeRow(pages.value, row.id)
    Object.assign(row, { state: 'sending', create_time: Math.floor(unixNow()) })
    addRow(pages.value, row)
    await deliver(row)
  }

  /** Nothing shows whether it went out in WeChat. */
  async function mirrorAgain(row: ChatRow) {
    const content = '这条消息可能已通过公众号发送，是否再次发送'
    if (!row.isUnsure || (await showModal({ title: '重新发送', content })).confirm) await mirror(row)
  }

  async function withdraw(row: ChatRow) {
    const putBack = remove(row.id)
    if (!isStored(row)) {
      row.withdrawn = true
      return
    }
    const reply = await ask('withdraw_message', { message_id: row.id })
    if (reply.error === 0) settle(row)
    else putBack()
  }

  return { typed, send, resend, withdraw }
}

export type Sending = ReturnType<typeof useSending>
