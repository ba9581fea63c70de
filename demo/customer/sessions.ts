/*
 * Serves the lists, messages and member details beside the chat window. Two scopes matter: own
 * takes the chats assigned to the caller, while chatsOf takes those the caller may look at, and
 * chatOf searches the latter by id. sessionOf turns a chat into the row that the lists share, and
 * newestFirst sorts such rows by last message.
 */
import {
  customerGetHistorySessions,
  customerGetMemberAccess,
  customerGetMemberInfo,
  customerGetMemberStatus,
  customerGetMessages,
  customerGetOneSession,
  customerGetQueueSessions,
  customerGetSessions,
  customerSearchSessions,
  customerSendWechatMessage,
} from '../../src/api/customer'
import type { ChatSession, QueuedSession } from '../../src/api/customer'
import { nameIn } from '../member/choices'
import { membersOf } from '../member/list'
import { merchantOf } from '../merch/merchants'
import { moment } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { agentOf } from './agents'
import { preview, seconds } from './chats'
import type { Chat } from './chats'

const pageSize = 20

/**
 * 45 minutes give "45分钟前", 125 give "2小时前", and less than one "刚刚". Without a time it counts from
 * now, so a chat with no messages also reads "刚刚".
 */
const waited = (since = seconds()) => {
  const minutes = Math.floor((seconds() - since) / 60)
  return minutes > 59 ? `${Math.floor(minutes / 60)}小时前` : minutes ? `${minutes}分钟前` : '刚刚'
}

/**
 * last_time is empty while no message awaits an answer; last_message_time falls back to the start
 * of a chat without messages.
 */
const sessionOf = (chat: Chat): ChatSession => ({
  id: chat.id,
  member_id: chat.member.id,
  nickname: chat.member.nickname,
  avatar: chat.member.avatar,
  channel: chat.member.come_from,
  from: chat.from,
  count: chat.unread,
  message: preview(chat),
  last_time: chat.waiting ?? '',
  last_message_time: chat.messages.at(-1)?.create_time ?? chat.start,
  list_time: waited(chat.messages.at(-1)?.create_time),
  is_online: chat.online ? 1 : 0,
  is_end: chat.state === 'ended' ? 1 : 0,
  is_timeout_remind: 0,
})

const newestFirst = (chats: Chat[]) =>
  chats.map(sessionOf).sort((a, b) => Number(b.last_message_time) - Number(a.last_message_time))

/** The shop's agents see the conversations of all, a merchant's those that it leads or has led itself. */
export function chatsOf(call: Pick<Call, 'shop' | 'account'>): Chat[] {
  const { shop } = call
  const merchant = merchantOf(call)
  if (!merchant) return shop.chats
  const own = shop.agents.filter(agent => agent.merch_shop_id === merchant.shop_id)
  // Messages stay with a chat when it is passed on, so a merchant still sees one that its agent
  // has written in. The current agent is matched by uid, the author of a message by id.
  return shop.chats.filter(({ agent, messages }) =>
    own.some(({ uid, id }) => agent === uid || messages.some(one => one.client_type === 1 && one.from_user === id)),
  )
}

export const chatOf = (call: Pick<Call, 'shop' | 'account'>, id: unknown) => find(chatsOf(call), id, '会话不存在')

/**
 * Narrower than chatsOf: a colleague's chats are left out even for the shop's own agents.
 */
const own = ({ shop, account }: Call, state: Chat['state']) =>
  shop.chats.filter(chat => chat.state === state && chat.agent === account.uid)

export const sessions: Area = {
  routes: [
    answers(customerGetSessions, call => ({ sessions: newestFirst(own(call, 'live')) })),
    answers(customerGetHistorySessions, call => ({
      sessions: newestFirst(own(call, 'ended')).slice(0, 50),
    })),
    answers(customerGetQueueSessions, call => ({
      sessions: chatsOf(call)
        .filter(chat => chat.state === 'queued')
        .map((chat): QueuedSession => {
          // The queue shows how long the member has waited since the chat began, not the age of
          // the last message.
          const { nickname: member_nickname, ...session } = sessionOf(chat)
          return { ...session, member_nickname, list_time: waited(chat.start) }
        }),
    })),

    answers(customerGetOneSession, call => ({ session: sessionOf(chatOf(call, call.query.id)) })),

    answers(customerGetMessages, call => {
      const { messages } = chatOf(call, call.query.session_id)
      const before = text(call.query.last_id)
      // Pages run backwards, and last_id is the oldest message already loaded. Of 50 messages the
      // first page holds indexes 30 to 49, the next 10 to 29, the last 0 to 9. An unknown id gives
      // -1 and so an empty page.
      const end = before ? messages.findIndex(message => message.id === before) : messages.length
      const list = messages.slice(Math.max(0, end - pageSize), Math.max(0, end))
      return { list, last_id: list[0]?.id ?? '', pageSize }
    }),

    answers(customerSearchSessions, call => {
      const keywords = text(call.query.keywords) || refuse('请输入关键词')
      // Messages without text, such as pictures, count as an empty string and can't match.
      const found = (chat: Chat) =>
        chat.member.nickname.includes(keywords) ||
        chat.messages.some(message => String(message.body.text ?? '').includes(keywords))
      return { sessions: newestFirst([...own(call, 'live'), ...own(call, 'ended')].filter(found)) }
    }),

    answers(customerGetMemberStatus, ({ shop, account, query }) => {
      // Status 3 means no live chat, so a queued member gets it too; 1 is a chat with the caller,
      // 2 one with a colleague, whose nickname is added.
      const live = shop.chats.find(chat => chat.member.id === number(query.member_id) && chat.state === 'live')
      if (!live) return { chat_status: 3, chat_customer: '' }
      return live.agent === account.uid
        ? { chat_status: 1, chat_customer: '' }
        : { chat_status: 2, chat_customer: agentOf(shop, live.agent)?.nickname }
    }),

    answers(customerSendWechatMessage, call => {
      const { shop, query } = call
      // The request names only the message, so it is looked up across all chats the caller may
      // see.
      const message = chatsOf(call)
        .flatMap(chat => chat.messages)
        .find(one => one.id === text(query.message_id))
      if (!message) refuse('消息不存在')
      shop.wechatOutbox.push({ message_id: message.id, text: text(query.text) })
    }),

    answers(customerGetMemberAccess, call => {
      const { access, start } = chatOf(call, call.query.session_id)
      // start is in seconds, moment is given milliseconds.
      return { ...access, start_time: moment(start * 1000) }
    }),

    answers(customerGetMemberInfo, call => {
      const { shop, query } = call
      // A merchant can look up the members of its visible chats as well as those from membersOf.
      // Somebody in both lists does no harm, as find needs just one match.
      const known = merchantOf(call) ? [...chatsOf(call).map(({ member }) => member), ...membersOf(call)] : shop.members
      const { id, avatar, nickname, mobile, level_id } = find(known, query.member_id, '会员不存在')
      const level_name = nameIn(shop.memberLevels, level_id) || '默认会员'
      return { basic: { id, avatar, nickname, mobile, level_name } }
    }),
  ],
}
