import { get, post } from './endpoint'

export interface QuickReg {
  /** the kind of account to create: "mobile", "email" or "username" */
  register_type: string
  /** 1 while the shop takes registrations */
  quick_reg: number | string
  name: string
  attachment_root?: string
}

export interface StoreManager {
  username: string
  password: string
  name: string
}

export interface StoreApplication {
  shop_id: number | string
  account: string
  password: string
  /** of the manager */
  name: string
  phone: string
  /** the kind of account */
  type: string
  store_name: string
  lat: number | string
  lng: number | string
  address: string
  store_pic: string[]
  store_introduct: string
  store_qualifications: string[]
}

export const getQuickReg = get<QuickReg, { shop_id: number | string }>('/api/site/settings/get-quick-reg')
export const checkUserExists = post<object, StoreManager & { shop_id: number | string }>(
  '/api/site/account/login/check-user-exists',
)
export const createStoreAccount = post<object, StoreApplication>('/api/site/account/register/create-store-account')
