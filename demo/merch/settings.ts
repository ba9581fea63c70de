import type { MerchHideInfo, SettleFlag } from '../../src/api/merch'

/** How a merchant is shown, settled, reviewed and paid. Flags are 1 and 0. */
export interface MerchantSettings extends Record<SettleFlag, number> {
  merch_hide_info: Record<keyof MerchHideInfo, number>
  /** who takes the buyers' money: `settleType` of the app */
  settle_type: number
  /** in percent */
  settle_percent: string
  special_merchant_account: string
  /** "0.00" until the payment provider was asked */
  special_merchant_pro: string
  /** 2 is off */
  settle_calculation: number
  /** 1 goes by the two below, 0 by what the shop does with everyone: both are reviewed */
  check_type: number
  check_goods: number
  check_settle: number
  /** 1 goes by those below */
  withdraw_type: number
  auto_remit: number
  /** in whole yuan */
  withdraw_limit: string
  withdraw_wechat: number
  withdraw_alipay: number
  withdraw_bank: number
  withdraw_banks: { name: string }[]
  /** the member who gets what is settled by flowing balance; 0 is nobody */
  credit_member_id: number
}

/** What a merchant begins with. */
export const merchantSettings = (): MerchantSettings => ({
  merch_hide_info: { type: 0, info: 0, address: 0, phone: 0, license: 0, brand: 0, certificate: 0, time: 0 },
  settle_type: 0,
  settle_percent: '5',
  settle_commission: 1,
  settle_allpeopleextend: 1,
  settle_commissionpush: 1,
  settle_teambonus: 0,
  settle_shareholder: 0,
  settle_regionalagency: 0,
  settle_confirm_pay: 1,
  settle_cash_pay: 1,
  settle_credit_reduct: 1,
  settle_credit_exchange: 0,
  settle_balance_pay: 1,
  settle_booking_fail: 0,
  settle_video_commerce: 0,
  settle_agent_shop: 0,
  settle_commissionlink: 0,
  special_merchant_account: '',
  special_merchant_pro: '0.00',
  settle_calculation: 2,
  check_type: 0,
  check_goods: 1,
  check_settle: 1,
  withdraw_type: 0,
  auto_remit: 0,
  withdraw_limit: '100',
  withdraw_wechat: 1,
  withdraw_alipay: 1,
  withdraw_bank: 1,
  withdraw_banks: [{ name: '江南银行' }, { name: '钱塘农商银行' }],
  credit_member_id: 0,
})
