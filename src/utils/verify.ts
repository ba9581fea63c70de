import type {
  GiftpackageWriteOffDetail,
  TimeGoodsWriteOffInfo,
  VerifyCoupon,
  VerifyLine,
  VerifyOrder,
  VerifyTicket,
} from '@/api/verify'
import { weighLine } from './weighed'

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

/** Weighed goods start with the weight that the customer can take, unless another one stands in what is `shown`. */
export const withWeights = <T extends VerifyLookupResult>({ order_goods, ...found }: T, shown?: VerifyLine[]) =>
  ({ ...found, order_goods: order_goods?.map(line => weighLine(line, shown)) }) as T
