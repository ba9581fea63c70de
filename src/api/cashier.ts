import { post } from './endpoint'

/** A member as the cashier's endpoints give it. */
export interface CashierMember {
  id: number
  avatar: string
  nickName: string
  mobile: string
  levelName?: string
  balance?: string
  credit?: string
  couponCount?: number
  license_number?: string
  frame_number?: string
}

const members = '/shop/apps/checkstand/assistant/member'

export const getMemberByVin = post<{ data: CashierMember[] }, { license_number: string }>(
  `${members}/get-member-by-vin`,
)
/** Binds the member to the operator's open statement. */
export const getMemberReceive = post<object, { memberId: number | string }>(`${members}/get-member-receive`)
