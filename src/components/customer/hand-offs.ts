import type { ChatMerchant, SessionAccessInfo } from '@/api/customer'

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** a session for the desk to open, by its id or as the live one of a member */
    goto_customer_session: { session_id?: string; member_id?: number | string; is_wechat_message?: 0 | 1 }
    /** the merchants whose agents could take a session over */
    merchList: { list: ChatMerchant[] }
    /** the merchant that was chosen */
    selectMerchId: { shop_id: number | string }
    /** what brought a member here, to be sent into the session */
    access: { type: 'goods' | 'order'; sendData: SessionAccessInfo['from_data'] }
  }
}

export {}
