import { promoterChangeEnable, promoterInfo, promoterManual, relievePromoter } from '../../src/api/member-detail'
import type { PromoterRecord } from '../../src/api/member-detail'
import { promoterStatus } from '../../src/api/merch-promoter'
import { checkPassword } from '../order/op'
import { money, moment, sum } from '../random'
import { answers, find, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import type { Shop } from '../shop'
import type { Member, Promoter } from './member'

declare module './member' {
  interface Promoter {
    /** why the application was refused, or the status ended */
    cause?: string
    /** question to answer of the application */
    apply_data?: Record<string, string>
    /** how many merchants came by the promoter */
    brought?: number
  }
}

function promoterOf({ shop, query }: Call, ...statuses: number[]): Promoter {
  const { promoter } = find(shop.members, query.member_id, '会员不存在')
  return promoter && statuses.includes(promoter.status) ? promoter : refuse('该会员的推广员状态已变更，请刷新后查看')
}

/** One who applies, or was refused. */
export const applicantOf = (call: Call) => promoterOf(call, 0, -1)

/** What a promoter gets for each merchant who settles in, and of what it sells. */
const prize = 200
const share = 86.4

/** What a promoter has earned, has got of it, and can't ask for yet. */
export function rewardsOf(shop: Shop, { id, promoter }: Pick<Member, 'id' | 'promoter'>) {
  const { brought = 0 } = promoter ?? {}
  const paid = shop.rewardWithdrawals.filter(one => one.member_id === id && one.status === '2')
  return {
    total: money(brought * (prize + share)),
    withdrawn: sum(paid.map(({ amount }) => amount)),
    waiting: money(brought * 36.4),
  }
}

function promoterRecord(shop: Shop, member: Member): PromoterRecord {
  const { promoter } = member
  if (promoter?.status !== promoterStatus.accepted) return { status: promoter?.status ?? -1 }
  const { disable, become_time, invite_code, brought = 0 } = promoter
  const { withdrawn, waiting } = rewardsOf(shop, member)
  return {
    status: 1,
    disable,
    become_time,
    invite_code,
    invite_merch_count: brought,
    settle_money: money(brought * prize),
    divide_money: money(brought * share),
    wait_withdraw_money: waiting,
    withdraw_money: withdrawn,
    achievement_prize_propo: '1.5',
    prize_package_fixed: money(prize),
  }
}

/** How a member becomes one who brings merchants, and stops being one. */
export const promoters: Area = {
  routes: [
    answers(promoterInfo, ({ shop, query }) => ({
      data: promoterRecord(shop, find(shop.members, query.id, '会员不存在')),
    })),

    answers(promoterManual, ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在')
      if ((member.promoter?.status ?? -1) >= 0) refuse('该会员已经是推广员或已提交申请')
      const time = moment()
      const invite_code = `TG${shop.random.digits(6)}`
      // whoever comes back keeps what was earned before
      const { brought } = member.promoter ?? {}
      member.promoter = { status: 1, disable: 0, apply_time: time, become_time: time, invite_code, brought }
    }),

    answers(promoterChangeEnable, call => {
      const disable = text(call.query.disable)
      if (disable !== '0' && disable !== '1') refuse('参数不正确')
      promoterOf(call, 1).disable = Number(disable)
    }),

    answers(relievePromoter, call => {
      const promoter = promoterOf(call, 1)
      checkPassword(call)
      Object.assign(promoter, { status: -1, cause: text(call.query.relieve_cause).trim() || refuse('请填写解除原因') })
    }),
  ],
}
