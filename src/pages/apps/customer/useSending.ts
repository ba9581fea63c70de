import { watch } from 'vue'
import { chatSide, customerSendCoupon, customerSendWechatMessage } from '@/api/customer'
import type { ChatContent, ChatKind } from '@/api/customer'
import { usePageTimers } from '@/composables/usePageTimers'
import { askChat, sendToMember } from '@/components/customer/commands'
import { faceTokensToWechat } from '@/components/customer/faces'
import { addNotice, addRow, findRow, isStored, localId, removeRow, settle } from '@/components/customer/messages'
import type { ChatRow } from '@/components/customer/messages'
import { unixNow } from '@/components/customer/waiting'
import { useGlobalStore } from '@/store'
import { failureText, showToast } from '@/utils/feedback'
import { isOn, sameId } from '@/utils/flags'
import { uploadImage } from '@/utils/methods/upload'
import { customerSocket } from '@/utils/socket/CustomerSocket'
import type { Conversation } from './useConversation'

/**
 * What the agent sends into a conversation. It stands there at once, bears a mark when it did not arrive, and is never
 * sent twice without looking for it first. `mirrored`: all of it goes out through the WeChat official account too.
 */
export function useSending(talk: Conversation, mirrored: boolean) {
  const { id, session, pages, connected, ended, undone, target, ask, checkStatus, lookAgain } = talk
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

  async function mirror({ id: message_id, msg_type, body }: ChatRow, asked: unknown) {
    if (!mirrored && !isOn(asked)) return
    const text = msg_type === 'text' ? faceTokensToWechat(String(body.text)) : undefined
    await customerSendWechatMessage({ message_id, ...(text !== undefined && { text }) })
  }

  /** What must have succeeded before the message itself may go out. */
  async function prepare(row: ChatRow) {
    if (row.file) {
      const reply = await uploadImage(row.file, false)
      if (reply.error !== 0) showToast(failureText(reply))
      else {
        row.body.image = reply.data.path
        delete row.file
      }
      return reply.error === 0
    }
    if (row.msg_type !== 'coupon' || row.granted) return true
    const content = { coupon_id: row.body.coupon!.id, member_id: session.value!.member_id, coupon_count: 1 }
    const reply = await customerSendCoupon(content)
    row.granted = reply.error === 0
    if (!row.granted) removeRow(pages.value, row.id)
    return row.granted
  }

  /** Whoever has taken a photo comes back to an app that is just connecting again. */
  const line = () =>
    new Promise<void>(resolve => {
      if (connected.value) return resolve()
      const go = () => {
        stop()
        resolve()
      }
      const stop = watch(connected, go)
      after(10000, go)
    })

  async function deliver(row: ChatRow) {
    if (!(await prepare(row))) {
      row.state = 'failed'
      return
    }
    await line()
    // somebody else may have signed in by now
    if (!sameId(row.from_user, store.customerInfo.id)) return
    const reply = await sendToMember(row.msg_type as ChatKind, { ...row.body }, target())
    if (reply.error === 0) {
      settle(row, String(reply.record.id))
      if (!undone.delete(row)) return mirror(row, reply.record.body.need_wechat_message)
      await ask('withdraw_message', { message_id: row.id })
      return
    }
    row.state = 'failed'
    if (reply.error !== undefined) {
      addNotice(pages.value, failureText(reply))
      await checkStatus()
    } else if (connected.value) await lookAgain()
  }

  /** Shows a message at once and sends it; false when there is no line or nobody to hear it. */
  function send(kind: ChatKind, content: ChatContent, picture: Pick<ChatRow, 'file' | 'picture'> = {}) {
    if ((!connected.value && !picture.file) || ended.value || !session.value) return false
    const { id: from_user, nickname, avatar } = store.customerInfo
    const key = localId()
    addRow(pages.value, {
      ...{ id: key, key, session_id: id, msg_type: kind, client_type: chatSide.staff },
      ...{ client_session_id: customerSocket.clientSessionId, from_user, nickname, avatar },
      ...{ create_time: Math.floor(unixNow()), body: content, state: 'sending' },
      ...picture,
    })
    if (idle) typed('')
    return deliver(findRow(pages.value, key)!)
  }

  /** Sends a message anew, unless it turns out to have arrived. */
  async function resend(row: ChatRow) {
    if (!connected.value) return showToast('服务器未连接，无法操作')
    if (row.state !== 'failed') return
    row.state = 'sending'
    const looked = await lookAgain()
    if (!row.state) return
    row.state = 'failed'
    if (!looked || ended.value) return
    removeRow(pages.value, row.id)
    addRow(pages.value, { ...row, state: 'sending', create_time: Math.floor(unixNow()) })
    await deliver(findRow(pages.value, row.id)!)
  }

  async function withdraw(row: ChatRow) {
    const putBack = removeRow(pages.value, row.id)
    if (!isStored(row)) return void undone.add(row)
    const reply = await ask('withdraw_message', { message_id: row.id })
    if (reply.error !== 0) putBack()
  }

  return { typed, send, resend, withdraw }
}

export type Sending = ReturnType<typeof useSending>
