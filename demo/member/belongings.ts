/*
 * Adds members who joined within the last week, and gives one older member coupons and time cards
 * in many states. The cards go through the same steps as a sale: an order is placed, paid,
 * finished and entered, and the card is made from it. All times count back or ahead from now, so
 * the states hold whenever the seed runs. The write-offs are sorted at the end, because the cards
 * log theirs out of order.
 */
import { goodsKind } from '../../src/api/order-codes'
import { enterOrder } from '../order/books'
import { createLine, finishOrder, payOrder, placeOrder } from '../order/order'
import { daysAgo, moment } from '../random'
import type { Area, Size } from '../routes'
import type { Shop } from '../shop'
import { createCard } from '../verify/codes'
import type { TimeCard } from '../verify/codes'
import { logWriteOff } from '../verify/verify'
import { giveCoupon } from './coupons'
import { addMember } from './create'
import type { Member } from './member'

const day = 86400000
/**
 * Negative days lie in the past: ahead(-8) is eight days ago.
 */
const ahead = (days: number) => moment(Date.now() + days * day)

const names = ['阿念', '小鹿同学', '一苇', '麦田守望', '姜姜', '北岸', '青团', '听雨', '大橙子', '阿屿', '竹里', '麻薯']
/** How many joined on each of the last days, today first. */
const joined = [2, 3, 0, 4, 1, 2, 1]

function seedNewcomers(shop: Shop, size: Size) {
  joined.forEach((count, ago) => {
    // The week brings 13 members, or 39 in a large shop.
    for (let one = 0; one < count * (size === 'large' ? 3 : 1); one++) {
      // Read anew each time round, as the list grows with addMember. It numbers the nickname and
      // keeps the mobiles within a shop apart.
      const index = shop.members.length
      addMember(shop, {
        avatar: `demo/face-${(index % 12) + 1}.svg`,
        nickname: names[index % names.length]! + index,
        mobile: `15${String(shop.id * 7919 + index * 104729).padStart(9, '0')}`,
        create_time: moment(Date.now() - ago * day - one * 600000),
        come_from: ['wechat', 'wxapp', 'checkstand'][index % 3],
        balance: one % 2 ? '0.00' : '100.00',
        credit: one * 20,
      })
    }
  })
}

/** A card that the member bought some time ago. */
function seedCard(shop: Shop, { id, nickname, realname, mobile }: Member, change: Partial<TimeCard>) {
  // The shop must have goods of this type, which is why the caller looks at apps.timegoods first.
  const goods = shop.goods.find(one => one.type === goodsKind.timeCard)!
  const placed = Date.now() - 45 * day
  const buyer = { member_id: id, member_nickname: nickname, buyer_name: realname, buyer_mobile: mobile }
  const order = placeOrder(shop, [createLine(shop, goods, 1)], { type: '7', ...buyer }, placed)
  payOrder(order, '10', placed)
  finishOrder(order, placed)
  enterOrder(shop, order)
  const card = createCard(shop, order, change)
  const by = { shop, account: { username: '小周（核销员）' } }
  if (!card.used_times) return
  // A card used 4 times gets one row at last_time and a second that carries the other 3. The
  // second is dated 40 days back, after the purchase 45 days ago.
  logWriteOff(by, 'timegoods', card, card.code, { time: card.last_time })
  logWriteOff(by, 'timegoods', card, card.code, { time: ahead(-40), times: card.used_times - 1 })
}

/** Those who joined this week, and one member who holds something of every kind in every state. */
export const belongings: Area = {
  seed(shop, size) {
    seedNewcomers(shop, size)
    // The newcomers were added just before, but the twelfth member is expected to be one of those
    // already there.
    const member = shop.members[11]!
    const coupon = { type: 0, amount: '10.00', enough: '60.00' }
    giveCoupon(shop, member.id, { title: '老友专享券', ...coupon })
    // type and amount stand after the spread, or those of coupon would win.
    giveCoupon(shop, member.id, { title: '周末折扣券', ...coupon, type: 1, amount: '8.8' }, { from_text: '领券中心' })
    giveCoupon(shop, member.id, { title: '中秋券', ...coupon }, { used_time: ahead(-20), create_time: ahead(-30) })
    giveCoupon(shop, member.id, { title: '国庆券', ...coupon }, { end_time: ahead(-9), create_time: ahead(-40) })
    giveCoupon(shop, member.id, { title: '分享券', ...coupon }, { passed_on: true, create_time: ahead(-3) })

    if (!shop.apps.timegoods) return
    // On the cards with a limit, times is what is left: 6 and 4, 2 and 8, 0 and 10, 5 and 5 each
    // make 10. The last of them ended five days ago with 5 uses left.
    seedCard(shop, member, { times: 6, used_times: 4, last_time: ahead(-8) })
    seedCard(shop, member, { is_limit_times: 0, option_name: '月卡', effective_time: `${daysAgo(-12)} 23:59:59` })
    seedCard(shop, member, { times: 2, used_times: 8, time_space: 24, last_time: moment(Date.now() - 3600000) })
    seedCard(shop, member, { times: 0, used_times: 10, last_time: ahead(-2) })
    seedCard(shop, member, { times: 5, used_times: 5, last_time: ahead(-30), effective_time: ahead(-5) })
    shop.writeOffs.sort((a, b) => b.time.localeCompare(a.time))
  },
}
