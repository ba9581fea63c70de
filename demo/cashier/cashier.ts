/*
 * Lets the cashier find members by license plate and choose the one for the account's open
 * statement. The search only reads; the choice is kept in shop.cashierMembers under the account's
 * uid, where a later one replaces it.
 */
import type { CashierMember } from '../../src/api/cashier'
import type { Member } from '../member/member'
import { find, refuse, text } from '../routes'
import type { Area } from '../routes'

declare module '../shop' {
  interface Shop {
    /** account to the member on the statement that it has open at the cashier */
    cashierMembers: Record<number, Member['id']>
  }
}

const cashierMember = ({ id, avatar, nickname, mobile, license_number }: Member): CashierMember => ({
  id,
  avatar: `/attachment/${avatar}`,
  nickName: nickname,
  mobile,
  license_number,
})

export const cashier: Area = {
  seed(shop) {
    shop.cashierMembers = {}
  },

  routes: {
    'POST /shop/apps/checkstand/assistant/member/get-member-by-vin': ({ shop, query }) => {
      const plate = text(query.license_number)
      // An empty plate matches nobody; otherwise it would find members whose own plate is empty.
      const found = shop.members.filter(member => plate && member.license_number === plate)
      return found.length ? { data: found.map(cashierMember) } : refuse(`没有找到车牌为 ${plate} 的会员`)
    },

    'POST /shop/apps/checkstand/assistant/member/get-member-receive': ({ shop, account, query }) => {
      shop.cashierMembers[account.uid] = find(shop.members, query.memberId, '会员不存在').id
    },
  },
}
