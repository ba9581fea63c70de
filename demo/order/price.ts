/*
 * Lets staff change the line prices and the freight of an order, and keeps a log of it. The form
 * and the submission start from the same calculation, formOf, which takes earlier changes out of
 * the pay price again. A submission is checked in cents against that base before anything is
 * written, then price works out the order anew.
 */
import { changePriceGet, changePriceLog, orderChangePriceSubmit } from '../../src/api/order'
import type { PriceChange, PriceForm } from '../../src/api/order-price'
import { changeOf, originalOf, price } from './order'
import type { Order } from './order'
import { orderOf, orderThatMay } from './op'
import { cents, money, moment } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Params } from '../routes'

declare module './order' {
  interface Order {
    /** freight before any change by staff */
    original_dispatch_price?: string
    /** newest first */
    price_changes?: PriceChange[]
  }
}

function formOf(order: Order): PriceForm {
  // Until the first change the current freight counts as the original one.
  const { id, dispatch_price, original_dispatch_price = dispatch_price } = order
  const changes = order.order_goods.reduce((sum, line) => sum + changeOf(line), 0)
  // With a pay price of 91.00, freight lowered from 8.00 to 6.00 and a line change of -5.00, this
  // gives 9100 - 600 + 500 + 800 = 9800 cents.
  const unchanged = cents(order.pay_price) - cents(dispatch_price) - changes + cents(original_dispatch_price)
  return {
    order: { id, dispatch_price, original_price: money(unchanged / 100), original_dispatch_price },
    order_goods: order.order_goods.map(line => ({
      id: line.id,
      thumb: line.thumb,
      title: line.title,
      price_unit: line.price_unit,
      unit: line.unit ?? '件',
      total: line.total,
      price: money((originalOf(line) + changeOf(line)) / 100),
      price_original: money(originalOf(line) / 100),
      price_change: money(changeOf(line) / 100),
    })),
  }
}

export const orderPrice: Area = {
  routes: [
    answers(changePriceGet, call => formOf(orderThatMay(call, 'change_price_able'))),

    answers(orderChangePriceSubmit, call => {
      const { query, shop, account } = call
      const order = orderThatMay(call, 'change_price_able')
      const { original_price, original_dispatch_price } = formOf(order).order
      const freight = cents(text(query.dispatch_price))
      const changes = (query.change_items as Params[]).map(({ id, price_change }) => {
        const line = find(order.order_goods, id, '订单中没有该商品')
        // Measured from the original price, so it replaces an earlier change instead of adding to
        // it.
        const change = cents(text(price_change))
        return originalOf(line) + change < 0 ? refuse('商品价格不能小于 0') : ([line, change] as const)
      })
      // Goods after discounts, without freight or changes: 9800 - 800 = 9000 in the example of
      // formOf.
      const base = cents(original_price) - cents(original_dispatch_price)
      const total = changes.reduce((sum, [, change]) => sum + change, freight + base)
      // Written as a negation so that NaN is refused too, which a plain "less than 0" would let
      // through.
      if (!(freight >= 0)) refuse('运费不正确')
      if (!(total >= 0)) refuse('应付款不能小于 0')
      if (total < freight) refuse('商品价格不能小于已享受的优惠')
      if (total !== Math.round(number(query.total_price) * 100)) refuse('订单金额已变动，请重新打开改价页面')

      // Has to be read before price() overwrites it, or the log would show no difference.
      const before_price = order.pay_price
      for (const [line, change] of changes) line.price_change = money(change / 100)
      // On later changes formOf returns the stored value, so the first freight is kept.
      order.original_dispatch_price = original_dispatch_price
      order.dispatch_price = money(freight / 100)
      price(order)
      const row: PriceChange = {
        id: shop.nextId(),
        name: account.username,
        create_time: moment(),
        before_price,
        after_price: order.pay_price,
        change_price: money((cents(order.pay_price) - cents(before_price)) / 100),
      }
      order.price_changes = [row, ...(order.price_changes ?? [])]
    }),

    answers(changePriceLog, call => ({
      list: orderOf(call, call.query.order_id).price_changes ?? [],
    })),
  ],
}
