import type {
  GiftpackageWriteOffDetail,
  TimeGoodsWriteOffInfo,
  VerifyCoupon,
  VerifyOrder,
  VerifyTicket,
} from '@/api/verify'

/** The reply of the desk's lookup: an order's fields stand at its top, other records under a name. */
export type VerifyLookupResult = Partial<VerifyOrder> & {
  coupon?: VerifyCoupon
  data?: TimeGoodsWriteOffInfo & { ticket?: VerifyTicket }
}

declare module '@/composables/useHandOff' {
  interface HandOffs {
    verifyLookup: VerifyLookupResult
    giftLookup: { data?: GiftpackageWriteOffDetail }
  }
}
