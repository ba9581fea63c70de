/*
 * Plays random days in the demo shop and checks after each step that its books agree with a second
 * set kept by the test. liveDay draws an action by name and runs it mostly through the endpoints
 * that the admin pages call, and the action notes in sales and delivered which money and goods
 * moved. audit then compares these notes with the ledger, balances, takings, payouts and stock,
 * and returns the mismatches, of which there must be none. The draws come from one seeded
 * generator and the clock is faked, so a failing day can be played again by its number.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { backstagePostSubmit } from '../src/api/backstage'
import { addCollectionGoods, addGoods, createOrder, payIndex } from '../src/api/cashier'
import type { Endpoint } from '../src/api/endpoint'
import { goodsDelete, goodsRealDelete } from '../src/api/goods'
import { merchDetailDashboard } from '../src/api/merch'
import * as settlement from '../src/api/merch-settlement'
import { memberDelete } from '../src/api/member-detail'
import * as api from '../src/api/order'
import { getAwaitList, postawaitEnter, setStockAdd } from '../src/api/pennoro'
import { staticticGetData } from '../src/api/statistic'
import { getSelfVerifyInfo, postSelfVerifyInfoElse } from '../src/api/verify'
import { weightRefund } from '../src/utils/weighed'
import type { WeighedLine } from '../src/utils/weighed'
import type { Goods } from './goods/goods'
import { exact, rowOf } from './goods/stock'
import { changePurse } from './member/ledger'
import { enterOrder } from './order/books'
import { createLine, payOrder, placeOrder } from './order/order'
import type { Order, OrderLine } from './order/order'
import { buyerMoves, openCase } from './order/refund-case'
import { createPlatform, demoPassword as password } from './platform'
import { cents, createRandom } from './random'

/** What the buyer of an order has paid and got back, in cents and as the pages have told it, and what left the shelves. */
interface Sale {
  /**
   * This is the shop's own order object, not a copy, so its status and lines follow later calls,
   * while paid stays as it was at the sale.
   */
  order: Order
  paid: number
  back: number
  /**
   * Per line, cost is what was paid for it in cents, less is what came back for missing weight,
   * and out is what has left the shelves and not returned, in units or, for weighed goods, in
   * weight.
   */
  lines: { line: OrderLine; cost: number; less: number; out: number }[]
  /** what came back for the weight of each parcel */
  parcels: Map<number, number>
}

const sum = (amounts: number[]) => exact(amounts.reduce((total, one) => total + one, 0))
/**
 * Type 18 is sold by weight: 2 units of weight 1.5 count as 3, while 2 units of other goods count
 * as 2.
 */
const amountOf = (line: OrderLine, units: number) => (line.type === 18 ? units * Number(line.weight) : units)
const opening = new Date('2027-01-05T08:00:00')

/** A day in the shop by calls, as its pages make them, and after each step its books beside those of the day. */
async function liveDay(seed: number, steps: number) {
  // The days share one fake clock that each step moves on, so it is set back before the platform
  // is created.
  vi.setSystemTime(opening)
  const platform = createPlatform()
  const shop = platform.shops[0]!
  const { int, pick, chance } = createRandom(seed)
  const merchant = shop.merchants[0]!
  // With no percentage, commission or rate taken off, the merchant's payouts can be compared cent
  // for cent with what the sales kept.
  Object.assign(merchant, { settle_percent: '0', settle_commission: 0, settle_confirm_pay: 0 })
  for (const one of shop.settlements) one.rate = '0'

  // Opens a new session for each call, as user 1 unless told otherwise, and at a place if one is
  // given. A refusal is read from error in the reply, which callers check before they book
  // anything; the type of the reply is a cast and is not verified.
  async function call<T extends object, P extends object>(
    { route }: Endpoint<T, P>,
    query: object,
    as = 1,
    at?: number,
  ) {
    const { id } = platform.openSession(as, shop.id, at)
    const reply = await platform.handle(route, { query: { ...query }, headers: { 'session-id': id } })
    return reply as T & { error: number }
  }

  const sales: Sale[] = []
  const delivered: number[] = []
  // Gives undefined when no sale fits. The action then returns at once and the step passes with
  // the books unchanged.
  const sale = (fits: (order: Order) => unknown) => {
    const found = sales.filter(({ order }) => fits(order))
    return found.length ? pick(found) : undefined
  }
  const places = [undefined, 1001, 1002]
  // Goods with options are left out because the calls below name option 0. The stock must be above
  // 9 while a line takes at most 3 units, which leaves room for the order.
  const things = () => shop.goods.filter(one => [1, 18].includes(one.type) && !one.options.length && one.stock > 9)
  /** Some goods of one seller. */
  function wares() {
    // One order belongs to one seller, since buy takes its merch_id from the first goods. So the
    // goods come either all from the merchant or all from the shop itself.
    const seller = chance(0.4) ? merchant.shop_id : undefined
    const own = things().filter(one => one.merch?.shop_id === seller)
    // Drops some of the three picks, and the Set removes doubles, so no goods gets two lines in
    // one order.
    return [...new Set([pick(own), pick(own), pick(own)].slice(int(0, 2)))]
  }

  /** Each line costs what was agreed for it, less its part of the discounts. */
  async function sell(order: Order, agreed = order.order_goods.map(one => cents(one.price_unit) * one.total)) {
    // The costs are taken from what the refund page says, so that the page itself is tested
    // against the order.
    const { order_goods } = await call(api.orderSingleRefundGet, { id: order.id })
    const costs = order_goods.map(({ price }) => cents(String(price)))
    const [paid, rest] = [cents(order.pay_price), sum(costs)]
    expect(rest + cents(order.dispatch_price)).toBe(paid)
    // Shares the goods' part of the payment by the agreed prices. With 3000 and 1000 agreed and
    // 3600 paid for the goods, 2700 and 900 are due, and each line may be off by one cent of
    // rounding. The fallback to 1 avoids dividing by zero when everything was agreed at nothing.
    const wrong = costs.map((cost, at) => Math.abs(cost - (agreed[at]! * rest) / (sum(agreed) || 1)))
    expect(Math.max(...wrong)).toBeLessThanOrEqual(1)
    const lines = order.order_goods.map((line, at) => ({ line, cost: costs[at]!, less: 0, out: 0 }))
    sales.push({ order, paid, back: 0, lines, parcels: new Map() })
  }

  /** Hands units over, some of them with less weight than was paid for, and books what the page says of it. */
  async function handOver(
    one: Sale,
    rows: unknown,
    count: (most: number) => number,
    send: (sent: object) => Promise<{ error: number }>,
  ) {
    const sent = (rows as WeighedLine[]).flatMap(row => {
      const units = count(Number(row.can_send_count))
      // The factors stand for exact, slightly heavy, slightly light, far too light and empty: 2
      // units of weight 1.5 at 0.97 weigh 2.91 instead of 3. Lines of which no unit goes out are
      // dropped below.
      const real_weight = exact(units * Number(row.weight) * pick([1, 1.02, 0.97, 0.4, 0]))
      return units ? [{ ...row, can_send_count: units, real_weight }] : []
    })
    const order_goods_weight = Object.fromEntries(sent.map(({ id, real_weight }) => [id, real_weight]))
    const order_goods_id = Object.fromEntries(sent.map(({ id, can_send_count }) => [id, can_send_count]))
    // A refused handover leaves the test's books as they were.
    if ((await send({ order_goods_id, order_goods_weight })).error) return
    const before = one.back
    for (const row of sent) {
      const booked = one.lines.find(({ line }) => line.id === row.id)!
      const weighed = row.type === 18
      // The refund is worked out from the row with its real weight filled in. No refund counts as
      // zero.
      const less = weighed ? cents(weightRefund(row) ?? '0') : 0
      booked.out += weighed ? row.real_weight : row.can_send_count
      booked.less += less
      one.back += less
    }
    // The parcel just made is the last one. What its weight gave back is kept under its id,
    // because recall has to take exactly that amount back. An order without parcels has nothing to
    // note.
    const parcel = one.order.packages.at(-1)
    if (parcel) one.parcels.set(parcel.id, one.back - before)
  }

  // Each action plays one step and books its outcome in sales or delivered where that changes. The
  // main loop draws them by name, so a new entry joins the draw by itself.
  const actions = {
    async orderForMember() {
      const lines = wares().map(one => ({
        one,
        total: int(1, 3),
        price: chance(0.5) ? int(0, 9000) / 100 : Number(one.price),
      }))
      const { error, order } = await call(backstagePostSubmit, {
        ...{ member_id: pick(shop.members).id, buyer_name: '林晓', buyer_mobile: '13800000001' },
        ...{ dispatch_type: 2, address_id: pick(shop.stores).id },
        goods_info: lines.map(({ one, total, price }) => ({ goods_id: one.id, option_id: 0, total, price })),
      })
      // The price sent is for the whole line, but the deposit counts per unit: 2 units at 25.00
      // together with a deposit make 2500 + 2 × 1000 = 4500 cents.
      const deposit = ({ more }: Goods) => (more.cash_pledge_status ? 1000 : 0)
      const agreed = lines.map(({ one, total, price }) => Math.round(price * 100) + deposit(one) * total)
      if (!error)
        await sell(
          shop.orders.find(({ id }) => id === order.id)!,
          agreed,
        )
    },

    async buy() {
      const [goods, member] = [wares(), pick(shop.members)]
      const order = placeOrder(
        shop,
        goods.map(one => createLine(shop, one, int(1, 3))),
        {
          ...{ member_id: member.id, merch_id: goods[0]!.merch?.shop_id ?? 0, dispatch_price: pick(['0.00', '8.00']) },
          extra_price_package: chance(0.5) ? { coupon: '5.00' } : {},
        },
      )
      // The order has to be in the shop's books before the calls below can find it by id.
      enterOrder(shop, order)
      const { id, dispatch_price } = order
      const listed = order.order_goods.map(one => cents(one.price_unit) * one.total)
      // In some orders each line is bargained down to a price between 5.00 and its list price, and
      // the page is told the difference: from 6000 to 4500 cents is a change of -15.
      const agreed = chance(0.4) ? listed.map(price => int(500, price)) : listed
      const change_items = order.order_goods.map((one, at) => ({
        id: one.id,
        price_change: (agreed[at]! - listed[at]!) / 100,
      }))
      // Moves the payment by the same difference as the lines. With 6300 to pay, 6000 listed and
      // 4500 agreed, 4800 cents remain, sent as 48.
      const total_price = (cents(order.pay_price) + sum(agreed) - sum(listed)) / 100
      await call(api.orderChangePriceSubmit, { id, dispatch_price, total_price, change_items })
      // When nothing is due or the balance is too small, the order is paid through the admin's
      // call. Otherwise the balance is debited and the order marked with pay type 2. The remark
      // must end with the order number, since audit finds the payment by it.
      if (!total_price || cents(member.balance) < total_price * 100) await call(api.orderPay, { id, password })
      else {
        changePurse(shop, member, 'balance', -total_price, { kind: 'pay', remark: `订单 ${order.order_no}` })
        payOrder(order, '2')
      }
      // Unpaid orders are not noted as sales, so the audit expects no money from them.
      if (order.pay_time) await sell(order, agreed)
    },

    async ship() {
      const one = sale(order => order.send_able)
      if (!one) return
      const { id } = one.order
      const { order_goods } = await call(api.sendGet, { id })
      const send = (sent: object) => call(api.orderSendSubmit, { id, no_express: 1, ...sent })
      // The count may be anything from none to all that can be sent, so one order can leave in
      // several parcels.
      await handOver(one, order_goods, most => int(0, most), send)
    },

    async recall() {
      const one = sale(({ packages, status }) => packages.length && ['1', '2'].includes(status))
      if (!one) return
      const { id: package_id, order_goods_ids: units, order_goods_weight: weights } = pick(one.order.packages)
      // Must be read before the parcel is cancelled: the rise of pay_price through the call tells
      // how much of the weight refund was undone.
      const price = cents(one.order.pay_price)
      if ((await call(api.orderSendCancel, { order_id: one.order.id, package_id })).error) return
      // units that were refunded since are not paid again
      const whole = one.lines.every(({ line }) => !line.refund_count)
      // Without refunded units, the amount noted for the parcel must be paid again in full, which
      // tests the shop. With refunds, the order's own change is followed: from 9680 to 10000
      // lowers back by 320.
      one.back -= whole ? one.parcels.get(package_id)! : cents(one.order.pay_price) - price
      for (const booked of one.lines.filter(({ line }) => units[line.id])) {
        // A weighed line comes back by its weight in the parcel, one without a weight by its
        // units.
        booked.out = exact(booked.out - (weights[booked.line.id] ?? units[booked.line.id]!))
        booked.less = booked.line.less ?? 0
      }
    },

    async pickUp() {
      const one = sale(order => order.selffetch_able)
      if (!one) return
      const { id, finish_code } = one.order
      // Hands over either at the desk by the finish code or from the order page by id. Both ways
      // must leave the same books.
      const atDesk = chance(0.5)
      const { order_goods } = atDesk
        ? await call(getSelfVerifyInfo, { finish_code, other: 1 })
        : await call(api.supplementFetch, { id })
      const send = (sent: object) =>
        atDesk
          ? call(postSelfVerifyInfoElse, { finish_code, order_id: id, ...sent })
          : call(api.orderFetch, { id, ...sent })
      // A pickup takes all remaining units at once; only the weight may still differ.
      await handOver(one, order_goods, most => most, send)
    },

    async receive() {
      const one = sale(order => order.receive_able)
      if (one) await call(api.orderFinish, { id: one.order.id, password })
    },

    async refund() {
      const one = sale(order => order.can_refund_once)
      if (!one) return
      const { id } = one.order
      const form = await call(api.orderSingleRefundGet, { id })
      // Units and money are drawn independently, so a line may give back money without units or
      // units without money. Lines with neither are not sent.
      const refund = form.order_goods.flatMap(line => {
        const total = int(0, Number(line.can_refund_count))
        const refund_price = int(0, cents(String(line.can_refund_price))) / 100
        return total || refund_price ? [{ order_goods_id: line.id, total, refund_price }] : []
      })
      const dispatch_price = chance(0.5) ? Number(form.can_refund_dispatch_price) : 0
      const { error } = await call(api.orderSingleRefundPost, { id, refund, dispatch_price })
      // Rounds after scaling because of binary fractions: 4.35 × 100 gives 434.99999999999994,
      // which has to count as 435 cents.
      if (!error) one.back += Math.round(sum([dispatch_price, ...refund.map(line => line.refund_price)]) * 100)
    },

    async refundAll() {
      const one = sale(({ status }) => ['1', '1.5'].includes(status))
      // Sets back to the whole payment instead of adding to it, as earlier refunds are already
      // part of it.
      if (one && !(await call(api.orderRefundAndClose, { id: one.order.id, password })).error) one.back = one.paid
    },

    /** A case of each kind; some of its money may come back in another way before it is settled. */
    async complain() {
      // An order with a line in refund status 1 is passed over, so that no second case is opened
      // on it.
      const one = sale(
        ({ status, order_goods }) =>
          ['1', '2', '3'].includes(status) && order_goods.every(line => line.refund_status !== 1),
      )
      if (!one) return
      const type = one.order.status === '1' ? '1' : pick(['1', '2', '3'] as const)
      const asked = openCase(shop, one.order, { type, whole: chance(0.5) })
      const { id, lines } = asked
      if (chance(0.3)) await actions.ship()
      // Tries to return 1.00 of the freight while the case is open. If the shop accepts, 100 cents
      // are booked; if not, the case goes on as before.
      const early = await call(api.orderSingleRefundPost, { id: one.order.id, refund: [], dispatch_price: 1 })
      if (!early.error) one.back += 100
      // Types 2 and 3 need a first consent and a move by the buyer before the answer that settles
      // them, while type 1 is answered directly.
      if (type !== '1') await call(api.orderRefundAllowPost, { id, address_id: 1 })
      buyerMoves(shop, asked)
      const refund_price = int(0, cents(asked.apply_price)) / 100
      // Units the buyer already holds: of 3, with 1 refunded and 1 still to send, it is 1. They
      // are counted before the answer, which may change these numbers.
      const units = lines.map(({ total, refund_count = 0, can_send_count }) => total - refund_count - can_send_count)
      const answer = asked.whole && type !== '3' ? api.orderAllOrderRefundOk : api.orderRefundAllowPost
      if ((await call(answer, { id, refund_price, express_id: 1, express_sn: 'YQ1' })).error)
        return lines.forEach(line => (line.refund_status = 0))
      if (type !== '3') return (one.back += Math.round(refund_price * 100))
      // Type 3 books no money but sends the units out a second time, so out grows until the
      // returned ones are put away.
      lines.forEach((line, at) => (one.lines.find(booked => booked.line === line)!.out += amountOf(line, units[at]!)))
      return buyerMoves(shop, asked)
    },

    async putAway() {
      const { list } = await call(getAwaitList, {})
      const booked = sales.flatMap(({ lines }) => lines).find(({ line }) => list.some(({ id }) => id === line.id))
      if (!booked) return
      const { id, stock: listed } = list.find(one => one.id === booked.line.id)!
      // the list knows an average of all that went out, the scale what is there
      const stock = Math.min(Number(listed), booked.out)
      const { error } = await call(postawaitEnter, { type: 1, list: [{ id, stock, diy_unit: '千克' }] })
      if (!error) booked.out = exact(booked.out - stock)
    },

    async sellAtCounter() {
      const at = pick(places)
      for (const { id } of things().filter(one => !one.merch && chance(0.2)))
        await call(addGoods, { goodsId: id, num: int(1, 3), changePrice: chance(0.3) ? int(1, 90) : '' }, 1, at)
      if (chance(0.3)) await call(addCollectionGoods, { price: '30' }, 1, at)
      const { error, data } = await call(
        createOrder,
        { quickPaymentDiscountType: '0', quickPaymentDiscountCount: pick(['', '9']) },
        1,
        at,
      )
      // A refused order, whatever the reason, ends the step with nothing booked.
      if (error) return
      await call(payIndex, { order_id: data.order_id, type: 'order', pay_type: 'cash', cash_money: '99999' }, 1, at)
      await sell(shop.orders.find(({ id }) => id === data.order_id)!)
      // Goods sold at the counter leave at once, so the whole line counts as out without any
      // handover.
      for (const booked of sales.at(-1)!.lines) booked.out = amountOf(booked.line, booked.line.total)
    },

    async deliver() {
      const at = pick(places)
      const goods = pick(things().filter(one => !one.merch))
      // A session without a place uses the stock row of place 0.
      const { id } = rowOf(shop, goods, 0, at ?? 0)!
      await call(setStockAdd, { stock_list: [{ id, stock: 5, price: 1, diy_unit: '千克' }] }, 1, at)
      // Each delivery adds an entry, so two of the same goods count twice. audit multiplies the
      // entries by 5, which must match the stock sent above.
      delivered.push(goods.id)
    },

    async settle() {
      const { data } = await call(settlement.merchApplySettlementInfo, { type: 1 }, merchant.uid)
      const ids = (data as { order_ids: number[] }).order_ids.join(',')
      const apply_type = { withdraw_type: 1, card_no: '6222021202011234567' }
      await call(settlement.merchApplySettlement, { apply_type, ids, withdraw_order_type: 1 }, merchant.uid)
      // Picks the merchant's first settlement in status 0 and the first in status 1. The search
      // comes after the application, so a new request can be answered in the same step.
      const [asked, agreed] = [0, 1].map(status =>
        shop.settlements.find(one => one.merchant === merchant && one.kind === 1 && one.status === status),
      )
      if (agreed) await call(settlement.merchSettlementRemit, { id: agreed.id, manual: 1 })
      if (asked)
        await call(settlement.merchSettlementAgree, { id: asked.id, batch: pick([1, 1, 2]), reason: '卡号有误' })
    },

    async remove() {
      if (chance(0.5)) return call(memberDelete, { member_id: pick(shop.members).id, password })
      const { id: goods_ids, merch } = pick(things())
      // Goods of the merchant are deleted as the merchant and the others as user 1, first from the
      // shop and then for good.
      await call(goodsDelete, { goods_ids }, merch ? merchant.uid : 1)
      return call(goodsRealDelete, { goods_ids }, merch ? merchant.uid : 1)
    },
  }

  // Deleted goods stay in the audit, since their sales and stock still have to add up.
  const all = () => [...shop.goods, ...shop.deletedGoods]
  const shelvesOf = ({ stockRows }: Goods, name: 'real_stock' | 'sale_stock') => sum(stockRows.map(row => row[name]))
  /** What is on the shelves and has been sold, beyond what waits to be handed over. */
  function unclaimed(goods: Goods) {
    // Orders in status 0 or -1 are left out, as their lines no longer or do not yet wait to be
    // handed over.
    const lines = shop.orders.flatMap(({ status, order_goods }) => (['0', '-1'].includes(status) ? [] : order_goods))
    const waits = lines.filter(line => line.goods_id === goods.id).map(line => amountOf(line, line.can_send_count))
    // With 20 on the shelves, 17 for sale and 3 waiting, the result is 0. No action may move it
    // from its value at opening.
    return exact(shelvesOf(goods, 'real_stock') - shelvesOf(goods, 'sale_stock') - sum(waits))
  }
  const takings = async () => cents(String((await call(staticticGetData, {})).order_pay_price))
  async function payouts() {
    const { data } = await call(merchDetailDashboard, { shop_id: merchant.shop_id })
    // Money that passes from one of these four stages to another leaves their sum unchanged, so
    // applying, agreeing and remitting must not show.
    const names = ['can_withdraw_price', 'withdraw_price', 'withdraw_remit_price', 'remit_price'] as const
    return sum(names.map(name => cents(String((data as Record<string, string>)[name]))))
  }
  // The platform opens with past orders, so audit compares growth since this moment. It has to be
  // measured before the first action.
  const before = { takings: await takings(), payouts: await payouts() }
  const opened = new Map(all().map(one => [one.id, { real: shelvesOf(one, 'real_stock'), unclaimed: unclaimed(one) }]))

  async function audit() {
    const wrong: unknown[] = []
    // Compares strictly, so both sides must have the same type, such as two strings for a balance.
    const same = (what: unknown, is: unknown, due: unknown) => is !== due && wrong.push([what, is, due])
    const keptOf = (list: Sale[]) => sum(list.map(({ paid, back }) => paid - back))
    for (const { order, paid, back, lines } of sales) {
      const freight = cents(order.dispatch_price) - (order.refunded_freight ?? 0)
      if (back > paid || freight < 0)
        wrong.push([order.order_no, paid, 'gives back', back, 'and of its freight', freight])
      // What was refunded on a line and what came back for its weight together may not exceed its
      // cost.
      for (const { line, cost, less, out } of lines)
        if ((line.refunded ?? 0) + less > cost || out < 0) wrong.push([line.title, line.refunded, less, cost, out])
      // Payments are negative and refunds positive in the ledger: 4800 paid and 1000 returned must
      // sum to -3800. Only orders with pay type 2 went through the balance.
      const flows = shop.ledger.filter(({ remark, purse }) => purse === 'balance' && remark.endsWith(order.order_no))
      if (order.pay_type === '2') same(order.order_no, sum(flows.map(one => cents(one.change_value))), back - paid)
    }
    // Later entries replace earlier ones in the Map, so what remains is the last balance noted for
    // each member. This needs a ledger in order of time.
    const purses = new Map(shop.ledger.filter(one => one.purse === 'balance').map(one => [one.member_id, one.left]))
    for (const { id, balance } of shop.members) same(`balance of ${id}`, balance, purses.get(id) ?? '0.00')
    same('takings', (await takings()) - before.takings, keptOf(sales))
    // The merchant is owed for orders in status 3 or -1 only, so the others stay out of the
    // payouts.
    const earned = sales.filter(
      ({ order }) => order.merch_id === merchant.shop_id && ['3', '-1'].includes(order.status),
    )
    same('payouts', (await payouts()) - before.payouts, keptOf(earned))

    const lines = sales.flatMap(one => one.lines)
    for (const goods of all()) {
      const out = sum(lines.filter(({ line }) => line.goods_id === goods.id).map(one => one.out))
      const came = 5 * delivered.filter(id => id === goods.id).length
      const was = opened.get(goods.id)!
      // For example, 20 at opening less 3 out plus one delivery of 5 must give 22.
      same(`stock of ${goods.title}`, shelvesOf(goods, 'real_stock'), exact(was.real - out + came))
      same(`unclaimed of ${goods.title}`, unclaimed(goods), was.unclaimed)
      // Checked row by row, because a surplus in one place would hide a shortage in another within
      // the sum.
      if (goods.stockRows.some(row => row.sale_stock < 0)) wrong.push([goods.title, 'is promised without being there'])
    }
    return wrong
  }

  const names = Object.keys(actions) as (keyof typeof actions)[]
  const done: string[] = []
  for (let step = 0; step < steps; step++) {
    vi.setSystemTime(Date.now() + 60000)
    // Every action is in the list once and the names below add to its weight, so buy and ship are
    // three times as likely as recall. Any change to the list alters what a given seed plays.
    const name = pick([
      ...names,
      'orderForMember',
      'buy',
      'buy',
      'ship',
      'ship',
      'pickUp',
      'refund',
      'complain',
    ] as const)
    done.push(name)
    await actions[name]()
    // Comparing with an empty list makes a failure print the mismatches, along with the seed and
    // the last five actions.
    expect(await audit(), `day ${seed} after ${done.slice(-5).join(', ')}`).toEqual([])
  }
}

// Only Date is faked; timers and promises keep running, so awaited calls still finish.
vi.useFakeTimers({ toFake: ['Date'], now: opening })
afterAll(() => void vi.useRealTimers())

/**
 * The three days on which each fault that was tried shows. Many others, and longer ones:
 * DAYS=200 STEPS=150 npx vitest run demo/day.test.ts
 */
const { DAYS = 0, STEPS = 80 } = process.env
/**
 * DAYS=200 plays the seeds 1 to 200; without it the three fixed seeds are used.
 */
const days = Number(DAYS) ? Array.from({ length: Number(DAYS) }, (_, at) => at + 1) : [12, 15, 21]
test.each(days)('the books of day %i agree after each step', seed => liveDay(seed, Number(STEPS)), 30000)
