import type { OrderRefundRecord, OrderRefundStatus, OrderRefundType } from '../../src/api/order-refund'
import { allow } from './order'
import type { Order, OrderLine } from './order'
import { cents, moment, money } from '../random'
import { freightLeft, giveBack, lineLeft, unitsLeft } from './refund-money'
import { refuse } from '../routes'
import type { Shop } from '../shop'

/** How an unset time is written. */
const unset = '0000-00-00 00:00:00'

/** A buyer's wish to give goods back. The moves below are all that can happen to it. */
export interface AfterSale {
  id: number
  refund_no: string
  order: Order
  lines: OrderLine[]
  /** covers the whole order, with its freight in the amounts */
  whole: boolean
  type: OrderRefundType
  status: OrderRefundStatus
  step: string
  step1_time: string
  step2_time: string
  step3_time: string
  step3_saler_time: string
  step4_time: string
  finish_time: string
  apply_price: string
  service_price: string
  real_price: string
  dispatch_price: string
  content: string
  express_name: string
  express_sn: string
  saler_express_name: string
  saler_express_sn: string
  record_list: OrderRefundRecord[]
  /** the goods are no longer on sale: the platform asks before it goes on */
  goods_gone?: boolean
}

declare module '../shop' {
  interface Shop {
    /** newest first */
    afterSales: AfterSale[]
    /** how long a buyer takes for the next move, in ms; without it tests make the buyer move */
    buyerTakes?: number
  }
}

export const refundTypes: Record<OrderRefundType, string> = { 1: '仅退款', 2: '退货退款', 3: '换货' }

function note(one: AfterSale, who: string, step_name: string, when: number, more: Partial<OrderRefundRecord> = {}) {
  one.record_list.unshift({ role_text: who, create_time: moment(when), step_name, detail: {}, images: [], ...more })
}

const mark = (one: AfterSale, state: 0 | 1 | 2) => one.lines.forEach(line => (line.refund_status = state))

export interface Wish {
  type: OrderRefundType
  whole?: boolean
  /** the freight is asked back besides the goods' price */
  freight?: boolean
  reason?: string
  content?: string
  images?: string[]
}

export function openCase(shop: Shop, order: Order, wish: Wish, when = Date.now()): AfterSale {
  const { type, whole = false, freight = whole, reason = '其他原因', content = '', images = [] } = wish
  const lines = whole ? order.order_goods : order.order_goods.slice(0, 1)
  const back = freight ? freightLeft(order) : 0
  const goods = lines.reduce((sum, line) => sum + lineLeft(order, line), 0)
  const id = shop.nextId()
  const one: AfterSale = {
    id,
    refund_no: `SH${moment(when).replace(/\D/g, '')}${id % 10000}`,
    order,
    lines,
    whole,
    type,
    status: '0',
    step: '1',
    step1_time: moment(when),
    step2_time: unset,
    step3_time: unset,
    step3_saler_time: unset,
    step4_time: unset,
    finish_time: unset,
    apply_price: money((goods + (whole ? back : 0)) / 100),
    service_price: order.type === '13' ? '5.00' : '0.00',
    real_price: '0.00',
    dispatch_price: money(back / 100),
    content,
    express_name: '',
    express_sn: '',
    saler_express_name: '',
    saler_express_sn: '',
    record_list: [],
  }
  note(one, '买家', `发起了${refundTypes[type]}申请`, when, {
    detail: { 申请金额: `￥${one.apply_price}`, 售后原因: reason },
    images,
  })
  lines.forEach(line => (line.refund_id = id))
  mark(one, 1)
  shop.afterSales.unshift(one)
  return one
}

/** The shop's next move for each type and status; in all others the case has ended or waits for the buyer. */
const nextMoves: Record<string, 'refund' | 'invite' | 'reship'> = {
  '1/0': 'refund',
  '2/0': 'invite',
  '2/3': 'refund',
  '2/4': 'refund',
  '3/0': 'invite',
  '3/3': 'reship',
  '3/4': 'reship',
}

export const nextMove = ({ type, status }: AfterSale) =>
  nextMoves[`${type}/${status}`] ?? refuse('该售后已处理，请刷新后查看')

export function withdraw(one: AfterSale, when = Date.now(), who = '买家') {
  one.status = '-2'
  note(one, who, '撤销了售后申请', when)
  mark(one, 0)
}

/** What the buyer has asked for is settled, and this has come back, in cents. */
function settle(one: AfterSale, amount: number, when = Date.now()) {
  const time = moment(when)
  if (one.type === '1') Object.assign(one, { step: '2', step2_time: time })
  else one.step = '4'
  Object.assign(one, { status: '1', finish_time: time, real_price: money(amount / 100) })
  note(one, '商家', '同意退款', when, { detail: { 退款金额: `￥${one.real_price}` } })
  mark(one, 2)
}

/** An order that ends takes its open cases with it: so much of its money has come back, in cents. */
export function endCases(shop: Shop, order: Order, amount: number) {
  for (const one of shop.afterSales.filter(one => one.order === order && ['0', '3', '4', '5'].includes(one.status)))
    if (amount && one.type !== '3') settle(one, Math.min(amount, cents(one.apply_price)))
    else withdraw(one, undefined, '系统')
}

export function deny(one: AfterSale, reason: string, when = Date.now()) {
  if (one.status !== '0' && one.status !== '4') refuse('该售后已处理，请刷新后查看')
  if (one.status === '4') one.step3_saler_time = moment(when)
  else if (one.type !== '2') Object.assign(one, { step: '2', step2_time: moment(when) })
  one.status = '-1'
  note(one, '商家', '拒绝了售后申请', when, { detail: { 拒绝理由: reason } })
  mark(one, 0)
}

/** The buyer has sent the goods of a line back, and the shop may have sent others. */
export const wentBack = ({ afterSales }: Shop, line: OrderLine) =>
  afterSales.some(({ type, status, lines }) => type !== '1' && ['1', '4', '5'].includes(status) && lines.includes(line))

/** Invites the buyer to send the goods back. */
export function invite(one: AfterSale, address: string, when = Date.now()) {
  Object.assign(one, { status: '3', step: '2', step2_time: moment(when) })
  note(one, '商家', `同意了${refundTypes[one.type]}申请`, when, { detail: { 退货地址: address } })
}

/** The buyer's next move: the goods go back, or the new ones have arrived. */
export function buyerMoves(shop: Shop, one: AfterSale, when = Date.now()) {
  if (one.status === '3' && one.type !== '1') {
    const parcel = { express_name: '青鸟速运', express_sn: `QN${one.refund_no.slice(-10)}` }
    Object.assign(one, { status: '4', step: '3', step3_time: moment(when), ...parcel })
    note(one, '买家', '退回了商品', when, { detail: { 快递公司: parcel.express_name, 快递单号: parcel.express_sn } })
    if (shop.reminders) shop.reminders.activist++
  } else if (one.status === '5') {
    Object.assign(one, { status: '1', step: '5', finish_time: moment(when) })
    note(one, '买家', '收到了换新商品', when)
    mark(one, 2)
  }
}

/** What has reached the buyer and was not refunded. */
export const unitsToReplace = (line: OrderLine) => unitsLeft(line) - line.can_send_count

export function reship(one: AfterSale, express_name: string, express_sn: string, when = Date.now()) {
  const parcel = { saler_express_name: express_name, saler_express_sn: express_sn }
  Object.assign(one, { status: '5', step: '4', step4_time: moment(when), ...parcel })
  for (const line of one.lines) {
    line.returned = (line.returned ?? 0) + unitsToReplace(line)
    line.replaced = (line.replaced ?? 0) + unitsToReplace(line)
  }
  allow(one.order)
  note(one, '商家', '重新发货', when, { detail: { 快递公司: express_name, 快递单号: express_sn } })
}

/** Spreads an amount over the lines of a case. */
function spread({ order, lines, type }: AfterSale, amount: number) {
  return lines.map(line => {
    const part = Math.min(amount, lineLeft(order, line))
    amount -= part
    return { line, units: unitsLeft(line), amount: part, returned: type === '2' }
  })
}

export function refund(shop: Shop, one: AfterSale, amount = Number(one.apply_price), when = Date.now()) {
  const { order, lines, whole } = one
  const most = cents(one.apply_price) - cents(one.service_price)
  const wanted = Math.round(amount * 100)
  if (!(amount >= 0) || Math.abs(wanted - amount * 100) > 1e-6) refuse('退款金额不正确')
  if (wanted > most) refuse(`退款金额不能大于 ${money(most / 100)} 元`)
  // some of it may have come back since the buyer has asked
  const freight = Math.min(cents(one.dispatch_price), freightLeft(order), whole ? wanted : Infinity)
  const goods = whole ? wanted - freight : wanted
  const left = lines.reduce((sum, line) => sum + lineLeft(order, line), 0)
  if (goods > left) refuse(`商品剩余可退 ${money(left / 100)} 元`)
  giveBack(shop, order, spread(one, goods), freight)
  settle(one, wanted, when)
}
