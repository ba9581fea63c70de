import type { SettleOptions } from '../../src/api/cashier'
import { orderStatus } from '../../src/api/order-codes'
import type { Coupon } from '../member/coupons'
import { changePurse } from '../member/ledger'
import { checkShelves, enterOrder } from '../order/books'
import { closeOrder, createLine, finishOrder, payOrder, placeOrder } from '../order/order'
import type { Order, OrderLine } from '../order/order'
import { cents, money, moment } from '../random'
import { refuse, text } from '../routes'
import type { Call } from '../routes'
import type { Shop } from '../shop'
import { createCard } from '../verify/codes'
import { addOnOf } from './add-ons'
import { countStatement } from './count'
import type { CountedLine } from './count'
import { takeMoney } from './shifts'
import type { CounterPayment } from './shifts'
import { checkStock, memberOf, newStatement, serviceType, sold, statementOf, tillOf } from './till'
import type { Statement, StatementLine } from './till'

/** An order of the counter, with what it takes from the shop and the member once it is paid. */
export interface CounterSale {
  order: Order
  /** who stood at the counter */
  uid: number
  /** the statement, and what stood on it */
  statement: string
  lines: StatementLine[]
  coupons: Coupon[]
  credit: number
  /** the part that the member's balance pays, and the rest, in cents */
  balance: number
  rest: number
  /** when it was */
  paid?: number
  /** what has been given back since, in cents */
  refunds?: { time: number; amount: number; units: number }[]
}

declare module '../shop' {
  interface Shop {
    counterSales: CounterSale[]
  }
}

const yuan = (units: number) => money(units / 100)

/** Weighed units have prices of their own, so each stands on a line. */
function orderLines({ shop, store }: Call, { line, unit, added }: CountedLine): OrderLine[] {
  const { goods, option } = line.collection
    ? { goods: undefined, option: undefined }
    : sold(shop, store, line.goods_id, line.option_id)
  if (!goods) {
    const title = line.collection?.remark || '直接收款'
    const bare = { title, thumb: '', type: 1, total: line.total, price_unit: yuan(unit), option_title: '' }
    return [
      {
        ...bare,
        id: shop.nextId(),
        goods_id: 0,
        option_id: 0,
        can_send_count: line.total,
        refund_status: 0,
        refund_id: 0,
      },
    ]
  }
  const taken = (total: number, price: number, change: Partial<OrderLine> = {}): OrderLine => ({
    ...createLine(shop, goods, total),
    option_id: option?.id ?? 0,
    option_title: option?.title ?? '',
    price_unit: yuan(price),
    ...change,
  })
  if (line.weights)
    return line.weights.map(weight => taken(1, Math.round(unit * weight), { weight, weight_total: weight }))
  if (!line.add_ons.length) return [taken(line.total, unit)]
  // add-ons were chosen for the line, not for each unit: one unit carries them all
  const attach = line.add_ons.map(one => {
    const { id, name, price } = addOnOf(goods, one)
    return { id: Number(id), name, price, buy_total: one.total }
  })
  const attach_order_info = attach.map(({ id, name, price, buy_total }) => ({
    ...{ id, attach_item_info: { name, price }, buy_count: buy_total },
  }))
  return [
    taken(1, unit + added, { attach, attach_order_info }),
    ...(line.total > 1 ? [taken(line.total - 1, unit)] : []),
  ]
}

/** The order of what stands on the open statement, not yet paid. An earlier one of the same statement is closed. */
export function placeSale(call: Call, options: Partial<SettleOptions>): CounterSale {
  const { shop, store, account } = call
  const statement = statementOf(call)
  if (!statement.lines.length) refuse('结算单无商品')
  const member = memberOf(shop, tillOf(call))
  const counted = countStatement(call, { ...statement, options }, member)
  const { lines, changes, due, balance, coupons, credit } = counted
  if ((coupons.length || credit || balance) && !statement.verified) refuse('请先扫描会员码验证会员资产')
  for (const { line } of lines) checkStock(call, line)
  for (const sale of shop.counterSales) if (sale.statement === statement.no) closeSale(sale)

  // discounts are kept as what they take off, changes of the counter with their sign
  const { member_price = 0, coupon = 0, credit: points = 0, ...signed } = changes
  const discounts = Object.entries({ member_price, coupon, credit: points }).filter(([, by]) => by)
  const order = placeOrder(
    shop,
    lines.flatMap(line => orderLines(call, line)),
    {
      type: text(call.query.order_checkstand_type) || '1',
      dispatch_type: 2,
      create_from: 6,
      store_id: store?.id ?? 0,
      member_id: member?.id ?? 0,
      member_nickname: member?.nickname ?? '散客',
      buyer_name: member?.realname ?? '散客',
      buyer_mobile: member?.mobile ?? '',
      remark_buyer: '',
      extra_price_package: {
        ...Object.fromEntries(discounts.map(([key, by]) => [key, yuan(-by)])),
        ...Object.fromEntries(Object.entries(signed).map(([key, by]) => [key, yuan(by)])),
      },
    },
  )
  if (cents(order.pay_price) !== due) throw new Error(`the order costs ${order.pay_price}, the statement ${yuan(due)}`)
  enterOrder(shop, order)
  const sale: CounterSale = {
    ...{ order, uid: account.uid, statement: statement.no, coupons, credit, balance, rest: due - balance },
    lines: structuredClone(statement.lines),
  }
  shop.counterSales.push(sale)
  return sale
}

export const saleOf = (shop: Shop, order_id: unknown) =>
  shop.counterSales.find(sale => text(sale.order.id) === text(order_id)) ?? refuse('订单不存在')

/** Withdraws an order that nobody has paid. */
export function closeSale({ order }: CounterSale) {
  if (order.status === orderStatus.unpaid) closeOrder(order)
}

/** What was ordered is still there, and the member has what it spends: asked before anyone else's money is taken. */
export function checkFunds(shop: Shop, { order, coupons, credit, balance }: CounterSale, by?: CounterPayment) {
  checkShelves(shop, order)
  const member = memberOf(shop, order)
  const spent = by === 'balance' ? cents(order.pay_price) : balance
  if (by === 'balance' && !member) refuse('请先选择会员')
  if (spent > cents(member?.balance ?? '0')) refuse('会员余额不足')
  if (credit > (member?.credit ?? 0)) refuse('会员积分不足')
  if (coupons.some(coupon => coupon.used_time)) refuse('优惠券已被使用，请重新结算')
  return { member, spent }
}

/** What was sold leaves the statement; what another phone has added since stays. */
function clearStatement(shop: Shop, statement: Statement, lines: StatementLine[]): Statement {
  const rest = statement.lines.flatMap(line => {
    const gone = lines.find(one => one.goods_id === line.goods_id && one.option_id === line.option_id)?.total ?? 0
    return line.total > gone ? [{ ...line, total: line.total - gone, weights: line.weights?.slice(gone) }] : []
  })
  return { ...newStatement(shop), lines: rest }
}

const payTypes: Record<CounterPayment, [code: string, name: string]> = {
  wechat: ['10', '微信支付'],
  ali: ['20', '支付宝支付'],
  cash: ['1', '现金支付'],
  balance: ['2', '余额支付'],
  other: ['1', '其他线下方式'],
}

/**
 * The money for an order of the counter has arrived: stock, coupons, points and balance go once, and the statement is
 * empty for the next customer. Paid again, or after it was withdrawn, nothing happens; the answer tells whether it counted.
 */
export function paySale(shop: Shop, sale: CounterSale, by: CounterPayment): boolean {
  const { order, uid, lines, coupons, credit, balance, statement } = sale
  if (order.status !== orderStatus.unpaid) return false
  const { member, spent } = checkFunds(shop, sale, by)
  const remark = `订单 ${order.order_no}`
  if (member && spent) changePurse(shop, member, 'balance', -spent / 100, { kind: 'pay', remark })
  if (member && credit) changePurse(shop, member, 'credit', -credit, { kind: 'offset', remark })
  for (const coupon of coupons) coupon.used_time = moment()

  const [code, name] = payTypes[by]
  sale.paid = Date.now()
  payOrder(order, code, sale.paid)
  order.pay_type_text = name
  finishOrder(order)
  if (by !== 'balance') order.balance_paid = balance
  const { store_id } = order
  const take = (way: CounterPayment, amount: number) =>
    takeMoney(shop, { uid, store_id, kind: 'order', by: way, amount })
  take('balance', spent)
  take(by, cents(order.pay_price) - spent)
  const service = order.order_goods.some(({ type }) => type === serviceType)
  if (service) for (let card = 0; card < lines[0]!.total; card++) createCard(shop, order)

  const store = shop.stores.find(one => one.id === store_id)
  const till = tillOf({ shop, store, account: { uid } as Call['account'] })
  for (const open of ['sale', 'service'] as const)
    if (till[open].no === statement) till[open] = clearStatement(shop, till[open], lines)
  till.held = till.held.filter(held => held.no !== statement)
  return true
}
