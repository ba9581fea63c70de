import type { Reply } from '@/api/endpoint'
import type { MemberDetailRecord } from '@/api/member-detail'
import type { PermissionMap, PermissionMaps, StorePermission } from '@/utils/access'
import { isOn, isOne } from '@/utils/flags'

/** A change of the member that needs no more than a yes. */
export interface Act {
  ask: string
  /** it takes something away */
  danger?: boolean
  send: () => Promise<Reply<object>>
  /** what follows in place of a reload */
  then?: () => unknown
}

/** Who looks at the member, and from where. */
export interface Viewer {
  inStore: boolean
  /** the shop serves cars */
  cars: boolean
  perms: PermissionMap
  storePerms: PermissionMaps['store_perms']
}

export type ActionKey =
  'balance' | 'freeze' | 'credit' | 'coupon' | 'giftcard' | 'password' | 'black' | 'delete' | 'unbind'

type Flags = Pick<MemberDetailRecord, 'balance_freeze' | 'is_black' | 'has_exchange'>

export const freezeWord = (member: Pick<Flags, 'balance_freeze'>) => (isOn(member.balance_freeze) ? '解冻' : '冻结')
export const blackWord = (member: Pick<Flags, 'is_black'>) => (isOn(member.is_black) ? '取消' : '加入')

/** The buttons of the header. A store may do to a member only what the shop allows it. */
export function memberActions(member: Flags, { inStore, cars, perms, storePerms }: Viewer) {
  const granted = (key: StorePermission) => isOne(storePerms[key])
  const recharges = (purse: 'balance' | 'credit') =>
    isOn(perms[`member_recharge_${purse}`]) || (inStore && granted(`member_${purse}_recharge`))
  const actions: [key: ActionKey, title: string, shown: boolean][] = [
    ['balance', '充值余额', recharges('balance')],
    ['freeze', `${freezeWord(member)}余额`, !inStore],
    ['credit', '充值积分', recharges('credit')],
    ['coupon', '赠送优惠券', !inStore || granted('member_coupon_send')],
    ['giftcard', '赠送礼品卡', !inStore && isOn(member.has_exchange)],
    ['password', '修改密码', !inStore],
    ['black', `${blackWord(member)}黑名单`, !inStore],
    ['delete', '删除会员', !inStore],
    ['unbind', '删除会员', inStore && cars],
  ]
  const trusted = (['member_balance_recharge', 'member_credit_recharge', 'member_coupon_send'] as const).some(granted)
  return inStore && !trusted ? [] : actions.filter(([, , shown]) => shown).map(([key, title]) => ({ key, title }))
}
