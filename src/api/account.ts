import { get, post } from './endpoint'

export interface LoginUser {
  uid: number
  avatar: string
  username: string
  app_wechat_login?: number | boolean
  open_unionid?: string
  open_nickname?: string
  app_apple_login?: number | boolean
  apple_openid?: string
  apple_account?: string
  apple_unionid?: string
  license_ocr?: number
  frame_ocr?: number
  frame_search?: number
}

/** Lets the back office that shows this code sign in. */
export const accountQrscanLogin = post<object, { uid: number; code: string }>(
  '/shop/apps/manageapp/manage/account/qrcode-scan',
)
export const accountGetLoginUser = get<LoginUser>('/shop/manage/setting/operator/get-login-user')
export const accountWechatBind = post<
  object,
  { uid: number; unionid: string; openid: string; nickname: string; headimgurl: string }
>('/shop/apps/manageapp/manage/account/wechat-bind')
export const accountAppleBind = post<object, { uid: number; apple_login_data: object }>(
  '/shop/apps/manageapp/manage/account/apple-bind',
)
export const uappCheckUpdate = get<{ has_new_version?: number; update_download_url?: string }, { version: string }>(
  '/shop/apps/manageapp/manage/index/check-version',
)

/** Everything that a person has proved to get back into an account; it goes out again with the new password. */
export interface RecoveryRecord {
  session_id: string
  type: 'mobile' | 'email' | 'username'
  account: string
  captcha_code: string
  verify_code: string
  question: string
  answer: string
}

export const initForget = get<{ session_id: string; settings?: { questions?: string[] } }>('/api/site/account/forget')
export const sendVerifyCode = post<
  object,
  Pick<RecoveryRecord, 'session_id' | 'type' | 'account' | 'captcha_code'> & { action: 'forget' }
>('/api/site/account/verify-code/send')
export const forgetVerifyCode = post<object, RecoveryRecord>('/api/site/account/forget/verify-code')
export const setForgetPassword = post<object, RecoveryRecord & { password: string }>('/api/site/account/forget/post')

/** A field of a person's profile, as the server defines it. */
export interface ProfileEntry {
  field: string
  name: string
  /** a name that the shop has given it */
  diy_name?: string
  /** 1: the shop has added the field */
  diy?: number | string
  required?: number | boolean
  value?: string | null
}

export interface Profile {
  account: string
  avatar: string
  avatar_url: string
  profiles: ProfileEntry[]
}

export interface ProfileChange {
  profiles: Record<string, string>
  diy_profiles: Record<string, string>
  avatar: string
}

export const profileGet = get<Profile>('/api/site/account/profile/get', { lists: ['profiles'] })
export const profileSet = post<object, ProfileChange>('/api/site/account/profile/set')
export const changePassword = post<object, { original_password: string; new_password: string }>(
  '/api/site/account/change-password',
)
export const accountAgreementGet = get<{
  agreement: Record<'user_title' | 'user_content' | 'privacy_title' | 'privacy_content', string>
}>('/shop/apps/manageapp/manage/agreement/get', { about: 'agreement' })
/** Links the device with the signed-in account. */
export const pushTokenSet = post<object, { app_token: string; app_device: string }>(
  '/shop/apps/manageapp/manage/token/set',
)
