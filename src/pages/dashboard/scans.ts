/*
 * Turns a scan on the dashboard into a move to another page. Each scan stops quietly when nothing
 * was read, and one whose text or plate leads nowhere says so in a toast. The verification code
 * travels in the route's query and the sign-in code through the hand-off, while a member is bound
 * first and the cashier opens only when that succeeded.
 */
import { getMemberByVin } from '@/api/cashier'
import type { CashierMember } from '@/api/cashier'
import { bindMember } from '@/components/cashier/member'
import { useHandOff } from '@/composables/useHandOff'
import { actionSheet } from '@/platform/feedback'
import { pause } from '@/utils'
import { showToast, withCover, withLoading } from '@/utils/feedback'
import { readPlate } from '@/utils/methods/plate'
import { scanText } from '@/utils/methods/scan'
import { useRouter } from '@/utils/router'
import { deskQuery, loginToken } from './codes'

const router = useRouter()

/** A customer's code opens the verification desk, which looks it up at once. */
export async function scanVerifyCode() {
  const text = await scanText()
  if (!text) return
  const query = deskQuery(text)
  if (!query) return showToast('无效的核销码')
  await withLoading(pause(1000))
  await router.push({ path: '/pages/verify/index', query })
}

/** The code of the back office asks whether it may sign in. */
export async function scanQrLogin() {
  const text = await scanText()
  if (!text) return
  const code = loginToken(text)
  if (!code) return showToast('无效的登录二维码')
  // The code is handed over before the push, so that it is there when the sign-in page starts.
  useHandOff().give('qrLogin', { code })
  await router.push('/pages/account/qrcode-login')
}

async function chooseMember(plate: string, members: CashierMember[]) {
  // One member needs no question, and an empty list would give undefined.
  if (members.length < 2) return members[0]
  const names = members.map(({ nickName, mobile }) => `${nickName} ${mobile}`)
  // A sheet closed without a choice becomes index -1, which holds no member, so the caller gets
  // undefined and binds nobody.
  return members[(await actionSheet(`${plate} 的会员`, names)) ?? -1]
}

/** The member to whom the photographed car belongs comes to the cashier. */
export async function scanPlateNumber() {
  const plate = await readPlate()
  if (!plate) return
  const found = await withCover(() => getMemberByVin({ license_number: plate }), '正在识别')
  if (found.error !== 0) return
  if (!found.data.length) return showToast(`没有找到车牌为 ${plate} 的会员`)
  const member = await chooseMember(plate, found.data)
  if (!member) return
  const bound = await withCover(() => bindMember(member.id), '正在识别')
  if (bound.error === 0) await router.push('/pages/cashier/index')
}
