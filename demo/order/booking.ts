import { orderStatus } from '../../src/api/order-codes'
import type { BookingCode, BookingInfo } from '../../src/api/order-detail'
import type { Order } from './order'
import type { Shop } from '../shop'

declare module './order' {
  interface Order {
    /** one for each booked use */
    booking_codes?: Pick<BookingCode, 'id' | 'verify_code' | 'status'>[]
  }
}

/** Every booked use has a code of its own; the first is the order's. */
export const codesOf = (shop: Shop, order: Order) =>
  (order.booking_codes ??= Array.from({ length: order.order_goods[0]!.total }, (_, index) => ({
    id: shop.nextId(),
    verify_code: index ? shop.random.digits(12) : order.finish_code,
    status: 0,
  })))

export const unusedCodes = (shop: Shop, order: Order) => codesOf(shop, order).filter(code => !code.status)

/** All codes by which an order is found at the counter. */
export const counterCodes = ({ finish_code, booking_codes = [] }: Order) => [
  finish_code,
  ...booking_codes.map(code => code.verify_code),
]

const filledIn = JSON.stringify([
  { title: '姓名', value: '王晓芸' },
  { title: '人数', value: '4 人' },
])

/** The parts of an order's page that only bookings have. */
export function bookingOf(shop: Shop, order: Order) {
  const used = order.status === orderStatus.finished
  const { data_form } = order.booking_info ?? {}
  const booking_data: BookingInfo = [data_form ? (JSON.parse(data_form) as string) : filledIn]
  return {
    booking: codesOf(shop, order).map(code => {
      const status = used ? 1 : code.status
      return { ...code, status, status_text: status ? '已使用' : '未使用' }
    }),
    booking_message_type: order.booking_message_type ?? 3,
    booking_data,
  }
}
