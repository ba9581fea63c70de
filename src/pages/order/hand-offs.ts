import type { BookingInfo } from '@/api/order-detail'

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** an order was changed: the lists and the detail below show its new state */
    orderChange: { refresh: true; orderId?: number | string }
    /** what a customer filled in with a booking, for pages/order/booking-info */
    bookingInfo: { bookingInfo: BookingInfo }
  }
}

export {}
