import { get, post } from './endpoint'

/** Whether the mall is open, and when it opens. A shop and a merchant hold the same fields at different places. */
export interface BusinessStatus {
  /** 1 open, 0 resting */
  shop_opening_status: number | string
  /** while open: 1 has custom hours; while resting: 1 opens by itself at set times */
  shop_opening_type: number | string
  shop_opening_time: string
  shop_closing_time: string
  /** 1 lets customers visit the mall while it rests */
  shop_opening_access: number | string
  closing_instructions: string
  /** the server's own, sent back as it came */
  shop_gray_status: number | string
}

export const businessStatus = (): BusinessStatus => ({
  shop_opening_status: 0,
  shop_opening_type: 0,
  shop_opening_time: '',
  shop_closing_time: '',
  shop_opening_access: 0,
  closing_instructions: '',
  shop_gray_status: 0,
})

export const settingCommonBaseGet = get<BusinessStatus>('/shop/manage/setting/common/base/get')
export const settingCommonMerchBaseGet = get<{ base: BusinessStatus }>('/shop/manage/setting/common/merch/get')
export const settingCommonBaseSet = post<object, BusinessStatus>('/shop/manage/setting/common/base/assistant-set')
export const settingCommonMerchBaseSet = post<object, BusinessStatus>('/shop/manage/setting/common/merch/assistant-set')
