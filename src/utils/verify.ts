import type {
  GiftpackageWriteOffDetail,
  TimeGoodsWriteOffInfo,
  VerifyCoupon,
  VerifyOrder,
  VerifyTicket,
} from '@/api/verify'
import { isWeighed, startWeight } from './weighed'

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

/** Weighed goods start with the weight that the customer can take. */
export function withWeights(found: VerifyLookupResult): VerifyLookupResult {
  found.order_goods?.filter(isWeighed).forEach(line => (line.real_weight = startWeight(line)))
  return found
}
