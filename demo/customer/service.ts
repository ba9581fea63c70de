/*
 * Answers what an agent does over the chat socket. An agent takes a chat from the queue or opens
 * one with a member; after that, reading, typing, sending, withdrawing, passing on and stopping go
 * through ownChat, which admits only the agent in charge. Sending records the message first, then
 * pushes it to the agent's devices and lets the simulated member answer.
 */
import type { ChatContent } from '../../src/api/customer'
import { answersAt, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { agentOf, pushTo } from './agents'
import { asPush, endChat, openChat, passChat, record } from './chats'
import { answerLater } from './life'
import { chatOf, chatsOf } from './sessions'

const quickReplies = [
  { content: '您好，请问有什么可以帮您？', words: /在吗|你好|您好|有人/ },
  { content: '您的订单会在今天 18 点前发出，请放心[EM:OK]', words: /发货|快递|物流|到哪/ },
  { content: '支持 7 天无理由退货，请在订单里申请售后。', words: /退|换|坏/ },
  { content: '这款有现货，下单后当天配送。', words: /有货|库存|有没有/ },
  { content: '感谢您的光临，祝您生活愉快！', words: /谢|好的/ },
]

/** The conversation that a request is about; nobody speaks in a colleague's. */
function ownChat(call: Call) {
  // The id comes from the frame's meta, not its body. A queued chat is refused too, because its
  // agent is 0 and not the caller.
  const chat = chatOf(call, call.meta?.session_id)
  if (chat.state === 'ended') refuse('会话已结束')
  if (chat.agent !== call.account.uid) refuse('该会话已由其他客服接待')
  return chat
}

/**
 * The type parameter is only an assertion and nothing is checked at run time; without a body the
 * result is an empty object.
 */
const content = <T = Record<string, unknown>>({ query }: Call) => (query.body ?? {}) as T

export const service: Area = {
  routes: [
    answersAt('SOCKET /service/get_queue_sessions_count', call => ({
      count: chatsOf(call).filter(chat => chat.state === 'queued').length,
    })),

    answersAt('SOCKET /service/receive_session', call => {
      const { platform, shop, account } = call
      const chat = chatOf(call, content(call).session_id)
      // The check and the assignment below run without a pause between them, so of two agents who
      // grab the same chat the second is refused.
      if (chat.state !== 'queued') refuse('该客户已被其他客服接入')
      Object.assign(chat, { state: 'live', agent: account.uid })
      pushTo(platform, agentOf(shop, account.uid), { msg_type: 'refresh_sessions' })
    }),

    answersAt('SOCKET /service/stop_session', call => endChat(call.platform, call.shop, ownChat(call))),

    answersAt('SOCKET /service/set_read', call => {
      ownChat(call).unread = 0
    }),

    answersAt('SOCKET /service/typing', call => {
      ownChat(call).typing = true
    }),
    answersAt('SOCKET /service/untyping', call => {
      ownChat(call).typing = false
    }),

    answersAt('SOCKET /service/find_common_talking', call => {
      const question = text(content(call).message)
      // Ids follow the fixed order and are given before sorting. For "快递到哪了" only reply 2 matches,
      // so the list becomes 2, 1, 3, 4, 5, the rest keeping their order.
      const list = quickReplies.map(({ content: reply, words }, at) => ({
        id: at + 1,
        content: reply,
        match: words.test(question) ? 1 : 0,
      }))
      return { list: list.sort((a, b) => b.match - a.match) }
    }),

    answersAt('SOCKET /service/create_session', call => {
      const { shop, account } = call
      const { member_id, type } = content<{ member_id: number; type: number }>(call)
      if (![1, 2].includes(type)) refuse('请选择会话方式')
      const member = find(shop.members, member_id, '会员不存在')
      // A member may have one open chat at a time; Visitor looks for the first that hasn't ended
      // and would miss a second.
      if (shop.chats.some(chat => chat.member === member && chat.state !== 'ended')) refuse('客户正在会话中')
      const from = type === 2 ? 'wechat_message' : ''
      // The member hasn't opened this chat yet, so it starts offline and answerLater stays quiet
      // until they come online.
      const chat = openChat(shop, member, { agent: account.uid, state: 'live', online: false, from })
      shop.chats.push(chat)
      return { session_id: chat.id }
    }),

    answersAt('SOCKET /service/pass_session', call =>
      passChat(call.platform, call.shop, ownChat(call), number(content(call).customer_id)),
    ),

    answersAt('SOCKET /service/withdraw_message', call => {
      const { platform, shop, account, client } = call
      const chat = ownChat(call)
      const { message_id } = content(call)
      const message = find(chat.messages, message_id, '消息不存在')
      if (message.client_type !== 1) refuse('只能撤回自己的消息')
      // unread stays as it is, since record raises it only for the member's messages.
      chat.messages.splice(chat.messages.indexOf(message), 1)
      const push = { msg_type: 'withdraw_message', session_id: chat.id, body: { message_id } }
      pushTo(platform, agentOf(shop, account.uid), push, client)
    }),

    answersAt('SOCKET /service/send_message', call => {
      const { platform, shop, account, client, meta } = call
      const chat = ownChat(call)
      const { msg_type = '' } = meta!
      const body = content<ChatContent>(call)
      // The content sits under the name of its kind: a "text" message needs body.text, and an
      // empty one is refused.
      if (!body[msg_type]) refuse('消息内容不能为空')
      chat.typing = false
      const message = record(shop, chat, {
        client_type: 1,
        msg_type,
        body,
        client_session_id: client!.clientSessionId,
      })
      // The recorded message is addressed to the member; the copy for the agent's devices carries
      // the agent's own id instead.
      pushTo(platform, agentOf(shop, account.uid), { ...asPush(message), to_user: agentOf(shop, account.uid)!.id })
      answerLater(platform, shop, chat)
      const need_wechat_message = chat.from === 'wechat_message' ? 1 : 0
      // The WeChat flag is added to the reply only, and the stored message keeps its body
      // unchanged.
      return { record: { ...asPush(message), body: { ...body, need_wechat_message } } }
    }),
  ],
}
