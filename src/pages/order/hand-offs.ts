import type { BookingInfo } from '@/api/order-detail'

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** what a customer filled in with a booking, for pages/order/booking-info */
    bookingInfo: { bookingInfo: BookingInfo }
  }
}

export {}
