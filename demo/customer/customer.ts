/*
 * Builds each shop's agents and logs chat sockets in. The init route puts a random ticket on the
 * caller's session and returns it inside the websocket URL; when the socket verifies, sessionOf
 * finds the session that holds the same ticket. Verification then writes the session, room and
 * client session id onto the client. memberWrites depends on that, as it picks an agent's devices
 * by the session stored on each client.
 */
import { randomUUID } from 'node:crypto'
import type { CustomerStaff } from '../../src/api/customer'
import type { Platform } from '../platform'
import { number, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'
import type { Shop } from '../shop'

export interface Agent extends CustomerStaff {
  uid: number
  status: 'ok' | 'deleted' | 'disabled' | 'kickout'
}

declare module '../shop' {
  interface Shop {
    /** who answers the members' chats */
    agents: Agent[]
  }
}

declare module '../platform' {
  interface Session {
    /** lets the session's person log in on the chat socket */
    ticket?: string
  }
}

const agentOf = (shop: Shop, uid: number) => shop.agents.find(agent => agent.uid === uid)

/** A member sends a text, which the agent's devices get at once. */
export function memberWrites(platform: Platform, agent: Agent, said: string) {
  // The count goes up even when no device is connected; an agent without a count starts from 0.
  agent.unread_message_count = (agent.unread_message_count ?? 0) + 1
  const message = {
    uri_type: 'message',
    msg_type: 'text',
    client_type: 2,
    to_user: agent.id,
    body: { text: said },
  } as const
  // The shop is compared as well as the uid, so a person logged in to another shop doesn't get
  // this message there.
  platform.clients
    .filter(
      ({ kind, session }) => kind === 'customer' && session?.uid === agent.uid && session.shopId === agent.shop_id,
    )
    .forEach(client => client.push(message))
}

/** The session that may log in with this frame: a chat shows its ticket, a live room the session's id. */
function sessionOf({ platform, client, query }: OpenCall) {
  // The test for a ticket comes first because sessions have none before init; without it, a client
  // without a ticket would match the first such session, undefined being equal to undefined.
  const session =
    client!.kind === 'customer'
      ? [...platform.sessions.values()].find(one => one.ticket && one.ticket === client!.ticket)
      : platform.sessions.get(text(query.session_id))
  if (!session?.uid || session.shopId !== query.shop_id) refuse('登录已失效，请重新登录')
  if (client!.kind === 'customer' && session.uid !== query.id) refuse('您不是该客服')
  return session
}

export const customer: Area = {
  seed(shop) {
    // Each manager becomes an agent; a shop without the customer app gets an empty list.
    const staff = shop.apps.customer ? shop.staff.filter(right => right.manager) : []
    shop.agents = staff.map(({ uid }) => ({
      id: uid,
      uid,
      shop_id: shop.id,
      nickname: `客服${uid}号`,
      avatar: `/attachment/demo/face-${uid}.svg`,
      status: 'ok',
      work_status: 1,
      manual_work_status: 1,
      access: 10,
      unread_message_count: 0,
    }))
  },

  open: {
    'SOCKET /auth/verify': call => {
      const { platform, query } = call
      const client = call.client!
      client.session = { ...sessionOf(call) }
      client.roomId = number(query.room_id)
      // This has to be set before the comparison below: a device that reconnects with the same
      // client session id isn't told of a repeated login, one with a different id is.
      client.clientSessionId = text(query.session_id)
      platform.clients
        .filter(other => client.kind === 'customer' && other.kind === 'customer' && other !== client)
        .filter(({ session }) => session?.uid === client.session?.uid && session?.shopId === client.session?.shopId)
        .filter(other => other.clientSessionId !== client.clientSessionId)
        .forEach(other => other.push({ msg_type: 'repeat_login' }))
    },

    'SOCKET /heartbeat': () => {},
  },

  routes: {
    'GET /shop/manage/dashboard/has-customer': ({ shop }) => {
      if (!shop.apps.customer) refuse('')
    },

    'GET /shop/apps/customer/customer/init': ({ shop, account, session, headers }) => {
      const agent = agentOf(shop, account.uid)
      if (!agent) return { error: 1, message: '客服信息未找到', uid: account.uid }
      // An existing ticket is kept, so a second init returns the same URL and sockets opened with
      // the first can still verify.
      session.ticket ??= randomUUID()
      return {
        customer: agent,
        settings: {
          websocket_url: `ws://${headers.host}/websocket/${session.ticket}`,
          chat_url: '',
          attachment_root: '/attachment/',
          shop: { name: shop.name, logo: `/attachment/${shop.logo}` },
          system: { order_notice: 1, input_status: 1, receive_wechat: 0 },
        },
        channels: ['assistant'],
        uid: account.uid,
      }
    },

    'SOCKET /service/get_customer_status': ({ shop, account }) => ({
      status: agentOf(shop, account.uid)?.status ?? 'deleted',
      channels: ['assistant'],
    }),
  },
}
