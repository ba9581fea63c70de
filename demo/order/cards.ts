import { writeoff } from '../../src/api/order'
import { orderStatus } from '../../src/api/order-codes'
import type { GiftpackageItem, TimeGoodsCard } from '../../src/api/order-detail'
import { createCard } from '../verify/codes'
import type { GiftItem, TimeCard } from '../verify/codes'
import type { Order } from './order'
import { moment } from '../random'
import { isUndone } from './refund-money'
import { answers, find } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { restedEnough, useCard } from '../verify/verify'

function giftRow(shop: Shop, { id, order, title, thumb, codes }: GiftItem): GiftpackageItem {
  const { time_type = 0, start_effective_time = '', end_effective_time = '9' } = order.giftpackage_order ?? {}
  const used = codes.filter(code => code.status)
  const status = used.length === codes.length ? 1 : used.length ? 2 : 0
  return {
    id,
    order_id: order.id,
    name: shop.name,
    title,
    thumb,
    price: '89.00',
    status: status !== 1 && end_effective_time < moment() ? 3 : status,
    cancelCount: used.length,
    totalCount: codes.length,
    time_type,
    start_effective_time,
    used_write_off_code: (codes.find(code => !code.status) ?? codes[0]!).used_write_off_code,
  }
}

/** The gifts of a package with their write-offs. */
export const giftsOf = (shop: Shop, order: Order) =>
  shop.gifts.filter(item => item.order === order).map(item => giftRow(shop, item))

const canUse = (card: TimeCard) =>
  !isUndone(card.order) &&
  card.effective_time > moment() &&
  restedEnough(card) &&
  (!card.is_limit_times || card.times > 0)

const cardRow = (card: TimeCard): TimeGoodsCard =>
  Object.assign({}, card, {
    order: undefined,
    writeoff_times_type: card.is_limit_times,
    can_check: canUse(card) ? 1 : 0,
  })

/** The count and time cards that came with an order. */
export function cardsOf(shop: Shop, order: Order) {
  if (order.status !== orderStatus.finished) return {}
  const bought = shop.timeCards.filter(card => card.order === order)
  const cards = bought.length ? bought : [createCard(shop, order)]
  const [{ is_limit_times, times, original_times }] = cards as [TimeCard]
  return {
    time_goods_card: {
      list: cards.map(cardRow),
      statistics: { infinite: is_limit_times ? 0 : 1, surplus: times, original: original_times },
    },
  }
}

export const orderCards: Area = {
  routes: [
    answers(writeoff, call => {
      const own = call.shop.timeCards.filter(card => call.orders.includes(card.order))
      useCard(call, find(own, call.query.id, '计次时卡不存在'), call.query)
    }),
  ],
}
