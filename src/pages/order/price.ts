import type { PriceForm, PriceLine, PriceRequest } from '@/api/order-price'
import { isAmount } from '@/utils'
import { byId } from '@/utils/changes'
import { multiplyDecimals, sumDecimals } from '@/utils/money'

/** A typed amount as it is booked: a discount may come to thousandths. */
const inCents = (amount: number | string) => Math.round(multiplyDecimals(amount, 100)) / 100

const changeOf = ({ price, price_original }: PriceLine) => sumDecimals(inCents(price), -Number(price_original))

/** A line at the price that was typed. */
export function priceLine(line: PriceLine, price: string): PriceLine {
  const priced = { ...line, price }
  return { ...priced, price_change: changeOf(priced) }
}

/** What the buyer will have to pay; undefined while a typed amount is no number. */
export function payable({ order, order_goods }: PriceForm): string | undefined {
  const { dispatch_price, original_price, original_dispatch_price } = order
  const changes = order_goods.map(line => line.price_change)
  const total = sumDecimals(inCents(dispatch_price), ...changes, original_price, -Number(original_dispatch_price))
  return Number.isFinite(total) ? total.toFixed(2) : undefined
}

/** The sum, and what it is made of. */
export const priceParts = (form: PriceForm) => ({
  订单价格: [payable(form), inCents(form.order.dispatch_price), byId(form.order_goods, changeOf)],
})

export function priceFault(form: PriceForm): string | undefined {
  if (!isAmount(form.order.dispatch_price)) return '请输入正确的数字格式的运费'
  if (!form.order_goods.every(line => isAmount(line.price))) return '请输入正确的数字商品价格'
  return Number(payable(form)) < 0 ? '应付款不能小于0' : undefined
}

/** Every line goes out, changed or not. */
export const priceRequest = (form: PriceForm): PriceRequest => ({
  id: form.order.id,
  dispatch_price: inCents(form.order.dispatch_price).toFixed(2),
  total_price: payable(form)!,
  change_items: form.order_goods.map(line => ({ id: line.id, price_change: changeOf(line).toFixed(2) })),
})
