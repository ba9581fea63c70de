import type { ChatContent, ChatMessage, SessionAccessInfo } from '../../src/api/customer'
import type { Member } from '../member/member'
import type { Platform } from '../sessions'
import { refuse } from '../routes'
import type { Shop } from '../shop'
import type { Push } from '../socket'
import { agentOf, isReachable, liveChats, pushTo } from './agents'
import type { Agent } from './agents'

/** One conversation between a member and the shop. */
export interface Chat {
  id: string
  member: Member
  /** the agent's user id; 0 while the member waits in the queue */
  agent: number
  state: 'queued' | 'live' | 'ended'
  /** "wechat_message" comes through the WeChat official account */
  from: string
  /** the member has the chat open */
  online: boolean
  start: number
  unread: number
  /** of the first message without an answer */
  waiting?: number
  /** the agent is typing */
  typing?: boolean
  messages: ChatMessage[]
  access: Omit<SessionAccessInfo, 'start_time'>
}

declare module '../shop' {
  interface Shop {
    chats: Chat[]
    /** what went out through the WeChat official account */
    wechatOutbox: { message_id: string; text: string }[]
    /** customers act by themselves */
    lively?: boolean
  }
}

export const seconds = (time = Date.now()) => Math.floor(time / 1000)
export const chatId = (shop: Shop) => shop.nextId().toString(16).padStart(24, 'c')

export const previews: Record<string, string> = {
  image: '[图片]',
  voice: '[语音]',
  goods: '[商品]',
  order: '[订单]',
  coupon: '[优惠券]',
}

export function preview({ messages }: Chat) {
  const last = messages.at(-1)
  return last ? (previews[last.msg_type] ?? String(last.body.text ?? '')) : ''
}

export const openChat = (shop: Shop, member: Member, fields: Partial<Chat> = {}): Chat => ({
  id: chatId(shop),
  member,
  agent: 0,
  state: 'queued',
  from: '',
  online: true,
  start: seconds(),
  unread: 0,
  messages: [],
  access: { channel_text: '微信小程序', from_text: '店铺首页', from: 'index', from_data: { title: '店铺首页' } },
  ...fields,
})

interface Draft {
  client_type: 1 | 2
  msg_type: string
  body: ChatContent
  create_time?: number
  client_session_id?: string
  is_robot?: number
}

/** Writes a message into a conversation, as both sides see it. */
export function record(shop: Shop, chat: Chat, { create_time = seconds(), client_type, ...draft }: Draft): ChatMessage {
  const agent = agentOf(shop, chat.agent)
  const { id, nickname, avatar, come_from } = chat.member
  const staff = client_type === 1
  const message: ChatMessage = {
    id: String(shop.nextId()),
    session_id: chat.id,
    client_type,
    create_time,
    from_user: staff ? agent?.id : id,
    to_user: staff ? id : agent?.id,
    nickname: staff ? agent?.nickname : nickname,
    avatar: staff ? agent?.avatar : avatar,
    from: chat.from,
    channel: come_from,
    ...draft,
  }
  chat.messages.push(message)
  if (staff) Object.assign(chat, { waiting: undefined })
  else {
    chat.waiting ??= create_time
    chat.unread++
  }
  return message
}

export const asPush = ({ ...message }: ChatMessage): Push => ({ ...message, uri_type: 'message' })

/** A member and what they do in a shop's chat. */
export class Visitor {
  constructor(
    private readonly platform: Platform,
    readonly shop: Shop,
    readonly member: Member,
  ) {}

  /** the conversation that has not ended */
  get chat() {
    return this.shop.chats.find(chat => chat.member === this.member && chat.state !== 'ended')
  }

  private get agent() {
    return agentOf(this.shop, this.chat?.agent ?? 0)
  }

  private tell(msg_type: string, body: Record<string, unknown> = {}) {
    pushTo(this.platform, this.agent, { msg_type, session_id: this.chat?.id, from_user: this.member.id, body })
  }

  /** Comes to the chat: to an agent with room, or into the queue. */
  come(fields: Partial<Chat> = {}) {
    if (this.chat) return this.chat
    const { platform, shop } = this
    const room = (agent: Agent) => Number(agent.access) - liveChats(shop, agent).length
    const free = shop.agents
      .filter(
        agent => !agent.merch_shop_id && agent.work_status === 1 && isReachable(platform, agent) && room(agent) > 0,
      )
      .sort((a, b) => room(b) - room(a))[0]
    const chat = openChat(shop, this.member, { ...(free && { agent: free.uid, state: 'live' }), ...fields })
    shop.chats.push(chat)
    this.tell('refresh_sessions')
    return chat
  }

  say(kind: string, body: ChatContent) {
    const chat = this.come()
    chat.online = true
    const message = record(this.shop, chat, { client_type: 2, msg_type: kind, body })
    pushTo(this.platform, this.agent, asPush(message))
    return message
  }

  write = (text: string) => this.say('text', { text })

  types(on = true) {
    this.tell(on ? 'typing' : 'untyping')
  }

  /** Opens or closes the chat on their phone. */
  isThere(online: boolean) {
    const { chat } = this
    if (!chat || chat.online === online) return
    chat.online = online
    this.tell(online ? 'online' : 'offline', { session_ids: [chat.id] })
  }

  withdraw(id = this.chat?.messages.findLast(message => message.client_type === 2)?.id) {
    const { chat } = this
    const at = chat?.messages.findIndex(message => message.id === id) ?? -1
    if (!chat || at < 0) return
    chat.messages.splice(at, 1)
    chat.unread = Math.max(0, chat.unread - 1)
    this.tell('withdraw_message', { message_id: id })
  }
}

/** Ends a conversation, whoever wants it. */
export function endChat(platform: Platform, shop: Shop, chat: Chat) {
  const agent = agentOf(shop, chat.agent)
  Object.assign(chat, { state: 'ended', unread: 0, waiting: undefined })
  pushTo(platform, agent, { msg_type: 'stop_session', session_id: chat.id, body: {} })
}

/** Gives a conversation to another agent. */
export function passChat(platform: Platform, shop: Shop, chat: Chat, uid: number) {
  const next = agentOf(shop, uid) ?? refuse('该客服不存在')
  if (!isReachable(platform, next)) refuse('该客服已离线，请选择其他客服')
  const before = agentOf(shop, chat.agent)
  Object.assign(chat, { agent: uid, state: 'live' })
  for (const agent of [before, next]) {
    pushTo(platform, agent, { msg_type: 'pass_session', session_id: chat.id, body: {} })
  }
}
