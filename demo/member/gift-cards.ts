/*
 * Holds the shop's gift cards and those that members have received, and answers the requests to
 * list, send and look up both. Sending takes from giftCardStock and adds one entry to giftCards
 * for each single card, with title and price copied from the stock. Later lists of sent cards read
 * these copies and look up just the member's details anew. The seed takes buyers by their place in
 * shop.members, so the members must be there first.
 */
import { giftcardSalesRecord, memberGiftcardList, memberSendGiftcard } from '../../src/api/member-assets'
import type { Scalar } from '../../src/api/endpoint'
import type { GiftcardSaleRecord, SendableGiftcard } from '../../src/api/member-assets'
import { daysAgo, moment, money } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Params } from '../routes'
import type { Member } from './member'

/** A card that a member can exchange for goods. */
export interface GiftCard {
  id: number
  /** of the shop's stock */
  card_id: number
  member_id: number
  title: string
  price: Scalar
  /** what it is exchanged with */
  code: string
  /** 0 can be used, 1 was used, -2 has ended */
  status: number
  create_time: string
}

declare module '../shop' {
  interface Shop {
    /** what the shop has to give away */
    giftCardStock: (SendableGiftcard & { id: number; status: number })[]
    giftCards: GiftCard[]
  }
}

/**
 * The status is 1 unless a row gives its own; the last row's 0 keeps that card from being sent
 * although 40 are in stock.
 */
const stock: [title: string, price: number, stock: number, status?: number][] = [
  ['端午粽香礼盒兑换卡', 168, 60],
  ['本地鲜奶月卡（每日一瓶，连送三十天，节假日照常配送）', 219.9, 12],
  ['生日蛋糕提货卡', 128, 2],
  ['时令水果提货卡', 99, 35],
  ['去年的月饼卡', 88, 40, 0],
]

/** Whom the shop has sold cards before, which of its stock, and whether they can still be used. */
const sold: [member: number, stock: number, status: number, days: number][] = [
  [10, 0, 0, 6],
  [10, 1, 1, 34],
  [10, 4, -2, 400],
  [11, 0, 0, 7],
]

/**
 * Object keys are texts, so the status -2 finds the entry '-2'.
 */
const states: Record<number, string> = { 0: '未兑换', 1: '已兑换', '-2': '已失效' }

/**
 * The code is worked out from the id: 10181 * 7919 = 80623339, padded to LP0080623339. As 7919
 * shares no factor with 1e10, different ids below 1e10 give different codes.
 */
const soldCard = (
  id: number,
  { id: card_id, title, price }: SendableGiftcard & { id: number },
  to: Member,
  time: string,
) => ({
  ...{ id, card_id, member_id: to.id, title, price, status: 0, create_time: time },
  code: `LP${String((id * 7919) % 1e10).padStart(10, '0')}`,
})

export const giftCards: Area = {
  seed(shop) {
    // The offsets keep ids apart: in shop 101 the stock has 10151 to 10155 and the sold cards
    // begin at 10181.
    shop.giftCardStock = stock.map(([title, price, stock, status = 1], index) => ({
      id: shop.id * 100 + 51 + index,
      title,
      thumb: `demo/goods-${index + 8}.svg`,
      price: money(price),
      stock,
      status,
      ...(index === 3 && shop.merchants[0] && { merch: { name: shop.merchants[0].name } }),
    }))
    shop.giftCards = sold.map(([at, stock, status, days], index) => {
      const card = shop.giftCardStock[stock]!
      const time = `${daysAgo(days)} 14:05:00`
      // The status must follow the spread, since soldCard sets 0 for a new card.
      return { ...soldCard(shop.id * 100 + 81 + index, card, shop.members[at]!, time), status }
    })
  },

  routes: [
    answers(memberGiftcardList, ({ shop, query }) => {
      // Without a status in the query each card is compared with its own, so none is left out for
      // it.
      const found = shop.giftCardStock.filter(
        card => card.status === number(query.status, card.status) && card.title.includes(text(query.keywords).trim()),
      )
      return rows(found, query)
    }),

    answers(giftcardSalesRecord, ({ shop, query }) => {
      const [member_id, keywords] = [text(query.member_id), text(query.keywords).trim()]
      const members = new Map(shop.members.map(one => [one.id, one]))
      // A card whose member is no longer found is matched as having empty names. It still appears
      // without keywords, because every text includes the empty one.
      const found = shop.giftCards.filter(one => {
        const { nickname = '', realname = '', mobile = '' } = members.get(one.member_id) ?? {}
        return (
          (!member_id || text(one.member_id) === member_id) &&
          [nickname, realname, mobile].some(name => name.includes(keywords))
        )
      })
      // The filter made a new array, so sorting it leaves the order of shop.giftCards alone.
      // Newest come first, and sorting has to precede the cut into pages.
      const page = rows(
        found.sort((one, other) => other.create_time.localeCompare(one.create_time)),
        query,
      )
      return {
        ...page,
        list: page.list.map(({ title, price, member_id, code, status, create_time }): GiftcardSaleRecord => {
          const { avatar, nickname, realname } = members.get(member_id) ?? {}
          const card = { gift_card_title: title, price, code, status, status_text: states[status], create_time }
          return { ...card, member_id, avatar, nickname, realname }
        }),
      }
    }),

    /** All or none. */
    answers(memberSendGiftcard, ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在')
      // This pass only looks up and checks; a refusal here leaves stock and cards untouched.
      // Status 0 is refused with the same words as too small a stock.
      const given = ((query.data ?? []) as Params[]).map(({ id, num }) => {
        const card = find(shop.giftCardStock, id, '礼品卡不存在')
        const count = number(num)
        if (!Number.isInteger(count) || count < 1) refuse('请填写礼品卡数量')
        if (!card.status || count > Number(card.stock)) refuse(`${card.title}库存不足`)
        return { card, count }
      })
      if (!given.length) refuse('请选择礼品卡')
      for (const { card, count } of given) {
        card.stock = Number(card.stock) - count
        // Each card takes a fresh id, and with it a code of its own, so cards sent together can be
        // used one by one.
        for (let one = 0; one < count; one++) shop.giftCards.push(soldCard(shop.nextId(), card, member, moment()))
      }
    }),
  ],
}
