import { accountLoginOut } from '@/api/account-login'
import { isLost } from '@/api/endpoint'
import type { Failure } from '@/api/endpoint'
import { isSignedIn } from './context'
import { showModal, withCover } from './feedback'
import { sessionEnded } from './request'
import { useRouter } from './router'

/** Ends the sign-in on the server, then all that worked for the person, and opens the sign-in page. */
export async function signOutOfShop() {
  const reply = await accountLoginOut()
  if (reply.error !== 0) return reply
  await toSignIn()
  return reply
}

/** After the server has ended the session. */
export function toSignIn() {
  sessionEnded.emit()
  return useRouter().replaceAll('/pages/account/login')
}

/** A sign-in begins on a session of its own, which nobody can know; whoever was still signed in here leaves first. */
export async function startAnew() {
  if (isSignedIn()) await withCover(() => accountLoginOut(undefined, false))
  sessionEnded.emit()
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
