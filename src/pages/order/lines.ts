import type { OrderGoodsLine, OrderRecord } from '@/api/order'
import { dispatchType, goodsKind, orderStatus } from '@/api/order-codes'
import { is, isOn } from '@/utils/flags'
import { payAmount } from '@/utils/money'
import { waterSale } from '@/utils/order-price'
import { unitsDue } from '@/utils/weighed'

/** Where an order's line is drawn. */
export interface LinePlace {
  fromList?: boolean
  isPackage?: boolean
  /** a count in place of the line's own */
  total?: number
}

export interface WaterCharge {
  label: string
  name?: string
  price?: string
  count?: string
}

const weighed = (line: OrderGoodsLine) => is(line.type, goodsKind.weighed)

/** What was chosen: the option, the booked slot or the time in which a gift package counts. */
export function lineOption(line: OrderGoodsLine, order: OrderRecord): { text?: string; time?: string } {
  const { giftpackage_order: gift } = order
  if (is(order.type, goodsKind.booking)) return { text: line.booking_option_title, time: line.option_title }
  if (!is(order.type, goodsKind.giftpackage)) return { text: line.option_title }
  if (!gift || !(Number(order.status) > 0)) return {}
  const { start_effective_time: start, end_effective_time: end } = gift
  return { time: { 0: '长期有效', 1: `${start} ~ ${end}`, 2: end }[gift.time_type] }
}

export function linePrice(line: OrderGoodsLine, order: OrderRecord): string {
  if (is(order.type, goodsKind.water) && order.deliver_water) return waterSale(order, line)
  const unit = !weighed(line) && line.diy_unit ? `/${line.diy_unit}` : ''
  return payAmount(line.price_unit, order.pay_type) + unit
}

/** The units of a line, and the weight that was handed over. What was refunded before a pickup stays in the shop. */
export function lineCount(line: OrderGoodsLine, order: OrderRecord, { isPackage, total }: LinePlace = {}): string {
  const units = total || (is(order.status, orderStatus.atCounter) ? unitsDue(line) : line.total)
  const count = is(order.type, goodsKind.service) ? '' : `x${units}`
  const handedOver = weighed(line) && (isPackage || (count && is(order.dispatch_type, dispatchType.pickup)))
  return handedOver ? `${count}/${line.weight_send}${line.unit}` : count
}

export function lineWeight(line: OrderGoodsLine, { fromList, isPackage }: LinePlace): string {
  return weighed(line) && !fromList && !isPackage ? `(${line.weight_total}${line.unit})` : ''
}

/** The state of the line's after-sale case, where there is one to open. */
export function lineCase({ refund_status, refund_id }: OrderGoodsLine): { state: string; id: number } | undefined {
  if (!(Number(refund_status) > 0) || !isOn(refund_id)) return undefined
  return { state: { 1: '售后中', 2: '售后完成' }[refund_status!] ?? '', id: refund_id! }
}

/** What a delivery of water costs or asks besides the water. */
export function waterCharges({ type, deliver_water: water }: OrderRecord): WaterCharge[] {
  if (!is(type, goodsKind.water) || !water) return []
  const { bucket } = water
  const charges: WaterCharge[] = []
  if (bucket && Number(water.member_need_bucket) > 0)
    charges.push({
      label: '桶押金：',
      name: bucket.title,
      price: `¥${bucket.price}`,
      count: `x${water.member_need_bucket}`,
    })
  if (Number(water.need_layer) === 1 && Number(water.layer_floor) > 0)
    charges.push({ label: `上楼费：需要搬运至${water.layer_floor}楼`, price: `¥${water.deliver_water_layer_price}` })
  if (Number(water.bucket_count) > 0)
    charges.push({ label: '空桶归还：', name: bucket?.title, count: `x${water.bucket_count}` })
  return charges
}
