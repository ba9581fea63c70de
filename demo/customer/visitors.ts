/*
 * Serves a small chat page, its script and the JSON calls behind it, so that a person can act as a
 * customer. Both chat routes turn the shop and member ids of the query into a Visitor. The GET
 * then reads the state and messages of the chat, and the POST looks up a deed by name and runs it
 * on the Visitor. Nothing is kept here between calls.
 */
import { readFile } from 'node:fs/promises'
import { FileReply, answersAt, find, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'
import { Visitor } from './chats'
import { goodsCard, showOrder } from './seed'

const files = {
  page: ['text/html; charset=utf-8', 'visitor.html'],
  script: ['text/javascript', 'visitor.js'],
} as const

const file = async (name: keyof typeof files) =>
  new FileReply(files[name][0], await readFile(new URL(files[name][1], import.meta.url)))

/**
 * The member is sought only among those of the shop, so the shop has to be found first.
 */
function visitorOf({ platform, query }: OpenCall) {
  const shop = find(platform.shops, query.shop, '店铺不存在')
  return new Visitor(platform, shop, find(shop.members, query.member, '会员不存在'))
}

/**
 * The text arrives trimmed, so a message of blanks is empty here and write refuses it.
 */
const deeds: Record<string, (visitor: Visitor, said: string) => unknown> = {
  write: (visitor, said) => visitor.write(said || refuse('请输入内容')),
  image: visitor =>
    visitor.say('image', {
      image: `demo/goods-${visitor.shop.random.int(1, 12)}.svg`,
      image_width: 600,
      image_height: 600,
    }),
  order: showOrder,
  goods: visitor => visitor.say('goods', { goods: goodsCard(visitor.shop.random.pick(visitor.shop.goods)) }),
  withdraw: visitor => visitor.withdraw(),
  typing: visitor => visitor.types(),
  untyping: visitor => visitor.types(false),
  leave: visitor => visitor.isThere(false),
  return: visitor => visitor.isThere(true),
}

/** A page on which a person writes to the demo shop as one of its customers. */
export const visitors: Area = {
  open: [
    answersAt('GET /api/demo/customer', () => file('page')),
    answersAt('GET /api/demo/customer/script', () => file('script')),

    answersAt('GET /api/demo/customer/people', ({ platform }) => ({
      shops: platform.shops
        .filter(shop => shop.agents.length)
        .map(({ id, name, members }) => ({
          id,
          name,
          members: members.slice(0, 12).map(member => ({ id: member.id, nickname: member.nickname })),
        })),
    })),

    answersAt('GET /api/demo/customer/chat', call => {
      const { shop, member, chat } = visitorOf(call)
      // Without a current chat the member's latest one is shown, so an ended conversation stays
      // readable.
      const last = chat ?? shop.chats.findLast(one => one.member === member)
      return { state: last?.state ?? '', typing: last?.typing, messages: last?.messages.slice(-60) ?? [] }
    }),

    answersAt('POST /api/demo/customer/chat', call => {
      // The name is checked before the visitor is looked up, so an unknown deed is refused first.
      const deed = deeds[text(call.query.deed)] ?? refuse('未知操作')
      deed(visitorOf(call), text(call.query.text).trim())
    }),
  ],
}
