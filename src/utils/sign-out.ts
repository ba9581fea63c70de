import { accountLoginOut } from '@/api/account'
import { isSignedIn } from './context'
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
  if (isSignedIn()) await accountLoginOut(undefined, false)
  sessionEnded.emit()
}
