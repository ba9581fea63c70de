/*
 * Binds the routes for signing in and out to typed calls, built with the shared endpoint helpers.
 */
import type { LoginInfo } from '@/store/state'
import { get, post } from './endpoint'

export interface Agreement {
  status: number
  user_title: string
  privacy_title: string
}

export const accountLoginInit = get<{ agreement: Agreement; wechat_login?: number; apple_login?: number }>(
  '/shop/apps/manageapp/manage/account/init',
  { timeout: 10000 },
)
/**
 * Takes either an account with its password or the data of an Apple login; both answer with the
 * same LoginInfo.
 */
export const accountLoginPost = post<
  LoginInfo,
  { account: string; password: string } | { is_apple_login: number; apple_login_data: object }
>('/api/site/account/login/post')
export const wechatLoginApp = post<LoginInfo, { unionid: string }>(
  '/shop/apps/manageapp/manage/account/wechat-login-unionid',
)
export const accountLoginOut = post('/api/site/account/logout')
