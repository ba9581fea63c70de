import { chatSide } from '@/api/customer'
import type { ChatContent, ChatKind } from '@/api/customer'
import type { Reply } from '@/api/endpoint'
import { givenUp } from '@/platform/http'
import { getGlobalStore } from '@/store'
import { failureText, showToast } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { customerSocket } from '@/utils/socket/CustomerSocket'
import type { SocketMessage } from '@/utils/socket/frames'

export type ChatSocketCommand =
  | 'set_work_status'
  | 'get_queue_sessions_count'
  | 'receive_session'
  | 'get_new_order_count'
  | 'get_customer_status'
  | 'stop_session'
  | 'set_read'
  | 'typing'
  | 'untyping'
  | 'find_common_talking'
  | 'create_session'
  | 'pass_session'
  | 'withdraw_message'

/** Who asks, whom it is for, and what the command or message holds. */
interface ChatRequestBody {
  shop_id: number
  from_user: number
  to_user: number
  avatar: string
  nickname: string
  body: object | null
}

/** What a request is about; a command that concerns no session has none. */
export interface ChatTarget {
  session?: string
  /** the member who hears of it */
  member?: number | string
  /** the caller shows a failure in a way of its own, or not at all */
  quiet?: boolean
}

export type ChatReply = Reply<{ record: SocketMessage }>

/** After this time an answer is no longer waited for. */
const patience = 15000

function send(
  uri: string,
  msgType: ChatSocketCommand | ChatKind,
  { session, member = 0, quiet }: ChatTarget,
  content: object | null,
) {
  const { shop_id, id, avatar, nickname } = getGlobalStore().customerInfo
  const body: ChatRequestBody = {
    shop_id: Number(shop_id),
    from_user: Number(id),
    to_user: Number(member),
    avatar,
    nickname,
    body: content,
  }
  return new Promise<ChatReply>(answer => {
    const resolve = (reply: ChatReply) => {
      clearTimeout(limit)
      stopListening()
      if (reply.error !== 0 && !quiet) showToast(failureText(reply))
      answer(reply)
    }
    const failed = (msg: string) => () => resolve({ code: 500, msg })
    const limit = setTimeout(failed('网络请求超时，请稍后'), patience)
    const stopListening = givenUp.once(failed('已停止等待'))
    customerSocket.request(
      { uri, msgType, uriType: uri === msgType ? 'command' : 'message', sessionId: session, body },
      record => resolve({ error: 0, record }),
      ({ message = '' }) => resolve({ error: 1, message: String(message) }),
      failed('服务器未连接，无法操作'),
    )
  })
}

/**
 * Asks the chat server, and always ends with a reply: a refusal has its text, and a lost connection or answer is a
 * transport failure, as for any other endpoint.
 */
export const askChat = (command: ChatSocketCommand, content: object | null = {}, target: ChatTarget = {}) =>
  send(command, command, target, content)

export const sendToMember = (kind: ChatKind, content: ChatContent, target: ChatTarget) =>
  send('send_message', kind, target, content)

export const isForAgent = ({ to_user }: SocketMessage) => sameId(to_user, getGlobalStore().customerInfo.id)

/** What this very client sent comes back to it, as to the agent's other clients. */
export const isEcho = ({ from_user, client_type, client_session_id }: SocketMessage) =>
  sameId(from_user, getGlobalStore().customerInfo.id) &&
  sameId(client_type, chatSide.staff) &&
  sameId(client_session_id, customerSocket.clientSessionId)
