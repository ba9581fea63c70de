import {
  merchHandlePay,
  merchSettlementAgree,
  merchSettlementRecheck,
  merchSettlementRemit,
  merchSettlementRemitManual,
  merchSettlementReviewDetail,
  merchSettlementReviewList,
} from '../../src/api/merch-settlement'
import type { SettlementApplyPayee, SettlementRecord } from '../../src/api/merch-settlement'
import { changePurse } from '../member/ledger'
import { memberEver } from '../member/member'
import type { Order } from '../order/order'
import { counts, hasEnded } from '../order/refund-money'
import { moment, money } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import { writeOffsOf } from '../verify/histories'
import { merchantOf } from './merchants'
import type { Merchant } from './merchants'
import { headOffice } from './office'
import { priceOrders, priceUses, settle, settles } from './settlement-prices'
import type { Amounts } from './settlement-prices'

/** What a merchant asks the shop to pay out. The orders that it covers bear its id, until it is refused. */
export interface Settlement {
  id: number
  withdraw_no: string
  merchant: Merchant
  /** what it is about, by `settles` */
  kind: number
  /** 0 waits for its review, 1 for its payout, 2 is paid, -1 refused */
  status: number
  payee: SettlementApplyPayee
  /** what the shop keeps, in percent */
  rate: string
  create_time: string
  agree_time: string
  pay_time: string
  /** 1 a transfer is running, 2 the last one has failed */
  log_status: number
  log_error_info: string
  reason: string
  /** its sums as they were when it was paid or refused: until then they follow its orders */
  final?: Amounts
}

declare module '../shop' {
  interface Shop {
    /** the newest first */
    settlements: Settlement[]
  }
}

export const statusTexts: Record<number, string> = { 0: '待审核', 1: '待打款', 2: '已打款', '-1': '已拒绝' }

/** Its merchant waits for the money, or has got some that went back to the buyer since. */
function isDue(order: Order) {
  const { settled, refunded = 0, settlement_id } = order
  return hasEnded(order) && !settlement_id && (settled ? settled.refunded !== refunded : counts(order))
}
const inCase = ({ order_goods }: Order) => order_goods.some(line => line.refund_status === 1)
export const kindOf = ({ type, credit_paid }: Order) =>
  credit_paid ? settles.credit : type === '7' ? settles.timing : settles.goods

/** Ended orders of a merchant that no settlement covers, and about which no buyer complains. */
export const settleable = ({ orders }: Shop, my: Merchant, kind: number) =>
  orders.filter(one => one.merch_id === my.shop_id && isDue(one) && !inCase(one) && kindOf(one) === kind)

const usesOf = (shop: Shop, my: Merchant) =>
  writeOffsOf(shop, 'timegoods').filter(({ of }) => of.order.merch_id === my.shop_id && of.is_limit_times)
export const settleableUses = (shop: Shop, my: Merchant) => usesOf(shop, my).filter(one => !one.settlement_id)

/** What a merchant may settle now: goods orders, those of the points mall, and uses of cards. */
export function dueOf(shop: Shop, my: Merchant) {
  const orders = (kind: number) => priceOrders(my, settleable(shop, my, kind), my.settle_percent)
  return { goods: orders(settles.goods), credit: orders(settles.credit), uses: priceUses(settleableUses(shop, my)) }
}

/** What a settlement is about, as it stands today: a refund changes it. */
export function amountsOf(shop: Shop, { id, merchant, kind, rate, final }: Settlement): Amounts {
  if (final) return final
  if (kind === settles.timing) return priceUses(usesOf(shop, merchant).filter(one => one.settlement_id === id))
  const covered = shop.orders.filter(one => one.settlement_id === id)
  return priceOrders(merchant, covered, rate)
}

function recordOf(shop: Shop, one: Settlement): SettlementRecord {
  const { merchant, payee, status } = one
  const { expected, commission, payout, count } = amountsOf(shop, one)
  const { logo, name, contact_name, contact_tel, credit_member_id } = merchant
  const member = memberEver(shop, number(payee.member_id))
  const passed = status === 1 || status === 2
  return {
    ...payee,
    id: one.id,
    withdraw_no: one.withdraw_no,
    merch_info: { logo, name, contact_name, contact_tel },
    merch_name: name,
    withdraw_price: money(expected / 100),
    order_count: count,
    withdraw_rate: one.rate,
    cate_price: money(commission / 100),
    ...(passed && {
      agree_price: money(expected / 100),
      agree_count: count,
      wait_withdraw_price: money(payout / 100),
    }),
    create_time: one.create_time,
    agree_time: one.agree_time,
    withdraw_status: status,
    withdraw_status_text: statusTexts[status],
    member: member && { nickname: member.nickname },
    log_status: one.log_status,
    log_error_info: one.log_error_info,
    credit_member_id,
    withdraw_order_type: one.kind,
    reason: one.reason,
  }
}

const gone = () => refuse('该结算单的状态已变更，请刷新后查看')

/** A settlement that the caller may see: a merchant its own. */
function settlementOf(call: Call, id: unknown = call.query.id, status?: number): Settlement {
  const my = merchantOf(call)
  const one = find(
    call.shop.settlements.filter(({ merchant }) => !my || merchant === my),
    id,
    '结算单不存在',
  )
  return status === undefined || one.status === status ? one : gone()
}

const running = ({ log_status }: Settlement) => log_status === 1 && refuse('转账处理中，请先更新打款状态')

/** The money is with the merchant: from now on a refund no longer changes the sum. */
export function payOut(shop: Shop, one: Settlement, time = moment()) {
  const final = amountsOf(shop, one)
  if (final.payout <= 0) refuse('没有可打款的金额')
  for (const order of shop.orders) if (order.settlement_id === one.id) settle(order, one.merchant)
  Object.assign(one, { final, status: 2, pay_time: time, log_status: 0, log_error_info: '' })
}

/** Its orders can be settled anew. */
export function refuseSettlement(shop: Shop, one: Settlement, reason: string) {
  Object.assign(one, { final: amountsOf(shop, one), status: -1, reason })
  for (const covered of [...shop.orders, ...shop.writeOffs])
    if (covered.settlement_id === one.id) delete covered.settlement_id
}

/** How the transfer to a WeChat wallet ends: the payment service compares the names. */
function endTransfer(shop: Shop, one: Settlement) {
  const { member_id, realname } = one.payee
  const owner = shop.members.find(({ id }) => text(id) === text(member_id))
  const fault = !owner
    ? '收款会员已被删除'
    : realname && realname !== owner.realname && '收款人姓名与微信实名信息不一致'
  if (fault) Object.assign(one, { log_status: 2, log_error_info: fault })
  else payOut(shop, one)
}

const ofShop = ({ shop, store, account }: Call) => !store && !merchantOf({ shop, account })

function listed(call: Call) {
  const { shop, query } = call
  const my = merchantOf(call) ?? (ofShop(call) ? undefined : refuse('您没有商户结算的权限'))
  const [name, number, from, until] = ['merch_keywords', 'keywords', 'time[0]', 'time[1]'].map(key => text(query[key]))
  return shop.settlements.filter(
    ({ merchant, status, payee, withdraw_no, create_time }) =>
      (!my || merchant === my) &&
      (!text(query.status) || text(status) === text(query.status)) &&
      (!text(query.type) || text(payee.withdraw_type) === text(query.type)) &&
      [merchant.name, merchant.contact_name, merchant.contact_tel].some(one => one.includes(name!)) &&
      withdraw_no.includes(number!) &&
      create_time >= from! &&
      (!until || create_time <= until),
  )
}

/** Its merchant reads a breakdown in which the freight comes before what was paid. */
function pricesFor(call: Call, one: Settlement) {
  const { prices = [] } = amountsOf(call.shop, one)
  if (!merchantOf(call) || Array.isArray(prices) || one.kind !== settles.goods) return prices
  return { ...prices, pay_price: money(Number(prices.pay_price) + Number(prices.dispatch_price)) }
}

/** What the shop's own people do with a settlement. */
const review = headOffice([
  answers(merchSettlementAgree, call => {
    const { shop, query } = call
    const one = settlementOf(call, query.id, 0)
    if (text(query.batch) === '1') return void Object.assign(one, { status: 1, agree_time: moment() })
    if (text(query.batch) !== '2') refuse('参数不正确')
    refuseSettlement(shop, one, text(query.reason) || refuse('请输入拒绝原因'))
  }),

  answers(merchSettlementRecheck, call => {
    const one = settlementOf(call, call.query.id, 1)
    running(one)
    Object.assign(one, { status: 0, agree_time: '', log_status: 0, log_error_info: '' })
  }),

  answers(merchSettlementRemit, call => {
    const one = settlementOf(call, call.query.id, 1)
    if (one.payee.withdraw_type === 4) refuse('该结算单通过余额流转打款')
    if (number(call.query.manual)) return payOut(call.shop, one)
    running(one)
    if (one.payee.withdraw_type !== 2) refuse('该结算方式请线下打款后手动处理')
    find(call.shop.members, one.payee.member_id, '收款会员已被删除，请线下打款后手动处理')
    Object.assign(one, { log_status: 1, log_error_info: '' })
  }),

  answers(merchSettlementRemitManual, call => {
    const { shop, account } = call
    const one = settlementOf(call, call.query.id, 1)
    if (one.payee.withdraw_type !== 4) refuse('该结算单不通过余额流转打款')
    if (number(call.query.manual)) return payOut(shop, one)
    const owner = find(shop.members, one.merchant.credit_member_id, '子商户未绑定“结算会员账户”')
    const { payout } = amountsOf(shop, one)
    payOut(shop, one)
    const remark = `商户结算 ${one.withdraw_no}`
    changePurse(shop, owner, 'balance', payout / 100, { kind: 'earned', by: account.username, remark })
  }),

  answers(merchHandlePay, call => {
    const one = settlementOf(call, call.query.apply_id, 1)
    if (one.log_status !== 1) gone()
    endTransfer(call.shop, one)
  }),
])

export const settlement: Area = {
  routes: [
    ...review,

    answers(merchSettlementReviewList, call => {
      const found = rows(listed(call), call.query)
      return { ...found, list: found.list.map(one => recordOf(call.shop, one)) }
    }),

    answers(merchSettlementReviewDetail, call => {
      if (call.store) refuse('您没有商户结算的权限')
      const one = settlementOf(call)
      return { info: recordOf(call.shop, one), order: { price_package: pricesFor(call, one) } }
    }),
  ],
}

/** What all settlements of some merchants come to, by state and in cents. */
export function settledSums(shop: Shop, merchants: Merchant[]) {
  function of(...states: number[]) {
    const found = shop.settlements.filter(one => merchants.includes(one.merchant) && states.includes(one.status))
    const amounts = found.map(one => amountsOf(shop, one))
    const sum = (name: 'count' | 'expected' | 'commission' | 'payout') =>
      amounts.reduce((all, one) => all + one[name], 0)
    return {
      settlements: found.length,
      count: sum('count'),
      expected: sum('expected'),
      commission: sum('commission'),
      payout: sum('payout'),
    }
  }
  return { waiting: of(0), passed: of(1), paid: of(2), agreed: of(1, 2), refused: of(-1) }
}
