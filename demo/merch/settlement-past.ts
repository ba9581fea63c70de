/*
 * Seeds a history of settlements along with the orders and card uses they cover. Orders go through
 * the usual steps of placing, paying, sending and finishing, only with times in the past. For each
 * row of past it makes a settlement, marks what it covers and then pays or refuses it with the
 * functions that do so elsewhere. Merchants, their goods and the members have to be there first,
 * as sales and payees are drawn from them.
 */
import { orderStatus } from '../../src/api/order-codes'
import { createGoods } from '../goods/form'
import { enterOrder } from '../order/books'
import { createLine, finishOrder, payOrder, placeOrder, sendOrder } from '../order/order'
import type { Order } from '../order/order'
import { createRandom, daysAgo, moment } from '../random'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { createCard } from '../verify/codes'
import { logWriteOff } from '../verify/verify'
import { goodsOf, soldBy } from './merchants'
import type { Merchant } from './merchants'
import { payOut, refuseSettlement } from './settlement'
import type { Settlement } from './settlement'
import { newSettlement } from './settlement-apply'
import { settles } from './settlement-prices'

/**
 * Blanks for all the fields that payeeOf fills, so that each payee below names only what it needs.
 * Their withdraw_type follows payeeOf: 1 bank, 2 WeChat, 3 Alipay, 4 balance.
 */
const none = { name: '', realname: '', bank_name: '', bank_address: '', card_no: '', alipay: '', member_id: 0 }
const card = { ...none, withdraw_type: 1, card_type: 1, name: '程立新', bank_name: '江南银行' }
const personal = { ...card, card_no: '6222021202011234567' }
const company = {
  ...card,
  ...{ card_type: 2, name: '杭州果然鲜商贸有限公司', card_no: '571905332810902' },
  bank_address: '江南银行杭州文三路支行',
}
const alipay = { ...none, withdraw_type: 3, card_type: 1, name: '倪国良', alipay: 'doufu@demo.test' }
const wallet = { ...none, withdraw_type: 2, card_type: 1 }
const balance = { ...none, withdraw_type: 4, card_type: 1 }

/** A settlement in each state that it can be in: whose, how many days ago, who is paid. */
const past: [merchant: number, days: number, payee: Settlement['payee'], now: Partial<Settlement>][] = [
  [0, 40, personal, { status: 2 }],
  [0, 25, company, { status: -1, reason: '开户名称与营业执照不一致' }],
  [2, 20, alipay, { status: 2 }],
  [
    0,
    9,
    { ...wallet, realname: '陈立新' },
    { status: 1, log_status: 2, log_error_info: '收款人姓名与微信实名信息不一致' },
  ],
  [0, 7, wallet, { status: 1, log_status: 1 }],
  [1, 6, balance, { status: 1 }],
  [1, 5, wallet, { status: 1 }],
  [0, 4, company, { status: 1 }],
  [2, 3, alipay, {}],
  [0, 2, personal, {}],
  [0, 2, personal, { kind: settles.credit }],
  [0, 1, personal, { kind: settles.timing }],
]

/** Finished orders, cards that were used, and what merchants have asked for them. */
export const settlementPast: Area = {
  seed(shop) {
    shop.settlements = []
    if (!shop.merchants.length) return
    // numbers and chances of its own: all other records stay as they are without it
    let id = shop.id * 10000 - 2500
    // A shallow copy: its lists are the shop's own, so what is added through it lands in the shop.
    // Only the random numbers and the ids are separate.
    const apart: Shop = { ...shop, random: createRandom(shop.id + 91000), nextId: () => ++id }
    // The hours count forward from that day: ago(3, 5) is 5 hours later than ago(3).
    const ago = (days: number, hours = 0) => Date.now() - days * 86400000 + hours * 3600000

    function sell(merchant: Merchant, days: number, change: Partial<Order> = {}, type = 1): Order {
      const wares = shop.goods.filter(one => one.merch?.shop_id === merchant.shop_id && one.type === type)
      const line = createLine(apart, apart.random.pick(wares), type === 1 ? apart.random.int(1, 3) : 1)
      const order = placeOrder(apart, [line], { ...soldBy(merchant), ...change }, ago(days))
      // A merchant with settle_type 4 would have a payment of type "10" taken off as split
      // already, which leaves nothing of it to settle; "20" avoids that.
      payOrder(order, merchant.settle_type === 4 ? '20' : '10', ago(days, 0.1))
      // An order that is finished by its payment must not be sent and finished again.
      if (order.status !== orderStatus.finished) {
        sendOrder(order, ago(days, 5))
        finishOrder(order, ago(days, 20))
      }
      enterOrder(shop, order)
      return order
    }

    const [first] = shop.merchants as [Merchant]
    const thumb = 'demo/goods-7.svg'
    // Added before the sale below, which picks among the merchant's goods of type 7 and needs at
    // least one.
    shop.goods.push(
      createGoods(shop, {
        ...{ id: first.shop_id * 10 + 9, type: 7, title: '鲜切果盘 10 次卡', price: '168.00', stock: 200 },
        ...{ thumb, thumbs: [thumb], original_price: '198.00', cost_price: '110.00' },
        create_time: `${daysAgo(60)} 10:00:00`,
        merch: goodsOf(first, `${daysAgo(59)} 15:30:00`),
      }),
    )
    // used_times is 5 to match the five uses logged next.
    const pass = createCard(apart, sell(first, 30, { type: '7' }, 7), { option_name: '10 次', times: 5, used_times: 5 })
    const uses = [12, 8, 5, 3, 2].map(days => {
      const time = moment(ago(days))
      pass.last_time = time
      logWriteOff({ shop: apart, account: { username: '程老板（商户）' } }, 'timegoods', pass, pass.code, { time })
      // Reads the use just logged, which works because apart shares this list and the newest entry
      // stands first.
      return shop.writeOffs[0]!
    })
    // The uses are dated back, so they have to be sorted in among the write-offs that were there
    // before.
    shop.writeOffs.sort((one, other) => other.time.localeCompare(one.time))

    const inPoints = { credit_paid: 500 }
    // Two points orders that no settlement covers, so the first merchant still has some to apply
    // for.
    for (const days of [6, 3]) sell(first, days, inPoints)
    for (const [at, days, payee, now] of past) {
      const merchant = shop.merchants[at]!
      const kind = now.kind ?? settles.goods
      const member = shop.members.find(one => one.id === merchant.member_id) ?? shop.members[14 + at]!
      const named = payee.withdraw_type === 2 ? { ...payee, member_id: member.id } : payee
      const create_time = moment(ago(days))
      const { status = 0, reason = '', ...state } = now
      const fields = { id: 9400 + shop.settlements.length, merchant, kind, create_time, payee: named }
      // A settlement to be paid starts as agreed and one to be refused as waiting; payOut and
      // refuseSettlement below take them to their final state.
      const one = newSettlement({
        ...fields,
        ...state,
        ...(status > 0 && { status: 1, agree_time: moment(ago(days, 3)) }),
      })
      // Two of the five uses are covered and three stay free. Orders are sold 2 to 4 days before
      // the application, so they were finished by then.
      const covered =
        kind === settles.timing
          ? uses.slice(0, 2)
          : [1, 2, 3].map(more => sell(merchant, days + more + 1, kind === settles.credit ? inPoints : {}))
      // payOut and refuseSettlement get only the shop and the settlement, not the rows, so the
      // rows must carry its id before either runs.
      for (const each of covered) each.settlement_id = one.id
      shop.settlements.unshift(one)
      if (status === 2) payOut(shop, one, moment(ago(days, 5)))
      if (status === -1) refuseSettlement(shop, one, reason)
    }
  },
}
