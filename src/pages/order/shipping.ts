import type {
  ChangeSendPackage,
  ExpressForm,
  SendForm,
  ShipFormReply,
  ShipLine,
  ShippingRequest,
} from '@/api/order-shipping'
import { cityCarrier } from '@/api/order-codes'
import { isCode } from '@/utils'
import { byId } from '@/utils/changes'
import { is, isBlank, isOn, isOne } from '@/utils/flags'
import { dueWeight, isWeighed, startWeight, weighedParts, weightFault, weightsOf } from '@/utils/weighed'

/** A line with what the operator ships of it now. */
export interface ShippingLine extends ShipLine {
  /** goes into this shipment */
  _checked: boolean
  /** can't be shipped now */
  _disabled: boolean
  real_weight: number
  /** what it was for other numbers of units */
  weights?: Record<number, number>
  /** the most units that can be shipped */
  maxValue: number
}

export const travelWays = [
  { key: '0', name: '需要物流' },
  { key: '1', name: '无需物流' },
]

/** The delivery platform's way to choose a courier. */
export const dispatchModes = [
  { id: '0', name: '门店默认' },
  { id: '1', name: '省钱' },
  { id: '2', name: '最快' },
  { id: '3', name: '指派' },
  { id: '4', name: '价格从低到高依次呼叫' },
]

export const newSendForm = (): SendForm => ({
  no_express: '0',
  express_id: '',
  express_sn: '',
  remark: '',
  city_distribution_type: '0',
  dispatch_mode: 0,
  logistic: [],
})

/** What can be shipped starts ticked, with all its units. Where sorting has begun, its units and weights count. */
export function shippingLine(line: ShipLine): ShippingLine {
  const sorted = Number(line.sortation_count ?? line.can_send_count)
  const can_send_count = Math.min(sorted, Number(line.can_send_count))
  const sendable = isOne(line.can_send) && can_send_count > 0
  const counted = { ...line, can_send_count }
  return {
    ...counted,
    _checked: sendable,
    _disabled: !sendable,
    real_weight: isWeighed(line) ? startWeight(counted) : 0,
    maxValue: can_send_count,
  }
}

/** A typed number of units, brought within its bounds. */
export function takeCount(typed: string | number, most: number): { count: number; fault?: string } {
  const count = Number(typed)
  if (Number.isNaN(count) || isCode(typed)) return { count: 1, fault: '请填写正确的数量' }
  if (count < 1) return { count: 1, fault: '最少填写1' }
  return count > most ? { count: most, fault: `最多填写${most}` } : { count }
}

/** What sorting has weighed is the weight of all units: fewer ones go with what is due for them. */
const ownWeight = (line: ShippingLine) => (line.can_send_count === line.maxValue ? startWeight(line) : dueWeight(line))

/** A typed weight is that of so many units. It is there again with their number: 12 is typed by way of 1. */
export function countLine(line: ShippingLine, can_send_count: number): ShippingLine {
  const weights = { ...line.weights, [line.can_send_count]: line.real_weight }
  const counted = { ...line, can_send_count, weights }
  return { ...counted, real_weight: weights[can_send_count] ?? ownWeight(counted) }
}

/** A line as it is by now, with what was typed for it as far as that still holds. */
export function renewLine(line: ShipLine, typed?: ShippingLine): ShippingLine {
  const now = shippingLine(line)
  if (!typed || typed._disabled || now._disabled) return now
  const { _checked, can_send_count: count, real_weight } = typed
  const counted = count < typed.maxValue ? countLine(now, Math.min(count, now.maxValue)) : now
  const isWeight = counted.can_send_count === count && real_weight !== ownWeight(typed)
  return { ...counted, _checked, ...(isWeight && { real_weight }) }
}

/** What there is to ship. */
export const goodsParts = ({ order_goods }: Pick<ShipFormReply, 'order_goods'>) => ({
  发货商品: byId(order_goods, line => [
    ...weighedParts(line),
    line.total,
    line.can_send,
    line.send_count,
    line.sortation_count,
    line.refund_status,
    line.package_status,
  ]),
})

/** What people see or rely on of a parcel: where it goes, and what there is to ship. */
export const parcelParts = ({ address, buyer_name, buyer_mobile, ...reply }: ShipFormReply) => ({
  收货信息: [address, buyer_name, buyer_mobile],
  ...goodsParts(reply),
})

/** No company carries anything to the address. */
export const isRestricted = ({ limit_distribution: limit }: Pick<ShipFormReply, 'limit_distribution'>) =>
  !!limit && isOne(limit.create_order_switch)

export const expressFault = ({ no_express, express_id, express_sn }: ExpressForm) =>
  is(no_express, 0) && ((!isOn(express_id) && '请选择物流公司') || (isBlank(express_sn) && '请填写物流单号'))

/** How a parcel travels, as people see it. */
export const wayParts = ({ no_express, express_id, express_sn, remark }: Partial<ChangeSendPackage> = {}) => ({
  物流信息: [no_express, remark, ...(is(no_express, 0) ? [express_id, express_sn] : [])],
})

export const usesAggregator = (reply: ShipFormReply, { city_distribution_type: type }: SendForm) =>
  isOne(reply.is_city_distribution) && is(type, cityCarrier.couriers)

/** The couriers themselves, without the row that stands for all of them. */
const couriers = ({ logistic }: SendForm) => logistic.filter(id => id !== '')

/** The first thing that keeps the shipment from leaving. */
export function shippingFault(reply: ShipFormReply, lines: ShippingLine[], form: SendForm, gift: boolean) {
  const ticked = lines.filter(line => line._checked)
  if (!gift && !ticked.length) return '请选择要发货的商品'
  const wrong = weightFault(ticked)
  if (wrong) return wrong
  if (!isOne(reply.is_city_distribution)) return expressFault(form)
  if (!reply.express.length) return '店铺没有可用的配送方式'
  return usesAggregator(reply, form) && is(form.dispatch_mode, 3) && !couriers(form).length && '请选择发单快递'
}

interface Shipment {
  id: string
  is_retry: string
  lines: ShippingLine[]
  form: SendForm
  gift: boolean
}

export function shippingRequest({ id, is_retry, lines, form, gift }: Shipment): ShippingRequest {
  const ticked = lines.filter(line => line._checked)
  return {
    id,
    order_goods_id: Object.fromEntries(ticked.map(line => [line.id, line.can_send_count])),
    order_goods_weight: weightsOf(ticked),
    ...form,
    logistic: couriers(form),
    is_retry,
    subpackage: 1,
    contains_gift: gift ? 1 : 2,
    not_synchronize_wxapp: 0,
  }
}
