/*
 * Logs in chat devices and live room clients with one frame. sessionOf finds the session, which is
 * then copied onto the client together with its room and client session id. After that a room's
 * client replaces the host's other devices and gathers the audience, while an agent's gets its
 * work status set and starts the simulated customers.
 */
import { gather, hostsOf } from '../live/audience'
import { enteredRoom } from '../live/rooms'
import { answersAt, number, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'
import type { SocketClient } from '../socket'
import { agentOf, devicesOf } from './agents'
import type { Agent } from './agents'
import { startLife } from './life'

/** The session that may log in with this frame: a chat shows its ticket, a live room the session's id. */
function sessionOf({ platform, client, query }: OpenCall) {
  const session =
    client!.kind === 'customer'
      ? [...platform.sessions.values()].find(one => one.ticket && one.ticket === client!.ticket)
      : platform.sessions.get(text(query.session_id))
  if (!session?.uid || session.shopId !== query.shop_id) refuse('登录已失效，请重新登录')
  if (client!.kind === 'customer' && session.uid !== query.id) refuse('您不是该客服')
  return session
}

/** Those who were logged in before on another device hear of it. */
function replace(client: SocketClient, devices: SocketClient[], to_user?: Agent['id']) {
  // An equal client session id means the same device has reconnected, so it isn't marked as
  // replaced.
  const others = devices.filter(other => other !== client && other.clientSessionId !== client.clientSessionId)
  for (const other of others) {
    other.replaced = true
    other.push({ msg_type: 'repeat_login', to_user })
  }
}

export const chatLogin: Area = {
  open: [
    answersAt('SOCKET /auth/verify', call => {
      const { platform, query } = call
      const client = call.client!
      const session = sessionOf(call)
      const shop = platform.shops.find(one => one.id === session.shopId)!
      // The room is looked up before anything is written to the client, so a refusal here leaves
      // the client without a session.
      const room = client.kind === 'customer' ? undefined : enteredRoom(shop, client.kind, query.room_id, query.id)
      client.session = { ...session }
      client.roomId = number(query.room_id)
      client.clientSessionId = text(query.session_id)
      if (room) {
        replace(client, hostsOf(platform, room))
        return gather(platform, shop, room)
      }
      const agent = agentOf(shop, client.session.uid!)
      if (!agent) refuse('您不是该客服')
      // A manual status of 2 survives the login; any other value puts the agent at 1.
      agent.work_status = agent.manual_work_status === 2 ? 2 : 1
      replace(client, devicesOf(platform, agent), agent.id)
      // This runs at each agent login; startLife ignores a shop that is already running.
      startLife(platform, shop)
    }),

    answersAt('SOCKET /heartbeat', () => {}),
  ],
}
