import { isLost } from '@/api/endpoint'
import type { Failure } from '@/api/endpoint'
import { showModal } from './feedback'

const fits = (password: string) => password.length >= 6 && password.length <= 20

/** The first rule that a new password and its confirmation break. */
export function passwordFault(password: string, confirmation: string) {
  if (!fits(password)) return '请输入6-20位的密码'
  if (!fits(confirmation)) return '请输入6-20位的确认密码'
  if (password !== confirmation) return '两次密码输入的不一致'
}

/**
 * After a lost answer nothing tells whether the password was changed but a sign-in with it. Whether the person goes
 * there.
 */
export async function triesNewPassword(reply: Failure) {
  if (!isLost(reply)) return false
  const { confirm } = await showModal({
    title: '提示',
    content: '网络中断，新密码可能已经生效，请先用新密码登录',
    confirmText: '去登录',
  })
  return confirm
}
