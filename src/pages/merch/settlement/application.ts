/*
 * Takes a settlement from the choice of orders to the application for the payout. The filter
 * becomes a query, the reply is read into one shape for all kinds, and that shape joins the
 * checked payee form in the final request. `timing` has its sums and ids at the top of the reply,
 * the other kinds have them under `data`. The same kind must therefore be given at each step, or
 * the reply is read in the wrong place.
 */
import type { Scalar } from '@/api/endpoint'
import {
  advanceType,
  card_type,
  cardType,
  payee,
  SettlementPayeeType,
  withdraw_order_type,
} from '@/api/merch-settlement'
import type {
  PricePackage,
  SettleableOrdersInfo,
  SettleableQuery,
  SettlementApplyPayee,
  SettlementApplyRequest,
} from '@/api/merch-settlement'
import type { CellList } from '@/components/base/cells'
import type { SettlementKind } from '@/components/merch/breakdown'
import { same } from '@/utils/changes'
import { choicesOf, firstBroken, labelOf } from '@/utils/codes'
import { is, isOne } from '@/utils/flags'

export const orderFilter = () => ({
  time1: '',
  time2: '',
  /** "" all, or what the platform offers */
  order_type: '' as Scalar,
  /** "month" is the last one, "week" too */
  time_search: '' as '' | 'month' | 'week',
  /** who has the buyers' money */
  settle_type: '' as Scalar,
})
export type SettleableOrderFilter = ReturnType<typeof orderFilter>

/** All of them at once: the sums don't depend on the page of rows. */
export function orderQuery(kind: SettlementKind, filter: SettleableOrderFilter): SettleableQuery {
  const { time1, time2, time_search } = filter
  const times = { 'time[0]': time1, 'time[1]': time2 }
  // Only the times go along here; the order type and the settle type are dropped, and
  // `filterCells` doesn't offer them for this kind either.
  if (kind === 'timing') return { page: 1, time_goods: 1, time_search, ...times }
  // The filter is spread first so that the fixed fields win. `time1` and `time2` go out twice,
  // under their own names and as `time[0]` and `time[1]`.
  return { ...filter, type: kind === 'credit' ? 2 : 1, page: 1, pagesize: 100, ...times }
}

/** What the platform has counted: the ids and the sums belong together. */
export interface Settleable {
  /** of goods and points orders, unless there is nothing to settle */
  prices?: PricePackage
  /**
   * The total for `timing`, otherwise the expected payout; 0 when the platform sent none.
   */
  sum: Scalar
  ids: Scalar[]
  reply: SettleableOrdersInfo
}

export function readSettleable(kind: SettlementKind, reply: SettleableOrdersInfo): Settleable {
  // `||` also turns an empty text into 0, which `??` would let through.
  if (kind === 'timing') return { sum: reply.money_all || 0, ids: reply.id_all ?? [], reply }
  const sent = reply.data.price_package
  // With nothing to settle the prices can come as an empty list, which is truthy, so its JSON text
  // is compared instead.
  const prices = !sent || JSON.stringify(sent) === '[]' ? undefined : (sent as PricePackage)
  return { prices, sum: prices?.expected_withdraw || 0, ids: reply.data.order_ids ?? [], reply }
}

/**
 * Ids are compared as sorted text, so [2, 1] and ["1", "2"] are the same orders. `map` makes a new
 * array first, which keeps `sort` from reordering the ids that will be sent.
 */
const partsOf = ({ sum, prices, ids }: Settleable) => [sum, prices?.can_withdraw, ids.map(String).sort()]
/** Orders were settled or returned since somebody was asked about them. */
export const hasMoved = (asked: Settleable, now: Settleable) => !same(partsOf(asked), partsOf(now))

const holders = { 0: '主商城收款', 1: '微信分账', 2: '子商户收款' }

/**
 * Goods get both choices, points orders only the settle type, and `timing` just the two slots for
 * times.
 */
export const filterCells = (
  kind: SettlementKind,
  types: { key: Scalar; name: string }[],
): CellList<SettleableOrderFilter> => [
  { title: '', slot: 'ends', wide: true },
  { title: '', slot: 'spans', wide: true },
  kind === 'goods' && { title: '订单类型', field: 'order_type', choices: types, idKey: 'key', all: true, none: '全部' },
  kind !== 'timing' && {
    title: '结算方式',
    field: 'settle_type',
    choices: choicesOf(holders),
    all: true,
    none: '全部',
  },
]

/**
 * The card starts out as a personal one, so choosing a bank asks for a person's name until the
 * type is changed.
 */
export const payeeForm = (): SettlementApplyPayee => ({
  withdraw_type: '',
  name: '',
  realname: '',
  bank_name: '',
  card_no: '',
  member_id: '',
  alipay: '',
  card_type: cardType.personal,
  bank_address: '',
})

type Ways = NonNullable<SettleableOrdersInfo['info']>['withdraw_info']

/**
 * A way that isn't switched on maps to an empty list, which `flatMap` drops. Without `ways`
 * nothing is offered.
 */
const offered = (ways: Ways) =>
  [
    { id: payee.wechat, on: ways?.withdraw_wechat },
    { id: payee.bank, on: ways?.withdraw_bank },
    { id: payee.alipay, on: ways?.withdraw_alipay },
  ].flatMap(({ id, on }) => (isOne(on) ? { id, name: SettlementPayeeType[id] } : []))

/** The payment service asks for the legal name behind a wallet from this sum on. */
const largePayout = 2000
/**
 * All three must hold: a wallet, the advance type that goes by name, and the sum. The sum may be
 * text, so "2000.00" is made a number before it is compared.
 */
export const needsLegalName = (of: SettlementApplyPayee, sum: Scalar, advance_type: unknown) =>
  is(of.withdraw_type, payee.wechat) && is(advance_type, advanceType.named) && Number(sum) >= largePayout

/** What is asked for the chosen way. What was typed for another one stays. */
export function payeeCells(of: SettlementApplyPayee, ways: Ways, named: boolean): CellList<SettlementApplyPayee> {
  const [byBank, byAlipay] = [is(of.withdraw_type, payee.bank), is(of.withdraw_type, payee.alipay)]
  // Decides which of two labels the one field `name` gets: "姓名" for a person's card, "开户名称"
  // otherwise. Both cells write to the same field, so they must never appear together.
  const ofCompany = byBank && !is(of.card_type, cardType.personal)
  return [
    {
      title: '结算方式：',
      field: 'withdraw_type',
      choices: offered(ways),
      sheetTitle: '结算方式',
      none: ' ',
      shown: labelOf(SettlementPayeeType, of.withdraw_type),
    },
    is(of.withdraw_type, payee.wechat) && { title: '选择微信账号：', slot: 'member', typed: true },
    named && { title: '姓名：', field: 'realname', input: 'text', placeholder: '请输入收款账户的真实姓名' },
    byBank && { title: '银行卡类型：', field: 'card_type', choices: choicesOf(card_type), sheetTitle: '银行卡类型' },
    (byAlipay || (byBank && !ofCompany)) && {
      title: '姓名：',
      field: 'name',
      input: 'text',
      placeholder: '请输入姓名',
    },
    ofCompany && { title: '开户名称：', field: 'name', input: 'text', placeholder: '请输入开户名称' },
    byBank && {
      title: '选择银行：',
      field: 'bank_name',
      choices: Object.values(ways?.bank_list ?? []),
      idKey: 'name',
      sheetTitle: '请选择',
    },
    byBank && { title: '银行卡号：', field: 'card_no', input: 'digits', placeholder: '请输入银行卡号' },
    ofCompany && {
      title: '开户银行全称：',
      field: 'bank_address',
      input: 'text',
      placeholder: '请输入开户银行全称',
    },
    byAlipay && { title: '支付宝账号：', field: 'alipay', input: 'text', placeholder: '请输入支付宝账号' },
  ]
}

/**
 * `named` should be the value that `payeeCells` was given, or a fault could point to a field that
 * isn't on the page. The order of the rules decides which text is seen: a bank payee lacking both
 * card number and name is told about the number first.
 */
export function payeeFault(of: SettlementApplyPayee, named: boolean) {
  const [byBank, byAlipay] = [is(of.withdraw_type, payee.bank), is(of.withdraw_type, payee.alipay)]
  const ofCompany = byBank && is(of.card_type, cardType.company)
  return firstBroken([
    [!of.withdraw_type, '请选择结算方式'],
    [is(of.withdraw_type, payee.wechat) && !of.member_id, '请选择微信账号'],
    [named && !of.realname, '请输入收款账户的真实姓名'],
    [byBank && !of.card_type, '请选择银行卡类型'],
    [byBank && !of.bank_name, '请选择银行'],
    [byBank && !of.card_no, '请输入银行卡号'],
    [(byAlipay || (byBank && !ofCompany)) && !of.name, '请输入姓名'],
    [ofCompany && !of.name, '请输入开户名称'],
    [ofCompany && !of.bank_address, '请输入开户银行全称'],
    [byAlipay && !of.alipay, '请输入支付宝账号'],
  ])
}

/**
 * `prices` falls back to an empty object, so goods with nothing to settle give empty texts instead
 * of an error.
 */
export function applyRequest(
  kind: SettlementKind,
  { prices = {}, ids, reply }: Settleable,
  of: SettlementApplyPayee,
): SettlementApplyRequest {
  // A copy, so that later typing in the form doesn't alter a request already built.
  const apply_type = { ...of }
  const order = withdraw_order_type[kind]
  if (kind === 'timing') {
    // The sums come from the reply itself. No rate is taken off, so a `money_all` of 50.40 is
    // expected, payable and paid alike.
    const { money_all = 0, times_all = 0, id_all_send = [] } = reply
    return {
      apply_type,
      ids: ids.join(','),
      withdraw_order_type: order,
      expected_withdraw: money_all,
      withdraw_rate: 0,
      can_withdraw: money_all,
      pay_price: money_all,
      cate_price: 0,
      money_all,
      times_all,
      id_all_send: id_all_send.join(','),
    }
  }
  // `??` fills in only what is missing; a price of 0 is sent as 0.
  const sum = (name: string) => prices[name] ?? ''
  return {
    apply_type,
    ids: ids.join(','),
    withdraw_order_type: order,
    expected_withdraw: sum('expected_withdraw'),
    withdraw_rate: sum('withdraw_rate'),
    goods_price: sum('goods_price'),
    can_withdraw: sum('can_withdraw'),
    pay_price: sum('pay_price'),
    cate_price: sum('cate_price'),
  }
}
