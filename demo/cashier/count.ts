import type {
  CashierStatement,
  DiscountDetailRow,
  SettleOptions,
  StatementCoupon,
  StatementGoodsLine,
} from '../../src/api/cashier'
import { attachmentRoot } from '../core/attachment'
import type { Coupon } from '../member/coupons'
import type { Member } from '../member/member'
import { cents, money, moment } from '../random'
import { number, refuse, text } from '../routes'
import type { Call } from '../routes'
import type { Shop, Store } from '../shop'
import { addOnOf } from './add-ons'
import { cashierMember } from './members'
import { memberOf, sold, tillOf } from './till'
import type { Statement, StatementLine } from './till'

const yuan = (units: number) => money(units / 100)
const sum = (list: number[]) => list.reduce((total, one) => total + one, 0)

/** A line with its amounts in cents. */
export interface CountedLine {
  line: StatementLine
  /** of one unit, or of one kilogram */
  unit: number
  /** of everything on the line, before discounts */
  amount: number
  /** what add-ons make of that */
  added: number
  /** what the member's own price takes off */
  member: number
}

export function countLine(shop: Shop, store: Store | undefined, line: StatementLine, member?: Member): CountedLine {
  const own = line.own_price && cents(line.own_price)
  if (line.collection) return { line, unit: own || 0, amount: (own || 0) * line.total, added: 0, member: 0 }
  const { goods, option } = sold(shop, store, line.goods_id, line.option_id)
  const unit = own || cents(option?.price ?? goods.price)
  const count = (price: number) => sum((line.weights ?? [line.total]).map(weight => Math.round(price * weight)))
  const added = sum(line.add_ons.map(one => cents(addOnOf(goods, one).price) * one.total))
  // what the cashier has priced costs everybody the same
  const special = member?.level_id && !own ? Math.round(unit * (goods.member_share ?? 1)) : unit
  const worth = count(unit)
  return { line, unit, amount: worth + added, added, member: special < unit ? worth - count(special) : 0 }
}

/** What a coupon takes off an amount, in cents. */
const worthOf = ({ type, amount }: Coupon, of: number) =>
  type === 1 ? of - Math.round((of * Number(amount)) / 10) : Math.min(of, cents(amount))

const isGood = ({ used_time, end_time }: Coupon) => !used_time && end_time > moment()

/** Copies of one kind carry its title. Of those that take an amount off, two may be used together. */
const kindOf = (shop: Shop, { id, title }: Coupon) => shop.couponStock.find(one => one.title === title)?.id ?? id
const together = ({ type }: Coupon) => (type === 1 ? 1 : 2)

/** The chosen coupons, as far as they may be used for the amount; an empty list and "-1" choose none. */
function chosenCoupons(shop: Shop, usable: Coupon[], choice: SettleOptions['coupon_id'] | undefined, amount: number) {
  const ids = Array.isArray(choice) ? choice.map(String) : []
  const chosen = usable.filter(coupon => ids.includes(String(coupon.id)))
  const [first] = chosen
  if (!first) return []
  if (chosen.length > together(first) || chosen.some(one => kindOf(shop, one) !== kindOf(shop, first)))
    refuse('所选优惠券不能同时使用')
  return chosen.filter((one, index) => cents(one.enough) * (index + 1) <= amount)
}

/** 100 points are worth a yuan, up to half of the amount. */
const creditFor = (member: Member | undefined, amount: number) =>
  Math.floor(Math.min(member?.credit ?? 0, amount / 2) / 100) * 100

/** A quick discount of type "1" is the amount that was typed, "2" one from the settings, any other a rate in 折. */
function quickDiscount(type: string, count: unknown, of: number) {
  const value = number(count)
  if (!type || !value) return 0
  if (value < 0) refuse('优惠金额不正确')
  if (['1', '2'].includes(type)) return Math.min(of, Math.round(value * 100))
  return of - Math.round((of * Math.min(value, 10)) / 10)
}

export interface Counted {
  lines: CountedLine[]
  /** units on the statement */
  units: number
  /** what the goods come to, in cents like everything here */
  goods: number
  /** by the key under which an order keeps it; below zero it takes something off */
  changes: Partial<Record<ChangeKey, number>>
  /** before the quick discount */
  before: number
  /** what has to be paid by whatever means */
  due: number
  /** the part of it that the member's balance pays */
  balance: number
  usable: Coupon[]
  disabled: Coupon[]
  coupons: Coupon[]
  /** points that could be used, and those that are */
  offered: number
  credit: number
}

const changeNames = {
  member_price: '会员价优惠',
  coupon: '优惠券',
  credit: '积分抵扣',
  checkstand_discount_price: '快捷优惠',
  checkstand_rate_price: '支付方式优惠',
  removezero_price: '抹零',
}
export type ChangeKey = keyof typeof changeNames

/** Counts a statement. All amounts of the counter come from here: the app, the order and the payment only repeat them. */
export function countStatement(
  { shop, store }: Pick<Call, 'shop' | 'store'>,
  { lines: list, options }: Pick<Statement, 'lines' | 'options'>,
  member?: Member,
): Counted {
  const lines = list.map(line => countLine(shop, store, line, member))
  const goods = sum(lines.map(line => line.amount))
  const changes: Counted['changes'] = {}
  let due = goods
  const change = (key: ChangeKey, by: number) => {
    if (by) changes[key] = by
    due += by
  }

  change('member_price', -sum(lines.map(line => line.member)))
  const own = member ? shop.coupons.filter(coupon => coupon.member_id === member.id && isGood(coupon)) : []
  const usable = own.filter(coupon => due > 0 && cents(coupon.enough) <= due)
  const coupons = chosenCoupons(shop, usable, options.coupon_id, due)
  change('coupon', -coupons.reduce((taken, coupon) => taken + worthOf(coupon, due - taken), 0))

  const offered = creditFor(member, due)
  const credit = text(options.credit) === '1' ? offered : 0
  change('credit', -credit)
  const before = due
  change(
    'checkstand_discount_price',
    -quickDiscount(text(options.quickPaymentDiscountType), options.quickPaymentDiscountCount, due),
  )
  change('checkstand_rate_price', Math.round((due * Math.max(-100, number(options.checkstandRate))) / 100))
  // small change is what is below one yuan, as long as a yuan is left
  if (text(options.remove_zero) === '1' && due > 100) change('removezero_price', -(due % 100))
  const balance =
    member && !member.balance_freeze && text(options.balanceMixPay) === '1' ? Math.min(due, cents(member.balance)) : 0
  const units = sum(list.map(line => line.total))
  return {
    ...{ lines, units, goods, changes, before, due, balance, usable, coupons, offered, credit },
    disabled: own.filter(coupon => !usable.includes(coupon)),
  }
}

export function discountRows({ goods, changes, balance }: Counted): DiscountDetailRow[] {
  const rows = Object.entries(changes).map(([key, by]) => ({
    type: key === 'checkstand_rate_price' && by > 0 ? '支付方式加收' : changeNames[key as ChangeKey],
    value: yuan(by),
  }))
  return [
    { type: '商品金额', value: yuan(goods) },
    ...rows,
    ...(balance ? [{ type: '余额支付', value: yuan(-balance) }] : []),
  ]
}

const shownCoupon =
  (shop: Shop) =>
  (coupon: Coupon): StatementCoupon => ({
    id: coupon.id,
    coupon_id: kindOf(shop, coupon),
    type: text(coupon.type),
    title: coupon.title,
    amount: coupon.amount,
    max_use_num: together(coupon),
  })

const weightText = (weights?: number[]) => weights && `${Number(sum(weights).toFixed(3))}kg`

function shownLine({ shop, store, headers }: Call, { line, unit, amount, added }: CountedLine): StatementGoodsLine {
  const { goods_id, option_id, total, own_price } = line
  const shared = {
    ...{ goods_id, option_id, total },
    price: yuan(amount - added),
    price_unit: yuan(unit),
    change_price_unit: own_price || 0,
  }
  if (line.collection)
    return { ...shared, type: 'collection', title: '直接收款', collection_remark: line.collection.remark }
  const { goods, option } = sold(shop, store, goods_id, option_id)
  return {
    ...shared,
    type: text(goods.type),
    title: goods.title,
    option_title: [option?.title, weightText(line.weights)].filter(Boolean).join(' '),
    thumb: attachmentRoot(headers) + goods.thumb,
    attach: line.add_ons.map(one => {
      const { name, price } = addOnOf(goods, one)
      return { ...one, name, price, increase_type: 1 }
    }),
  }
}

/** The statement as the app reads it. */
export function statementReply(call: Call, statement: Statement): CashierStatement {
  const { shop } = call
  const member = memberOf(shop, tillOf(call))
  const counted = countStatement(call, statement, member)
  const { lines, units, changes, due, balance, coupons, offered, credit, before } = counted
  const [first] = coupons
  const spends = coupons.length || credit || balance
  return {
    statements_no: statement.no,
    has_valid: spends && !statement.verified ? 1 : 0,
    member: member ? cashierMember(call, member) : null,
    order: {
      goods_info: lines.map(line => shownLine(call, line)),
      pay_price: yuan(due - balance),
      all_discounts: yuan(sum(Object.values(changes).filter(by => by < 0))),
      goods_total: units,
      coupon_list: counted.usable.map(shownCoupon(shop)),
      disabled_coupon_list: counted.disabled.map(shownCoupon(shop)),
      coupon_id: coupons.map(coupon => coupon.id),
      current_coupon: first
        ? {
            type: text(first.type),
            amount: first.type === 1 ? first.amount : yuan(sum(coupons.map(one => cents(one.amount)))),
          }
        : null,
      activity_credit: offered ? { deduction_credit: offered, deduction_price: yuan(offered) } : null,
      balancePay: yuan(balance),
      isOnlyBalance: balance && balance === due ? 1 : 0,
      checkstand_before_discount_price: yuan(before),
    },
  }
}
