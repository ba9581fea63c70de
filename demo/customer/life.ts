/*
 * Drives simulated customers with timers. startLife runs one endless chain per lively shop: each
 * turn waits 12 to 30 seconds, then happen draws one event if an agent is reachable. answerLater
 * stands apart from the chain and reacts to a single message of an agent. Both act through
 * Visitor, so agents are notified as they are for other visitors.
 */
import type { Platform } from '../sessions'
import type { Shop } from '../shop'
import { agentOf, isReachable } from './agents'
import { endChat, Visitor } from './chats'
import type { Chat } from './chats'
import { goodsCard, showOrder } from './seed'

/**
 * In the demo shop customers act by themselves while an agent is there: they come, wait, write, send pictures and
 * orders, answer, change their mind and leave.
 */
const answers = [
  '好的，谢谢！',
  '明白了[EM:OK]',
  '那我再看看',
  '大概几点能到？',
  '太好了[EM:呲牙]',
  '可以便宜一点吗？',
  '嗯嗯',
]
const openings = ['你好，在吗？', '请问还有货吗', '我的快递到哪了？', '想退一件商品怎么操作', '有没有优惠券呀[EM:可爱]']

/**
 * unref lets the Node process exit while timers are still pending.
 */
const later = (ms: number, run: () => void) => void setTimeout(run, ms).unref()

/** The member answers what the agent wrote, after a while of typing. */
export function answerLater(platform: Platform, shop: Shop, chat: Chat) {
  if (!shop.lively || !chat.online) return
  const visitor = new Visitor(platform, shop, chat.member)
  const { random } = shop
  later(random.int(1000, 2500), () => visitor.chat === chat && visitor.types())
  later(random.int(3000, 6000), () => {
    // The chat may have ended during the wait. Without this check, write would open a new
    // conversation through come and answer there.
    if (visitor.chat !== chat) return
    visitor.types(false)
    visitor.write(random.pick(answers))
  })
}

function happen(platform: Platform, shop: Shop) {
  const { random } = shop
  const live = shop.chats.filter(chat => chat.state === 'live' && isReachable(platform, agentOf(shop, chat.agent)!))
  const visitors = live.map(chat => new Visitor(platform, shop, chat.member))
  const visitor = visitors.length ? random.pick(visitors) : undefined
  const newcomer = () => {
    const member = random.pick(shop.members.slice(0, 60))
    const next = new Visitor(platform, shop, member)
    if (next.chat) return
    // Passed fields override the agent that come picks, so about four in ten newcomers queue even
    // when somebody has room.
    next.come(random.chance(0.4) ? { agent: 0, state: 'queued' } : {})
    next.write(random.pick(openings))
  }
  // The weights add up to 12, of which a newcomer has 3. An event whose condition fails does
  // nothing and the turn passes: with 8 live chats nobody new comes, and from 7 on the first one
  // may be ended.
  const events: [() => void, number][] = [
    [() => live.length < 8 && newcomer(), 3],
    [() => visitor?.write(random.pick(openings)), 3],
    [
      () =>
        visitor?.say('image', { image: `demo/goods-${random.int(1, 12)}.svg`, image_width: 600, image_height: 600 }),
      1,
    ],
    [() => visitor && showOrder(visitor), 1],
    [() => visitor?.say('goods', { goods: goodsCard(random.pick(shop.goods)) }), 1],
    [() => visitor?.withdraw(), 1],
    [() => visitor?.isThere(!visitor.chat?.online), 1],
    [() => live.length > 6 && endChat(platform, shop, live[0]!), 1],
  ]
  random.weighted(events)()
}

/**
 * Shops whose chain already runs; a second chain would double the pace of events.
 */
const living = new WeakSet<Shop>()

export function startLife(platform: Platform, shop: Shop) {
  if (!shop.lively || living.has(shop)) return
  living.add(shop)
  const next = () =>
    later(shop.random.int(12000, 30000), () => {
      if (shop.agents.some(agent => isReachable(platform, agent))) happen(platform, shop)
      next()
    })
  next()
}
