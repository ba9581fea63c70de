import { accountLoginOut } from '@/api/account'
import { leaveShop } from './context'
import { sessionEnded } from './request'
import { useRouter } from './router'

/** Ends the sign-in on the server, then all that worked for the person, and opens the sign-in page. */
export async function signOutOfShop() {
  const reply = await accountLoginOut()
  if (reply.error !== 0) return reply
  leaveShop()
  sessionEnded.emit()
  await useRouter().replaceAll('/pages/account/login')
  return reply
}
