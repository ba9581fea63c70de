import type { Scalar } from '../../src/api/goods-form'
import type { SendableGiftcard } from '../../src/api/member-assets'
import { daysAgo, moment, money } from '../random'
import { find, number, refuse, rows, text } from '../routes'
import type { Area, Params } from '../routes'

/** A card that a member can exchange for goods. */
export interface GiftCard {
  id: number
  /** of the shop's stock */
  card_id: number
  member_id: number
  title: string
  price: Scalar
  create_time: string
}

declare module '../shop' {
  interface Shop {
    /** what the shop has to give away */
    giftCardStock: (SendableGiftcard & { id: number; status: number })[]
    giftCards: GiftCard[]
  }
}

const stock: [title: string, price: number, stock: number, status?: number][] = [
  ['端午粽香礼盒兑换卡', 168, 60],
  ['本地鲜奶月卡（每日一瓶，连送三十天，节假日照常配送）', 219.9, 12],
  ['生日蛋糕提货卡', 128, 2],
  ['时令水果提货卡', 99, 35],
  ['去年的月饼卡', 88, 40, 0],
]

export const giftCards: Area = {
  seed(shop) {
    shop.giftCardStock = stock.map(([title, price, stock, status = 1], index) => ({
      id: shop.id * 100 + 51 + index,
      title,
      thumb: `demo/goods-${index + 8}.svg`,
      price: money(price),
      stock,
      status,
      ...(index === 3 && shop.merchants[0] && { merch: { name: shop.merchants[0].name } }),
    }))
    const [first] = shop.giftCardStock
    shop.giftCards = [10, 11].map((at, index) => ({
      id: shop.id * 100 + 81 + index,
      card_id: first!.id,
      member_id: shop.members[at]!.id,
      title: first!.title,
      price: first!.price,
      create_time: `${daysAgo(6 + index)} 14:05:00`,
    }))
  },

  routes: {
    'GET /shop/apps/exchange/manage/exchange-gift-card/list': ({ shop, query }) => {
      const found = shop.giftCardStock.filter(
        card => card.status === number(query.status, card.status) && card.title.includes(text(query.keywords).trim()),
      )
      return rows(found, query)
    },

    /** All or none. */
    'POST /shop/apps/exchange/manage/exchange-gift-card/send-to-member': ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在')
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
        const { id: card_id, title, price } = card
        for (let one = 0; one < count; one++)
          shop.giftCards.push({
            id: shop.nextId(),
            card_id,
            member_id: member.id,
            title,
            price,
            create_time: moment(),
          })
      }
    },
  },
}
