/*
 * Keeps the people who answer a shop's chats: it seeds them from the staff, answers calls about
 * them over HTTP and the socket, and pushes messages to their devices. customerInit gives the
 * session a ticket and puts it into the socket's address; connected clients are later matched to
 * an agent by their session's person and shop. Work status sits on the agent and holds for all
 * devices, while the replaced mark belongs to a single client.
 */
import {
  customerGetList,
  customerGetOnlineChannels,
  customerGetSettings,
  customerInit,
  customerSetAssignSettings,
  customerSetSystemSettings,
  hasCustomer,
} from '../../src/api/customer'
import { randomUUID } from 'node:crypto'
import type { AssignSettings, ChatMerchant, CustomerStaffRecord, SystemSettings } from '../../src/api/customer'
import type { Platform } from '../sessions'
import { answers, answersAt, number, originOf, refuse } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import type { Push, SocketClient } from '../socket'

export interface Agent extends CustomerStaffRecord {
  uid: number
  status: 'ok' | 'deleted' | 'disabled' | 'kickout'
  /** 0 works for the shop itself */
  merch_shop_id: number
}

declare module '../shop' {
  interface Shop {
    /** who answers the members' chats */
    agents: Agent[]
    chatSettings: { system: SystemSettings; assign: AssignSettings }
  }
}

declare module '../sessions' {
  interface Session {
    /** lets the session's person log in on the chat socket */
    ticket?: string
  }
}

declare module '../socket' {
  interface SocketClient {
    /** the agent has logged in on another device since */
    replaced?: boolean
  }
}

export const agentOf = (shop: Shop, uid: number) => shop.agents.find(agent => agent.uid === uid)

/** The devices on which an agent is logged in. */
export const devicesOf = ({ clients }: Platform, agent: Agent) =>
  clients.filter(
    ({ kind, session }) => kind === 'customer' && session?.uid === agent.uid && session.shopId === agent.shop_id,
  )

/**
 * Takes a device that hasn't been replaced and a status other than 0, so a busy agent (2) still
 * counts as reachable.
 */
export const isReachable = (platform: Platform, agent: Agent) =>
  devicesOf(platform, agent).some(client => !client.replaced) && agent.work_status !== 0

/**
 * Does nothing without an agent, so callers can pass the result of agentOf unchecked. The push is
 * spread last, so a to_user of its own would win. 'but' leaves out one device, usually the one
 * that caused the push.
 */
export const pushTo = (platform: Platform, agent: Agent | undefined, push: Push, but?: SocketClient) =>
  agent &&
  devicesOf(platform, agent)
    .filter(client => client !== but)
    .forEach(client => client.push({ to_user: agent.id, ...push }))

export const agents: Area = {
  seed(shop) {
    // A shop without the customer app gets an empty list, and then agentOf finds nobody.
    const staff = shop.apps.customer ? shop.staff.filter(right => right.manager) : []
    // The id joins shop and person: person 1 of shop 101 becomes 1011. That keeps shops apart as
    // long as uids stay below 10.
    shop.agents = staff.map(({ uid }) => ({
      id: shop.id * 10 + uid,
      uid,
      shop_id: shop.id,
      nickname: `客服${uid}号`,
      avatar: `demo/face-${uid}.svg`,
      status: 'ok',
      work_status: 1,
      manual_work_status: 1,
      access: 10,
      qrcode: uid === 1 ? 'demo/qr-demo-agent-1.svg' : '',
      image_width: 300,
      image_height: 300,
      merch_shop_id: shop.merchants.find(merchant => merchant.uid === uid)?.shop_id ?? 0,
    }))
    shop.chatSettings = {
      system: { order_notice: '1', input_status: '1', receive_wechat: '0' },
      assign: { choose: '1', rule: '0', priority: '1', queue: '0', not_bind_customer: '0', group_id: 3 },
    }
  },

  routes: [
    answers(hasCustomer, ({ shop }) => {
      if (!shop.apps.customer) refuse('')
    }),

    answers(customerInit, ({ shop, account, session, headers }) => {
      const agent = agentOf(shop, account.uid) ?? refuse('客服信息未找到', 1, { uid: account.uid })
      // An existing ticket is kept, so asking again gives the same socket address. Replacing only
      // 'http' in the origin also turns 'https' into 'wss'.
      session.ticket ??= randomUUID()
      return {
        customer: { ...agent, unread_message_count: unread(shop, agent) },
        settings: settingsOf(shop, `${originOf(headers).replace('http', 'ws')}/websocket/${session.ticket}`),
        channels: channelsOf(agent),
        uid: account.uid,
      }
    }),

    answers(customerGetSettings, ({ shop, session, headers }) => ({
      settings: {
        ...settingsOf(shop, `${originOf(headers).replace('http', 'ws')}/websocket/${session.ticket ?? ''}`),
        assign: shop.chatSettings.assign,
        default_group: { id: 1, name: '默认分组' },
      },
    })),

    answers(customerGetOnlineChannels, ({ shop, account }) => ({
      channels: channelsOf(agentOf(shop, account.uid)),
    })),

    answers(customerSetAssignSettings, ({ shop, query }) => {
      // The query takes the place of the whole settings object, so one that lacks these fields
      // must not get through.
      if (!('choose' in query) || !('group_id' in query)) refuse('设置不完整')
      shop.chatSettings.assign = query
    }),

    answers(customerSetSystemSettings, ({ shop, query }) => {
      if (!('order_notice' in query) || !('input_status' in query)) refuse('设置不完整')
      shop.chatSettings.system = query
    }),

    answers(customerGetList, ({ platform, shop, query }) => {
      // The shop's own agents carry merch_shop_id 0, so the shop's own id is turned into 0 before
      // comparing. Only in that case does the answer also list the merchants.
      const merchant = number(query.shop_id) === shop.id ? 0 : number(query.shop_id)
      return {
        list: shop.agents
          .filter(
            agent => agent.merch_shop_id === merchant && (!number(query.only_online) || isReachable(platform, agent)),
          )
          .map(agent => ({
            uid: agent.uid,
            nickname: agent.nickname,
            avatar: agent.avatar,
            work_status: agent.work_status,
            access: number(agent.access),
            chat_online: liveChats(shop, agent).length,
          })),
        merch_list: merchant
          ? undefined
          : shop.merchants.map(({ shop_id, name, logo, desc }): ChatMerchant => ({ shop_id, name, logo, desc })),
      }
    }),

    answersAt('SOCKET /service/get_customer_status', ({ shop, account }) => ({
      status: agentOf(shop, account.uid)?.status ?? 'deleted',
      channels: channelsOf(agentOf(shop, account.uid)),
    })),

    answersAt('SOCKET /service/set_work_status', ({ platform, shop, account, client, query }) => {
      const agent = agentOf(shop, account.uid) ?? refuse('客服信息未找到')
      const { work_status, sync_offline } = query.body as { work_status: number; sync_offline: string }
      // Compares strictly, so a status sent as text is refused. It also keeps the lookup of
      // msg_type below within its three entries.
      if (![0, 1, 2].includes(work_status)) refuse('状态不正确')
      // whoever has been replaced says goodbye for that device alone
      if (client!.replaced && work_status === 0) return
      Object.assign(agent, { work_status, manual_work_status: work_status })
      // From here on channelsOf no longer names 'pc' for this agent.
      if (sync_offline === '1') agent.on_pc = false
      const msg_type = ['self_offline', 'self_online', 'self_busy'][work_status]!
      // The agent's other devices learn of the new status; the one that sent it is left out.
      pushTo(platform, agent, { msg_type, body: { channel: 'assistant', sync_offline: Number(sync_offline) } }, client)
    }),
  ],
}

/**
 * Defined after the area that uses it, which works because the handlers run only once the module
 * has loaded.
 */
const channelsOf = (agent?: Agent) => (agent?.on_pc ? ['assistant', 'pc'] : ['assistant'])

const settingsOf = (shop: Shop, websocket_url: string) => ({
  websocket_url,
  chat_url: '',
  attachment_root: '/attachment/',
  shop: { name: shop.name, logo: shop.logo },
  system: shop.chatSettings.system,
})

/**
 * Chats name their agent by uid, not by the agent's id.
 */
export const liveChats = (shop: Shop, agent: Agent) =>
  shop.chats.filter(chat => chat.state === 'live' && chat.agent === agent.uid)

const unread = (shop: Shop, agent: Agent) => liveChats(shop, agent).reduce((sum, chat) => sum + chat.unread, 0)
