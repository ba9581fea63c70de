import { isLost } from '@/api/endpoint'
import type { Failure } from '@/api/endpoint'
import { showModal } from '@/utils/feedback'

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
