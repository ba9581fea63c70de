import type { Scalar } from '@/api/endpoint'
import type { SettlementRecord } from '@/api/merch-settlement'
import type { SplitPayoutAccount } from '@/api/merch-split'

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** whose settlement pages/apps/merch/settlement/refuse refuses */
    refusedSettlement: { merch_info: NonNullable<SettlementRecord['merch_info']> }
    /** whom pages/apps/merch/promoter/refuse refuses, with the answers of the application */
    refusedPromoter: { member_id: Scalar; member_name: string; apply_data: { label: string; value: string | number }[] }
    /** the account that pages/apps/merch/withdraw/apply pays to */
    splitPayout: { apply: SplitPayoutAccount }
  }
}

export {}
