import type { SelectedGoodsEntry } from '@/api/backstage'
import type { Scalar } from '@/api/endpoint'
import type { MemberRecord } from '@/api/member'

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** the order's own lists: what the goods pages change in them the order has at once */
    pickGoods: {
      goodsList: SelectedGoodsEntry[]
      virtualGoodList: SelectedGoodsEntry[]
      member: MemberRecord
      /** the coupon that pays for them */
      dyId?: Scalar
    }
    /** one of the two lists is empty */
    selectGoods: { goodsList: SelectedGoodsEntry[]; virtualGoodList: SelectedGoodsEntry[] }
    selectStore: { storeId: Scalar; storeName: string }
  }
}

export {}
