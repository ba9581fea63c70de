/*
 * Keeps reminders of paid orders, newest first. The seed fills the list from existing orders and
 * hooks onPaid to put later ones in front. Fetching a page marks its reminders as seen, which
 * lowers the count that the socket reports, while clearing removes them from the list.
 */
import { customerClearNewOrderList, customerGetNewOrderList } from '../../src/api/customer'
import type { NewOrderReminder } from '../../src/api/customer'
import { onPaid } from '../order/books'
import type { Order } from '../order/order'
import { sum } from '../random'
import { answers, answersAt, number, text } from '../routes'
import type { Area, Call } from '../routes'

interface Reminder extends NewOrderReminder {
  seen: boolean
}

declare module '../shop' {
  interface Shop {
    orderReminders: Reminder[]
  }
}

/**
 * Needs an order with at least one line, since title and picture come from the first. The count
 * adds up pieces, not lines: totals of 2 and 3 give 5.
 */
const reminderOf = ({ id, order_no, create_time, order_goods, pay_price, merch }: Order): Reminder => ({
  ...{ id, order_no, create_time },
  goods_thumb: `/attachment/${order_goods[0]!.thumb}`,
  goods_title: order_goods[0]!.title,
  goods_count: order_goods.reduce((count, line) => count + line.total, 0),
  pay_price: sum([pay_price]),
  merch: merch ?? undefined,
  seen: false,
})

/**
 * Limits the shared list to the orders that the call can see.
 */
const remindersOf = ({ shop, orders }: Call) =>
  shop.orderReminders.filter(({ id }) => orders.some(order => order.id === id))

/** The desk is told of new orders until somebody has read of them. */
export const orderReminders: Area = {
  seed(shop) {
    // The callback reads shop.orderReminders when an order is paid, so it also works after
    // clearing has replaced the array.
    onPaid(shop, order => void shop.orderReminders.unshift(reminderOf(order)))
    shop.orderReminders = [...shop.orders]
      .filter(order => order.pay_time && order.order_goods.length)
      .sort((a, b) => (a.create_time < b.create_time ? 1 : -1))
      .slice(0, 25)
      .map(reminderOf)
  },

  routes: [
    answers(customerGetNewOrderList, call => {
      const { query } = call
      const reminders = remindersOf(call)
      const last = text(query.last_order_id)
      // Continues after the last order the client has: found at index 9, the page starts at 10. An
      // unknown id gives -1 + 1 = 0, the start of the list.
      const from = last ? reminders.findIndex(one => String(one.id) === last) + 1 : 0
      const list = reminders.slice(from, from + number(query.page_size, 10))
      list.forEach(one => (one.seen = true))
      return { list, count: reminders.length }
    }),

    answers(customerClearNewOrderList, call => {
      const read = remindersOf(call)
      call.shop.orderReminders = call.shop.orderReminders.filter(one => !read.includes(one))
    }),

    answersAt('SOCKET /service/get_new_order_count', call => ({
      count: remindersOf(call).filter(one => !one.seen).length,
    })),
  ],
}
